/*
 * Loads a figure for a cell on the screen, places it, and passes actions, sounds and clothes on to
 * it. Each kind of cell turns its data into a start function and hands it to ask(), which settles
 * which of several overlapping loads may be shown. The accepted model goes through place(), then
 * the placed() hook, then onLoadModelComplete. Calls that act on the figure do nothing while there
 * is none, so clothes or actions set during a load are not kept for the new model.
 */
#include "stage/persons/HeroModel.h"

#include "data/Base_init.h"
#include "data/equipment/User_equip.h"
#include "data/items/User_dress.h"
#include "data/mounts/User_ride.h"
#include "engine/interface/widgets.h"
#include "framework/port.h"
#include "stage/persons/ModelStand.h"
#include "ui/views/Loader.h"

DESCRIBE_ENUM("HeroLoadType", HeroLoadType, normal, skeleton);
DESCRIBE("ModelCell", ModelCell, void, showShadowN, destroyPerson, direction, personSize, rotationAngle, Play);
DESCRIBE("zelq.ui.common.HeroModel", HeroModel, ModelCell, showRide, loadType);
DESCRIBE("zelq.ui.common.HeroModelTowerwar", HeroModelTowerwar, ModelCell);
DESCRIBE("zelq.ui.common.HeroModelEnemy", HeroModelEnemy, ModelCell, OrderInLayer, groupKey);

static void dismiss(const Ref<PersonModel>& model) {
  if (model) destroy(Ref<SceneObject>(&model->object()));
}

// --- requests

void ModelCell::onCreate() {
  if (const Ref<Button> button = object().get<Button>()) button->onClick.add(this, &ModelCell::OnPointerClick);
}

void ModelCell::OnPointerClick() {
  // Clicks are ignored while the loader is showing.
  if (!Loader::instance || !Loader::instance->object().active()) onClickModel(this);
}

Ref<SceneObject> ModelCell::container() {
  if (modelContainer) return modelContainer;
  modelContainer = ModelStand::below(object());
  modelContainer->get<ModelStand>()->facing = -1;  // with the default `direction`, the figure then looks right
  return modelContainer;
}

void ModelCell::clear() {
  petID = -1;
  // A new number makes a load still under way outdated, so its model is destroyed on arrival.
  // isLoading stays true until then.
  ++asked;
  waiting.reset();
  dismiss(std::exchange(person, nullptr));
}

// With IsHeroModelQueue at 1, one load runs at a time and only the latest request waits: if B and
// C come while A loads, C replaces B, and A is destroyed on arrival before C starts. Otherwise
// loads overlap, and the number decides: A has 1, B has 2, so A is dropped whenever it arrives. A
// failed load still reaches `then`, with null.
void ModelCell::ask(Start start, PersonMade then) {
  const Ref<Base_init> rows = port<Base_init>();
  if (isLoading && rows && rows->IsHeroModelQueue == 1) return void(waiting = Request{start, then});
  if (destroyPerson) dismiss(std::exchange(person, nullptr));
  isLoading = true;
  start({this, [this, mine = ++asked, then](const Ref<PersonModel>& model) {
           // Must be cleared before the nested ask(), which would otherwise put its request back
           // into `waiting`.
           isLoading = false;
           if (const std::optional<Request> next = std::exchange(waiting, std::nullopt)) {
             dismiss(model);
             return ask(next->start, next->then);
           }
           if (mine != asked) return dismiss(model);
           if (model) place(model);
           then(model);
         }});
}

void ModelCell::place(const Ref<PersonModel>& model) {
  // With destroyPerson off, the earlier model stays in the scene and `person` merely moves on to
  // the new one.
  if (destroyPerson) dismiss(person);
  person = model;
  // A model created directly under an object with a box is moved to a stand there, which fits it
  // to that box.
  if (const Ref<SceneObject> holder = model->object().parent(); holder->box) model->object().setParent(ModelStand::below(*holder));
  // The default direction of -1 makes scale.x -130; the stand's facing of -1 cancels the
  // mirroring.
  ModelStand::put(model->object(), {direction * personSize, personSize, personSize}, rotationAngle, object().layer);
  model->standStill();
  model->SetTopProShowHide(false);
  model->SetShadow(showShadowN);
  placed();
  onLoadModelComplete(this);
}

bool ModelCell::unchanged() {
  if (!person) return false;
  // Passing true for isAction gets past SetAction's test for a repeated action.
  person->SetAction(PersonModel::IDLE, true, {}, career());
  onLoadModelComplete(this);
  return true;
}

void ModelCell::UpdateUI(Name urlSwf, bool isToArray, PersonMade OnComplete) {
  // Forgets the id, so that a later update from data loads its model instead of taking this one
  // for unchanged.
  petID = -1;
  ask({this,
       [this, urlSwf, isToArray](PersonMade made) { PersonModel::CreatePersonModel(urlSwf, "", true, container(), made, isToArray); }},
      OnComplete);
}

void ModelCell::UpdateUI(const Ref<Base_pet>& bp, int skinLv, const Ref<SceneObject>& layer, PersonMade OnComplete) {
  petID = -1;
  ask({this, [this, bp, skinLv, layer](PersonMade made) { PersonModel::CreatePersonModel(bp, skinLv, layer ? layer : container(), made); }},
      OnComplete);
}

// --- actions and clothes

