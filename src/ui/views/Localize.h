// What hand-made scenes speak with, in the player's language.
//   components: {Text: {}, Localize: {term: Cover/enter}}
//   components: {TextButton: {kind: gold, term: Cover/login, onClick: {call: OnClickLogin, on: Cover}}}
#pragma once
#include "engine/interface/widgets.h"

// Beside a text, a field with a hint or a sign with a name.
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
