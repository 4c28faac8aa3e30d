/*
 * Checks the rules that light the old badges, and the dots that buttons show for them. Most tests
 * change a record in the guest's world, send any request so that the change reaches the client,
 * run named rules with Update and then read the state of a badge; others hand a record or a notice
 * straight to a port. The states live in the one service behind redMessage(), so a state left by
 * an earlier step can be mistaken for a new one unless it is cleared or overwritten. Update has to
 * follow each change, because states are worked out when the rules run.
 */
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "net/ports.h"
#include "services/Singleton.h"
#include "spare/oldbadges/Port_RedMessage.h"
#include "spare/oldbadges/RedNode.h"
#include "tests/guest.h"
#include "tests/stage.h"

using namespace oldbadges;

namespace {

// The button stays inactive while the badge gets its name and its way of working, so that both are
// in place when it wakes. way points to the one flag of RedNode that is switched on, which lets a
// single helper build every kind.
Ref<RedNode> badgeOnButton(const char* name, bool RedNode::*way) {
  const Ref<SceneObject> button = create("button");
  button->setActive(false);
  button->add<Button>();
  const Ref<RedNode> badge = button->add<TitleRedNode>();
  badge->noteName = name;
  (*badge).*way = true;
  button->setActive(true);
  return badge;
}
// A dot that has been switched off may still be there as an object, so its existence isn't enough:
// it counts as shown only at full scale.
bool showsDot(const Ref<RedNode>& badge) {
  const Ref<Badge> dot = badge->object().getBelow<Badge>();
  return dot && dot->object().local.scale.x == 1;
}
// Returns the badges that these rules light.
std::string litBy(const char* rules) {
  // Clears the results of earlier rules, so that the answer holds only what these rules light. The
  // names come in the order of the map, and expected texts must list them in that order.
  redMessage()->dicHasRed.clear();
  redMessage()->Update(rules);
  std::vector<std::string> names;
  for (const auto& [name, state] : redMessage()->dicHasRed)
    if (state == Port_RedMessage::RED_HAS) names.push_back(name);
  return join(names, " ");
}
// Counts from the server's midnight, so 43200 is noon.
void setTimeOfDay(int seconds) { Singleton::curServerTime(Singleton::dayZero() + seconds); }

}  // namespace

TEST_CASE("the old badge service is switched off, but keeps what the server sends") {
  Stage stage;
  Guest guest({.level = 40});
  guest.world.command("set user.reds = \"1,1\"");
  guest.ask("Mail.MyMails");
  tellPort("Port_RedMessage.UpdateMessageByName", {Json("all"), Any()});
  CHECK(redMessage()->dicHasRed.empty());
  // The map of states is empty, yet the flag can be read: the service still takes in what the
  // server sends and only leaves out working out the badges.
  CHECK(Port_RedMessage::GetRedStatus(RedType::Ladder));
  CHECK(!Port_RedMessage::GetRedStatus(RedType::WeekSign));
  tellPort("Port_RedMessage.bankTime", {Json(86407)});
  CHECK(redMessage()->bankTime == 86407);
  tellPort("Port_RedMessage.onUpdateTitleRec", {Json("menu/title/flower"), Json(0)});
  // The key is made of the player's uid and the badge's name. The default of -1 tells a stored 0
  // from a record that was never written, as the next check shows for "vip".
  CHECK(prefs().get(text(loadedPlayer()->uid) + ":menu/title/flower:", -1) == 0);
  CHECK(Port_RedMessage::ReadRedRecord("0", "vip", "") == -1);
}

