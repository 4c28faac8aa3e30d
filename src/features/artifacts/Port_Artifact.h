// The player's artifacts and wishes. At grade 1 an artifact's points are activated; from grade 2 on they are stars, lit one by one.
#pragma once
#include <array>
#include <optional>

#include "data/collections/artifacts.h"
#include "data/stats/Property.h"
#include "framework/port.h"

// The stats that artifacts add to the leader and to all other heroes.
struct StatPair {
  Property role, heroes;
  void add(const std::string& ofRole, const std::string& ofHeroes);
  StatPair operator+(const StatPair& other) const { return {role + other.role, heroes + other.heroes}; }
  StatPair operator*(float factor) const { return {role * factor, heroes * factor}; }
  const Property& of(bool mainRole) const { return mainRole ? role : heroes; }
};

class Port_Artifact : public Port {
 public:
  enum PointState { locked, ready, activated };
  static constexpr int anyArtifact = -1;

  Records<User_artifact, &User_artifact::aid> queueNotSort;  // in the order of their arrival
  Records<User_artifact_wish_log, &User_artifact_wish_log::aid> listUserArtifactWishLog;
  Ref<User_artifact_wish> userWish;
  Ref<User_mission_addup> userMissionAddup;
  Event<> onValueChanged;

  void Load(const Json& json);
  void LoadAddup(const Json& json);
  void LoadUserArtifactWish(const Json& json);
  void LoadUserArtifactWishLog(const Json& json);
  Ref<User_artifact> GetUserAritfact(int aid) const { return queueNotSort.find(aid); }

  // --- points and stars. Prices are the same for all artifacts, so their rows are found by grade alone.
  static PointState StateOf(const User_artifact& ua, int point);
  static Ref<Base_artifact_spec> SelectFirstBase(int id) { return Base_artifact_spec::table.find(id); }
  static Ref<Base_artifact_upgrade> NextGrade(const User_artifact& ua);
  static Ref<Base_artifact_star_upgrade> Star(const User_artifact& ua, int index);  // index: from 0, within the grade
  static int GetActivityNum(const User_artifact& ua);
  int GetActivityNum(int aid) const;
  int GetArtifactSpecNum(int tipType) const;
  static bool IsUserArtifactActivedAll(const User_artifact& ua) { return GetActivityNum(ua) == int(ua.spec.size()); }
  static bool IsUpgradeItemEnough(const std::string& cost);
  bool IsCheckCurArtifactActivity(int aid) const;
  bool IsCheckArtifactActivity() const;
  bool IsCheckCurArtifactEvo(int) const { return false; }
  bool IsCheckArtifactEvo() const { return false; }
  bool IsArtifactDiskRed(int aid) const;
  bool IsArtifactDiskRed() const;

  // --- soul
  static List<Base_artifact_soul> SelectBaseSouls(int aid);
  static Ref<Base_artifact_soul> SelectFirstBaseSoul(int aid, int slv);
  static Ref<Base_artifact_soul> SelectFirstBaseSoulSp(int aid, float sp);  // the first level with a factor above `sp`
  static bool IsCheckSoulMax(float rate);  // the player holds at least `rate` per cent of the possible soul points
  static bool IsCheckSoulSave();
  bool IsSoulActived(int aid) const { return GetActivityNum(aid) > 7; }
  bool IsChectSoulLvMax(int aid) const;  // true if there is a higher level
  bool TakesSoul() const;                // at least one artifact can still be fed

  // --- wishes
  static std::vector<Ref<Base_artifact_wish>> WishesOf(int aid);
  int FreeWishesLeft(const Base_artifact_wish& wish) const;
  bool IsCanWish(const User_artifact& ua) const;
  List<User_artifact_wish_log> GetUserArtifactWishByAid(int aid) const;
  Ref<User_artifact_wish_log> GetUserArtifactWishByID(int id) const { return listUserArtifactWishLog.find(id); }
  Ref<User_artifact_wish_log> GetUserArtifactWishOnWished(int aid = anyArtifact) const { return findWish(aid, true); }
  Ref<User_artifact_wish_log> GetUserArtifactWishOnWishing(int aid = anyArtifact) const { return findWish(aid, false); }

  // --- stats. The sums over the player's own artifacts are kept until one changes.
  static StatPair GetArtifactProperty(const User_artifact& ua);
  static StatPair GetArtifactPropertySoul(int aid, int slv);
  static StatPair GetDiskProperty(const User_artifact& ua);
  static StatPair GetUpgradeProperty(const User_artifact& ua);
  StatPair GetArtifactPropertyAll(const List<User_artifact>& list, bool isPlayer);
  StatPair GetUserDiskProperty(const List<User_artifact>& list, bool isPlayer);
  static StatPair GetUserDiskProperty(const List<User_artifact>& list, int index);  // index: the id of one artifact, less 1; -1: all
  StatPair GetUserDiskUpgradeProperty(const List<User_artifact>& list, bool isPlayer);

 private:
  Ref<User_artifact_wish_log> findWish(int aid, bool isOver) const;
  std::optional<StatPair> selfPro, caheUserDiskProperty, caheUserUpgradeProperty;
};

inline Ref<Port_Artifact> artifacts() { return port<Port_Artifact>(); }
