/*
 * Places a stage's treasure boxes and adds up what the opened ones yield. ResolveBox fills the
 * static boxDatas from the server's reply, RequestList names the bundles these boxes need, and
 * SpawnBox places them and empties IsOpen. IsOpen refers to boxDatas by index, so the list has to
 * stay the same from SpawnBox until Aawards has read it.
 */
#include "battle/level/BoxDropManager.h"

#include "battle/level/obstacles.h"
#include "battle/loading/loading.h"
#include "battle/objects/dice.h"
#include "data/columns.h"
#include "data/fights/drops.h"

DESCRIBE("M.Battle.BoxDropManager", BoxDropManager, void);
DESCRIBE("M.Battle.BoxAddPostion", BoxAddPostion, void);

void BoxDropManager::ResolveBox(const Json& box) {
  const std::vector<std::string> types = split(as<std::string>(box["box_type"]), '|'),
                                 awards = split(as<std::string>(box["box_award"]), '|');
  boxDatas.clear();
  // Types and awards belong together by position, and a surplus on either side is dropped: two
  // types with three awards give two boxes.
  for (size_t i = 0; i < std::min(types.size(), awards.size()); ++i) boxDatas.push_back({as<int>(Json(types[i])), split(awards[i])});
}

// Returns "bundle|asset", or an empty text for an unknown type of box.
static std::string prefabOf(const BoxData& box) {
  const Ref<Base_copy_box> row = Base_copy_box::table.first([&](const Base_copy_box& row) { return row.type == box.type; });
  return row ? row->prefab : "";
}
static std::string bundleOf(const BoxData& box) { return lower(pieceOf(prefabOf(box), 0, '|')); }

void BoxDropManager::RequestList(std::vector<std::string>& requestList) {
  for (const BoxData& box : boxDatas)
    if (const std::string bundle = bundleOf(box); !bundle.empty() && !std::ranges::count(requestList, bundle))
      requestList.push_back(bundle);
}

void BoxDropManager::SpawnBox() {
  const Ref<SceneObject> stage = object().parent();
  std::vector<Ref<BoxAddPostion>> boxLocation = (stage ? *stage : object()).allBelow<BoxAddPostion>(false);
  IsOpen.clear();
  // Stops when the places run out, so further boxes don't appear.
  for (size_t i = 0; i < boxDatas.size() && !boxLocation.empty(); ++i) {
    const Ref<SceneObject> original = BattleUtility::GetTemplate(bundleOf(boxDatas[i]), pieceOf(prefabOf(boxDatas[i]), 1, '|'));
    if (!original) continue;
    const auto spot = boxLocation.begin() + Dice::below(int(boxLocation.size()));
    const Ref<SceneObject> box = instantiate(original, stage);
    box->setPosition((*spot)->object().position());
    // A used place is removed, so no two boxes share one. This comes after its position was read,
    // as erasing invalidates the iterator.
    boxLocation.erase(spot);

    std::vector<std::string> codes;
    for (const std::string& award : boxDatas[i].name) codes.push_back(kindOfEntry(award));
    // The box gets its index in boxDatas, not its number among the spawned ones, which would
    // differ after a box without a template was skipped.
    box->getBelow<BaseObstacles>()->DynamicGenerationDrop(codes, int(i));
  }
}

std::vector<std::string> BoxDropManager::Aawards(std::vector<std::string> awards) {
  // With no box opened, the awards go back as they came, without being merged.
  if (!IsValid() || I()->IsOpen.empty()) return awards;
  for (const int opened : I()->IsOpen)
    if (size_t(opened) < boxDatas.size()) std::ranges::copy(boxDatas[size_t(opened)].name, std::back_inserter(awards));
  std::vector<std::string> sums;
  for (const std::string& award : awards) {
    const auto known = std::ranges::find(sums, kindOfEntry(award), kindOfEntry);
    if (known == sums.end()) sums.push_back(award);
    else *known = kindOfEntry(award) + ":" + text(countOfEntry(*known) + countOfEntry(award));
  }
  return sums;
}
