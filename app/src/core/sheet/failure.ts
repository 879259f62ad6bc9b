/** What went wrong with a file, told to the person who picked it. */

export const NOT_A_FILE = '파일이 아니에요. 엑셀(.xlsx)이나 CSV 파일을 골라 주세요.';
export const TOO_LARGE = '파일이 20MB보다 커요. 필요한 행만 남기고 다시 저장해 주세요.';
export const UNSUPPORTED = '읽을 수 없는 형식이에요. 엑셀(.xlsx)이나 CSV로 저장한 파일을 골라 주세요.';
export const ALL_HIDDEN =
  '줄이 모두 숨겨져 있어요. 엑셀에서 필터나 숨기기를 풀고 저장한 뒤 다시 골라 주세요.';

/** These follow the words "파일을 읽지 못했어요: ". */
const NOT_A_ZIP = '엑셀 파일이 아니거나 암호가 걸려 있어요. 엑셀에서 열어 암호 없이 .xlsx로 저장해 주세요.';
const UNKNOWN_PACKING = '모르는 방식으로 압축돼 있어요. 엑셀에서 열어 .xlsx로 다시 저장해 주세요.';
export const NO_WORKSHEET = '시트가 없어요. 엑셀에서 열어 .xlsx로 다시 저장해 주세요.';
export const NOT_TEXT = '글자로 된 파일이 아니에요. 엑셀에서 열어 CSV로 다시 저장해 주세요.';
const BROKEN = '파일이 깨져 있어요. 엑셀에서 열어 다시 저장하거나 다시 내려받아 주세요.';
export const TOO_MUCH = '압축을 풀면 너무 커요. 필요한 시트와 행만 남기고 다시 저장해 주세요.';
const LOCKED = '파일을 열 수 없어요. 다른 프로그램에서 닫고 다시 골라 주세요.';

/** Errors of the runtime and of the ZIP reader, by code. */
const TEXTS: Record<string, string> = {
  ENOENT: '파일이 그 자리에 없어요. 다시 골라 주세요.',
  EACCES: LOCKED,
  EPERM: LOCKED,
  EBUSY: LOCKED,
  NOT_A_ZIP,
  UNKNOWN_PACKING,
  Z_DATA_ERROR: BROKEN,
  Z_BUF_ERROR: BROKEN,
  ERR_OUT_OF_RANGE: BROKEN,
  ERR_BUFFER_OUT_OF_BOUNDS: BROKEN,
  ERR_BUFFER_TOO_LARGE: TOO_MUCH,
  ERR_STRING_TOO_LONG: TOO_MUCH,
  ERR_WORKER_OUT_OF_MEMORY: TOO_MUCH,
};

/** The readers' own errors speak to the user already; what the runtime says in its own words, he can't use. */
const reasonOf = ({ code, message }: NodeJS.ErrnoException): string =>
  TEXTS[code ?? ''] ?? (/[가-힣]/.test(message) ? message : BROKEN);

export const messageOf = (error: unknown): string =>
  `파일을 읽지 못했어요: ${reasonOf(error as NodeJS.ErrnoException).slice(0, 80)}`;
