// The player's titles: how far he is with each, which one he wears, and what a list of them is worth.
#pragma once
#include "data/player/honours.h"
#include "data/stats/Property.h"
#include "engine/core/question.h"
#include "framework/port.h"

struct TitleType {
  enum { NORMAL, SPECIAL, FLOWER };  // only special ones are worn
};
struct TitleGenre {
  enum { first = 1000, vip = 1002, heroes = 1005, flowers = 1006 };
};
using Titles = std::vector<Ref<User_title>>;

// At most one record for each title, in the order of their first arrival.
class User_title_Manager {
 public:
  void setData(const Json& json);
  void setOneData(const Json& json);
  Ref<User_title> find(int tid) const;
  Ref<User_title> UserSpecialTitle() const;  // the worn one
  Titles ListUserTitleData;
};

class Port_Title : public Port {
 public:
  User_title_Manager user_title_manager;
  Event<Ref<Base_title>> onEquipChange;           // null: he wears none
  Event<const std::string&, int> OnReceiveTitle;  // the path of the dot that a title, just announced, lights

  void Load(const Json& jd);
  void Destroy() override;
  void UpdateEquipTitle() const { onEquipChange(GetUserSpecialEquipTitle()); }
  Ref<Base_title> GetUserSpecialEquipTitle() const;
  Ref<User_title> GetUserTitleByTitleID(int id) const { return user_title_manager.find(id); }
  static List<Base_title> GetBaseTitle() { return Base_title::table.all(); }
  static int seenMark(int id);  // kept on the device: 0 while he hasn't looked at a title that he has earned, -1 without one
  static List<Base_title_order> ListBaseTitleOrder() { return Base_title_order::table.all(); }

  // --- chains: the best one that he has, or the one that he works towards and the one before it
  static Titles headOfChain(Titles chain);

  // --- stats
  static Property statsOf(const Base_title& row) { return row.property.empty() ? Property() : Property(row.property, {.isUpRate = true}); }
  static Property GetOwnUserProperty() { return {}; }  // his own titles are honours: they make nobody stronger

  // --- nothing in the game asks these yet
  bool isEquipUserSpecialEquipTitle() const { return bool(user_title_manager.UserSpecialTitle()); }
  static Titles GetLastTitleAndNextTitle(int genre, int type, const Titles& list);
  static Titles GetLastTitleAndNextTitleGroup(const Titles& list, int type);
  static Titles GetListUserTitleDataFromJson(const Json& data);
  static List<Base_title> GetListBaseTitleFromUserTitleData(const User_title& utd);
  static Titles GetAddPropListUserTitle(const Titles& list, int type);
  static Ref<User_title> Find1002PropertyTitle(const Titles& list);
  static Property GetPropertyFromListUserTitleData(const Titles& list);
  static Property GetPropertyTitleFromJsonData(const Json& data);
};
extern Question<bool()> guideSpeaks;  // a new title waits for the end of it
inline Ref<Port_Title> titles() { return port<Port_Title>(); }
