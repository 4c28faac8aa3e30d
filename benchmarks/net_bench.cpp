/*
 * Times the two halves of receiving a large login reply: reading it from the bytes of a frame, and
 * handing the parsed reply to the ports. Both use the same text from loginReply, which also opens
 * the configuration tables when it is first called. applyLogin therefore has to call it before it
 * applies anything, even when it runs alone.
 */
#include <benchmark/benchmark.h>

#include "data/database.h"
#include "data/equipment/EquipPort.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "net/codec.h"

// The reply to the login of a player who has played for months: 2 MB with 20,000 records.
static const std::string& loginReply() {
  // Built only once, by the benchmark that comes first. The tables made here stay open after that.
  static const std::string reply = [] {
    quietLog(true);
    GlobalData::I()->debugAPIInfo = false;
    openConfiguration("");
    Database& rows = configuration();
    rows.rows("CREATE TABLE base_item (id INTEGER, type INTEGER, use INTEGER)");
    rows.rows("CREATE TABLE base_equip (id INTEGER, type INTEGER)");
    // Counts from 1 to 10,000 in SQL, so each iid in the reply has its row in base_item.
    rows.rows("WITH n(i) AS (SELECT 1 UNION ALL SELECT i+1 FROM n WHERE i<10000) INSERT INTO base_item SELECT i, 2, 0 FROM n");
    // Makes the ids 1 to 499, which is why the reply takes i % 499 + 1 as eid: 498 gives 499, and
    // 499 gives 1 again.
    rows.rows("INSERT INTO base_equip SELECT id, id%6+1 FROM base_item WHERE id<500");
    Json items, equips;
    for (int i = 1; i <= 10000; ++i)
      items.add({{"id", 700000 + i},
                 {"uid", 4000123},
                 {"iid", i},
                 {"num", i % 900 + 1},
                 {"time", 1790000000 + i},
                 {"isnew", 0},
                 {"source", "stage"}});
    for (int i = 1; i <= 10000; ++i)
      equips.add({{"id", 800000 + i},
                  {"uid", 4000123},
                  {"eid", i % 499 + 1},
                  {"lv", i % 60 + 1},
                  {"position", 0},
                  {"enchant_lv", i % 9},
                  {"gem", "201,215,240,299"},
                  {"growth", ""}});
    return Json{
        {"serverTime", 1790000000}, {"user", {{"uid", 4000123}, {"name", "Wat"}, {"lv", 60}}}, {"user_equip", equips}, {"user_item", items}}
        .dump();
  }();
  return reply;
}

static void readLogin(benchmark::State& state) {  // runs on the connection's thread
  // Packed before the loop, so only the reading is timed.
  const std::string frame = framed(loginReply());
  std::vector<Json> messages;
  for (auto _ : state) {
    messages.clear();
    // A new reader for each iteration starts without bytes or state from the last one.
    FrameReader().read(frame, messages);
  }
  state.counters["MB"] = double(frame.size()) / 1e6;
}
BENCHMARK(readLogin)->Unit(benchmark::kMillisecond);

static void applyLogin(benchmark::State& state) {  // runs between two frames of the game
  const Json reply = Json::parse(loginReply());
  for (auto _ : state) {
    // New ports make each iteration a first login instead of an update of known records. What the
    // old ones leave behind is destroyed within the pause too, or it would count as part of the
    // login.
    state.PauseTiming();
    for (const char* name : {"UserPort", "PetPort", "EquipPort", "ItemPort"}) DataPort::New(name);
    loop.destroyEnded();
    state.ResumeTiming();
    SocketController::before(reply);
  }
  // Shows in the results that the reply really reached the port.
  state.counters["equips"] = double(port<EquipPort>()->GetAllUserEquip().size());
}
BENCHMARK(applyLogin)->Unit(benchmark::kMillisecond);
