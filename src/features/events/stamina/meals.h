// A meal's row, for the provisions popup and the activity centre.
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

  // claim: called when the player wants the meal and, if it was missed, has agreed to pay.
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
