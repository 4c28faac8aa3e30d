// Posters about current events, one at a time. They appear after the login unless the player has switched that off.
#include <optional>

#include "data/OpenFunc.h"
#include "data/activities/Base_activity.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/io/localisation.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/GameVO.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"
#include "ui/lock/OpenFuncBtn.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/top/MainTopBtn.h"

namespace notice {
namespace {

// Keeps the posters and the player's own setting as the server last sent them. The two arrive in
// separate messages, so either may be there without the other.
struct NoticeAct_port : Port {
  Ref<User_noticeAct> userData;
  std::vector<Ref<Base_noticeAct>> listData;
  Event<Ref<User_noticeAct>> onValueChangedUser;
  Event<const std::vector<Ref<Base_noticeAct>>&> onValueChangedList;
  bool hasLanded = false;  // this is the first town after the login
  // Limits ask() to one request for as long as this port lives.
  bool hasAsked = false;

  void LoadNoticeActUser(const Json& record) {
    // Fills the same record again on later messages, so whoever holds the Ref sees the new values.
    if (!userData) userData = make<User_noticeAct>();
    fill(*userData, record);
    onValueChangedUser(userData);
  }
  void LoadNoticeActList(const Json& list) {
    // The message replaces the whole list: an empty one takes down all posters.
    listData.clear();
    for (const Json& poster : list.items()) listData.push_back(makeFrom<Base_noticeAct>(poster));
    onValueChangedList(listData);
  }
  // Returns the posters that the player's level allows.
  std::vector<Ref<Base_noticeAct>> hung() const {
    // Filters a copy and leaves listData whole, so a poster with openlv 30 is missing at level 29
    // and turns up at level 30 without a new message. Before the player is loaded, no poster
    // passes.
    std::vector<Ref<Base_noticeAct>> open = listData;
    std::erase_if(open, [](const Ref<Base_noticeAct>& poster) { return !loadedPlayer() || poster->openlv > loadedPlayer()->lv; });
    return open;
  }
  void ask() {
    // isTeach() is tested first, so a call during teaching doesn't use up the single request and a
    // later call can still send it.
    if (!isTeach() && !std::exchange(hasAsked, true)) api("NoticeAct.initNoticeAct", Json(), Reply(), false);
  }
};
DESCRIBE("zelq.ui.port.notice.NoticeAct_port", NoticeAct_port, Port, LoadNoticeActUser, LoadNoticeActList);
PORT(NoticeAct_port, {145, "user_noticeact", "LoadNoticeActUser"}, {146, "NoticeActList", "LoadNoticeActList"});

Ref<NoticeAct_port> posters() { return port<NoticeAct_port>(); }
bool IsOpen_NoticeAct() { return posters() && !posters()->hung().empty(); }

static const Answer answersLocks[]{
    {noticesThere, [] { return IsOpen_NoticeAct(); }},
    {askForNotices,
     [] {
       if (posters()) posters()->ask();
     }},
};

// Copies the flag when the main scene is created, so that the greeting below can clear its own
// copy and leave GameVO::isLand alone.
const WithMain notesLanding{WithMain::created, [] {
                              if (posters()) posters()->hasLanded = GameVO::isLand;
                            }};
const LoginPopup postersGreeting{"NoticeAct",
                                 [] {
                                   // The order guards the pointers: IsOpen_NoticeAct() fails
                                   // without a port, and userData is tested before isAuto is read.
                                   // An isAuto of 0 lets the posters greet the player, and 1 is
                                   // what the ticked toggle stores. Until the user record has
                                   // arrived, nothing is shown.
                                   return IsOpen_NoticeAct() && posters()->hasLanded && posters()->userData &&
                                          posters()->userData->isAuto == 0 && OpenFunc::IsOpen(BtnFuncCellType::h活动公告);
                                 },
                                 [] {
                                   // Cleared before the view opens, so the condition above fails
                                   // from here on and the posters greet once per landing.
                                   posters()->hasLanded = false;
                                   OpenUI("NoticeAct", {.isAdd = true});  // isAdd keeps the day's news open
                                 }};

// The view that a poster's "func" opens, if "func" isn't the name of a view.
struct Advertised {
  std::string view;
  Any data;
};
std::optional<Advertised> advertised(const std::string& func) {
  struct Target {
    std::string_view func;
    const char* view;
    Json data;
  };
  // Maps the server's word to a view and the data it is opened with: "SignNew" opens "Activity"
  // with 3. An entry with {} has no data to pass on.
  static const Target targets[] = {{"LimitShop", "ActivityYY", "limitShop"},
                                   {"SignNew", "Activity", 3},
                                   {"TurnDisc", "ActivityYY", "TurnDisc"},
                                   {"OneYuan", "ActivityYY", "snatch"},
                                   {"NewRank", "Activity", 11},
                                   {"Sign", "SignMthPanel", {}},
                                   {"Lucky", "ActivityYY", "luckyGame"},
                                   {"Bank", "Activity", 2},
                                   {"Puzzle", "Activity", 10},
                                   {"Charge", "Charge", {}}};
  const auto target = std::ranges::find(targets, func, &Target::func);
  if (target == std::end(targets)) return {};
  // A null Json becomes an empty Any, so "Charge" opens without data rather than with a null value
  // inside.
  return Advertised{target->view, target->data.isNull() ? Any() : Any(target->data)};
}

// Asks about the same view that openAdvertised() would open: "OneYuan" is checked as "ActivityYY"
// with "snatch", while a word missing from the table is checked as a view name itself. Both
// functions must keep going through advertised(), or the check and the jump drift apart.
bool isOpenTo(const std::string& func, bool tell) {
  const auto target = advertised(func);
  return target ? OpenFunc::IsOpen(target->view, target->data, tell) : OpenFunc::IsOpen(func, {}, tell);
}

void openAdvertised(const std::string& func) {
  if (const auto target = advertised(func)) OpenUI(target->view, {.data = target->data});
  else MainController::OpenUIJumpViewName(func, {});
}

// Shows one poster at a time. turnTo() is the one place that moves Idx and redraws, and both ways
// out pass through leave(), which saves the toggle.
class NoticeAct_Controller : public ViewController {
 public:
  Ref<Image> pic, subject;
  Ref<Text> txtHeadline, txtWords, txtPage;
  Ref<Button> leftBtn, rightBtn;
  Ref<Toggle> isShow;

