// An artifact before and after its upgrade.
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

class SuperEquipUpgradeSucceed : public UIViewController<User_artifact> {
 public:
  std::vector<Ref<Image>> img_data;  // before, after
  Ref<TipProperty> propRole, propHero;
  void UpdateUI() override;
};

// Shows the total bonus of all stars and grades, including the new grade.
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

}  // namespace popups
