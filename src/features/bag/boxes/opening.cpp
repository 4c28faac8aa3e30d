/*
 * Opens boxes, shows what they held, and works out the choices of a choose-one box. OpenBoxAwards
 * examines the first thing in a reply and sends a box of cards to OpenBoxAward and another box to
 * OpenBoxAward2, unless the caller overrides this. openEach chains several boxes through closeCB,
 * so every path that shows nothing must still call it. The answers at the end connect openEach and
 * choicesOf to the questions openBoxes and choicesOfBox.
 */
#include "features/bag/boxes/opening.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "engine/core/sorting.h"
#include "net/refusal.h"
#include "ui/cells/CommonCellData.h"
#include "ui/popups/awards.h"
#include "ui/popups/neighbours.h"
#include "ui/tips/TipPort.h"

namespace bag {

static bool holdsCards(const Base_item& box) { return box.propertyData()["open"] == "pump"; }

static Ref<Base_item> boxIn(const std::string& entry) {
  const Ref<Base_item> item = make<CommonCellData>(Any(entry))->originData.as<Base_item>();
  return item && item->type == Base_item::Type_Box ? item : nullptr;
}

// With nothing to show, no window will close later, so closeCB is called at once. Otherwise a
// chain of boxes would stop here.
static void showOrGoOn(const std::string& award, const Callback<>& closeCB) {
  award.empty() ? closeCB() : tip()->ViewAwardList(award, {}, closeCB);
}

// The player may have paid for the box and has no page to open it again, so the request is repeated until it is answered.
void openCards(int iid, int num, Callback<const Ref<TipAwardShopVo>&, const Json&> then) {
  // This local isn't passed on: it works by existing during the call, so it has to be declared
  // before api.
  const Asking paidFor{.insists = true};
  api(tip().get(), "Item.openBox", {{"id", iid}, {"num", num}}, [iid, then](const Json& reply) {
    const auto draw = make<TipAwardShopVo>();
    draw->listVo = drawnCards(reply["awards"].text());
    draw->totalNum = as<int>(reply["totalNum"]);
    draw->curNum = as<int>(reply["curNum"]);
    draw->boxId = iid;
    // The box must be a known item, since its row is used unchecked. A negative quality becomes 0.
    draw->boxType = std::max(0, ItemPort::Find(iid)->quality);
    then(draw, reply);
  });
}

void OpenBoxAward(int iid, int num, Callback<> closeCB) {
  openCards(iid, num, {tip().get(), [closeCB](const Ref<TipAwardShopVo>& draw, const Json& reply) {
                         // Without cards, both award texts are shown as one list. Splitting and
                         // joining drops empty pieces, so two empty texts, glued together as ",",
                         // count as empty in showOrGoOn.
                         if (draw->listVo.empty())
                           return showOrGoOn(join(split(reply["awards"].text() + "," + reply["addWards"].text())), closeCB);
                         draw->isShowCloseBtn = true;
                         draw->closeCB = closeCB;
                         tip()->ViewAwardListShop(draw);
                       }});
}

void OpenBoxAward2(int iid, int num, Callback<> closeCB) {
  // Covers the request made inside OpenBoxSelectAward. Other callers of that function don't get
  // this insistence by themselves.
  const Asking paidFor{.insists = true};
  OpenBoxSelectAward({{"iid", iid}, {"num", num}},
                     {tip().get(), [closeCB](const Json& reply) { showOrGoOn(reply["addWards"].text(), closeCB); }});
}

void OpenBoxSelectAward(const Json& parameters, Reply then) { api("Item.oneClick", parameters, std::move(then)); }

bool OpenBoxAwards(const Json& reply, int num, const BoxOpening& how) {
  const std::vector<std::string> gained = split(reply["addWards"].text());
  const Ref<Base_item> box = gained.empty() ? nullptr : boxIn(gained[0]);
  if (!box) return false;
  // An override receives only the id and the number, not closeCB, so whoever sets one has to see
  // to what follows.
  if (holdsCards(*box)) how.overrideOpenBoxAward ? how.overrideOpenBoxAward(box->id, num) : OpenBoxAward(box->id, num, how.closeCB);
  else if (!how.useOpenBoxAward2) how.closeCB();
  else how.overrideOpenBoxAward2 ? how.overrideOpenBoxAward2(box->id, num) : OpenBoxAward2(box->id, num, how.closeCB);
  // Runs for every box, even one left unopened because useOpenBoxAward2 is false.
  how.buyCallBack(reply);
  return true;
}

// Opens boxes one after the other, then calls `then`.
static void openEach(const std::string& boxes, Callback<> then) {
  const size_t comma = boxes.find(',');
  // For "i_1:2,i_2:1" the rest is "i_2:1", kept in a callback that runs when the first box is
  // done. The last box gets `then` itself.
  const Callback<> next =
      comma == std::string::npos ? then : Callback<>(tip().get(), [rest = boxes.substr(comma + 1), then] { openEach(rest, then); });
  const std::string first = boxes.substr(0, comma);
  // An entry without a count opens one box. An entry that isn't a box is skipped by going straight
  // on to the next.
  if (!OpenBoxAwards({{"addWards", first}}, std::max(1, as<int>(Json(Award2Dict(first).num))), {.closeCB = next})) next();
}

// --- choose-one boxes

static Ref<OptionalBoxSelectCellVO> choice(std::string entry, int id, int index) {
  const auto made = make<OptionalBoxSelectCellVO>();
  made->userData = std::move(entry);
  made->id = id;
  made->index = index;
  return made;
}

static List<Base_pet> heroesFitting(const Json& condition) {
  if (condition.has("type") && condition["type"] != "p") return {};
  List<Base_pet> all;
  // Any id except "own" admits all heroes. "own" or no id admits only those the player has called.
  if (condition.has("id") && condition["id"] != "own") all = PetPort::ListBase();
  else
    for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPetCalled(false)) all.all.push_back(hero->BasePet());
  List<Base_pet> fitting;
  for (const Ref<Base_pet> row : all)
    if (as<int>(condition["quality"], row->quality) == row->quality && as<int>(condition["card_type"], row->card_type) == row->card_type)
      fitting.all.push_back(row);
  return fitting;
}

