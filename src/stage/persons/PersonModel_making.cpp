// Creates models. The functions differ in the bundle they load, and in how they set the model up.
#include "stage/persons/PersonModel.h"

#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/towers/User_wartower.h"
#include "engine/world/skeleton.h"
#include "stage/dress/SkeletonChangeDress.h"
#include "stage/persons/loading.h"

static constexpr const char *personFolder = "ui/person/", *walkersBundle = "town/personwalk";
// Scene objects of the models whose order has remote set. Entries of destroyed ones read as null
// and are dropped when the next such model is set up, so the list doesn't grow without end.
static std::vector<Ref<SceneObject>> remotes;

// --- requests

PersonModelLoadVO::PersonModelLoadVO(const User_wartower& tower) : dressURL_Dress("dress"), dressURL_Equip("dress"), id(tower.tid) {
  // Without a table row moduleUrl and moduleName stay empty, and models::fetch() then answers with
  // null.
  if (const auto row = tower.BaseData()) {
    moduleName = row->urlSwf;
    moduleUrl = lower(personFolder + moduleName);
  }
}

PersonModelLoadVO::PersonModelLoadVO(const User_pet& hero) : dressURL_Dress("dress"), dressURL_Equip("dress") {
  if (const auto row = hero.BasePet()) {
    moduleName = row->urlSwf;
    moduleUrl = lower(personFolder + moduleName);
  }
}

// Only the model's name is lowered here; models::fetch() lowers the whole path later. The back
// stays empty, as the load data has no field for it.
PersonModelLoadVO::PersonModelLoadVO(const IHeroModelLoadVoData& load)
    : moduleUrl(load.path_asset_model + "/" + lower(load.path_model)),
      moduleName(load.path_model),
      dressHead(load.path_head),
      dressDress(load.path_dress),
      dressEquip(load.path_equip),
      dressURL_Dress(load.path_asset_dress),
      dressURL_Head(load.path_asset_head),
      dressURL_Equip(load.path_asset_equip),
      career(load.loadCareer) {}

std::vector<std::string> PersonModelLoadVO::Data2ListURL() const {
  // A part without a name gives "" and not a bare "dress/", so the other parts keep their places
  // in the list. The loader skips empty entries.
  const auto part = [](const std::string& folder, const std::string& name) { return name.empty() ? "" : folder + "/" + name; };
  return {moduleUrl, part(dressURL_Equip, dressEquip), part(dressURL_Dress, dressDress), part(dressURL_Head, dressHead),
          part(dressURL_Back, dressBack)};
}

// --- shared steps

namespace {
// What a Create function wants. It is copied into the loading callback, so the row, hero and
// request stay referenced until the model arrives. An empty skin leaves out InitEquipUrl().
struct ModelOrder {
  models::Source source;
  bool isUI = true, remote = true, foe = false;
  int career = -1;
  std::string skin = {}, ride = {};
  Ref<Base_pet> row = {};
  Ref<User_pet> hero = {};
  Ref<PersonModelLoadVO> request = {};
};
}  // namespace

// The order matters: topPro and skeletonChangeDress may be unset before findParts(), and
// SetBodyDress() without ids needs userPet, as it puts on what the hero wears.
static void setUp(PersonModel& model, const ModelOrder& order) {
  model.findParts();  // onCreate() waits until the model is shown
  model.isUI = order.isUI;
  model.basePet = order.row;
  model.userPet = order.hero;
  model.Data = order.request;
  model.career(order.career);
  if (order.isUI) show(model.topPro, false);
  if (order.remote) {
    std::erase(remotes, nullptr);
    remotes.push_back(&model.object());
  }
  model.SetAction(PersonModel::IDLE, false, {}, order.career);
  model.SetPersonTtile("0");
  if (const auto skeleton = model.object().get<Skeleton>()) skeleton->foe = order.foe;
  if (model.skeletonChangeDress && !order.skin.empty()) model.skeletonChangeDress->InitEquipUrl(order.skin);
  if (order.hero && order.hero->IsRole()) model.SetBodyDress();
  model.DelayTopProPos();
  model.ChangeRideModel(order.ride);
}

