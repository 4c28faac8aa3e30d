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

Ref<Button> hearTaps(const Ref<SceneObject>& stage, Callback<> leadOn);  // calls leadOn at each tap on the stage, except on buttons

// Words above a head. The speaker's object has this component, or one below it.
class BarkUI : public Component {
 public:
  void Bark(const std::string& text);

 private:
  void hide();
};

std::string spoken(const std::string& idOrText);  // the text with this id in the player's language; otherwise the words as given
