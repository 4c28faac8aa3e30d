// The functions that a battle calls in its HUD, drops and plots. If one of the three is missing, its functions do nothing:
//   hud().ActiveMainUI(false, 2);      plots().message("OnGameStart");      if (drops().SetFollow()) …
// Each of the three derives from a class here, and answers the question below that class.
#pragma once
#include <map>
#include <optional>

#include "engine/core/question.h"
#include "engine/core/records.h"

class Character;
class FightStartTypeBase;
class SceneObject;
class User_pet;
struct Base_Property;
struct PetPosTower;
struct Property;
struct User_skill_buff;

class BattleHud {
 public:
  virtual ~BattleHud() = default;
  virtual Ref<SceneObject> hudObject() const;
  virtual void PauseSet(const Ref<SceneObject>& /*pause*/) {}
  virtual void InitData() {}  // at the start of the fight
  virtual void ActiveMainUI(bool /*show*/, int /*weight*/ = 0) {}
  virtual void SetAttackInfo() {}
  virtual void AddGold(int /*gold*/, bool /*halfAward*/) {}
  virtual void ShowNewEnemyTip() {}
  virtual void ShowMissions() {}
  virtual void PlayCrazyTime(bool /*on*/) {}
  virtual void SetCombo(const Ref<Character>& /*player*/, int /*count*/) {}
  virtual void ResetCombo(const Ref<Character>& /*player*/) {}
  virtual int maxCombo() const { return 0; }
  virtual void ActiveBuffHpInfo(bool /*isMyCar*/, bool /*show*/, float /*totalHp*/) {}
  virtual void UpdateBuffHpInfo(bool /*isMyCar*/, float /*left*/, float /*total*/) {}
  virtual void SetKillEffect(bool /*on*/) {}
  virtual bool IsPlayingKillEffect() const { return false; }
  virtual void PlayBlackTransition() {}
  virtual bool IsPlayingBlackTransition() const { return false; }
  virtual void HideArrows() {}
  virtual void HideCountdown() {}  // the large number of the last seconds
  virtual void ForgetArrowCharacter() {}
  virtual void Refresh() {}                        // updates the HUD now, before the next frame does
  virtual void FadeControls(float /*seconds*/) {}  // the controls fade, and the attack buttons shrink
  virtual void FadeAutoBtn(float /*from*/, float /*to*/, float /*seconds*/) {}
  virtual void FadeFastBtn(float /*from*/, float /*to*/, float /*seconds*/) {}
  virtual void FadeAutoAndFastButton(float /*from*/, float /*to*/, float /*seconds*/) {}  // 0 seconds or less: immediately
  virtual void SetTopBgAlpha(float /*alpha*/) {}
  virtual void PlayResultSound(bool /*victory*/) {}
  virtual void ShowFightEndUI(std::optional<bool> win);  // no value: the player gave up
  virtual Ref<SceneObject> resultNode() const;
  virtual void ShowGameDataStatsUI(bool /*show*/) {}
};
extern Question<BattleHud*()> presentHud;
BattleHud& hud();
extern Question<std::vector<Ref<SceneObject>>(const Ref<SceneObject>& hud)> hitNumbersOf;  // hud: the HUD, or its template

class BattleDrops {
 public:
  virtual ~BattleDrops() = default;
  virtual void RequestList(std::vector<std::string>& /*bundles*/) {}
  virtual void Init(int /*dropMode*/, const std::string& /*mobsdrop*/) {}
  virtual void SetMobsDrop(int /*totalEnemy*/) {}
  virtual void SpawnBox() {}
  virtual void FightCopyBoxCB(const Json& /*reply*/) {}
  virtual void Mobsdrop(const Ref<Character>& /*dead*/) {}  // drops of story stages
  virtual void DropProcess(const Ref<Character>& /*dead*/) {}
  virtual bool SetFollow() { return false; }  // at the end of the fight: drops fly to the player. False: there are none
  virtual void TakeAll() {}                   // gives the player all drops immediately
  virtual void CloseAllTrap() {}
  virtual std::vector<int> openedBoxes() const { return {}; }
  virtual std::vector<std::string> Aawards(std::vector<std::string> awards) const { return awards; }  // adds what the opened boxes held
};
extern Question<BattleDrops*()> presentDrops;
BattleDrops& drops();

