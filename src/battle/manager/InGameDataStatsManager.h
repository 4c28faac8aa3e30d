// Counts what each unit does in a battle, for the statistics panel and for the report to the server.
#pragma once
#include <map>

#include "framework/BaseISingleton.h"

class BattleStageObject;
class Character;
enum class MoveType : int;
enum class StageObjectTag : int;

// The damage table. Group 0 is the player's side, 1 the opponent's.
class BattleStatsInfo {
 public:
  struct Data : Object {
    int hashCode = 0, lv = 0, career = 0, part = 0, quality = 0, group = 0;
    std::string name, icon;
    bool isSiege = false;
    Reactive<float> hut_absorb, attack, skill, reply;  // damage taken; dealt by attacks; dealt by skills; healing, below 0
    float totalDamage() const { return attack() + skill(); }
  };
  std::map<int, std::vector<Ref<Data>>> gameData;  // units by group, in order of entry
  Event<const Ref<Data>&> onAdded;

  void AddGameBattleInfo(const Ref<Data>& data);
  Ref<Data> GetGameData(int group, int hashCode) const;
  std::vector<Ref<Data>> GetGroup(int group) const;
  float GetTotalDamage(int group) const;
  float GetMaxtDamage(int group) const;
  float GetHurtPercentage(int group, int hashCode) const;
};

// A record of the fight, by which the server can check whether its result was possible.
class GameBattleInfo : public Object {
 public:
  enum class DataType { Start, End };
  struct RoleInfo {
    float time = 0;
    int petID = 0;
    std::string name;
    int lv = 0, hp = 0;
    float block = 0, mResis = 0, pResis = 0;
    int atk = 0, energy = 0;
    std::string jsonData;
  };
  struct AttackInfo {
    RoleInfo attack, hurt;
    int hurtNumber = 0;
    bool isImmunity = false;
  };
  using Hits = std::vector<std::pair<std::string, AttackInfo>>;  // one for each kind of unit, in order of entry
  using Units = std::vector<Ref<Character>>;

  GameBattleInfo(std::string dataName, int uid, std::string name) : dataName(std::move(dataName)), uid(uid), name(std::move(name)) {}
  std::string dataName;
  int uid;
  std::string name, gameTime;
  std::vector<RoleInfo> rolesBase, rolesStart, rolesEnd;
  Hits attackInfoMaxs, attackInfoMins;  // the hardest hits by the player's side, the weakest hits on it

  void AddRoleBaseInfo(float time, const Units& characters);
  void AddRoleInfo(DataType type, float time, const Units& characters);
  static void UpdateRoleInfo(RoleInfo& roleInfo, const Ref<Character>& character, float time);
  void CheckHurtMaxs(float time, const Ref<Character>& hit, const Ref<Character>& hurt, bool isImmunity, int hurtNum);
  void CheckHurtMins(float time, const Ref<Character>& hit, const Ref<Character>& hurt, bool isImmunity, int hurtNum);
  std::string ToJson();
};

class InGameDataStatsManager : public BaseISingleton<InGameDataStatsManager> {
 public:
  enum AttackType { Other, Attack, Skill };
  Ref<GameBattleInfo> gameBattleInfo;
  BattleStatsInfo battleStatsInfo;
  static Ref<GameBattleInfo> runRecord() { return IsValid() ? I()->gameBattleInfo : nullptr; }
  void CountGameData(int attackGroup, int attackHashCode, int hurtGroup, int hurtHashCode, int attackType, float value);
};

namespace BattleUtility {
void AddGameDataStatistics(const Ref<Character>& character);
int GetGameDataStatsGroup(const Ref<BattleStageObject>& battleStageObject);
int GetGameDataStatsGroup(StageObjectTag stageObjectTag);
void CountGameHitData(const Ref<BattleStageObject>& hit, const Ref<BattleStageObject>& hur, MoveType moveType, float value);
}  // namespace BattleUtility
