// The root of the interface on the screen: its canvases, and what a finger is on. It also answers clicks with their sounds.
#pragma once
#include "engine/interface/screen.h"

class UIController : public Component {
 public:
  Ref<Canvas> canvasMain, canvasFront;
  static inline Ref<UIController> instance;  // the latest; none without a scene that has an interface
  static inline int innum = 0;

  static void SetShowHide(bool isShow);
  static void SetUICameraActive(bool isShow) { SetShowHide(isShow); }
  static bool CheckGuiRaycastObjects(std::string_view excludeTag = {});  // the finger is on the interface
  static bool CheckGuiRaycastByObject(const Ref<SceneObject>& object);   // on it, or it closed itself

  // The canvas with a tag: the scene's, else one made now. From the lowest: "CanvasMain", "CanvasFront",
  // "CanvasTop" for what is being loaded, "CanvasDialog" for questions, "CanvasAlert" for what can't wait. The third and the last outlive
  // their scene.
  static Ref<SceneObject> canvas(const std::string& tag);

  void onCreate() override;
  void onDestroy() override;
};

// The last part of a control's name is its click's sound: btn_close plays "close", a plain name "C".
struct UISoundController {
  static std::string soundOf(std::string_view name);
  static void start();
};

// Beside a control: a sound of its own.
class SoundCell : public Component {
 public:
  std::string soundCellName;
};

// The back key closes one thing: an open list of choices, a popup that is part of a page, or the view that is drawn last. While a result is
// played out it waits, and in the lessons it presses only the arrow to which the hand points.
void backKey();
Ref<class UIView> topView();                          // of those that "back" closes the one that is drawn last
bool liesOpen(const Ref<class UIView>& page);         // it is the top view, and nothing of its own lies over it either
std::vector<int> drawnAt(const SceneObject& object);  // what comes later lies over it; begins with its canvas's order
extern Question<void()> backAtHome;                   // there was nothing to go back from
extern Question<bool(Vec2 spot)> lessonPointsAt;      // its hand wants him to press there

// While views move nobody taps into them.
struct UIViewNoTouch {
  static void OnShow(const Ref<SceneObject>& parent);
  static void OnHide();
  static bool isOn();
};
