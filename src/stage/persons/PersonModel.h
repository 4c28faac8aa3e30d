// The root of every character's model outside battles: on a screen, or walking through the town.
#pragma once
#include "engine/motion/animator.h"
#include "stage/sound/AudioExtensions.h"

class Label;
class PersonModel;
class RidingAPetModel;
class Skeleton;
class SkeletonChangeDress;
class User_pet;
struct Base_avatar;
struct Base_dress;
struct Base_enemy;
struct Base_equip;
struct Base_pet;
struct User_wartower;

enum class PersonModelAction : int { IDLE, IDLE2, ATK1, ATK2, WIN, START };

struct PersonModelSoundVO {
  bool isActivity = true;
  float delayTime = 0;
  std::string soundClip;
  PersonModelAction m_actionName = PersonModelAction::IDLE;
  std::string actionName() const;
};

// A model and its parts, as folders and names.
struct IHeroModelLoadVoData {
  std::string path_asset_model, path_model, path_asset_equip, path_equip, path_asset_dress, path_dress, path_asset_head, path_head;
  std::string path_asset_face, path_face, skinColor;
  int loadCareer = -1;
};

struct PersonModelLoadVO : Object {
  PersonModelLoadVO() = default;
  explicit PersonModelLoadVO(const User_wartower& tower);
  explicit PersonModelLoadVO(const User_pet& hero);
  explicit PersonModelLoadVO(const IHeroModelLoadVoData& load);
  std::string moduleUrl, moduleName;
  std::string dressHead, dressDress, dressBack, dressEquip;
  std::string dressURL_Dress, dressURL_Head, dressURL_Back, dressURL_Equip;
  int career = -1, id = 0;
  std::vector<std::string> Data2ListURL() const;  // always five: model, weapon, dress, head, back
};

using PersonMade = Callback<const Ref<PersonModel>&>;  // called in a later frame; null: no such model

class PersonModel : public Component {
 public:
  using Place = const Ref<SceneObject>&;
  using Name = const std::string&;
  using Completed = Callback<const Ref<PersonModel>&, const Ref<Animator>&>;
  static constexpr const char *RUN = "Run", *IDLE = "Idle", *IDLE2 = "Idle2", *ATK1 = "Atk1", *ATK2 = "Atk2", *WIN = "Win",
                              *START = "Start_UI", *TRANS = "Transparent", *WORK = "Work";

  // --- creation. loadIds: "model" or "model_skin"; ride "" or "0": none; career -1: for a leader, the table row's.
  static void CreatePersonModel(const Ref<PersonModelLoadVO>& vo, Place layer, PersonMade onComplete, Name group = "");
  static void CreatePersonModel(Name loadIds, Name loadRideId, bool isUI, Place layer, PersonMade onComplete, bool isToArray = true,
                                int career = -1);
  static void CreatePersonModel(const Ref<Base_pet>& basePet, int skinLv, Place layer, PersonMade onComplete);
  static void CreatePersonModel(const Ref<User_pet>& userPet, Place layer, bool isUI, PersonMade onComplete, bool isShowRide = false);
  static void CreatePersonModelDirect(Name assetKeyId, const Ref<User_pet>& userPet, Place layer, bool isUI, PersonMade onComplete,
                                      bool isShowRide = false);
  static void CreateEnemyPersonModel(const Ref<Base_enemy>& baseEnemy, Place layer, PersonMade onComplete, int career = -1,
                                     Name group = "");
  static void CreateModelUrl(Name urlTitle, Name urlSwf, Place layer, PersonMade onComplete, int career = -1, Name group = "");
  static void CreateHorseModel(Name urlSwf, Name spineSkin, Place layer, PersonMade onComplete, int career = -1);
  static void CreatePersonModelWalk(const Ref<Base_avatar>& baseAvatar, Place layer, PersonMade onComplete);
  static void CreatePersonModelWalk(const Ref<User_pet>& userPet, Place layer, PersonMade onComplete, bool isShowRide = false);
  static void CreatePersonModelWalk(Name loadIds, Name loadRideId, bool isUI, Place layer, PersonMade onComplete, int career = -1);

