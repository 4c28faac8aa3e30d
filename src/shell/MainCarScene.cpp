/*
 * Looks after the town's gift balloon and its music. OnRandomReward shows the balloon and plans
 * its way, and onUpdate waits, then moves it from place to place until the way is empty. A click
 * opens the gift and shortens the way. The music starts after a short delay or on a message, and
 * ends with the scene.
 */
#include "shell/MainCarScene.h"

#include "data/OpenFunc.h"
#include "engine/scene/loop.h"
#include "engine/scene/messages.h"
#include "services/ConstUtility.h"
#include "shell/scenery.h"
#include "ui/views/PageMusic.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

DESCRIBE("MainCarScene", MainCarScene, void, QIQIU, leftPos, rightPos, balloonMoveSpeed, audioClip, ClickQiQiu);
Question<bool()> randomReward;

void MainCarScene::onStart() {
  instance = this;
  messages.add(ConstUtility::MESSAGEBGSOUND, this, [this](const Message& message) {
    if (message.data.json == ConstUtility::BGSTYPETOWN) PlaySceneSound();
  });
  OnRandomReward();
  after(.5, &MainCarScene::PlaySceneSound);
}

// Shows the balloon while there is a gift. It starts from its first place each time, as the last gift's balloon may have drifted away.
void MainCarScene::OnRandomReward() {
  // Must be worked out before show() below, which changes activeSelf. A balloon that is already
  // visible keeps its way.
  const bool comes = randomReward() && QIQIU && !QIQIU->activeSelf();
  show(QIQIU, randomReward());
  if (!comes) return;
  QIQIU->local.position = {};
  way = {};
  // Until this function is open, the balloon stays at its first place, because its way is empty.
  if (!OpenFunc::IsOpen(BtnFuncCellType::q气球)) return;
  way = {rightPos, leftPos};
  wait = 10;
}

void MainCarScene::ClickQiQiu() {
  if (isTeach()) return;
  const Ref<CityFightVo> vo = make<CityFightVo>();
  vo->showType = 3;
  OpenUI("CityFightProfit", {.parent = container(Layer::FrontTop), .data = Any(vo)});
  if (!way.empty()) {
    way = {leftPos};
    wait = 5;
  }
}

void MainCarScene::PlaySceneSound() {
  const Ref<TownStage> map = TownStage::instance;
  const std::string& piece = map && !map->music.empty() ? map->music : audioClip;
  if (!piece.empty()) PageMusic::ofTown(piece);
}
void MainCarScene::onDestroy() {
  // If another instance has taken over, its music goes on.
  if (instance == this) PageMusic::ofTown("");
}

void MainCarScene::onUpdate() {
  // The wait runs down only while a visible balloon has somewhere to go. It isn't set again
  // between two places, so there is no stop at the first.
  if (way.empty() || !QIQIU || !QIQIU->activeSelf() || (wait -= loop.delta) > 0) return;
  Vec3& at = QIQIU->local.position;
  const Vec2 left = way[0] - Vec2{at.x, at.y};
  const float step = balloonMoveSpeed * loop.delta;
  // The last step lands exactly on the place instead of passing it. With a step of 2 and 5 to go,
  // it moves 2, 2 and then 1. The lower limit also keeps the division from a length of zero.
  if (left.length() > std::max(.01f, step)) {
    at.x += left.x * step / left.length();
    at.y += left.y * step / left.length();
    return void();
  }
  at.x = way[0].x;
  at.y = way[0].y;
  way.erase(way.begin());
  // Hidden again, the balloon can start anew at the next OnRandomReward.
  if (way.empty()) QIQIU->setActive(false);
}
