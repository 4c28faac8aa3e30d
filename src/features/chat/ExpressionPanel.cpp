/*
 * Builds one button per configured expression and types the chosen code, a "/" and the
 * expression's key, into the field that toggle stored last. So toggle must run before a tap, which
 * uses that field without asking whether there is one.
 */
#include "features/chat/ExpressionPanel.h"

#include "engine/interface/screen.h"
#include "features/chat/records.h"
#include "ui/lists/showList.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ExpressionPanel", ExpressionPanel, void, face, autoClose, useAutoActivate, AddExpressionByString);

void ExpressionPanel::toggle(const Ref<ExpressionPanel>& panel, const Ref<InputField>& input) {
  if (!panel) return;
  panel->input = input;
  show(panel, !panel->object().active());
}

void ExpressionPanel::onCreate() {
  showCopies(face, ChatConfig::iconsList(), [this](Button& button, const auto& expression, int) {
    const Ref<Symbol> sign = button.object().getBelow<Symbol>();
    sign->symbol = expression.second.symbol;
    sign->top = sign->bottom = expression.second.colour;
    button.object().name = expression.second.symbol;
    button.onClick.add(this, [this, code = "/" + expression.first] { AddExpressionByString(code); });
  });
  screen.onFinger.add(this, &ExpressionPanel::fingerLifted);
}

// Closes the panel one frame later. At once, a tap on its own button would open it again.
void ExpressionPanel::fingerLifted(const Touch& touch) {
  if (touch.kind == Touch::up && running() && !object().box->at.has(touch.at)) after(0, &ExpressionPanel::ClosePanel);
}

void ExpressionPanel::AddExpressionByString(const std::string& code) {
  if (useAutoActivate) screen.setFocus(input);
  // A limit of 0 means no limit. With a limit of 100, a text of 98 and a code of 3, the sum of 101
  // is too long: the code is left out whole, never cut.
  if (input->limit && len16(input->text) + len16(code) > input->limit) input->key("end");
  else input->type(code);
  if (autoClose) ClosePanel();
}

}  // namespace chat
