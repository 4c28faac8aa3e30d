// Controllers as real ones look: nobody has drawn a screen for them.
#pragma once
#include "engine/interface/blocks.h"
#include "engine/interface/list.h"

namespace test {

// An inline variable is one object for the whole program, so every file that includes this header
// adds to the same string. Nothing in the header empties it. A test that compares it must clear it
// first, or it will find the words of earlier presses in front.
inline std::string pressed;  // the operations that buttons called
// The preprocessor turns the name into text, so a method adds its own name and a space, in the
// order of the calls: OnBack and then onClickBuy leave "OnBack onClickBuy ". The screen isn't
// recorded. Guild_ListCell and Guild_ApplyInfo both add "OnClickApply ", and a test that must tell
// them apart has to empty the string in between.
#define PRESSED(name) \
  void name() { pressed += #name " "; }

struct Guild_ListCell : Component {
  Ref<Text> txt_id, txt_name, txt_num, txt_info, txt_ephor, txt_lv, txt_btn;
  Ref<Button> btn_Apply;
  Ref<SceneObject> select;
  Ref<Image> imgGuildIcon;
  PRESSED(OnClickApply) PRESSED(OnClickThis)
};
struct Guild_ApplyInfo : Component {
  Ref<Text> txtName, txtLv, txtID, txtInfo, txtSlide, txtApply;
  Ref<Slider> slide;
  Ref<Button> btnApply;
  Ref<Image> imgGuildIcon;
  PRESSED(OnClickApply)
};
struct Guild_Create : Component {
  Ref<InputField> txtName, txtInfo;
  Ref<Image> imgIcon;
  Ref<Text> txtLv, txtCreateCost;
  Ref<Toggle> tickAutio, tickHand;
  PRESSED(OnClickCreate)
  PRESSED(OnClickClose)
  PRESSED(OnClickNeedLv_Up)
  PRESSED(OnClickNeedLv_Down) PRESSED(OnClickAutoJoin) PRESSED(OnClickHandJoin) PRESSED(OnClick_Browse) PRESSED(OnClickChangeIco)
};
// Refers to the two panels above, so they have to be declared first. Spelling counts when a test
// compares the record: onClickSearchClear starts with a small letter, unlike the other methods
// here.
struct Guild_List : Component {
  Ref<InputField> txtID;
  Ref<Button> btnSearchClear;
  Ref<SceneObject> contList, contSearch, timeObj;
  Ref<ListView> viewSearch;
  Ref<Guild_ApplyInfo> guildInfo;
  Ref<Guild_Create> _Guild_Create;
  Ref<Text> txt_ColdTime;
  PRESSED(OnClickClose)
  PRESSED(OnClickCreate) PRESSED(OnClickAllApply) PRESSED(OnClickSearch) PRESSED(onClickSearchClear) PRESSED(OnClickBtnIdSort)
};
// BagCell records the same word OnClick, and many longer names begin with it, so search for it
// together with its space.
struct EItemCell : Component {
  Ref<Text> txtName, txtMoney, txtRank;
  Ref<SceneObject> rankObj, hot, isBuy, selectObj, line;
  Ref<Image> payIcon;
  Ref<Cell> cell;
  PRESSED(OnClick)
};
struct Exchange : Component {
  Ref<ListView> list;
  Ref<SceneObject> refreshCont, objAD;
  Ref<Tabs> tabCont;
  Ref<Text> RefreshTime, RefreshMoney, RefreshNumTxt, txt_guildSale, txtAsk, txtMoney;
  Ref<Image> moneyType;
  Ref<Button> btn_refresh, btnAD;
  PRESSED(onClickBuy) PRESSED(OnBack)
};
struct MailItem : Component {
  Ref<Text> txt_Time, txt_Title;
  Ref<Image> imgNormal, imgSelect, img_ReadOver, img_ReadCan, img_overdue;
  Ref<SceneObject> objTime;
  Ref<Badge> red;
  PRESSED(onClick)
};
// Declared ahead because MailDetail and Mail refer to each other, and MailDetail comes first.
struct Mail;
struct MailDetail : Component {
  // Points back to the screen whose m_MailDetail points here, so the two form a ring.
  Ref<Mail> mail;
  Ref<RichText> txt_Content, txt_Title, txt_Time;
  Ref<Button> Btn_GetMail, Btn_Del, Btn_DelOneKey, Btn_Jump;
  Ref<Image> imgIsGet;
  Ref<Box> itemCells;
  PRESSED(OnclickGetBtn) PRESSED(onClickRead) PRESSED(Del) PRESSED(OnClickUrl)
};
struct Mail : Component {
  Ref<ListView> list;
  Ref<SceneObject> noMailTip, obj_btn;
  Ref<Button> btn_AllGet, btn_AllDelect;
  Ref<MailDetail> m_MailDetail;
  PRESSED(OnClickBack) PRESSED(OneKeyGet) PRESSED(OnClickOneKeyDelete)
};
struct Question_ : Component {
  Ref<Text> txt_title, txt_content;
  Ref<Toggle> toggle;
  Ref<Button> btn_cancel, btn_enter;
  PRESSED(OnClickCancel) PRESSED(OnClickEnter)
};

// The hero types build on each other from here down: HeroPanel refers to HeroPanelPropertyCTRL,
// which refers to this cell. Neither this cell nor HeroPanelPropertyCTRL has a method that records
// a press.
struct HeroPanel_PropertyCell : Component {
  Ref<Image> img;
  Ref<Text> txtName, txtValue;
};
struct HeroPanelPropertyCTRL : Component {
  Ref<HeroPanel_PropertyCell> cellRes;
  Ref<Box> rectCont;
};
struct HeroPanel : Component {
  Ref<Text> txt_name, txtSSR, txtcurLV, txtSlide, txtTitle1, txtSkillName, txtSkillType, txtInfo, txtLvCard, txtLvGold;
  Ref<Figure> heroModel;
  Ref<HeroPanelPropertyCTRL> propertyCtrl;
  Ref<Slider> slideCard_blue;
  Ref<Image> imgSkillIcon;
  Ref<Button> btnReset;
  PRESSED(OnClickLeft)
  PRESSED(OnClickRight)
  PRESSED(OnClickLvUP) PRESSED(OnClickGradeUP) PRESSED(OnClickReset) PRESSED(OnClickBook) PRESSED(OnClickFetter) PRESSED(OnClickMutual)
};
struct BagCell : Component {
  Ref<Cell> cell;
  Ref<SceneObject> select;
  PRESSED(OnClick)
};
struct BagInfo : Component {
  Ref<Cell> cell;
  Ref<Text> txtName, txtType, txtInfo, txtNum, txtPrice;
  PRESSED(OnClickUse) PRESSED(OnClickSell)
};
struct Knapsack : Component {
  Ref<ListView> list;
  Ref<Tabs> tabCont;
  Ref<BagInfo> bagInfo;
  Ref<Text> txtCount;
  PRESSED(OnClickSort)
};
struct TaskCell : Component {
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtGot;
  Ref<Slider> slider;
  Ref<Button> btnGet, btnGo;
  PRESSED(OnClickGet) PRESSED(OnClickGo)
};
struct Tasks : Component {
  Ref<ListView> list;
  Ref<Tabs> tabCont;
  Ref<Text> txtTime, txtDone;
  PRESSED(OnClickAllGet)
};

}  // namespace test
