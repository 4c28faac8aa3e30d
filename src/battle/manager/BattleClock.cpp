/*
 * Keeps the battle's time and starts the drive of the two cars in overtime. SetGameTime starts a
 * count, and advance then adds the passed seconds and derives the shown time and the end mark from
 * the sum. MoveToCar moves both cars and their spawners towards each other, and has the camera
 * shake when the drive is over. The cars' movement runs on tweens and delayed calls, so the battle
 * must still exist when these fire.
 */
#include "battle/manager/BattleClock.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "engine/motion/tween.h"

DESCRIBE("BattleClock", BattleClock, void, crazyTime, moveOffX, moveSpeed, GameRunTime);

void BattleClock::SetGameTime(int countDown) {
  isTimeEnd = false;
  GameRunTime = GameShowTime = 0;
  if (countDown > 0) GameShowTime = GameCountDown = float(countDown);
}

// The run time must grow first, as the rest is computed from it. With a limit of 90, going from
// 88.5 by 2 gives 90.5, so 0 is shown and the time has ended.
void BattleClock::advance(float seconds) {
  GameRunTime += seconds;
  GameShowTime = GameCountDown > 0 ? GameTimeRemaining() : GameRunTime;
  isTimeEnd = GameCountDown > 0 && GameShowTime <= 0;
}

// Stopping at 0 keeps an expired limit distinct from the -1 for no limit.
float BattleClock::GameTimeRemaining() const { return GameCountDown > 0 ? std::max(0.f, GameCountDown - GameRunTime) : -1; }

// --- overtime

static void driveCar(InGameManager_Base& battle, bool isFriend, float by, float seconds) {
  const Ref<SiegeCar> car = battle.units.of(isFriend).car();
  if (!car) return;
  const float from = car->position().x;
  car->SetMoveToMoing();
  car->controlsScript()->PlayMoving();
  const auto roll = [car](float x) {
    // Only x is driven; y and z are read anew at each step, so other changes to them survive.
    if (car->controlsScript()->isDead()) killTweens(car.get(), "overtime");
    else car->SetPosition({x, car->position().y, car->position().z});
  };
  const auto standStill = [&battle, isFriend] {
    // The car is looked up again because another one may have become the side's car during the
    // delay.
    if (const Ref<SiegeCar> present = battle.units.of(isFriend).car()) present->controlsScript()->isMoving = false;
  };
  tween(from, from + by, seconds, {car.get(), roll}, {.id = "overtime"})->onComplete.add(&battle, [&battle, car, standStill] {
    car->SetMoveToMoveEnd();
    car->controlsScript()->PlayMoveEnd();
    battle.after(1, standStill);
  });
  // The spawners jump the whole way at once, while the car takes its time.
  for (const Ref<SmartSpawnScript>& spawn : SpawnManager::I()->spawners())
    if (SceneObject& place = spawn->object(); place.name.starts_with(isFriend ? "My" : "Op"))
      place.setPosition(place.position() + Vec3(by, 0, 0));
}

static void clash(const InGameManager_Base& battle) {
  // car() can return a wreck, so finding a car isn't enough.
  for (const Troops* side : {&battle.units.mine, &battle.units.theirs})
    if (!side->car() || side->car()->IsDied) return;
  if (!InGameCameraManager::IsValid()) return;
  InGameCameraManager::I()->Blur(.5f);
  InGameCameraManager::I()->ShakeCamera(ShakeType::BlowAttack, 1, 0);
}

void BattleClock::MoveToCar(InGameManager_Base& battle) const {
  driveCar(battle, true, moveOffX, moveSpeed);
  driveCar(battle, false, -moveOffX, moveSpeed);
  // moveSpeed is a duration, so the same value makes the clash coincide with the cars' arrival.
  battle.after(moveSpeed, [&battle] { clash(battle); });
}
