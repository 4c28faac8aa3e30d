// The card of a holy tower, in the hall, the formation and the picker.
#pragma once
#include "data/towers/User_wartower.h"
#include "engine/interface/blocks.h"
#include "features/heroes/pieces.h"
#include "ui/views/UIViewController.h"

class TowerWarCard : public UIDataController<User_wartower> {
 public:
  Ref<Image> cardIcon;
  Ref<Stars> imgStar;
  Ref<Slider> progress;
  Ref<Text> txtName, txtLv, txtFightOut_Get, text_NotUsed;
  Ref<SceneObject> objNew;
  Callback<const Ref<User_wartower>&> onClickCard;
  bool calls = true;  // shows red dots; off if a press doesn't lead to the tower's page

  void UpdateUI() override;
  void OnClickCard() { onClickCard(Data()); }
};

void showTowerStars(Stars& stars, const User_wartower& tower);
void showTowerCards(const Ref<Slider>& bar, const User_wartower& tower);  // cards held, and cards needed for the next step
std::vector<heroes::Fact> giftFacts(const std::vector<PropertyJsonOV>& gifts);
