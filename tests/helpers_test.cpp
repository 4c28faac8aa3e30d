/*
 * Checks small helpers one by one: counted references to resources, conditions that follow data,
 * timed calls, layout, links and two message formats. The tests of pools, conditions, timed calls
 * and layout clear the shared loop first, so objects from an earlier test can't interfere. Time
 * passes only through loop.step, which makes the moment of each effect predictable. Dial serves as
 * a source of data and Lamp records the calls that reach it.
 */
#include <doctest/doctest.h>

#include <stdexcept>

#include "engine/io/device.h"
#include "engine/scene/pool.h"
#include "engine/scene/template.h"
#include "framework/ObjectRefManager.h"
#include "framework/components.h"
#include "spare/framework/BehaviourExtends.h"
#include "spare/framework/OpenChecking.h"
#include "spare/net/ByteArray.h"
#include "spare/net/CodeMapper.h"
#include "spare/ui/layouts.h"

namespace {

// Answers with its value whatever name is asked for, so a condition can be bound to it without
// further set-up.
struct Dial : BehaviourDataBind {
  int value = 0;
  std::optional<int> GetBindIntValue(std::string_view) override { return value; }
};
struct Lamp : Component {
  // Calls are appended, so their order and number can both be checked.
  std::string seen;
  void Show(std::string what) { seen += what; }
};
// Registers Show by name, as the template below refers to the component and its method only by
// text.
DESCRIBE("test.CheckedLamp", Lamp, void, Show);

}  // namespace

TEST_CASE("a resource loses its pool with its last user") {
  loop.clear();
  const Ref<SceneObject> original = create("Arrow", nullptr, false);
  const Ref<SpawnPool> pool = SpawnPool::named("Arrows");
  pool->serve(original);
  const auto refs = ObjectRefManager::I();
  // Three references are added, two of them for resource 1. The object is still listed once there,
  // and isNetGame stays true although the later calls pass false.
  refs->AddObjRef(original, 1, true);
  refs->AddObjRef(original, 1, false);
  refs->AddObjRef(original, 2, false);
  CHECK((refs->GetResObject(1).size() == 1 && refs->GetRObjectRefInfo(original)->isNetGame));
  // Resource 2 still uses the object, so the answer contains NotAll and the pool remains. The
  // second unloading removes the last user, and with it the pool's entry and the record.
  CHECK(refs->UnLoadRef(1, true) == (refs->Normal | refs->NotAll));
  CHECK(pool->find(original));
  CHECK(refs->UnLoadRef(2, true) == (refs->Normal | refs->PoolManager));
  CHECK((!pool->find(original) && !refs->GetRObjectRefInfo(original)));
}

TEST_CASE("a template's condition follows its source, even one that appears later") {
  loop.clear();
  const Ref<SceneObject> sign = build(Json::parse(R"({"components": {"test.CheckedLamp": {}, "OpenChecking": {"conditions": [{
    "conditions": [{"source": "None", "sourceType": "dial", "value": 10, "comparatort": 6}],
    "trueEvent": {"call": "Show", "with": "+"}, "falseEvent": {"call": "Show", "with": "-"}}]}}})"));
  // The source doesn't exist yet, which counts as false and gives the first "-".
  loop.step(.1);
  const Ref<Dial> dial = create("Dial")->add<Dial>();
  dial->value = 10;
  // Ties the dial to this one condition by its hash code. The value 10 fulfils it and gives "+";
  // the second step adds nothing, as nothing has changed.
  dial->AddDataBind(sign->get<OpenChecking>()->conditions[0].conditions[0].hashCode());
  loop.step(.1);
  loop.step(.1);
  dial->value = 9;
  // The value is a plain field, so the change to 9 has to be announced by force.
  dial->reactiveData.force();
  sign->setActive(false);
  sign->setActive(true);
  // The last "-" comes from switching the object off and on, which reports the state again even
  // without a change.
  CHECK(sign->get<Lamp>()->seen == "-+--");
  loop.clear();
}

TEST_CASE("a loop waits before each call and ends when it is done") {
  loop.clear();
  int calls = 0;
  create("Lamp")->add<Lamp>()->run(BehaviourExtends::Loop(.5, [&calls] { return ++calls == 2; }));
  loop.step(.2);
  CHECK(calls == 0);
  // Altogether 2.6 seconds pass, enough for five calls, but the second call returns true and ends
  // the loop.
  for (int i = 0; i < 12; ++i) loop.step(.2);
  CHECK(calls == 2);
}

