// Makes a boss say a line of the conversation "bark_idle_ID" now and then. The words are over the boss's head.
#pragma once
#include "engine/sequence/conversation.h"
#include "stage/plot/TalkBox.h"

class Camera;
class Character;

class BarkOnIdle : public BarkUI {
 public:
  static void GiveTo(const Ref<Character>& fighter);           // does nothing if the fighter has no such conversation
  static std::vector<Rect> wordsSeenBy(const Camera& camera);  // on the screen; hit numbers avoid them
  void onUpdate() override;
  void onLate() override;
  void onDisable() override;
  float silence = 3;  // seconds until the next line

 private:
  void bark();
  Ref<Character> speaker;
  std::string conversation;
  BarkHistory history;
  bool isBeside = false;  // moved aside for a skill button
};
