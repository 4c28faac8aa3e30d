// What the tutorial and the hints both show over the game: spotlight, talk, message and buttons, on a canvas of their own.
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

// What a hint or a step of the tutorial shows.
struct Pointing {
  std::string name = {};
  std::string findContTrans = {};                 // the target's path
  Finder findContFunc = {};                       // finds the target, in place of findContTrans
  Finder dragTo = {};                             // where to drag the target
  std::function<Vec2()> followTagPosUpdata = {};  // without a target: a place on the screen
  Vec2 touchSize = {160, 196};                    // size of the place that followTagPosUpdata returns
  EmptyType emptyType = EmptyType::Rect;
  std::string message = {}, soundKey = {};
  int talker = 0;  // the speaker's id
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
  // Shows or hides the guide. Popups with a PopupHold and story scenes hide it, too. While something loads, it doesn't appear.
  void showContent(bool wanted);
  // Points at the step's target. If it is missing or covered, nothing is blocked.
  void point(const Pointing& step, Spotlight::Aim how);
  void speak(const Pointing& step, std::string_view voices);
  void showMessage(const std::string& message);  // empty: hides the box
  void silence();

 private:
  Ref<SceneObject> content;
};

}  // namespace guides
