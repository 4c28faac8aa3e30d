// What a tap on players in the town shows: a line for one, a list for several, and a popup with a player's heroes.
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "engine/core/answer.h"
#include "engine/io/localisation.h"
#include "features/friends/SocialBLL.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/cards/card.h"
#include "features/friends/openings.h"
#include "features/town/walk/remotes.h"
#include "framework/Util.h"
#include "net/api.h"
#include "services/readingTime.h"
#include "shell/MainController.h"
#include "stage/camera/CameraPlayerInfo.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/UIViewSwitcher.h"

namespace friends {
namespace {

// Closes by itself, and when anything else opens.
class TipUserInfoCity : public UIViewController<TipUserInfoCityVo> {
 public:
  Ref<SceneObject> TipContent;
  Ref<Text> nameTxt;
  Ref<Button> BtnLookInfo, BtnChatPrivate, BtnAddFriends, BtnSendFlower;

  void onCreate() override {
    UIViewController::onCreate();
    TipContent->setParent(&object());
    hang(Ref<Box>(TipContent->box), hangAt(.5f, 0, 0, 110));
    // Its own name is excluded, or the card would hide itself while being opened.
    MainController::onOpening.add(this, [this](const std::string& opening) {
      if (opening != "TipUserInfoCity") HideTipUserInfoCity();
    });
  }
  void UpdateUINull() override { HideTipUserInfoCity(); }
  void UpdateUI() override {
    setText(nameTxt, say("Friends/lordsLevel") + plainName(Data()->lv + " " + Data()->name) + " <color=#00D4FFFF>" + say("Vip/mark") +
                         plainName(Data()->vip) + "</color>");
    constexpr float saveTime = 3;
    // The card can get another player's data while it is shown. The timer of the previous player
    // has to go first, or it would hide the new name too early.
    cancel(&TipUserInfoCity::HideTipUserInfoCity);
    // A long name stays for its reading time, a short one for at least 3 seconds: a reading time
    // of 2 gives 3, one of 5 gives 5.
    after(std::max(saveTime, readingTime(nameTxt->text)), &TipUserInfoCity::HideTipUserInfoCity);
    needs(BtnAddFriends, this, [this](bool tell) { return socials()->mayBefriend(Data()->uid, tell); });
    // Runs at once with what is known about friends and blocked players, and again when the answer
    // to Get arrives, so buttons can still disappear shortly after the card opens.
    showOffers();
    socials()->Get({this, &TipUserInfoCity::showOffers});  // loads the blocked players
  }
  // A blocked player gets none of these three buttons. A friend loses just the one for adding
  // friends.
  void showOffers() {
    const bool isBlack = socials()->CheckInBlack(Data()->uid);
    show(BtnChatPrivate, !isBlack);
    show(BtnSendFlower, !isBlack);
    show(BtnAddFriends, !isBlack && !socials()->isFriend(Data()->uid));
  }
  void HideTipUserInfoCity() {
    // The timer, another opening, the buttons and empty data all lead here, so a second call must
    // do nothing once the card is no longer shown.
    if (view && view->viewState == ViewState::Show) UIViewSwitcher::SetState("TipUserInfoCity", ViewState::Hide);
  }
  void OnClickUserInfo() {
    tip()->ViewUserInfoCity(Data()->uid);
    HideTipUserInfoCity();
  }
  void OnClickHeroes() {
    // Neither data nor fight is set, so TipUserInfo requests the player's card and shows the power
    // found there.
    const Ref<TipUserInfoVo> card = make<TipUserInfoVo>();
    card->uid = Data()->uid;
    card->name = Data()->name;
    card->urlPic = Data()->urlPic;
    OpenUI("TipUserInfo", {container(Layer::Front), card, true});
  }
  void OnClickAddFriends() {
    // The message is bound to the tip port and not to this card, which is hidden on the next line,
    // before the answer has to be there.
    socials()->MakeFriendAskFor(Data()->uid, {tip().get(), [] { tip()->ViewSys(say("Friends/requestSent")); }});
    HideTipUserInfoCity();
  }
  void OnClickChatPrivate() { whisperTo(Data()->uid); }
  void OnClickSendFlower() { socials()->SendFlowerPerson(Data()->uid, {this, &TipUserInfoCity::HideTipUserInfoCity}); }
};
DESCRIBE("zelq.ui.tip.TipUserInfoCity", TipUserInfoCity, ViewController, TipContent, nameTxt, BtnLookInfo, BtnChatPrivate, BtnAddFriends,
         BtnSendFlower, OnClickUserInfo, OnClickHeroes, OnClickAddFriends, OnClickChatPrivate, OnClickSendFlower);

// Prefers the worn dress, then the first hero of the card. Empty if there is neither, which leaves
// the choice of a fallback to the caller.
std::string leaderPicture(const Json& card) {
  if (const std::string dress = wornHead(card); !dress.empty()) return "icon/head/" + dress;
  return card["pets"].items().empty() ? "" : CommonCellData(make<User_pet>(card["pets"].items()[0])).picture();
}

// Shows a player's heroes from a card that the opener supplied or, failing that, from one
// requested by uid. Both ways end in ShowData, which must therefore cope with a player who doesn't
// exist.
class TipUserInfo : public UIViewController<TipUserInfoVo> {
 public:
  Ref<Cell> icon;
  Ref<Text> nameTxt, fight;
  std::vector<Ref<SocialInfoRole>> pets;
  Ref<Button> addFriend;

