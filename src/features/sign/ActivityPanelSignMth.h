// The calendar of the month. It is a part, for any screen to hold: putPart<sign::ActivityPanelSignMth>(place)->setData();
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
  int curTime_sign = 0;  // server time of the last request
  double currTime = 0;   // of the last day that he has bought
  bool isaWake = true;
};

}  // namespace sign
