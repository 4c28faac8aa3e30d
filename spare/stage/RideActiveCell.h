// A list's cell that shows a mount, grey under a mark while it isn't the player's.
#pragma once
#include "stage/persons/RideModel.h"

class RideActiveCell : public UIDataController<Base_animal> {
 public:
  Ref<RideModel> rideModel;
  Ref<SceneObject> right, active;  // chosen; not the player's
  Callback<const Ref<Base_animal>&> OnClickRide;
  bool IsNotActive = false;

  void UpdateUI() override;
  void UpdateData();
  void UpdateUINull() override { rideModel->Data(nullptr); }
  void OnClick();
};
