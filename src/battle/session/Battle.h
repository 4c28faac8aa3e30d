// One battle, from its launch until it closes: the kind of fight, both sides as they enter, the loot so far, and the outcome.
// GameInfo::battle() returns the present one.
#pragma once
#include <set>

#include "battle/session/FightStartType.h"

class Character;
class FightDataVo;

using Fighters = std::vector<Ref<FightDataVo>>;

struct CrewedCar {
  Ref<FightDataVo> car;
  Fighters crew;
};

struct Side : CrewedCar {
  Fighters idols, towers, beasts;
  std::vector<CrewedCar> waiting;  // the wagons that follow once this one has fallen
};

// What the player has gained so far.
struct Loot {
  int worth = 0, diamond = 0;                       // gold and diamonds that were picked up
  std::vector<int> awardsNum;                       // how many of each of the descriptor's listAwards
  std::map<int, int> awardsNumDic;                  // kills by enemy type
  int AddAwardNum(const Ref<FightDataVo>& killed);  // counts the kill, and returns the gold so far
  void AddAwardNum(int id);                         // adds one of the descriptor's listAwards, by its index
  void reachAwards();
  int GetTotalAward() const;
};

// An offer to watch an advertisement for more awards. It comes with the reply to the fight's report.
struct AdBtnInfo : Object {
  explicit AdBtnInfo(const Json& data = {});
  int open = 0, needAd = 0, ratio = 0, type = 0;
  std::string award, sdkId, txt, pic;
};

// The state of both sides.
struct FieldState {
  struct Fighter {
    int id = 0;
    std::string picture;
    float life = 0;  // the share that is left, 0 to 1
  };
  std::vector<Fighter> own = {};
  std::set<int> beaten = {};  // numbers of waves
  std::string foesLeft = {};  // the enemies that are left, as enemy data
  int felled = 0, foes = 0;
  float lifeTaken = 0, foesLife = 0;
  float mainstay = 0;  // the share of life left to the player's wagon or, on foot, to the hero
  bool onFoot = false;
};

struct Outcome {
  std::optional<bool> isWin;        // no value: undecided, or given up
  std::optional<bool> verdict;      // like isWin, but set as soon as the fight is decided, some seconds before the result opens
  std::optional<FieldState> field;  // both sides when the fight was decided, before all units were removed
  std::string failureCause;
  bool hasAddWards = false, isFirstLost = false;
  Ref<AdBtnInfo> adInfo;
  Ref<FightReturnVo> back;  // where the main screen goes; null: to the town
};

class Battle : public Object {
 public:
  Battle();
  explicit Battle(const Ref<FightStartTypeBase>& descriptor);
  ~Battle() override;

  const Ref<FightStartType> kind;
  Side mine, theirs;
  Loot loot;
  Outcome outcome;
  std::vector<Ref<Character>> BuffSummonEnemyList;  // summoned by buffs; the opponents among them die when the fight ends

  FightStartTypeBase& descriptor() const;
  void BuffSummonKillAllEnemy();
};
