// A painted figure: a few slots with a picture each, held as the animator beside it says. Only its picture moves: no rule reads it.
//   Skeleton: {art: general}                       a body and nothing else
//   Skeleton: {data: {asset: clips/SiegeCar_1}}
#pragma once
#include <optional>

#include "engine/motion/clip.h"
#include "engine/world/camera.h"

class Animator;
struct Sprite;

struct SkeletonSlot {
  std::string name;
  std::string picture = {};  // "units/knight" plays the clip's film; any other stands still. None: the slot is empty
  Vec2 at = {};              // of its anchor; a picture without one hangs by its middle
  float width = 0;           // in the world; else its pixels are as large as a figure's
  float depth = 0;           // further back is drawn first; below 0 it lies in front of what stands on the figure too
  float turn = 0;            // degrees
  float roll = 0;            // a wheel: its radius
  Colour tint = {};
};

struct SkeletonSkin {
  std::string name;
  std::vector<SkeletonSlot> slots;  // in place of those of the same name
};

class SkeletonData : public Object {
 public:
  std::vector<SkeletonSlot> slots;
  std::vector<SkeletonSkin> skins;
  float shadow = .62f;  // how wide the oval below it is
  float agility = 1;    // how much of a clip's postures it follows: a tower hardly leans
  const SkeletonSlot* attachment(std::string_view skin, std::string_view slot) const;
};

class Skeleton : public Visible {
 public:
  std::string art;         // the body, by the name of a painted unit
  Ref<SkeletonData> data;  // else the slots of a man: back, body, head, weapon
  bool foe = false;        // in the other side's colours
  bool shadow = true;
  static constexpr float hips = .3f;
  Vec2 aside;                // how far forwards and upwards of its place the figure was last drawn: its postures move nothing else
  std::optional<Vec2> seat;  // of a rider: he shows from his hips up, and they are here
  Colour tint;
  bool applyRootMotion = false;
  Ref<Animator> animator;                   // else the one beside it
  std::vector<Ref<Skeleton>> synchronised;  // play what this one plays

  // A skin of its data, else a painted unit of that name for its body; "default" and what it doesn't know are its own looks.
  void SetSkin(const std::string& name) { skin = name; }
  const std::string& Skin() const { return skin; }
  void SetSlotsToSetupPose();
  void SetSlotToSetupPose(std::string_view slot);
  void SetAttachment(const std::string& slot, const SkeletonSlot& attachment);
  const std::vector<SkeletonSlot>& slots();
  std::string pictureOf(const SkeletonSlot& slot) const;  // in its side's colours

  Vec2 room() const;  // how wide and high it stands, in its own units

  void Initialize(bool overwrite);  // asks for its pictures; overwrite: it is dressed anew
  bool initializing();              // until they are there, for a second at most
  void onEnable() override;
  void onLate() override;

  void draw(const Camera& camera) override { drawSlots(camera, false); }
  float frontBy() const override;
  Vec3 extent() const override;
  void drawFront(const Camera& camera) override { drawSlots(camera, true); }

 private:
  struct Stand;
  std::vector<SkeletonSlot> setupPose() const;
  std::string inColours(std::string picture) const;
  bool askForPictures();
  Stand stand(const Camera& camera);
  float steps(const Pose& pose);
  void drawSlots(const Camera& camera, bool front);
  void drawSlot(const SkeletonSlot& slot, const Stand& stand) const;
  void drawWalking(const Sprite& sprite, Rect painted, float pixel, const SkeletonSlot& slot, const Stand& stand) const;

  std::string skin;
  std::vector<SkeletonSlot> worn;
  Ref<Animator> leader;
  double waitsUntil = 0;
  Vec3 stood;             // where his legs have carried him
  double steppedAt = -1;  // when
  float stepped = 0;      // how far he is in a step, from 0 to 1
};
