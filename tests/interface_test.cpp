// Screens made of nothing but declared fields: laid out, drawn and pressed.
#include <doctest/doctest.h>

#include "engine/core/log.h"
#include "engine/interface/fields.h"
#include "engine/interface/list.h"
#include "engine/interface/maker.h"
#include "engine/interface/screen.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"
#include "tests/screens.h"

namespace test {

DESCRIBE("test.Guild_ListCell", Guild_ListCell, void, txt_id, txt_name, txt_num, txt_info, txt_ephor, txt_lv, btn_Apply, txt_btn, select, imgGuildIcon, OnClickApply, OnClickThis);
DESCRIBE("test.Guild_ApplyInfo", Guild_ApplyInfo, void, txtName, txtLv, txtID, txtInfo, txtSlide, slide, btnApply, txtApply, imgGuildIcon, OnClickApply);
DESCRIBE("test.Guild_Create", Guild_Create, void, txtName, txtInfo, imgIcon, txtLv, tickAutio, tickHand, txtCreateCost, OnClickCreate, OnClickClose, OnClickNeedLv_Up, OnClickNeedLv_Down, OnClickAutoJoin,
         OnClickHandJoin, OnClick_Browse, OnClickChangeIco);
DESCRIBE("test.Guild_List", Guild_List, void, txtID, btnSearchClear, contList, contSearch, viewSearch, guildInfo, _Guild_Create, txt_ColdTime, timeObj, OnClickClose, OnClickCreate, OnClickAllApply, OnClickSearch,
         onClickSearchClear, OnClickBtnIdSort);
DESCRIBE("test.EItemCell", EItemCell, void, txtName, txtMoney, txtRank, rankObj, hot, isBuy, payIcon, selectObj, line, cell, OnClick);
DESCRIBE("test.Exchange", Exchange, void, list, refreshCont, tabCont, RefreshTime, RefreshMoney, RefreshNumTxt, txt_guildSale, txtAsk, txtMoney, moneyType, btn_refresh, btnAD, objAD, onClickBuy, OnBack);
DESCRIBE("test.MailItem", MailItem, void, txt_Time, txt_Title, imgNormal, imgSelect, img_ReadOver, img_ReadCan, img_overdue, objTime, red, onClick);
DESCRIBE("test.MailDetail", MailDetail, void, mail, txt_Content, txt_Title, txt_Time, Btn_GetMail, Btn_Del, Btn_DelOneKey, Btn_Jump, imgIsGet, itemCells, OnclickGetBtn, onClickRead, Del, OnClickUrl);
DESCRIBE("test.Mail", Mail, void, list, noMailTip, obj_btn, btn_AllGet, btn_AllDelect, m_MailDetail, OnClickBack, OneKeyGet, OnClickOneKeyDelete);
DESCRIBE("test.Question", Question_, void, txt_title, txt_content, toggle, btn_cancel, btn_enter, OnClickCancel, OnClickEnter);

}  // namespace test
