/** The look of the portal. The frame is styled by elements, what the pages draw by their classes. */
export const STYLE = `
*{box-sizing:border-box}body{margin:0;font:14px/1.57 Pretendard,'Noto Sans KR',sans-serif;color:#1f2329;background:#f3f5f7}
a{color:inherit;text-decoration:none}img{display:block;object-fit:cover;border-radius:6px;background:#f2f3f5}h1{margin:0 0 16px;font-size:20px}h2{margin:0 0 12px;font-size:16px}
body>header{position:fixed;inset:0 0 auto;z-index:5;display:flex;align-items:center;gap:24px;height:56px;padding:0 24px;background:#fff;border-bottom:1px solid #e8eaed}
body>header>a:first-child{font-size:18px;font-weight:800;letter-spacing:.02em}body>header>a:first-child b{color:#01a7a8}body>header nav{display:flex;gap:20px;margin-left:auto;color:#5c6470}
body>aside{position:fixed;inset:56px auto 0 0;width:208px;padding:12px 8px;background:#fff;border-right:1px solid #e8eaed}
aside ul{margin:0;padding:0;list-style:none}aside a{display:block;padding:9px 16px;border-radius:8px}aside a:hover{background:#f3f5f7}aside [aria-current]{background:#e3f7f7;color:#018889;font-weight:600}
body>main{min-height:calc(100vh - 40px);padding:80px 24px 24px}aside+main{padding-left:232px}
body>footer{padding:0 24px 16px;color:#8a919c;font-size:12px;text-align:right}
form{display:grid;gap:14px;width:380px;margin:56px auto;padding:36px;background:#fff;border:1px solid #e8eaed;border-radius:14px}form h1{text-align:center}
form input{height:42px;padding:0 12px;border:1px solid #d5d9de;border-radius:8px;font:inherit}form button[type]{height:42px;border:0;border-radius:8px;background:#01a7a8;color:#fff;font:inherit;font-weight:600;cursor:pointer}form small{color:#8a919c}
.card{margin-bottom:16px;padding:20px;background:#fff;border:1px solid #e8eaed;border-radius:10px}
.searchBar__6kPq9{display:flex;gap:10px}.ant-input{flex:0 1 420px;height:36px;padding:0 12px;border:1px solid #d5d9de;border-radius:6px;font:inherit}.ant-input:focus{outline:2px solid #b6e7e7;border-color:#01a7a8}
.total__8dFg2{display:block;margin-bottom:12px;color:#5c6470}
.ant-btn{height:36px;padding:0 16px;border:1px solid #d5d9de;border-radius:6px;background:#fff;color:inherit;font:inherit;white-space:nowrap;cursor:pointer}.ant-btn:disabled{border-color:#e3e6ea;background:#f3f5f7;color:#a8aeb8;cursor:not-allowed}
.ant-btn-primary:enabled{border-color:#01a7a8;background:#01a7a8;color:#fff}.ant-btn-link{height:28px;padding:0 6px;border-color:transparent;background:none;color:#018889}
.ant-table table{width:100%;border-collapse:collapse}.ant-table-thead th{padding:10px 12px;background:#f7f8fa;color:#5c6470;font-weight:500;text-align:left}.ant-table-cell{padding:12px;border-bottom:1px solid #edeff2;vertical-align:middle}
.ant-table-expanded-row>td{padding:8px 12px 16px 56px;background:#fafbfc}.skuTable__1fKq2 .ant-table-cell{height:40px;padding:0 12px}.skuTable__1fKq2 th{position:sticky;top:0}
.ant-table-row-expand-icon{width:20px;height:20px;padding:0;border:1px solid #d5d9de;border-radius:4px;background:#fff;line-height:16px;cursor:pointer}.ant-table-row-expand-icon-collapsed:before{content:'+'}.ant-table-row-expand-icon-expanded:before{content:'−'}
.goodsInfo__2xVbn,.rankGoods__2lKj9,.bidGoods__2qWe8,.drawerGoods__4kLs1{display:flex;gap:12px;align-items:center}.goodsInfo__2xVbn{min-width:280px}.goodsTitle__3pQ1d,.rankTitle__4mNb3{font-weight:600}.goodsBrand__1aZ8k,.goodsMeta__9sLw0,.rankNo__8vCx5,.skuId__6gFd3,.revenue__2wKx6{color:#7b838e;font-size:12px}
.actions__7hTq3{display:grid;gap:4px;justify-items:center;width:124px}.closedTip__4rNm1{color:#c2453c;font-size:12px}
.ant-pagination{display:flex;gap:6px;justify-content:flex-end;margin:16px 0 0;padding:0;list-style:none}.ant-pagination-item{min-width:32px;padding:4px;border:1px solid #d5d9de;border-radius:6px;text-align:center;cursor:pointer}.ant-pagination-item-active{border-color:#01a7a8;color:#018889;font-weight:600}
.ant-empty{padding:36px;color:#8a919c;text-align:center}.ant-empty-image{width:56px;height:36px;margin:0 auto 10px;border:2px solid #d9dde2;border-top-style:dashed;border-radius:6px}
.ant-message{position:fixed;inset:70px 0 auto;z-index:30;text-align:center;pointer-events:none}.ant-message-notice{display:inline-block;padding:10px 16px;background:#fff;border-radius:8px;box-shadow:0 4px 18px #0003}
.ant-drawer{position:fixed;inset:0;z-index:10;outline:0}.ant-drawer-mask{position:absolute;inset:0;background:#0006}.ant-drawer-content-wrapper{position:absolute;inset:0 0 0 auto;display:flex;flex-direction:column;width:680px;background:#fff}
.ant-drawer-header,.ant-drawer-footer{display:flex;gap:12px;align-items:center;padding:14px 24px;border-bottom:1px solid #e8eaed}.ant-drawer-footer{justify-content:flex-end;border-width:1px 0 0}.ant-drawer-title{font-size:16px;font-weight:600}.ant-drawer-close{border:0;background:none;font-size:16px;cursor:pointer}.ant-drawer-body{flex:1;padding:20px 24px;overflow:auto}
.ant-tabs-nav{display:flex;gap:24px;margin:0 0 16px;border-bottom:1px solid #e8eaed}.ant-drawer-body .ant-tabs-nav{margin-top:16px}.ant-tabs-tab{padding:8px 2px;color:#5c6470;cursor:pointer}.ant-tabs-tab-active{margin-bottom:-1px;border-bottom:2px solid #01a7a8;color:#018889;font-weight:600}
.sizePicker__3mVx7{display:flex;gap:10px;align-items:center;margin-bottom:12px}.sizePicker__3mVx7:after{content:'▾';color:#8a919c}.ant-dropdown{position:fixed;z-index:20}.ant-dropdown-menu{max-height:320px;min-width:160px;margin:0;padding:4px;overflow:auto;background:#fff;border-radius:8px;box-shadow:0 6px 24px #0003;list-style:none}.ant-dropdown-menu-item{padding:6px 12px;border-radius:5px;cursor:pointer}.ant-dropdown-menu-item:hover{background:#f3f5f7}
.drawerFacts__8nBv3{display:grid;grid-template-columns:auto 1fr;gap:10px 24px;color:#5c6470}.drawerFacts__8nBv3 dd{margin:0;color:#1f2329;font-weight:600}
.sizeBar__5zXc6,.sizes__4hGt9{display:flex;flex-wrap:wrap;gap:8px;margin-bottom:14px}.sizeChip__7jKl1{padding:5px 12px;border:1px solid #d5d9de;border-radius:6px;background:#fff;font:inherit;cursor:pointer}.sizeChipActive__3dSa5{border-color:#01a7a8;background:#e3f7f7;color:#018889}
.exposure__0oPm3 .ant-btn-link{padding:0}.sizeName__1xQz7,.exposePrice__9uJm4{font-weight:600}.exposeCaption__5tRe2{color:#5c6470;font-size:12px}.ant-input-number-input{width:110px;height:34px;padding:0 10px;border:1px solid #d5d9de;border-radius:6px;font:inherit}
.ant-radio-group{display:inline-flex}.ant-radio-button-wrapper{padding:5px 16px;border:1px solid #d5d9de;cursor:pointer}.ant-radio-button-wrapper+.ant-radio-button-wrapper{margin-left:-1px}.ant-radio-button-wrapper-checked{z-index:1;border-color:#01a7a8;color:#018889;font-weight:600}
.boards__3rTy7{display:grid;grid-template-columns:340px 1fr;gap:16px;align-items:start}.boards__3rTy7>:only-child{grid-column:1/-1}`;
