/*
 * Loads signed Lua patches that replace operations of C++ classes, and checks what such a patch
 * can reach, change and break. DESCRIBE makes the fields and operations of two small classes known
 * by name. Market puts a shop into the scene, signs a chunk, loads it and calls the shop by name,
 * which takes the call through the patch; a direct C++ call goes past it. A patch belongs to a
 * class and not to one object, so it has to be unloaded before the next test. Errors inside a
 * patch are collected and read with takeErrors.
 */
#include <doctest/doctest.h>

#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/records.h"
#include "engine/io/hash.h"
#include "engine/patch/patch.h"
#include "engine/scene/loop.h"

namespace {

// An object that the shop holds by reference. The default owner shows whether a purse made from a
// Lua table keeps the fields that the table doesn't name.
struct Purse : Object {
  int gold = 5;
  std::string owner = "Ysolde";
  void spend(int amount) { gold -= amount; }
};
DESCRIBE("test.Purse", Purse, void, gold, owner, spend);

// The operations write their calls to `said` in order, so one comparison of that text proves which
// ran, how often and with what count. The fields have different types to try the conversion to and
// from Lua.
struct Shop : Component {
  int price = 10;
  float rate = 0.5f;
  std::string said;
  Vec2 place{1, 2};
  std::vector<int> ids{1, 2, 3};
  Ref<Purse> purse = make<Purse>();
  Event<int> onSold;
  // It is virtual so that Stall can override it. With the default price, a count of 3 gives 30.
  virtual int buy(int count) {
    said += "buy" + std::to_string(count) + " ";
    return count * price;
  }
  void tick() { said += "tick "; }
  // The Callback is the type that Lua can't hold. It gets 7 whenever the original runs, so a
  // listener's sum tells whether that happened.
  void hear(std::string text, Callback<int> then) {
    said += text + " ";
    then(7);
  }
  void fail() { throw std::runtime_error("the shop is closed"); }
  // Empties the log while reading it, so the next check sees just the calls made since.
  std::string taken() { return std::exchange(said, {}); }
};
DESCRIBE("test.Shop", Shop, Component, price, rate, said, place, ids, purse, onSold, buy, tick, hear, fail);

// Its "buy" calls Shop::buy directly, which isn't patched, so "patched" appears once for a call
// and not a second time from inside.
struct Stall : Shop {  // has no DESCRIBE of its own
  int buy(int count) override {
    said += "stall ";
    return Shop::buy(count);
  }
};

// The fixed text gives the same keys in every run. The secret half signs, and the open half is
// what loadPatch checks against.
const SigningKeys keys = makeSigningKeys(std::string(32, 'k'));

// The members are made before the constructor's body runs, which then drops errors left over from
// earlier tests, so that `run` doesn't take them for its own.
struct Market {
  Market() { takeErrors(); }
  ~Market() {
    // Without this the patch would still replace the class's operations in later tests.
    unloadPatch("mend");
    destroyNow(stand);
    loop.destroyEnded();
  }
  // Returns why the patch was refused; empty: it was loaded.
  std::string load(const std::string& chunk, const char* name = "mend") {
    try {
      loadPatch(name, signPatch(chunk, keys.secret), keys.open);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  }
  // Replaces the shop's "buy" by this body and calls it by name. Returns the result or the error.
  std::string run(const std::string& body) {
    // The whole chunk is one line, which is why the expected errors say "mend:1". A chunk that
    // can't be loaded ends here with its reason, before the shop is called.
    if (const std::string why = load("patch('test.Shop', 'buy', function(self, original, count) " + body + " end)"); !why.empty())
      return why;
    const std::string result = call(*shop, "buy", std::vector<Any>{3}).dump();
    const std::vector<std::string> errors = takeErrors();
    if (errors.empty()) return result;
    // The price is read from the shop and not assumed to be 10, as an earlier body may have
    // changed it.
    CHECK(result == text(3 * shop->price));  // after an error the original runs
    return errors.front();
  }
  // `stand` has to be declared before `shop`, because members are initialised in this order and
  // the shop is added to the stand.
  Ref<SceneObject> stand = create("stand");
  Ref<Shop> shop = stand->add<Shop>();
};

}  // namespace

TEST_CASE("a replaced operation is reached by name and through callbacks until the patch is unloaded") {
  Market market;
  Shop& shop = *market.shop;
  Event<int> asked;
  asked.add(&shop, &Shop::buy);
  // Takes the three ways in which a patch is reached: a call by name with 2, an event with 4, and
  // a timer that fires in the next step. Unpatched, the log is "buy2 buy4 tick " and the result of
  // the first call, 20, follows it.
  const auto all = [&] {
    const std::string result = call(shop, "buy", std::vector<Any>{2}).text();
    asked(4);
    shop.after(0, &Shop::tick);
    loop.step(0.02);
    return shop.taken() + result;
  };
  const std::string before = all();
  CHECK(before == "buy2 buy4 tick 20");
  CHECK(market.load(R"(
    patch("test.Shop", "buy", function(self, original, count)
      self.said = self.said .. "patched "
      return original() + original(count + 1)
    end)
    patch("test.Shop", "tick", function(self, original) self.said = self.said .. "tock " end))") == "");
  // Without arguments, `original` repeats those of the call. So a count of 2 runs buy2 and buy3,
  // which give 20 + 30 = 50, and the event's 4 runs buy4 and buy5.
  CHECK(all() == "patched buy2 buy3 patched buy4 buy5 tock 50");
  CHECK(shop.buy(1) == 10);  // a direct call isn't patched
  shop.taken();

  const Ref<Stall> stall = market.stand->add<Stall>();  // a derived class with its own "buy"
  Event<int> askedThere;
  askedThere.add(stall.get(), &Shop::buy);
  askedThere(1);
  // The event names Shop::buy, but the original is still chosen by the object's class, so Stall's
  // version runs for both calls of `original`.
  CHECK(stall->taken() == "patched stall buy1 stall buy2 ");
  CHECK(market.load("patch('test.Shop', 'tick', function(self) self.said = 'newer ' end)") == "");  // replaces the older patch
  // The older patch is gone as a whole, its "buy" included, so the result is 20 again. The new
  // tick sets `said` instead of adding to it, which wipes out "buy2 buy4 ".
  CHECK(all() == "newer 20");
  unloadPatch("mend");
  CHECK(all() == before);
}

TEST_CASE("a patch reads and sets described fields and calls described operations") {
  Market market;
  // The rows share one shop, so their order matters. The price stays 7 from the second row on, and
  // the purse set to nil is why the next row returns null. A table given for a purse then makes a
  // new one with gold 9 and the default owner. For rows that end in an error, `run` also expects
  // the original's 3 * 7 = 21.
  const struct {
    std::string body, result;
  } all[] = {
      {"return self.price * count", "30"},
      {"self.price = 7 return original()", "21"},
      {"return self.rate", "0.5"},
      {"return {self.place, self.ids}", R"([[1.0,2.0],[1,2,3]])"},
      {"self.ids = {4, 5} return #self.ids", "2"},
      {"self.purse:spend(2) return self.purse.gold", "3"},
      {"local purse = self.purse self.purse = nil return {self.purse == nil, purse.owner}", R"([true,"Ysolde"])"},
      {"return self.purse", "null"},
      {"self.purse = {gold = 9} return {self.purse.gold, self.purse.owner}", R"([9,"Ysolde"])"},
      {"return {gold = 1}", R"({"gold":1})"},
      {"return self == self and self ~= self.purse", "true"},
      {"return port('test.Shop') == nil", "true"},
      {"return self.prise", "patch mend:1: test.Shop has no prise"},
      {"self.price = 'much'", "patch mend:1: test.Shop.price can't be set to this"},
      {"self.purse = self", "patch mend:1: test.Shop.purse can't be set to this"},
      {"self.onSold = 1", "patch mend:1: test.Shop.onSold can't be set to this"},
      {"self:fail()", "patch mend:1: the shop is closed"},
      {"return select(2, pcall(self.fail, self))", "\"the shop is closed\""},
      {"error('no')", "patch mend:1: no"},
  };
  for (const auto& one : all) {
    CAPTURE(one.body);
    CHECK(market.run(one.body) == one.result);
  }
}

TEST_CASE("a callback's arguments reach the original unchanged, even types that Lua doesn't have") {
  Market market;
  Shop& shop = *market.shop;
  int heard = 0;
  Event<std::string, Callback<int>> asked;
  asked.add(&shop, &Shop::hear);
  // The function names only the text and doesn't see the callback, yet a bare `original()` passes
  // on both. For "noise" the original isn't called, so the callback gets nothing.
  CHECK(market.load("patch('test.Shop', 'hear', function(self, original, text) if text ~= 'noise' then original() end end)") == "");
  asked("noise", {&shop, [&](int value) { heard += value; }});
  CHECK(heard == 0);
  asked("music", {&shop, [&](int value) { heard += value; }});
  CHECK(heard == 7);
  CHECK(shop.said == "music ");
  // The first function keeps its `original` in a global, and the second calls it after the call to
  // hear has returned. By then the arguments it stood for are gone, so it has to fail with an
  // error.
  CHECK(
      market.load(
          "patch('test.Shop', 'hear', function(self, original) later = original end) patch('test.Shop', 'tick', function() later() end)") ==
      "");
  asked("kept", {});
  shop.taken();
  call(shop, "tick");
  CHECK(takeErrors() == std::vector<std::string>{"patch mend:1: the call that this stood for is over"});
  CHECK(shop.taken() == "tick ");  // the patch failed, and the original ran
  CHECK(market.load("patch('test.Shop', 'tick', function(self, original) original() error('late') end)") == "");
  // The original had already run when the patch failed. Running it again as a fallback would do
  // its work twice, so the error goes to the caller instead.
  CHECK_THROWS(call(shop, "tick"));
  CHECK(shop.taken() == "tick ");  // the original ran only once
}

TEST_CASE("a patch can't use files, processes or loaders, and has limited time and memory") {
  Market market;
  // Several rows try to get round a limit: pcall mustn't swallow the timeout, and long work inside
  // one library call such as rep or sort has to be stopped, too. `1 + f()` isn't a tail call, so
  // its stack grows until memory runs out, while `self:buy` goes through C++ each time and meets
  // the C stack's limit first. The last row shows that a patch still works after all these
  // failures.
  const struct {
    std::string body, result;
  } all[] = {
      {"return {io == nil, os == nil, require == nil, package == nil, debug == nil, "
       "load == nil, loadfile == nil, dofile == nil, loadstring == nil, setmetatable == nil, coroutine == nil}",
       "[true,true,true,true,true,true,true,true,true,true,true]"},
      {"return {string.dump == nil, ('x').dump == nil, ('x').rep ~= nil, _G.io == nil}", "[true,true,true,true]"},
      {"while true do end", "patch mend:1: this takes too long"},
      {"while true do pcall(function() while true do end end) end", "patch mend:1: this takes too long"},
      {"local x = ('x'):rep(1000) while true do local s = x:rep(1000) end", "patch mend:1: this takes too long"},
      {"local x, t = ('x'):rep(4000000), {} for i = 1, 50000 do t[i] = x end table.sort(t)", "patch mend: library:4: this takes too long"},
      {"return ('x'):rep(3, '-') .. (''):rep(1000000000000)", "\"x-x-x\""},
      {"local t = {3, 1, 2} table.sort(t) table.sort(t, function(a, b) return a > b end) return t", "[3,2,1]"},
      {"local s = 'x' while true do s = s .. s end", "patch mend: not enough memory"},
      {"local t = {} for i = 1, 1e9 do t[i] = i end", "patch mend: not enough memory"},
      {"local function f() return 1 + f() end return f()", "patch mend: not enough memory"},
      {"return self:buy(count)", "patch mend: C stack overflow"},  // calls itself for ever
      {"local t = {} t[1] = t return t", "patch mend: this table is too deep"},
      {"return 'still here'", "\"still here\""},
  };
  for (const auto& one : all) {
    CAPTURE(one.body);
    CHECK(market.run(one.body) == one.result);
  }
}

TEST_CASE("only whole patches with the makers' signature are loaded") {
  Market market;
  const std::string mark = "patch('test.Shop', 'buy', function() return 'patched' end)", good = signPatch(mark, keys.secret);
  const std::string refused = "patch mend isn't signed by the game's makers, or was altered";
  std::string altered = good;
  // Flips a single bit and keeps the length, so nothing but the signature check can notice it.
  altered[altered.size() - 8] ^= 1;
  // The first seven rows fail because of the signature. The others are signed properly and fail
  // for their content. Three of these begin with a valid replacement of "buy", which mustn't take
  // effect when the rest of the chunk fails.
  const struct {
    std::string bytes, why;
  } all[] = {
      {mark, refused},
      {"", refused},
      {"-- ", refused},
      {"-- \n" + mark, refused},
      {altered, refused},
      {signPatch(mark, makeSigningKeys().secret), refused},
      {good.substr(0, good.size() - 1), refused},
      {signPatch(mark + " patch(", keys.secret), "patch mend:1: unexpected symbol near <eof>"},
      {signPatch(mark + " patch('test.Shop', 'sell', log)", keys.secret), "test.Shop has no operation sell"},
      {signPatch(mark + " patch('test.Stop', 'buy', log)", keys.secret), "there is no class test.Stop"},
      {signPatch("\x1bLua", keys.secret), "patch mend: attempt to load a binary chunk (mode is 't')"},
  };
  // Gives the refused patches something to displace: "older" has to be the answer after each of
  // them.
  CHECK(market.load("patch('test.Shop', 'buy', function() return 'older' end)") == "");
  for (const auto& one : all) {
    // It stays empty if nothing is thrown, and then the search below fails, as no expected reason
    // is empty.
    std::string why;
    try {
      loadPatch("mend", one.bytes, keys.open);
    } catch (const std::exception& error) {
      why = error.what();
    }
    CHECK(why.find(one.why) != std::string::npos);
    CHECK(call(*market.shop, "buy", std::vector<Any>{1}) == "older");  // the last good patch stays
  }
  // The same bytes that were refused when altered or cut short load when whole.
  loadPatch("mend", good, keys.open);
  CHECK(call(*market.shop, "buy", std::vector<Any>{1}) == "patched");
}
