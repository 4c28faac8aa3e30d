// Opens all kinds of popups: tips, dialogs, awards, announcements, and those that greet the player after the login.
//   tip()->ViewSys(say("Open/notYet"));   tip()->ViewAnswer(say("Purse/askProvisions", price), {this, &Shop::buy});
//   tip()->ViewAwardList(reply["addWards"].text());
#pragma once
#include "framework/port.h"
#include "ui/cells/CommonCellData.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/views/UIViewPipeline.h"
#include "ui/views/shell.h"

using Loaded = Callback<const Ref<SceneObject>&>;

class TipPort : public Port {
 public:
  int isShowLoginPanel = 0;  // state of the login gift's panel, which opens once by itself

  static Ref<SceneObject> tipCanvasTf();     // for popups
  static Ref<SceneObject> tipCanvasTeach();  // for popups above the tutorial

  // --- short texts
  void ViewSys(const std::string& content, bool isWait = false);  // isWait: ignores a text that is repeated within two seconds
  void ViewGoodTip(const Ref<GoodTipVO>& vo);
  void ViewTipUp(const std::string& award);
  void ViewBriefShow(const Ref<TipBriefVO>& vo);
  void ViewBriefHide();
  void ViewExplain(int eid) { open("TipExplain", eid); }

  // --- blocking all taps
  static void ViewBlock();
  static void ViewUnblock();
  static void ViewNoTouchShow();
  static void ViewNoTouchUnLock();

  // --- dialogs
  void ViewDialog(const std::string& content);
  void ViewDialog(const Ref<TipDialogVo>& vo, Loaded loaded = {});
  void ViewAnswerVO(const Ref<TipDialogVo>& vo) { ViewDialog(vo); }
  void ViewAnswer(const std::string& content, Callback<> onEnter, Callback<> onCancel = {}, Callback<> onCancelEmpty = {},
                  const Ref<SceneObject>& cont = nullptr);
  void ViewAnswerGo(const std::string& content, const std::string& enterBtnName, Callback<> onEnter, Callback<> onCancel = {},
                    const std::string& cancelBtnName = {});
  void ViewAnswerJump(const std::string& content, Callback<> onEnter, const std::string& jumpName, const Any& jumpData = {},
                      bool isShowMoreBtn = false, Callback<> evtMore = {}, Callback<> onCancel = {},
                      const Ref<SceneObject>& cont = nullptr);
  void ViewAnswerUnless(const std::string& preference, const std::string& content,
                        Callback<> onEnter);  // with a box "don't ask again", which sets the preference to 0
  void KillViewDialog();
  void ViewSeeAD_VO(const Ref<TipDialogVo>& vo);

  // --- above every screen: one dialog at a time, the next once the player has answered it
  void ViewDialogTop(const std::string& content);
  void ViewDialogTop(const Ref<TipDialogVo>& vo);
  Ref<TipDialogVo> ViewRetry(const std::string& content, Callback<> then, const std::string& btnName = {}, bool isAlwaysShow = false);
  void ViewSysErr(const std::string& content, Callback<> onCancel = {});
  void withdraw(const Ref<TipDialogVo>& vo) { std::erase(_words, vo); }  // for a dialog that isn't needed any more
  void withdrawAll() { _words.clear(); }                                 // at a logout
  bool isUnread(const Ref<TipDialogVo>& vo) const;
  void showWord();  // called as each frame begins

  // --- items, equipment and offers
  void ViewData(const Any& data, Loaded callback = {}, const Ref<SceneObject>& parent = nullptr);  // describes a thing of any kind
  void ShowTipAll(const Any& data);
  void ViewEquipOrProp(const Any& vo) { open("TipEquip", vo); }
  void ViewGetOrUse(const Any& vo) { open("TipUseGet", vo); }
  void ViewTipEquipCompare(const Any& vo) { open("TipEquipCompare", vo); }
  void ViewTipEquipComparePlayer(const Any& vo) { open("TipEquipComparePlayer", vo); }
  void ViewBuy(const Any& vo);  // a TipBuyExchangeVo, or a TipBuyVO
  void ViewCostGet(const Any& vo) { open("TipCostGet", vo); }
  void ViewItem(const Any& data, Loaded callback = {});  // like ViewData, but only for items and heroes
  void ViewGetWayTo(const std::string& award);
  void ViewSubTimeCD(const Ref<AD_SubCDVO>& vo) { open("TipADSubCD", vo, {.parent = tipCanvasTeach()}); }
  void ViewSeeADSubItem(Callback<bool> CB_L_R);  // asks for an ad (false) or a ticket (true), unless the player is spared ads
  void ShowPreviewLook(const Any& vo, Loaded LoadAfter = {}) { open("TipPreviewLook", vo, {.callBack = std::move(LoadAfter)}); }
  void ViewGoto(const Any& vo);
  bool ViewSysAgreement(Callback<> callBack);

