import type { Words } from '../../i18n/words.ts';

/** The tax site's own buttons stay Korean, as its users see them there. */
export const WORDS: Words = {
  예약: ['定时', 'Schedule', '予約'],
  '현금영수증 홈택스 등록 예약·즉시 등록': [
    '定时或立即在Hometax登记现金收据',
    'Register cash receipts with Hometax, on a schedule or right away',
    '現金領収書のホームタックス登録の予約・即時登録',
  ],
  '현금영수증 홈택스 등록': [
    '在Hometax登记现金收据',
    'Cash receipts (Hometax)',
    '現金領収書のホームタックス登録',
  ],
  '아직 등록 안 한 KREAM 판매만 골라 홈택스': [
    '只挑选尚未登记的KREAM销售，在Hometax完成',
    "For KREAM sales without a receipt, does Hometax's",
    'まだ登録していないKREAMの販売だけを選び、ホームタックスの',
  ],
  '입점 판매는 넣지 않아요.': [
    '不含商家销售。',
    'Partner sales are not included.',
    '出店の販売は含めません。',
  ],
  '까지 해요.': ['。', 'for you.', 'まで行います。'],
  '로그인·사업자 전환·': [
    '登录、切换到商户和',
    'Please log in, switch to your business and click',
    'ログイン・事業者への切り替え・',
  ],
  '은 직접 해 주세요.': [
    '（批量开具）请您亲自操作。',
    '(bulk issue) yourself.',
    '(一括発行)はご自身で行ってください。',
  ],

  // The batch that waits for the user
  '홈택스에서 [일괄발급]을 기다리는 판매 {n}건 — 발급했으면 눌러 주세요': [
    '有{n}笔销售在Hometax等待开具 — 开具后请点击',
    'Sales waiting to be issued at Hometax: {n} — click here when issued',
    'ホームタックスで発行待ちの販売{n}件 — 発行したら押してください',
  ],
  '대기 취소': ['取消等待', 'Cancel waiting', '待機を取り消す'],
  '발급 완료': ['已开具', 'Issued', '発行済み'],
  '발급 대기 {s}을 취소했어요. 다음 등록 때 다시 들어가요.': [
    '已取消等待中的{s}。下次登记时会再次包含。',
    'No longer waiting: {s}. They will be included next time.',
    '発行待ちの{s}を取り消しました。次の登録でまた入ります。',
  ],
  '취소하지 못했어요.': ['未能取消。', "Couldn't cancel.", '取り消せませんでした。'],
  '{s}을 발급 완료로 기록했어요. 다음 등록부터 빼요.': [
    '已将{s}记录为已开具。以后的登记会排除。',
    'Marked as issued: {s}. They will be excluded from now on.',
    '{s}を発行済みとして記録しました。次の登録から除きます。',
  ],
  '기록하지 못했어요.': ['未能记录。', "Couldn't save the record.", '記録できませんでした。'],

  // At once
  '즉시 등록': ['立即登记', 'Register now', '今すぐ登録'],
  '고른 기간에 정산된 판매 중 아직 등록 안 한 것만 올려요': [
    '只上传所选期间内已结算且尚未登记的销售',
    'Registers only sales paid out in the selected period that have no receipt yet',
    '選んだ期間に精算された販売のうち、未登録のものだけを登録します',
  ],
  '시작 판매일': ['开始销售日', 'First sale date', '販売日の開始'],
  '종료 판매일': ['结束销售日', 'Last sale date', '販売日の終了'],
  '시작·종료 판매일을 골라 주세요.': [
    '请选择开始和结束销售日。',
    'Please choose the first and last sale date.',
    '販売日の開始と終了を選んでください。',
  ],
  '시작하는 중…': ['正在开始…', 'Starting…', '開始しています…'],
  '연결을 끊지 못했어요.': ['无法断开连接。', "Couldn't disconnect.", '接続を切れませんでした。'],
  '마지막 실행 {s}': ['上次运行 {s}', 'Last run {s}', '前回の実行 {s}'],
  '{n}월 {n}일 {n}:{n}': ['{n}月{n}日 {n}:{n}', '{n}/{n} {n}:{n}', '{n}月{n}日 {n}:{n}'],
  '{n}월 {n}일 ({s}) {n}:{n}': [
    '{n}月{n}日（{s}）{n}:{n}',
    '{n}/{n} ({s}) {n}:{n}',
    '{n}月{n}日({s}) {n}:{n}',
  ],

  // The schedule
  '정한 때마다 최근 90일 중 아직 등록 안 한 판매를 올려요': [
    '按设定时间上传最近90天内尚未登记的销售',
    'At each scheduled time, registers sales of the last 90 days that have no receipt yet',
    '決めた時刻ごとに、直近90日の未登録の販売を登録します',
  ],
  주기: ['周期', 'Repeat', '周期'],
  매일: ['每天', 'Daily', '毎日'],
  매주: ['每周', 'Weekly', '毎週'],
  매월: ['每月', 'Monthly', '毎月'],
  요일: ['星期', 'Days', '曜日'],
  날짜: ['日期', 'Dates', '日付'],
  시각: ['时间', 'Time', '時刻'],
  '홈택스 이용시간 08~23시': [
    'Hometax服务时间 08~23点',
    'Hometax hours: 08:00 to 23:00',
    'ホームタックスの利用時間 08~23時',
  ],
  '다음 예약: {s}': ['下次定时：{s}', 'Next run: {s}', '次の予約: {s}'],
  '예약이 꺼져 있어요. [켜기]를 체크하고 [예약 저장]을 눌러 주세요.': [
    '定时已关闭。请打开[开启]并点击[保存定时]。',
    'The schedule is off. Select [Turn on] and click [Save schedule].',
    '予約はオフです。[オンにする]をチェックして[予約を保存]を押してください。',
  ],
  '예약 저장': ['保存定时', 'Save schedule', '予約を保存'],
  '현금영수증 등록 예약을 저장했어요.': [
    '已保存现金收据的定时登记。',
    'Schedule for cash receipts saved.',
    '現金領収書の登録予約を保存しました。',
  ],
  '홈택스 이용시간(08~23시) 안에서 골라 주세요.': [
    '请选择Hometax服务时间（08~23点）内的时刻。',
    'Please choose a time within Hometax hours (08:00 to 23:00).',
    'ホームタックスの利用時間(08~23時)内で選んでください。',
  ],
  '예약을 껐어요.': ['已关闭定时。', 'Schedule turned off.', '予約をオフにしました。'],
  '앱이 꺼져 있는 동안 현금영수증 등록 예약 시간이 지났어요. [예약] → [즉시 등록]을 눌러 주세요.': [
    '应用关闭期间错过了现金收据的定时登记。请点击[定时] → [立即登记]。',
    'The scheduled time for your cash receipts passed while the app was closed. Click [Schedule] → [Register now].',
    'アプリを閉じている間に、現金領収書の登録予約の時刻が過ぎました。[予約] → [今すぐ登録]を押してください。',
  ],

  // Notices, and what is left out
  '알림 · 중복 방지': ['提醒与防重复', 'Alerts and duplicates', '通知・重複防止'],
  '공식 알림봇': ['官方提醒机器人', 'Official alert bot', '公式通知ボット'],
  '앱이 꺼져 있을 때 예약 시간이 지나면 텔레그램으로 알려요': [
    '应用关闭时若错过定时，会通过Telegram通知',
    'Notifies you on Telegram if a scheduled run is missed because the app is closed',
    'アプリを閉じている間に予約時刻が過ぎると、Telegramでお知らせします',
  ],
  연결하기: ['连接', 'Connect', '接続する'],
  '✓ 연결됨': ['✓ 已连接', '✓ Connected', '✓ 接続済み'],
  '상태를 확인하지 못했어요.': [
    '无法确认状态。',
    "Couldn't check the status.",
    '状態を確認できませんでした。',
  ],
  '텔레그램이 열리면 [시작]을 눌러 주세요. 연결되면 여기 표시가 바뀌어요.': [
    'Telegram打开后请点击[开始]。连接后此处会更新。',
    "When Telegram opens, click [Start]. The status here changes once it's connected.",
    'Telegramが開いたら[開始]を押してください。接続されるとここの表示が変わります。',
  ],
  'Pelvane 공식 알림봇과 연결됐어요.': [
    '已连接Pelvane官方提醒机器人。',
    'Connected to the official Pelvane alert bot.',
    'Pelvane公式通知ボットと接続しました。',
  ],
  '공식 알림봇 연결을 끊었어요.': [
    '已断开官方提醒机器人。',
    'Disconnected from the official alert bot.',
    '公式通知ボットの接続を切りました。',
  ],
  다운로드분: ['已下载的', 'Saved files', 'ダウンロード分'],
  '[현금영수증 발행 다운로드]로 받은 판매도 포함': [
    '也包含通过[下载现金收据文件]导出的销售',
    'Also include sales you saved with [Save cash-receipt file]',
    '[現金領収書ファイルを保存]で保存した販売も含める',
  ],
  '이미 등록한 판매 {n}건은 늘 빼고, 다운로드로 받은 판매 {n}건은 직접 올렸을 수 있어 기본으로 빼요.': [
    '已登记的{n}笔销售始终排除；已下载的{n}笔可能已由您上传，默认排除。',
    'Sales with a registered receipt are always excluded: {n}. Sales in files you saved may already be registered, so they are excluded by default: {n}.',
    '登録済みの販売{n}件は常に除き、ダウンロードした販売{n}件はご自身で登録した可能性があるため通常は除きます。',
  ],
  '※ 홈택스는': ['※ Hometax以', '※ Hometax uses', '※ ホームタックスでは'],
  '[일괄발급]을 누른 날': ['批量开具的日期', 'the day the receipts are issued', '一括発行した日'],
  '을 거래(발행)일자로 처리해요.': [
    '作为交易（开具）日期。',
    'as the transaction (issue) date.',
    'が取引(発行)日になります。',
  ],
  '주기를 길게 잡으면 판매일과 차이가 커지니 세무 기준은 전문가 확인을 권해요.': [
    '周期越长，与销售日的差距越大，税务标准建议咨询专业人士。',
    'A longer interval means a bigger gap from the sale date, so we recommend checking the tax rules with a professional.',
    '周期が長いほど販売日との差が大きくなるため、税務上の基準は専門家への確認をおすすめします。',
  ],
  '예약은 앱이 켜져 있을 때 실행돼요.': [
    '定时仅在应用运行时执行。',
    'The schedule only runs while the app is open.',
    '予約はアプリの起動中に実行されます。',
  ],

  // How a run goes
  'KREAM 판매 내역을 확인하는 중…': [
    '正在确认KREAM销售记录…',
    'Checking your KREAM sales…',
    'KREAMの販売履歴を確認中…',
  ],
  '판매 {n}건을 파일에 담았어요. 홈택스를 여는 중…': [
    '已将{n}笔销售写入文件。正在打开Hometax…',
    'Sales in the file: {n}. Opening Hometax…',
    '販売{n}件をファイルに入れました。ホームタックスを開いています…',
  ],
  '홈택스 창에서 로그인해 주세요. 로그인하면 이어서 진행해요.': [
    '请在Hometax窗口登录。登录后会继续。',
    "Please log in in the Hometax window. It continues once you're logged in.",
    'ホームタックスのウィンドウでログインしてください。ログインすると続きを行います。',
  ],
  '파일을 첨부하고 [파일검증]을 누르는 중…': [
    '正在附加文件并验证…',
    'Attaching the file and clicking [파일검증]…',
    'ファイルを添付して検証しています…',
  ],
  '판매 {n}건을 올리고 검증했어요. 홈택스 창에서 [일괄발급]을 눌러 주세요.': [
    '已上传并验证{n}笔销售。请在Hometax窗口点击[일괄발급]（批量开具）。',
    'Sales uploaded and verified: {n}. Click [일괄발급] (bulk issue) in the Hometax window.',
    '販売{n}件をアップロードし検証しました。ホームタックスのウィンドウで[일괄발급](一括発行)を押してください。',
  ],
  '{s} 정산분 중 새로 등록할 판매가 없어요.': [
    '{s}的结算中没有需要新登记的销售。',
    'There are no new sales to register among the payouts of {s}.',
    '{s}の精算分に、新しく登録する販売はありません。',
  ],
  '{s} 정산분 중 새로 등록할 판매가 없어요 (다운로드로 받은 {n}건은 뺐어요).': [
    '{s}的结算中没有需要新登记的销售（已排除下载的{n}笔）。',
    'There are no new sales to register among the payouts of {s} (in saved files, excluded: {n}).',
    '{s}の精算分に、新しく登録する販売はありません(ダウンロードした{n}件は除きました)。',
  ],
  '현금영수증 {n}건이 발급됐어요.': [
    '已开具{n}张现金收据。',
    'Cash receipts issued: {n}.',
    '現金領収書{n}件が発行されました。',
  ],
  '홈택스의 발급 건수({s})가 만든 건수({n})와 달라요. 홈택스에서 확인한 뒤 [발급 완료]나 [대기 취소]를 눌러 주세요.':
    [
      'Hometax的开具数（{s}）与文件中的数量（{n}）不同。请在Hometax确认后点击[已开具]或[取消等待]。',
      'The number issued by Hometax ({s}) differs from the number in the file ({n}). Check Hometax, then click [Issued] or [Cancel waiting].',
      'ホームタックスの発行件数({s})がファイルの件数({n})と違います。確認してから[発行済み]か[待機を取り消す]を押してください。',
    ],
  '판매 {n}건을 발급 완료로 기록했어요.': [
    '已将{n}笔销售记录为已开具。',
    'Sales marked as issued: {n}.',
    '販売{n}件を発行済みとして記録しました。',
  ],
  '판매 {n}건을 발급 대기에서 뺐어요. 다음 등록 때 다시 들어가요.': [
    '已取消等待中的{n}笔销售。下次登记时会再次包含。',
    'Sales no longer waiting: {n}. They will be included next time.',
    '販売{n}件を発行待ちから外しました。次の登録でまた入ります。',
  ],

  // Why it did not go on
  '현금영수증 등록이 이미 진행 중이에요.': [
    '现金收据登记正在进行中。',
    'Cash receipts are already being registered.',
    '現金領収書の登録はすでに進行中です。',
  ],
  '홈택스 이용시간(08~23시)에 다시 눌러 주세요.': [
    '请在Hometax服务时间（08~23点）再试。',
    'Please try again within Hometax hours (08:00 to 23:00).',
    'ホームタックスの利用時間(08~23時)にもう一度押してください。',
  ],
  '시작 판매일이 종료 판매일보다 늦어요.': [
    '开始销售日晚于结束销售日。',
    'The first sale date is after the last one.',
    '販売日の開始が終了より後になっています。',
  ],
  '홈택스에서 [일괄발급]을 기다리는 판매가 {n}건 있어요. 먼저 [발급 완료]나 [대기 취소]를 눌러 주세요.': [
    '有{n}笔销售在Hometax等待开具。请先点击[已开具]或[取消等待]。',
    'Sales waiting to be issued at Hometax: {n}. Click [Issued] or [Cancel waiting] first.',
    'ホームタックスで発行待ちの販売が{n}件あります。先に[発行済み]か[待機を取り消す]を押してください。',
  ],
  '홈택스 창을 닫아서 등록을 멈췄어요. [즉시 등록]을 누르면 다시 시작해요.': [
    'Hometax窗口已关闭，登记已停止。点击[立即登记]可重新开始。',
    'The Hometax window was closed, so registration has stopped. Click [Register now] to start again.',
    'ホームタックスのウィンドウが閉じられたため、登録を止めました。[今すぐ登録]を押すとやり直します。',
  ],
  '홈택스의 일괄발급 화면이 제때 열리지 않았어요. [즉시 등록]을 다시 눌러 주세요.': [
    'Hometax的批量开具页面未能及时打开。请再次点击[立即登记]。',
    "The bulk issue page of Hometax didn't open in time. Click [Register now] again.",
    'ホームタックスの一括発行画面が時間内に開きませんでした。もう一度[今すぐ登録]を押してください。',
  ],
  '기다리는 동안 파일로 받은 판매가 있어 등록을 멈췄어요. [즉시 등록]을 다시 눌러 주세요.': [
    '等待期间有销售被导出为文件，登记已停止。请再次点击[立即登记]。',
    'Some of these sales were saved to a file in the meantime, so registration has stopped. Click [Register now] again.',
    '待っている間にファイルで保存した販売があるため、登録を止めました。もう一度[今すぐ登録]を押してください。',
  ],
  '현금영수증을 등록하지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '未能登记现金收据。请稍后再试。',
    "Couldn't register the cash receipts. Please try again in a moment.",
    '現金領収書を登録できませんでした。しばらくしてからもう一度お試しください。',
  ],
  '현금영수증 파일을 만들지 못했어요. 디스크 여유 공간을 확인한 뒤 다시 해 주세요.': [
    '未能生成现金收据文件。请确认磁盘空间后再试。',
    "Couldn't create the cash-receipt file. Check your free disk space and try again.",
    '現金領収書ファイルを作成できませんでした。ディスクの空き容量を確認してからもう一度お試しください。',
  ],
  '발급 대기 중인 판매가 없어요.': [
    '没有等待开具的销售。',
    'No sales are waiting to be issued.',
    '発行待ちの販売はありません。',
  ],
  '파일을 첨부하지 못했어요. 홈택스 창에서 [파일첨부]로 직접 올려 주세요: {s}': [
    '未能附加文件。请在Hometax窗口通过[파일첨부]亲自上传：{s}',
    "Couldn't attach the file. Please attach it yourself with [파일첨부] in the Hometax window: {s}",
    'ファイルを添付できませんでした。ホームタックスのウィンドウの[파일첨부]からご自身で添付してください: {s}',
  ],
  '남은 {n}건은 [즉시 등록]으로 이어서 올려 주세요.': [
    '剩余{n}笔请点击[立即登记]继续上传。',
    'Left to register: {n}. Click [Register now] to continue.',
    '残り{n}件は[今すぐ登録]で続けて登録してください。',
  ],
  'KREAM을 새로 읽지 못해 최근 판매는 빠졌을 수 있어요.': [
    '未能重新读取KREAM，可能缺少最近的销售。',
    "Couldn't refresh your KREAM sales, so recent ones may be missing.",
    'KREAMを新しく読み込めなかったため、最近の販売が抜けている可能性があります。',
  ],
  '파일은 첨부했지만 [파일검증]을 누르지 못했어요. 홈택스 창에서 직접 눌러 주세요.': [
    '文件已附加，但未能点击[파일검증]（文件验证）。请在Hometax窗口亲自点击。',
    "The file is attached, but [파일검증] couldn't be clicked. Please click it yourself in the Hometax window.",
    'ファイルは添付しましたが、[파일검증](ファイル検証)を押せませんでした。ホームタックスのウィンドウでご自身で押してください。',
  ],
  '홈택스 창이 닫혀 파일을 끝까지 올리지 못했어요. 홈택스에서 확인한 뒤 [발급 완료]나 [대기 취소]를 눌러 주세요.':
    [
      'Hometax窗口已关闭，文件未能上传完毕。请在Hometax确认后点击[已开具]或[取消等待]。',
      'The Hometax window was closed before the upload finished. Check Hometax, then click [Issued] or [Cancel waiting].',
      'ホームタックスのウィンドウが閉じられ、ファイルを最後まで送れませんでした。確認してから[発行済み]か[待機を取り消す]を押してください。',
    ],
  '이미 등록한 판매의 기록(hometax-rcpt.json)을 읽지 못해 현금영수증 등록을 멈췄어요. 같은 판매에 영수증이 두 번 나갈 수 있어서예요. 앱을 다시 켜도 그대로면 [오류 제보]로 알려 주세요.':
    [
      '无法读取已登记销售的记录（hometax-rcpt.json），现金收据登记已停止，以免同一销售重复开具。如果重启应用后仍如此，请通过[反馈问题]告诉我们。',
      "Registration has stopped because the record of registered sales (hometax-rcpt.json) can't be read, and a sale could get two receipts. If this continues after restarting the app, let us know with [Report a problem].",
      '登録済みの販売の記録(hometax-rcpt.json)を読み取れないため、現金領収書の登録を止めました。同じ販売に領収書が二重に発行されるのを防ぐためです。アプリを再起動しても直らない場合は[不具合を報告]でお知らせください。',
    ],
  '현금영수증 기록을 이 PC에 저장하지 못했어요. 디스크 여유 공간을 확인한 뒤 다시 해 주세요.': [
    '未能在此电脑保存现金收据记录。请确认磁盘空间后再试。',
    "Couldn't save the cash-receipt record on this PC. Check your free disk space and try again.",
    '現金領収書の記録をこのPCに保存できませんでした。ディスクの空き容量を確認してからもう一度お試しください。',
  ],
  '파일은 저장했지만 그중 {n}건은 전에 파일로 받았거나 홈택스에 등록한 판매예요. 영수증이 두 번 나가지 않게 확인하고 올려 주세요.':
    [
      '文件已保存，但其中{n}笔之前已导出为文件或已在Hometax登记。为避免重复开具收据，请确认后再上传。',
      'File saved. Sales in it that are in an earlier file or already registered at Hometax: {n}. Check them before uploading, so that no sale gets two receipts.',
      'ファイルは保存しましたが、そのうち{n}件は以前ファイルで保存したか、ホームタックスに登録した販売です。領収書が二重に出ないよう、確認してからアップロードしてください。',
    ],
  '전에 파일로 받았거나 홈택스에 등록한 판매뿐이에요. 다시 받으려면 그 줄을 체크하고 눌러 주세요.': [
    '全部是之前已导出为文件或已在Hometax登记的销售。如需再次导出，请勾选相应的行后点击。',
    'All of these sales are in an earlier file or already registered at Hometax. To save them again, select their lines first.',
    'すべて、以前ファイルで保存したかホームタックスに登録した販売です。もう一度保存するには、その行をチェックしてから押してください。',
  ],
  '파일은 저장했지만 어떤 판매가 들어갔는지 적어 두지 못했어요. 홈택스 등록에 같은 판매가 또 들어갈 수 있으니 확인해 주세요.':
    [
      '文件已保存，但未能记录其中包含哪些销售。Hometax登记可能会再次包含相同的销售，请确认。',
      "File saved, but we couldn't record which sales it contains. Please check, as the same sales may be registered at Hometax again.",
      'ファイルは保存しましたが、どの販売が入ったかを記録できませんでした。ホームタックスの登録に同じ販売がまた入ることがあるため、ご確認ください。',
    ],
  'KREAM 로그인이 풀려 있어요. [플랫폼 로그인]에서 KREAM 에 로그인해 주세요.': [
    'KREAM已退出登录。请在[平台登录]中登录KREAM。',
    'You are logged out of KREAM. Please log in to KREAM under [Platform logins].',
    'KREAMからログアウトしています。[ログイン管理]でKREAMにログインしてください。',
  ],
  '다른 KREAM 작업 중이라 판매 내역을 읽지 못했어요. 작업이 끝난 뒤 다시 눌러 주세요.': [
    '其他KREAM任务进行中，未能读取销售记录。请在任务结束后再试。',
    "Another KREAM task is running, so your sales couldn't be read. Please try again when it's finished.",
    '別のKREAM作業中のため、販売履歴を読み取れませんでした。作業が終わってからもう一度押してください。',
  ],
  '알림봇 연결 링크를 받지 못했어요. 잠시 뒤 다시 눌러 주세요.': [
    '未能获取提醒机器人的连接链接。请稍后再试。',
    "Couldn't get the link to the alert bot. Please try again in a moment.",
    '通知ボットの接続リンクを取得できませんでした。しばらくしてからもう一度お試しください。',
  ],

  // Beside the program's own page
  '홈택스 현금영수증 일괄발급': [
    'Hometax现金收据批量开具',
    'Hometax bulk cash receipts',
    'ホームタックス 現金領収書の一括発行',
  ],
  홈택스: ['Hometax', 'Hometax', 'ホームタックス'],
  '홈택스 로그인이 필요해요': [
    '需要登录Hometax',
    'Please log in to Hometax',
    'ホームタックスへのログインが必要です',
  ],
  '현금영수증 일괄발급 준비 완료': [
    '现金收据已可批量开具',
    'Cash receipts are ready to issue',
    '現金領収書の一括発行の準備完了',
  ],
  '현금영수증 파일을 확인해 주세요': [
    '请检查现金收据文件',
    'Please check the cash-receipt file',
    '現金領収書ファイルをご確認ください',
  ],
  '현금영수증 예약 등록을 못 했어요': [
    '未能按时登记现金收据',
    "Scheduled cash receipts weren't registered",
    '現金領収書の予約登録ができませんでした',
  ],
  '현금영수증 발급 확인': ['现金收据已开具', 'Cash receipts issued', '現金領収書の発行確認'],
  '{n}건 발급이 확인됐어요.': ['已确认开具{n}张。', 'Receipts issued: {n}.', '{n}件の発行を確認しました。'],
};
