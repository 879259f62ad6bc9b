// What the user opens on Windows: starts the version of the program that the file `current` names, without a console
// window, and says so when the program did not end as it should.
#include <windows.h>
#include <stdio.h>

#define LONGEST 4096
// The program's exit code when it has found no browser to work with.
#define NO_BROWSER 2
// It has told the user itself why it can't go on. Not 3: with that Windows ends a program that has broken down.
#define TOLD 20

static int complain(const wchar_t *sentence) {
  MessageBoxW(NULL, sentence, L"Pelvane", MB_OK | MB_ICONERROR);
  return 1;
}

int WINAPI wWinMain(HINSTANCE instance, HINSTANCE previous, PWSTR arguments, int show) {
  static wchar_t folder[LONGEST], command[3 * LONGEST];
  wchar_t version[32] = L"";
  STARTUPINFOW startup = {.cb = sizeof startup};
  PROCESS_INFORMATION program;
  DWORD code = 0;

  GetModuleFileNameW(NULL, folder, LONGEST);
  *wcsrchr(folder, L'\\') = 0;
  SetCurrentDirectoryW(folder);
  FILE *current = _wfopen(L"current", L"r");
  if (current) {
    fgetws(version, 32, current);
    fclose(current);
  }

  // Offices and virus scanners sign what they have read on its way with certificates that only Windows knows.
  const wchar_t *line = L"\"%ls\\%ls\\node.exe\" --use-system-ca \"%ls\\%ls\\start.js\"";
  swprintf(command, 3 * LONGEST, line, folder, version, folder, version);
  if (!CreateProcessW(NULL, command, NULL, NULL, FALSE, CREATE_NO_WINDOW, NULL, folder, &startup, &program)) {
    return complain(L"프로그램 파일이 없어요. 압축 파일 전체를 한 폴더에 다시 풀어 주세요.");
  }
  WaitForSingleObject(program.hProcess, INFINITE);
  GetExitCodeProcess(program.hProcess, &code);
  if (code == TOLD || GetSystemMetrics(SM_SHUTTINGDOWN)) return code;
  if (code == NO_BROWSER) return complain(L"Chrome이나 Edge가 필요해요. 설치한 뒤 다시 시작해 주세요.");
  return code ? complain(L"프로그램이 예기치 않게 끝났어요. 다시 시작해 주세요.") : 0;
}