static void makeModel(const ModelOrder& order, const Ref<SceneObject>& layer, const PersonMade& then) {
  const auto arrived = [order, then](const Ref<SceneObject>& object, const std::string& group) {
    const Ref<PersonModel> model = object ? object->getOrAdd<PersonModel>() : nullptr;
    if (model) {
      // The group is noted before the set-up and outside guarded(), so a model whose set-up breaks
      // off still knows which bundles belong to it.
      model->assetKeyId = group;
      guarded("CreatePersonModel ERROR", [&] { setUp(*model, order); });
    }
    then(model);
  };
  // The callback's owner also owns the request: if it goes away while the bundles load, instance()
  // makes no object. Without a callback forever() stands in, and the model is still made.
  models::instance(order.source, layer, {then ? then.owner.get() : forever(), arrived});
}

static models::Source personNamed(const std::string& name, const std::string& group = "") { return {personFolder + name, name, group}; }

// Levels count from 1 and are clamped to the list: with three skins, level 0 or 1 gives the first,
// 2 the second and 5 the third. No row or no skins gives "default".
static std::string skinOf(const Ref<Base_pet>& row, int level) {
  const std::vector<std::string> skins = row ? row->SpineSkins() : std::vector<std::string>();
  return skins.empty() ? "default" : skins[size_t(std::clamp(level, 1, int(skins.size())) - 1)];
}

// The skin follows the hero's current phase. The mount's name stays empty if isShowRide is off,
// the hero has no ride, or the ride has no table row. The hero must not be null.
static ModelOrder orderOf(const Ref<User_pet>& hero, models::Source source, bool isUI, bool isShowRide) {
  const Ref<Base_ride> ride = isShowRide && hero->UserRide() ? hero->UserRide()->BaseRide() : nullptr;
  return {.source = std::move(source),
          .isUI = isUI,
          .remote = false,
          .career = hero->curCareer(),
          .skin = skinOf(hero->BasePet(), hero->curPhase()),
          .ride = ride ? ride->urlSwf : "",
          .row = hero->BasePet(),
          .hero = hero};
}

static ModelOrder orderOf(const std::string& loadIds, const std::string& ride, bool isUI, int career) {
  const std::vector<std::string> ids = split(loadIds, '_');
  const bool whole = models::exists(personFolder + loadIds);  // the name has a "_" of its own: "SiegeCar_1"
  // "Male_2" means the model "Male" at skin level 2, unless a bundle ui/person/male_2 exists; then
  // the whole text is the name. Either way the part after the first "_" sets the skin level, which
  // is 1 if there is no such part.
  const std::string model = whole ? loadIds : ids.empty() ? "" : ids[0];
  const Ref<Base_pet> row = HeroTables::ListBaseAll.first([&](const Base_pet& each) { return each.urlSwf == model; });
  return {.source = personNamed(model),
          .isUI = isUI,
          .career = career,
          .skin = skinOf(row, ids.size() > 1 ? as<int>(Json(ids[1]), 1) : 1),
          .ride = ride,
          .row = row};
}

// --- for screens

void PersonModel::CreatePersonModel(const Ref<PersonModelLoadVO>& vo, Place layer, PersonMade onComplete, Name group) {
  // The bundles of the clothes are loaded in the same group as the model, so one release covers
  // them all.
  makeModel({.source = {vo->moduleUrl, vo->moduleName, group, vo->Data2ListURL()}, .career = vo->career, .request = vo}, layer, onComplete);
}

void PersonModel::CreatePersonModel(Name loadIds, Name loadRideId, bool isUI, Place layer, PersonMade onComplete, bool isToArray,
                                    int career) {
  ModelOrder order = orderOf(loadIds, loadRideId, isUI, career);
  // With isToArray off the text is one name, so "Male_2" loads an asset called just that. The row
  // and the skin still come from orderOf().
  if (!isToArray && !order.source.asset.empty()) order.source = personNamed(loadIds);
  makeModel(order, layer, onComplete);
}

