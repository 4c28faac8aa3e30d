// Characters flash red or white when they are hit.
#pragma once
#include <map>
#include <optional>

#include "engine/core/question.h"
#include "engine/motion/curve.h"
#include "engine/world/camera.h"

class Material;
class SpriteView;

// The renderers below an object with their own materials, to restore these after a swap.
class OwnMaterials {
 public:
  void record(const SceneObject& object);  // records all renderers but particles and labels
  void record(const std::vector<Ref<Visible>>& renderers);
  void restore() const;
  template <class Change> void swap(Change change) const {
    for (const auto& [renderer, own] : all)
      if (renderer) renderer->materials = change(own);
  }

 private:
  std::vector<std::pair<Ref<Visible>, std::vector<Ref<Material>>>> all;
};

class HitShine : public Component {
 public:
  virtual void ShowRedShineEffect() = 0;
  virtual void ShowWhiteShineEffect() = 0;
  virtual void Release() = 0;
  void onDisable() override { Release(); }
  static void CopyMaterialProterties(const Material& from, Material& to, const std::string& property, std::string_view propertyType);

 protected:
  OwnMaterials renderMaterialDict;
};

struct HitShineTint {  // for one colour of a material
  std::string property;
  Colour whiteColor{0x877501, 0}, redColor{0xFF0000, 0};
  bool useCurve = false, useAlphCurve = false, isAdd = true;
};
struct HitShineSettings {
  std::string shader;
  std::vector<HitShineTint> tints{{.property = "_Color"}, {.property = "_Black", .useCurve = true, .useAlphCurve = true}};
  AnimationCurve propertyCurve = AnimationCurve::EaseInOut(0, 1, 1, 0);
  float curveTime = .35f;
};
extern Question<std::optional<HitShineSettings>()> battleHitShine;

// For skeletons: tinted copies replace the materials until the tint has faded.
class CharacterHitShineSkeletonEffect : public HitShine {
 public:
  bool useFightHubConfig = true;
  HitShineSettings settings;
  bool isInEffect = false;

  void ShowRedShineEffect() override { ShowEffect(&HitShineTint::redColor); }
  void ShowWhiteShineEffect() override { ShowEffect(&HitShineTint::whiteColor); }
  void Release() override;
  void onEnable() override;
  void onFixed() override;

 private:
  Routine InitHitShineMaterial();
  void ShowEffect(Colour HitShineTint::*colour);
  void ProcessMaterialColor();
  Ref<Material> copyOf(const Ref<Material>& source);

  std::vector<std::pair<Ref<Material>, Ref<Material>>> copyMaterialDict;
  Colour HitShineTint::*currentColor = &HitShineTint::redColor;
  float currentDuration = 0;
  bool isInitHitShineMaterial = false;
};

// For everything else: adds a shining material, or turns the picture red and back.
class CharacterHitShineEffect : public HitShine {
 public:
  bool useMaterial = false;
  Ref<Material> whiteShineMaterial, redShineMaterial;
  std::string _instensityProperty = "_AllPower";
  AnimationCurve _intensityCurve1 = AnimationCurve::EaseInOut(0, 1.5f, 1, 0);
  float _instensityTime = .35f;
  Ref<SpriteView> spRer;

  void InitHitShineMaterial();  // with useMaterial, nothing shines before this call
  void ShowRedShineEffect() override;
  void ShowWhiteShineEffect() override;
  void Release() override;
  void onFixed() override;

 private:
  void ShowEffect(const Ref<Material>& material);
  Ref<Material> tempWhiteShineMaterial, tempRedShineMaterial, shining;
  float duration = 0;
};
