// Texts in the player's language, for hand-made scenes.
//   components: {Text: {}, Localize: {term: Cover/enter}}
//   components: {TextButton: {kind: gold, term: Cover/login, onClick: {call: OnClickLogin, on: Cover}}}
#pragma once
#include "engine/interface/widgets.h"

// Translates the box beside it: a text, an input field's hint or a sign's name.
class Localize : public Component {
 public:
  std::string term;
  void onEnable() override;
};

class TextButton : public Button {
 public:
  TextButton() {
    along = side = .5f;
    gap = 10;
  }
  std::string term;
  void onCreate() override;
};
