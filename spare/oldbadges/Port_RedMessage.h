// The badge service from before the tree of red dots (ui/badges), which has taken its place. It is switched off: its badges can be clicked
// away and it keeps its markers, but nothing in the game runs its rules.
#pragma once
#include <map>
#include <span>

#include "data/BtnFuncCellType.h"
#include "framework/port.h"
#include "spare/oldbadges/RedMessageAction.h"
#include "spare/oldbadges/RedMessageEvent.h"

class User_pet;

namespace oldbadges {

class RedNode;

class Port_RedMessage : public Port {
 public:
  static constexpr bool oldRedOpen = false;
  static constexpr int RED_HAS = 1, RED_NON_HAS = 0;  // some rules keep -1 for "no"
  using States = std::map<std::string, int, std::less<>>;
  enum Kept { stored, oneShot };

  bool isOpen = true;
  States dicHasRed, dicOneHasRed;
  RedMessageAction rma;
  int worldBoss[2] = {};  // he was invited; his invitation was accepted
  int overTime = -1;      // seconds until the maid's next find
  int bankTime = -1;      // from when the bank is worth a dot
  bool firstWorldBossInit = false, firstWorldBossHasData = false, roleCanStudy = false, isListener = false;
  int BeforeDayZeroTime = -1, BeforeFightGameTime = -1;

  void Destroy() override;
  // The ways in, all of them shut.
  void init() {}
  void UpdateMessageByName(const std::string& /*noteName*/, const Any& /*data*/) {}
  void UpdateActivityPanel() {}

  // --- badges and their clicks
  void HandlerNodeListener(Name noteName, RedNode& listener, int operatortion);  // 1 adds him, -1 removes him
  void HandlerNewDic(Name name, int value, Kept type);
  void SetDicOneHasRed(Name name, int value);  // of one that has such a state
  void SetPointerDownActive(Name name, bool v);
  void SetPointerDownOneActive(Name name, bool v);
  void OnRedNodeClick(Name name, const std::string& data);

  // --- what the player has seen, in the preferences
  static void SaveRedRecord(const std::string& uid, Name type, const std::string& data, int value);
  static int ReadRedRecord(const std::string& uid, Name type, const std::string& data);  // -1: never written
  static void mark(Name name, const std::string& data, int value);                       // these two of the present player
  static bool isMarked(Name name, const std::string& data = {});
  void onUpdateTitleRec(const std::string& type, int value) { mark(type, "", value); }
  void InitWorldBossHasData() { firstWorldBossHasData = true; }
  void InitWorldBossRedMessage() { firstWorldBossInit = true; }

  // --- answers
  static bool GetRedStatus(RedType type);
  static bool IsEnoughLvOpen(BtnFuncCellType bfct);
  static bool GetRed(int value) { return value != 0 && value != -1; }
  static bool GetRedOpen(Name) { return true; }
  static bool IsArtifactWishRed(int) { return false; }
  int stateOf(Name name, Kept type = stored) const;  // 0 without one
  bool IsActivityNewRed(int id) const;
  static bool IsArtifactDiskRed(int aid);
  static bool CheckHeroSkillRedMessage(const User_pet& up);
  static bool CheckForHeroGemRedMessage(const std::string& godGemStr, int godGemIndex);

  // --- the rules, by their names in rules.cpp: Update("UpdateVipReadMessage UpdateShopReadMessage")
  void Update(std::string_view rules);
  void UpdateAll();

  // --- their hours, in seconds of the server's day
  static constexpr int SilverRefresh[] = {32400, 43200, 54000, 64800, 75600}, LadderRefresh[] = {32400, 43200, 54000, 64800, 75600};
  static constexpr int totalRefresh[] = {1}, activityNewRankListRefresh[] = {1};
  static int GetLeasetTargetTime(std::span<const int> times);  // seconds until the next
  void initAllUpdateTimerData();
  void TimerUpdateAll();
  void TimerUpdateMaid();
  void TimerUpdateRide();
  void TimerUpdateSkill() { OnSkillUpdate(); }
  void Pause();
  void Resume() { isListener = true; }

  // --- their news
  void FirstRequest();
  void SetFirstRedActive(const std::vector<int>& listRed);
  void SetFirstActive(Name name, bool v);
  void OnUpdateNewRank() { requestUpwards(RedMessageEvent::ACTIVITY_NEW_RANKLIST); }
  void onUpdateUserFightPower() { requestUpwards(RedMessageEvent::GUIDE_STRENGTHEN); }
  void OnUpdateMissionDaily() { requestUpwards(RedMessageEvent::MISSION_TODAY); }
  void onUpdateChatGuild() { requestUpwards(RedMessageEvent::CHAT_GUILD_BOSS); }
  void OnRecieveMail() { requestUpwards(RedMessageEvent::MAIL); }
  void OnUserRMBNew() { request({RedMessageEvent::ACTIVITY_FIRST_CHARGE}); }
  void onUpdateReceiveFlower(const std::string& value);
  void OnUpdateRole(const User_pet& up);
  void OnSkillUpdate();
  void onUpdateEquip();
  void onUpdateTitle(int id, int value);
  void onRecieveChatNotice(const std::string& type);
  void onReceiveGuild();
  void onUpdateReceiveChatPrivte();

 private:
  void request(std::initializer_list<Name> names);
  void requestUpwards(Name name);  // "a/b/c", "a/b", "a"
};

inline Ref<Port_RedMessage> redMessage() { return port<Port_RedMessage>(); }

// What a table of pairs has for a key.
template <class Key, class Value, size_t n> Value lookUp(const std::pair<Key, Value> (&table)[n], const Key& key, Value otherwise) {
  for (const auto& [known, value] : table)
    if (known == key) return value;
  return otherwise;
}

}  // namespace oldbadges
