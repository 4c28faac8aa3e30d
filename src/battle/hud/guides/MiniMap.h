// A small map of the battle, with an icon for each thing that asks for one.
#pragma once
#include "engine/interface/blocks.h"
#include "framework/BaseISingleton.h"

class Character;

struct IconData {
  std::string type = "New Type", icon;
  Colour color;
  int size = 16;  // with useSize; else the map's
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

// The middle of what the map shows, and how far that reaches along its x and z.
class MiniMapAnchor : public Component {
 public:
  Vec2 size{1, 1};
  Vec3 GetNormallizedPosition(Vec3 point) const;
  float GetRelativeAngle(Vec3 direction) const;  // clockwise from its forward
};

// On what is shown.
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
  Ref<Image> rImg;  // a picture on it
  int dataIndex = -1;
};

// Beside the box that is the map.
class MiniMapManager : public BaseISingleton<MiniMapManager> {
 public:
  Ref<MiniMapAnchor> anchorPoint;  // else the one tagged "MiniAnchor"
  std::vector<Ref<MiniMapIcon>> IconUse, IconStored;

  bool CreateIcon(int typeIndex, const Ref<SceneObject>& object, const std::string& texture = {});
  bool CreateIcon(std::string_view type, const Ref<SceneObject>& object, const std::string& texture = {});
  static void Track(const Character& unit, std::string_view type);  // if there is a map, and he moves on it
  void UpdateIcon();
  void onLate() override { UpdateIcon(); }

 private:
  bool findAnchor();
  Ref<MiniMapIcon> takeIcon();
  static void showSide(MiniMapIcon& icon);
  void SetPosition(MiniMapIcon& icon) const;
  void SetRotate(MiniMapIcon& icon) const;
};
