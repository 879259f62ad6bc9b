/** What the watch itself tells: why a price stays, and how far a reading has come. */
import type { Words } from '../../i18n/words.ts';

/**
 * Each key is the Korean sentence itself, and its three values stand in a fixed order: Chinese,
 * English, Japanese. Swapping two of them would still be three strings, but would show the wrong
 * language. Where a key holds {n} twice, the marks are identical, so only their order tells them
 * apart: in '{n}원 → {n}원으로 바꿨어요.' the old price comes first and the new one second, and the three
 * translations keep that order. The won sign is part of the translations and 원 part of the key, so
 * {n} stands for the bare number. Rewording a key, even by a space or a full stop, makes it a
 * different key.
 */
export const WORDS: Words = {
  // Reading
  'KREAM 판매 입찰 목록을 읽는 중…': [
    '正在读取KREAM卖单列表…',
    'Reading your KREAM asks…',
    'KREAMの出品一覧を読み込み中…',
  ],
  '판매 입찰 목록을 읽는 중… {n}건': [
    '正在读取卖单列表… {n}件',
    'Reading your asks… {n}',
    '出品一覧を読み込み中… {n}件',
  ],
  '입찰 상세 확인 중… {n}/{n}': [
    '正在核对卖单详情… {n}/{n}',
    'Checking ask details… {n}/{n}',
    '出品の詳細を確認中… {n}/{n}',
  ],
  '최저가 확인 중… {n}/{n}': [
    '正在核对最低价… {n}/{n}',
    'Checking lowest asks… {n}/{n}',
    '最安値を確認中… {n}/{n}',
  ],
  '판매 입찰 {n}건 중 {n}건만 지켜보고 있어요.': [
    '{n}件卖单中仅关注{n}件。',
    'Asks: {n}, watching only {n}.',
    '出品{n}件のうち{n}件だけを見守っています。',
  ],
  '판매 입찰 {n}건을 지켜보고 있어요. 입찰이 많아 {n}건은 아직 볼 수 없어요.': [
    '正在关注{n}件卖单。卖单过多，另有{n}件暂时无法显示。',
    "Watching asks: {n}. There are too many, so some aren't shown yet: {n}.",
    '出品{n}件を見守っています。出品が多く、{n}件はまだ表示できません。',
  ],
  '판매 입찰 {n}건을 지켜보고 있어요.': [
    '正在关注{n}件卖单。',
    'Watching asks: {n}.',
    '出品{n}件を見守っています。',
  ],
  '즉시 판매했지만 이 입찰은 KREAM에 남아 있어요. 더 팔 상품이 없으면 지워 주세요.': [
    '已立即出售，但这笔卖单仍在KREAM上。如果没有其他可售商品，请将其删除。',
    'One was sold at once, but this ask is still on KREAM. Delete it if you have no more to sell.',
    '即売しましたが、この出品はKREAMに残っています。ほかに売る商品がなければ削除してください。',
  ],
  '걸어 둔 판매 입찰이 없어요.': ['没有卖单。', 'You have no asks.', '出品がありません。'],
  '보관 상품을 읽는 중…': ['正在读取寄售商品…', 'Reading your stored goods…', '保管商品を読み込み中…'],
  '보관 상품 시세 확인 중… {n}/{n}': [
    '正在核对寄售商品行情… {n}/{n}',
    'Checking market prices of stored goods… {n}/{n}',
    '保管商品の相場を確認中… {n}/{n}',
  ],
  '보관 상품 {n}개 중 {n}개만 지켜보고 있어요.': [
    '{n}件寄售商品中仅关注{n}件。',
    'Stored goods: {n}, watching only {n}.',
    '保管商品{n}点のうち{n}点だけを見守っています。',
  ],
  '보관 상품 {n}개': ['寄售商品{n}件', 'stored {n}', '保管商品{n}点'],
  '판매 중 {n}개': ['出售中{n}件', 'on sale {n}', '販売中{n}点'],
  '판매대기 {n}개': ['待上架{n}件', 'waiting for sale {n}', '販売待ち{n}点'],
  'KREAM 창고에 보관 중인 상품이 없어요.': [
    'KREAM仓库中没有寄售商品。',
    'You have nothing in KREAM storage.',
    'KREAMの倉庫に保管中の商品がありません。',
  ],
  '목록을 읽지 못했어요.': ['无法读取列表。', "Couldn't read the list.", '一覧を読めませんでした。'],
  '보관 판매 화면을 읽지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '无法读取寄售页面，请稍后再试。',
    "Couldn't read the storage page. Please try again in a moment.",
    '保管販売の画面を読めませんでした。しばらくしてからもう一度お試しください。',
  ],
  '서버에서 추천가를 받지 못했어요. 다음 확인 때 다시 물어볼게요.': [
    '未能从服务器获取推荐价，下次核对时会再次获取。',
    "The server didn't send suggested prices. They will be requested again at the next check.",
    'サーバーからおすすめ価格を受け取れませんでした。次の確認のときにもう一度取得します。',
  ],
  '가격 관리에서 다른 작업을 하고 있어요. 끝난 뒤에 다시 해 주세요.': [
    '价格管理正在进行其他任务，请结束后再试。',
    "Another price task is running. Please try again when it's finished.",
    '価格管理で別の作業をしています。終わってからもう一度お試しください。',
  ],
  '다른 KREAM 작업이 끝난 뒤에 불러올게요.': [
    '其他KREAM任务结束后再读取。',
    'This will be loaded when the other KREAM task is finished.',
    '別のKREAM作業が終わってから読み込みます。',
  ],
  '다른 작업이 끝난 뒤에 다시 눌러 주세요.': [
    '请在其他任务结束后再点击。',
    'Please try again when the other task is finished.',
    '別の作業が終わってからもう一度押してください。',
  ],
  '요청을 처리하지 못했어요. 로그인 상태를 확인해 주세요.': [
    '无法处理请求，请确认登录状态。',
    "Couldn't process the request. Please check that you are logged in.",
    '処理できませんでした。ログイン状態を確認してください。',
  ],

  // Changing a price
  '{n}원 → {n}원으로 바꿨어요.': [
    '已从₩{n}改为₩{n}。',
    'Changed from ₩{n} to ₩{n}.',
    '₩{n}から₩{n}に変えました。',
  ],
  '{n}원으로 바꿨어요.': ['已改为₩{n}。', 'Changed to ₩{n}.', '₩{n}に変えました。'],
  '{n}원으로 바꿀게요.': ['将改为₩{n}。', 'Changing to ₩{n}.', '₩{n}に変えます。'],
  '지금은 바꿀 가격이 없어요.': [
    '目前没有需要修改的价格。',
    'There is no price to change right now.',
    '今は変える価格がありません。',
  ],
  '이미 이 가격이에요.': ['已经是这个价格。', "It's already at this price.", 'すでにこの価格です。'],
  '상품 정보를 아직 읽지 못했어요. 잠시 뒤 다시 해 주세요.': [
    '尚未读取商品信息，请稍后再试。',
    "The product hasn't been read yet. Please try again in a moment.",
    '商品情報をまだ読めていません。しばらくしてからもう一度お試しください。',
  ],
  '가격을 바꾸지 못했어요.': ['未能修改价格。', "Couldn't change the price.", '価格を変えられませんでした。'],
  'KREAM에서 이 입찰을 확인하지 못해 바꾸지 않았어요. 목록을 다시 읽을게요.': [
    '在KREAM未能确认该卖单，因此没有修改。将重新读取列表。',
    "Not changed: KREAM doesn't show this ask. The list will be reloaded.",
    'KREAMでこの出品を確認できなかったため、変えませんでした。一覧を読み直します。',
  ],
  'KREAM의 입찰가가 그사이 달라져서 바꾸지 않았어요. 다음 확인 때 다시 볼게요.': [
    'KREAM上的挂单价已发生变化，因此没有修改。下次核对时再看。',
    'Not changed: your ask on KREAM has changed in the meantime. It will be checked again next time.',
    'KREAMの出品価格がその間に変わったため、変えませんでした。次の確認のときに見直します。',
  ],
  '앱이 꺼져서 {n}원으로 바꾸지 못했어요.': [
    '因应用已关闭，未能改为₩{n}。',
    'App closed: not changed to ₩{n}.',
    '₩{n}への変更前にアプリが終了しました。',
  ],
  '로그아웃해서 {n}원으로 바꾸지 못했어요.': [
    '因已退出登录，未能改为₩{n}。',
    'Logged out: not changed to ₩{n}.',
    '₩{n}への変更前にログアウトしました。',
  ],
  '로그아웃해서 등록하지 않았어요.': [
    '因已退出登录而未登记。',
    'Not placed, because you logged out.',
    'ログアウトしたため登録しませんでした。',
  ],
  '보관판매 화면이 열리지 않았어요.': [
    '寄售页面未能打开。',
    'The stored sale page did not open.',
    '保管販売の画面が開きませんでした。',
  ],
  '개인 계정 입찰을 못 읽어 가격을 그대로 둬요.': [
    '尚未读取您个人账户中的卖单，因此暂不降价。',
    'Not lowered yet: your asks on your personal account are still unread.',
    '個人アカウントの自分の出品をまだ読み込めていないため、価格を下げません。',
  ],
  '판매자센터 입찰을 못 읽어 가격을 그대로 둬요.': [
    '尚未读取您在卖家中心的卖单，因此暂不降价。',
    'Not lowered yet: your asks at the seller center are still unread.',
    '販売者センターの自分の出品をまだ読み込めていないため、価格を下げません。',
  ],
  '그사이 설정이 바뀌어서 가격을 바꾸지 않았어요.': [
    '设置已更改，因此没有修改价格。',
    'Not changed: your settings have changed in the meantime.',
    'その間に設定が変わったため、価格を変えませんでした。',
  ],
  'KREAM이 가격 변경이 아니라 새 입찰로 받으려 해서 보내지 않았어요.': [
    'KREAM将其视为新卖单而非改价，因此没有发送。',
    'Not sent: KREAM would have treated this as a new ask, not a price change.',
    'KREAMが価格変更ではなく新しい出品として受け取ろうとしたため、送信しませんでした。',
  ],
  '시세를 확인할 차례를 기다리고 있어요.': [
    '正在排队核对行情。',
    'Waiting for its price check.',
    '相場確認の順番を待っています。',
  ],
  '이 입찰은 지금 가격을 바꾸는 중이에요. 끝난 뒤 다시 저장해 주세요.': [
    '该卖单的价格正在更改。请在结束后再保存。',
    "The price of this ask is being changed. Please save again when it's finished.",
    'この出品は価格を変更中です。終わってからもう一度保存してください。',
  ],
  '이미 확인할 차례를 기다리고 있어요.': [
    '已在排队核对。',
    'Already waiting to be checked.',
    'すでに確認の順番を待っています。',
  ],
  '시세를 읽지 못해 가격을 그대로 뒀어요.': [
    '无法读取行情，价格保持不变。',
    "Couldn't read market prices, so your price stays the same.",
    '相場を読めなかったため、価格はそのままです。',
  ],
  '하한가를 먼저 정해 주세요.': [
    '请先设置最低限价。',
    'Please set a floor first.',
    '先に下限を決めてください。',
  ],
  '이 PC에 저장하지 못해 앱을 다시 켜면 예전 값으로 돌아가요. 디스크 여유 공간을 확인한 뒤 다시 저장해 주세요.':
    [
      '未能保存到此电脑，重启应用后会恢复旧值。请确认磁盘可用空间后重新保存。',
      "Couldn't save this on your PC, so the old values return after a restart. Check your free disk space and save again.",
      'このPCに保存できず、アプリを再起動すると以前の値に戻ります。ディスクの空き容量を確認してもう一度保存してください。',
    ],
  '하한가는 {n}원부터 정할 수 있어요.': [
    '最低限价须为₩{n}以上。',
    'The floor must be ₩{n} or more.',
    '下限は₩{n}から決められます。',
  ],
  '가격은 {n}원부터 1,000원 단위로 넣어 주세요.': [
    '价格请从₩{n}起，以₩1,000为单位填写。',
    'Prices start at ₩{n}, in steps of ₩1,000.',
    '価格は₩{n}から₩1,000単位で入力してください。',
  ],
  '입찰을 찾지 못했어요.': ['未找到该卖单。', "Couldn't find the ask.", '出品が見つかりませんでした。'],
  '대량등록이 끝난 뒤에 다시 해 주세요.': [
    '请在批量上架结束后再试。',
    'Please try again when the bulk asks are finished.',
    '一括出品が終わってからもう一度お試しください。',
  ],

  // Goods in storage
  '보관 판매 목록에서 이 상품을 찾지 못했어요. 이미 팔렸거나 바뀌었을 수 있어요.': [
    '在寄售列表中未找到该商品，可能已售出或已变更。',
    "Couldn't find this product in your stored sales. It may have been sold or changed.",
    '保管販売の一覧でこの商品が見つかりませんでした。すでに売れたか変わった可能性があります。',
  ],
  '판매 중 목록에서 이 상품을 찾지 못했어요(이미 팔렸거나 바뀌었을 수 있어요).': [
    '在出售中列表中未找到该商品（可能已售出或已变更）。',
    "Couldn't find this product among your stored goods on sale (it may have been sold or changed).",
    '販売中の一覧でこの商品が見つかりませんでした(すでに売れたか変わった可能性があります)。',
  ],
  '상품 줄을 정확히 찾지 못해 누르지 않았어요.': [
    '未能准确找到商品行，因此没有点击。',
    "Not clicked: the product row couldn't be identified for certain.",
    '商品の行を正確に見つけられなかったため、押しませんでした。',
  ],
  '판매가를 넣는 칸이 열리지 않았어요.': [
    '挂单价输入框没有打开。',
    "The price field didn't open.",
    '価格の入力欄が開きませんでした。',
  ],
  '판매가가 제대로 들어가지 않았어요.': [
    '挂单价未能正确填入。',
    "The price wasn't entered correctly.",
    '価格が正しく入りませんでした。',
  ],
  '[입력완료] 버튼을 누르지 못했어요.': [
    '未能点击KREAM的输入完成按钮。',
    "Couldn't click KREAM's button to confirm the price.",
    'KREAMの入力完了ボタンを押せませんでした。',
  ],
  '변경 결과를 확인하지 못했어요. 목록을 다시 읽어 확인할게요.': [
    '未能确认修改结果，将重新读取列表确认。',
    "Couldn't confirm the change. The list will be reloaded to check.",
    '変更結果を確認できませんでした。一覧を読み直して確認します。',
  ],
  '다른 상품의 상세 화면이 열려 있어 누르지 않았어요.': [
    '打开的是其他商品的详情，因此没有点击。',
    "Not clicked: another product's details were open.",
    '別の商品の詳細が開いていたため、押しませんでした。',
  ],
  '[입찰 지우기] 버튼을 찾지 못했어요.': [
    '未找到KREAM的删除按钮。',
    "Couldn't find KREAM's delete button.",
    'KREAMの削除ボタンが見つかりませんでした。',
  ],
  '지워졌는지 확인하지 못했어요. 목록을 다시 읽어 확인할게요.': [
    '未能确认是否已删除，将重新读取列表确认。',
    "Couldn't confirm the deletion. The list will be reloaded to check.",
    '取り下げられたか確認できませんでした。一覧を読み直して確認します。',
  ],
};
