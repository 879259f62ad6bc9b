import { type Order, standby } from './powershell.ts';

/** How the taskbar knows a window: which program it belongs to, and how that is started again. */
export interface Identity {
  id: string;
  name: string;
  /** A file with an icon in it. */
  icon: string;
  /** The whole command line. */
  command: string;
}
export interface Shortcut {
  id: string;
  name: string;
  icon: string;
  program: string;
  /** As they stand behind the program on a command line. */
  args: string;
  description: string;
}

const WINDOWS = `
using System;
using System.Collections.Generic;
using System.Runtime.InteropServices;
using System.Text;
using System.Threading;

public static class Taskbar {
  delegate bool Each(IntPtr window, IntPtr extra);
  [DllImport("user32.dll")] static extern bool EnumWindows(Each each, IntPtr extra);
  [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out uint process);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)]
  static extern int GetWindowText(IntPtr window, StringBuilder text, int size);

  static List<IntPtr> Look(uint process, string title) {
    var found = new List<IntPtr>();
    EnumWindows((window, extra) => {
      uint owner;
      GetWindowThreadProcessId(window, out owner);
      var text = new StringBuilder(512);
      GetWindowText(window, text, text.Capacity);
      // The browser puts the name of the program before other titles.
      var named = text.ToString() == title || text.ToString().EndsWith(" - " + title);
      if (owner == process && named) found.Add(window);
      return true;
    }, IntPtr.Zero);
    return found;
  }

  // A new window takes a moment to get its title; one that is needed for a moment only may be gone before.
  static List<IntPtr> Find(uint process, string title) {
    var found = Look(process, title);
    for (int look = 0; look < 20 && found.Count == 0; look++) {
      Thread.Sleep(50);
      found = Look(process, title);
    }
    return found;
  }

  static IntPtr One(uint process, string title) {
    var found = Find(process, title);
    if (found.Count == 0) throw new Exception("no such window: " + title);
    return found[0];
  }

  [StructLayout(LayoutKind.Sequential)]
  struct FlashInfo { public int Size; public IntPtr Window; public uint Flags; public uint Count; public uint Rate; }
  [DllImport("user32.dll")] static extern bool FlashWindowEx(ref FlashInfo info);

  public static void Flash(uint process, string title) {
    const uint UntilInFront = 15;
    var info = new FlashInfo { Window = One(process, title), Flags = UntilInFront };
    info.Size = Marshal.SizeOf(info);
    FlashWindowEx(ref info);
  }

  [StructLayout(LayoutKind.Sequential, Pack = 4)]
  struct Key { public Guid Group; public uint Number; }
  [StructLayout(LayoutKind.Sequential)]
  struct Text { public ushort Kind; public ushort A; public ushort B; public ushort C; public IntPtr Value; public IntPtr Rest; }
  [ComImport, Guid("886D8EEB-8CF2-4446-8D02-CDBA1DBDCF99"), InterfaceType(ComInterfaceType.InterfaceIsIUnknown)]
  interface IPropertyStore {
    void GetCount(out uint count);
    void GetAt(uint at, out Key key);
    void GetValue(ref Key key, out Text value);
    void SetValue(ref Key key, ref Text value);
    void Commit();
  }
  [DllImport("shell32.dll", PreserveSig = false)]
  static extern void SHGetPropertyStoreForWindow(IntPtr window, ref Guid kind, out IPropertyStore store);
  [DllImport("shell32.dll", PreserveSig = false, CharSet = CharSet.Unicode)]
  static extern void SHGetPropertyStoreFromParsingName(string path, IntPtr context, int flags, ref Guid kind, out IPropertyStore store);

  static void Set(IPropertyStore store, uint number, string text) {
    var key = new Key { Group = new Guid("9F4C2855-9F79-4B39-A8D0-E1D42DE1D5F3"), Number = number };
    var value = new Text { Kind = 31, Value = Marshal.StringToCoTaskMemUni(text) };
    store.SetValue(ref key, ref value);
    Marshal.FreeCoTaskMem(value.Value);
  }

  public static void Identify(uint process, string title, string id, string command, string name, string icon) {
    Identify(One(process, title), id, command, name, icon);
  }

  static void Identify(IntPtr window, string id, string command, string name, string icon) {
    var kind = typeof(IPropertyStore).GUID;
    IPropertyStore store;
    SHGetPropertyStoreForWindow(window, ref kind, out store);
    Set(store, 2, command);
    Set(store, 4, name);
    Set(store, 3, icon);
    Set(store, 5, id);
    store.Commit();
  }

  [ComImport, Guid("56FDF342-FD6D-11D0-958A-006097C9A090"), InterfaceType(ComInterfaceType.InterfaceIsIUnknown)]
  interface ITaskbarList {
    void HrInit();
    void AddTab(IntPtr window);
    void DeleteTab(IntPtr window);
  }
  [ComImport, Guid("56FDF344-FD6D-11D0-958A-006097C9A090")]
  class TaskbarList {}

  static ITaskbarList Tabs() {
    var tabs = (ITaskbarList)new TaskbarList();
    tabs.HrInit();
    return tabs;
  }

  public static void Show(uint process, string title) {
    foreach (var window in Find(process, title)) Tabs().AddTab(window);
  }

  public static void Hide(uint process, string title) {
    foreach (var window in Find(process, title)) Tabs().DeleteTab(window);
  }

  // Of a process whose windows have no titles that we know.
  public static void HideAll(uint process) {
    EnumWindows((window, extra) => {
      uint owner;
      GetWindowThreadProcessId(window, out owner);
      if (owner == process && IsIconic(window)) Tabs().DeleteTab(window);
      return true;
    }, IntPtr.Zero);
  }
  [DllImport("user32.dll")] static extern bool IsIconic(IntPtr window);
  [DllImport("user32.dll")] static extern bool IsWindowVisible(IntPtr window);
  [DllImport("user32.dll")] static extern bool ShowWindow(IntPtr window, int how);

  // The first window of a process that has just been started, as soon as it is there. All later ones are the user's.
  public static void PutAway(uint process) {
    var thread = new Thread(() => {
      const int Minimized = 7;
      var first = IntPtr.Zero;
      for (int look = 0; look < 600 && first == IntPtr.Zero; look++) {
        Thread.Sleep(20);
        first = FirstInSight(process);
      }
      if (first == IntPtr.Zero) return;
      ShowWindow(first, Minimized);
      Tabs().DeleteTab(first);
    });
    thread.SetApartmentState(ApartmentState.STA);
    thread.IsBackground = true;
    thread.Start();
  }

  static IntPtr FirstInSight(uint process) {
    var first = IntPtr.Zero;
    EnumWindows((window, extra) => {
      uint owner;
      GetWindowThreadProcessId(window, out owner);
      if (owner == process && IsWindowVisible(window)) first = window;
      return first == IntPtr.Zero;
    }, IntPtr.Zero);
    return first;
  }

  // The taskbar keeps the icon that it once had for an identity: windows that leave it for a moment get the new one.
  public static void Renew(uint process, string id, string command, string name, string icon) {
    var thread = new Thread(() => {
      try {
        Thread.Sleep(10000);
        var windows = InSight(process);
        foreach (var window in windows) Identify(window, id + ".Icon", command, name, icon);
        Thread.Sleep(1500);
        foreach (var window in windows) Identify(window, id, command, name, icon);
      } catch (Exception) {}
    });
    thread.SetApartmentState(ApartmentState.STA);
    thread.IsBackground = true;
    thread.Start();
  }

  static List<IntPtr> InSight(uint process) {
    var found = new List<IntPtr>();
    EnumWindows((window, extra) => {
      uint owner;
      GetWindowThreadProcessId(window, out owner);
      if (owner == process && IsWindowVisible(window) && !IsIconic(window)) found.Add(window);
      return true;
    }, IntPtr.Zero);
    return found;
  }

  public static void Mark(string shortcut, string id) {
    const int ReadWrite = 2;
    var kind = typeof(IPropertyStore).GUID;
    IPropertyStore store;
    SHGetPropertyStoreFromParsingName(shortcut, IntPtr.Zero, ReadWrite, ref kind, out store);
    Set(store, 5, id);
    store.Commit();
  }
}`;

