// Skill buttons: whose they are, how they cool down, and what a press casts.
#include <map>

#include "assets/LoadManager.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/hud/touch/InGameUI_SkillSelectController.h"
#include "battle/hud/touch/TouchAttackInvoke.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/SpawnOrder.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveAction.h"
#include "battle/session/fighters.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/SkillObject.h"
#include "battle/units/kinds.h"
#include "engine/core/sorting.h"
#include "engine/interface/screen.h"
#include "engine/motion/animator.h"
#include "framework/Extensions.h"
#include "stage/effects/EffectManager.h"
#include "ui/effects/WorldPointToRectangleController.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/touch/M_TouchJoystick.h"

using SkillButton = InGameUIManager::AttackButtonInfo;

// Distances from a hero's station to the middle of the hero's button, in the world.
static constexpr float overStation = 1.46f, overUpperDeck = 1.64f;
static constexpr float overWalkers[] = {1.6f, 2.55f};  // on foot: neighbours' buttons have different heights
static constexpr float beforeStation = .3f;            // so that the lower deck's buttons don't hide the upper crew
static constexpr float besideStation = .84f;
static constexpr float thumb = 91;  // least distance between two buttons' middles, on the screen

// A missing unit or record gives 0, which the binding loop rejects because slots start at 1.
static int positionOf(const Ref<Character>& unit) { return unit && unit->FightRoleVo() ? unit->FightRoleVo()->pos : 0; }
// Such units get no button over their heads; the first one among the fighters is bound to
// petSkillInfo instead.
static bool isIdol(const Ref<Character>& unit) { return bool(cast<SkillObject>(unit)); }
// The layout puts the cooldown picture, the touch button and the joystick each in a parent box,
// and that parent is what gets shown or hidden.
static Ref<SceneObject> areaOf(const Ref<Component>& part) { return part ? part->object().parent() : nullptr; }

// --- binding buttons to heroes

std::vector<Rect> InGameUIManager::skillButtonsSeen() const {
  // Hidden buttons are left out, so an index in the result is not a slot.
  std::vector<Rect> places;
  for (const AttackButtonInfo& button : attackInfos)
    if (button.root && button.root->active()) places.push_back(seenAt(*button.root->box));
  return places;
}

// Changes the look only. Whether the button takes touches is set separately, through `activated`.
void SkillButton::Set_2dxFX_GrayScales(bool value) const {
  if (root) root->box->grey = value;
}

// Returns the move that a hero's button casts. It belongs to the first skill, by slot, that has a move.
static std::string castBy(const Character& hero) {
  // A skill whose state has no move is passed over: if the skill in slot 1 has none and the one in
  // slot 2 does, the second is cast. The fallback "Skill1" may not exist either, in which case
  // SetAttackInfo finds no move and leaves the button hidden.
  constexpr int slots = 4;
  const Ref<FightDataVo> record = hero.FightRoleVo();
  for (int slot = 1; record && slot <= slots; ++slot)
    if (const Ref<SkillData> skill = record->skills.find(record->GetSkillBySlot(slot)); skill && hero.GetMove(skill->state))
      return skill->state;
  return "Skill1";
}

