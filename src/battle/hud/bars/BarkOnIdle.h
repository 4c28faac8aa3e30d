// Now and then a boss says a line of his conversation "bark_idle_ID", over his head, for as long as he stands.
#pragma once
#include "engine/sequence/conversation.h"
#include "stage/plot/TalkBox.h"

class Camera;
class Character;

class BarkOnIdle : public BarkUI {
 public:
  static void GiveTo(const Ref<Character>& fighter);           // unless he has nothing to say
  static std::vector<Rect> wordsSeenBy(const Camera& camera);  // numbers make room for them
  void onUpdate() override;
  void onLate() override;
  void onDisable() override;
  float silence = 3;  // seconds until his next line is due

 private:
  void bark();
  Ref<Character> speaker;
  std::string conversation;
  BarkHistory history;
  bool isBeside = false;  // a skill button
};
