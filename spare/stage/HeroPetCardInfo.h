// A hero's row as a card: his picture, and his quality as a crown and as the frame's colour.
#pragma once
#include "data/heroes/Base_pet.h"
#include "ui/views/UIViewController.h"

class HeroPetCardInfo : public UIDataController<Base_pet> {
 public:
  Ref<Image> img_petCard, img_quality, img_career, img_cardQua;
  void UpdateUI() override;
};
