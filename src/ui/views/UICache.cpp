/*
 * Holds closed views in up to two of three lists, depending on their cache type. AddCache() enrols
 * a view before it is shown, and CloseObj() keeps it and starts its time anew. A view leaves when
 * the queue grows too long, when TimeEvent() finds its time over, or when ClearCache() empties the
 * lists. The lists are shared by the whole program, while the limits belong to the current
 * UICache.
 */
#include "ui/views/UICache.h"

#include <algorithm>

#include "data/Base_init.h"
#include "engine/core/answer.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE_ENUM("CacheType", CacheType, NoCache, Queue, Time, QueueAndTime, Always);
DESCRIBE("UICacheVo", UICacheVo, void, name, cacheType, cacheTime);
DESCRIBE("UICache", UICache, void, QueueNum, TimeNum, listVo);

using CachedViews = std::vector<Ref<Component>>;
static Ref<UICache> uiCache;
static CachedViews listCache_Queue, listCache_Time, listCache_Always;  // the oldest first

// The view must derive from ICacheObj: the cast is to a reference and throws if it doesn't.
static ICacheObj& cached(const Ref<Component>& view) { return dynamic_cast<ICacheObj&>(*view); }
// A view that is inactive but still has a parent doesn't count as closed, and neither limit
// destroys it.
static bool isClosed(const Ref<Component>& view) { return !view->object().active() && !view->object().parent(); }
static bool byTime(CacheType type) { return type == CacheType::Time || type == CacheType::QueueAndTime; }
static bool byQueue(CacheType type) { return type == CacheType::Queue || type == CacheType::QueueAndTime; }
static void dropGone(CachedViews& views) {
  std::erase_if(views, [](const auto& view) { return !view; });
}

void UICache::onCreate() {
  uiCache = this;
  fill(*this, bundledData("ui/views/uicache", "UICache"));
  if (const auto rows = port<Base_init>(); rows && rows->GetBindIntValue("cacheUINum")) QueueNum = rows->cacheUINum;
  every(
      TimeNum, [] { TimeEvent(); }, TimeNum);
}

void UICache::onDestroy() {
  if (uiCache.get() != this) return;  // a newer cache has replaced it
  ClearCache(false);
  uiCache = nullptr;
}

static void enrol(CachedViews& views, const Ref<Component>& view) {
  cached(view).cacheTimeCurr = 0;
  if (!std::ranges::count(views, view)) views.push_back(view);
}

static void enrolInQueue(const Ref<Component>& view) {
  CachedViews& queue = listCache_Queue;
  dropGone(queue);
  // A view that is shown again moves to the newest end. The queue hasn't grown then, so nothing
  // has to leave.
  const bool known = std::erase(queue, view);
  queue.push_back(view);
  if (known || int(queue.size()) <= uiCache->QueueNum) return;
  // With QueueNum 4, a fifth view drives out the oldest closed one. If none is closed, the queue
  // stays longer than its limit.
  const auto oldest = std::ranges::find_if(queue, isClosed);
  if (oldest == queue.end()) return;
  const Ref<Component> leaves = *oldest;
  queue.erase(oldest);
  // A QueueAndTime view stands in both lists and must leave both before it is destroyed.
  std::erase(listCache_Time, leaves);
  destroy(Ref<SceneObject>(&leaves->object()));
}

void UICache::AddCache(const Ref<Component>& view) {
  if (!uiCache || !view) return;
  UICacheVo vo = cached(view).CacheVo();
  const auto above = std::ranges::find(uiCache->listVo, vo.name, &UICacheVo::name);
  // Written back to the view, because CloseObj() and TimeEvent() ask the view itself for its
  // settings.
  if (above != uiCache->listVo.end()) cached(view).CacheVo(vo = *above);
  // A queue without room turns QueueAndTime off as well, not just its queue half.
  if (vo.cacheType == CacheType::NoCache || (byQueue(vo.cacheType) && uiCache->QueueNum < 1)) return;
  destroy(view->object().get<UIViewDestroyer>());
  onShown(vo.name, true);
  if (byTime(vo.cacheType)) enrol(listCache_Time, view);
  if (byQueue(vo.cacheType)) enrolInQueue(view);
  if (vo.cacheType == CacheType::Always) enrol(listCache_Always, view);
}

void UICache::CloseObj(const Ref<Component>& view) {
  if (!uiCache || !view || cached(view).CacheVo().cacheType == CacheType::NoCache) return;
  onShown(cached(view).CacheVo().name, false);
  keep(&view->object());
  cached(view).cacheTimeCurr = 0;
}

void UICache::TimeEvent() {
  dropGone(listCache_Time);
  // A copy, since the loop erases from the list itself.
  for (const Ref<Component>& view : CachedViews(listCache_Time)) {
    if (!view || !isClosed(view)) continue;
    ICacheObj& closed = cached(view);
    // Time is counted in whole checks. With cacheTime 30 and TimeNum 10 the third check destroys
    // the view, which is 20 to 30 seconds after it closed.
    if ((closed.cacheTimeCurr += uiCache->TimeNum) < closed.CacheVo().cacheTime) continue;
    std::erase(listCache_Time, view);
    std::erase(listCache_Queue, view);
    destroy(Ref<SceneObject>(&view->object()));
  }
}

void UICache::ClearCache(bool isLogout) {
  const auto rows = port<Base_init>();
  if (!isLogout && rows && rows->GetBindIntValue("cacheUIDestroy") == 0) return;  // the server wants them kept
  // Each list is emptied before its views are destroyed, so whatever their end sets off finds no
  // old entries in it.
  for (CachedViews* views : {&listCache_Queue, &listCache_Time, &listCache_Always})
    for (const Ref<Component>& view : std::exchange(*views, {}))
      if (view) destroy(Ref<SceneObject>(&view->object()));
}

static const AtReentry forgetViews{[] { UICache::ClearCache(false); }, AtReentry::after};
static const Answer answersViews{keepViews, [](int views) {
                                   // A smaller number destroys nothing by itself; later newcomers
                                   // drive out at most one view each.
                                   if (uiCache) uiCache->QueueNum = views;
                                 }};
