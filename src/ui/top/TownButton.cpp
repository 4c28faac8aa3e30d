/*
 * Builds the castle button for a page's bar and passes its clicks to MainTopBtn, whose history
 * also decides whether it is blank.
 */
#include "ui/top/TownButton.h"

#include "engine/interface/blocks.h"
#include "engine/scene/template.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/shell.h"

DESCRIBE("TownButton", TownButton, Button);

bool TownButton::blank() const { return MainTopBtn::listView.size() < 2 || isTeach(); }

void TownButton::onStart() {
  onClick.add(this, [] {
    // Without an instance there is no history to leave, so a click does nothing.
    if (MainTopBtn::instance) MainTopBtn::instance->onClickCity();
  });
}

void putTownButton(const SceneObject& bar) {
  const Ref<TownButton> button = put<TownButton>(*bar.box, "town");
  button->object().setIndex(bar.child("back")->index() + 1);
  button->bare = true;
  button->along = button->side = .5f;
  button->wish.w = 56;
  button->wish.h = 72;
  button->wish.before = -20;
  const Ref<Symbol> castle = put<Symbol>(*button, "symbol");
  castle->symbol = "castle";
  castle->wish.w = castle->wish.h = 36;
  std::vector<Fault> faults;
  // The guide is looked up by name, so the button is also built where no such type is registered.
  if (const Type* guide = Type::find("WeakGuide"))
    fill(*guide, guide->from(button->object().add(*guide).get()), {{"sendMsg", "TopCity"}}, faults);
}