TEST_CASE("a click on an old badge switches off all badges of its name") {
  Stage stage;
  Guest guest({.level = 40});
  // Two badges share a name but work in different ways, the third is clicked once, and the fourth
  // has a name that is switched on like "mail" but must show nothing.
  const Ref<RedNode> mail = badgeOnButton("mail", &RedNode::ckeckFirstEnter), other = badgeOnButton("mail", &RedNode::needRed),
                     shop = badgeOnButton("shop/silver", &RedNode::clickOnce),
                     unheard = badgeOnButton("chat/sys", &RedNode::ckeckFirstEnter);
  for (const char* name : {"mail", "chat/sys"}) redMessage()->SetPointerDownActive(name, true);
  redMessage()->SetPointerDownOneActive("shop/silver", true);
  CHECK((showsDot(mail) && showsDot(other) && showsDot(shop) && !showsDot(unheard)));
  other->OnNewUpdate(false, 1);
  CHECK(showsDot(other));

  mail->object().get<Button>()->click();
  // The click on one badge puts out both that are named "mail", while the shop's stays lit.
  CHECK((!showsDot(mail) && !showsDot(other) && showsDot(shop)));
  // Switching off hides the dot and keeps its object. Exactly one must be there, so that repeated
  // updates don't pile up dots.
  CHECK(other->object().allBelow<Badge>().size() == 1);
  shop->object().get<Button>()->click();
  CHECK((!showsDot(shop) && redMessage()->stateOf("shop/silver") == 0));

  // After this the badge made with needRed stays dark when its name is lit again, while the other
  // one follows the name.
  other->UpdateNew(false);
  redMessage()->SetPointerDownActive("mail", true);
  CHECK((showsDot(mail) && !showsDot(other)));
  for (const Ref<RedNode>& badge : {mail, other, shop, unheard}) destroy(Ref<SceneObject>(&badge->object()));
  loop.step(.01);
  // Badges listen for new mail, and destroying them must end that. The loop takes one step first,
  // and a listener left behind would be called for a badge that no longer exists.
  CHECK(redMessage()->rma[Slot::onMailNew].count() == 0);
}

TEST_CASE("the old rules follow the player's records") {
  struct Case {
    const char *rules, *badge, *lever;
    // The state expected before the lever is pulled. It is 0 unless a row says otherwise, as the
    // one for guild/game/mantio does with -1.
    int before = 0;
  };
  Stage stage;
  Guest guest({.level = 40});
  // A new player's own items and equipment could light some of these badges beforehand, and then
  // the lever would prove nothing.
  for (const char* lever : {"delete user_item", "delete user_equip"}) guest.world.command(lever);
  for (const Case& each : std::initializer_list<Case>{
           {"UpdateCopyActLadderRecordReadMessage", "ladder/record", "set user.reds = \"0,1\""},
           {"UpdateGuildGameMonitoRedMessage", "guild/game/mantio", "set user.reds = \"0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,2\"", -1},
           {"UpdateGuildInfoSignRedMessage UpdateGuildGameMonitoRedMessage UpdateGuildRedMessage", "guild",
            "set user.reds = \"0,0,0,0,0,0,0,0,0,0,0,0,0,0,1\""},
           {"UpdateChatGuildBossReadMessage", "chat/guildBoss", "set user.hitBoss = 1"},
           {"UpdateActivityFirstChargeRedMessage", "activity/firstCharge", "set user.first_charge_statue = \"1,0,0\""},
           {"UpdateHeroRedMessage", "hero", "give pf_1005:200"},
           {"UpdateRoleOneEquipsStrengRedMessage", "role/oneStrengthen", "give e_110101:1"},
           {"UpdateRoleOneEquipReadMessage", "role/oneEquip", "call Equip.dress with hero = user_pet[1001]"},
           {"UpdateRoleEquipStrengthenRedMessage", "role/equip/strengthen", "give i_1051:18,gold:9000"},
           {"UpdateMenuRideHatchReadMessage UpdateMenuRideReadMessage", "role/ride",
            "add user_ride with rid = 5001, lv = 0, hatchTime = 5"}}) {
    CAPTURE(std::string(each.badge));
    // All rows share one player, so the flags set by the row before are wiped here. What other
    // levers gave or added stays, and a new row has to allow for that.
    guest.world.command("set user.reds = \"0\"");
    guest.ask("Mail.MyMails");
    redMessage()->Update(each.rules);
    CHECK(redMessage()->stateOf(each.badge) == each.before);
    guest.world.command(each.lever);
    // The request itself doesn't matter; its reply brings the changed records. Without it the
    // rules would read the old ones, and the second state would equal the first.
    guest.ask("Mail.MyMails");
    redMessage()->Update(each.rules);
    CHECK(redMessage()->stateOf(each.badge) == 1);
  }
}

