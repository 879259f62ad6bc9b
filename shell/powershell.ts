import path from 'node:path';

/**
 * A call of Windows' own PowerShell with a fixed script. What varies goes by environment: there it can't become
 * part of the script.
 */
export const powershell = (script: string, values: Record<string, string>) => {
  const system = process.env.SystemRoot ?? 'C:\\Windows';
  return {
    file: path.join(system, 'System32/WindowsPowerShell/v1.0/powershell.exe'),
    args: [
      '-NoLogo',
      '-NoProfile',
      '-NonInteractive',
      '-STA',
      '-Command',
      `$ErrorActionPreference='Stop';${script}`,
    ],
    options: { env: { ...process.env, ...values }, windowsHide: true },
  };
};
