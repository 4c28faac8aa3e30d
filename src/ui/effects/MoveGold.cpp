/*
 * Sends a swarm of icons from where awards were collected to the box that receives them. flyMoney
 * wraps the pieces in a MoveGoldVo and hands it to the tips; the manager makes the icons in
 * UpdateUI, steers them in onUpdate, and closes its view when flyingCount has run down.
 */
#include "ui/effects/MoveGold.h"

#include <algorithm>

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "framework/Util.h"
#include "ui/cells/CommonCellData.h"
#include "ui/effects/followers.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"

DESCRIBE("MoveGoldManager", MoveGoldManager, ViewController);

void flyMoney(std::vector<ItemsVo> pieces, int num) {
  if (pieces.empty()) return;
  const auto flight = make<MoveGoldVo>();
  flight->num = num;
  flight->speed = 35;
  flight->itemVos = std::move(pieces);
  playKeySound("GoldPointFly");
  tip()->MoveGold(flight);
}

void MoveGoldManager::UpdateUI() {
  object().box->blocksTouches = false;
  const Ref<MoveGoldVo> vo = Data();
  // 0 keeps the present value, at first 10 for the speed and 0.7 for the time.
  if (vo->speed > 0) speed = float(vo->speed);
  if (vo->randomTime > 0) randomTime = vo->randomTime;
  for (const ItemsVo& item : vo->itemVos)
    for (int i = 0; i < 2 * vo->num; ++i) add(item, i < vo->num);
  // Must equal the number of add() calls above: 2 pieces with num 10 make 40 icons. A negative num
  // makes none.
  flyingCount = 2 * std::max(vo->num, 0) * int(vo->itemVos.size());
}

void MoveGoldManager::add(const ItemsVo& from, bool left) {
  const CommonCellData shown(from.award);
  const Vec2 middle = display->painter.screen * .5f;
  Icon icon;
  icon.image = put<Image>(*object().box, "icon");
  icon.image->picture = shown.picture();
  icon.image->alpha = 0;
  icon.end = from.transEnd;
  icon.goal = middleOf(icon.end, middle);
  icon.item = shown.baseId;
  icon.arrived = Data()->cb;
  icon.at = middleOf(from.transSpawn, middle);
  // The left half leans by -40 to 0 degrees, the right half by 0 to 40, which spreads the swarm to
  // both sides.
  icon.lean = float((left ? randomFrom(10, 50) : randomFrom(50, 90)) - 50);
  icon.wait = randomTime * float(randomBelow(1000)) / 1000;
  hang(icon.image, hangAt(0, 0, icon.at.x, icon.at.y), 40, 40)->wish.hang.pivot = {.5f, .5f};
  icons.push_back(icon);
}

void MoveGoldManager::onUpdate() {
  constexpr float unit = 72;  // speeds are in tenths of the screen's height
  std::erase_if(icons, [&](Icon& icon) {
    if ((icon.wait -= loop.delta) > 0) return false;
    icon.image->alpha = 1;
    icon.goal = middleOf(icon.end, icon.goal);  // its last place, if the page has gone
    const Vec2 way = icon.goal - icon.at;
    const float far = way.length(), step = speed * unit * loop.delta;
    // The reach is at least one step, so a fast icon can't jump over its goal: at speed 35 and 60
    // frames a second a step is 42, more than the fixed 21.6.
    if (far <= std::max(step, unit * .3f + icon.near)) {
      --flyingCount;
      if (MainTop::instances) MainTop::instances->PlayAnim_Icon(icon.item);
      icon.arrived();
      destroy(Ref<SceneObject>(&icon.image->object()));
      return true;
    }
    if (far < unit * 2) icon.near += 2;  // catches icons that circle around their target
    // The direction is taken anew in each frame and then turned by the lean, so the path is a
    // curve that still ends at the goal.
    const float angle = std::atan2(way.y, way.x) + icon.lean * .0174533f;
    icon.at = icon.at + Vec2{std::cos(angle), std::sin(angle)} * step;
    icon.image->wish.hang.left = icon.at.x;
    icon.image->wish.hang.top = icon.at.y;
    return false;
  });
  // Without the check of Data() the view would close before its first flight, as flyingCount
  // starts at 0.
  if (flyingCount <= 0 && Data()) view->Close();
}
