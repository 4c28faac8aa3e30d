// Holds the tree of red dots, which show what is new to the player. Each reply updates the branches that it has changed.
//   isRed("root/mail")        updateRed("root/mail"): something changed there        redDot(btn_mail, "root/mail")
// Each feature adds its own branch to the tree, and listens to its own ports:
//   static const RedBranch mails{[](Port_RedMessageV2& reds, Node_Red& root) { root.add<Node_Mail>("mail"); … }};
#pragma once
#include <map>
#include <set>

#include "data/BtnFuncCellType.h"
#include "engine/core/question.h"
#include "framework/port.h"
#include "ui/badges/Node_Red.h"
#include "ui/badges/RedNodeInfoManager.h"
#include "ui/badges/TimerCheckManager.h"

class Port_RedMessageV2;
struct RedBranch {
  using Grow = void (*)(Port_RedMessageV2& reds, Node_Red& root);
  explicit RedBranch(Grow grow);
  Grow grow;
  const RedBranch* next;
};

// Numbers by which the server lights red dots.
struct RedNodeType {
  enum : int {
    Mail = 1,
    Social = 2,
    Chat = 4,
    NewAct = 5,
    NewAct_Sign = 6,
    NewAct_Rank = 7,
    NewAct_Bank = 8,
    Plan = 9,
    Guild = 11,
    Guid_Info = 12,
    Guild_Info_Sign = 13,
    Guild_Info_Box = 14,
    Guild_Act = 15,
    Guild_Act_Enemy = 17,
    Strength = 40,
    Strength_Ladder = 41,
    Guild_Info_Duty = 44
  };
};

enum class TypeShopRefresh { None, ShopCommon, ShopLadder, ShopGuild, ShopRanking, ShopHunt };

class Port_RedMessageV2 : public Port {
 public:
  void Init();  // called once the main screen is there
  bool IsInit() const { return bool(topRoot); }
  void Destroy() override;

  void UpdateAllNode(const std::string& path);  // does nothing during a battle
  void UpdateAll() { UpdateAllNode("root"); }
  void AddCacheUpdate(const std::string& name, const std::string& = {}) { CacheUpdateValue.push_back(name); }  // name: a kind of change
  void UpdateDataByCache();                                                                                    // runs after each reply
  Event<> BeforeUpdateNode;  // raised before an update: a branch can refresh what its rules read
  bool IsQueued(std::string_view name) const;
  Event<> OnAfterUpdateNode;  // raised before the dots are redrawn

  Ref<Node_Red> GetNodeRedFromRoot(std::string_view path) const { return topRoot ? topRoot->FindNode(path) : nullptr; }
  bool GetRed(const std::string& path) const;
  bool GetRedImmediately(std::string_view path) const;  // asks the node's own rule now
  // what: "equipDress" (any hero of the line-up), "equipOneDress" or "equipCanUpgrade" (this hero)
  bool IsTipRed(std::string_view what, const Ref<Object>& hero) const;
  bool IsActivityNewRed(int id) const;
  static bool GetRedStatus(int type);     // from the flags in the player's record
  bool IsOpen(BtnFuncCellType function);  // looked up once for each update
  Ref<Node_Red> RemoveRedNode(std::string_view path, bool needClearAll = true) {
    return topRoot ? topRoot->RemoveNode(path, needClearAll) : nullptr;
  }
  void ClearRedNode(std::string_view path);
  RedNodeInfoManager& RedNodeInfo() { return redNodeInfo; }

  // --- red dots from the server
  void SetServerIDStatus(int type) { _dicServerRed.insert(type); }
  void RemoveServerData(int type) { _dicServerRed.erase(type); }
  bool GetServerIDStatus(int type) const { return _dicServerRed.contains(type); }
  void SetServerRedStatus(const std::string& ids) { _serverRed = ids; }  // reply key "redspot", read by the next Init()
  void SetPlanRedStatus(const Json& plans);                              // reply key "redspot2"
  void SetInitServerStatus(const Json& tree);  // reply key "redspot3": [{"key": "mail", "red": 1, "childs": […]}]

  // --- shops that change their goods at certain hours
  const Ref<TimerCheckManager> timerCheck = make<TimerCheckManager>();
  void LoadShopRefresh(int type, const Json& data);  // data: when new goods come, ["09:00", "21:30"]
  const std::vector<int>& GetShopRefresh(TypeShopRefresh type) { return _dicRefreshTime[type]; }  // seconds of the day
  void SetShopRefreshData(TypeShopRefresh type, int value);  // 1: new goods that the player hasn't seen. Stored on the device
  int GetShopRefreshData(TypeShopRefresh type) { return dicShopTypeStatus[type]; }

 private:
  void InitEvents();
  void restoreShopFlags();
  std::map<TypeShopRefresh, std::vector<int>> _dicRefreshTime;
  std::map<TypeShopRefresh, int> dicShopTypeStatus;
  Ref<Node_Red> topRoot;
  RedNodeInfoManager redNodeInfo;
  std::set<int> _dicServerRed;
  std::string _serverRed;
  std::vector<Json> tempJson;  // the server's trees that came before Init()
  std::vector<std::string> CacheUpdateValue;
  std::map<BtnFuncCellType, bool> _dicTempOpenFunc;
};
inline Ref<Port_RedMessageV2> redV2() { return port<Port_RedMessageV2>(); }
bool isRed(const std::string& path);  // these two work without the port, too
void updateRed(const std::string& path);
extern Question<bool()> isLoadFight;  // a battle loads or runs

// A node that is red only while this function is unlocked.
template <BtnFuncCellType function> struct Node_Of : Node_Red {
  using Node_Red::Node_Red;
  bool SetOpenSelf() override { return redV2()->IsOpen(function); }
};