  void UpdateUINull() override { view->Close(); }
  void UpdateUI() override {
    // Stays hidden until ShowData knows that the player exists and is neither a friend nor
    // blocked; a button left from the previous player would otherwise be visible during the
    // request.
    show(addFriend, false);
    needs(addFriend, this, [this](bool tell) { return socials()->mayBefriend(Data()->uid, tell); });
    if (Data()->data.isNull()) api(this, "Chat.GetChatPlayerData", {{"ouid", Data()->uid}}, &TipUserInfo::ShowData);
    else ShowData(Data()->data);
  }
  void makeFriendAskFor() {
    socials()->MakeFriendAskFor(Data()->uid, {tip().get(), [] { tip()->ViewSys(say("Popups/sent")); }});
  }

 private:
  void ShowData(const Json& card) {
    // For an unknown player the reply carries the key "noPlayer". Name, power and portrait then
    // come from the opener's data where it has them, and from placeholders where it doesn't.
    const bool exists = !card.has("noPlayer");
    const std::string power = exists ? shortNumber(as<int>(card["fight"])) : say("Friends/someone"), portrait = leaderPicture(card);
    setName(nameTxt, exists ? card["name"].text() : Data()->name.empty() ? say("Friends/someone") : Data()->name);
    // A fight of -1 in the opener's data means "take it from the card"; another value, 0 included,
    // overrides the card.
    setText(fight, say("Number/power") + (Data()->fight == -1 ? power : shortNumber(Data()->fight)));
    // Tries the card's portrait, then the opener's urlPic, then a fixed picture, so the path never
    // ends in an empty name.
    icon->picture = !portrait.empty() ? portrait : "icon/head/" + (Data()->urlPic.empty() ? "B_tadpole" : Data()->urlPic);
    icon->quality = theme::Quality::none;
    show(addFriend, exists && !socials()->isFriend(Data()->uid) && !socials()->CheckInBlack(Data()->uid));
    const std::vector<Json>& heroes = card["pets"].items();
    // The number of places is fixed by the layout. With 5 places and 3 heroes, places 3 and 4 are
    // hidden; heroes beyond the last place are left out.
    for (size_t place = 0; place < pets.size(); ++place) {
      show(pets[place], place < heroes.size());
      if (place >= heroes.size()) continue;
      pets[place]->Data(make<User_pet>(heroes[place]));
      // An empty handler, so that a tap on a hero does nothing here.
      pets[place]->commonCell->onPointerClick = {this, [](Ref<CommonCell>) {}};
    }
  }
};
DESCRIBE("zelq.ui.tip.TipUserInfo", TipUserInfo, ViewController, icon, nameTxt, fight, pets, addFriend, makeFriendAskFor);

struct UserInfoListCellVo : Object {
  std::string name, lv, uid, portrait;
};

class UserInfoListCell : public UIDataController<UserInfoListCellVo> {
 public:
  Ref<Cell> rawHead;
  Ref<Text> txt_name, txt_lv;

