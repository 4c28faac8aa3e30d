/*
 * Introduces new enemies one after another, with a name, a text and a moving figure. Init replaces
 * cards that are still open, turns the id list into rows and shows the first enemy that has a
 * figure. ButtonClick goes on to the next, and after the last one plays the closing animation,
 * which ends in Exit. While the object lives, onLate holds the battle at a crawl, so leaving has
 * to go through Exit, which restores the player's speed.
 */
#include "battle/hud/panels/NewEnemyTipController.h"

#include "assets/LoadManager.h"
#include "battle/hud/widgets.h"
#include "data/fights/Base_enemy.h"
#include "engine/interface/arrangements.h"
#include "engine/motion/animator.h"
#include "engine/world/skeleton.h"
#include "framework/Extensions.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "ui/views/HearsBack.h"

DESCRIBE("NewEnemyTipController", NewEnemyTipController, Box, txtName, txtInfo, ButtonClick);
DESCRIBE("EnemyTip", EnemyTip, void, SetData);

static constexpr int bossType = 3;

std::vector<Ref<Base_enemy>> EnemyTip::rowsOf(const std::string& ids) {
  std::vector<Ref<Base_enemy>> rows;
  for (const std::string& id : split(ids))
    if (const Ref<Base_enemy> row = Base_enemy::table.find(as<int>(Json(id), 0))) rows.push_back(row);
  return rows;
}

static Ref<NewEnemyTipController> openTips;

void NewEnemyTipController::Dismiss() {
  if (openTips) openTips->Exit();
}

void NewEnemyTipController::Init(const Ref<SceneObject>& uiParent, const std::string& cidList) {
  // Must come before openTips is overwritten below, or the former cards could no longer be reached
  // through it.
  Dismiss();
  const Ref<NewEnemyTipController> tips = openTips = hang(put<NewEnemyTipController>(*uiParent->box, "NewEnemyTip"), hangFull());
  tips->listCid = EnemyTip::rowsOf(cidList);
  // If no enemy in the list has a figure, the empty object is removed at once and the speed
  // restored.
  if (!tips->showNext()) tips->Exit();
}

void NewEnemyTipController::onCreate() {
  card = putCue(*this, "card", "banner");
  card->blocksTouches = true;
  const Modal modal = putModal(*card, "root", "", 780);
  title = modal.title;
  const Ref<Flow> row = putRow(*modal.body, "row", 24);
  target = put<FigurePlace>(*row, "target");
  target->wish.w = 260;
  target->wish.h = 280;
  const Ref<Flow> words = putColumn(*row, "words", 12);
  words->wish.grow = 1;
  txtName = putText(*words, "txtName", theme::title(32, 40, theme::brassLight));
  txtInfo = putText(*words, "txtInfo", theme::text(24, 34), 6);
  const Ref<Button> button = putButton(*modal.body, "button", say("Hud/understood"), "gold");
  button->wish.across = .5f;
  button->onClick.add(this, &NewEnemyTipController::ButtonClick);
  onBackKey(object(), {this, &NewEnemyTipController::ButtonClick});
}

// Keeps the battle slow. The battle begins while the card is open, and would run at the player's speed.
void NewEnemyTipController::onLate() {
  // The new speed lies below the limit of the check, so it is written again only after other code
  // has raised it.
  if (TimeManager::GameSpeed() > .0001f) TimeManager::GameSpeed(.00001f);
}

bool NewEnemyTipController::showNext() {
  while (curIndex < listCid.size())
    if (SetModel(*listCid[curIndex++])) return true;
  return false;
}

// Shows the enemy's name, text and battle figure. False: without a figure there is no card.
bool NewEnemyTipController::SetModel(const Base_enemy& enemy) {
  const Ref<SceneObject> fighter = LoadManager::GetBundleAsset<SceneObject>(lower(enemy.bundleName), enemy.urlSwf);
  const Ref<Skeleton> looks = fighter ? fighter->getBelow<Skeleton>() : nullptr;
  // Returns before anything on the card is changed, so the enemy shown until now stays complete.
  if (!looks) return false;
  // A row in this table replaces the enemy's own name and text. Without one, those of the enemy
  // are used.
  const Ref<Base_newEnemysTip> tip = Base_newEnemysTip::table.first([&](const Base_newEnemysTip& row) { return row.eid == enemy.id; });
  setText(title, enemy.enemyType == bossType ? say("Hud/newBoss") : say("Hud/newEnemy"));
  setText(txtName, tip ? tip->name : enemy.name);
  setText(txtInfo, tip ? tip->info : enemy.info);

  Clear(objectOf(target));
  // Created inactive, so that skeleton and animator have their data before setActive starts them.
  const Ref<SceneObject> model = create("newEnemyObj", objectOf(target), false);
  model->local.position = {0, -104};
  model->local.scale = {220, 220, 220};
  model->local.rotation = Quat::around({0, 1, 0}, 180);
  const Ref<Skeleton> figure = model->add<Skeleton>();
  figure->art = looks->art;
  figure->data = looks->data;
  figure->foe = true;
  const Ref<Animator> breath = model->add<Animator>();
  breath->animation = LoadManager::GetBundleAsset<Animation>("clips", "figure");
  // The battle hardly moves while the card is open, and at its speed the figure would seem frozen.
  breath->updateMode = AnimatorUpdateMode::UnscaledTime;
  model->setActive(true);
  figure->SetSlotsToSetupPose();
  constexpr float widest = 250;  // leaves room for the name and text
  // Shrinks a broad figure evenly in all directions: a width of 1.5 at scale 220 takes 330, so the
  // scale becomes 220 * 250 / 330, about 167. Narrower figures keep their scale.
  if (const float wide = figure->room().x * model->local.scale.x; wide > widest) model->local.scale = model->local.scale * (widest / wide);
  show(card, true);
  card->object().get<Animator>()->Play("open");
  return true;
}

void NewEnemyTipController::ButtonClick() {
  // Further taps during the closing animation would start it again, so closing blocks them.
  if (closing || showNext()) return;
  closing = true;
  card->object().get<Animator>()->Play("out", {this, &NewEnemyTipController::Exit});
}

void NewEnemyTipController::Exit() {
  // Has to follow what onLate did, which set the speed without remembering the former one.
  TimeManager::GameSpeed(GameSetting::GameSpeed());
  destroy(Ref<SceneObject>(&object()));
}
