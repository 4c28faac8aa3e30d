// A stage's treasure boxes: the server says what they hold, and those that are broken open add to the awards.
#pragma once
#include "framework/BaseISingleton.h"

struct BoxData {
  int type = 0;
  std::vector<std::string> name;  // its awards
};

class BoxDropManager : public BaseISingleton<BoxDropManager> {
 public:
  static inline std::vector<BoxData> boxDatas;  // of the coming or running stage
  std::vector<int> IsOpen;                      // their places in that list, in the order of breaking

  // With the reply that starts a fight.
  static void FightCopyBoxCB(const Json& p) { ResolveBox(p["user_copy_fight"]); }
  static void FightBiographiesBoxCB(const Json& p) { ResolveBox(p["user_biography_fight"]); }
  static void ResolveBox(const Json& box);

  static void RequestList(std::vector<std::string>& requestList);
  void SpawnBox();
  static std::vector<std::string> Aawards(std::vector<std::string> awards);
};

// A spot where a box may stand.
class BoxAddPostion : public Component {};
