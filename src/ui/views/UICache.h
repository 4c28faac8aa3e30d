// How long a closed view stays, so that opening it again costs nothing.
#pragma once
#include "engine/scene/scene.h"

enum class CacheType { NoCache, Queue, Time, QueueAndTime, Always };  // among the newest; for a while; both; until the player leaves

struct UICacheVo {
  std::string name;
  CacheType cacheType = CacheType::NoCache;
  int cacheTime = 0;  // seconds
};

// What the cache needs of a view: the view's component has it as a second base.
class ICacheObj {
 public:
  virtual ~ICacheObj() = default;
  virtual UICacheVo CacheVo() const = 0;
  virtual void CacheVo(const UICacheVo& vo) = 0;
  int cacheTimeCurr = 0;  // seconds since it was closed
};

class UICache : public Component {
 public:
  int QueueNum = 4;               // closed views that are kept; the server may say another number
  int TimeNum = 10;               // seconds between two looks at those that are kept for a while
  std::vector<UICacheVo> listVo;  // by view name, above what a view says of itself

  static void AddCache(const Ref<Component>& view);  // it is about to show
  static void CloseObj(const Ref<Component>& view);  // it is about to hide
  static void ClearCache(bool isLogout);
  static void TimeEvent();
  static inline Event<const std::string&, bool> onShown;  // a view that is kept was shown or closed: the town's signs listen

  void onCreate() override;
  void onDestroy() override;
};
