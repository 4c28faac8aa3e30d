// What the tutorial and the hints both lay over the game: spotlight, talk, message and their buttons, on a canvas of their own.
#pragma once
#include "features/guides/Spotlight.h"
#include "features/guides/TeachTalk.h"
#include "features/guides/targets.h"
#include "services/Language.h"

namespace guides {

// The guide's words and buttons.
class GuideBar : public Component {
 public:
  Ref<SceneObject> contentMsg;
  Ref<Text> txtMsg;
  Ref<Button> btnMsg, btnNext, btnSkip;
};

// What a step of either kind shows.
struct Pointing {
  std::string name = {};
  std::string findContTrans = {};                 // the target's path
  Finder findContFunc = {};                       // in its place
  Finder dragTo = {};                             // the target is to be dragged there
  std::function<Vec2()> followTagPosUpdata = {};  // without a target: a spot of the screen
  Vec2 touchSize = {160, 196};                    // of that spot
  EmptyType emptyType = EmptyType::Rect;
  std::string message = {}, soundKey = {};
  int talker = 0;  // who speaks
  TextId talk;
  float delayShow = 0;

  bool hasTarget() const { return findContFunc || !findContTrans.empty(); }
  Ref<SceneObject> target() const { return findContFunc ? findContFunc() : targetAt(findContTrans); }
};

class GuideLayer : public Component {
 public:
  Ref<Spotlight> spotlight;
  Ref<TeachTalk> teachTalk;
  Ref<GuideBar> bar;

  bool isSeen() const { return content->activeSelf(); }
  void onCreate() override;

 protected:
  // Popups of awards and levels, the story's scenes and loading have the player first.
  void showContent(bool wanted);
  // A target that isn't there, or is covered, holds nobody.
  void point(const Pointing& step, Spotlight::Aim how);
  void speak(const Pointing& step, std::string_view voices);
  void showMessage(const std::string& message);  // an empty one hides its box
  void silence();

 private:
  Ref<SceneObject> content;
};

}  // namespace guides
