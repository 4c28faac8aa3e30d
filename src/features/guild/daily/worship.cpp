// Worship: the guild's five strongest members on pedestals, and the player's offerings to them.
#include "data/player/VipPort.h"
#include "data/player/vip.h"
#include "features/guild/daily/ports.h"
#include "features/guild/guildScreens.h"
#include "features/guild/stone.h"
#include "features/town/popups/TipMenu.h"
#include "stage/persons/HeroModel.h"

namespace guild {
namespace {

// Starts at 1 because 0 stands for no offering in ManitoRole_controller::setData. The same values
// go to the server as the request's type.
enum Offering { withSpar = 1, withGold };

// Builds the kind:amount text that the cost lines take, with the amount from the settings table.
std::string priceOf(int offering) {
  return offering == withSpar ? "spar:" + Base_guild_manito::valueOf("SPAR_COST") : "gold:" + Base_guild_manito::valueOf("GOLD_COST");
}
int worshipsAllowed() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->manitoNum : 0; }
// Gives 0 until the player's own record has loaded, which keeps both offering buttons refused till
// then. With 3 allowed and 1 used it gives 2.
int worshipsLeft() { return port<Manito_port>()->userData ? worshipsAllowed() - port<Manito_port>()->userData->num : 0; }

// One of the guild's five strongest members, on a pedestal.
class ManitoRole_controller : public Component {
 public:
  Ref<HeroModel> role;
  Ref<Plinth> stand;
  Ref<Medal> img_rank;
  Ref<Image> statusShow;  // what the player has offered this member: rubies or gold
  Ref<Text> txt_name, txt_fight;
  Ref<Image> fx_select;
  Callback<> OnClickRole;

  // A null god is an empty pedestal. The place counts from 0 and the medal from 1.
  void setData(const Ref<User_guild_manito>& god, int place, int offering) {
    img_rank->rank = place + 1;
    setName(txt_name, god ? god->name : say("Guild/nobodyYet"));
    setText(txt_fight, god ? say("Guild/power", shortNumber(god->fight_show)) : "");
    setPicture(statusShow, offering == withSpar ? "icon/money/spar" : offering == withGold ? "icon/money/gold" : "");
    // Stores the new uid and compares the old one with it. For the same member, or a pedestal that
    // stays empty, it stops here and leaves the model alone; the texts above are still renewed
    // each time.
    if (std::exchange(uid, god ? god->uid : 0) == (god ? god->uid : 0)) return;
    // The pet may be missing even when the member is there. It is dressed before the model
    // receives it.
    if (god && god->user_pet) god->user_pet->UserDresses(god->user_dress());
    role->Data(god ? god->user_pet : nullptr);
  }
  void OnClickInfo() {
    // An empty pedestal must not pass the click on, because the handler set in
    // Manito_controller::updateUI reads the member without a check.
    if (uid) OnClickRole();
  }

