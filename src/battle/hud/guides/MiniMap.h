// A small map of the battle, with icons for its units.
#pragma once
#include "engine/interface/blocks.h"
#include "framework/BaseISingleton.h"

class Character;

struct IconData {
  std::string type = "New Type", icon;
  Colour color;
  int size = 16;  // only with useSize; otherwise MiniMap::iconSize
  bool useSize = false, initRotation = false, updatePosition = false, updateRotation = false;
};

// The kinds of icons.
class MiniMap : public Object {
 public:
  int iconSize = 16;
  std::vector<IconData> IconDataList;
  static Ref<MiniMap> Instance();
  int GetIconData(std::string_view type) const;  // -1: there is none
  std::vector<std::string> iconTypes() const;
};

// The centre of the area that the map shows. size: its length along x and z.
class MiniMapAnchor : public Component {
 public:
  Vec2 size{1, 1};
  Vec3 GetNormallizedPosition(Vec3 point) const;
  float GetRelativeAngle(Vec3 direction) const;  // degrees, clockwise from the anchor's forward direction
};

// A component of each object that the map shows.
class MiniMapItem : public Component {
 public:
  int iconTypeIndex = -1;
  bool autoCreate = false, init = false;
  bool IsDead() const;
  void onStart() override;
};

class MiniMapIcon : public Symbol {
 public:
  Ref<MiniMapItem> item;
  Ref<Image> rImg;  // a picture on the icon
  int dataIndex = -1;
};

// The map. Its object needs a box.
class MiniMapManager : public BaseISingleton<MiniMapManager> {
 public:
  Ref<MiniMapAnchor> anchorPoint;  // null: the one tagged "MiniAnchor"
  std::vector<Ref<MiniMapIcon>> IconUse, IconStored;

  bool CreateIcon(int typeIndex, const Ref<SceneObject>& object, const std::string& texture = {});
  bool CreateIcon(std::string_view type, const Ref<SceneObject>& object, const std::string& texture = {});
  static void Track(const Character& unit, std::string_view type);  // does nothing without a map, or for units on a wagon
  void UpdateIcon();
  void onLate() override { UpdateIcon(); }

 private:
  bool findAnchor();
  Ref<MiniMapIcon> takeIcon();
  static void showSide(MiniMapIcon& icon);
  void SetPosition(MiniMapIcon& icon) const;
  void SetRotate(MiniMapIcon& icon) const;
};
