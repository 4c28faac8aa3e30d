// The lesson that leads to the line-up by way of the campaign's map.
#include "features/guides/lessons.h"
#include "features/guides/targets.h"
#include "features/stages/map/CopyPassPointCell.h"
#include "services/Language.h"

namespace guides {
using namespace lesson;

// Null if the map isn't open or has no such stage. Points without data are skipped before chapter
// and pass are read.
static Ref<story::CopyPassPointCell> stagePoint(int chapter, int pass) {
  const Ref<SceneObject> map = targetAt("CopySelectV3/mapPassCont");
  if (!map) return nullptr;
  for (const Ref<story::CopyPassPointCell>& point : map->allBelow<story::CopyPassPointCell>(false))
    if (point->Data() && point->Data()->chapter == chapter && point->Data()->pass == pass) return point;
  return nullptr;
}

Ref<SceneObject> findPassFunc(int chapter, int pass) {
  const Ref<story::CopyPassPointCell> point = stagePoint(chapter, pass);
  return point ? &point->object() : nullptr;
}

Teach_Step Teach_Step_ToFormationOnMap(int chapter, bool tellsOfCounters) {
  // Searches at each call, because the map isn't open yet when the lesson is built.
  const auto firstStage = [chapter] { return findPassFunc(chapter, 1); };
  Steps start{press("冒险按钮", "barDown/btnDown/Contfight/contAnim/Copy_Click").round(), press("选关", firstStage).after("2"),
              press("布阵按钮", "InfoPanel/img_floors1/btnFormation").after("3"),
              placeCard("cont/herocont/tableView/content", "Guide/dragHero").after("OpenFormation"),
              press("完成布阵", "rightCont/obj_save/btnSave").after("FormationPetCell").after("FormationSave").last()};
  // Drops the adventure button, so the second list has 4 of the 5 steps and starts with choosing
  // the stage.
  if (!tellsOfCounters) return {start, joined({}, start, 1)};
  SLGTutorialStep counters = wait("克制说明");
  counters.message = say("Guide/callings");
  counters.mask = true;
  // Goes between choosing the stage and the line-up button. It has to happen before the lists are
  // joined, so that both contain it: 6 steps in start and 8 in the continuation.
  start.insert(start.begin() + 2, counters);
  const SLGTutorialStep fromDraw = press("返回按钮1", "CardGetSystem_Hero/obj_button/btnReturn").after("ChouCardShowReturn").unmasked();
  return {start, joined({fromDraw, goBack()}, start)};
}

}  // namespace guides
