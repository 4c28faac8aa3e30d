// Runs a server with 200 players who own some of everything. Each sends a request every second. The aims: half of the replies within 5 ms,
// 99 % within 20 ms.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <list>

#include "benchmarks/game.h"
#include "tests/folder.h"
#include "tests/visitor.h"

using Stopwatch = std::chrono::steady_clock;

// Needs a sorted vector that is not empty. The index is rounded down: for 2,000 values and a share
// of .99 it is 1,999 * .99 = 1,979.01, so element 1,979 is returned.
static double percentile(const std::vector<double>& sorted, double share) { return sorted[size_t(double(sorted.size() - 1) * share)]; }

static void twoHundredVeteransAsk(benchmark::State& state) {
  gameBench();
  const Folder saves;
  World world;
  world.start({.saves = saves.path, .level = 60, .veteran = true});
  // A list, since the askers keep pointers to the visitors and its elements do not move as it
  // grows.
  std::list<Visitor> visitors;
  for (int i = 0; i < 200; ++i) visitors.emplace_back(world).enter();

  const std::pair<const char*, Json> requests[] = {{"Item.BuyItem", {{"iid", 1101}, {"num", 1}}},
                                                   {"Copy.goFight", {{"cid", 101}, {"frenzy", 0}}},
                                                   {"Copy.endFight", {{"cid", 101}, {"win", 1}, {"star", "1,1,1"}}},
                                                   {"Mail.MyMails", Json::members({})},
                                                   {"Chat.getWorldChat", Json::members({})},
                                                   {"OnApp.onAppHold", Json::members({})}};
  struct Asker {
    Visitor* visitor;
    Stopwatch::time_point due, asked;
    size_t next;
    std::string sig;  // the signature of the request that has no reply yet
  };
  std::vector<double> took;  // milliseconds
  for (auto _ : state) {
    const Stopwatch::time_point begun = Stopwatch::now(), end = begun + std::chrono::seconds(10);
    std::vector<Asker> askers;
    // The first requests are 5 ms apart, so 200 visitors fill one second evenly. Each also starts
    // at another place in the requests: visitor 7 begins with 7 % 6 = 1, Copy.goFight.
    for (Visitor& visitor : visitors)
      askers.push_back({&visitor, begun + std::chrono::milliseconds(5 * askers.size()), {}, askers.size(), ""});
    while (Stopwatch::now() < end) {
      for (Asker& asker : askers) {
        // A visitor has one request open at a time, and due moves on by a second per request sent,
        // not per reply. If a request due at 3.0 s has to wait until 3.4 s for the last reply and
        // is answered at 3.45 s, it counts as 450 ms.
        if (asker.sig.empty() && Stopwatch::now() >= asker.due) {
          const auto& [name, parameters] = requests[asker.next++ % std::size(requests)];
          asker.asked = asker.due;  // counted from when it was due, so that waiting for the last reply counts, too
          asker.due += std::chrono::seconds(1);
          asker.sig = asker.visitor->send(name, parameters);
        }
        asker.visitor->listen();
        // Replies are told from other messages by the signature that send returned; until it turns
        // up, the messages are left to gather.
        if (asker.sig.empty() ||
            std::ranges::none_of(asker.visitor->messages, [&](const Json& message) { return message["SIG"] == asker.sig; }))
          continue;
        took.push_back(std::chrono::duration<double, std::milli>(Stopwatch::now() - asker.asked).count());
        asker.sig.clear();
        asker.visitor->messages.clear();
      }
      // Keeps the loop from spinning, at the price of replies being noticed up to a pause later.
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
  }
  // The percentiles and the worst value, which is the last one, rely on this order.
  std::ranges::sort(took);
  state.counters["replies"] = double(took.size());
  state.counters["half ms"] = percentile(took, .5);
  state.counters["99% ms"] = percentile(took, .99);
  state.counters["worst ms"] = took.back();
}
// One iteration is enough, as it runs for ten seconds by its own clock.
BENCHMARK(twoHundredVeteransAsk)->Unit(benchmark::kSecond)->Iterations(1);
