// The expressions, the chat's emoji, for a text field. A tap on one inserts its code at the caret, a tap elsewhere closes the panel.
#pragma once
#include "engine/interface/widgets.h"

namespace chat {

class ExpressionPanel : public Component {
 public:
  Ref<Button> face;  // copied for each expression
  bool autoClose = false, useAutoActivate = true;

  static void toggle(const Ref<ExpressionPanel>& panel, const Ref<InputField>& input);
  void AddExpressionByString(const std::string& code);
  void ClosePanel() { object().setActive(false); }
  void onCreate() override;

 private:
  void fingerLifted(const Touch& touch);
  Ref<InputField> input;
};

}  // namespace chat
