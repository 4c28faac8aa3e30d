/*
 * Keeps the options and the running state of the current fight and turns what happens in it into
 * messages. The hub copies its options when it is created, with inputs and movements locked;
 * StartFight then deals with the player's uses of auto and triple speed, lifts the locks and marks
 * the fight as running. The options and the state are static, and StartFight uses config without a
 * check, so a hub has to be created first. The Fire methods pack their arguments and send them on,
 * without asking whether a fight is running.
 */
#include "battle/moves/FightHub.h"

#include "battle/ai/AiController.h"
#include "battle/buffs/BuffManager.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/messages.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/ViewSys.h"
#include "framework/GameSetting.h"
#include "services/Language.h"

DESCRIBE("FightHub", FightHub, void, FightHub_Config);

Question<std::optional<FightAllowance>()> fightAllowance;

void FightHub::onCreate() {
  if (!CheckInstance()) return;
  // A fight writes to config, for example its locks and gauges, and the copy keeps these changes
  // out of FightHub_Config.
  config = FightHub_Config ? Clone(FightHub_Config) : make<GlobalInfo>();
  config->lockInputs = config->lockMovements = true;
  if (config->fps > 0) loop.scale = config->gameSpeed;
}

void FightHub::onDestroy() {
  // A second hub that is destroyed must not clear the options of the one in use.
  if (isInstance()) {
    config = nullptr;
    gameRunning = false;
  }
  BaseISingleton::onDestroy();
}

// --- the start

namespace {

constexpr float tripleFrom = 2.49f, ordinarySpeed = 1.5f;

// The seconds before auto, triple speed or both cost one use. Their buttons blink, and the player can still switch them off for free.
struct AllowanceWindow : Object {
  bool isAuto = false, isSpeed3 = false, dimmed = false;

  void blink() {
    const float from = dimmed ? 0.5f : 1, to = dimmed ? 1 : 0.5f;
    if (isAuto) hud().FadeAutoBtn(from, to, 0.4f);
    if (isSpeed3) hud().FadeFastBtn(from, to, 0.4f);
    dimmed = !dimmed;
  }
  // The settings are read again here, so what the player switched off during the window isn't
  // charged. A use that is already marked stays marked.
  void complete() const {
    if (InGameManager_Base::IsValid()) {
      InGameManager_Base::I()->isAutoUsed |= isAuto && GameSetting::IsAutoAI();
      InGameManager_Base::I()->isSpeed3Used |= isSpeed3 && GameSetting::GameSpeed() > tripleFrom;
    }
    hud().FadeAutoAndFastButton(0, 1, -1);
  }
};

// Begins to spend the player's uses of auto and triple speed. If one has no uses left, it is switched off, and a message says so.
void spendAllowance(const FightAllowance& left) {
  if (left.isInType3) return;
  // Free auto and an auto fight cost nothing, so auto is neither charged nor switched off for
  // them. Triple speed has no such exception, apart from isInType3 above.
  const bool wantsAuto = GameSetting::IsAutoAI() && !left.isFree4Auto && !left.isAutoFight,
             wantsSpeed3 = GameSetting::GameSpeed() > tripleFrom;
  const auto window = make<AllowanceWindow>();
  window->isAuto = wantsAuto && left.currentAutoTimes >= 1;
  window->isSpeed3 = wantsSpeed3 && left.currentSpeed3Times >= 1;
  if (wantsSpeed3 && !window->isSpeed3) {
    GameSetting::GameSpeed(ordinarySpeed);
    ViewSys(say("Hud/speedSpent"));
  }
  if (wantsAuto && !window->isAuto) {
    GameSetting::AutoAiMode(0);
    ViewSys(say("Hud/autoSpent"));
  }
  if (!window->isAuto && !window->isSpeed3) return;
  // Both callbacks hold the window, which keeps it alive after this function returns. No count is
  // lowered here; complete marks the uses on the manager.
  left.FightStartUseAuto({forever(), [window] { window->blink(); }}, {forever(), [window] { window->complete(); }});
}

}  // namespace