/**
 * Offices keep PowerShell from their computers, or from all that needs more than its own words. Without the spaces: it
 * breaks its lines within a word.
 */
const FORBIDDEN = /^spawn|ConstrainedLanguage|CannotDefineNewType/;

/** What only Windows has. Elsewhere it is remembered, and nothing else happens. */
export class Taskbar {
  flashing = false;
  identity: Identity | null = null;
  shortcut: Shortcut | null = null;
  /** Titles of the windows that have no place in it. */
  readonly hidden = new Set<string>();
  /** Windows lets the program use no PowerShell, on which more than the taskbar depends. */
  onForbidden = () => {};
  readonly #owner: () => number;
  readonly #window: { readonly title: string };
  #standby: Order | null = null;

  /** Of these windows' process; the given one is the program's own. */
  constructor(process: () => number, window: { readonly title: string }) {
    this.#owner = process;
    this.#window = window;
  }

  get #process() {
    return String(this.#owner());
  }

  /** Windows ends it by itself once the window is in front. */
  flash(on: boolean) {
    if (on && !this.flashing) this.#order`[Taskbar]::Flash(${this.#process}, ${this.#window.title})`;
    this.flashing = on;
  }

  identify(identity: Identity) {
    this.identity = identity;
    this.#identify(this.#window.title);
  }

