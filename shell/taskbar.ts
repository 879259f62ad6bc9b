import { execFile } from 'node:child_process';
import { powershell } from './powershell.ts';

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
}

/** No single quotes in here: PowerShell gets it between two of them. */
const WINDOWS = `
using System;
using System.Runtime.InteropServices;
using System.Text;

public static class Taskbar {
  delegate bool Look(IntPtr window, IntPtr extra);
  [DllImport("user32.dll")] static extern bool EnumWindows(Look look, IntPtr extra);
  [DllImport("user32.dll")] static extern uint GetWindowThreadProcessId(IntPtr window, out uint process);
  [DllImport("user32.dll", CharSet = CharSet.Unicode)]
  static extern int GetWindowText(IntPtr window, StringBuilder text, int size);

  static IntPtr Find(uint process, string title) {
    IntPtr found = IntPtr.Zero;
    EnumWindows((window, extra) => {
      uint owner;
      GetWindowThreadProcessId(window, out owner);
      var text = new StringBuilder(512);
      GetWindowText(window, text, text.Capacity);
      if (owner == process && text.ToString() == title) found = window;
      return found == IntPtr.Zero;
    }, IntPtr.Zero);
    if (found == IntPtr.Zero) throw new Exception("no such window");
    return found;
  }

  [StructLayout(LayoutKind.Sequential)]
  struct FlashInfo { public int Size; public IntPtr Window; public uint Flags; public uint Count; public uint Rate; }
  [DllImport("user32.dll")] static extern bool FlashWindowEx(ref FlashInfo info);

  public static void Flash(uint process, string title) {
    const uint UntilInFront = 15;
    var info = new FlashInfo { Window = Find(process, title), Flags = UntilInFront };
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
    var kind = typeof(IPropertyStore).GUID;
    IPropertyStore store;
    SHGetPropertyStoreForWindow(Find(process, title), ref kind, out store);
    Set(store, 2, command);
    Set(store, 4, name);
    Set(store, 3, icon);
    Set(store, 5, id);
    store.Commit();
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

const FLASH = `[Taskbar]::Flash($env:BAR_PROCESS, $env:BAR_TITLE)`;
const IDENTIFY = `[Taskbar]::Identify($env:BAR_PROCESS, $env:BAR_TITLE, $env:BAR_ID, $env:BAR_COMMAND, $env:BAR_NAME, "$($env:BAR_ICON),0")`;
const SHORTCUT = `
  $file = Join-Path ([Environment]::GetFolderPath('Programs')) "$($env:BAR_NAME).lnk"
  $link = (New-Object -ComObject WScript.Shell).CreateShortcut($file)
  $link.TargetPath = $env:BAR_PROGRAM
  $link.Arguments = $env:BAR_ARGS
  $link.IconLocation = "$($env:BAR_ICON),0"
  $link.Save()
  [Taskbar]::Mark($file, $env:BAR_ID)`;

/** What only Windows has. Elsewhere it is remembered, and nothing else happens. */
export class Taskbar {
  flashing = false;
  identity: Identity | null = null;
  shortcut: Shortcut | null = null;
  readonly #window: () => Promise<{ process: number; title: string }>;

  constructor(window: () => Promise<{ process: number; title: string }>) {
    this.#window = window;
  }

  /** Windows ends it by itself once the window is in front. */
  flash(on: boolean) {
    if (on && !this.flashing) this.#call(FLASH, {});
    this.flashing = on;
  }

  identify(identity: Identity) {
    this.identity = identity;
    const { id, name, icon, command } = identity;
    return this.#call(IDENTIFY, { BAR_ID: id, BAR_NAME: name, BAR_ICON: icon, BAR_COMMAND: command });
  }

  /** In the user's Start menu; one of the same name is replaced. */
  writeShortcut(shortcut: Shortcut) {
    this.shortcut = shortcut;
    const { id, name, icon, program, args } = shortcut;
    const values = { BAR_ID: id, BAR_NAME: name, BAR_ICON: icon, BAR_PROGRAM: program, BAR_ARGS: args };
    return this.#call(SHORTCUT, values);
  }

  /** Only ornament: a failure is told to developers and to nobody else. */
  async #call(script: string, values: Record<string, string>) {
    if (process.platform !== 'win32') return;
    const { process: owner, title } = await this.#window();
    const { file, args, options } = powershell(`Add-Type -TypeDefinition '${WINDOWS}';${script}`, {
      ...values,
      BAR_PROCESS: String(owner),
      BAR_TITLE: title,
    });
    await new Promise<void>(done => {
      execFile(file, args, options, error => {
        if (error) console.error('the taskbar:', error.message.slice(-500));
        done();
      });
    });
  }
}