 private:
  int uid = 0;
};
DESCRIBE("ManitoRole_controller", ManitoRole_controller, void, role, stand, img_rank, statusShow, txt_name, txt_fight, fx_select,
         OnClickInfo);

// Joins two sources: the ports hold the player's record and the list of members, while
// first_manito comes only from replies to this page. Every change ends in updateUI, which redraws
// from both. The choice is kept as a uid, not as a place.
class Manito_controller : public UIViewController<> {
 public:
  std::vector<Ref<ManitoRole_controller>> role;
  Ref<Text> txt_time, txt_times, txt_show, txt_name, txt_fight, txt_GetGain;
  Ref<CellItemList> goldAward, sparAward;
  Ref<CostLine> txt_costGold, txt_costSpar;
  Ref<Button> btnGold, btnSpar, btnFriend, btnFlowers;

  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
  // Sets up what doesn't depend on the chosen member, along with the conditions of the buttons,
  // and then loads the rest.
  void renew() override {
    goldAward->setData(Base_guild_manito::valueOf("GOLD_AWARD"));
    sparAward->setData(Base_guild_manito::valueOf("SPAR_AWARD"));
    txt_costGold->set(priceOf(withGold));
    txt_costSpar->set(priceOf(withSpar));
    setText(txt_GetGain, Port_Guild::GetShowAward(pieceOf(Base_guild_manito::valueOf("RANK_AWARD"), 0, '|')));
    port<UserPort>()->onValueChanged.addOnce(this, &Manito_controller::updateUI);
    // The count is tested before the price, so a player with no worships left hears of that and
    // not of the money.
    for (const auto& [button, price] : {std::pair(btnGold, txt_costGold), std::pair(btnSpar, txt_costSpar)})
      needs(button, this,
            [price](bool tell) { return (worshipsLeft() > 0 || unmet(tell, "Popups/noneLeftToday")) && price->canPay(tell); });
    // godId is asked at each check, not captured, so the condition follows the member chosen at
    // that moment.
    for (const auto& [button, why] :
         {std::pair(buttonOf(*this, "OnClickUserInfo"), "Friends/thatIsYou"), {btnFlowers, "Guild/flowersForOthers"}})
      needs(button, this, [this, why = why](bool tell) { return godId() != ownId() || unmet(tell, why); });
    // The player's own pedestal is ruled out first; the general rules for friendship are asked
    // only for others.
    needs(btnFriend, this, [this](bool tell) {
      return (godId() != ownId() || unmet(tell, "Guild/thatIsYou")) && town::social::mayBefriend(text(godId()), tell);
    });
    town::social::askLists({this, [] {}});  // loads the list of blocked players
    // The button that leads to VIP is shown only while GetVipNextNum gives something other than
    // zero for worships.
    show(buttonOf(*this, "OnClickAdd"), bool(VipPort::GetVipNextNum("manitoNum")));
    load();
  }
  void load() {
    api(this, "Guild_manito.init", ownGid(), [this](const Json& reply) {
      // Becomes null when the reply has no such entry, which the page reads as nobody having bowed
      // yet.
      first_manito = reply["first_manito"];
      updateUI();
      // The countdown is given load as its callback, and load starts the next countdown, so an
      // open page renews itself for the new day.
      countdown(txt_time, ownGuild()->manitoTime, {this, &Manito_controller::load}, {"h:m:s", say("Guild/newDayIn")});
    });
  }
  void updateUI() {
    const Ref<User_guild_manito> own = port<Manito_port>()->userData;
    // Offerings and counts below come from this record, so nothing is drawn before it arrives.
    if (!own) return;
    // Settles the choice before drawing. If the chosen member is no longer among the five,
    // chosenPlace falls back to 0 and the strongest is taken; with an empty list this is 0.
    chosenUid = godId();  // the strongest at first
    for (size_t i = 0; i < role.size(); ++i) {
      // manitoRole holds the offerings by place. It may be shorter than the row of pedestals, and
      // a missing entry counts as no offering.
      role[i]->setData(godAt(i), int(i), i < own->manitoRole.size() ? as<int>(Json(own->manitoRole[i])) : 0);
      // Captures the place and looks the member up on the click, so it picks whoever stands there
      // by then.
      role[i]->OnClickRole = {this, [this, i] { chosenUid = godAt(i)->uid, updateUI(); }};
      show(role[i]->fx_select, i == chosenPlace());
    }
    setText(txt_times, say("Guild/worshipsLeft", worshipsLeft(), worshipsAllowed()));
    setName(txt_show, first_manito.isNull() ? say("Guild/nobodyBowed") : say("Guild/firstToBow", first_manito["name"].text()));
    const Ref<User_guild_manito> god = godAt(chosenPlace());
    setName(txt_name, god ? god->name : "");
    setText(txt_fight, god ? say("Number/power") + shortNumber(god->fight) : "");
  }

  void OnClickGold() { worship(withGold); }
  void OnClickSpar() { worship(withSpar); }
  void OnClickAdd() {
    tip()->ViewAnswerGo(say("Guild/vipWorships"), say("Guild/seeVip"), {this, [] { OpenUI("VIP", {.isAdd = true}); }});
  }
  void OnClickShow() { GuildMain::OpenUI("ManitoIns"); }
  void OnClickName() {
    // No menu opens when nobody has bowed yet or when the first to bow was the player.
    if (first_manito.isNull() || first_manito["uid"] == ownId()) return;
    const Ref<town::TipMenuData> menu = make<town::TipMenuData>();
    menu->uid = first_manito["uid"].text();
    menu->positionTranform = &txt_show->object();
    tip()->ViewTipMenu(menu);
  }
  void OnClickUserInfo() {
    if (godId()) tip()->ViewUserInfoCity(text(godId()));
  }
  void OnClickFriend() {
    town::social::askFriendship(text(godId()), {this, [] { tip()->ViewSys(say("Popups/sent")); }}, {});
  }
  void OnClickGive() { town::social::sendFlowers(text(godId()), {}, {}); }