TEST_CASE("a bar shrinks towards its own edge, and a line keeps its gaps") {
  loop.clear();
  const Ref<Box> bar = create("Bar")->add<Box>();
  bar->wish = {.w = 200, .h = 10, .hung = true, .hang = hangAt(.5f, .5f)};
  bar->object().add<UISliderController>()->fillAmount(.25f);
  // The new width isn't set at once, but during the next step of the loop.
  CHECK(bar->wish.w == 200);
  loop.step(.1);
  // A quarter of 200 is 50. The left edge of the centred bar lies at -100 and stays there, because
  // the pivot moves to 0.
  CHECK((bar->wish.w == 50 && bar->wish.hang.left == -100 && bar->wish.hang.pivot.x == 0));

  const Ref<GridLayerRect> line = create("Line")->add<GridLayerRect>();
  line->m_StartAxis = 1;
  line->m_EmptyNum = 10;
  Ref<Box> last;
  for (const float high : {40.f, 60.f, 20.f}) (last = put<Box>(*line, "row"))->wish = {.w = 30, .h = high, .hang = {}};
  line->place({0, 0, 30, 150});
  // The last row starts at 40 + 10 + 60 + 10 = 120. The size counts a gap after the last row as
  // well: 120 + 20 + 10 = 150.
  CHECK((line->size(30).y == 150 && last->at.y == 120));
}

TEST_CASE("only web addresses are opened") {
  struct Browser : Device {
    std::string opened;
    bool open(const std::string& address) override {
      // Addresses are appended, so the file address would show up in the result if it were opened.
      opened += address;
      return true;
    }
  } browser;
  setDevice(&browser);
  const Ref<OpenURL> link = create("Link")->add<OpenURL>();
  for (const char* address : {"", "file:///etc/passwd", "https://example.org/terms"}) {
    link->url = address;
    link->Open();
  }
  // The browser lives only in this test, so the device must be unset before it goes out of scope.
  setDevice(nullptr);
  CHECK(browser.opened == "https://example.org/terms");
}

TEST_CASE("a message is abbreviated with the protocol's codes, and restored") {
  CHECK(CodeMapper::mapStringCode().size() == 510);
  // A key is replaced together with its quotes and colon, so "id" as a value remains. One code can
  // stand for a longer run, as in the fourth case, and a lone ^ survives both directions.
  const std::pair<const char*, const char*> cases[] = {{R"({"name":"id","point":1})", R"({^z^"id",^A^1})"},
                                                       {R"("fight":"Main.login")", "^a1^^A5^"},
                                                       {R"("tsig":1"id":)", "^U0^1^0^"},
                                                       {R"({"gType":"sys","iid":"gold","num":5})", "{^V0^5}"},
                                                       {"a^b", "a^b"}};
  for (const auto& [whole, abbreviated] : cases) {
    CHECK(CodeMapper::EnMacthStringMap(whole) == abbreviated);
    CHECK(CodeMapper::MacthStringMap(abbreviated) == whole);
  }
}

TEST_CASE("an old binary message is read, and an incomplete one is refused") {
  using namespace std::string_literals;
  // The s suffix keeps the zero bytes, at which a plain literal would end. Numbers have their low
  // byte first: 02 01 00 00 is 258. The length 82 01 holds seven bits per byte: 2 + 128 = 130.
  const std::string bytes =
      "\x08\xFE\xFF\x01\x02\x01\0\0"s + "\1s\0\0\0"s + "\0\0\0\0\0\0\2\0\0\0"s + "\2hi\x82\x01" + std::string(130, '!') + "\3sig\0"s;
  // The first 60 bytes end inside the text of 130 characters, so its announced length exceeds what
  // is left.
  ByteArray whole(bytes), cut(bytes.substr(0, 60));
  const Scrambling plain{"", "", false};
  const Json message = FromByteArray(whole, plain);
  // The content has 132 characters, the two of "hi" and the 130 that follow.
  CHECK((message["mark"] == -2 && message["id"] == 258 && message["content"].text().size() == 132 && message["sig"] == "sig"));
  CHECK_THROWS_AS(FromByteArray(cut, plain), std::out_of_range);
}
