/*
 * Shows a mount and greys it unless the player owns it; a click is passed on for owned mounts
 * only.
 */
#include "spare/stage/RideActiveCell.h"

DESCRIBE("RideActiveCell", RideActiveCell, UIDataController<Base_animal>, rideModel, right, active, OnClick);

void RideActiveCell::UpdateUI() {
  UpdateData();
  if (rideModel->Data() != Data()) rideModel->Data(Data());
}

void RideActiveCell::UpdateData() {
  IsNotActive = true;
  // One owned animal with this id is enough to turn it false for good.
  for (const Ref<User_animal> own : playerAnimals()) IsNotActive &= own->rid != Data()->id;
  show(right, false);
  show(active, IsNotActive);
  rideModel->setGrey(IsNotActive);
}

void RideActiveCell::OnClick() {
  if (Data() && !IsNotActive) OnClickRide(Data());
}