void PersonModel::CreatePersonModel(const Ref<Base_pet>& basePet, int skinLv, Place layer, PersonMade onComplete) {
  makeModel({.source = personNamed(basePet->urlSwf), .career = basePet->career, .skin = skinOf(basePet, skinLv), .row = basePet}, layer,
            onComplete);
}

void PersonModel::CreatePersonModel(const Ref<User_pet>& userPet, Place layer, bool isUI, PersonMade onComplete, bool isShowRide) {
  CreatePersonModelDirect("", userPet, layer, isUI, std::move(onComplete), isShowRide);
}

void PersonModel::CreatePersonModelDirect(Name assetKeyId, const Ref<User_pet>& userPet, Place layer, bool isUI, PersonMade onComplete,
                                          bool isShowRide) {
  // CurUrlSwf() names the model, while the skins come from the hero's table row. If the caller
  // passes a group, a failed load doesn't release it.
  makeModel(orderOf(userPet, personNamed(userPet->CurUrlSwf(), assetKeyId), isUI, isShowRide), layer, onComplete);
}

// Rows 31001 to 39999 are soldiers of the player, not foes. A bundle in ui/soldiermodel replaces their usual model.
void PersonModel::CreateEnemyPersonModel(const Ref<Base_enemy>& baseEnemy, Place layer, PersonMade onComplete, int career, Name group) {
  const bool soldier = baseEnemy->id >= 31001 && baseEnemy->id <= 39999;
  models::Source source = personNamed(baseEnemy->urlSwf, group);
  // Only the bundle changes. The asset is still looked up as urlSwf, so a bundle for soldiers has
  // to hold one of that name.
  if (const std::string own = "ui/soldiermodel/" + baseEnemy->urlSwf; soldier && models::exists(own)) source.bundle = own;
  makeModel({.source = source, .foe = !soldier, .career = career, .skin = baseEnemy->spineSkin}, layer, onComplete);
}

void PersonModel::CreateModelUrl(Name urlTitle, Name urlSwf, Place layer, PersonMade onComplete, int career, Name group) {
  makeModel({.source = {urlTitle + "/" + urlSwf, urlSwf, group}, .career = career}, layer, onComplete);
}

void PersonModel::CreateHorseModel(Name urlSwf, Name spineSkin, Place layer, PersonMade onComplete, int career) {
  makeModel({.source = {"ui/jiayuan/" + urlSwf, urlSwf}, .career = career, .skin = spineSkin}, layer, onComplete);
}

// --- for the town

void PersonModel::CreatePersonModelWalk(const Ref<Base_avatar>& baseAvatar, Place layer, PersonMade onComplete) {
  // A pid without a row leaves the asset name empty; fetch() then loads nothing and the callback
  // gets null.
  const Ref<Base_pet> row = HeroTables::ListBaseAll.find(baseAvatar->pid);
  makeModel({.source = {walkersBundle, row ? row->urlSwf : ""},
             .isUI = false,
             .remote = false,
             .career = row ? row->career : -1,
             .skin = skinOf(row, baseAvatar->level),
             .row = row},
            layer, onComplete);
}

void PersonModel::CreatePersonModelWalk(const Ref<User_pet>& userPet, Place layer, PersonMade onComplete, bool isShowRide) {
  const Ref<Base_pet> row = userPet->BasePet();
  makeModel(orderOf(userPet, {walkersBundle, row ? row->urlSwf : ""}, false, isShowRide), layer, onComplete);
}

void PersonModel::CreatePersonModelWalk(Name loadIds, Name loadRideId, bool isUI, Place layer, PersonMade onComplete, int career) {
  ModelOrder order = orderOf(loadIds, loadRideId, isUI, career);
  // orderOf() has split the ids by what exists in ui/person; only then is the bundle swapped for
  // the one that the walkers share.
  order.source.bundle = walkersBundle;
  order.skin = "";
  makeModel(order, layer, onComplete);
}

void PersonModel::DeleteRemotes() {
  for (const Ref<SceneObject>& each : std::exchange(remotes, {})) destroy(each);
}
