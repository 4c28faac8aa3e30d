// A condition for pressing a button. While it isn't met, the button is grey, and a press only says what is missing:
//   needs(btnForge, this, [this](bool tell) { return costLine->canPay(tell); });
//   needs("OnClickConfirm", this, &Forge::ready);   the button of that operation, in the owner or on its page's wall
// The condition is checked in each frame in which the button is visible, so nothing has to be called after a change.
#pragma once
#include "engine/interface/widgets.h"

class Needs : public Component {
 public:
  Callback<bool, bool&> asked;  // (tell, isMet): sets isMet. tell: after a press, shows the player what is missing
  bool met(bool tell) const;
  void onLate() override;
};

Ref<Button> buttonOf(const Component& view, std::string_view operation);

template <class C, class F> void needs(const Ref<Button>& button, C* owner, F met) {
  if (button)
    button->object().getOrAdd<Needs>()->asked = {owner, [owner, met](bool tell, bool& isMet) {
                                                   if constexpr (std::is_member_function_pointer_v<F>) isMet = (owner->*met)(tell);
                                                   else isMet = met(tell);
                                                 }};
}
template <class C, class F> void needs(const char* operation, C* owner, F met) { needs(buttonOf(*owner, operation), owner, met); }
