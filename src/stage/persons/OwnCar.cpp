// Gives a wagon in a plot the look of the player's own wagon.
#include "data/towers/Port_TowerBuild.h"
#include "engine/io/hash.h"
#include "engine/world/skeleton.h"
#include "stage/persons/loading.h"

namespace {

// Fetches skeleton data on creation and puts it on when it arrives; the object must carry a
// Skeleton. Without a building or a skin address, the present look stays.
class OwnCar : public Component {
 public:
  void onCreate() override {
    const Ref<User_tower_building> car = port<Port_TowerBuild>()->user_Tower_Building;
    if (!car || car->SkinModeUrl().empty()) return;
    models::fetch({"clips", car->SkinModeUrl(), group}, *Described<SkeletonData>::type, {this, &OwnCar::wear});
  }
  void onDestroy() override { models::release(group); }

 private:
  void wear(const Ref<Object>& hull) {
    if (!hull) return;
    const Ref<Skeleton> looks = object().get<Skeleton>();
    looks->data = cast<SkeletonData>(hull);
    // Follows the change of data, so the slots are set from the new skeleton.
    looks->SetSlotsToSetupPose();
  }
  // A guid for each wagon, so onDestroy releases only its own group.
  std::string group = guid();
};

}  // namespace

DESCRIBE("OwnCar", OwnCar, void);
