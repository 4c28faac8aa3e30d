/*
 * Puts the running fight's props on the lane: PlaceAll filters the table by the current fight and
 * instantiates the template of each matching row. A missing template throws, so the rows after it
 * aren't placed.
 */
#include "battle/level/props.h"

#include <stdexcept>

#include "battle/loading/loading.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "engine/scene/loop.h"

DESCRIBE("base_copy_prop", StageProp, void, id, stage, fight, prop, x, z);

List<StageProp> StageProp::OfRunningFight() {
  const Ref<FightStartCommon> story = GameInfo::kind().as<FightStartCommon>();
  const std::string_view kind = GameInfo::descriptor().policy().descriptor;
  return table.where([&](const StageProp& row) {
    // A row without a fight goes by its stage, and only in a story fight that isn't an act; in
    // other fights story is null and the row is passed over.
    return row.fight.empty() ? story && !story->isAct && row.stage == story->id : kind == "FightStart" + row.fight;
  });
}

void StageProp::PlaceAll() {
  for (const Ref<StageProp> row : OfRunningFight()) Place(row->prop, row->x, row->z);
}

Ref<SceneObject> StageProp::Place(const std::string& prop, float x, float z) {
  const Ref<SceneObject> original = BattleUtility::GetTemplate(bundle, prop);
  if (!original) throw std::runtime_error("there is no prop " + prop);
  const Ref<SceneObject> painting = loop.find("root/rootBg");  // the full path, because effects have a "root", too
  // The prop becomes a sibling of the background; without a background it gets no parent.
  const Ref<SceneObject> made = instantiate(original, painting ? painting->parent() : nullptr);
  made->name = prop;
  made->setPosition({x, 0, z});
  return made;
}
