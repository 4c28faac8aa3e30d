// A painted figure: a few slots with a picture each. The animator on the same object sets its posture. The posture moves only the picture:
// the game's rules never read it.
//   Skeleton: {art: general}                       # only a body
//   Skeleton: {data: {asset: clips/SiegeCar_1}}
#pragma once
#include <optional>

#include "engine/motion/clip.h"
#include "engine/world/camera.h"

class Animator;
struct Sprite;

struct SkeletonSlot {
  std::string name;
  std::string picture = {};  // "units/knight" plays the clip's film, any other picture its own frames. Empty: the slot isn't used
  Vec2 at = {};              // place of the picture's anchor or, if it has none, of its middle
  float width = 0;           // in world units; 0: its pixels are as large as a figure's
  float depth = 0;           // higher ones are drawn first; below 0 it is also in front of anything on the figure
  float turn = 0;            // degrees
  float roll = 0;            // for a wheel: its radius
  Colour tint = {};
};

struct SkeletonSkin {
  std::string name;
  std::vector<SkeletonSlot> slots;  // they replace slots of the same name
};

class SkeletonData : public Object {
 public:
  std::vector<SkeletonSlot> slots;
  std::vector<SkeletonSkin> skins;
  float shadow = .62f;  // width of the oval shadow below it
  float agility = 1;    // how much it follows a clip's postures: a tower hardly leans
  const SkeletonSlot* attachment(std::string_view skin, std::string_view slot) const;
};

class Skeleton : public Visible {
 public:
  std::string art;         // the body, by the name of a painted unit
  Ref<SkeletonData> data;  // null: the slots of a man, which are back, body, head and weapon
  bool foe = false;        // in the enemy's colours
  bool shadow = true;
  static constexpr float hips = .3f;
  Vec2 aside;                // how far forwards and upwards the posture has moved the picture
  std::optional<Vec2> seat;  // for a rider, drawn only from the hips up: where the hips are
  Colour tint;
  bool applyRootMotion = false;
  Ref<Animator> animator;                   // null: the one on the same object
  std::vector<Ref<Skeleton>> synchronised;  // these figures play the same states as this one

  // Chooses a skin of `data`, which SetSlotsToSetupPose() then puts on, or another painted unit for the body. "default" and unknown names
  // give it its own look.
  void SetSkin(const std::string& name) { skin = name; }
  const std::string& Skin() const { return skin; }
  void SetSlotsToSetupPose();
  void SetSlotToSetupPose(std::string_view slot);
  void SetAttachment(const std::string& slot, const SkeletonSlot& attachment);
  const std::vector<SkeletonSlot>& slots();
  std::string pictureOf(const SkeletonSlot& slot) const;  // in its side's colours

  Vec2 room() const;  // its width and height, in its own units

  void Initialize(bool overwrite);  // asks for its pictures; overwrite: also resets its slots
  bool initializing();              // true until its pictures are there, for a second at most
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
  Vec3 stood;             // its position at `steppedAt`
  double steppedAt = -1;  // when its legs last moved
  float stepped = 0;      // how far it is in a step, from 0 to 1
};
