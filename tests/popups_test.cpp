// The bag's counts, the popups of items and purchases, and the popups that follow a new level.
#include "data/equipment/EquipPort.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "framework/DataPort.h"
#include "tests/content.h"
#include "tests/game.h"
#include "ui/effects/MoveGold.h"
#include "ui/effects/followers.h"
#include "ui/popups/ItemInfo.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/popups/awards.h"
#include "ui/popups/buying.h"
#include "ui/popups/functions.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/chain.h"
#include "ui/views/UIController.h"
#include "ui/views/templates.h"

namespace {

// Checks how the player's belongings are counted, priced and described, and how the popups built
// on those counts behave. The fixture loads a known player, heroes, equipment and one stack of
// items; the tests then ask the item functions directly, or open a view by name, click it by path
// and read its text. Effects that fly across the screen are checked by waiting part of their time
// and measuring where the pieces are. Flows that need a server, such as a new level, run on a Game
// instead of this fixture.
struct Owner : Stage {
  Owner() {
    DataPort::CreatPort_DataPort();
    // The gold lies beyond the 32-bit limit of 2,147,483,647, so any count that passes through an
    // int shows up as a wrong number.
    port<UserPort>()->Load({{"uid", 7}, {"lv", 9}, {"oldLv", 9}, {"roleId", 1001}, {"gold", 5'000'000'000}, {"spar", 99}, {"action", 40}});
    port<PetPort>()->Load(
        Json::parse(R"([{"id": 1, "pid": 1001, "lv": 1, "card": 3}, {"id": 2, "pid": 1003, "lv": 1, "card": 9, "wh": 4}])"));
    // Two separate pieces share one eid, which is why the code e_110101 counts 2.
    port<EquipPort>()->Load(Json::parse(R"([{"id": 1, "eid": 110101, "lv": 1}, {"id": 2, "eid": 110101, "lv": 1}])"));
    stack(1000, 5);
  }
  static void stack(int iid, int num) { port<ItemPort>()->Load({{"id", iid}, {"uid", 7}, {"iid", iid}, {"num", num}}); }
  // A view that is found but isn't in the state Show, for instance while it closes, counts as not
  // open.
  static bool isOpen(std::string_view view) {
    const Ref<UIView> found = UIViewManager::FindPanel(view);
    return found && found->viewState == ViewState::Show;
  }
};

TEST_CASE_FIXTURE(Owner, "everything that the player owns is counted by its code") {
  // The number after the colon is what a cost asks for and doesn't limit the answer: gold:100
  // still gives the full 5,000,000,000. Unknown and empty codes give 0, and so does p_1003,
  // although the player has that hero.
  const std::pair<const char*, int64_t> cases[] = {{"i_1000:5", 5},        {"i_1001", 0},  {"gold:100", 5'000'000'000},
                                                   {"i_1", 5'000'000'000}, {"food", 40},   {"e_110101:2", 2},
                                                   {"wh_1003", 4},         {"wh_1005", 0}, {"pf_0:3", 3},
                                                   {"p_1003:1", 0},        {"x_7:1", 0},   {"", 0}};
  for (const auto& [code, count] : cases) {
    const std::string asked = code;
    CAPTURE(asked);
    CHECK(ItemPort::GetUserHasNum(asked) == count);
  }
  // A bag entry holds its count in 32 bits, so the gold is capped at 2,147,483,647 there instead
  // of wrapping round.
  CHECK(port<ItemPort>()->GetUserBag(1)->num == INT32_MAX);
}

TEST_CASE_FIXTURE(Owner, "a cost is checked entry by entry, and the first entry that the player lacks is reported") {
  // An empty cost is met, and so is an entry without a number, even though the player has no item
  // 1001. Amounts that match exactly, five items and 99 rubies, are enough.
  for (const char* held : {"", "i_1001", "i_1000:5,spar:99", "gold:4000000000"}) CHECK(ItemPort::GetUserIsHasNum(held));
  CHECK(!ItemPort::GetUserIsHasNum("gold:6000000000"));
  settle();
  CHECK(!isOpen("TipSys"));
  // The first entry is met, but the second asks for 100 rubies where there are 99. Item 1001 is
  // missing too, yet the message has to be about the rubies, because they come first. The message
  // appears only because of the second argument; the call above it stayed silent.
  CHECK(!ItemPort::GetUserIsHasNum("i_1000:5,spar:100,i_1001:1", true));
  settle();
  CHECK(play("text TipDialog").find("Not enough rubies. Visit the store?") != std::string::npos);
}

TEST_CASE_FIXTURE(Owner, "missing items are named in natural plurals") {
  // The plural belongs to the head noun, as in "books of drills", while names such as gold and oil
  // stay as they are. The amount isn't part of the result and may be left out.
  const std::pair<const char*, std::string_view> cases[] = {
      {"i_1022:3", "skill scrolls"}, {"i_1001", "books of drills"}, {"i_1003", "marshal's diaries"}, {"gold:5", "gold"},
      {"i_1053", "smith's oil"},     {"i_29", "giant's teeth"},     {"i_1011", "training oats"},     {"pf_1003:2", "shards of Joss Reed"}};
  for (const auto& [entry, named] : cases) CHECK(severalOf(entry) == named);
}

TEST_CASE_FIXTURE(Owner, "stacks are listed by set and type, and sorted") {
  // Loaded out of order on purpose; together with the five of item 1000 from the fixture, the
  // lists below must bring them into order by themselves.
  for (const int iid : {1003, 1051, 1001, 1301}) stack(iid, 1);
  const auto ids = [](const List<User_item>& stacks) {
    std::vector<int> all;
    for (const Ref<User_item> each : stacks) all.push_back(each->iid);
    return all;
  };
  CHECK(ids(port<ItemPort>()->GetAllExpBottle()) == std::vector{1000, 1001, 1003});
  CHECK(ids(port<ItemPort>()->GetAllEquipBalls()) == std::vector{1051});
  List<User_item> all = port<ItemPort>()->GetAllUserBag();
  ItemPort::ItemSort(all);
  // The order isn't by id alone: 1301 and 1051 come before the bottles, which then rise from 1000
  // to 1003.
  CHECK(ids(all) == std::vector{1301, 1051, 1000, 1001, 1003});
  // Taking all five removes the entry altogether, so the lookup gives null and not a stack of
  // zero.
  port<ItemPort>()->RemoveUserBag(1000, 5);
  CHECK(!port<ItemPort>()->GetUserBag(1000));
}

TEST_CASE_FIXTURE(Owner, "each kind of item shows its own facts") {
  const auto shards = [](int num) { return makeFrom<User_equip_chip>({{"eid", 110101}, {"num", num}}); };
  struct Case {
    Any thing;
    std::string count, kind;
    bool acts = false;
  };
  // A code is counted by what the player holds, so i_1000:1 says 5, while a stack or a pile of
  // shards brings its own number. Item 1201 can be used as a stack but not as a bare table row.
  // Equipment shards can be combined from 10 upwards, hence the pair of 9 and 10.
  for (const Case& each : {Case{"i_1000:1", "Owned: 5", "Material"},
                           {"food:1", "Owned: 40", ""},
                           {make<User_item>(1201, 2), "Owned: 2", "Consumable", true},
                           {ItemPort::Find(1201), "Owned: 0", "Consumable"},
                           {"pf_1003:0", "Owned: 9", ""},
                           {"pf_1005:0", "", "Not yours yet"},
                           {"wh_1003:0", "Owned: 4", ""},
                           {"p_1003:1", "", "Yours"},
                           {"d_1:1", "Not owned", "Permanent"},
                           {shards(9), "Owned: 9", "Material"},
                           {shards(10), "Owned: 10", "Material", true}}) {
    const ItemFacts facts = factsOf(each.thing, CommonCellData(each.thing));
    CAPTURE(facts.name);
    CHECK(facts.count == each.count);
    CHECK(facts.kind == each.kind);
    CHECK((facts.uses || facts.composes) == each.acts);
  }
}

TEST_CASE_FIXTURE(Owner, "new items are offered one at a time, and further ones join the offer of their kind") {
  const Ref<TipGetNewItem> card = putPart<TipGetNewItem>(container(Layer::Front));
  // The card learns of new items from here on, so this must come before the stacks are loaded.
  card->listen();
  stack(1201, 3);
  stack(1202, 1);
  stack(1101, 4);
  // Item 1201 goes from 3 to 5 while its offer is open, so the open offer grows to 5 and no second
  // one is queued.
  stack(1201, 5);
  CHECK(card->cell->Data()->num == 5);
  card->OnClickCloseUI();
  CHECK(card->txt_name->text == "Pay chest");
  card->OnClickCloseUI();
  // Three kinds of item came in, but two closings leave the card empty, so one of them isn't
  // offered.
  CHECK(!card->obj->activeSelf());
  stack(1202, 2);
  // The offer shows what was gained, 2 - 1 = 1, and not the 2 that are now held.
  CHECK(card->cell->Data()->num == 1);
  TipGetNewItem::ClearData();
  const Ref<User_ride_chip> tokens = make<User_ride_chip>();
  tokens->rfid = 5002;
  tokens->num = 99;
  card->ContrastGetItem({tokens}, TipType::ride_chip);
  CHECK(card->txt_name->text == "Courier's token");
  tokens->num = 0;  // the player has made a mount of them in the stables
  settle();
  CHECK(!card->obj->activeSelf());
  TipGetNewItem::ClearData();
  CHECK(!card->obj->activeSelf());
}

TEST_CASE_FIXTURE(Owner, "the count of a purchase moves in tens, and a total beyond 32 bits is still too expensive") {
  static int bought;
  bought = 0;
  const Ref<TipBuyVO> vo = make<TipBuyVO>();
  vo->item = "i_1101:1";
  // This is 2^30, so twenty cost 21,474,836,480, which is exactly 5 × 2^32.
  vo->price = "spar:1073741824";
  vo->numMax = 25;
  vo->CB_Buy = {forever(), [](int count) { bought = count; }};
  open("TipBuy", vo);
  // The third step would reach 30 but stops at numMax. Going down from 25 leads to the next lower
  // ten, 20, and not to 15.
  const std::pair<const char*, const char*> steps[] = {{"muchMore", "×10"}, {"muchMore", "×20"}, {"muchMore", "×25"}, {"muchLess", "×20"}};
  for (const auto& [button, units] : steps) {
    click(std::string("TipBuy/count/") + button);
    CHECK(play("text TipBuy/txtUnits") == units);
  }
  click("TipBuy/OnClickBuy");  // the price of 20 is 0 in 32 bits
  CHECK(bought == 0);
  settle();
  tip()->KillViewDialog();  // the question whether to go to the store for rubies
  settle();
  // The popup reads this flag at the click and not when it opens. With it off, the caller receives
  // the count although the player can't pay.
  vo->isTipNoBuy = false;
  click("TipBuy/OnClickBuy");
  CHECK(bought == 20);
}

TEST_CASE_FIXTURE(Owner, "only the heroes of a draw get cards, with the shards that the player had before") {
  const auto cards = drawnCards("gold:5,p_1003:4,pf_1003:2,p_1005:1");
  REQUIRE(cards.size() == 2);
  // The index is the place in the whole draw, where gold has place 0. The hero's 9 shards already
  // include the 4 from this draw, so before it there were 9 - 4 = 5.
  CHECK(std::tuple(cards[0]->index, cards[0]->oldNum, cards[0]->isNew) == std::tuple(1, 5, false));
  CHECK(std::tuple(cards[1]->index, cards[1]->oldNum, cards[1]->isNew) == std::tuple(3, 0, true));
}

struct NinthLevel : Game {
  NinthLevel() : Game({.level = 9}) {}
};

TEST_CASE_FIXTURE(Owner, "an award flies from where it was won, even without a delay") {
  const Ref<TipAwardsDropVO> won = make<TipAwardsDropVO>();  // without a place, the award was won in the middle of the screen
  won->awards = "gold:500";
  won->flyingDelay = 0;
  won->flyingSpeed = 5;
  const std::vector<Ref<Image>> pieces = open("TipAwardsDropV2", won)->allBelow<Image>();
  // Requiring pieces first keeps the loop below from passing on an empty list.
  REQUIRE(pieces.size() >= 3);
  for (const Ref<Image>& piece : pieces) CHECK(seenAt(*piece).middle().y > 200);
}

TEST_CASE_FIXTURE(Owner, "an award flies on to the place of a purse whose page has closed") {
  // The page has its own root on the main canvas, so destroying it takes the purse along but
  // leaves the flights on the other canvas alive.
  const Ref<SceneObject> page = create("page", UIController::canvas("CanvasMain"));
  const auto stand = [&](const char* name, float left) {
    return hang(put<Box>(*hang(page->getOrAdd<Box>(), hangFull()), name), hangAt(0, 0, left, 40));
  };
  const Ref<SceneObject> purse = &stand("purse", 1100)->object(), button = &stand("button", 100)->object();
  // The flights need the laid-out places of purse and button, so the layout has to be done before
  // they start.
  settle();
  const Ref<MoveGoldVo> won = make<MoveGoldVo>();
  won->num = 1;
  won->randomTime = .01f;
  won->itemVos = {{button, purse, "gold:5"}};
  const Ref<SceneObject> flight = open("MoveGold", won);
  const Ref<SceneObject> coin = create("coin", UIController::canvas("CanvasTip"));
  hang(coin->add<Box>(), hangAt(0, 0, 100, 40));
  coin->add<FlyingObject>()->Fly(purse, 1000, 1, {});
  settle();
  destroy(page);
  wait(.6);
  REQUIRE(coin);
  // The coin starts at 100 and heads for 1100, so 650 is past the halfway mark: it goes on towards
  // the old place although the purse is gone.
  CHECK(seenAt(*coin->box).middle().x > 650);
  const std::vector<Ref<Image>> icons = flight->allBelow<Image>();
  REQUIRE(icons.size() == 2);
  for (const Ref<Image>& icon : icons) CHECK(seenAt(*icon).middle().x > 650);
  wait(1);
  CHECK(!coin);
  CHECK(!isOpen("MoveGold"));
}

TEST_CASE_FIXTURE(Owner, "when a second flight of icons joins the first, the view closes after as many arrivals as the second has icons") {
  int arrived = 0, ended = 0;
  // The first flight spreads its icons over a second; the second starts .2 seconds later with one
  // icon, while the first is still under way. Both add to the same counter of arrivals.
  for (const auto& [num, randomTime] : {std::pair{20, 1.f}, {1, .01f}}) {
    const Ref<MoveGoldVo> won = make<MoveGoldVo>();
    won->num = num;
    won->randomTime = randomTime;
    won->itemVos = {{nullptr, nullptr, "gold:5"}};
    won->cb = {forever(), [&] { ++arrived; }};
    tip()->MoveGold(won, {forever(), [&] { ++ended; }});
    wait(.2);
  }
  wait(1.5);
  CHECK(arrived >= 2);
  CHECK(arrived < 40);
  CHECK(ended == 1);  // only the caller who opened the view is told
}

TEST_CASE("the notice of new power is below the button of the page that celebrates, not over it") {
  Game game({.level = 20});
  game.play("open HeroBook");
  game.play("wait HeroBook/tbView/0 5");
  game.play("click HeroBook/tbView/0/card");
  game.play("wait HeroBook/goGradeSuccess/close 5");
  game.play("wait TipPowerUpV2 5");
  const auto seen = [](std::string_view view, std::string_view piece) {
    for (const Ref<Box>& box : UIViewManager::FindPanel(view)->object().allBelow<Box>(false))
      if (box->object().name == piece) return seenAt(*box);
    // A piece that isn't found gives an empty Rect, which could satisfy the comparison at the end;
    // the two checks of the height rule that out.
    return Rect();
  };
  const Rect told = seen("TipPowerUpV2", "banner"), button = seen("HeroBook", "close");
  REQUIRE(told.h > 0);
  REQUIRE(button.h > 0);
  CHECK(told.y >= button.y + button.h);
}

TEST_CASE_FIXTURE(NinthLevel, "a new level is celebrated once, shows what it opens, and only then lets other popups follow") {
  static std::string heard;
  heard.clear();
  const auto hear = [](const char* word) { return Callback<>(forever(), [word] { heard += word; }); };
  // The level hasn't risen yet, so nothing starts and the callback is dropped; "never " in the log
  // would betray it.
  CHECK(!CheckOldLvUp(hear("never ")));
  play("server set user.lv = 10");
  prefs().set(OpenFunc::announcementKey(), "1045,99999");
  // One page for each announced function of level 10, and one more that the two stored ids add
  // between them.
  const size_t pages =
      OpenFunc::baseList.where([](const Base_openFunc& row) { return row.lv == 10 && row.openType == 1 && row.tip(); }).size() + 1;
  tip()->AddQueueCB(hear("next"));
  CHECK(CheckOldLvUp(hear("caller ")));
  CHECK(!CheckOldLvUp());  // the server hasn't answered yet
  play("wait TipTeamLvUp/OnClose 5");
  // A click as soon as the view appears doesn't close it; after a further second the same click
  // does.
  click("TipTeamLvUp/OnClose");
  CHECK(isLevelUpShown());
  CHECK(PopupHold::any());
  wait(1);
  click("TipTeamLvUp/OnClose");
  for (size_t page = 0; page < pages; ++page) {
    play("wait TipOpenFunc/OnClickClose 5");
    wait(.7);
    CHECK(heard == "");
    click("TipOpenFunc/OnClickClose");
  }
  wait(2);  // the last symbol flies to its place first
  // The one who asked for the check is told first, and the queued popup follows, both only after
  // the last page has gone.
  CHECK(heard == "caller next");
  CHECK(!PopupHold::any());
  // The server now has the new level as the old one, so the same rise won't be celebrated again.
  CHECK(play("server get user.oldLv") == "10");
  CHECK(prefs().get(OpenFunc::announcementKey()).empty());
}

TEST_CASE("no level announces more than one function, and each function has a picture of its own") {
  useContent();
  // One map serves both checks, with levels as text and picture names as its keys. A failed
  // emplace means that the key was taken, and the entry names the function that took it.
  std::map<std::string, std::string> seen;
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.all()) {
    if (row->tip() && row->openType == 1)
      CHECK_MESSAGE(seen.emplace(text(row->lv), row->name).second, "level ", row->lv, ": ", row->name, " beside ", seen[text(row->lv)]);
    CHECK_MESSAGE(seen.emplace(pictureOfFunction(*row), row->name).second, row->name, " looks like ", seen[pictureOfFunction(*row)]);
  }
}

}  // namespace
