// The world map: a long painting with buildings to take, doors to other features, and clouds over closed areas.
#pragma once
#include "engine/interface/arrangements.h"
#include "features/siege/CityFightOpenVO.h"
#include "ui/screens.h"

namespace siege {

inline void openOverMap(const std::string& panel, const Any& data = {}) { OpenUI(panel, {.data = data, .isAdd = true}); }

// One building on the map.
class CityFightCell : public Component {
 public:
  Ref<Image> img, imgTipLvOrBuilding;
  Ref<Text> txt_name, txt_btnFightlv, txt_gold;
  Ref<SceneObject> btnFight, btnLvUp, img_suo, btnGetGold;

  void SetData(const Ref<CityFightCellVo>& to);
  const Ref<CityFightCellVo>& GetCityFightVo() const { return vo; }
  void SetEffLv();
  void UpdateTime60();
  int64_t GetCurNum() const;
  std::string GetCurNumAward() const;
  void onClickOpenHouse();
  void GetOccupAward();

 private:
  void SetTextOut();
  void CB_OneKeyGet(const Json& reply);
  void CBTimeEnd(const Json& reply);
  Ref<CityFightCellVo> vo;
  Ref<Base_siege_occupy_lv> base_occupy_lv;  // null until it is built
};

// A door to another feature. Its OpenFuncBtn gives the lock and the name.
class CityFightDoor : public Component {
 public:
  std::string picture, yield;  // yield: the picture in front of it
  Ref<Image> img, imgYield;
  Ref<Text> txt_name;
  Ref<SceneObject> img_suo;
  void onStart() override;
};

// The button of a boss that comes for a while.
class CityfightBossBtn : public Component {
 public:
  int type = 1;
  Ref<Cell> imgHead;
  Ref<Text> txtName;

  void UpdateUI();
  void OnClickOpenUI();
  void onCreate() override;
  void onEnable() override {
    cancelAll();
    every(1, &CityfightBossBtn::UpDataTime, 0);
  }

 private:
  void UpDataTime();
  Ref<User_siege_boss> userData;
  int toApi = 0;  // seconds until the server may be asked again
};

class CityFightController : public UIViewController<> {
 public:
  static inline Ref<CityFightController> Instance;  // set while the page is shown
  std::string painting;
  std::vector<int> cloudEdges;  // per cent of the map's length at which each area begins
  bool isShowBtnOneKey = true;
  Ref<SceneObject> ScrollLabel, Bg0;
  Ref<CityFightDoor> DoorDig, DoorGoldMines, DoorStarRelics, DoorWorldBoss;
  std::vector<Ref<CityFightCell>> CopyCellList, TopCopyCellList;  // buildings to occupy and to challenge, each in the table's order
  std::vector<Ref<CityfightBossBtn>> bosses;
  Ref<Button> btnOneKey;

  void onCreate() override;
  void onLate() override;
  void OnBeforeShow() override;
  void renew() override;
  void OnBeforeHide() override;
  void UpdateUI();
  void UpdateEffLvCells();

  void onClickOpenDoor(int sid);
  void onClickOpenIsle() { openOverMap("CityFightInfoIsle"); }
  void onClickOpenHouse() { openOverMap("CityFightInfoHouse"); }
  void onClickBox() { openOverMap("CityFightBox"); }
  void OnClickOpenOther(const std::string& viewName) { OpenUI(viewName); }
  void OnClick_worldBoss() { tip()->ViewSys(say("Open/notYet")); }
  void OnClick_OpenViewProfit();
  void onBtnOneKey();
  void centreOn(int sid);

 private:
  void begin(const Json& reply);
  void fillCells();
  void UpdateCell();
  void SetBtnOneKey(bool isShow);
  bool hasHarvest(bool tell) const;
  void SetPosOpenVo();
  void LateUpdateTime();
  void LateOpen();
  Ref<SceneObject> spotOf(int sid) const;
  Ref<SceneObject> doorOf(std::string_view viewName) const;
  std::vector<Ref<Box>> CouldList;  // the first covers area 1
  Ref<CityFightOpenVO> openVo;
  Ref<SceneObject> wanted;  // scrolled into the middle once the map has its size
};

}  // namespace siege