 private:
  // Gives null past the end of the list, so fewer than five members is a normal case that callers
  // must test for.
  static Ref<User_guild_manito> godAt(size_t place) {
    const List<User_guild_manito>& gods = port<Manito_port>()->listData;
    return place < gods.size() ? gods[place] : nullptr;
  }
  // The chosen member's place. The five change places as they get stronger.
  size_t chosenPlace() const {
    // Stops at the first empty place. If the chosen member rises from place 2 to place 1, this
    // gives 1 and the choice moves along.
    for (size_t place = 0; place < role.size() && godAt(place); ++place)
      if (godAt(place)->uid == chosenUid) return place;
    return 0;
  }
  int godId() const { return godAt(chosenPlace()) ? godAt(chosenPlace())->uid : 0; }

  // Sends the member both by uid and by current place. The reply is handled in order: data,
  // drawing, effects on the pedestal, then the prize.
  void worship(int offering) {
    const Json bow{{"manito", godId()}, {"pos", int(chosenPlace())}, {"type", offering}, {"gid", loadedPlayer()->gid}};
    api(this, "Guild_manito.manitoGod", bow, [this](const Json& reply) {
      // A reply without the entry leaves the known first worshipper as is.
      if (reply.has("first_manito")) first_manito = reply["first_manito"];
      updateUI();
      // Looked up after updateUI, because the member's place may have changed. The timer below
      // captures this reference, so it ends the sparkle on the same pedestal even if another is
      // chosen meanwhile.
      const Ref<ManitoRole_controller> stand = role[chosenPlace()];
      playKeySound("GuildBless");
      stand->role->Play("Win");
      burst(stand->role);
      sparkle(stand->role, reply["islucky"] == 1);
      after(3, [stand] { sparkle(stand->role, false); });
      // The page for the day's first worship must come after the prize, so it is handed to the
      // award list as a callback, or called directly when there is no prize.
      const Callback<> honour{this, [first = reply["isfirst"] == 1] { first ? GuildMain::OpenUI("ManitoLucky") : void(); }};
      if (reply["award"].text().empty()) honour();
      else tip()->ViewAwardList(reply["award"].text(), {}, honour);
    });
  }
  Json first_manito;
  // 0 matches no member, so the first drawing settles on the strongest.
  int chosenUid = 0;
};
DESCRIBE("zelq.ui.manito.Manito_controller", Manito_controller, ViewController, role, txt_time, txt_times, txt_show, txt_name, txt_fight,
         txt_GetGain, goldAward, sparAward, txt_costGold, txt_costSpar, btnGold, btnSpar, btnFriend, btnFlowers, OnClickGold, OnClickSpar,
         OnClickAdd, OnClickShow, OnClickName, OnClickUserInfo, OnClickFriend, OnClickGive);

// Explains what worship brings to the player, and to each of the five members.
class ManitoIns_controller : public UIViewController<> {
 public:
  Ref<CellItemList> awardGold, awardSpar;
  std::vector<Ref<StatLine>> awardRank;

  // RANK_AWARD holds one piece for each place, counted from 0, while the rank shown counts from 1.
  // Manito_controller shows the first of these pieces.
  void OnBeforeShow() override {
    awardGold->setData(Base_guild_manito::valueOf("GOLD_AWARD"));
    awardSpar->setData(Base_guild_manito::valueOf("SPAR_AWARD"));
    for (int place = 0; place < int(awardRank.size()); ++place)
      awardRank[size_t(place)]->set(say("Ranking/rank", place + 1),
                                    Port_Guild::GetShowAward(pieceOf(Base_guild_manito::valueOf("RANK_AWARD"), place, '|')));
  }
};
DESCRIBE("zelq.ui.manito.ManitoIns_controller", ManitoIns_controller, ViewController, awardGold, awardSpar, awardRank);

// Opened by Manito_controller when the reply says that this worship was the first.
class ManitoLucky_controller : public UIViewController<> {
 public:
  void OnBeforeShow() override { playKeySound("GuildCheer"); }
};
DESCRIBE("ManitoLucky_controller", ManitoLucky_controller, ViewController);

}  // namespace
}  // namespace guild
