// The logged-in player's account, and small records that belong to it.
#pragma once
#include <map>

#include "data/contests/proficiency.h"
#include "data/general.h"
#include "data/player/User.h"
#include "framework/port.h"

class User_pet;
struct Base_mission;

// A portrait for the player: one of a hero's pictures.
struct Base_avatar : Object {
  int id = 0, open_lv = 0, pid = 0, level = 0, vip = 0;
  std::string name, open, info;
};
struct User_avatar : Object {
  int id = 0, uid = 0, aid = 0;
  Ref<Base_avatar> baseData() const;
};

// What the player has already seen or done once.
struct User_first : Object {
  void SetData(const Json& json);
  int replaceName = 0;
  Json objData;
};

class UserPort : public Port {
 public:
  static inline const Table<Base_avatar> ListBaseAvatar{"base_avatar"};
  static inline const Table<Base_plot> ListBasePlot{"base_plot"};

  void Load(const Json& json);
  void LoadUserFirst(const Json& json) { userFirst->SetData(json); }
  void LoadAvatar(const Json& json);
  void LoadProficencyEXP(const Json& json) { expProficiency.merge(json); }
  void SetJinYanData(const Json& json);

  Ref<User> GetUser() const { return data; }  // null before the first load
  Ref<User_pet> Role() const;                 // the leader
  Ref<User_pet> RoleTown() const;             // the hero chosen to walk in the town
  void ForgetRoleTown() { roleTown.drop(); }

  Ref<Base_avatar> GetBaseAvatarByID(int id) const { return ListBaseAvatar.find(id); }
  Ref<User_avatar> GetUserAvatar(int aid) const { return userAvatar.find(aid); }
  Ref<User_pk_match> GetExpProficiency(int uid) const;     // -1: the player's own
  std::string GetHeadIcon(Ref<Base_avatar> avatar) const;  // null: the player's own
  std::string GetHeadIcon_Sprite(int avatar) const;        // the picture's full name

  bool IsNoSpeak(std::string_view type) const;  // true: the player may not chat there. Shows the reason

  // Whether User::mid lists this main mission: as the current one (opentype 2) or as the last finished one (3).
  bool HasMid(int opentype, int mid) const;
  // Whether the player is far enough in the main missions. opentype 2: has accepted this one, 3: has handed it in.
  bool IsMissionOpenFun(int opentype, int mid, bool isOpenTip) const;
  static Ref<Base_mission> GetOpenCopyMission(Ref<Base_mission> row);  // this mission or the nearest one before it that asks for a stage

  static Ref<Base_plot> GetBasePlot(std::string_view name);
  bool IsExistPlotId(std::string_view id) const;
  void NotePlotSeen(const std::string& name);
  void CheckPlayPlot(const Ref<Object>& object, const std::string& plotId, Callback<> onCompleted);  // plays it unless already seen

  int weakID() const;  // the guide to show; -1: none
  WeakTip_VoSave CurrWeak() const { return data->WeakArr.empty() ? WeakTip_VoSave() : data->WeakArr.back(); }
  WeakTip_VoSave* GetWeakByID(int id) const;             // its progress; null: none is recorded
  static std::string WeakTipByTeachstep(int teachstep);  // ids of the functions whose guides start at this step of the tutorial
  std::string WeakTipToString(const std::string& weakIDArr, int stepNum);  // updates the progress and returns it in the server's format

  void SetMoney(int64_t gold, int64_t spar);  // -1: no change
  void AddMoney(int64_t gold, int64_t spar) {
    data->gold += gold;
    data->spar += spar;
  }
  void SetAction(int n) { data->action = n; }
  void AddAction(int n) { data->action += n; }
  void CreateText(const std::string& path, const std::string& info, bool add) const;
  void CreateTextUID() const { CreateText("uid.txt", text(data->uid), false); }

  Event<Ref<User>> onValueChanged;               // after each load but the first
  Event<Ref<User>, const Json&> OnValueChanged;  // after each load, with the loaded data
  Event<Ref<Base_avatar>> onValueChangedHead;
  static inline Event<> onRisen;  // the player's level, VIP level or bought rubies have risen; the rest of the reply isn't read yet

  Ref<User> data;
  Ref<Base_avatar> curBaseAvatar;
  Ref<User_first> userFirst = make<User_first>();

 private:
  Records<User_avatar, &User_avatar::aid> userAvatar;
  Records<User_pk_match, &User_pk_match::uid> expProficiency;
  std::map<std::string, int64_t, std::less<>> timeNoSpeakDic;  // end of the chat ban for each channel; -1: forever
  Memo<Ref<User_pet>> roleTown;
};
// The logged-in player. Null before the first load, and while there are no ports.
inline Ref<User> loadedPlayer() { return port<UserPort>() ? port<UserPort>()->GetUser() : nullptr; }

extern Question<bool()> mainMissionReceived;  // the player has accepted the current mission
extern Question<Json(int cid)> copyStage;     // chapter and number of a story stage: {"part", "pass"}; null: no such stage
// Plays a story plot in place of the town, then calls then(). Returns false if there is no such plot.
extern Question<bool(const Ref<Object>& scene, const std::string& plotId, Callback<> then)> playPlot;
