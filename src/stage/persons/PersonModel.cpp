/*
 * Runs a figure's animations, sounds, clothes, mount, title and shadow. SetAction picks the
 * animation layer from career and mount, passes the action on to the mount, and stores the
 * callback that onUpdate calls near the end of a cycle. Clothes end in SkeletonChangeDress as a
 * full map of parts. Mounts and title effects load asynchronously, so each arrival is checked
 * against the latest request before it is used.
 */
#include "stage/persons/PersonModel.h"

#include "assets/AssetBundleMBController.h"
#include "data/equipment/User_equip.h"
#include "data/heroes/User_pet.h"
#include "data/items/DressPort.h"
#include "data/player/honours.h"
#include "engine/core/log.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/world/label.h"
#include "engine/world/skeleton.h"
#include "framework/Extensions.h"
#include "stage/dress/SkeletonChangeDress.h"
#include "stage/persons/RideModel.h"
#include "stage/persons/loading.h"

DESCRIBE_ENUM("PersonModelAction", PersonModelAction, IDLE, IDLE2, ATK1, ATK2, WIN, START);
DESCRIBE("PersonModelSoundVO", PersonModelSoundVO, void, isActivity, delayTime, soundClip, m_actionName);
DESCRIBE("PersonModelLoadVO", PersonModelLoadVO, void, moduleUrl, moduleName, career, id);
DESCRIBE("zelq.ui.common.PersonModel", PersonModel, void, animator, skeletonChangeDress, soundList, Level_person, Level_atk,
         Level_godstatue, shadow, topPro, topProC, title, autoMove, nameTxt, mounted, PlaySound, StopSound);

static constexpr int weaponPart = 4;

// --- life cycle

void PersonModel::findParts() {
  // References that are already set are kept; only empty ones are looked up on the object.
  if (!animator) animator = object().get<Animator>();
  if (!skeletonChangeDress) skeletonChangeDress = object().get<SkeletonChangeDress>();
  CheckShadow();
}

void PersonModel::onUpdate() {
  if (!AnimationComplete || !animator || !animator->is(curAction)) return;
  const float played = animator->normalizedTime();
  const Completed tell = AnimationComplete;  // a copy, as the callback can replace itself
  // Dropping the whole cycles turns 2.95 into .95, which is past .9. The callback isn't cleared
  // here, so it is called on each frame of the last tenth until something replaces it.
  if (played - std::floor(played) >= .9f) tell(this, animator);
}

void PersonModel::onLate() {
  if (stopRecordLocation) return;
  const Pose pose = object().world();
  lastLeavePosition = pose.position;
  lastLeaveRotation = pose.rotation;
}

void PersonModel::onDestroy() {
  if (isClearRes) models::release(assetKeyId);
  StopSound();
}

int PersonModel::career() const { return userPet ? userPet->curCareer() : m_career; }

void PersonModel::standStill() {
  for (const Ref<Component>& each : object().all())
    if (cast<Collider>(each) || cast<NavAgent>(each) || (Type::of(*each) && Type::of(*each)->name.ends_with("NavMove")))
      each->enable(false);
}

int PersonModel::getRoleId(Name role) {
  // An unknown role is logged and then counts as 1, like "Male".
  if (role != "Male" && role != "Girl") logError("转换人物数字标识" + role);
  return role == "Girl" ? 2 : 1;
}

// --- actions

// Returns the animation layer of a career. The layers on foot come first, then those on a mount.
int PersonModel::layerFor(int career) {
  if (career == -1 && basePet && basePet->lead == 1) career = basePet->career;
  if (career != -1) actCareer = career;
  return std::max(career - 1, 0) + (personRiding ? 4 : 0);
}

void PersonModel::SetAction(Name action, bool isAction, Completed onComplete, int career, bool update) {
  if (!animator || !animator->animation) return;
  const std::string state = stateOf(action);
  // A repeated request with the same career is dropped, unless isAction forces it or the running
  // animator has left that state.
  if (!isAction && CurrentAction() == state && career == actCareer && (!animator->running() || animator->is(state))) return;
  if (personRiding) personRiding->SetAction(action, false);
  const int layer = layerFor(career);
  // On an inactive object the action is only noted in curAction.
  if (animator->object().active()) {
    // Exactly the chosen layer gets weight; the others are switched off.
    for (int each = 0; each < animator->layerCount(); ++each) animator->SetLayerWeight(each, each == layer);
    // A looping state that is already playing goes on undisturbed, while one that doesn't loop is
    // started again.
    if (!animator->is(state) || !animator->GetCurrentAnimatorStateInfo().loop) animator->CrossFade(state, .1f);
    if (update) animator->advance(0);
  }
  curAction = action;
  if (autoMove && !isUI) {
    if (!userPet || !userPet->IsRole()) return;
    if (action == IDLE) SetShowAutoMove(false);
  }
  AnimationComplete = std::move(onComplete);
}