  // --- set by the template
  Ref<Animator> animator;
  Ref<SkeletonChangeDress> skeletonChangeDress;
  std::vector<PersonModelSoundVO> soundList;
  std::vector<Ref<SceneObject>> Level_person, Level_atk, Level_godstatue;  // places on a wagon
  Ref<SceneObject> shadow, topPro, topProC, title, autoMove;
  Ref<Label> nameTxt;
  bool mounted = false;  // painted on horseback, so a mount goes beside the figure

  // --- the character
  Ref<User_pet> userPet;
  Ref<Base_pet> basePet;
  Ref<PersonModelLoadVO> Data;
  std::string assetKeyId;  // the group of its bundles
  bool isClearRes = true;  // that group is released with the model
  bool isUI = true;
  int UID = 0;
  int career() const;
  void career(int value) { m_career = value; }

  // --- actions. isAction: restarts an action that is playing, unless it loops.
  // onComplete is called in every frame of the clip's last tenth, until it is replaced.
  void SetAction(Name action, bool isAction = false, Completed onComplete = {}, int career = -1, bool update = false);
  std::string curAction;
  Completed AnimationComplete;
  std::string mountsAction() const { return personRiding ? m_mountsAction : ""; }
  void mountsAction(Name prefix) { m_mountsAction = prefix; }
  std::string CurrentAction() const { return stateOf(curAction); }
  void PlaySound(Name actionName);
  void StopSound();

  // --- clothes and mounts
  void SetBodyDress(Name listDress = "");  // ids of dresses; empty: what the hero wears
  void SetShowDress(const Ref<Base_dress>& dress);
  void SetShowDress(int part);  // takes the dress off
  void SetShowEquip(const Ref<Base_equip>& equip);
  void ChangeRideModel(Name loadId, Callback<> onComplete = {});
  void SetMounts(const Ref<RidingAPetModel>& mount);
  Ref<RidingAPetModel> personRiding;
  bool isUpRide = false;

  // --- above the head and below the feet
  void SetPersonTtile(Name titleId);
  void SetPersonTopProperty(Name name, int uid);
  void SetTopProShowHide(bool show);
  void SetTopProDir();
  Vec3 GetTopProPosition() const { return (topPro ? *topPro : object()).position(); }
  void DelayTopProPos();
  void SetShowAutoMove(bool on) { show(autoMove, on); }
  void CheckShadow();
  void SetShadow(bool on) { show(shadow, on); }
  void SetSpineOrderInLayer(int layer);

  // --- in the town
  void standStill();  // for screens: turns walking and touches off
  bool stopRecordLocation = false;
  Vec3 lastLeavePosition;
  Quat lastLeaveRotation;
  static std::string getRoleUrl(int roleId) { return roleId == 1 ? "Male" : roleId == 2 ? "Girl" : ""; }
  static std::string getRolePic(int roleId) { return getRoleUrl(roleId); }

  void findParts();  // finds the parts that the template doesn't name
  void onCreate() override { findParts(); }
  void onEnable() override { SetAction(IDLE, true, {}, career(), true); }
  void onUpdate() override;
  void onLate() override;
  void onDestroy() override;

  // --- not used by the game yet
  static void DeleteRemotes();  // destroys all models, except those made from a hero's record or an avatar
  void setCurAction(Name action);
  Ref<SceneObject> currentTransform() const { return &object(); }  // moving this object also moves the mount
  void SetShadowUILayer(int layer, int incrementSortingOrder);
  void SetStopMove() { object().send("StopMove", {}, false); }  // for the component that makes it walk

  // --- numbers of the leaders' models: "Male" 1, "Girl" 2
  static int getRoleId(Name role);

 private:
  std::string stateOf(Name action) const { return mountsAction().empty() ? action : mountsAction() + "_" + action; }
  int layerFor(int career);
  void wear(int part, Name dress);

  std::string m_mountsAction, titleEffUrl;
  Ref<SceneObject> titleEff;
  PlaySoundResult audioObj;
  int m_career = -1, actCareer = -1, mountsAskedFor = 0;
  bool isSetHideTopPro = false, shadowSorted = false;
};
