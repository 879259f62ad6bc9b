/** What the tax site's one page does in the browser: it comes empty, and its program draws every screen. */

export interface TaxPage {
  signedIn: boolean;
  /** Which of its screens the address asks for. */
  screen: 'start' | 'login' | 'bulk';
  start: string;
  api: string;
  password: string;
  /** The visitor is logged in as a person, not as his business. */
  isPerson: boolean;
  /** Its button for a file works. */
  asksForFile: boolean;
}

interface Listed {
  no: number;
  name: string;
  at: string;
  total: number;
  right: number;
  faults: number;
  state: string;
}

export const taxPage = ({ signedIn, screen, start, api, password, isPerson, asksForFile }: TaxPage) => {
  const DRAWN_MS = 700;
  const SCREEN_MS = 500;
  const wrap = document.getElementById('mf_wrap')!;
  const part = <E extends HTMLElement = HTMLInputElement>(id: string) =>
    document.getElementById(`mf_txppWframe_${id}`) as E;

  const call = async (action: string, body: object = {}) => {
    const layer = document.createElement('div');
    layer.className = 'busy';
    layer.textContent = '처리중입니다';
    document.body.append(layer);
    const answer = await fetch(`${api}?actionId=${action}&screenId=UTECRBAA02`, {
      method: 'POST',
      credentials: 'include',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    }).catch(() => null);
    const said = answer?.ok ? await answer.json() : null;
    layer.remove();
    if (!said)
      setTimeout(() => alert('일시적인 오류로 처리하지 못했습니다. 잠시 후 다시 이용하시기 바랍니다.'));
    return said;
  };

  // ---- the login ----------------------------------------------------------------------------------------

  const drawLogin = (place: HTMLElement) => {
    place.innerHTML = `<h2>로그인</h2><p>로그인이 필요한 서비스입니다.</p>
<p><a id="mf_txppWframe_anchor13">공동·금융 인증</a> <a id="mf_txppWframe_anchor14">개인용 간편인증</a> <a id="mf_txppWframe_anchor1412">사업자용 간편인증</a> <a id="mf_txppWframe_anchor15">아이디 로그인</a></p>
<p><input id="mf_txppWframe_iptUserId" placeholder="아이디"> <input type="password" id="mf_txppWframe_iptUserPw" placeholder="비밀번호"> <input type="button" id="mf_txppWframe_anchor25" value="로그인"></p>
<small>연습용 로그인이에요. 아이디는 아무것이나, 비밀번호는 ${password}이에요.</small>`;
    part('anchor25').onclick = async () => {
      if (part('iptUserPw').value !== password) return alert('아이디 또는 비밀번호를 확인하시기 바랍니다.');
      if (await call('login')) location.href = `${start}&menuCd=index4`;
    };
  };

  // ---- receipts in bulk ---------------------------------------------------------------------------------

  const drawBulk = (place: HTMLElement) => {
    place.innerHTML = `<h2>현금영수증 일괄발급</h2><p>엑셀 업로드 양식을 첨부하고 검증한 뒤 일괄발급하시기 바랍니다.</p>
<p><input readonly id="mf_txppWframe_ibx_file" placeholder="첨부한 파일"> <input type="button" id="mf_txppWframe_trigger35" value="파일첨부"> <input type="button" id="mf_txppWframe_trigger37" value="파일검증"> <input type="button" id="mf_txppWframe_trigger41" value="일괄발급"><input type="file" id="mf_txppWframe_filename" accept=".xls,.xlsx" hidden></p>
<div id="mf_txppWframe_grdUpload"><table id="mf_txppWframe_grdUpload_body_table"><thead><tr><th>선택<th>파일명<th>등록일시<th>전체건수<th>정상건수<th>오류건수<th>처리상태</tr></thead><tbody id="mf_txppWframe_grdUpload_body_tbody"></tbody></table></div>`;
    let file: File | null = null;

    const list = async () => {
      const said = await call('list');
      const lines = ((said?.files ?? []) as Listed[]).map(
        ({ no, name, at, total, right, faults, state }, index) => {
          const line = document.createElement('tr');
          const choice = Object.assign(document.createElement('input'), {
            type: 'radio',
            name: 'file',
            value: no,
          });
          choice.checked = index === 0;
          line.insertCell().append(choice);
          for (const text of [name, at, total, right, faults, state]) {
            line.insertCell().textContent = text.toLocaleString('ko-KR');
          }
          return line;
        },
      );
      part('grdUpload_body_tbody').replaceChildren(...lines);
    };

    part('trigger35').onclick = () => {
      if (isPerson) return alert('사업자등록번호로 로그인한 후 이용하시기 바랍니다.');
      if (asksForFile) part('filename').click();
    };
    part('filename').onchange = () => {
      file = part('filename').files![0] ?? null;
      part('ibx_file').value = file?.name ?? '';
    };
    part('trigger37').onclick = async () => {
      if (!file) return alert('첨부한 파일이 없습니다.');
      const { name } = file;
      const address = await new Promise<string>(done => {
        const reader = new FileReader();
        reader.onload = () => done(String(reader.result));
        reader.readAsDataURL(file!);
      });
      const said = await call('verify', { name, data: address.replace(/^.*,/, '') });
      if (!said) return;
      await list();
      alert(said.message);
    };
    part('trigger41').onclick = async () => {
      const no = Number(document.querySelector<HTMLInputElement>('[name=file]:checked')?.value);
      if (!no) return alert('발급할 파일을 선택하시기 바랍니다.');
      if (!confirm('선택한 파일의 현금영수증을 일괄발급하시겠습니까?')) return;
      if (await call('issue', { no })) await list();
    };
    void list();
  };

  const drawStart = (place: HTMLElement) => {
    place.innerHTML = '<h2>나의 홈택스</h2><p>조회·발급, 신고·납부, 증명·등록을 이용하실 수 있습니다.</p>';
  };

  // ---- all screens --------------------------------------------------------------------------------------

  const draw = (next: TaxPage['screen']) => {
    const place = part<HTMLElement>('box');
    place.textContent = '';
    const drawn = { start: drawStart, login: drawLogin, bulk: signedIn ? drawBulk : drawLogin }[next];
    setTimeout(() => drawn(place), SCREEN_MS);
  };

  setTimeout(() => {
    const said = signedIn ? '로그아웃' : '로그인';
    wrap.innerHTML = `<header id="mf_wfHeader"><b>홈택스</b><a id="mf_wfHeader_group1502">회원정보조회</a><a id="mf_wfHeader_group1503" title="${said}">${said}</a><nav hidden><a id="menuAtag_4606020200">현금영수증 일괄발급</a></nav></header><main id="mf_txppWframe_box"></main>`;
    document.getElementById('menuAtag_4606020200')!.onclick = () => draw('bulk');
    document.getElementById('mf_wfHeader_group1503')!.onclick = async () => {
      if (signedIn) await call('logout');
      location.href = `${start}&menuCd=index3`;
    };
    draw(screen);
  }, DRAWN_MS);
};