// Binds the buttons anew to the present fighters, in three groups: the row over the heroes, the
// buttons near the thumb, and the pet's button. Without a battle manager it changes nothing.
void InGameUIManager::SetAttackInfo() {
  const Ref<InGameManager_Base> battle = battleManager();
  if (!battle) return;
  const bool onFoot = battle->isOnFoot();
  // A copy, because on foot the player's hero is erased from it and the battle's own list must
  // stay whole.
  std::vector<Ref<Character>> crew = battle->units.mine.fighters;
  if (onFoot) std::erase(crew, Ref<Character>(battle->player));  // this hero has separate buttons near the thumb
  SetAttackInfo(battle->units.mine.car(), crew, attackInfos, true);
  if (joystick) show(areaOf(joystick), onFoot);
  // Must come before the loop, which passes each button's attackStr on as the name of the move to
  // bind.
  if (onFoot && ownSkillInfo.root) ownSkillInfo.touchAttackInvoke->attackStr = castBy(*battle->player);
  // Hidden first and bound again only on foot, so a battle with a wagon doesn't show them.
  for (AttackButtonInfo* button : buttonsOnFoot()) {
    button->SetRoot(false);
    if (onFoot && button->root) SetAttackInfo(nullptr, *button, battle->player, button->touchAttackInvoke->attackStr, true);
  }

  const auto found = std::ranges::find_if(battle->units.mine.fighters, isIdol);
  if (found == battle->units.mine.fighters.end() || !petSkillInfo.root) return petSkillInfo.SetRoot(false);
  const Ref<Character> pet = petSkillInfo.character = *found;
  petSkillInfo.root->local.scale = {1, 1, 1};
  SetAttackInfo(nullptr, petSkillInfo, pet, petSkillInfo.touchAttackInvoke->attackStr, true);
  if (const std::string& picture = pet->FightRoleVo()->skillBgUrl; !picture.empty()) setPicture(petSkillBg, "icon/ride/" + picture);
}

// Hands out buttons without gaps. If heroes stand at 11, 12 and 13 and the second has no usable
// move, the first gets button 0 and the third gets button 1. A button's Slot is therefore its
// index in the list, not the hero's station.
void InGameUIManager::SetAttackInfo(const Ref<SiegeCar>& siegeCar, const std::vector<Ref<Character>>& characters, Buttons& buttons,
                                    bool enableButton) {
  auto button = buttons.begin();
  for (const Ref<Character>& hero : characters) {
    // The last digit of the position is the place within its group: 12 gives 2, while 20 gives 0
    // and is skipped.
    const int slot = positionOf(hero) % 10;
    if (slot < 1 || slot > 8 || isIdol(hero) || button == buttons.end()) continue;
    button->character = hero;
    SetAttackInfo(siegeCar, *button, hero, castBy(*hero), enableButton);
    // A hero that couldn't be bound leaves the button to the next hero.
    if (button->isEnabled) ++button;
  }
  // Clears what is left over, including a button on which the last hero's binding failed, so that
  // no former hero stays attached.
  for (; button != buttons.end(); ++button) {
    button->character = nullptr;
    button->isEnabled = false;
    button->SetRoot(false);
  }
}

// Falls back to the trigger's default when pictureAbout doesn't know the picture. The press area,
// the cooldown area and the whirling copy get the same picture, so switching between them doesn't
// change the icon.
static void showIcon(SkillButton& button, const std::string& picture) {
  const std::string shown = pictureAbout(picture) ? picture : button.touchAttackInvoke->defaultTexture;
  button.touchButton->normalSprite = button.touchButton->pressedSprite = shown;
  button.touchButton->ApllyState();
  setPicture(button.cdImage, shown);
  setPicture(button.eft_img, shown);
}

// Can withdraw the button. With useMoveIcon, a move whose data ID matches no skill in the hero's
// record turns isEnabled off again; with a fixed picture, isEnabled stays as the caller set it. It
// reads button.character, which must be set beforehand.
void InGameUIManager::bindIcon(AttackButtonInfo& button, const MoveInfo& move, bool enableButton) {
  if (!button.touchAttackInvoke->useMoveIcon) return showIcon(button, "");
  const Ref<FightDataVo> record = button.character->FightRoleVo();
  const Ref<SkillData> skill = record ? record->skills.find(move.CurrentDataID1()) : nullptr;
  button.isEnabled = bool(skill);
  if (!skill) return;
  showIcon(button, "icon/skill/" + (skill->bs() ? skill->bs()->urlPic : move.moveIconName));
  // An aimed move doesn't whirl its icon when it is cast.
  button.isShowRotation = enableButton && button.eft_img && !MoveAction(move).aimed();
}