  #identify(title: string) {
    if (!this.identity) return;
    const { id, name, icon, command } = this.identity;
    this.#order`[Taskbar]::Identify(${this.#process}, ${title}, ${id}, ${command}, ${name}, ${`${icon},0`})`;
  }

  /** For a window that comes into sight. */
  show(title: string) {
    this.hidden.delete(title);
    this.#identify(title);
    this.#order`[Taskbar]::Show(${this.#process}, ${title})`;
  }

  /** For a window that works out of sight. */
  hide(title: string) {
    this.hidden.add(title);
    this.#order`[Taskbar]::Hide(${this.#process}, ${title})`;
  }

  /** For all windows of another process that are minimised. */
  hideAll(process: number) {
    this.#order`[Taskbar]::HideAll(${String(process)})`;
  }

  /** For the one window of another process that was started to work out of sight. */ // unseen
  putAway(process: number) {
    this.#order`[Taskbar]::PutAway(${String(process)})`;
  }

  /** In the user's Start menu, where it isn't there yet as it should be. */ // unseen
  writeShortcut(shortcut: Shortcut) {
    this.shortcut = shortcut;
    const { id, name, icon, program, args, description } = shortcut;
    const command = `"${program}" ${args}`;
    this.#order`
      $file = Join-Path ([Environment]::GetFolderPath('Programs')) ${`${name}.lnk`};
      $link = (New-Object -ComObject WScript.Shell).CreateShortcut($file);
      $wanted = @{ TargetPath = ${program}; Arguments = ${args}; IconLocation = ${`${icon},0`}; Description = ${description} };
      if ($wanted.Keys | Where-Object { $link.$_ -ne $wanted[$_] }) {
        foreach ($key in $wanted.Keys) { $link.$key = $wanted[$key] };
        $link.Save();
        [Taskbar]::Mark($file, ${id});
        [Taskbar]::Renew(${this.#process}, ${id}, ${command}, ${name}, ${`${icon},0`})
      }`;
  }

  /** Only ornament: a failure is told to developers and to nobody else. */
  #order(script: TemplateStringsArray, ...values: string[]) {
    if (process.platform !== 'win32') return;
    if (!this.#standby) {
      this.#standby = standby(message => {
        console.error('the taskbar:', message.slice(0, 500));
        if (FORBIDDEN.test(message.replace(/\s/g, ''))) this.onForbidden();
      });
      this.#standby`Add-Type -TypeDefinition ${WINDOWS}`;
    }
    this.#standby(script, ...values);
  }
}
