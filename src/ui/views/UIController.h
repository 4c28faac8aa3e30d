// The root of the interface: its canvases, what the finger is on, the sounds of clicks, and the back key.
#pragma once
#include "engine/interface/screen.h"

class UIController : public Component {
 public:
  Ref<Canvas> canvasMain, canvasFront;
  static inline Ref<UIController> instance;  // the latest; null: no scene has an interface
  static inline int innum = 0;

  static void SetShowHide(bool isShow);
  static void SetUICameraActive(bool isShow) { SetShowHide(isShow); }
  static bool CheckGuiRaycastObjects(std::string_view excludeTag = {});  // the finger is on the interface
  static bool CheckGuiRaycastByObject(const Ref<SceneObject>& object);   // the finger is on this object, or it is gone or hidden

  // Returns the canvas with this tag, and creates it if the scene has none. From bottom to top: "CanvasMain", "CanvasFront",
  // "CanvasTop" for loading, "CanvasDialog" for questions, "CanvasAlert" for urgent messages. CanvasTop and CanvasAlert outlive scenes.
  static Ref<SceneObject> canvas(const std::string& tag);

  void onCreate() override;
  void onDestroy() override;
};

// A control's name ends with its click sound: btn_close plays "close". A name without "_" plays "C".
struct UISoundController {
  static std::string soundOf(std::string_view name);
  static void start();
};

// Gives the control beside it another click sound.
class SoundCell : public Component {
 public:
  std::string soundCellName;
};

// The back key closes one thing: an open list of choices, a popup that is part of a page, or the topmost view. If the player waits for a
// view or a reply, it ends the waiting instead. It does nothing while taps are blocked, except that it cancels a view that still loads.
// In lessons it presses only the back arrow, and only if the lesson's hand points there.
void backKey();
Ref<class UIView> topView();                               // the topmost view that "back" can close
bool isUncoveredTopView(const Ref<class UIView>& page);    // no popup or panel covers it
std::vector<int> drawingOrder(const SceneObject& object);  // of two objects, the greater is on top
extern Question<void()> backWithNothingOpen;
extern Question<bool(Vec2 spot)> lessonPointsAt;  // a lesson's hand points to this spot

// Blocks taps while views move.
struct UIViewNoTouch {
  static void OnShow(const Ref<SceneObject>& parent);
  static void OnHide();
  static bool isOn();
};