void ModelCell::Play(Name animation, bool isAction) {
  if (person) person->SetAction(animation, isAction, {}, career());
}

void ModelCell::Plays(Name animation, PersonModel::Completed animationComplete) {
  Play(animation);
  // Must come after Play, because SetAction replaces AnimationComplete with its own, here empty,
  // argument.
  SetModelAnimationComplete(std::move(animationComplete));
}

void ModelCell::SetModelAnimationComplete(PersonModel::Completed animationComplete) {
  if (person) person->AnimationComplete = std::move(animationComplete);
}

void ModelCell::PlaySound(Name actionName) {
  if (person) person->PlaySound(actionName);
}

void ModelCell::StopSound() {
  if (person) person->StopSound();
}

void ModelCell::SetDress(const Ref<Base_dress>& bDress) {
  if (person) person->SetShowDress(bDress);
}

void ModelCell::SetDress(int part) {
  if (person) person->SetShowDress(part);
}

void ModelCell::SetRide(const Ref<User_ride>& uRide) { SetRideByBaseRide(uRide ? uRide->BaseRide() : nullptr); }

void ModelCell::SetRideByBaseRide(const Ref<Base_ride>& bride, Callback<> onComplete) {
  // Without a mount the empty name makes ChangeRideModel only remove the present one.
  if (person) person->ChangeRideModel(bride ? bride->urlSwf : "", std::move(onComplete));
}

void ModelCell::SetEquip(const Ref<Base_equip>& eq, Name personstatus) {
  if (!person) return;
  // The career of the equipment, not that of the cell's data, chooses the animation layer here.
  if (eq) person->SetAction(personstatus, true, {}, eq->career);
  person->SetShowEquip(eq);
}

// --- heroes

int HeroModel::career() const { return Data() ? Data()->curCareer() : -1; }

// Only leaders show their weapon and dresses.
HeroModel::Looks HeroModel::looks() const {
  // Data must be set. The result is compared with `shown` to decide whether the model has to be
  // loaded again.
  const User_pet& hero = *Data();
  Looks now{.phase = hero.curPhase()};
  if (!hero.IsRole()) return now;
  if (const Ref<User_equip> weapon = hero.GetWeapon()) now.weapon = weapon->eid;
  for (const Ref<User_dress> dress : hero.UserDresses())
    if (const Ref<Base_dress> row = dress->BaseDress()) now.dresses.emplace(row->part, dress->did);
  return now;
}

void HeroModel::UpdateUI() {
  const Looks now = looks();
  // unchanged() stands last because it restarts the idle action and reports to listeners. It
  // returns false while the first model is still loading, so the request is then made again.
  if (petID == Data()->pid && now == shown && unchanged()) return;
  petID = Data()->pid;
  shown = now;
  // The hero is captured now, since a waiting request may start after Data has changed.
  ask({this, [this, hero = Data()](PersonMade made) {
         if (loadType == HeroLoadType::skeleton) PersonModel::CreatePersonModelWalk(hero, container(), made, showRide);
         else PersonModel::CreatePersonModel(hero, container(), true, made, showRide);
       }});
}

void HeroModel::SetDress(const Ref<Base_dress>& bDress) {
  // Records the dress as shown: if the hero's data then gets the same dress, UpdateUI finds no
  // difference and keeps the model.
  if (person && bDress) shown.dresses[bDress->part] = bDress->id;
  ModelCell::SetDress(bDress);
}

void HeroModel::SetEquip(const Ref<Base_equip>& eq, Name personstatus) {
  if (Data() && Data()->IsRole()) ModelCell::SetEquip(eq, personstatus);
}

// --- towers

void HeroModelTowerwar::UpdateUI() {
  // The module name is compared as well, so an equal id with another model still loads.
  if (petID == Data()->id && person && person->Data && person->Data->moduleName == Data()->moduleName && unchanged()) return;
  petID = Data()->id;
  ask({this, [this, request = Data()](PersonMade made) { PersonModel::CreatePersonModel(request, container(), made); }});
}

// --- enemies

void HeroModelEnemy::UpdateUI() {
  // Has no test for unchanged data: each call loads the model anew.
  petID = Data()->id;
  ask({this, [this, row = Data()](PersonMade made) { PersonModel::CreateEnemyPersonModel(row, container(), made, -1, groupKey); }});
}

void HeroModelEnemy::UpdateUI(Name urlSwf) {
  ask({this, [this, urlSwf](PersonMade made) { PersonModel::CreateModelUrl("ui/person", urlSwf, container(), made, -1, groupKey); }});
}

void HeroModelEnemy::placed() {
  // Carries over a value set before the model arrived; IsClearRes(bool) handles one that is
  // already there.
  person->isClearRes = isClearRes;
  if (OrderInLayer > 0) person->SetSpineOrderInLayer(OrderInLayer);
}

void HeroModelEnemy::OnValueChangeUserPet(const Ref<Base_enemy>& uPet) {
  // The null test matters: without data, null would equal Data(), and UpdateUI would then read
  // through it.
  if (uPet && uPet == Data()) UpdateUI();
}

void HeroModelEnemy::IsClearRes(bool value) {
  isClearRes = value;
  if (person) person->isClearRes = value;
}

void HeroModelEnemy::SetEnemyShadow(bool isShow) {
  showShadowN = isShow;
  if (person) person->SetShadow(isShow);
}
