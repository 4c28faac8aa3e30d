#include "shell/TownMenu.h"

#include "shell/MainController.h"
#include "ui/badges/RedNodeController.h"
#include "ui/func/Func.h"
#include "ui/lock/OpenFuncBtn.h"

DESCRIBE("base_menu", Base_menu, void, id, place, key, name, symbol, colour, func, view, call, red, module);
DESCRIBE("TownMenu", TownMenu, void, wall, seals, more);

void TownMenu::onCreate() {
  for (const Ref<Base_menu> row : rows.all()) put(*row, row->place == "wall" ? wall : row->place == "seal" ? seals : more);
}

Ref<SceneObject> TownMenu::entry(std::string_view key) const {
  for (const Ref<SceneObject>& place : {wall, seals, more})
    if (const Ref<SceneObject> found = place ? place->child("to" + std::string(key)) : nullptr) return found;
  return nullptr;
}

void TownMenu::put(const Base_menu& row, const Ref<SceneObject>& place) {
  if (!place) return;
  const Ref<SceneObject> object = create("to" + row.key, place);
  const Ref<Base_openFunc> function = OpenFunc::GetBaseListTypeID(row.func);
  const std::string name = row.name.empty() && function ? function->name2 : row.name;
  Ref<Button> button;
  if (row.place == "wall") {
    const Ref<Shield> shield = object->add<Shield>();
    shield->name = name, shield->symbol = row.symbol, shield->colour = row.colour;
    if (row.key == "March") shield->scale = 1.3f, shield->wish.before = 18;
    button = shield;
  } else {
    const Ref<Seal> seal = object->add<Seal>();
    seal->name = name, seal->symbol = row.symbol;
    if (!row.module.empty()) timed.push_back({seal, row.module}), object->setActive(false);
    button = seal;
  }
  const std::string view = row.view.empty() && function ? function->viewName : row.view,
                    call = row.call.empty() ? "OnClickOpenUI" : row.call;
  button->onClick.add(button.get(), [view, call] {
    const Any with(view);
    ::call(*MainController::instance, call, {&with, view.empty() ? size_t(0) : size_t(1)});
  });
  if (row.func) object->add<OpenFuncBtn>()->btnFuncType = row.func;
  if (!row.red.empty()) redDot(putBadge(*button, -2, row.place == "wall" ? -8 : -6), row.red);
}

void TownMenu::SetCurStatus(const TipModules& modules) {
  for (const auto& [seal, name] : timed) {
    if (!seal) continue;
    const auto found = modules.find(name);
    const Ref<TimeModelDataResult> now = found == modules.end() ? nullptr : found->second;
    const bool there = now && now->show && now->curTimeLeast >= 0;
    if (seal->object().activeSelf() != there) seal->object().setActive(there);
    if (there)
      seal->time =
          now->content.empty() ? Func::dateFormat("d/h/m/s", std::max<int64_t>(0, now->curTimeLeast - now->timeSee)) : now->content;
  }
}
