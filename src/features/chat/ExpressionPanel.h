// The expressions beside a field: each puts its code where the caret stands. A tap anywhere else puts them away.
#pragma once
#include "engine/interface/widgets.h"

namespace chat {

class ExpressionPanel : public Component {
 public:
  Ref<Button> face;  // of which there is a copy for each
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
