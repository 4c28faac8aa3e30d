// The hunt: stages that other leaders hold. Wounds don't heal until the player resets the run.
#pragma once
#include "data/stages/experience.h"
#include "features/stages/trials/attempts.h"
#include "framework/port.h"

namespace sidemodes {

class Port_Hunt : public Port {
 public:
  using Stage = Ref<User_experience_hunt>;
  void Load(const Json& json);
  void LoadNum(const Json& json) { fill(*userExperienceHuntNum, json); }
  void Destroy() override { queue.clear(); }

  Event<> onValueChanged;
  bool isRefresh = false;  // the next records replace all earlier ones
  Ref<User_experience_hunt_num> userExperienceHuntNum = make<User_experience_hunt_num>();

  Stage GetUserByBaseID(int ehid) const;
  Stage GetUserBychapter(int chapter) const;
  Stage GetIsOpenByAll() const;
  Stage GetUserByPass() const;  // the first stage that isn't passed
  Stage GetUserHuntByOpen() const;
  Stage GetUserHuntByLast(int chapter) const;
  bool GetIsFightBychapter(int chapter) const;
  bool hasFullBox(int chapter) const;  // a passed stage's box isn't collected yet
  static Ref<Base_experience_hunt> Get_seq_Last(int chapter);
  bool isChapterLocked(const Base_experience_hunt& firstStage) const;
  int indexJump(const std::vector<Ref<Base_experience_hunt>>& rows) const;  // the row to which the list scrolls

  int resetsLeft() const;
  story::AttemptOffer resetsOnSale(Callback<> onSuccess = {}) const;
  void BuyNumTip(Callback<> onSuccess) const { story::offerAttempts(resetsOnSale(onSuccess)); }
  void fight(const Stage& stage);

 private:
  template <class Which> Stage first(Which which) const {
    for (const Stage stage : queue)
      if (which(*stage)) return stage;
    return nullptr;
  }
  Records<User_experience_hunt, &User_experience_hunt::id> queue;
};
inline Ref<Port_Hunt> hunt() { return port<Port_Hunt>(); }

}  // namespace sidemodes
