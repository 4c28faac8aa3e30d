// Keeps closed views for a while, so that they open again immediately.
#pragma once
#include "engine/scene/scene.h"

// How long a closed view is kept. Queue: while it is among the newest. Time: for some seconds. QueueAndTime: until either ends. Always:
// until the player logs out.
enum class CacheType { NoCache, Queue, Time, QueueAndTime, Always };

struct UICacheVo {
  std::string name;
  CacheType cacheType = CacheType::NoCache;
  int cacheTime = 0;  // seconds
};

// What the cache needs from a view: UIView derives from it.
class ICacheObj {
 public:
  virtual ~ICacheObj() = default;
  virtual UICacheVo CacheVo() const = 0;
  virtual void CacheVo(const UICacheVo& vo) = 0;
  int cacheTimeCurr = 0;  // seconds since it was closed
};

class UICache : public Component {
 public:
  int QueueNum = 4;               // how many views the queue holds; the server can change it
  int TimeNum = 10;               // seconds between two checks of views that are kept for some time
  std::vector<UICacheVo> listVo;  // by view name; these override the views' own settings

  static void AddCache(const Ref<Component>& view);  // call it before a view is shown
  static void CloseObj(const Ref<Component>& view);  // call it before a view is hidden
  static void ClearCache(bool isLogout);
  static void TimeEvent();
  static inline Event<const std::string&, bool> onShown;  // a cached view is shown (true) or closed

  void onCreate() override;
  void onDestroy() override;
};
