/*
 * Draws labelled input fields and titled boxes for the account forms, and runs the countdown on
 * the button that sends a code.
 */
#include "login/forms.h"

#include "engine/interface/blocks.h"
#include "services/Language.h"

DESCRIBE("FormField", FormField, InputField, label, side, room);
DESCRIBE("Framed", Framed, Flow, title);

void FormField::paint(Painter& to) {
  const Rect all = at;
  label_.draw(Language::DebugGet(std::string_view(label)), theme::text(24, 32, theme::ash), {all.x, all.y, side - 12, all.h}, 0, .5f);
  InputField::paint(to);
  if (room <= 0) return;
  constexpr const char* marks[] = {"check-mark", "cancel", "sands-of-time"};
  // The marks stand in the order of FormField::Status, which serves as the index; -1 means no
  // mark.
  if (check_ >= 0) paintSymbol(to, marks[check_], {all.right() - room + 12, all.y + 12, 28, 28});
  reminder_.draw(reminder, theme::text(22, 24, red ? theme::bad : theme::ash), {all.right() - room + 50, all.y, room - 50, all.h}, 0, .5f,
                 2);
}

void Framed::paint(Painter& to) {
  to.nine(display->pictures.kit("shadow"), at);
  to.nine(display->pictures.kit("frame"), at);
  // Children come before the ribbon, so it covers them where they overlap.
  paintChildren(to);
  if (title.empty()) return;
  const std::string words = Language::DebugGet(std::string_view(title));
  const Look look = theme::title(32, 40, theme::vellum, 0x4A1010);
  // A title 150 wide gets the minimum of 320, one of 300 gets 410. The text area is 88 narrower,
  // 322, so the title fits.
  const float wide = std::max(320.f, title_.size(words, look).x + 110);
  const Rect ribbon{at.x + (at.w - wide) / 2, at.y - 22, wide, 60};
  to.nine(display->pictures.kit("ribbon"), ribbon);
  title_.draw(words, look, {ribbon.x + 44, ribbon.y + 5, wide - 88, 40}, .5f, .5f);
}

Routine resend(Ref<Button> button) {
  setInteractable(button, false);
  co_await frame();
  // The form may close during the minute; the empty Ref then ends the loop, and the check below
  // keeps the button from being touched.
  for (int left = 60; left > 0 && button; --left) {
    setText(button->label, text(left) + Language::GetCover(62));
    co_await realSeconds(1);
  }
  if (!button) co_return;
  setText(button->label, Language::GetCover(63));
  setInteractable(button, true);
}
