// The trial of the famous heroes: the hero of each day, and how often the player has fought them.
#pragma once
#include "data/stages/famous.h"
#include "framework/port.h"

class HeroContentsPort : public Port {
 public:
  void Load(const Json& json);
  void LoadShow(const Json& json);

  static Ref<Base_copyactivity_famous> GetBaseCopyCctivityFamous(int id);
  Ref<User_copyactivity_famous_show> GetUserCopyActivityFamousShow(int cid) const;
  Ref<User_copyactivity_famous> GetUserCopyActivityFamous(int cid) const { return records.find(cid); }

  // Today's entry in the schedule, or null.
  Ref<User_copyactivity_famous_show> GetNowUserCopyActivityFamousShow() const;
  Ref<Base_copyactivity_famous> BaseCopyCctivityFamous() const { return GetBaseCopyCctivityFamous(todays()); }
  Ref<User_copyactivity_famous> GetNowUserCopyActivityFamous() const { return records.find(todays()); }

  std::vector<Ref<User_copyactivity_famous_show>> UserCopyActivityFamousShow;
  Event<Ref<User_copyactivity_famous>> onValueChanged;

 private:
  int todays() const;
  Records<User_copyactivity_famous, &User_copyactivity_famous::cid> records;
};
