/*
 * Fills a popup from one subject and, once the leader's model has loaded, puts that subject on it.
 * UpdateUI writes the texts, stats and skill and then starts the load; tryOn runs when the model
 * reports that it is complete. The two share the subject through the cell, which UpdateUI fills
 * first and tryOn reads later.
 */
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "stage/persons/HeroModel.h"
#include "ui/panels/TipPetHeroSkillCell.h"
#include "ui/panels/TipProperty.h"
#include "ui/popups/pieces.h"

namespace popups {
namespace {

// Shows a mount or a piece of clothing on the leader's figure.
class TipDrawInfoController : public UIViewController<Any> {
 public:
  Ref<HeroModel> modelHero;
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
  // The load type and the callback are set before Data() hands over the role, so that they are in
  // place however soon the load ends.
  modelHero->loadType = ride ? HeroLoadType::skeleton : HeroLoadType::normal;
  modelHero->onLoadModelComplete = {this, &TipDrawInfoController::tryOn};
  modelHero->Data(port<UserPort>()->Role());
}

void TipDrawInfoController::tryOn() {
  // Cleared first, so that a later load of the same model doesn't run this again.
  modelHero->onLoadModelComplete = {};
  const Any& row = cell->Data()->originData;
  if (const Ref<Base_ride> ride = row.as<Base_ride>()) modelHero->SetRideByBaseRide(ride);
  if (const Ref<Base_dress> dress = row.as<Base_dress>()) modelHero->SetDress(dress);
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipDrawInfoController", TipDrawInfoController, ViewController, modelHero, cell, txt_title, txt_info, tipProperty,
         objSkillPanel);

}  // namespace popups
