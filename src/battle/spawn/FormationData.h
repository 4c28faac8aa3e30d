// The units that a spawner brings into the battle.
#pragma once
#include "engine/scene/scene.h"

class Character;
class FightDataVo;
class SmartSpawnEnemyTracker;

// The keys of the JSON that describes a battle's waves: {"3": [{"id": 2001, "amount": 4}], "s3": {"last": 1}}
struct SpawnDataType {
  static constexpr const char *IsAuto = "auto", *IsLast = "last", *StartWait = "startWait", *NextList = "nextList";
  static constexpr const char *ID = "id", *LID = "lID", *Tag = "tag", *AI = "ai", *LV = "lv", *AMOUNT = "amount", *INDEX = "index",
                              *HP = "hp", *FINAL = "final", *FirstHurtMessage = "fhmessage", *HBATFrequency = "hbatfrequency",
                              *SKIN = "skin", *FIGHTCOEFFICIENT = "fightcoefficient";
};

// A number of units of one kind.
class FormationData : public Object {
 public:
  // A unit that was created while the battle loaded, and waits for its turn.
  struct PreLoadInfo {
    Ref<FightDataVo> vo;
    Ref<SceneObject> gObj;
    Ref<Character> character;
  };

  bool isvalid = false;    // false: the entry is free for a member of the line-up
  int m_LeaderIndex = -1;  // 0 and above: the unit enters at a child of its point
  int mId = 0;             // id of the unit's row; below 0: the entry is off
  Ref<SceneObject> mPrefab;
  std::string mName, mTag, mRank, message, skin, aiName;
  int mLv = 0;
  int mAmount = 0;  // units still to come
  int mIndex = 0;   // the unit's spawn point, or its station on the wagon
  int hp = 0;       // life left of a wounded unit; 0: it is unhurt
  bool firstHurtMessage = false, finalTarget = false, useAutoAI = false;
  float hBATFrequency = 1, hpCoefficient = 1, atkCoefficient = 1;

  // Set when the wave is prepared, which can be while the battle loads.
  Ref<FightDataVo> mData;
  Ref<SceneObject> sqlAiPrefab;
  std::vector<PreLoadInfo> preLoadInfos;
  int spawnIndex = 0;

  void SetFormationData(const Json& unit);  // keeps what `unit` doesn't name, except hp, mAmount and hBATFrequency
  Json jsonDic() const;
  bool pending() const { return mPrefab && mAmount > 0; }
};

class SmartSpawnScriptableFormation : public Object {
 public:
  bool isJsonCreate = false;
  Json json;                           // the units of the last SetData
  Ref<SceneObject> FormationAiPrefab;  // replaces the AI of every entry
  std::vector<Ref<FormationData>> DataList;

  Ref<SmartSpawnScriptableFormation> copy() const;  // copies the entries, too
  void SetData(const Json& units);
  Json GetJsonData() const;  // the units that are still to come
};
