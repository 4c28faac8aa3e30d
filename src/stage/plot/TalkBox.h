// One spoken line at the foot of the screen, with the speaker's picture beside it.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/sequence/conversation.h"

class TalkBox : public Box {
 public:
  Ref<Image> portrait;
  Ref<Text> speaker, words;
  Ref<Symbol> more;  // a tap leads on

  void Show(const DialogueActor& actor, const std::string& text);
  void onCreate() override;
  void onUpdate() override;
  bool isNew() const;  // nobody can have read it

 private:
  Ref<Flow> panel;
  double since = 0;
};

Ref<Button> hearTaps(const Ref<SceneObject>& stage, Callback<> leadOn);  // anywhere on it, but where a button lies

// Words over a head. Whoever barks has one on him or below him.
class BarkUI : public Component {
 public:
  void Bark(const std::string& text);

 private:
  void hide();
};

std::string spoken(const std::string& idOrText);  // in the player's language
