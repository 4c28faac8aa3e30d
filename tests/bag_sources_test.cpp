// The ways from a missing item, or from the guide, to the pages where the player gets more.
#include <doctest/doctest.h>

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "data/stages/Base_copy.h"
#include "drive/looking.h"
#include "features/bag/guide/Port_guideStrengthen.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "game.h"
#include "ui/views/shell.h"
#include "ui/views/templates.h"

using namespace bag;

namespace {

// Registers one way for each stage, all for item i_1111 and under one group name. The ids go in as
// given, in ascending order below, so any other order that the popup shows is the popup's own
// work.
void offer(GoToType kind, const char* group, std::initializer_list<int> stages) {
  for (const int cid : stages) {
    const auto way = make<GetWayToVo>(kind, cid);
    way->_name = group;
    getWay()->LoadData("i_1111:1", kind, way);
  }
}

TEST_CASE("each way to get an item leads to its page") {
  Game game({.level = 60, .veteran = true});

  INFO("a single stage's caption says its kind, and whether it is closed");
  GetWayToVo stage(GoToType::Copy, 101);
  stage._name = "1-1";
  CHECK(stage.caption() == "1-1 - Story");
  // The caption is worked out from the fields at each call: the same object, with another id and
  // kind, now reads as an elite stage that isn't open, while the name "1-1" stays.
  stage.copyID = 99999;
  stage.copyType = Base_copy::TYPE_ELITE;
  CHECK(stage.caption() == "1-1 - Elite (not open yet)");

  INFO("a currency has the ways of the item that stands for it");
  for (const auto& [word, item] : {std::pair{"devote", "i_2900"}, {"point", "i_3200"}, {"factor", "i_2110"}}) {
    CAPTURE(word);
    // The first operand matters: if neither the item nor the word had ways, two empty results
    // would compare equal and the check would pass.
    CHECK((getWay()->GetData(item) && getWay()->GetData(item) == getWay()->GetData(word)));
  }

  INFO("campaigns and side stories have a group each, the latest stage first; only side stories are swept");
  for (const std::string view : {"Swordsman", "Campaign"}) {
    game.play("open " + view);
    game.play("wait " + view);
    game.play("step 1");
    game.play("back");
    game.play("gone " + view);
  }
  offer(GoToType::CopySword, "Side stories", {101, 102});
  offer(GoToType::CopyCampaign, "Campaigns", {101});
  game.play(R"(open GetWayTo "i_1111")");
  game.play("wait GetWayTo/btnGoto");
  const Ref<SceneObject> popup = Drive::there("GetWayTo").object;
  CHECK(game.play("text GetWayTo/txt_title") == "Gold Convoy 1 (normal)");
  // The side stories' group is still folded here, so its rows and their "Sweep" are absent. The
  // same search after the click below must find the word, which shows that it comes from those
  // rows.
  CHECK(game.play("text GetWayTo").find("Sweep") == std::string::npos);
  for (const Ref<Button>& head : popup->allBelow<Button>(false))
    if (const Ref<Text> name = head->object().getBelow<Text>(); name && name->text == "Side stories") head->click();
  game.play("step .5");
  game.play("shot build/tour/bag_side_stories.png");
  const std::string rows = game.play("text GetWayTo");
  // This must stop the case if it fails. A missing "1-1" gives npos, the largest position, and the
  // order check on the next line would then pass for any place of "1-2".
  REQUIRE(rows.find("The Glove 1-1") != std::string::npos);
  CHECK(rows.find("The Postman 1-2") < rows.find("The Glove 1-1"));
  CHECK(rows.find("Sweep") != std::string::npos);
  game.play("click GetWayTo/btnGoto");
  game.play("wait Campaign");
  game.play("back");
  game.play("gone Campaign");

  INFO("the older row of a function says what opens it");
  const Type& rowType = *Type::find("OpenFuncLvUpCell");
  // The row is built by its type name and put straight on a layer, without the page around it, so
  // it has to be destroyed by hand after the loop.
  const Ref<SceneObject> row = putPart(rowType, container(Layer::FrontTop));
  // This is a copy of the table's entry, so the changes to openType and mid below don't reach the
  // shared table that other tests read.
  const Ref<Base_openFunc> function = make<Base_openFunc>(*OpenFunc::GetBaseListTypeID(1020));
  // With openType 2, mid decides the text: 0 leaves the level as the condition, and a mission such
  // as 101 names the main mission instead.
  for (const auto& [mission, condition] : {std::pair{0, "Opens at level 14"}, {101, "Opens with a level 14 main mission"}}) {
    function->openType = 2;
    function->mid = mission;
    call(*row->get(rowType), "setData", std::vector{Any(function), Any(true)});
    game.play("step .1");
    CHECK(game.play("text txt_info2") == condition);
  }
  destroy(row);

  INFO("the guide's advice can be followed");
  const std::pair<const char*, std::string> jumps[] = {
      {"ride", "RideDressUpV2"}, {"ladder", "Ladder"}, {"gold", "GoldPointing"}, {"buyAction", "TipBuyAction"},
      {"copyGem", "DigGems"},    {"flower", "Social"}, {"charge", "VIP"},        {"ShopLadder", "ExchangeTab"}};
  for (const auto& [wayTo, view] : jumps) {
    Base_guide_node node;
    node.wayTo = wayTo;
    Port_guideStrengthen::WayToView(node);
    // The word in the guide and the name of the view often differ, so the wait for the view is the
    // real check. It throws if the view doesn't come, and REQUIRE then ends the case before the
    // close.
    REQUIRE_NOTHROW(game.play("wait " + view));
    game.play("step 1");
    game.play("close " + view);
    game.play("gone " + view);
  }

  // This way has its own steps because it must reach a certain part of a view: the wait names a
  // button inside HeroUpgradeMainRole, not just the view.
  Base_guide_node stars;
  stars.wayTo = "roleStarUpgrade";
  Port_guideStrengthen::WayToView(stars);
  REQUIRE_NOTHROW(game.play("wait HeroUpgradeMainRole/OnClickOpenHeroUpgradeFoster"));
  game.play("close HeroUpgradeMainRole");

  INFO("a thing in several VIP gifts leads to the first gift that the player hasn't taken");
  // The flags count from VIP 0, so the single 1 marks the gift of VIP 4 as taken. Of the levels 4,
  // 7 and 10 given below, 7 is then the first one left.
  game.play("server set user_vip.isGet = \"0,0,0,0,1,0,0,0,0,0,0\"");
  GetWayToVo gifts(GoToType::Vip);
  gifts.vipLvs = {4, 7, 10};
  GetWayPortV2::ToSys(gifts);
  game.play("wait VIP/_vipView/m_ReceiveButton");
  CHECK(game.play("text VIP/_vipView/m_VipLvPowerText1") == "VIP 7 gift");
  game.play("close VIP");
  game.play("gone VIP");

  INFO("without a guild, the ways to its places are closed, and say why");
  const Ref<Base_getway> bosses = GetWayPortV2::GetBaseWay("GuildEnemyList", "");
  Base_guide_node worship;
  worship.wayTo = "guildManito";
  // The player is without a guild in the last round, so the tip that is read after the loop comes
  // from that refusal.
  for (const int guild : {1, 0}) {
    loadedPlayer()->gid = guild;
    CHECK(GetWayToVo(GoToType::GuildEnemyList, -1, bosses).isOpen(false) == (guild == 1));
    CHECK(Port_guideStrengthen::mayGo(worship, true) == (guild == 1));
  }
  game.play("wait TipSys 5");
  CHECK(game.play("text TipSys") == "You aren't in a guild yet.");
}

TEST_CASE("each way in an item's popup opens a page that the player can use, even over another page") {
  Game game({.level = 60, .veteran = true});
  game.play("server set user.oldLv = user.lv");
  for (const Ref<Base_getway> row : GetWayPortV2::baseGetWay.all()) {
    const GetWayToVo way(GoToType::Place, -1, row);
    if (!row->isShow || !way.isOpen(false) || row->viewname.starts_with("Guild")) continue;  // the player is in no guild
    CAPTURE(row->name);
    // Each round starts with the same pile, the popup over WorldBossV2 over Main, so a way has to
    // get past both to bring its page to the front.
    game.play("open WorldBossV2");
    game.play("wait WorldBossV2/btnFight");
    game.play(R"(open GetWayTo "i_1051")");
    game.play("wait GetWayTo/btnTo");
    // The way is followed directly and not by a click, because the row under test needn't be among
    // the ways that the popup lists for i_1051.
    GetWayPortV2::ToSys(way);
    const auto isInFront = [] {  // the page, or a popup that greets the player there
      const std::vector<Pressable> sight = pressablesInSight();
      const auto wasLeft = [](const Pressable& one) { return one.view == "Main" || one.view == "WorldBossV2" || one.view == "GetWayTo"; };
      // The test for an empty list is needed, as none_of is true for no elements: a moment with
      // nothing to press would otherwise count as an arrival.
      return !sight.empty() && std::ranges::none_of(sight, wasLeft);
    };
    CHECK(game.drive.until(isInFront, 10));
    // The number of steps back depends on the page and on popups over it, so this goes back until
    // the main page's button can be reached, nine times at most. The next row needs that starting
    // point.
    for (int steps = 0; !reachable("Main/toBag") && steps < 9; ++steps) {
      game.play("back");
      game.play("step .5");
    }
    REQUIRE(reachable("Main/toBag"));
  }

  INFO("a way to the open page turns it to the right tab");
  game.play("open SuperEquip");
  game.play("wait SuperEquip/btnLeft");
  game.play(R"(open GetWayTo "i_2251")");
  game.play("wait GetWayTo/btnTo");
  game.play("click GetWayTo/btnTo");
  game.play("gone GetWayTo");
  CHECK(game.play("shown SuperEquip/superEquipWish") == "true");

  INFO("a way to the page below a popup opens nothing");
  game.play("close SuperEquip");
  game.play("gone SuperEquip");
  // Without this item, opening the box below leads through a dialog to the item's ways, which puts
  // GetWayTo on top of CityFightBox and CityFight.
  game.play("server delete user_item where iid == 2751");
  game.play("open CityFight");
  game.play("wait CityFight/onClickBox");
  game.play("step 1");
  game.play("click CityFight/onClickBox");
  game.play("wait CityFightBox");
  game.play("click CityFightBox/OnClickOpen");
  game.play("wait TipDialog/btnEnter");
  game.play("click TipDialog/btnEnter");
  game.play("wait GetWayTo/btnTo");
  game.play("step .2");
  game.play("click GetWayTo/btnTo");
  game.play("wait TipSys 5");
  CHECK(game.play("text TipSys") == "You are already there.");
  game.play("close GetWayTo");
  game.play("close CityFightBox");
  game.play("close CityFight");
  game.play("gone CityFight");

  INFO("on the map, the ways to its stages are grey, and a press says why");
  game.play("click toMarch");
  game.play("wait SelectCopy/readyFv2/btnFight");
  game.play("step 2");
  game.play("click SelectCopy/readyFv2/itemView/0");
  game.play("wait TipItem");
  game.play("click TipItem/btn_getWay");
  game.play("wait GetWayTo/btnGoto");
  game.play("step .2");
  // Grey is a look here and not a lock: the button still takes the click below and answers with a
  // tip.
  CHECK(Drive::there("GetWayTo/btnGoto").object->get<Button>()->grey);
  game.play("click GetWayTo/btnGoto");
  CHECK(game.play("text TipSys") == "You are already on the map.");
}

}  // namespace