// Returns whether the player can use the thing. An additional attempt is of no use while its mode is locked.
static bool isOfUse(const std::string& entry) {
  const Ref<Base_item> item = make<CommonCellData>(Any(entry))->originData.as<Base_item>();
  const std::string mode = item ? item->propertyData()["mode"].text() : "";
  return mode.empty() || OpenFunc::IsOpen(mode, {}, false);
}

std::vector<Ref<OptionalBoxSelectCellVO>> choicesOf(const Base_item& box) {
  const Json& condition = box.propertyData()["condition"];
  std::vector<Ref<OptionalBoxSelectCellVO>> all;
  int place = 0;
  for (const std::string& entry : split(box.propertyData()["award"].text())) {
    // Places are counted before unusable entries are dropped, so the others keep their numbers: of
    // three entries with the second locked, 0 and 2 remain. With a condition, the id serves as the
    // index.
    const int id = as<int>(Json(Award2Dict(entry).id)), index = condition.isNull() ? place++ : id;
    if (isOfUse(entry)) all.push_back(choice(entry, id, index));
  }
  if (condition.isNull()) return all;
  for (const Ref<Base_pet> hero : heroesFitting(condition))
    if (std::ranges::none_of(all, [&](const auto& known) { return known->id == hero->id; }))
      all.push_back(choice("pf_" + text(hero->id) + ":" + text(as<int>(condition["num"], 1)), hero->id, hero->id));
  const auto rank = [](const Ref<OptionalBoxSelectCellVO>& one) {
    // The quality is negated to put the highest first, with the lower id first among equals: (-5,
    // 9) comes before (-4, 2).
    return std::pair(-make<CommonCellData>(Any(one->userData))->quality, one->id);
  };
  sortBy(all, [&](const auto& a, const auto& b) { return rank(a) < rank(b); });
  return all;
}

static const Answer knowsBoxes[]{
    {openBoxes, openEach},
    {choicesOfBox,
     [](const Ref<Base_item>& box) {
       std::vector<std::string> entries;
       for (const auto& one : choicesOf(*box)) entries.push_back(one->userData);
       return join(entries);
     }},
};

}  // namespace bag
