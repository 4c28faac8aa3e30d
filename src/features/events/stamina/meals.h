// A meal's row, which the popup of provisions and the activity centre both show.
#pragma once
#include "features/events/ports/Port_actionGet.h"
#include "ui/screens.h"

namespace events {

class UserBuyActionCell : public Component {
 public:
  Ref<Text> txt_time, txt_cost, txtNoGet;
  Ref<CellItemList> txt_act;
  Ref<Button> GetAct, ActResign;
  Ref<SceneObject> Getted;

  // claim: he wants it, and has agreed to pay if it is missed.
  void SetData(const activities::UserActionGet& meal, const std::string& title, Callback<> claim);
  void OnClickGetAction();
  void OnClickReSign();

 private:
  bool isTooSoon();
  activities::UserActionGet uaa;
  Callback<> OnClickCell;
  int time = 0;
};

}  // namespace events
