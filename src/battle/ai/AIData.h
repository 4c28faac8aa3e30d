// What a unit's AI knows: the objects that it sees, ignores or hates, its patrol points, and what base_ai changes in its tree.
#pragma once
#include <map>

#include "engine/scene/scene.h"

class BattleStageObject;
class Character;
class CharacterInfo;
class HateData;
class MoveInfo;
class TagMark;
enum class GetTargetType : int;

// The unit's moves with the same moveMode.
struct AIActionData : Object {
  std::vector<Ref<MoveInfo>> moveList;
  std::vector<std::string> moveNameList, buttons;
  float pressTime = 0;
  bool autoLoop = false;
  Ref<MoveInfo> selectMove;
  bool autoSeek = false, autoRotate = false, waitCurrentMove = false;
  void Clean();
};

struct AIMoveData {
  std::string name, button;
  float distance = 0, aniLength = 0, chance = 0;
  int id = 0;
  std::string idStr, chainIdStr;
  int beginFrame = 0, endFrame = 0;
};

class AIData : public Object {
 public:
  using Seen = std::vector<Ref<BattleStageObject>>;

  Ref<SceneObject> myObj;
  Ref<Character> myCharacter;
  float bodyRadius = 0;
  std::string message;               // set by the unit's spawn entry
  std::map<float, float> damageDic;  // damage that the unit has dealt, by the time of the hit
  bool storesDamage = false;
  std::map<std::string, Ref<AIActionData>> ActionDic;
  std::vector<AIMoveData> AttackList, SkillList;
  Seen SeeObjectList, SeeSimilarList;
  std::vector<Ref<SceneObject>> IgnoreObjectList;
  void CleanIgnoreList();
  Seen& see(const TagMark& viewer, GetTargetType kind, bool seeCanAttack);  // updates SeeObjectList, without IgnoreObjectList
  int AttackIndex(const std::string& id) const;
  int AttackIndex(const Ref<MoveInfo>& move) const;
  bool IsComplete() const { return !AttackList.empty() || !SkillList.empty(); }
  void Close();

  // --- values for the nodes of its behaviour tree, by name
  Json jsonData;
  std::map<std::string, std::string> jsonDataDic;
  void InitJson(const std::string& text);  // does nothing if jsonData is set; throws if the text can't be read

  // --- patrols
  std::vector<Vec3> guidePosList;
  bool isForward = true;
  Vec3 GetRandomGuidePos() const;
  Vec3 GetNextGuidePos(Vec3 position);  // goes to the end of the list, and then back

  // --- attackers
  std::vector<Ref<HateData>> hateDataList;
  bool isHurt = false;
  void InitHateData();  // adds an entry for each object that the unit sees
  Ref<HateData> GetHateData(const Ref<SceneObject>& object) const;
  Ref<HateData> GetHateData(const Ref<Character>& character) const;
  void UpdateHateData(const Ref<CharacterInfo>& from, const Ref<CharacterInfo>& to);
  void CleanHateData(const Ref<SceneObject>& object = nullptr);  // removes dead or missing units, current allies, and this object
  void SortDistance();
  void SortDamageTimes();

 private:
  HateData& hateOf(const Ref<SceneObject>& object);
};
