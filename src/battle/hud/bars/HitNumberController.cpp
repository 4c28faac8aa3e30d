/*
 * Shows the result of a hit as text that pops up at a world position, rises, drifts and fades. The
 * SetHitInfoPosition methods all end in SetHitInfoPosition2D, which measures the text and lets
 * avoidOthers pick a place. UpdatePosition then works out place, zoom and transparency from age()
 * on each call. Add raises a number that is already shown, and ResetDataBeforePool clears what the
 * next use must not inherit.
 */
#include "battle/hud/bars/HitNumberController.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BarkOnIdle.h"
#include "engine/interface/screen.h"
#include "engine/world/camera.h"

DESCRIBE("HitNumberController", HitNumberController, WorldPointToRectangleController, numberText, pop, lifeTime, rise);

static constexpr float riseTime = .7f;  // seconds in which a number rises by `rise`; the same for all, so that none catches up with another

void HitNumberController::SetHitInfoPosition2D(const std::string& prefix, const std::string& endfix, const std::string& number,
                                               float xValue, const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos) {
  setText(numberText, prefix + number + endfix);
  drift = xValue;
  aside = {};
  object().local = {};
  SetPosition(camera, parent, worldPos);
  // Has to come before avoidOthers, which builds its steps and rectangles from size.
  size = numberText && display ? numberText->want(1e6) : Vec2();
  if (const Box* around = object().box ? object().box->parentBox() : nullptr)  // the previous text had another width
    object().box->place({around->at.x - size.x / 2, around->at.y - size.y / 2, size.x, size.y});
  avoidOthers();
}

void HitNumberController::SetHitInfoPosition3D(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 worldPos) {
  SetHitInfoPosition2D("", "", text(toInt(number)), 0, camera, parent, worldPos);
}

void HitNumberController::SetHitInfoPosition(float number, const Ref<Camera>& camera, const Ref<SceneObject>& parent,
                                             const Ref<SceneObject>& worldTr) {
  SetHitInfoPosition3D(number, camera, parent, worldTr->position());
}

void HitNumberController::SetColor(Colour color) {
  if (numberText) numberText->look.colour = color;
}

float HitNumberController::age() const {
  const Ref<EffectController> effect = object().get<EffectController>();
  return effect ? effect->timer : 0;
}

bool HitNumberController::Add(const Ref<Object>& struck, int amount, const std::string& prefix, const std::string& endfix) {
  if (!struck || victim != struck || before != prefix || after != endfix || age() > .45f) return false;
  total += amount;
  // Restarts the pop but not the timer: with pop 1.25, a number added to at .3 s is back at 1.25
  // and has shrunk to 1 at .42 s.
  swelled = age();
  setText(numberText, before + text(total) + after);
  return true;
}

bool HitNumberController::Tells(const std::string& word, Vec3 near) const {
  return numberText && numberText->text == word && (worldPosition - near).length() < 3;
}

void HitNumberController::ResetDataBeforePool() {
  Reset();
  victim = nullptr;
  // A leftover .3 would hold the next number at full pop for its first .3 s, since the shrinking
  // counts from swelled.
  swelled = 0;
}

Rect HitNumberController::room() const {
  // Rectangles grow downwards and positions upwards, hence the minus. Zoom is left out, and 4
  // units are kept free on each side.
  const Vec3& middle = object().local.position;
  return {middle.x - size.x / 2 - 4, -middle.y - size.y / 2, size.x + 8, size.y};
}

// Takes the first free place above or beside the hit or, in a crowd, the place that covers least. Other numbers rise along with this one,
// so only their present places count. A boss's words, skill buttons and the wall don't move: the whole way has to be clear of them.
void HitNumberController::avoidOthers() {
  constexpr Vec2 places[] = {{0, 0}, {0, 1},  {0, 2}, {0, 3},  {0, 4}, {0, 5},  {1, 0}, {-1, 0}, {1, 1}, {-1, 1}, {1, 2}, {-1, 2},
                             {1, 3}, {-1, 3}, {2, 0}, {-2, 0}, {2, 1}, {-2, 1}, {1, 4}, {-1, 4}, {2, 2}, {-2, 2}, {2, 3}, {-2, 3}};
  const std::vector<Ref<HitNumberController>> all = object().parent()->allBelow<HitNumberController>(false);
  const Box* const around = object().box ? object().box->parentBox() : nullptr;
  const Rect area = around ? seenAt(*around) : Rect();
  // By default 45 * .9 / .7, about 58 units, since the rise goes on after riseTime until the
  // number's end.
  const float way = rise * lifeTime / riseTime;
  std::vector<Rect> still = m_camera ? BarkOnIdle::wordsSeenBy(*m_camera) : std::vector<Rect>();
  if (const Ref<InGameUIManager> hud = InGameUIManager::present()) {
    std::ranges::copy(hud->skillButtonsSeen(), std::back_inserter(still));
    still.push_back(seenAt(*hud->wall));
  }
  float least = FLT_MAX;
  Vec2 best;
  for (const Vec2 place : places) {
    // A text 100 wide tries {1, 2} at 108 to the side and 60 up, or 60 down if it sinks.
    aside = {place.x * std::max(size.x + 8, 70.f), place.y * (rise < 0 ? -30 : 30)};
    // Moves the object to the tried place, so that room() sees it as it is after clamping to the
    // screen.
    UpdatePosition();
    float covered = 0;
    for (const Ref<HitNumberController>& other : all) {
      const Rect shared = room().meet(other->room());
      // Rows are 30 apart, so texts up to 36 high may overlap by 6. Numbers near their end no
      // longer count.
      if (other.get() != this && other->age() < lifeTime - .2f && shared.h > 6) covered += shared.w * shared.h;
    }
    for (const Rect& kept : still) {
      // Stretches the rectangle up by way, or down if way is negative, and shifts kept from the
      // screen to the parent's box.
      const Rect shared = room().in(0, -std::max(way, 0.f), 0, std::min(way, 0.f)).meet({kept.x - area.x, kept.y - area.y, kept.w, kept.h});
      if (shared.h > 0) covered += shared.w * shared.h;
    }
    if (covered < least) {
      least = covered;
      best = aside;
    }
    if (covered == 0) return;
  }
  aside = best;
  UpdatePosition();
}

void HitNumberController::UpdatePosition() {
  if (!m_camera || worldPosition == space::nowhere) return;
  WorldPointToRectangleController::UpdatePosition();
  const auto since = [age = age()](float begin, float seconds) { return std::clamp((age - begin) / seconds, 0.f, 1.f); };
  const float way = age() / riseTime;
  const float zoom = mix(pop, 1, since(swelled, .12f));
  object().local.position += Vec3(aside.x + drift * 20 * way, aside.y + rise * way);
  // The check also keeps std::clamp valid, whose lower bound must not exceed the upper one.
  if (const float half = size.x * zoom / 2 + 12; display && 2 * half < display->painter.screen.x)  // keeps all of it on the screen
    object().local.position.x = std::clamp(object().local.position.x, half, display->painter.screen.x - half);
  object().local.scale = {zoom, zoom, 1};
  // With the default .9 s it fades from .65 s on, and is half gone at .775 s.
  if (Box* box = object().box) box->alpha = 1 - since(lifeTime - .25f, .25f);
}