// Puts a button over its hero. The eighth hero's button is at the end of the lower deck's row.
static void placeOver(SceneObject& button, const Ref<SiegeCar>& siegeCar, const Ref<Character>& hero, int slot) {
  constexpr int foremost = 11;
  const int position = positionOf(hero);
  const bool isEighth = position == idolStation;
  const Ref<SceneObject> front = siegeCar ? siegeCar->station(foremost) : nullptr;
  const Ref<SceneObject> station = isEighth ? front : siegeCar ? siegeCar->station(position) : nullptr;
  const Ref<WorldPointToRectangleController> follower = button.getOrAdd<WorldPointToRectangleController>();
  // Set only when the button hangs on a wagon's station. `spread` reads it later to tell wagons
  // from heroes on foot.
  follower->followsDepth = bool(station);
  if (station) {
    // An ordinary station gives .3, the eighth hero .3 + .84 = 1.14, measured from the foremost
    // station. An opponent's wagon uses the negative value.
    const float ahead = beforeStation + (isEighth ? besideStation : 0);
    // A station counts as the upper deck when it is more than .1 higher than the foremost one.
    const bool isUpper = front && station->position().y > front->position().y + .1f;
    follower->positionOffset = {siegeCar->IsTag(StageObjectTag::Opponent) ? -ahead : ahead, isUpper ? overUpperDeck : overStation, 0};
  } else follower->positionOffset = {0, overWalkers[slot % 2], 0};
  // On a wagon the button follows the station, so the hero's own movements don't shake it. On foot
  // it follows the hero.
  follower->SetPosition(battleCamera(), nullptr, station ? station : objectOf(hero));
}

// Moves places along a line until neighbours are at least `apart` from each other. Each place moves as little as possible.
static void pushApart(std::vector<float>& places, float apart) {
  // Neighbours that end up touching. Each could keep its place if the row began at a certain point: `sum` adds up these points.
  struct Group {
    float sum;
    int count;
    float mean() const { return sum / float(count); }
  };
  std::vector<Group> groups;
  for (size_t i = 0; i < places.size(); ++i) {
    // Subtracting the regular spacing turns "at least `apart`" into "not decreasing". With places
    // 100, 120, 400 and a distance of 91, the values are 100, 29 and 218. The first two are out of
    // order and merge to a mean of 64.5, which gives 64.5 and 155.5; the third stays at 400.
    groups.push_back({places[i] - apart * float(i), 1});
    // Repeats because a merged group has a lower mean and can now collide with the group before
    // it.
    while (groups.size() > 1 && groups.back().mean() < groups.end()[-2].mean()) {
      const Group last = groups.back();
      groups.pop_back();
      groups.back().sum += last.sum;
      groups.back().count += last.count;
    }
  }
  // Runs on across the groups, so each place gets back its own multiple of the spacing. Order is
  // kept as given, which is why `spread` sorts first.
  size_t i = 0;
  for (const Group& group : groups)
    for (int n = 0; n < group.count; ++n, ++i) places[i] = group.mean() + apart * float(i);
}

// Gives each button the room of a thumb, beside others at the same height. When heroes pass each other, their buttons swap a little later.
static void spread(const InGameUIManager::Buttons& buttons) {
  std::map<float, std::vector<Ref<WorldPointToRectangleController>>> rows;
  for (const SkillButton& button : buttons)
    if (const auto follower = isOn(button.root) ? button.root->get<WorldPointToRectangleController>() : nullptr) {
      // Refreshes the spot before it is read for sorting and spacing.
      follower->UpdatePosition();
      // The vertical offset is the key of a row. Exact comparison of floats works here because the
      // offsets are copied from a few constants.
      rows[follower->positionOffset.y].push_back(follower);
    }
  for (auto& [height, row] : rows) {
    // Half of the last shift counts as part of the position, which delays a swap. Say A's button
    // is on the left and A has walked from B's spot at 100 to 120: the shifts are -55.5 and 55.5,
    // so the keys are 92.25 and 127.75 and A stays left. Two buttons alone swap when A is about 91
    // beyond B. Without this, they would flicker while heroes stand close together.
    sortBy(row, [](const auto& a, const auto& b) { return a->spot().x + a->aside / 2 < b->spot().x + b->aside / 2; });
    std::vector<float> places;
    for (const auto& follower : row) places.push_back(follower->spot().x);
    pushApart(places, thumb);
    // A row that begins too far left moves in a little, but still leaves the screen when the player drags the view. On a wagon, the first
    // button stays near its place, so that it doesn't cover the upper crew.
    float inwards = std::clamp(screen.side + thumb / 2 - places[0], 0.f, thumb / 4);
    // Lets the first button of a wagon's row end up at most a fifth of a thumb, 18.2, left of its
    // own spot. If spacing pushed it 40 to the left, the whole row moves 21.8 back.
    if (row[0]->followsDepth) inwards = std::max(inwards, row[0]->spot().x - thumb / 5 - places[0]);
    // One shift for the whole row keeps the distances that pushApart made. It is stored relative
    // to the spot, so that the followers go on tracking their heroes.
    for (size_t i = 0; i < row.size(); ++i) row[i]->aside = places[i] + inwards - row[i]->spot().x;
  }
}

