// Announces new titles one after the other, once the player is back in the town and nothing else is shown.
#include <algorithm>
#include <deque>

#include "data/player/Port_Title.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "features/heroes/leader/LeaderScreen.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "shell/MainController.h"
#include "stage/sound/SoundManager.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

namespace record {
namespace {

struct TitleReceiveVo : Object {
  int id = 0;
  std::string name;
};

// The queue of new titles. Other screens hold and release it through this port.
class Port_TitleRecevie : public Port {
 public:
  void Add(const Ref<User_title>& ut) {
    if (std::ranges::count(announced, ut->tid)) return;  // the server sends it as new until the player has seen it
    announced.push_back(ut->tid);
    const Ref<TitleReceiveVo> vo = make<TitleReceiveVo>();
    vo->id = ut->tid;
    vo->name = ut->baseTitle()->name;
    _listVo.push_back(vo);
  }
  void Open() { _isRunning = true; }
  void Close() { _isRunning = false; }
  void NextStep() {
    quiet = 0;
    loop.onEnd.addOnce(this, &Port_TitleRecevie::awaitQuiet);
  }

  void seen(int tid) {
    if (!std::exchange(_isOpen, false)) return;  // closed with the main screen: it is announced again at the next login
    const auto known = [this, tid] {
      const int type = Base_title::table.find(tid)->type;
      if (type != TitleType::NORMAL) titles()->OnReceiveTitle(type == TitleType::FLOWER ? "menu/title/flower" : "role/property/title", 1);
      NextStep();
    };
    api(this, "Title.UpdateGetStatus", {{"tid", tid}}, known, false);
  }
  void leftWithMain() { _isOpen = _isRunning = false; }

 private:
  // Opens the next banner after a moment without popups, pages or lessons.
  void awaitQuiet() {
    constexpr float pause = .6f;
    if (!_isRunning || _isOpen || _listVo.empty()) return loop.onEnd.remove(this, &Port_TitleRecevie::awaitQuiet);
    quiet = PopupHold::any() || UIViewLoader::busy() || isTeach() || guideSpeaks() || topView() ? 0 : quiet + loop.realDelta;
    if (quiet < pause) return;
    _isOpen = true;
    const Ref<TitleReceiveVo> vo = _listVo.front();
    _listVo.pop_front();
    OpenUI("TipTitle", {.parent = container(Layer::Front), .data = vo, .isAdd = true});
  }
  float quiet = 0;
  std::deque<Ref<TitleReceiveVo>> _listVo;
  std::vector<int> announced;
  bool _isRunning = false, _isOpen = false;
};

// A banner that doesn't block the game. It closes at a tap, or after a while.
class TitleReceiveController : public UIViewController<TitleReceiveVo> {
 public:
  Ref<Image> imgTitle;
  Ref<Text> text_title;

  void UpdateUI() override {
    constexpr double stays = 4;
    const std::string& picture = Base_title::table.find(Data()->id)->urlPic;
    setPicture(imgTitle, picture.empty() ? "symbols/laurels" : "icon/title/" + picture);
    setText(text_title, Data()->name);
    SoundManager::PlayKeySound2D("GetTitle", {.busName = "UI"});
    after(stays, &TitleReceiveController::OnClickClose, Clock::real);
  }
  void OnClickClose() { CloseUI("TipTitle", true); }
  void onDisable() override {
    cancelAll();
    const Ref<TitleReceiveVo> vo = std::exchange(_data, nullptr);
    if (vo && port<Port_TitleRecevie>()) port<Port_TitleRecevie>()->seen(vo->id);
  }
};

DESCRIBE("TitleReceiveVo", TitleReceiveVo, void, id, name);
DESCRIBE("Port_TitleRecevie", Port_TitleRecevie, void, Add, Open, Close, NextStep);
PORT(Port_TitleRecevie);
DESCRIBE("zelq.ui.title.TitleReceiveController", TitleReceiveController, ViewController, imgTitle, text_title, OnClickClose);

const WithMain releasesTitles{WithMain::there, [] { port<Port_TitleRecevie>()->Open(), port<Port_TitleRecevie>()->NextStep(); }};
const WithMain holdsTitles{WithMain::gone, [] {
                             if (const auto queue = port<Port_TitleRecevie>()) queue->leftWithMain();
                           }};

static const Answer tellsWornTitle[]{
    {town::wornTitle,
     [] {
       const Ref<Base_title> worn = titles()->GetUserSpecialEquipTitle();
       return worn ? worn->id : 0;
     }},
    {heroes::LeaderScreen::specialTitle,
     [] {
       const Ref<Base_title> worn = titles()->GetUserSpecialEquipTitle();
       return worn ? worn->name : std::string();
     }},
};

}  // namespace
}  // namespace record
