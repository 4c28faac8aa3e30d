// Another player's card: wagon, crew and holy towers.
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "data/towers/Base_wartower.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "features/friends/SocialBLL.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/cards/card.h"
#include "features/friends/openings.h"
#include "features/guild/hall/members.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "framework/GlobalData.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace friends {
namespace {

// One Json feeds the whole card. The guild part depends on guildVo, which may be absent, and the
// report button follows an end time kept in the preferences, so the wait outlasts the card.
class TipUserInfoV2 : public UIViewController<TipUserInfoOpenVO> {
 public:
  Ref<Cell> imgHead;
  Ref<Text> txt_name, txt_guild_name, txt_lv, txt_uid, txt_fight;
  Ref<SceneObject> siegeCarPos, towers, contBtnGuild;
  std::vector<Ref<Cell>> santaUIs;
  Ref<guild::GuildManageBtns> guildManage;
  Ref<Button> btn_SendInfo, btn_Report;
  int reportTimeCD = 0;  // seconds until the same player can be reported again

  void onStart() override {
    // Runs once a second to count down the wait on the report button.
    every(
        1, [this] { TimeUp(); }, 0);
  }
  void onDestroy() override {
    letTheTownPick();
    UIViewController::onDestroy();
  }
  void UpdateUINull() override { logError("无数据!!!!"); }
  void UpdateUI() override {
    socials()->Get();  // loads the blocked players
    needs(btn_SendInfo, this, [this](bool tell) { return !socials()->CheckInBlack(uid()) || unmet(tell, "Friends/isOnBlackList"); });
    showAvatar(imgHead, as<int>(json()["avatar"]));
    setName(txt_name, json()["name"].text());
    setText(txt_lv, say("Number/levelInFull", json()["lv"].text()));
    setText(txt_uid, say("Player/id", uid()));
    setText(txt_fight, shortNumber(as<int>(json()["fight"])));
    setName(txt_guild_name, say("Guild/nameOf") + guildName());
    show(contBtnGuild, mayManage());
    // The guild buttons start closed for each player, even if they were open for the one before.
    // OnClickShowGuildManage opens them.
    show(guildManage, false);
    // Sets the report button for this player at once, without waiting for the next tick of the
    // timer.
    TimeUp();
    showCar();
    showTowers();
  }

  void OnClickSendInfo() {
    if (uid().empty()) return;
    view->Close();
    whisperTo(uid());
  }
  void OnClickMore() {
    const Ref<TipUserInfoEdgeOpenVO> card = make<TipUserInfoEdgeOpenVO>(json(), Data()->guildVo);
    view->Close();
    OpenUI("TipUserInfoEdge", {container(Layer::FrontTop), card, true});
  }
  void OnClickReport() {
    if (IsReportCD()) return;
    // The request belongs to tip() and not to this card, and key and wait are copied, so the
    // answer can still be handled after the card has closed. The stored number is the end of the
    // wait: a report at server time 1000 with a reportTimeCD of 60 stores 1060.
    api(tip().get(), "Chat.complain", {{"fid", uid()}}, [key = reportKey(), wait = reportTimeCD] {
      prefs().set(key, text(Singleton::curServerTime() + wait));
      tip()->ViewSys(say("Friends/reportThanks"));
    });
  }
  void OnClickShowGuildManage() {
    const bool opens = !guildManage->object().active();
    if (opens) guildManage->SetData(guildVo(), {this, [this] { view->Close(); }});
    show(guildManage, opens);
    // Towers and guild buttons take turns. On closing the buttons, the towers return only if the
    // player's data has any.
    show(towers, !opens && json().has("wartower"));
  }

 private:
  const Json& json() const { return Data()->player; }
  std::string uid() const { return json()["uid"].text(); }
  Ref<Guild_ManageVo> guildVo() const { return Data()->guildVo.as<Guild_ManageVo>(); }