// Binds one button to one unit's move; the other overloads end here. The unit must not be null.
// The button is shown only if the move exists, bindIcon doesn't withdraw it and `enableButton` is
// set.
void InGameUIManager::SetAttackInfo(const Ref<SiegeCar>& siegeCar, AttackButtonInfo& button, Unit character, const std::string& skillName,
                                    bool enableButton) {
  TouchAttackInvoke& trigger = *button.touchAttackInvoke;
  const Ref<MoveInfo> move = character->GetMove(skillName);
  button.character = character;
  button.isShow = enableButton;
  button.isEnabled = bool(move);
  button.touchButton->activated(enableButton);
  show(button.eft_bg, false);
  // Tells the next UpdateSkillButton that a cooldown already running is not a fresh cast.
  button.isNew = true;
  if (move) bindIcon(button, *move, enableButton);

  const Ref<FightDataVo> record = character->FightRoleVo();
  const Ref<SkillData> skill = record ? record->skills.find(record->GetSkilIdByMoveName(skillName)) : nullptr;
  // A skill marked useless keeps its button, but greyed and with a tip for the trigger.
  const bool useless = skill && skill->useless;
  button.Set_2dxFX_GrayScales(useless);
  trigger.tipInfo = useless ? skill->tipInfo : "";

  // From here on, attackStr is the name under which the cooldown and the gauge are looked up.
  if (button.isEnabled) {
    trigger.character = character;
    trigger.attackStr = move->moveName;
  }
  if (button.isEnabled && trigger.Slot >= 0) placeOver(*button.root, siegeCar, character, trigger.Slot);
  button.SetRoot(button.isEnabled && button.isShow);
}

// Unbinds the heroes' row alone; the pet's button and those near the thumb are left as they are.
// Turning isEnabled off also keeps UpdateSkillButton from showing these again.
void InGameUIManager::CleanAttackInfo() {
  for (AttackButtonInfo& button : attackInfos) {
    button.isEnabled = false;
    button.isShow = true;
    button.SetRoot(false);
  }
}

// --- cooling down

void InGameUIManager::UpdateSkillButton() {
  for (AttackButtonInfo& button : attackInfos)
    if (button.isEnabled) UpdateSkillButton(button);
  // Follows the updates because they show and hide buttons, and only visible ones take up room in
  // a row.
  spread(attackInfos);
  for (AttackButtonInfo* button : {&petSkillInfo, &ownSkillInfo, &rallyInfo, &rollInfo})
    if (button->character && button->root) UpdateSkillButton(*button);
  // The gauge changes during battle, so the grey look is decided on every update and overrides the
  // one set while binding.
  if (const Ref<Character> hero = rallyInfo.character)
    rallyInfo.Set_2dxFX_GrayScales(!hero->moveSetScript()->HasEnoughGauge(hero->GetMove(rallyInfo.touchAttackInvoke->attackStr)));
}

void InGameUIManager::UpdateSkillButton(AttackButtonInfo& button) {
  const std::string& name = button.touchAttackInvoke->attackStr;
  // A fallen hero loses the button, unless the unit is fixed. Without info or a move, -1 is passed
  // as the cooldown, which the overload below treats as unusable.
  const bool fell = button.character && button.character->IsDied && !button.character->isFixed();
  const Ref<CharacterInfo> info = button.character && !fell ? button.character->characterInfo : nullptr;
  if (info && button.character->GetMove(name)) UpdateSkillButton(button, info->GetCD(name), info->GetLaveCD(name));
  else UpdateSkillButton(button, -1, 0);
}

