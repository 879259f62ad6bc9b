import type { Words } from '../i18n/words.ts';

/** Why a workbook or text file could not be read. Every screen that takes one shows these. */
export const SHEET_WORDS: Words = {
  '숨겨진 {n}줄은 읽지 않았어요': [
    '未读取隐藏的{n}行',
    'hidden lines left out: {n}',
    '非表示の{n}行は読み込んでいません',
  ],
  '숨겨진 {n}줄은 읽지 않았어요.': [
    '未读取隐藏的{n}行。',
    'Hidden lines left out: {n}.',
    '非表示の{n}行は読み込んでいません。',
  ],
  '줄이 모두 숨겨져 있어요. 엑셀에서 필터나 숨기기를 풀고 저장한 뒤 다시 골라 주세요.': [
    '所有行都被隐藏了。请在Excel中取消筛选或隐藏，保存后重新选择。',
    'All lines are hidden. Clear the filter or unhide them in Excel, save, and choose the file again.',
    'すべての行が非表示になっています。Excelでフィルターや非表示を解除し、保存してから選び直してください。',
  ],
  '파일을 읽지 못했어요: {s}': [
    '无法读取文件：{s}',
    "Couldn't read the file: {s}",
    'ファイルを読み込めませんでした: {s}',
  ],
  '파일이 아니에요. 엑셀(.xlsx)이나 CSV 파일을 골라 주세요.': [
    '这不是文件。请选择Excel（.xlsx）或CSV文件。',
    "That isn't a file. Choose an Excel (.xlsx) or CSV file.",
    'ファイルではありません。Excel(.xlsx)かCSVファイルを選んでください。',
  ],
  '파일이 20MB보다 커요. 필요한 행만 남기고 다시 저장해 주세요.': [
    '文件超过20MB。请只保留需要的行后重新保存。',
    'The file is over 20 MB. Keep only the rows you need and save it again.',
    'ファイルが20MBを超えています。必要な行だけ残して保存し直してください。',
  ],
  '읽을 수 없는 형식이에요. 엑셀(.xlsx)이나 CSV로 저장한 파일을 골라 주세요.': [
    '无法读取该格式。请选择保存为Excel（.xlsx）或CSV的文件。',
    "This format can't be read. Choose a file saved as Excel (.xlsx) or CSV.",
    '読み込めない形式です。Excel(.xlsx)かCSVで保存したファイルを選んでください。',
  ],
  '엑셀 파일이 아니거나 암호가 걸려 있어요. 엑셀에서 열어 암호 없이 .xlsx로 저장해 주세요.': [
    '不是Excel文件，或设有密码。请用Excel打开，去掉密码后存为.xlsx。',
    "This isn't an Excel file, or it has a password. Open it in Excel and save it as .xlsx without a password.",
    'Excelファイルではないか、パスワードがかかっています。Excelで開き、パスワードなしの.xlsxで保存してください。',
  ],
  '모르는 방식으로 압축돼 있어요. 엑셀에서 열어 .xlsx로 다시 저장해 주세요.': [
    '压缩方式无法识别。请用Excel打开，重新存为.xlsx。',
    "This kind of compression isn't supported. Open the file in Excel and save it as .xlsx again.",
    '未対応の方式で圧縮されています。Excelで開き、.xlsxで保存し直してください。',
  ],
  '시트가 없어요. 엑셀에서 열어 .xlsx로 다시 저장해 주세요.': [
    '没有工作表。请用Excel打开，重新存为.xlsx。',
    'The file has no sheet. Open it in Excel and save it as .xlsx again.',
    'シートがありません。Excelで開き、.xlsxで保存し直してください。',
  ],
  '글자로 된 파일이 아니에요. 엑셀에서 열어 CSV로 다시 저장해 주세요.': [
    '不是文本文件。请用Excel打开，重新存为CSV。',
    "This isn't a text file. Open it in Excel and save it as CSV again.",
    'テキストのファイルではありません。Excelで開き、CSVで保存し直してください。',
  ],
  '파일이 깨져 있어요. 엑셀에서 열어 다시 저장하거나 다시 내려받아 주세요.': [
    '文件已损坏。请用Excel打开后重新保存，或重新下载。',
    'The file is damaged. Save it again in Excel or download it again.',
    'ファイルが壊れています。Excelで開いて保存し直すか、もう一度ダウンロードしてください。',
  ],
  '압축을 풀면 너무 커요. 필요한 시트와 행만 남기고 다시 저장해 주세요.': [
    '解压后过大。请只保留需要的工作表和行后重新保存。',
    'The unzipped file is too big. Keep only the sheets and rows you need and save it again.',
    '展開すると大きすぎます。必要なシートと行だけ残して保存し直してください。',
  ],
  '파일을 열 수 없어요. 다른 프로그램에서 닫고 다시 골라 주세요.': [
    '无法打开文件。请在其他程序中关闭后重新选择。',
    "Can't open the file. Close it in other programs, then choose it again.",
    'ファイルを開けません。他のプログラムで閉じてから、選び直してください。',
  ],
  '파일이 그 자리에 없어요. 다시 골라 주세요.': [
    '原位置找不到文件。请重新选择。',
    'The file is no longer there. Please choose it again.',
    'ファイルが元の場所にありません。選び直してください。',
  ],
};
