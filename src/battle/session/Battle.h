// One battle, from its launch until it closes: what is fought, both sides as they enter, what it has brought so far, and how it ended.
// GameInfo tells which one is present.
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
  std::vector<CrewedCar> waiting;  // the cars that follow when this one has fallen
};

// What the player has taken on the way.
struct Loot {
  int worth = 0, diamond = 0;                       // picked up
  std::vector<int> awardsNum;                       // of each of the descriptor's listAwards
  std::map<int, int> awardsNumDic;                  // kills by enemy type
  int AddAwardNum(const Ref<FightDataVo>& killed);  // the gold so far
  void AddAwardNum(int id);                         // one of the awards on the way
  void reachAwards();
  int GetTotalAward() const;
};

// The offer to watch an advertisement for more, from the reply to the fight's report.
struct AdBtnInfo : Object {
  explicit AdBtnInfo(const Json& data = {});
  int open = 0, needAd = 0, ratio = 0, type = 0;
  std::string award, sdkId, txt, pic;
};

// Who stands and who has fallen.
struct FieldState {
  struct Fighter {
    int id = 0;
    std::string picture;
    float life = 0;  // the share that he has left
  };
  std::vector<Fighter> own = {};
  std::set<int> beaten = {};  // waves
  std::string foesLeft = {};  // as enemy data
  int felled = 0, foes = 0;
  float lifeTaken = 0, foesLife = 0;
  float mainstay = 0;  // the share of life that his car has left, or on foot his hero
  bool onFoot = false;
};

struct Outcome {
  std::optional<bool> isWin;        // no value: undecided, or given up
  std::optional<bool> verdict;      // the same, but told as soon as the fight is decided: some seconds before its result opens
  std::optional<FieldState> field;  // as it was when the fight was decided; then it is cleared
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
  std::vector<Ref<Character>> BuffSummonEnemyList;  // called by buffs; they fall with the fight

  FightStartTypeBase& descriptor() const;
  void BuffSummonKillAllEnemy();
};