  // --- players
  void ViewTipMenu(const Any& vo) { open("TipMenu", vo); }
  void ViewSocialTipMenu(const Any& vo) { open("SocialMenuTip", vo); }
  void ViewUserInfoCity(const std::string& fid, const Any& guildVo = {}, bool isAdd = false);

  // --- announcements
  void ViewTeamLvUp(int oldlv);
  void ViewOpenFunc(const Any& vo) { open("TipOpenFunc", vo, {.parent = container(Layer::FrontTop)}); }
  void ViewHeroUpGarde(const Any& vo) { OpenUI("TipHeroUpGrade", {container(Layer::Front), vo}); }
  void ViewHeroUpGarde2(const Any& vo) { OpenUI("TipHeroUpGrade2", {container(Layer::Front), vo}); }
  void ViewHeroGet(const Any& vo) { OpenUI("TipHeroGet", {container(Layer::Front), vo}); }
  void ShowNotePanel(const Any& list, const Ref<SceneObject>& panel = nullptr);
  void TipShare(const Any& vo) { OpenUI("TipShare", {container(Layer::Front), vo, true}); }

  // --- awards
  void ViewAwardList(const std::string& award, Loaded loaded = {}, Callback<> closeCB = {}, bool isAdd = false);
  // Shows the awards in the popup that is already open, else in a new one.
  void ViewAwardList_VO(const Ref<TipAwardNewVo>& vo, Loaded loaded = {}, const Ref<SceneObject>& parent = nullptr);
  void ViewAwardList_BOX(const std::string& award);  // opens the boxes if there is nothing else
  void ViewAwardListOrg(const std::string& award) { ViewTipUp(award); }
  void ViewAwardListShop(const Any& vo, Loaded loaded = {});
  void AwardInfo(const std::string& award, const std::string& info, const std::string& title = {}, Loaded loaded = {});
  void TipAwardAsk(const Any& vo, bool isAdd = false) { OpenUI("TipAwardAsk", {container(Layer::Front), vo, isAdd}); }
  void ViewAwardsDrop(const Any& vo) { open("TipAwardsDrop", vo); }
  void ViewAwardsDropV2(const Any& vo) { open("TipAwardsDropV2", vo); }
  void MoveGold(const Any& vo, Callback<> over = {});  // icons fly to the top bar. If some fly already, `over` isn't called

  // --- the queue: each popup that closes runs the next
  struct TipQueueVO {
    std::string key;  // "Teach": runs after all the others
    Callback<> CB;
  };
  void AddQueueCB(Callback<> then, const std::string& key = {});
  void RunQueueCB(bool isFirst = true);

  // --- popups after the login, one at a time. destroyName: the one that has closed. True: one opens for the first time since the login.
  bool StartLoginShowTip(const std::string& destroyName = {});
  static bool IsOpenManorAward();
  static const std::vector<std::string> listViewArr;
  static inline std::vector<std::string> listShowViewKey;  // opened since the login

 private:
  void open(const char* view, const Any& data, Opening how = {});
  std::vector<TipQueueVO> _listAction;
  std::vector<Ref<TipDialogVo>> _words;  // dialogs above every screen: the first is shown, the others wait
  double _timeSys = 0;
  std::string _lastContent;
};
inline Ref<TipPort> tip() { return port<TipPort>(); }

// Gives an open popup new data, as if it had just been opened, and returns it. Null: it isn't open.
Ref<SceneObject> tellOpen(std::string_view view, const Any& data);
bool tellOrOpen(const std::string& view, const Opening& how);  // true: it was open already

// Registers a popup for the time after the login: whether it is due, and how it opens if not simply by its name.
//   static const LoginPopup sign{"SignSevenDay", [] { return … }};
struct LoginPopup {
  LoginPopup(const char* name, bool (*due)(), void (*open)() = nullptr);
  const char* name;
  bool (*due)();
  void (*open)();
  const LoginPopup* next;
};
extern Question<bool()> sparedAds;     // the player gets the rewards of ads without watching
extern Question<void()> startWeekTip;  // starts the hints after the login's last popup

// The gold of the player's manor.
struct ManorGold {
  bool upgrading = true;
  int goldMax = 0, total = 0, goldRate = 0, goldRateTime = 0;
  int64_t harvest_time = 0;
};
extern Question<ManorGold()> manorGold;
extern Question<void(const std::string& boxes, Callback<> then)> openBoxes;
extern Question<void()> forgetShare;  // clears what could be shared of the last award
