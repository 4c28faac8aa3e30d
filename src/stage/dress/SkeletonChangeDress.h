// Dresses a skeleton: each of the four parts takes its slots from the skeleton of its dress, in the bundle "dress/ID".
// Slots with "_1", "_2" or "_3" in their name belong to that part, such as "head_1", all others to part 4.
#pragma once
#include <map>

#include "engine/scene/scene.h"

class Skeleton;
class SkeletonData;

using DressMap = std::map<int, std::string>;  // dress by part, 1 to 4; empty: none

class SkeletonChangeDress : public Component {
 public:
  std::string urlBefore = "default", assetStr = "Dress_SkeletonData";  // the skin in a dress, and the skeleton's name in its bundle
  DressMap dressDCache;

  const std::string& InitEquipUrl() const { return initEquipUrl; }
  void InitEquipUrl(const std::string& skin);  // the model's own skin
  void changeDress(const DressMap& dressD);
  void changeBody();
  void RevertDressOne(int part);
  void revertDressAll();
  void clearDressCache() { dressDCache.clear(); }
  static int partOf(std::string_view slot);
  void onDestroy() override;

 private:
  Ref<Skeleton> skeleton() const;
  std::map<int, Ref<SkeletonData>> skeletonDataSource;
  std::string initEquipUrl, group;
};
