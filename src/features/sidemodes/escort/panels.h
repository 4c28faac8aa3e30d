// Panels of the escort screen: the road with other leaders' caravans, and the player's own journey or a robbery.
#pragma once
#include "features/sidemodes/escort/Port_dart.h"
#include "features/sidemodes/field/scenery.h"
#include "stage/persons/HeroModel.h"
#include "ui/cells/CellItemList.h"

namespace sidemodes {

Ref<Cart> cartIn(const Box& place, int quality);  // the cart in it, or a new one
void showOwnGuards(const std::vector<Ref<HeroModel>>& models);

class EscortOtherDataCell : public Component {
 public:
  Ref<Box> obj_House;
  Ref<Text> txtName, txtFight;
  Ref<SceneObject> POS, InfoCont;
  Ref<CellItemList> cellItemList;
  Callback<Ref<EscortOtherDataVo>> chosen;
  Callback<> opening;
  bool isOnRoad = false;

  void SetData(const Ref<EscortOtherDataVo>& caravan);
  void OnClickOpenInfo();
  void OnClickCloseInfo() { showInfo(false); }
  void OnClickFight() { chosen(vo); }
  void onUpdate() override;

 private:
  void showInfo(bool open);

  Ref<EscortOtherDataVo> vo;
  double Gonetime = 0;       // seconds since the caravan set out
  float cart = 0, load = 0;  // widths of cart and load; 0: not measured yet
};

class EscortPanelTwo : public Component {
 public:
  Ref<Box> MoveView;
  Callback<Ref<EscortOtherDataVo>> chosen;
  Callback<> emptied;  // called when the last caravan has passed

  void Setdata(const std::vector<Ref<EscortOtherDataVo>>& caravans);
  void onUpdate() override;
  void onCreate() override { underlay<Road>(*MoveView)->horizon = .2f; }

 private:
  std::vector<Ref<EscortOtherDataCell>> GoCellList;
};

class EscortPlayerInfo : public Component {
 public:
  Ref<Image> rawImage;
  Ref<Text> txtName, txtLV, txtFight;
  void SetData(const EscortOtherDataVo& leader);
};

class EscortPanelThree : public Component {
 public:
  Ref<Box> yunbiaoBG, objHouseMy, objHouseEnemy;
  std::vector<Ref<HeroModel>> escortmodels, escortmodelsEnemy;
  Ref<EscortPlayerInfo> myPlayerInfo, enemyPlayerInfo;
  Ref<SceneObject> InfoGoing, InfoReady, ModelEnemy;
  Ref<Slider> Imgslider;
  Ref<Text> itemtxt, txtbtnBack, txtBtnPay;
  Ref<CellItemList> cellItemList;
  Callback<> closed, arrived;
  Callback<> missed;  // called when the robbery was refused

  void SetData(const Ref<EscortOtherDataVo>& target);  // null: the player's own journey
  void OnClickPayMoney();
  void OnClickFight();
  void OnClickClose();
  void onCreate() override;
  void onDisable() override { cancelAll(); }

 private:
  void UpdateUI();
  void UpdateUIOther();
  void RepeatingTime();
  void showOpponent(const Ref<EscortOtherDataVo>& leader);
  void travel(bool moving);
  Json encounterAsked() const { return {{"ouid", journey.CurEncounterUid}, {"did", escorts()->u_Dart->did}}; }

  Ref<Road> road;
  Ref<Base_dart> base_Dart;
  Ref<EscortOtherDataVo> Vo;
  Journey journey;
  int lefttime = 0, stoptime = 0;  // seconds travelled; the second at which it stops
};

}  // namespace sidemodes