void PersonModel::setCurAction(Name action) {
  curAction = action;
  if (action == IDLE) SetShowAutoMove(false);
}

std::string PersonModelSoundVO::actionName() const {
  // The order must match PersonModelAction, whose value is the index. The cast makes a negative
  // value huge, so one comparison covers both ends, and a value out of range becomes IDLE.
  static constexpr const char* names[] = {PersonModel::IDLE, PersonModel::IDLE2, PersonModel::ATK1,
                                          PersonModel::ATK2, PersonModel::WIN,   PersonModel::START};
  return names[size_t(m_actionName) < std::size(names) ? size_t(m_actionName) : 0];
}

void PersonModel::PlaySound(Name actionName) {
  for (const PersonModelSoundVO& sound : soundList) {
    if (!sound.isActivity || sound.soundClip.empty() || sound.actionName() != actionName) continue;
    // If several sounds fit, each stops the one before, so the last in the list remains.
    StopSound();
    audioObj = AudioExtensions::PlayKeySound2D(sound.soundClip, {.busName = "UI", .delaySoundTime = sound.delayTime});
  }
}

void PersonModel::StopSound() {
  // audioObj is emptied first, so a second call finds nothing to stop.
  if (const PlaySoundResult was = std::exchange(audioObj, {}); was.soundResult) show(was.dynamicObject, false);
}

// --- clothes

void PersonModel::SetBodyDress(Name listDress) {
  DressMap parts;
  if (userPet && listDress.empty())
    for (const Ref<User_dress> worn : userPet->UserDresses())
      if (const Ref<Base_dress> row = worn->BaseDress()) parts[row->part] = row->urlswf;
  for (const int id : listOf<int>(listDress))
    if (const Ref<Base_dress> row = DressPort::ListBaseDress.find(id)) parts[row->part] = row->urlswf;
  const Ref<User_equip> weapon = userPet ? userPet->GetWeapon() : nullptr;
  if (weapon && weapon->BaseEquip() && weapon->BaseEquip()->urlswf && parts[weaponPart].empty())
    parts[weaponPart] = text(weapon->BaseEquip()->urlswf);
  if (skeletonChangeDress) skeletonChangeDress->changeDress(parts);
}

void PersonModel::wear(int part, Name dress) {
  if (!skeletonChangeDress) return;
  // changeDress takes the whole set, so one part is changed in a copy of the present one.
  DressMap parts = skeletonChangeDress->dressDCache;
  parts[part] = dress;
  skeletonChangeDress->changeDress(parts);
}

void PersonModel::SetShowDress(const Ref<Base_dress>& dress) {
  if (dress) wear(dress->part, dress->urlswf);
}
void PersonModel::SetShowDress(int part) { wear(part, ""); }
void PersonModel::SetShowEquip(const Ref<Base_equip>& equip) { wear(weaponPart, equip && equip->urlswf ? text(equip->urlswf) : ""); }

// --- mounts

void PersonModel::ChangeRideModel(Name loadId, Callback<> onComplete) {
  SetMounts(nullptr);
  // Counted even when no new mount follows: if mount 1 is still loading and "0" is asked for, the
  // count becomes 2 and mount 1 is destroyed on arrival. onComplete is called only once a mount is
  // in place.
  const int mine = ++mountsAskedFor;
  if (loadId.empty() || loadId == "0") return;
  const auto arrived = [this, mine, onComplete](const Ref<RidingAPetModel>& mount) {
    if (!mount) return;
    if (mine != mountsAskedFor) return destroy(Ref<SceneObject>(&mount->object()));
    SetMounts(mount);
    onComplete();
  };
  RidingAPetModel::CreateRidingAPet(loadId, &object(), {this, arrived}, false, false);
}

