// The network layer of an earlier server design, with rooms and the nodes of a map. No server speaks it.
#pragma once
#include <map>

#include "engine/scene/scene.h"
#include "net/api.h"

// Somebody who walks in a node.
struct UserVo {
  Vec3 position, rotation, targetPos, velocity;
  int state = 0, uid = 0;
  bool LimitCompare(const UserVo& target) const;  // he has moved far enough for others to be told
};

namespace OldAPI {

enum Signal {
  SIG_NULL,
  SIG_ENTER_ROOM,
  SIG_LEAVE_ROOM,
  SIG_GLOBAL_MSG,
  SIG_USERS_MSG,
  SIG_NODE_SYNCTIME,
  SIG_NODE_ENTER,
  SIG_NODE_GETUSERDATA,
  SIG_NODE_SENDUSERDATA,
  TOSIG_NODE_ENTER,
  TOSIG_NODE_GETUSERDATA,
  TOSIG_NODE_SENDUSERDATA,
  SIG_LOGIN,
  SIG_LOGOUT
};

struct MainDispatcher {
  static constexpr int firstSig = 100, lastSig = 200;  // the numbers of requests, over and over
  static inline Event<int, const Json&> EvGlobalMessage, EvUsersMessage;
  static inline std::map<std::string, Reply> callbacks;
  static std::string expect(Reply callback);     // the next number, under which it waits
  static void CmdDispatcher(const Json& frame);  // {"0": command, "1": argument}
  static void APIDispatcher(const Json& body);   // {"name": signal or number, "content": a document as text}
};

struct TestAPI {
  static void CurVisitors(Json json, Reply callback);
  static void EnterNode(Json json);
  static void PrintGameNum(Json json, Reply callback);
  static void NodeUserNum(Json json, Reply callback);
};

// Its messages are put together and go nowhere.
struct GlobalMsg {
  static inline Json msg;
  static void SendGlobalMessage(const std::string& uid, int key, const Json& data);
  static void SendUsersMessage(const std::string& uid, int key, const Json& data, const Json& uids);
};

struct DB {
  static void Execte(const Json& paramlist, Reply callback) { api("Db.sendDb", paramlist, callback); }
};

}  // namespace OldAPI

struct MapAPI {
  static void InitCallback();
  static void SyncServerTime();
  static void EnterNode(const UserVo& userdata);
  static void GetAllUserState();
  static void BroadcastPDU(const UserVo& userdata);
  static void LeaveNode();
  static void UserLogin();
  static void PrintNodeUserNum(const std::string& path);
};

struct MapAPIDispatcher {
  static inline Event<const UserVo&> EvCreateUser, EvUpdateOtherUser;
  static inline Event<int> EvDeleteUser;
  static inline UserVo tempUserData;                                  // one for all who are told of
  static inline int64_t gameTime = 0, timeDelay = 0, serverTime = 0;  // when it asked and how long a way takes, in milliseconds

  static void MakeUserData(const Json& json, UserVo& user);
  static void RetSyncServerTime(const Json& json);
  static void RetEnterNode(const Json& json);
  static void RetGetAllUserState(const Json& json);
  static void RecvEnterNode(const Json& json);
  static void RecvGetAllUserState(const Json& json) { RecvEnterNode(json); }
  static void RecvBroadcastPDU(const Json& json);
  static void RecvUserLeave(const Json& json);
};

// Fetches a page; a failure is an empty text.
class Responder : public Component {
 public:
  static inline int OutTime = 20, Count = 0;
  Callback<const std::string&> OnCallOver;
  void CallServer(const std::string&, Callback<const std::string&> onCallOver) { OnCallOver = std::move(onCallOver); }
  void CallServer2(const std::string& url);
  void HandleData(const std::string& text) { OnCallOver(text); }
  virtual void CallOver() { OnCallOver(""); }
  virtual void Close() { destroy(Ref<Component>(this)); }
};