  bool mayManage() const {
    const Ref<Guild_ManageVo> vo = guildVo();
    if (!vo || !vo->userMember || !vo->MyMember) return false;
    // Leaders can't be managed, equals can't manage each other, and plain members manage nobody.
    // So an elder may manage a member, and a leader may manage both, but an elder can't manage
    // another elder.
    return vo->userMember->duty != Duty::leader && vo->userMember->duty != vo->MyMember->duty && vo->MyMember->duty != Duty::member;
  }
  std::string guildName() const {
    if (json().has("gname")) return json()["gname"].text();
    const Ref<User_guild> own = port<Port_Guild>()->userGuild;
    // Without a name in the data, the own guild's name is used if both members have the same gid.
    // mayManage stands first, as it makes sure that guildVo and its members exist.
    return mayManage() && own && guildVo()->userMember->gid == guildVo()->MyMember->gid ? own->name : "-- --";
  }

  void showCar() {
    // Formation and heroes come from the first car if there are cars, or else from the player's
    // data itself. Level and skin are read from the player's data in both cases.
    const Json& source = json()["cars"].items().empty() ? json() : json()["cars"].items()[0];
    heroes::OpponentCar car;
    car.lv = as<int>(json()["lv"], 1);
    car.skin = as<int>(json()["skin"], -1);
    car.user_formation = make<User_formation>();
    car.user_formation->setData(source["user_formation"]);
    for (const Json& each : source["pets"].items()) {
      // Only five fields are filled in, enough for the crew on the wagon. These records don't hold
      // what a view of gear or stats would need.
      const Ref<User_pet> hero = make<User_pet>();
      hero->uid = as<int>(each["uid"]);
      hero->pid = as<int>(each["pid"]);
      hero->lv = as<int>(each["lv"]);
      hero->pet_upgrade = as<int>(each["pet_upgrade"]);
      car.listPets.add(hero);
    }
    heroes::CarWithCrew::in(siegeCarPos)->CreateEnemyTowerHaveHero(car);
  }
  void showTowers() {
    const auto& owned = json()["wartower"].items();
    show(towers, json().has("wartower"));
    for (size_t place = 0; place < santaUIs.size(); ++place) {
      // The row is null for a place beyond the owned towers and for a tid that the table doesn't
      // know. Both show as an empty slot: with 2 known towers and 5 slots, the last 3 are empty.
      const Ref<Base_wartower> row = place < owned.size() ? Base_wartower::table.find(as<int>(owned[place]["tid"])) : nullptr;
      Cell& slot = *santaUIs[place];
      slot.state = row ? Cell::normal : Cell::empty;
      slot.picture = row ? "icon/head/" + row->DefalutURLPic() : "";
      // Table values count from 1 and theme values from 0: 1 becomes 0, 6 becomes 5, and anything
      // outside is held within 0 to 5.
      slot.quality = row ? theme::Quality(std::clamp(row->quality - 1, 0, 5)) : theme::Quality::none;
      // owned[place] is read only if a row was found, which also proves that place lies within the
      // list.
      slot.level = row ? say("Number/level", owned[place]["lv"].text()) : "";
    }
  }

  // Holds the uids of both the own player and the other one, so each account on a device has its
  // own wait for each reported player.
  std::string reportKey() const { return "reportCD" + text(loadedPlayer()->uid) + productName + uid(); }
  // Without a stored end the result is -1 minus the server time, which is negative, so the player
  // can be reported.
  int reportWait() const { return prefs().get(reportKey(), -1) - Singleton::curServerTime(); }
  // A wait of 0 still counts: with an end of 1060, reporting is closed at 1060 and open again at
  // 1061.
  bool IsReportCD() const { return reportWait() >= 0; }
  void TimeUp() {
    // The timer starts with the view and may tick before there is data, but the key needs the
    // other player's uid.
    if (!Data()) return;
    setGrey(btn_Report, IsReportCD());
    setText(btn_Report->label, IsReportCD() ? say("Friends/reported", Func::FormatTimeLeast(reportWait())) : say("Friends/report"));
  }
};
DESCRIBE("zelq.ui.tip.TipUserInfoV2", TipUserInfoV2, ViewController, imgHead, txt_name, txt_guild_name, txt_lv, txt_uid, txt_fight,
         siegeCarPos, towers, santaUIs, contBtnGuild, guildManage, btn_SendInfo, btn_Report, reportTimeCD, OnClickSendInfo, OnClickMore,
         OnClickReport, OnClickShowGuildManage);

}  // namespace
}  // namespace friends