// The picture whirls up out of the button and fades.
static void spin(const SkillButton& button) {
  // Copies the two handles, not the reference to the button, because the tween runs on after this
  // function returns. Halfway, the picture has turned 180 degrees, has an alpha of .75 and is 1.75
  // times its size.
  const auto whirl = [around = button.eft_bg, picture = button.eft_img](float part) {
    picture->turn = 360 * part;
    picture->alpha = 1 - part * part;
    around->local.scale = Vec3(1, 1, 1) * mix(1, 2.5f, part);
    show(around, part < 1);
  };
  // Unscaled, so the whirl lasts half a second even when the battle's time runs faster or slower.
  tween(.5, {button.eft_img.get(), whirl}, {.unscaled = true});
}

void InGameUIManager::UpdateSkillButton(AttackButtonInfo& button, float cd, float laveCd) {
  // A cooldown of 0 is valid and the small tolerance absorbs rounding, while the -1 of a missing
  // move or a fallen hero hides the button.
  const bool usable = button.isEnabled && button.isShow && cd >= -.001f, cooling = laveCd > 0, useCd = button.touchAttackInvoke->useCd;
  button.SetRoot(usable);
  if (!usable) return;
  const Ref<SceneObject> pressArea = areaOf(button.touchButton), cdArea = areaOf(button.cdImage);
  const bool hasBegunSo = std::exchange(button.isNew, false);  // a new skill can begin with a cooldown, without a cast
  // The areas still show the state of the last update, so this test and the next must precede the
  // calls that switch them. A press area still on means the skill was ready a moment ago. With a
  // cooldown of 10 and 9.98 left, .02 has passed and the icon whirls; with 6 left it doesn't.
  if (cooling && isOn(pressArea) && !hasBegunSo && button.isShowRotation && cd - laveCd < 1) spin(button);
  // The cooldown area is on for the last time here, so the flash plays once when the skill becomes
  // ready.
  if (!cooling && isOn(cdArea)) PlayUIAnimator(button.cdOverEffect, "Play");
  show(pressArea, !cooling);
  show(cdArea, cooling && useCd);
  if (!cooling) return;
  // The share that has passed: a cooldown of 10 with 2.5 left fills .75.
  button.cdImage->fill = (cd - laveCd) / cd;
  // Rounded up, so .2 seconds left still reads 1 and the text doesn't reach 0 while the button is
  // cooling.
  setText(button.cdText, text(toInt(std::ceil(laveCd))));
}

// Shows the side's shared gauge if one of the buttons uses it.
void InGameUIManager::showRally() {
  const auto drawsOnIt = [](const AttackButtonInfo& button) {
    const Ref<MoveInfo> move =
        button.isEnabled && button.character ? button.character->GetMove(button.touchAttackInvoke->attackStr) : nullptr;
    return move && move->gaugeUsage > 0 && button.character->GetGaugePointsPublic(move) != button.character->gaugePointsMax();
  };
  // The config is tested first, because both the check of the moves and the values below depend on
  // it.
  const bool used = FightHub::config && (drawsOnIt(petSkillInfo) || drawsOnIt(rallyInfo) || std::ranges::any_of(attackInfos, drawsOnIt));
  show(rallyBar, used);
  if (!used) return;
  const float have = FightHub::config->GetMyPublicGauge(), most = FightHub::config->GetMaxPublicGauge();
  setPart(rallyBar, have / most, format("{0}/{1}", toInt(have), toInt(most)));
}

// --- casting

bool InGameUIManager::CanUseMove(const Ref<StageObject>& stageObject, const std::string& moveName) const {
  if (!stageObject || !stageObject->GetMove(moveName) || !stageObject->HasEnoughCD(moveName)) return false;
  if (stageObject->freeze()) return false;  // a move begun during a stun would be over before the stun ends
  const Ref<MoveInfo> current = stageObject->currentMove();
  // A basic attack or a cancelable move may be interrupted; another move must end first.
  return !current || current->isAttack() || current->cancelable();
}