void FightHub::StartFight(GameType type) {
  if (const std::optional<FightAllowance> left = fightAllowance()) spendAllowance(*left);
  gameType = type;
  config->lockInputs = config->lockMovements = false;
  gameRunning = true;
  config->myPublicGauge = config->opPublicGauge = float(config->maxPublicGauge / 2);
  config->UseMyPublicSkill();
  config->UseOpPublicSkill();
}

// --- messages from fighters

template <class E> static std::string nameOfValue(E value) {
  for (const Member& member : Described<E>::type->members())
    if (member.offset == size_t(value)) return std::string(member.name);
  // A value without a matching member gives an empty name, and the message is still sent.
  return {};
}

// The event arrives as a copy, so filling in the sender doesn't reach the caller.
void FightHub::FireInGameEvent(const Ref<Character>& sender, InGameEvent inGameEvent) {
  if (!inGameEvent.sender && sender) inGameEvent.sender = &sender->object();
  const auto told = make<InGameEventMessage>();
  told->ingameEvent = make<InGameEvent>(inGameEvent);
  messages.send({std::string(ConstUtility::MESSAGEINGAMEEVENT), told, sender, nameOfValue(inGameEvent.eventType)});
}

// Unlike the event, the action is the caller's own object, so a sender filled in here stays in it
// after the call.
void FightHub::FireInGameAction(const Ref<Character>& sender, InGameAction& action) {
  if (!action.sender && sender) action.sender = &sender->object();
  messages.send({std::string(ConstUtility::MESSAGEINGAMEACTION), action.data, sender, nameOfValue(action.eventType)});
}

static Ref<ComboMessage> comboMessage(FightHub::Fighter character, int combo) {
  const auto told = make<ComboMessage>();
  told->character = character;
  told->combo = combo;
  return told;
}
void FightHub::FireCombo(Fighter character, int combo) { messages.send(ConstUtility::MESSAGECOMBO, comboMessage(character, combo)); }
void FightHub::FireResetCombo(Fighter character, int combo) {
  messages.send(ConstUtility::MESSAGERESETCOMBO, comboMessage(character, combo));
}

void FightHub::FireOnCharacterDestroy(Fighter character, float delay) {
  // The buffs are told at once, while the message below carries the delay.
  if (BuffManager::IsValid()) BuffManager::I()->OnBattleStageObjDestroy(character);
  const auto told = make<CharacterDestroyMessage>();
  told->object = character;
  messages.send(ConstUtility::MESSAGEONCHARACTERDESTROY, told, delay);
}

void FightHub::FireOnCharacterDied(Fighter die, Fighter killer, bool sceneDestroy) {
  const auto told = make<CharacterDiedEveneMessage>();
  told->died = die;
  told->killer = killer;
  told->sceneDestroy = sceneDestroy;
  messages.send(ConstUtility::MESSAGECHARACTERDIED, told);
}

// `hit` is the attacker: the damage goes to its AI below. An attacker that isn't a Character or
// has no AI is skipped there, but the message is sent in either case.
void FightHub::FireOnCharacterHit(Fighter hit, Fighter hurt, bool isImmunity, MoveType moveType, float hurtValue) {
  const auto told = make<CharacterOnHitEveneMessage>();
  told->hit = hit;
  told->hurt = hurt;
  told->isImmunity = isImmunity;
  told->moveType = moveType;
  told->hurtValue = hurtValue;
  messages.send(ConstUtility::MESSAGECHARACTERHIT, told);
  // Only the attacker's AI gets the damage. As a message, each hit would reach every unit in a crowd.
  if (const Ref<Character> striker = cast<Character>(hit))
    if (const Ref<AiController> mind = striker->AiContrl()) mind->NoteDamage(hurtValue);
}

void FightHub::ShakeCam(Vec3 position, float distance, ShakeType shakeType, float shakeDensity, float time) {
  if (!InGameCameraManager::IsValid()) return;
  const Ref<InGameCameraManager> camera = InGameCameraManager::I();
  // Without a rig there is no place to measure from, so nothing shakes. A camera at exactly
  // `distance` doesn't shake either.
  if (camera->orbitRig && (camera->orbitRig->object().position() - position).length() < distance)
    camera->ShakeCamera(shakeType, shakeDensity, time);
}
