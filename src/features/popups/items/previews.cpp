// A mount or a dress on the player's own figure, and an artifact before and after its upgrade.
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "features/artifacts/Port_Artifact.h"
#include "stage/persons/HeroModel.h"
#include "ui/effects/followers.h"
#include "ui/panels/TipProperty.h"
#include "ui/panels/skillTips.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace popups {
namespace {

// It is given a Base_ride or a Base_dress.
class TipDrawInfoController : public UIViewController<Any> {
 public:
  Ref<HeroModel> modelHero;
  Ref<RectOverlay> rectOverly;  // a light around a mount
  Ref<CommonCell> cell;
  Ref<Text> txt_title, txt_info;
  Ref<TipProperty> tipProperty;
  Ref<TipPetHeroSkillCell> objSkillPanel;
  void UpdateUI() override;

 private:
  void tryOn();
};

void TipDrawInfoController::UpdateUI() {
  const Ref<CommonCellData> shown = showSubject(cell, Data());
  const Ref<Base_ride> ride = shown->originData.as<Base_ride>();
  const Ref<Base_dress> dress = shown->originData.as<Base_dress>();
  showName(txt_title, shown->name, shown->quality);
  setText(txt_info, shown->info);
  showStats(tipProperty, ride ? Property(ride->property) : dress ? Property(dress->property) : Property());
  const int skill = ride ? as<int>(Json(ride->skillid)) : 0;
  show(objSkillPanel, skill != 0);
  if (skill) objSkillPanel->Data(make<User_skill>(1, loadedPlayer()->roleId, skill, 5));
  rectOverly->target = &modelHero->object();
  rectOverly->object().box->wish.behind = true;
  show(rectOverly, bool(ride));
  modelHero->loadType = ride ? HeroLoadType::skeleton : HeroLoadType::normal;
  modelHero->onLoadModelComplete = {this, &TipDrawInfoController::tryOn};
  modelHero->Data(port<UserPort>()->Role());
}

void TipDrawInfoController::tryOn() {
  modelHero->onLoadModelComplete = {};
  const Any& row = cell->Data()->originData;
  if (const Ref<Base_ride> ride = row.as<Base_ride>()) modelHero->SetRideByBaseRide(ride);
  if (const Ref<Base_dress> dress = row.as<Base_dress>()) modelHero->SetDress(dress);
}

class SuperEquipUpgradeSucceed : public UIViewController<User_artifact> {
 public:
  std::vector<Ref<Image>> img_data;  // before, after
  Ref<TipProperty> propRole, propHero;
  void UpdateUI() override;
};

// All that its stars and grades have given so far, with the grade that it has just reached.
void SuperEquipUpgradeSucceed::UpdateUI() {
  const User_artifact& artifact = *Data();
  for (const int after : {0, 1})
    setPicture(img_data[size_t(after)], format("icon/artifact/{0}_{1}", artifact.aid, artifact.lv - 1 + after));
  const StatPair given = Port_Artifact::GetDiskProperty(artifact) + Port_Artifact::GetUpgradeProperty(artifact);
  showStats(propRole, given.role);
  showStats(propHero, given.heroes);
  playKeySound("MissionOK");
  popIn(img_data[1], .2);
}

}  // namespace

DESCRIBE("SuperEquipUpgradeSucceed", SuperEquipUpgradeSucceed, ViewController, img_data, propRole, propHero);
DESCRIBE("zelq.ui.tip.TipDrawInfoController", TipDrawInfoController, ViewController, rectOverly, modelHero, cell, txt_title, txt_info,
         tipProperty, objSkillPanel);

}  // namespace popups