class BattlePlots {
 public:
  struct Watcher {
    Callback<> onPlay = {}, onCompleted = {}, onDestroy = {};
  };
  virtual ~BattlePlots() = default;
  virtual void renew(const Ref<SceneObject>& /*manager*/) {}  // replaces the dialogue manager by a copy of this template
  virtual void message(const std::string& /*text*/) {}
  virtual void play(const std::string& /*sequence*/, Callback<> finished = {}) { finished(); }
  virtual std::string actorName(const Ref<SceneObject>& object) const;
  virtual void setPlayerActor(const std::string& /*name*/, const std::string& /*portrait*/) {}
  virtual void setAllActorsPlayers(const Ref<Object>& /*database*/, bool /*isPlayer*/) {}
  virtual void bossAppears(const Ref<Character>& /*boss*/) {}
  virtual void warmUpBarks() {}
  virtual void wakeDialogueParents() {}

  virtual bool isNew(const std::string& /*scene*/) { return true; }  // true: not seen since the login. Marks it as seen
  virtual bool isInPlot() const { return false; }
  virtual bool hasPlayed(const std::string& /*plot*/) const { return false; }
  virtual bool watch(const std::string& /*plot*/, Watcher) { return false; }  // no name: the current plot. False: there is none
  virtual bool hasDirector(const Ref<SceneObject>& /*root*/) const { return false; }

  virtual bool isConversationActive() const { return false; }
  virtual void stopConversation() {}
  struct Line {
    int id = 0;
    bool isSpoken = false;   // being spoken now
    std::string audioFiles;  // "[first;second]"
  };
  virtual std::optional<Line> findLine(const std::string& /*conversation*/, const std::string& /*title*/) const { return {}; }
  virtual void startConversation(const std::string&, const Ref<SceneObject>& /*actor*/, const Ref<SceneObject>& /*conversant*/,
                                 int /*line*/) {}
  virtual std::string firstActor(const Ref<Object>& /*database*/) const { return {}; }
  virtual bool talkOverLoading(const std::string& /*title*/, const std::string& /*picture*/, Callback<> /*ended*/) { return false; }
};
extern Question<BattlePlots*()> presentPlots;
BattlePlots& plots();

extern Question<void(bool on)> showSceneDecoration;  // hidden during the last kill

// The result screens.
extern Question<void(FightStartTypeBase& descriptor, std::optional<bool> win)> appearResult;
extern Question<void()> closeResult;

// Questions for features: what they add to a battle, and what they do when something happens in it.
extern Question<std::vector<PetPosTower>()> towerWarLineup;
extern Question<Property(const Ref<User_pet>& hero, bool rates)> towerWarBonus;
extern Question<std::vector<Ref<User_skill_buff>>(const Ref<User_pet>& hero)> towerWarBuffs;
extern Question<List<User_pet>()> fightFollowers, fightBeasts;  // on the wagon, and in front of it
extern Question<std::vector<Ref<User_skill_buff>>()> manorEquipBuffs;
extern Question<std::string()> scienceBuffs;  // "id:level,…"
extern Question<int()> ladderRank;
extern Question<bool()> ladderTeaches;
extern Question<void(const Json& ads)> fightAdOffered;
extern Question<void()> battleBegins;                                             // removes the town's hints
extern Question<void(const std::string& used, Callback<> then)> reportFightAids;  // used: "1" auto battle, "2" the highest speed
extern Question<bool(int biography, Callback<> then)> refightBiography;           // false: no attempts are left
extern Question<Ref<SceneObject>(const Ref<SceneObject>& parent, const Ref<Object>& opponent)>
    showCarWithCrew;  // opponent null: shows the player's own wagon
