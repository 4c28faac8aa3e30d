// Dresses a skeleton: each of the four parts takes its slots from the skeleton of the dress worn there, in the bundle "dress/ID".
// A slot belongs to the first part that its name tells, "head_1"; else to the fourth.
#pragma once
#include <map>

#include "engine/scene/scene.h"

class Skeleton;
class SkeletonData;

using DressMap = std::map<int, std::string>;  // by part, 1 to 4; empty: nothing is worn there

class SkeletonChangeDress : public Component {
 public:
  std::string urlBefore = "default", assetStr = "Dress_SkeletonData";  // the skin in a dress, and its name in its bundle
  DressMap dressDCache;

  const std::string& InitEquipUrl() const { return initEquipUrl; }
  void InitEquipUrl(const std::string& skin);  // the model's own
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
