// The monthly sign-in calendar. Any screen can hold it as a part: putPart<sign::ActivityPanelSignMth>(place)->setData();
#pragma once
#include "features/recharge/DayCell.h"
#include "features/sign/ActivSignMthBoxs.h"
#include "features/sign/ports.h"

namespace sign {

class ActivityPanelSignMth : public Component {
 public:
  Ref<TableView> tbView;
  Ref<ActivSignMthBoxs> chests;
  Ref<Figure> hero;
  Ref<Text> txtNextTime, txtSigned, txtPrice;
  Ref<Button> btnSign, btnMakeUp, btnCall;

  void setData();
  void OnClickSign();
  void onClickBSignSpar();
  void OnClickCallHero();
  void OnClickOpenHelp();

 private:
  void rebuild();
  recharge::PrizeDay dayOf(const Base_sign& row);
  void send(const char* request, const Json& parameters);
  int heroOfMonth = 0;
  int curTime_sign = 0;  // server time of the last press on btnSign
  double currTime = 0;   // when the player last asked to pay for a missed day; 0 once that has succeeded
  bool isaWake = true;
};

}  // namespace sign
