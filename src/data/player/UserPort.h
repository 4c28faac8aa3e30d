// The logged-in player: his record and the small stores beside it.
#pragma once
#include <map>

#include "data/contests/proficiency.h"
#include "data/general.h"
#include "data/player/User.h"
#include "framework/port.h"

class User_pet;
struct Base_mission;

// A head picture: one step of a hero's portraits.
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
  Ref<User_pet> Role() const;                 // the main role
  Ref<User_pet> RoleTown() const;             // who walks in the town
  void ForgetRoleTown() { roleTown.drop(); }

  Ref<Base_avatar> GetBaseAvatarByID(int id) const { return ListBaseAvatar.find(id); }
  Ref<User_avatar> GetUserAvatar(int aid) const { return userAvatar.find(aid); }
  Ref<User_pk_match> GetExpProficiency(int uid) const;     // -1: the player's own
  std::string GetHeadIcon(Ref<Base_avatar> avatar) const;  // null: the player's own
  std::string GetHeadIcon_Sprite(int avatar) const;        // a picture's full name

  bool IsNoSpeak(std::string_view type) const;  // he may not chat there, and is told why

  // Whether the main mission line has come far enough. opentype 2: to receive it, 3: to have handed it in.
  bool HasMid(int opentype, int mid) const;
  bool IsMissionOpenFun(int opentype, int mid, bool isOpenTip) const;
  static Ref<Base_mission> GetOpenCopyMission(Ref<Base_mission> row);  // back along the chain to one that names a stage

  static Ref<Base_plot> GetBasePlot(std::string_view name);
  bool IsExistPlotId(std::string_view id) const;
  void NotePlotSeen(const std::string& name);
  void CheckPlayPlot(const Ref<Object>& object, const std::string& plotId, Callback<> onCompleted);  // plays it once in the player's life

  int weakID() const;  // the guide that is to be shown; -1: none
  WeakTip_VoSave CurrWeak() const { return data->WeakArr.empty() ? WeakTip_VoSave() : data->WeakArr.back(); }
  WeakTip_VoSave* GetWeakByID(int id) const;             // where it stands; null: it isn't under way
  static std::string WeakTipByTeachstep(int teachstep);  // the functions whose guides begin with this step of the tutorial
  std::string WeakTipToString(const std::string& weakIDArr, int stepNum);  // the progress as the server keeps it

  void SetMoney(int64_t gold, int64_t spar);  // -1 leaves it
  void AddMoney(int64_t gold, int64_t spar) {
    data->gold += gold;
    data->spar += spar;
  }
  void SetAction(int n) { data->action = n; }
  void AddAction(int n) { data->action += n; }
  void CreateText(const std::string& path, const std::string& info, bool add) const;
  void CreateTextUID() const { CreateText("uid.txt", text(data->uid), false); }

  Event<Ref<User>> onValueChanged;               // but for the first load
  Event<Ref<User>, const Json&> OnValueChanged;  // with what was loaded
  Event<Ref<Base_avatar>> onValueChangedHead;
  static inline Event<> onRisen;  // he has another level, or has bought rubies, and may do more; the rest of that reply is still to come

  Ref<User> data;
  Ref<Base_avatar> curBaseAvatar;
  Ref<User_first> userFirst = make<User_first>();

 private:
  Records<User_avatar, &User_avatar::aid> userAvatar;
  Records<User_pk_match, &User_pk_match::uid> expProficiency;
  std::map<std::string, int64_t, std::less<>> timeNoSpeakDic;  // end of a chat ban by channel; -1 for good
  Memo<Ref<User_pet>> roleTown;
};
// Who plays; null before the first load, and where there are no ports yet.
inline Ref<User> loadedPlayer() { return port<UserPort>() ? port<UserPort>()->GetUser() : nullptr; }

extern Question<bool()> mainMissionReceived;  // the award of the current one
extern Question<Json(int cid)> copyStage;     // what a story stage is called: {"part", "pass"}; null without a row
// Plays a story plot over the scene, if it is there; the town's joystick rests until then() is called.
extern Question<bool(const Ref<Object>& scene, const std::string& plotId, Callback<> then)> playPlot;
