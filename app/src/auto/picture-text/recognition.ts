/** Windows' own text recognition, which only its PowerShell reaches. */
import { spawn } from 'node:child_process';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { powershellFile } from '../../../../shell/powershell.ts';
import { after } from '../../core/clock.ts';
import { about, note } from './diagnosis.ts';

const LIMIT_MS = 60_000;
const COMPLAINT = 300;

/** Gets a file with a list of pictures, and prints a list of the lines that stand in them. */
const SCRIPT = `param([string]$List)
$ErrorActionPreference = 'Stop'
$ProgressPreference = 'SilentlyContinue'
[Console]::OutputEncoding = New-Object System.Text.UTF8Encoding $false
Add-Type -AssemblyName System.Runtime.WindowsRuntime
[void][Windows.Storage.StorageFile, Windows.Storage, ContentType = WindowsRuntime]
[void][Windows.Storage.Streams.RandomAccessStream, Windows.Storage.Streams, ContentType = WindowsRuntime]
[void][Windows.Graphics.Imaging.BitmapDecoder, Windows.Foundation, ContentType = WindowsRuntime]
[void][Windows.Graphics.Imaging.SoftwareBitmap, Windows.Foundation, ContentType = WindowsRuntime]
[void][Windows.Globalization.Language, Windows.Globalization, ContentType = WindowsRuntime]
[void][Windows.Media.Ocr.OcrEngine, Windows.Foundation, ContentType = WindowsRuntime]

$asTask = [System.WindowsRuntimeSystemExtensions].GetMethods() | Where-Object {
  $_.Name -eq 'AsTask' -and $_.GetParameters().Count -eq 1 -and
  $_.GetParameters()[0].ParameterType.Name -eq 'IAsyncOperation\`1'
} | Select-Object -First 1
function Wait-For($operation, [type]$type) {
  $task = $asTask.MakeGenericMethod($type).Invoke($null, @($operation))
  [void]$task.Wait(-1)
  $task.Result
}

$korean = New-Object Windows.Globalization.Language 'ko'
$engine = [Windows.Media.Ocr.OcrEngine]::TryCreateFromLanguage($korean)
if (-not $engine) { throw 'This Windows reads no Korean.' }

$lines = New-Object System.Collections.Generic.List[string]
$tiles = Get-Content -LiteralPath $List -Raw -Encoding UTF8 | ConvertFrom-Json
foreach ($tile in $tiles) {
  $file = Wait-For ([Windows.Storage.StorageFile]::GetFileFromPathAsync($tile)) ([Windows.Storage.StorageFile])
  $stream = Wait-For ($file.OpenAsync([Windows.Storage.FileAccessMode]::Read)) ([Windows.Storage.Streams.IRandomAccessStream])
  $decoder = Wait-For ([Windows.Graphics.Imaging.BitmapDecoder]::CreateAsync($stream)) ([Windows.Graphics.Imaging.BitmapDecoder])
  $bitmap = Wait-For ($decoder.GetSoftwareBitmapAsync()) ([Windows.Graphics.Imaging.SoftwareBitmap])
  $read = Wait-For ($engine.RecognizeAsync($bitmap)) ([Windows.Media.Ocr.OcrResult])
  foreach ($line in $read.Lines) { $lines.Add($line.Text) }
  $stream.Dispose()
}
ConvertTo-Json -Compress -InputObject @($lines.ToArray())
`;

/** What PowerShell needs to read a file as UTF-8. */
const MARK = '\uFEFF';

/** Other programs' profiles may print lines of their own around it. */
const answerIn = (output: string): unknown[] | null => {
  for (const line of output.split(/\r?\n/)) {
    if (!line.trim().startsWith('[')) continue;
    try {
      const answer = JSON.parse(line);
      if (Array.isArray(answer)) return answer;
    } catch {}
  }
  return null;
};

/** The script and the list lie in that folder. */
export const recognise = async (tiles: string[], folder: string): Promise<unknown[]> => {
  const [script, list] = [join(folder, 'read.ps1'), join(folder, 'tiles.json')];
  await writeFile(list, JSON.stringify(tiles));
  await writeFile(script, MARK + SCRIPT);
  const said = await run(script, { List: list });
  if (!said) return [];
  const answer = answerIn(said.output);
  about.psOk = answer !== null;
  if (!answer) about.err = (said.errors || said.output).replace(/\s+/g, ' ').slice(0, COMPLAINT);
  return answer ?? [];
};

interface Said {
  output: string;
  errors: string;
}

/** Null: it could not be started. */
const run = (script: string, values: Record<string, string>) =>
  new Promise<Said | null>(done => {
    const { file, args, options } = powershellFile(script, values);
    const reader = spawn(file, args, { ...options, stdio: ['ignore', 'pipe', 'pipe'] });
    const said: Said = { output: '', errors: '' };
    reader.stdout.setEncoding('utf8').on('data', text => (said.output += text));
    reader.stderr.setEncoding('utf8').on('data', text => (said.errors += text));
    const stop = after(LIMIT_MS, () => reader.kill());
    reader.on('error', error => {
      stop();
      done(note(error));
    });
    reader.on('close', () => {
      stop();
      done(said);
    });
  });