  void OnBeforeShow() override {
    holdBack(*this);
    isShow->set(isAuto() == 1);
    // The condition reads Idx whenever it is evaluated, so it follows the poster in view. With no
    // poster at Idx it passes, because there is nothing to look up, and OnClickOpen() then returns
    // by itself.
    needs("OnClickOpen", this, [this](bool tell) { return Idx >= count() || isOpenTo(posters()->hung()[size_t(Idx)]->func, tell); });
    turnTo(0);
  }
  void onStart() override { after(.1, &NoticeAct_Controller::delayClose); }

  void OnClickLeft() { turnTo(Idx - 1); }
  void OnClickRight() { turnTo(Idx + 1); }
  // Works as "next" until the last poster: with three, it turns at Idx 0 and 1 and closes at 2.
  void OnClickKnow() { Idx < count() - 1 ? OnClickRight() : OnClickClose(); }
  void OnClickClose() {
    // Closing for good drops the way back to this view and lets the login popups go on.
    // OnClickOpen() does neither, since its history entry has to lead back here.
    MainTopBtn::Remove("NoticeAct");
    leave();
    tip()->StartLoginShowTip("NoticeAct");
  }
  // Opens what the poster advertises. "Back" leads to the posters again.
  void OnClickOpen() {
    if (Idx >= count()) return;
    // Copied, so the word doesn't depend on the temporary list that hung() returns or on a list
    // that arrives later.
    const std::string func = posters()->hung()[size_t(Idx)]->func;
    const Ref<TopVO> here = make<TopVO>();
    here->viewName = "NoticeAct";
    here->view = &object();
    MainTopBtn::AddHistory(here);
    openAdvertised(func);
    leave();
  }

 private:
  // Signed on purpose: with no posters, count() - 1 is -1 and comparisons with Idx hold, where an
  // unsigned size would wrap to a huge number.
  static int count() { return int(posters()->hung().size()); }
  static int isAuto() { return posters()->userData ? posters()->userData->isAuto : 0; }

  void turnTo(int index) {
    // Ignores steps past either end, so callers can pass Idx - 1 or Idx + 1 unchecked. With no
    // posters, even turnTo(0) changes nothing.
    if (index < 0 || index >= count()) return;
    Idx = index;
    // One name leads to both pictures and both texts: "sale" gives "icon/notice/sale",
    // "icon/notice/sale_subject", "Poster/sale" and "Poster/sale/words".
    const std::string name = posters()->hung()[size_t(Idx)]->pic;
    setPicture(pic, "icon/notice/" + name);
    setPicture(subject, "icon/notice/" + name + "_subject");
    setText(txtHeadline, term("Poster/" + name));
    setText(txtWords, term("Poster/" + name + "/words"));
    setText(txtPage, format("{0}/{1}", Idx + 1, count()));
    updateBtn();
  }
  void updateBtn() {
    allow(leftBtn, Idx > 0);
    allow(rightBtn, Idx < count() - 1);
  }
  void delayClose() {
    // Clears the other views out of these layers, but skips a layer that holds the posters
    // themselves, which would otherwise close along with it.
    for (const Layer layer : {Layer::Middle, Layer::Top, Layer::Normal, Layer::FrontTop})
      if (mainThere() && !object().below(*container(layer))) MainController::CloseCountainerByView(container(layer));
  }
  void leave() {
    // Sends the setting if the toggle differs from the stored value, so leaving without a change
    // costs no request. The stored record isn't touched here: it changes when LoadNoticeActUser()
    // gets a message.
    if (isShow->isOn() != (isAuto() == 1)) api("NoticeAct.updateNoticeAct", {{"isAuto", int(isShow->isOn())}}, {});
    CloseUI("NoticeAct", true);
  }
  int Idx = 0;
};
DESCRIBE("zelq.ui.notice.NoticeAct_Controller", NoticeAct_Controller, ViewController, pic, subject, txtHeadline, txtWords, txtPage, leftBtn,
         rightBtn, isShow, OnClickLeft, OnClickRight, OnClickKnow, OnClickClose, OnClickOpen);

}  // namespace
}  // namespace notice