TEST_CASE("each of the server's flags lights its own old badge, and the badges above it") {
  using enum RedType;
  struct Case {
    RedType flag;
    // Where one badge lies under another, the rule of the inner one is named first and that of the
    // outer one after it, since the outer one takes its state from those below.
    const char *rules, *lit;
  };
  Stage stage;
  Guest guest({.level = 40});
  for (const Case& each : std::initializer_list<Case>{
           {WeekSign, "UpdateActivityNewServerSignReadMessage UpdateActivityNewNewRedMessage", "activity/new activity/new/serverSign"},
           {MonthSign, "UpdateActivityMthSignReadMessage UpdateActivityPlanRedMessage", "activity/plan activity/plan/daySign"},
           {Bank, "UpdateActivityNewLuckMoneyReadMessage", "activity/new/luckMoney"},
           {FriendApply, "UpdateSocialFriendRedMessage UpdateMenuSocialMakeFriendReadMessage", "menu/social/makeFriend social/friend"},
           {FriendAction, "UpdateMenuSocialRequestRedMessage UpdateMenuSocialReadMessage", "menu/social menu/social/request"},
           {Flower1, "UpdateMenuSocialFlowerRecordPage1RedMessage UpdateMenuSocialFlowerRecord",
            "menu/social/flowerRecord menu/social/flowerRecord/page1"},
           {Flower99, "UpdateMenuSocialFlowerRecordPage99RedMessage", "menu/social/flowerRecord/page99"},
           {GuildApply, "UpdateGuildMemberApplyRedMessage UpdateGuildMemberRedMessage", "guild/member guild/member/apply"},
           {GuildSignBox, "UpdateGuildInfoBoxRedMessage UpdateGuildInfoRedMessage", "guild/info/box"},  // guild/info needs a guild
           {ActionGet, "UpdateActionGiftRedMessage", "actionGet"},
           {SevenAct, "UpdateActSevenRedMessage", "actSeven"},
           {WorldBossInvite,
            "UpdateCopyActWorldBossApplyBattleRedMessage UpdateCopyActWorldBossApplyRecordRedMessage UpdateCopyActWorldBossApplyRedMessage "
            "UpdateCopyActWorldBossRedMessage",
            "copyAct/worldBoss copyAct/worldBoss/apply copyAct/worldBoss/apply/battle"}}) {
    // A flag's place in the server's list is its value in RedType. The whole list is sent each
    // time with a single 1 in it, so no flag of the row before remains.
    std::vector<std::string> flags(28, "0");
    flags[size_t(each.flag)] = "1";
    guest.world.command("set user.reds = \"" + join(flags) + "\"");
    guest.ask("Mail.MyMails");
    // Compares the complete list of lit badges, so a flag that also lit a stranger's badge would
    // fail. The last row runs the rule for copyAct/worldBoss/apply/record as well, which has to
    // stay dark.
    CHECK(litBy(each.rules) == std::string(each.lit));
  }
}

