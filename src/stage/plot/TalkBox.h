// One spoken line at the bottom of the screen, with the speaker's picture beside it.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/sequence/conversation.h"

class TalkBox : public Box {
 public:
  Ref<Image> portrait;
  Ref<Text> speaker, words;
  Ref<Symbol> more;  // says that a tap continues

  void Show(const DialogueActor& actor, const std::string& text);
  void onCreate() override;
  void onUpdate() override;
  bool isNew() const;  // the line has only just appeared, so taps don't skip it

 private:
  Ref<Flow> panel;
  double since = 0;
};

// Calls leadOn at each tap on the stage, except on buttons and while the line on the stage isNew().
Ref<Button> hearTaps(const Ref<SceneObject>& stage, Callback<> leadOn);

// Words above a head. The component is on the speaker's object or below it.
class BarkUI : public Component {
 public:
  void Bark(const std::string& text);

 private:
  void hide();
};

std::string spoken(const std::string& idOrText);  // the text with this id in the player's language; otherwise the words as given
