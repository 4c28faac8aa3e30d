// The player's titles: progress, the worn one, and the stats that titles give.
#pragma once
#include "data/player/honours.h"
#include "data/stats/Property.h"
#include "engine/core/question.h"
#include "framework/port.h"

struct TitleType {
  enum { NORMAL, SPECIAL, FLOWER };  // only special titles can be worn
};
struct TitleGenre {
  enum { first = 1000, vip = 1002, heroes = 1005, flowers = 1006 };
};
using Titles = std::vector<Ref<User_title>>;

// One record for each title, in order of first arrival.
class User_title_Manager {
 public:
  void setData(const Json& json);
  void setOneData(const Json& json);
  Ref<User_title> find(int tid) const;
  Ref<User_title> UserSpecialTitle() const;  // the worn title
  Titles ListUserTitleData;
};

class Port_Title : public Port {
 public:
  User_title_Manager user_title_manager;
  Event<Ref<Base_title>> onEquipChange;           // null: no title is worn
  Event<const std::string&, int> OnReceiveTitle;  // path of the red dot for a newly announced title

  void Load(const Json& jd);
  void Destroy() override;
  void UpdateEquipTitle() const { onEquipChange(GetUserSpecialEquipTitle()); }
  Ref<Base_title> GetUserSpecialEquipTitle() const;
  Ref<User_title> GetUserTitleByTitleID(int id) const { return user_title_manager.find(id); }
  static List<Base_title> GetBaseTitle() { return Base_title::table.all(); }
  static int seenMark(int id);  // read from the device. 0: the player hasn't looked at this new title yet, -1: no mark is stored
  static List<Base_title_order> ListBaseTitleOrder() { return Base_title_order::table.all(); }

  // Returns the highest title of a chain if the player has it, else the two highest.
  static Titles headOfChain(Titles chain);

  // --- stats
  static Property statsOf(const Base_title& row) { return row.property.empty() ? Property() : Property(row.property, {.isUpRate = true}); }
  static Property GetOwnUserProperty() { return {}; }  // the player's own titles give no stats

  // --- not used by the game yet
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
extern Question<bool()> guideSpeaks;  // a guide is speaking, so new titles wait
inline Ref<Port_Title> titles() { return port<Port_Title>(); }
