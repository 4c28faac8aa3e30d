// Dresses a character that is put together of objects: pieces stand in for his body and head, or hang on his mount points.
#pragma once
#include "stage/dress/SkeletonChangeDress.h"

class Material;
class User_pet;
class Visible;

// On a piece that is to hang on the character's point of this name.
class Mount : public Component {
 public:
  std::string point;
};

// On a piece that is to become the character's item of this name.
class M_SkinItem : public Component {
 public:
  std::string skinItemName;
};

// On a body that gives the character's own head other materials while it is worn.
class M_BodyPartMaterial : public Component {
 public:
  struct BodyPartInfo {
    std::vector<Ref<Material>> materials, originalMaterials;
  } head;
};

// A character's points are the objects below him, by their names.
class M_MountPoints : public Component {
 public:
  bool Connect(const std::string& point, const Ref<SceneObject>& piece);
  std::vector<Ref<SceneObject>> Disconnect(std::string_view pointsBeginning);  // they then hang below the character himself
  void SetItem(const std::string& name, const Ref<SceneObject>& piece);        // in place of the one before
  Ref<SceneObject> item(const std::string& name) const;
  void RemoveItems(std::string_view beginning);

 private:
  std::vector<std::pair<std::string, Ref<SceneObject>>> attached;
  std::map<std::string, Ref<SceneObject>> items;
};

class DressUpController : public Component {
 public:
  std::string DressUpPath = "dress/";
  Ref<M_MountPoints> mountPoints;
  Ref<Visible> headRender, bodyRender;
  Ref<SceneObject> wingObj;
  std::vector<Ref<SceneObject>> weapons;  // his own
  DressMap dressDCache;
  int phase = 0;
  std::string initEquipUrl;

  void changeDressFight(const User_pet& userPet);
  void changeDress(const DressMap& dressD, bool isDressShop);  // in the shop an empty part keeps what it has
  void revertDressOne(int part);
  void revertDressAll();
  void clearDressCache() { dressDCache.clear(); }

  // Each is given the template of its piece.
  void changeBody(const Ref<SceneObject>& piece);
  void changeHead(const Ref<SceneObject>& piece);
  void changeBack(const Ref<SceneObject>& piece);
  void changeWeapon(const Ref<SceneObject>& piece);
  void ChangeWeapon(const Ref<SceneObject>& weapon);  // one that is there already

  void onCreate() override;
  void onDestroy() override;

 private:
  void loadPart(int part, void (DressUpController::*change)(const Ref<SceneObject>&));
  void revertBody();
  void revertWeapons();
  bool isOwnWeapon(const SceneObject& piece) const;
  std::string assetKey;
};