TEST_CASE("an old badge follows the record that its rule reads") {
  struct Case {
    // The taker is the method of a port that receives the record, without the server in between.
    // An empty lit means that the rules must light nothing.
    const char *taker, *record, *rules, *lit;
  };
  constexpr const char* tower = "UpdateCopyActTowerSweepReadMessage UpdateCopyActTowerGetWeeksAwardsReadMessage "
                                "UpdateCopyActTowerGetWeeksReadMessage UpdateCopyActTowerReadMessage";
  constexpr const char* flowers = "UpdateMenuSocialFlowerRecordWeekAwardGetRedMessage UpdateMenuSocialFlowerRecordWeekAwardRedMessage";
  constexpr const char* maids = "UpdateMaidNewRedMessage UpdateMaidOutGetAwardsRedMessage UpdateMaidOutRedMessage";
  Stage stage;
  Guest guest({.level = 40});
  // The rows build on each other, as the ports keep what earlier rows gave them, so their order
  // matters. Several come in pairs around a limit: a chest count of 49 lights the badge and 50
  // doesn't, and a ladder count of 0 leaves it dark while 1 lights it.
  for (const Case& each : std::initializer_list<Case>{
           {"Port_Chest.LoadUserChest", R"({"num": 49})", "UpdateCopyActChestRedMessage", "copyAct/chest"},
           {"Port_Chest.LoadUserChest", R"({"num": 50})", "UpdateCopyActChestRedMessage", ""},
           {"Port_Ladder.Load", R"({"count": 0})", "UpdateCopyActLadderReadMessage", ""},
           {"Port_Ladder.Load", R"({"count": 1})", "UpdateCopyActLadderReadMessage", "copyAct/ladder"},
           {"Port_Tower.LoadTower", R"({"id": 1, "uid": $, "oldpart": 1, "num": 1, "layer": 5})", tower, ""},
           {"Port_Tower.Load", R"({"id": 1, "layer": 6})", tower, "copyAct/tower copyAct/tower/sweep"},
           {"Port_Tower.LoadTower", R"({"id": 1, "num": 0, "box": 1, "isget": 0})", tower,
            "copyAct/tower copyAct/tower/getWeek copyAct/tower/getWeek/awards"},
           {"SocialBLL.LoadUserSocial", R"({"rankid": 1, "isGet": 0})", flowers,
            "menu/social/flowerRecord/weekAward menu/social/flowerRecord/weekAward/get"},
           {"SocialBLL.LoadUserSocial", R"({"rankid": 1, "isGet": 1})", flowers, ""},
           {"Port_sign.Load", R"({"statusDays": "1,0,0,0,0,0,0", "daysSignNum": 1, "daysTime": 99991231})",
            "UpdateActivityDaySignReadMessage", ""},
           {"Port_sign.Load", R"({"daysTime": 20000101})", "UpdateActivityDaySignReadMessage", "activity/plan/daySign"},
           {"Port_Maid.Load", R"({"id": 1, "lv": 0, "train": 1})", maids, "maid/new"},
           {"Port_Maid.Load", R"({"id": 1, "lv": 1})", maids, ""},
           {"Port_Maid.LoadTravel", R"([{"id": 1, "num": 1}])", maids, "maid/out maid/out/getAward"},
           {"Port_Maid.Load", R"({"id": 1, "ET": 2000000000})", maids, ""}}) {
    CAPTURE(std::string(each.record));
    // The '$' stands for the player's uid, which is known only at run time. Delivery is required,
    // because a row that expects no badge could otherwise pass without its record having arrived.
    REQUIRE(tellPort(each.taker, {Json::parse(replaced(each.record, "$", text(loadedPlayer()->uid)))}));
    CHECK(litBy(each.rules) == std::string(each.lit));
  }
  for (const std::string& error : takeErrors()) CHECK(error.find("base_maid") != std::string::npos);  // the content has no maids
}

TEST_CASE("old badges for news stay lit until they are clicked") {
  Stage stage;
  Guest guest({.level = 40});
  constexpr const char* rules = "UpdateChatPrivateRedMessage UpdateGuildChatGLineRedMessage UpdateMenuTitleFlowerRedMessage";
  redMessage()->onRecieveChatNotice("privateChat");
  redMessage()->onReceiveGuild();
  redMessage()->onUpdateTitleRec("menu/title/flower", 1);
  // litBy empties the map first, so badges that come back show that the news is remembered
  // elsewhere, until a click takes it away.
  CHECK(litBy(rules) == "chat/guild chat/private guild/chat/gline menu/title/flower");
  // Shows two ways to put out such a badge, directly and by a click on its name. Putting out
  // chat/guild takes guild/chat/gline with it, and the flower, which nobody clicked, stays lit.
  redMessage()->SetPointerDownActive("chat/private", false);
  redMessage()->OnRedNodeClick("chat/guild", "");
  CHECK(litBy(rules) == "menu/title/flower");
}

