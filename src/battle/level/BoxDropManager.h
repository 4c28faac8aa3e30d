// A stage's treasure boxes. The server sends what they contain, and boxes that were broken open add to the awards.
#pragma once
#include "framework/BaseISingleton.h"

struct BoxData {
  int type = 0;
  std::vector<std::string> name;  // its awards
};

class BoxDropManager : public BaseISingleton<BoxDropManager> {
 public:
  static inline std::vector<BoxData> boxDatas;  // of the current or next stage
  std::vector<int> IsOpen;                      // indices of opened boxes in boxDatas, in the order of opening

  // These two read the boxes from the reply that starts a fight.
  static void FightCopyBoxCB(const Json& p) { ResolveBox(p["user_copy_fight"]); }
  static void FightBiographiesBoxCB(const Json& p) { ResolveBox(p["user_biography_fight"]); }
  static void ResolveBox(const Json& box);

  static void RequestList(std::vector<std::string>& requestList);
  void SpawnBox();
  static std::vector<std::string> Aawards(std::vector<std::string> awards);
};

// A place where a box can appear.
class BoxAddPostion : public Component {};