// The rider shows from the hips up, behind the mount's back.
void PersonModel::SetMounts(const Ref<RidingAPetModel>& mount) {
  // Setting the same mount again must not destroy it.
  if (personRiding && personRiding != mount) destroy(Ref<SceneObject>(&personRiding->object()));
  personRiding = mount;
  isUpRide = bool(mount);
  const bool seated = mount && !mounted;
  if (const Ref<Skeleton> skeleton = object().get<Skeleton>()) skeleton->seat = seated ? std::optional(mount->seat) : std::nullopt;
  // A seat .3 above the hips raises the text over the head by .3. This and the seat come before
  // the null test, so that dismounting resets both.
  if (topPro && topProC) topPro->local.position = topProC->local.position + Vec3(0, seated ? mount->seat.y - Skeleton::hips : 0);
  if (!mount) return;
  mount->person = &object();
  mount->object().setParent(&object());
  // The small z offsets settle the depth: a seated rider is behind the mount, otherwise the mount
  // is behind the figure.
  mount->object().local = seated ? Pose{{0, 0, -.005f}, {}, Vec3(1, 1, 1) * mount->size} : Pose{{-.55f, 0, .005f}, {}};
  SetLayerRecursively(&mount->object(), object().layer);
  // The mount joins the action that the rider is already in.
  mount->SetAction(curAction, false);
}

// --- above the head and below the feet

void PersonModel::SetPersonTtile(Name titleId) {
  const Ref<Base_title> row = titleId.empty() || titleId == "0" ? nullptr : Base_title::table.find(as<int>(Json(titleId)));
  show(title, bool(row));
  if (const Ref<Label> words = title ? title->get<Label>() : nullptr) words->text = row ? row->name : "";
  const std::string effect = row && row->eff != "0" ? row->eff : "";
  // The same effect is left alone, whether loaded or still loading. The new name is stored first,
  // as the arrival is compared with it.
  if (std::exchange(titleEffUrl, effect) == effect) return;
  destroy(titleEff);
  if (effect.empty() || !title) return;
  const auto arrived = [this, effect](const Ref<SceneObject>& made, const std::string& group) {
    if (!made) return;
    AssetBundleTrack::GetOrAddBundleTrack(made, group);
    // Asking for A, B and A again loads A twice; the name fits both times, so the second test
    // drops the later copy.
    if (effect != titleEffUrl || titleEff) return destroy(made);
    titleEff = made;
    made->local.scale = {25, 25, 25};
  };
  models::instance({"ui/effects/titles", effect}, title, {this, arrived});
}

void PersonModel::SetPersonTopProperty(Name name, int uid) {
  // A text hidden through SetTopProShowHide(false) stays hidden.
  if (!isSetHideTopPro) show(topPro, true);
  if (nameTxt) {
    nameTxt->text = name;
    nameTxt->colour = Colour(userPet ? 0x77FFD7 : 0xF3E9D2);
  }
  UID = uid;
}

void PersonModel::SetTopProShowHide(bool on) {
  if (topPro) {
    isSetHideTopPro = !on;
    topPro->setActive(on);
  }
}

void PersonModel::SetTopProDir() {
  // Takes the sign of the figure's scale.x: if that is -1, the two minus signs cancel and the text
  // isn't mirrored.
  if (topPro) topPro->local.scale.x = std::copysign(topPro->local.scale.x, object().local.scale.x);
}

void PersonModel::DelayTopProPos() {
  // On a mount the position set by SetMounts is kept.
  if (topPro && topProC && !personRiding) topPro->setPosition(topProC->position());
}

void PersonModel::CheckShadow() {
  if (!shadow) shadow = object().child("fxplane_5");
}

void PersonModel::SetShadowUILayer(int layer, int incrementSortingOrder) {
  const Ref<Visible> oval = shadow ? shadow->get<Visible>() : nullptr;
  // Done once; without a shadow the flag isn't used up, so a later call can still do it. The
  // minimum keeps the shadow from being drawn above the body: with a wanted order of 6 and a body
  // at 3, it gets 3.
  if (oval && !std::exchange(shadowSorted, true))
    oval->order = std::min(layer + incrementSortingOrder, object().getBelow<Visible>()->order);
}

void PersonModel::SetSpineOrderInLayer(int layer) {
  // Changes only the Visible beside the animator; the shadow's order is left as it is.
  if (const Ref<Visible> body = animator ? animator->object().get<Visible>() : nullptr) body->order = layer;
}
