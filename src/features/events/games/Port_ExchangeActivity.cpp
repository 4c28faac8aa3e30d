/*
 * Keeps one record for each plan id in dicExchange: the offers and texts parsed from the plan, and
 * the player's own trades. LoadBaseData and LoadUserData write different parts of it, so either
 * may run first. The getters use operator[] and leave an empty record behind for an unknown id.
 */
#include "features/events/games/Port_ExchangeActivity.h"

#include "data/columns.h"

namespace activities {

DESCRIBE("zelq.ui.activityplan.User_plan_Exchange", User_plan_Exchange, void, pid, uid, getnum, status);
DESCRIBE("zelq.ui.port.exchangeactivity.Port_ExchangeActivity", Port_ExchangeActivity, void, LoadUserActData);

// Gives null for an index outside the list. The sign is tested before the cast, which would turn
// -1 into a huge number.
template <class T> static Ref<T> tradeAt(const List<T>& trades, int index) {
  return index >= 0 && size_t(index) < trades.size() ? trades[size_t(index)] : nullptr;
}

// Any mark but "0" becomes "0", even an empty one.
static void invertMark(std::string& mark) { mark = mark == "0" ? "1" : "0"; }

// Pairs getnum and status by position, with the length of getnum deciding how many trades there
// are. The list is cleared first, or a second read would append duplicates.
void User_plan_Exchange::afterRead(const Json&) {
  listUsers.clear();
  for (int i = 0; i < std::ssize(split(getnum)); ++i) {
    const Json trade{{"pid", pid}, {"uid", uid}, {"id", i}, {"num", numberOf(getnum, i)}, {"status", numberOf(status, i)}};
    listUsers.add(makeFrom<User_plan_ExchangeData>(trade));
  }
}

void Port_ExchangeActivity::LoadBaseData(const Ref<Base_plan>& bp) {
  ExchangeActivityData& event = dicExchange[bp->id];
  // The first line of property has the picture and the info text, divided by '#'.
  const std::string head = pieceOf(bp->property, 0, '\n');
  event.bp = bp;
  event.loadPic = pieceOf(head, 0, '#');
  event.info = pieceOf(head, 1, '#');
  event.listBaseExchangeAct = Base_ExchangeActivity::stepsOf(*bp);
}

void Port_ExchangeActivity::LoadUserActData(const Json& value) {
  for (const Json& record : pieces(value)) LoadUserData(record);
}

void Port_ExchangeActivity::LoadUserData(const Json& record) {
  // A reference into the map, so that a new object is stored in place. An existing one is
  // refilled, not replaced.
  Ref<User_plan_Exchange>& own = dicExchange[as<int>(record["pid"])].userData;
  if (!own) own = make<User_plan_Exchange>();
  fill(*own, record);
}

Ref<Base_ExchangeActivity> Port_ExchangeActivity::GetBaseExchangeData(int pid, int ind) {
  return tradeAt(GetListBaseExchangeData(pid), ind);
}

Ref<User_plan_ExchangeData> Port_ExchangeActivity::GetUserPlanExchangeData(int pid, int index) {
  const Ref<User_plan_Exchange> own = GetUserPlanExchange(pid);
  return own ? tradeAt(own->listUsers, index) : nullptr;
}

bool Port_ExchangeActivity::IsCanExchange(const Base_ExchangeActivity& bea) {
  const Ref<User_plan_ExchangeData> made = GetUserPlanExchangeData(bea.pid, bea.index);
  // -1 means no limit, and a missing record counts as no trades. With times 3, a num of 2 still
  // allows a trade and 3 doesn't.
  return bea.times == -1 || !made || made->num < bea.times;
}

bool Port_ExchangeActivity::GetIsRedStatus(int pid) {
  const Ref<User_plan_Exchange> own = GetUserPlanExchange(pid);
  return own && own->status.find('1') != std::string::npos;
}

// Inverts each mark by itself: 1, 0 becomes 0, 1, not two equal marks.
std::string Port_ExchangeActivity::SetRedStatus(int pid) {
  const Ref<User_plan_Exchange> own = GetUserPlanExchange(pid);
  if (!own) return {};
  std::vector<std::string> marks = split(own->status);
  for (std::string& mark : marks) invertMark(mark);
  return join(marks);
}

std::string Port_ExchangeActivity::SetRedStatus(int pid, int index) {
  const Ref<User_plan_Exchange> own = GetUserPlanExchange(pid);
  if (!own) return {};
  std::vector<std::string> marks = split(own->status);
  // A status without a mark for this index is replaced by a "1" for each offer. With three offers
  // and index 1, the result is 1, 0, 1.
  if (size_t(index) >= marks.size()) marks.assign(GetListBaseExchangeData(pid).size(), "1");
  if (size_t(index) < marks.size()) invertMark(marks[size_t(index)]);
  return join(marks);
}

}  // namespace activities