TEST_CASE("a locked function stops its old rules, and all rules run for a newcomer and a veteran") {
  // Each round builds its own stage and player, so nothing that the newcomer's rules leave behind
  // can reach the veteran.
  for (const bool veteran : {false, true}) {
    Stage stage;
    Guest guest({.level = veteran ? 40 : 0, .veteran = veteran});
    redMessage()->UpdateAll();
    redMessage()->TimerUpdateMaid();
    // These rules are run by name in addition to UpdateAll. Few states are checked afterwards; the
    // main point is that the rules get through with a player who has almost nothing and with one
    // who has a lot.
    redMessage()->Update(
        "UpdateMaidFreeForGiftReadMessage UpdateMaidFreeSuperGiftRedMessage UpdateMaidFreeHighGiftRedMessage UpdateMaidNewRedMessage "
        "UpdateMaidOutOneKeyRedMessage UpdateMenuRideHatchReadMessage UpdateBagCardCallReadMessage UpdateRoleOneEquipReadMessage "
        "UpdateRoleOneEquipsStrengRedMessage UpdateRoleRecommonEquip UpdateArtifactUpgradeRedMessage UpdateArtifactActiveRedMessage "
        "UpdateArtifactInputRedMessage UpdateArtifactInputMaxRedMessage UpdateArtifactInputBuyRedMessage UpdateArtifactWishRedMessage "
        "UpdateActivityDaySignReadMessage UpdateVipReadMessage UpdateMissionTodayReadMessage UpdateMissionNormalReadMessage "
        "UpdateCopyActChestRedMessage UpdateCopyActTowerSweepReadMessage UpdateCopyActTowerGetWeeksAwardsReadMessage "
        "UpdateCopyActLadderReadMessage UPdateMenuSocialNoticeNumReadMessage UpdateMenuSocialFlowerRecordWeekAwardGetRedMessage "
        "UpdateCopyActReadMessage UpdateSocialRedMessage UpdateMenuTitleRedMessage UpdateMissionReadMessage UpdateArtifactRedMessage "
        "UpdateMaidOutRecordRedMessage UpdateMenuMailReadMessage");
    // Only the veteran gets an entry for "guild" at all; for the newcomer the rule must stop
    // before it writes one, not merely write a 0.
    CHECK(redMessage()->dicHasRed.contains("guild") == veteran);
    CHECK(redMessage()->stateOf("maid/out/getAward") == -1);
    for (const std::string& error : takeErrors()) CHECK(error.ends_with("base_maid_exp"));  // the content has no maids
  }
}

TEST_CASE("an old shop badge lights up only at set hours, and only after its first click") {
  Stage stage;
  Guest guest({.level = 40});
  // The clock has to be set before the rule runs, because the rule reads the time.
  const auto stateAt = [](int second) {
    setTimeOfDay(second);
    redMessage()->Update("UpdateShopSilverReadMessage");
    return redMessage()->stateOf("shop/silver");
  };
  // The order of these checks matters. Before the first click the badge is dark; after it, 43203
  // still gives nothing while 43201 lights it and leaves a mark. Because of that mark it stays lit
  // at 50000, far from the set hour.
  CHECK(stateAt(43200) == 0);
  redMessage()->SetPointerDownActive("shop/silver", false);
  CHECK(stateAt(43203) == 0);
  CHECK(stateAt(43201) == 1);
  CHECK(Port_RedMessage::isMarked("shop/silver"));
  CHECK(stateAt(50000) == 1);
  // Each pair holds a second of the day and the expected wait. The target is second 1: from 0 it
  // is 1 away, at 1 it is due now, and from 2 it comes on the next day, after 86400 + 1 - 2 =
  // 86399 seconds.
  for (const auto& [second, wait] : {std::pair(0, 1), {1, 0}, {2, 86399}}) {
    setTimeOfDay(second);
    CHECK(Port_RedMessage::GetLeasetTargetTime(Port_RedMessage::totalRefresh) == wait);
  }
}

TEST_CASE("the server's first flags light old badges, and a better gem lights a hero's") {
  Stage stage;
  Guest guest;
  std::vector<int> flags(28, 1);
  redMessage()->SetFirstRedActive(flags);
  // The first flags are kept as one-shot states, so the state has to be asked for with oneShot.
  // Even with every flag set, "mail" gets no such entry.
  CHECK(redMessage()->stateOf("ladder/record", Port_RedMessage::oneShot) == 1);
  CHECK(!redMessage()->dicOneHasRed.contains("mail"));
  redMessage()->OnRedNodeClick("copyAct/worldBoss/apply/record", "");
  // The click clears only the entry for the record; the one beside it keeps its 1.
  CHECK((redMessage()->worldBoss[0] == 1 && redMessage()->worldBoss[1] == 0));

  // Leaves the player with a single gem, 102, so the answers below depend on the slots alone.
  for (const char* lever : {"delete user_gem", "give g_102:1"}) guest.world.command(lever);
  guest.ask("Mail.MyMails");
  // With only gem 102 in the bag, a hero who wears 101 can improve and gets a badge, while one who
  // already wears 102 doesn't. Two zeros light it as well, but -1 in the first place doesn't, and
  // neither does a 0 beside 103.
  for (const auto& [slots, red] : {std::pair("-1,0", false), {"0,0", true}, {"0,103", false}, {"101,0", true}, {"102,0", false}})
    CHECK_MESSAGE(Port_RedMessage::CheckForHeroGemRedMessage(slots, 0) == red, std::string(slots));
}
