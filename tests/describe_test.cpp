/*
 * Checks that objects can be filled, written and operated by name. The classes declared first
 * cover the hard cases: a class template, inherited and overloaded operations, a class without a
 * description, and a described base that isn't the first one. The DESCRIBE lines name their
 * members; fill then reads Json into an object, writeAll turns it back into Json, and call finds
 * an operation by its name. The last case is about how long a temporary Json lives.
 */
#include <doctest/doctest.h>

#include "engine/core/describe.h"
#include "engine/core/log.h"

enum class Tweening { Show, Hide, ToggleIn };
// Still incomplete where Mail holds a Ref to it. It has no DESCRIBE, so filling the field "later"
// is an error and leaves it null.
struct Later;
struct Award {
  int kind = 0, id = 0;
  int64_t count = 0;
};
struct Base : Object {
  int id = 0;
  std::string name;
  void Reload() { id = -1; }
  void Reload(int to) { id = to; }
  virtual int sum(int a, int b) { return a + b; }
};
template <class Item> struct ItemList : Base {
  std::vector<Ref<Item>> dataList;
  float cellHeight = 100;
  void toTop() { cellHeight = 0; }
};
DESCRIBE_TEMPLATE("ItemList", ItemList, Base, dataList, cellHeight, toTop);

namespace game {
struct Record : Object {
  int a = 1;
};
struct Mail : ItemList<Record> {
  using Base::Reload;
  bool on = false;
  Tweening state = Tweening::Show;
  std::vector<int> ids;
  std::vector<std::string> words;
  std::vector<Award> awards, prizes;
  Ref<Record> record;
  Ref<Later> later;
  std::string date_s;
  Event<int> changed;
  Award one;
  double ratio = 0;
  int64_t big = 0;
  // This declaration would hide both Reload functions of Base, which is why Mail has a using line
  // for them.
  void Reload(const std::string& to) { name = to; }
  int twice(int a) const { return 2 * a; }
  int sum(int a, int b) override { return 10 * (a + b); }
  void take(const Ref<Record>& from) { id = from ? from->a : -2; }
  void wait(Callback<int> then) { id = then ? 1 : 2; }
};
// A reader of its own for prizes: each piece of the text becomes an award with the piece as its
// id, so "7" gives kind 1, id 7, count 1.
bool readPrizes(std::vector<Award>& to, const Json& from) {
  for (const std::string& piece : split(from.text())) to.push_back({1, as<int>(piece), 1});
  return true;
}
DESCRIBE("game.Record", Record, void, a);
DESCRIBE("game.Letterbox", Mail, ItemList<Record>, on, state, ids, words, awards, record, later, (date_s, "starttime"),
         (prizes, readPrizes), changed, one, ratio, big, (Reload, overload<void()>), (Reload, overload<void(const std::string&)>), twice,
         take, wait);
}  // namespace game
DESCRIBE("Award", Award, void, kind, id, count);
DESCRIBE("Base", Base, void, id, name, sum, (Reload, overload<void(int)>));
DESCRIBE_ENUM("Tweening", Tweening, Show, Hide, ToggleIn);

// Pushes ItemList to a later address inside Second. A fill that didn't adjust the pointer would
// write into these bytes.
struct Pad {
  virtual ~Pad() = default;
  int pad[5] = {};
};
struct Second : Pad, ItemList<Later> {
  int own = 3;
};
DESCRIBE("Second", Second, ItemList<Later>, own);
struct Later : Object {};

