/*
 * Checks services behind the views: the view cache, tap limits, pictures, gifts and fight data.
 * The Views fixture creates Board objects below an object with a UICache, and its open() and
 * close() pair the cache calls with the objects' active state. A Ref turns false once its object
 * is destroyed, which is how the cache cases see what was dropped. Cases that use a port register
 * it by name with DataPort::New before port<>() fetches it.
 */
#include <doctest/doctest.h>

#include "data/Base_init.h"
#include "data/FightProperty.h"
#include "data/GiftPort.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "tests/stage.h"
#include "ui/FuncPort.h"
#include "ui/func/GameConstData.h"
#include "ui/views/UICache.h"

struct Board : Component, ICacheObj {
  UICacheVo vo;
  UICacheVo CacheVo() const override { return vo; }
  void CacheVo(const UICacheVo& to) override { vo = to; }
};
DESCRIBE("Board", Board, void);

struct Views {
  Views() {
    loop.clear();
    takeErrors();
    cache = create("god")->add<UICache>();
  }
  ~Views() {
    // Passing true drops even views of type Always, which false would keep. The errors are read
    // last, so that those from this clean-up count too.
    UICache::ClearCache(true);
    loop.clear();
    CHECK(join(takeErrors()) == "");
  }
  Ref<UICache> cache;
  Ref<Board> open(const char* name, CacheType type, int time = 0) {
    const auto board = create(name, &cache->object())->add<Board>();
    board->vo = {name, type, time};
    return open(board);
  }
  Ref<Board> open(Ref<Board> board) {
    board->object().setParent(&cache->object());
    board->object().setActive(true);
    UICache::AddCache(board);
    return board;
  }
  void close(const Ref<Board>& board) {
    UICache::CloseObj(board);
    board->object().setActive(false);
  }
};

TEST_CASE_FIXTURE(Views, "the newest closed views stay in the cache, and open ones always do") {
  cache->QueueNum = 2;
  const auto a = open("a", CacheType::Queue), b = open("b", CacheType::Queue), c = open("c", CacheType::Queue);
  CHECK(a);
  close(b);
  close(a);
  open("d", CacheType::Queue);
  CHECK(!a);  // a was opened before b
  CHECK(b);
  CHECK(c);
}

TEST_CASE_FIXTURE(Views, "a closed view is kept for its time, counted from its last close") {
  const auto view = open("timed", CacheType::Time, 15), always = open("always", CacheType::Always);
  close(view);
  UICache::TimeEvent();
  CHECK(view);
  open(view);
  // This event falls while the view is open and must not count. A time of 15 lasts through one
  // event after a close and ends at the second, so a count carried over from the first close would
  // already drop the view at the next event.
  UICache::TimeEvent();
  close(view);
  UICache::TimeEvent();
  CHECK(view);
  UICache::TimeEvent();
  CHECK(!view);
  DataPort::New("Base_init");
  port<Base_init>()->Init({{"cacheUIDestroy", 0}});
  UICache::ClearCache(false);
  CHECK(always);
  UICache::ClearCache(true);
  CHECK(!always);
}

TEST_CASE("taps that follow too fast don't count, and the first one does") {
  DataPort::New("FuncPort");
  const auto func = port<FuncPort>();
  CHECK(!func->NoTimeToNext("buy", 1));
  CHECK(func->NoTimeToNext("buy", 1));
  CHECK(func->NoTimeToNext("buy", 1, false, true));
  // With true as the third argument the tap counts despite the wait, and it leaves no wait behind,
  // or the plain call after it would return true.
  CHECK(!func->NoTimeToNext("buy", 1, true));
  CHECK(!func->NoTimeToNext("buy", 1));
}

TEST_CASE("an award's picture follows from its code") {
  struct Case {
    const char *award, *picture;
  };
  for (const Case& each :
       {Case{"i_1001:5", "icon/item/1001"}, {"gold:50", "icon/money/gold"}, {"card_7:1", "icon/7"}, {"ue_3", "icon/equip/3"}})
    CHECK(FuncPort::AwardIcon(each.award) == each.picture);
}

TEST_CASE("a number beyond its list of pictures gets the last picture") {
  const Stage stage;
  CHECK(GameConstData::picture("cardCareer", 0) == "symbols/broadsword");
  CHECK(GameConstData::picture("cardCareer", 9) == "symbols/templar-shield");
}

TEST_CASE("changed gifts are reported, and new ones aren't") {
  DataPort::New("GiftPort");
  int told = 0;
  port<GiftPort>()->onValueChanged.add(forever(), [&] { ++told; });
  port<GiftPort>()->Load(Json::parse(R"([{"iid": 1, "num": 1}, {"iid": 2, "num": 1}])"));
  CHECK(told == 0);
  // A single object is accepted as well as a list, and the string "2" finds the gift with the
  // number 2, whose num goes from 1 to 4.
  port<GiftPort>()->Load(Json::parse(R"({"iid": "2", "num": 4})"));
  CHECK(told == 1);
  CHECK(port<GiftPort>()->GetUserAchieve(2)->num == 4);
}

TEST_CASE("a fight keeps its page's data about the fighters until it is cleared") {
  DataPort::New("FightProperty");
  const auto fights = port<FightProperty>();
  const auto first = make<FightBasePropertyData>(), second = make<FightBasePropertyData>();
  fights->Add("Role", 1, first);
  fights->Add("Role", 1, second);
  CHECK(fights->Get("Role", 1) == second);
  fights->Clear("Role", 1);
  CHECK(!fights->Get("Role", 1));
  second->SetData(5);
  fights->Add("Role", 2, second);
  fights->ClearAll();
  CHECK(!second->data.given());
  std::string kind;
  GetFightBaseVo(-1, User_pet::DataType::Idol, &kind);
  CHECK(kind == "");
  // Nothing is found for 99, yet kind is set, so a filled kind doesn't mean a hit. For -1 it stays
  // empty.
  CHECK(!GetFightBaseVo(99, User_pet::DataType::Idol, &kind));
  CHECK(kind == "Idol");
}
