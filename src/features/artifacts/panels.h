// The tabs of the artifact screen. Each is given the chosen artifact whenever it is shown or the artifact changes.
#pragma once
#include "features/artifacts/Port_Artifact.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace superequip {

inline std::string artifactPicture(int aid, int grade) { return format("icon/artifact/{0}_{1}", aid, grade); }
inline std::string statLines(const Property& stats, const char* between) { return join(stats.ToStringArray(" +", false), between); }

// The stats that the tabs can show.
struct ShownStat {
  PropertyField field;
  float StatValues::*value;
  const char* symbol;
};
inline constexpr ShownStat shownStats[] = {{PropertyField::Hp, &StatValues::hp, "hearts"},
                                           {PropertyField::PAtk, &StatValues::pAtk, "crossed-swords"},
                                           {PropertyField::PDef, &StatValues::pDef, "shield"},
                                           {PropertyField::MAtk, &StatValues::mAtk, "crystal-wand"}};

// --- points and stars

class SuperEquipPointCell : public Button {
 public:
  int grade = 0;  // sets the colour; 0: dark
  bool isChosen = false;
  void paint(Painter& to) override;
};

// An artifact's points, drawn as a constellation.
class SuperEquipPoint : public Box {
 public:
  static Ref<SuperEquipPoint> in(const Ref<SceneObject>& place);
  Callback<int> callBack;  // called with the tapped point
  void SetData(const Ref<User_artifact>& ua, int curSelectPoint);
  Ref<SuperEquipPointCell> PointObject(int index) const { return size_t(index) < points.size() ? points[size_t(index)] : nullptr; }
  void paint(Painter& to) override;

 private:
  Ref<User_artifact> userArtifact;
  std::vector<Ref<SuperEquipPointCell>> points;
};

class SuperEquipActivity : public Component {
 public:
  Ref<SceneObject> ring, tick1, tick2;
  Ref<Text> txtInfoOnly, txtInfoCondition, txtInfo;
  Ref<Button> btnActivity;
  void SetData(const Ref<User_artifact>& ua);
  void OnClickActivity();

 private:
  void SelectPoint(int point);
  Ref<User_artifact> user_artifact;
  int curSelectPoint = 0;
};

class SuperEquipDisk : public Component {
 public:
  Ref<SceneObject> ring, obj_upgradePanel, obj_fullPanel, obj_prop, obj_art;
  Ref<Text> txt_prop_name, txt_prop, txt_star_num, txt_succeed;
  Ref<Symbol> img_prop;
  Ref<Image> img_nextArt;
  Ref<CostLine> starCost, gradeCost;  // a star costs one kind of good, a grade can cost several
  Ref<Button> btn_upgrade, btn_upgradeEvo;
  Callback<Ref<User_artifact>> OnClickUpgrade;                  // called after a star was requested
  static std::string NextUpgradeItem(const User_artifact& ua);  // the price of the next star or, if all are lit, of the next grade
  void onCreate() override;
  void SetData(const Ref<User_artifact>& ua, int index = -1);  // -1: the next star
  void OnClickBtnUpgrade();
  void OnClickArtUpgrade();
  void TestSucceed() const;  // shows the popup for a new grade
  void OnClickLuck() { tip()->ViewSys(say("Artifact/luck")); }

 private:
  void SetPropertyDisplay();
  Ref<User_artifact> _ua;
  int curSelect = 0;
};

// Shows the points until all are activated, then the stars.
class SuperEquipADController : public Component {
 public:
  Ref<SuperEquipActivity> superEquipAct;
  Ref<SuperEquipDisk> superEquipDisk;
  void SetData(const Ref<User_artifact>& ua);
};

// --- soul

// Buys back the soul points that came while the player already held the maximum.
class SuperEquipGetSoul : public Component {
 public:
  Ref<Text> txtInfo, txtSoul;
  Ref<CostLine> txtGetPrice;
  Ref<Button> btnGetPrice;
  void SetData();
  void OnClickGet();
  void OnClickVip();
  void OnClickCloseUI() { object().setActive(false); }
};

// Feeds the artifact while the button is held. When it is released, one request sends all feeds to the server.
class SuperEquipSoul : public Component {
 public:
  Ref<Text> txtInfoLv, txtProperty1, txtProperty2, txtPropertyUp1, txtPropertyUp2, txtHow, txtSoul;
  Ref<Slider> uiSliderController;
  Ref<Button> btnAdd, pointDownUp;
  Callback<> onAdd;
  Callback<float> onSoulUp;  // called after a level-up with the new factor, or with 0 if it hasn't changed

  void onCreate() override;
  void onEnable() override { every(1, &SuperEquipSoul::RevertSoul, 0, Clock::real); }
  void onUpdate() override;
  void onDisable() override;
  void SetData(const Ref<User_artifact>& ua);
  void OnClickAdd() { onAdd(); }

 private:
  void draw();
  void drawBar();
  void UpdateUserSoul();
  void RevertSoul();
  void OnPointerDown();
  void OnPointerUp();
  void keepFeeding();
  bool RequestAddSoul();
  void SendApi();

  Ref<User_artifact> userArtifact;
  int slv = 0, soul = 0;        // the artifact's level and points, including feeds that the server hasn't confirmed
  int clickNum = 0, spent = 0;  // feeds that the server hasn't confirmed, and the points spent on them
  int curNeedSoul = 0;          // points of the last feed, while the bar still rises
  double sinceFeed = 0;
  bool isPressed = false, isDelayAdd = false, isReported = false;
};

// --- wishes

class SuperEquipWishCell : public UIDataController<Base_artifact_wish> {
 public:
  enum Status { mayStart, blocked = 2, locked, finished };
  Ref<Text> txtTime, txtMust, txtFree, txtOpen;
  Ref<CommonCell> cellMust, cellRate;
  Ref<CostLine> cost;
  Ref<SceneObject> objClosed;
  Ref<Image> imgArt;
  Ref<Button> btnConfirm;
  Callback<int> OnClickBtnAction, OnClickGain;  // called with the wish's id
  void UpdateUI() override;
  void OnClickBtnConfirm();

 private:
  Status curStatus() const;
  bool ready(bool tell) const;
};

class SuperEquipWishController : public Component {
 public:
  Ref<Text> txtLv, txtNext, txtTimeGain;
  Ref<Slider> sliderLv, sliderTime;
  Ref<SceneObject> objTime;
  Ref<SuperEquipWishCell> wishCell;
  Ref<Button> btnGain;
  Callback<> onChanged;

  void onEnable() override { every(1, &SuperEquipWishController::UpdateTimeGain, 1, Clock::real); }
  void onDisable() override { cancelAll(); }
  void SetData(const Ref<User_artifact>& ua);
  void OnClickGetGain();

 private:
  void drawLevel();
  void UpdateTimeGain();
  void OnStartWish(int id);
  void OnClickGain(int id);
  Ref<User_artifact> curArt;
  Ref<User_artifact_wish_log> wishing;
};

}  // namespace superequip