TEST_CASE("a field is read by its own type, and keeps its value if that fails") {
  struct Case {
    const char* field;
    const char* from;
    // The field as it is written back; a final ! means that an error was reported too.
    const char* to;
  };
  // Text is read as a number if it is one. 12.5 and 3000000000 don't fit an int, so id stays 0,
  // while big takes 3000000000. In a list a bad piece becomes 0 in its place: "3,x,5" gives
  // [3,0,5] with an error.
  const Case cases[] = {
      {"id", "\"12\"", "12"},
      {"id", "12.0", "12"},
      {"id", "12.5", "0!"},
      {"id", "\"\"", "0!"},
      {"id", "null", "0!"},
      {"id", "3000000000", "0!"},
      {"id", "true", "0!"},
      {"big", "\"3000000000\"", "3000000000"},
      {"ratio", "\"2.5\"", "2.5"},
      {"ratio", "3", "3.0"},
      {"ratio", "\" +3e1 \"", "30.0"},
      {"ratio", "\"inf\"", "0.0!"},
      {"ratio", "\"0x1F\"", "0.0!"},
      {"name", "5", "\"5\""},
      {"name", "[1]", "\"\"!"},
      {"name", "false", "\"false\""},
      {"on", "2", "true"},
      {"on", "\"TRUE\"", "true"},
      {"on", "\"0\"", "false"},
      {"on", "\"yes\"", "false!"},
      {"state", "2", "2"},
      {"state", "\"Hide\"", "1"},
      {"state", "\"Gone\"", "0!"},
      {"ids", "\"3,,4,\"", "[3,4]"},
      {"ids", "[1,\"2\"]", "[1,2]"},
      {"ids", "7", "[7]"},
      {"ids", "\"3,x,5\"", "[3,0,5]!"},
      {"words", "\"a,b\"", "[\"a\",\"b\"]"},
      {"awards", "[{\"id\":\"2\"}]", "[{\"kind\":0,\"id\":2,\"count\":0}]"},
      {"awards", "{\"kind\":5}", "[{\"kind\":5,\"id\":0,\"count\":0}]"},
      {"one", "{\"id\":4}", "{\"kind\":0,\"id\":4,\"count\":0}"},
      {"record", "{\"a\":9}", "{\"a\":9}"},
      {"later", "{}", "null!"},
      {"starttime", "\"d\"", "\"d\""},
      {"prizes", "\"7\"", "[{\"kind\":1,\"id\":7,\"count\":1}]"},
      {"cellHeight", "\"7.5\"", "7.5"},
      {"dataList", "[{\"a\":3}]", "[{\"a\":3}]"},
      {"unknown", "1", "null"},
  };
  for (const Case& each : cases) {
    INFO(each.field << " from " << each.from);
    // A new object for each case, so a field that can't be read shows its first value.
    auto mail = make<game::Mail>();
    Json json;
    json.set(each.field, Json::parse(each.from));
    fill(*mail, json);
    CHECK(writeAll(*Described<game::Mail>::type, mail.get())[each.field].dump() + (takeErrors().empty() ? "" : "!") == each.to);
  }
  Second second;  // this class's first base has no DESCRIBE, but the second has
  fill(second, Json::parse(R"({"own":5,"cellHeight":7,"id":4})"));
  CHECK(second.own + second.cellHeight + float(second.id) == 16);
  CHECK(second.pad[0] == 0);
}

TEST_CASE("operations are called by name, inherited, overridden and overloaded ones too") {
  auto mail = make<game::Mail>();
  auto record = make<game::Record>();
  const Any numbers[] = {2, "3"}, text[] = {"word"}, object[] = {record};
  // sum is described for Base, but the override in Mail runs: 10 * (2 + 3) = 50, with the text "3"
  // read as an int.
  CHECK(call(*mail, "sum", numbers) == 50);
  CHECK(call(*mail, "twice", std::span(numbers, 1)) == 4);
  call(*mail, "Reload", text);
  CHECK(mail->name == "word");
  call(*mail, "Reload");
  CHECK(mail->id == -1);
  call(*mail, "take", object);
  CHECK(mail->id == 1);
  // The missing argument arrives as an empty Callback, so wait takes its second branch.
  call(*mail, "wait");
  CHECK(mail->id == 2);
  call(*mail, "toTop");
  CHECK(mail->cellHeight == 0);
  CHECK_THROWS(call(*mail, "nothing"));
}

TEST_CASE("a temporary document lasts as long as a loop over it") {
  std::string all;
  // Before C++23, the parsed document is a temporary that is gone before the first round. What
  // members() and items() return therefore has to keep it alive.
  for (const auto& [key, value] : Json::parse(R"({"a":{"b":[1,2]},"c":{}})")["a"].members()) all += key + value.dump();
  for (const Json& item : Json::parse("[[3,4]]")[0].items()) all += item.text();
  CHECK(all == "b[1,2]34");
}
