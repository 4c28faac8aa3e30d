// What a spawner is to bring onto the stage.
#pragma once
#include "engine/scene/scene.h"

class Character;
class FightDataVo;
class SmartSpawnEnemyTracker;

// The keys of the document that describes a battle's waves: {"3": [{"id": 2001, "amount": 4}], "s3": {"last": 1}}
struct SpawnDataType {
  static constexpr const char *IsAuto = "auto", *IsLast = "last", *StartWait = "startWait", *NextList = "nextList";
  static constexpr const char *ID = "id", *LID = "lID", *Tag = "tag", *AI = "ai", *LV = "lv", *AMOUNT = "amount", *INDEX = "index",
                              *HP = "hp", *FINAL = "final", *FirstHurtMessage = "fhmessage", *HBATFrequency = "hbatfrequency",
                              *SKIN = "skin", *FIGHTCOEFFICIENT = "fightcoefficient";
};

// So many units of one kind.
class FormationData : public Object {
 public:
  // A unit that was made while the battle loaded, and waits.
  struct PreLoadInfo {
    Ref<FightDataVo> vo;
    Ref<SceneObject> gObj;
    Ref<Character> character;
  };

  bool isvalid = false;    // it is filled; a free entry waits for a member of the line-up
  int m_LeaderIndex = -1;  // 0 and above: at a child of its point
  int mId = 0;             // the unit's row; below 0 it is switched off
  Ref<SceneObject> mPrefab;
  std::string mName, mTag, mRank, message, skin, aiName;
  int mLv = 0;
  int mAmount = 0;  // still to come
  int mIndex = 0;   // its point, or its station on the car
  int hp = 0;       // what one who is wounded has left; 0: he is whole
  bool firstHurtMessage = false, finalTarget = false, useAutoAI = false;
  float hBATFrequency = 1, hpCoefficient = 1, atkCoefficient = 1;

  // From the start of its wave on.
  Ref<FightDataVo> mData;
  Ref<SceneObject> sqlAiPrefab;
  std::vector<PreLoadInfo> preLoadInfos;
  int spawnIndex = 0;

  void SetFormationData(const Json& unit);  // what it doesn't name stays
  Json jsonDic() const;
  bool pending() const { return mPrefab && mAmount > 0; }
};

class SmartSpawnScriptableFormation : public Object {
 public:
  bool isJsonCreate = false;
  Json json;                           // the units that it was given last
  Ref<SceneObject> FormationAiPrefab;  // instead of every entry's own
  std::vector<Ref<FormationData>> DataList;

  Ref<SmartSpawnScriptableFormation> copy() const;  // with entries of its own
  void SetData(const Json& units);
  Json GetJsonData() const;  // those that are still to come
};