void InGameUIManager::InvokeAttack(Unit character, int slot, const std::string& moveName) {
  // An unknown move or a missing unit does nothing. The work runs as a routine because an aimed
  // move has to wait for the player.
  if (const Ref<MoveInfo> move = character ? character->GetMove(moveName) : nullptr) run(AsyncInvokeAttack(character, slot, move));
}

void InGameUIManager::InvokePetSkill(Unit character, const std::string& moveName) {
  if (const Ref<MoveInfo> move = character && battleManager() ? character->GetMove(moveName) : nullptr)
    run(AsyncInvokePetAttack(character, move));
}

// Ends when the selector closes, whether or not a place was chosen. Callers must check skillPos3d
// themselves.
Routine InGameUIManager::awaitAim() {
  while (skillSelectController->isShow) co_await frame();
}

static void callTroop(const Ref<Character>& master, const MoveAction& order, const Pose& at, int upgrade) {
  // The first three arguments are required: the bundle, the asset in it and the pet's id.
  if (order.arguments.size() < 3) return;
  const int count = master->FightRoleVo() ? master->FightRoleVo()->summonnum() : 1;
  battleManager()->SpawnCharacter({.master = master,
                                   .obj = LoadManager::GetBundleAsset<SceneObject>(lower(order.arguments[0]), order.arguments[1]),
                                   .position = at.position,
                                   .rotation = at.rotation,
                                   .petId = order.argument(2),
                                   .lv = master->characterInfo->lv(),
                                   .isFriend = true,
                                   .num = count,
                                   .upgrade = upgrade});
}

static void showArrival(const InGameAction& action, Vec3 at) {
  if (!action.effect) return;
  // Registered before Create, which refers to the effect by its id alone.
  EffectManager::I()->RegisterAssetPool(action.effect, "");
  EffectManager::I()->Create(action.effect->id(), at, action.rotationEffect, 1, action.durationEffect, 0,
                             EffectManager::CONST_BOOL_DEFAULT);
}

// Troops enter at one of the side's three points, or side by side at the chosen place.
static void callTroops(const Ref<Character>& master, const MoveInfo& move, std::optional<Vec3> chosen) {
  const Ref<SmartSpawnScript> spawner = SpawnManager::IsValid() ? SpawnManager::I()->GetSideSpawn(true) : nullptr;
  const MoveAction order(move);
  // With a chosen place, argument 3 says how many spawn points are used, in order: 2 gives points
  // 0 and 1. Otherwise one of three is drawn at random. Without a spawner nothing appears.
  for (int i = 0; spawner && i < (chosen ? order.argument(3) : 1); ++i) {
    const Ref<SceneObject> point = spawner->GetSpawnPoint(chosen ? i : Dice::below(3));
    if (!point) continue;
    Pose at = point->world();
    // Only x comes from the player's choice. The other coordinates stay those of each spawn point,
    // which keeps the troops side by side.
    if (chosen) at.position.x = chosen->x;
    else showArrival(move.inGameAction[0], at.position);
    callTroop(master, order, at, chosen ? 1 : master->characterInfo->Upgrade());
  }
}

