// Widgets of the battle's screen, and functions that build and find them.
#pragma once
#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"

class Animator;
class Camera;
class InGameManager_Base;

// A box that appears and disappears with a movement. Its object's animator moves enter and leave from 0 to 1.
class Cue : public Box {
 public:
  float enter = 1, leave = 0;
  float zoom = 1;   // its size when it begins to appear
  Vec2 from, away;  // where it comes from, and where it goes
  void paint(Painter& to) override;
};

// A life bar. What was just lost stays lit for a moment.
class LifeBar : public Slider {
 public:
  void paint(Painter& to) override;
  void onEnable() override { trail = 0; }
  void onUpdate() override;

 private:
  float trail = 0;
};

// The piece of cloth behind the clock.
class Pennant : public Box {
 public:
  void paint(Painter& to) override;
};

// The picture of a skill that can't be used yet. A dark curtain over it shrinks upwards as fill goes to 1.
class CoolingImage : public Image {
 public:
  void paint(Painter& to) override;
};

// A glowing picture that can be turned. Its dark parts are invisible.
class TurningImage : public Image {
 public:
  float turn = 0;  // degrees
  void paint(Painter& to) override;
};

// A pulsing frame around a button that is ready to be pressed.
class ReadyMark : public Box {
 public:
  void paint(Painter& to) override;
};

// Colour at the edges of its place, which fades inwards.
class Vignette : public Box {
 public:
  Colour colour{theme::enemy, .5f};
  void paint(Painter& to) override;
};

inline constexpr const char* hudBundle = "battle/ui/hud";
Ref<SceneObject> hudTemplate(const std::string& name);
Ref<SceneObject> takeFromBattlePool(const Ref<SceneObject>& original, const Ref<SceneObject>& parent);
void returnToBattlePool(const Ref<SceneObject>& copy);  // if no pool takes it, it is destroyed
Ref<Camera> battleCamera();                             // null outside a battle
Ref<InGameManager_Base> battleManager();                // null outside a battle

inline Ref<SceneObject> objectOf(const Ref<Component>& part) { return part ? &part->object() : nullptr; }
inline bool isOn(const Ref<SceneObject>& object) { return object && object->activeSelf(); }
constexpr Look overScene(Look look) { return theme::outlined(look, 3); }

Ref<Box> putLayer(const Component& in, std::string name);  // as large as `in`
Ref<Ground> putGround(const Component& in, std::string name, std::string kit, Colour tint = {});
Ref<Symbol> putSymbol(const Component& in, std::string symbol, float size);
Ref<Button> putBareButton(const Component& in, std::string name);
Ref<Toggle> putToggle(const Component& in, std::string name, std::string caption, bool on);
Ref<Image> putHead(const Component& in, std::string name, const Hang& where, float size, Colour line, std::string emptySymbol);
Ref<Text> putLabel(const Component& in, std::string name, const Look& look, const Hang& where, std::string text = {});

// Makes a Cue that is hidden until it is played. motion: the name of an animation of the HUD's bundle; it runs on real time.
Ref<Cue> putCue(const Component& in, std::string name, const std::string& motion);
Ref<Animator> animate(const Component& part, const std::string& motion);
Ref<Cue> putBanner(const Component& in, std::string name, std::string words, uint32_t colour);  // a band across the screen
Routine playedThrough(Ref<Animator> animator, std::string state);  // waits until the state ends, or the object is hidden or gone

// A framed box over a darkened screen. Show and hide `dim`, and put the content into `body`.
struct Modal {
  Ref<Ground> dim;
  Ref<Flow> body;
  Ref<Text> title;
};
Modal putModal(const Component& in, std::string name, std::string title, float width);

// Shows a character's name as a picture if there is one, otherwise as words.
void showLettering(const Ref<Image>& picture, const Ref<Text>& words, const std::string& characterName);
std::string lifeText(float left, float full);  // "1,001/2,000"
std::string clockText(float seconds);          // "2:05"
void fade(const Ref<Box>& box, float to, float seconds, bool unscaled = true);