  void UpdateUI() override {
    rawHead->picture = Data()->portrait;
    rawHead->quality = theme::Quality::none;
    setName(txt_name, Data()->name);
    setText(txt_lv, say("Number/levelInFull", Data()->lv));
  }
  void OnClick() { tip()->ViewUserInfoCity(Data()->uid); }
};
DESCRIBE("zelq.ui.userinfo.UserInfoListCell", UserInfoListCell, void, rawHead, txt_name, txt_lv, OnClick);

// Turns a comma-separated list of uids into rows by requesting each player's card separately. The
// rows are drawn together when the last answer has come, in the order of the answers and not of
// the uids.
class UserInfoList : public DataListController<UserInfoListCell> {
 public:
  void OnBeforeShow() override {
    const std::vector<int> uidArray = listOf<int>(GetPinelineData().json);
    dataList.clear();
    // Set before the first request, because add() counts it down with each answer.
    awaited = uidArray.size();
    for (const int uid : uidArray) api(this, "Chat.GetChatPlayerData", {{"ouid", uid}}, &UserInfoList::add);
  }
  void onDestroy() override {
    letTheTownPick();
    DataListController::onDestroy();
  }

 private:
  void add(const Json& card) {
    // Players who don't exist or have no heroes get no row. The check also protects the access to
    // the first hero below, from which the row takes the uid.
    if (!card.has("noPlayer") && !card["pets"].items().empty()) {
      const Ref<UserInfoListCellVo>& row = dataList.emplace_back(make<UserInfoListCellVo>());
      row->name = card["name"].text();
      row->lv = card["lv"].text();
      row->uid = card["pets"].items()[0]["uid"].text();
      row->portrait = headOf(as<int>(card["avatar"]));  // not the leader, as many players have the same one
    }
    // Skipped players are counted too. For three uids of which one is unknown, the first two
    // answers leave 2 and 1 and return; the third reaches 0 and draws two rows.
    if (--awaited > 0) return;
    ReloadToTop();
    if (CameraPlayerInfo::Instance) CameraPlayerInfo::Instance->personUID.clear();
  }
  size_t awaited = 0;
};
DESCRIBE("zelq.ui.userinfo.UserInfoList", UserInfoList, DataListController<UserInfoListCell>);

// Needs at least one player, since the single case reads players[0]. Several players go to
// UserInfoList as joined uids, and a row tapped there leads on to the full card.
void showPicked(const std::vector<town::WalkData>& players) {
  if (players.size() > 1) {
    std::vector<std::string> uids;
    for (const town::WalkData& player : players) uids.push_back(player.uid);
    return void(OpenUI("UserInfoList", {container(Layer::Front), Json(join(uids)), true}));
  }
  const Ref<TipUserInfoCityVo> one = make<TipUserInfoCityVo>();
  one->uid = players[0].uid;
  one->name = players[0].name;
  one->urlPic = players[0].urlPic;
  // An empty level or vip keeps the defaults of the struct, "1" and "0", instead of leaving a gap
  // in the line.
  if (!players[0].lv.empty()) one->lv = players[0].lv;
  if (!players[0].vip.empty()) one->vip = players[0].vip;
  tellOrOpen("TipUserInfoCity", {container(Layer::FrontTop), one, true});
}
// Ties showPicked to the town's playersPicked when the program starts; nothing here calls it by
// name.
static const Answer picksAreShown{town::playersPicked, showPicked};

}  // namespace
}  // namespace friends