// Casts a hero's move, after waiting for a place if it is aimed. The references are taken by
// value, because they must outlive the caller while the routine waits.
Routine InGameUIManager::AsyncInvokeAttack(Ref<Character> character, int slot, Ref<MoveInfo> move) {
  if (move->isAttack()) {  // on foot, the button does the same as a tap on the field
    if (InGameCharacterControlManager::IsValid()) InGameCharacterControlManager::I()->SkillLauncher_OnControlTap();
    co_return;
  }
  const MoveAction order(*move);
  const bool calls = order.kind == "spawner";
  // Moves of other kinds are not cast from here.
  if (!calls && order.kind != "skill") co_return;
  std::optional<Vec3> point;
  if (order.aimed()) {
    // A slot of -1 becomes a huge number as size_t, fails the range test and selects ownSkillInfo.
    const AttackButtonInfo& button = size_t(slot) < attackInfos.size() ? attackInfos[size_t(slot)] : ownSkillInfo;
    skillSelectController->Show(slot, button.touchButton->normalSprite);
    co_await awaitAim();
    point = skillSelectController->skillPos3d;
    // No point means that the player chose no place. The unit and the battle are checked again
    // because either may have gone during the wait.
    if (!point || !character || !battleManager()) co_return;
  }
  if (calls) callTroops(character, *move, point);
  else if (point) character->currentMovePosition = MovePosition{move->moveName, *point};
  if (move->isDodge() && InGameCharacterControlManager::IsValid())
    InGameCharacterControlManager::I()->InvokeAttack("roll", move->moveName, true);
  character->CastMove(move, true, false, false);
  // A skill that needs no aim doesn't report back here.
  if (calls || point) skillInvokeCallBack(character, move);
}

// Unlike a hero's move, the pet's is started through its input key. An aimed one first leaves its
// place in currentMovePosition, and closing the selector without a place casts nothing.
Routine InGameUIManager::AsyncInvokePetAttack(Ref<Character> pet, Ref<MoveInfo> move) {
  const bool aimed = MoveAction(*move).aimed();
  if (aimed) {
    skillSelectController->ShowPet(petSkillInfo.touchButton->normalSprite);
    co_await awaitAim();
    if (!skillSelectController->skillPos3d || !pet) co_return;
    pet->currentMovePosition = MovePosition{move->moveName, *skillSelectController->skillPos3d};
  }
  pet->InvokeAttack(P_Utility::GetInputKeyCode(move->inputKey()));
}

// --- messages

void InGameUIManager::ShowSkillInfoUI(const Message& message) {
  const Ref<SkillInfoMessage> told = message.data.as<SkillInfoMessage>();
  const Ref<Character> unit = told ? told->unit : nullptr;
  if (!unit || !unit->IsTag(StageObjectTag::PlayerController) || !unit->IsTag(StageObjectTag::Leader)) return;
  // One banner at a time: a message that arrives while another is showing is dropped, not queued.
  if (!skillEffect || isOn(skillEffect)) return;
  setText(skillEffect->getBelow<Text>(), told->text);
  // A nation outside the table gives an empty picture name instead of reading past the end; a
  // negative value fails the same test after the cast to size_t.
  if (const Ref<FightDataVo> record = unit->FightRoleVo()) {
    setPicture(SearchComponent<Image>(skillEffect, "Nation", true),
               size_t(record->nation) < nation.size() ? nation[size_t(record->nation)] : "");
    setPicture(SearchComponent<Image>(skillEffect, "Icon", true), "icon/herobighead/" + record->urlPic);
  }
  show(skillEffect, true);
  // Hiding the banner at the end of its animation is also what lets the next message through.
  skillEffect->get<Animator>()->Play("Start", {this, [this] { show(skillEffect, false); }});
}

void InGameUIManager::SetCombo(Unit unit, int combo) {
  if (!InGameComboManager::IsValid()) return;
  InGameComboManager& counter = *InGameComboManager::I();
  // The counter follows one unit at a time. When another unit hits, its own count takes over: a
  // combo of 5 stores 4, and SetCombo below adds the current hit. For the same owner, `combo` is
  // not read.
  if (counter.owner.get() != unit.get()) {
    counter.owner = unit;
    counter.comboTimes = combo - 1;  // the count before this hit
  }
  counter.SetCombo();
}

void InGameUIManager::ResetCombo(Unit unit) {
  // A reset from a unit that doesn't own the counter is ignored, so it can't wipe another's combo.
  // Clearing the owner makes the next hit start from its own count.
  if (!InGameComboManager::IsValid() || InGameComboManager::I()->owner.get() != unit.get()) return;
  InGameComboManager::I()->comboTimes = 0;
  InGameComboManager::I()->owner = nullptr;
}

// ResetCombo leaves this value alone, so it outlasts a broken combo.
int InGameUIManager::maxCombo() const { return InGameComboManager::IsValid() ? InGameComboManager::I()->maxCombo : 0; }
