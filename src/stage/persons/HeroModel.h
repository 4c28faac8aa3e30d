// Cells that show one living figure on a screen, fitted into the cell.
//   Ref<HeroModel> model;   model->Data(hero);   model->Play("Win");
#pragma once
#include <map>

#include "data/fights/Base_enemy.h"
#include "data/heroes/User_pet.h"
#include "stage/persons/PersonModel.h"
#include "ui/views/UIViewController.h"

struct Base_ride;
struct User_ride;

enum class HeroLoadType : int { normal, skeleton };  // the model for screens, or the one that walks through the town

// What the three cells share: the model, its place, and the latest request that came while a model was loading.
class ModelCell : public Component {
 public:
  using Name = const std::string&;
  Ref<SceneObject> modelContainer;  // by default a new ModelStand
  Ref<PersonModel> person;
  bool showShadowN = true, destroyPerson = true;
  float direction = -1, personSize = 130, rotationAngle = 0;
  int petID = -1;
  Callback<const Ref<ModelCell>&> onLoadModelComplete;  // also called if new data changes nothing
  static inline Callback<const Ref<ModelCell>&> onClickModel;

  void UpdateUI(Name urlSwf, bool isToArray, PersonMade OnComplete = {});
  void UpdateUI(const Ref<Base_pet>& bp, int skinLv, const Ref<SceneObject>& layer = nullptr, PersonMade OnComplete = {});
  void Play(Name animation, bool isAction = false);
  void SetModelAnimationComplete(PersonModel::Completed animationComplete);
  void PlaySound(Name actionName);
  void StopSound();
  virtual void SetDress(const Ref<Base_dress>& bDress);
  void SetDress(int part);
  void SetRideByBaseRide(const Ref<Base_ride>& bride, Callback<> onComplete = {});
  virtual void SetEquip(const Ref<Base_equip>& eq, Name personstatus);
  void OnPointerClick();
  void onCreate() override;

  // --- not used by the game yet
  void Plays(Name animation, PersonModel::Completed animationComplete);
  void SetRide(const Ref<User_ride>& uRide);
  void SetHeroContainer(bool value) { show(container(), value); }

 protected:
  using Start = Callback<PersonMade>;
  void ask(Start start, PersonMade then = {});  // replaces the shown model, and any that is loading
  void clear();
  Ref<SceneObject> container();
  bool unchanged();  // reports the present model as loaded; false: there is none
  virtual int career() const { return -1; }
  virtual void placed() {}

 private:
  void place(const Ref<PersonModel>& model);
  struct Request {
    Start start;
    PersonMade then;
  };
  std::optional<Request> waiting;
  int asked = 0;
  bool isLoading = false;
};

class HeroModel : public ModelCell, public DataOwner<User_pet> {
 public:
  bool showRide = false;
  HeroLoadType loadType = HeroLoadType::normal;

  using ModelCell::SetDress;
  using ModelCell::UpdateUI;
  void UpdateUI() override;
  void UpdateUINull() override {
    clear();
    shown = {};
  }
  void DestroyHero() { Data(nullptr); }
  void SetDress(const Ref<Base_dress>& bDress) override;
  void SetEquip(const Ref<Base_equip>& eq, Name personstatus) override;

 private:
  struct Looks {
    int phase = -1, weapon = -1;
    std::map<int, int> dresses = {};  // by part
    bool operator==(const Looks&) const = default;
  };
  Looks looks() const;
  int career() const override;
  Looks shown;
};

class HeroModelTowerwar : public ModelCell, public DataOwner<PersonModelLoadVO> {
 public:
  using ModelCell::UpdateUI;
  void UpdateUI() override;
  void UpdateUINull() override { clear(); }
  void DestroyHero() { Data(nullptr); }

 private:
  int career() const override { return Data() ? Data()->career : -1; }
};

class HeroModelEnemy : public ModelCell, public DataOwner<Base_enemy> {
 public:
  int OrderInLayer = -1;
  std::string groupKey;  // one group for the bundles of all its models

  void UpdateUI() override;
  void UpdateUI(Name urlSwf);
  void UpdateUINull() override { clear(); }

  // --- not used by the game yet
  void OnValueChangeUserPet(const Ref<Base_enemy>& uPet);
  bool IsClearRes() const { return !person || person->isClearRes; }
  void IsClearRes(bool value);
  void SetEnemyShadow(bool isShow);

 private:
  void placed() override;
  bool isClearRes = true;
};
