/*
 * Holds the player's artifacts and wishes, fed by the loaders below, and answers what can be
 * activated, upgraded, fed or wished for. The queries join an owned artifact with the base tables:
 * up to grade 1 its list of point marks decides, from grade 2 on its grade and its lit stars do.
 * Loading artifacts also drops the cached stat sums, which have to be gone before listeners hear
 * of the change. An artifact the player doesn't own gives false or 0, so callers can ask about any
 * id.
 */
#include "features/artifacts/Port_Artifact.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/sorting.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"

DESCRIBE("Port_Artifact", Port_Artifact, void, Load, LoadAddup, LoadUserArtifactWish, LoadUserArtifactWishLog);
// The loaders are given here as text, so a renamed one has to be changed in this list too.
PORT(Port_Artifact, {49, "user_artifact_wish", "LoadUserArtifactWish"}, {50, "user_artifact_wish_log", "LoadUserArtifactWishLog"},
     {51, "user_artifact", "Load", "artifact"}, {151, "user_mission_addup", "LoadAddup"});

// The order matters: a listener that asks for stats during onValueChanged would get the old sums
// if the three caches were reset after it.
void Port_Artifact::Load(const Json& json) {
  queueNotSort.merge(json);
  selfPro.reset();
  caheUserDiskProperty.reset();
  caheUserUpgradeProperty.reset();
  onValueChanged();
}

// The object is made once and then refilled, so a Ref taken earlier shows the new values too. No
// event is raised here.
void Port_Artifact::LoadAddup(const Json& json) {
  if (!userMissionAddup) userMissionAddup = make<User_mission_addup>();
  fill(*userMissionAddup, json);
}

void Port_Artifact::LoadUserArtifactWish(const Json& json) {
  if (!userWish) userWish = make<User_artifact_wish>();
  fill(*userWish, json);
}

void Port_Artifact::LoadUserArtifactWishLog(const Json& json) {
  listUserArtifactWishLog.merge(json);
  // The loop walks a separate list because its body removes entries from the records. Logs with
  // isGet at 1 are dropped, so findWish can't return them.
  const List<User_artifact_wish_log> all = listUserArtifactWishLog;
  for (const Ref<User_artifact_wish_log> log : all)
    if (log->isGet == 1) listUserArtifactWishLog.remove(log->aid);
}

// --- points and stars

Port_Artifact::PointState Port_Artifact::StateOf(const User_artifact& ua, int point) {
  // From grade 2 on the marks no longer count. Below that a mark is the number of a PointState:
  // with the marks "2", "1", "0", point 1 is ready and point 5, beyond the end, is locked.
  if (ua.lv > 1) return activated;
  return size_t(point) < ua.spec.size() ? PointState(as<int>(ua.spec[size_t(point)])) : locked;
}

// Null at the highest grade in the table, so test the result before reading a price.
Ref<Base_artifact_upgrade> Port_Artifact::NextGrade(const User_artifact& ua) {
  return Base_artifact_upgrade::table.first([&](const Base_artifact_upgrade& row) { return row.lv == ua.lv + 1; });
}

// Rows count their stars from 1, the index from 0. With three stars lit, index 3 finds the row
// with sort 4, which is the next star to light.
Ref<Base_artifact_star_upgrade> Port_Artifact::Star(const User_artifact& ua, int index) {
  if (ua.lv < 2) return nullptr;
  return Base_artifact_star_upgrade::table.first(
      [&](const Base_artifact_star_upgrade& row) { return row.lv == ua.lv && row.sort == index + 1; });
}

int Port_Artifact::GetActivityNum(const User_artifact& ua) {
  // "2" is the mark for `activated`, as StateOf reads it. From grade 2 on all points count.
  return ua.lv > 1 ? int(ua.spec.size()) : int(std::ranges::count(ua.spec, "2"));
}

int Port_Artifact::GetActivityNum(int aid) const {
  const Ref<User_artifact> ua = GetUserAritfact(aid);
  return ua ? GetActivityNum(*ua) : 0;
}

int Port_Artifact::GetArtifactSpecNum(int tipType) const {
  // The range check protects the array access below, where types 1 to 4 become indices 0 to 3.
  if (!userMissionAddup || tipType < 1 || tipType > 4) return 0;
  const User_mission_addup& done = *userMissionAddup;
  return std::array{done.monster, done.maid, done.ride, done.copy}[size_t(tipType - 1)];
}

bool Port_Artifact::IsUpgradeItemEnough(const std::string& cost) { return holdsAll(cost); }

bool Port_Artifact::IsCheckCurArtifactActivity(int aid) const {
  const Ref<User_artifact> ua = GetUserAritfact(aid);
  return ua && ua->lv <= 1 && std::ranges::count(ua->spec, "1");
}

bool Port_Artifact::IsCheckArtifactActivity() const {
  for (const Ref<User_artifact> ua : queueNotSort)
    if (IsCheckCurArtifactActivity(ua->aid)) return true;
  return false;
}

// Checks the steps in the order they are taken: all points first, then the next star, and the next
// grade only when no star row is left. At grade 1 Star returns null, so the price of grade 2
// decides. At the top, with neither row left, the answer is false.
bool Port_Artifact::IsArtifactDiskRed(int aid) const {
  const Ref<User_artifact> ua = GetUserAritfact(aid);
  if (!ua || !IsUserArtifactActivedAll(*ua)) return false;
  if (const Ref<Base_artifact_star_upgrade> star = Star(*ua, ua->sort())) return IsUpgradeItemEnough(star->cost);
  const Ref<Base_artifact_upgrade> grade = NextGrade(*ua);
  return grade && IsUpgradeItemEnough(grade->cost);
}

bool Port_Artifact::IsArtifactDiskRed() const {
  for (const Ref<User_artifact> ua : queueNotSort)
    if (IsArtifactDiskRed(ua->aid)) return true;
  return false;
}

// --- soul

List<Base_artifact_soul> Port_Artifact::SelectBaseSouls(int aid) {
  return Base_artifact_soul::table.where([&](const Base_artifact_soul& row) { return row.aid == aid; });
}

Ref<Base_artifact_soul> Port_Artifact::SelectFirstBaseSoul(int aid, int slv) {
  return Base_artifact_soul::table.first([&](const Base_artifact_soul& row) { return row.aid == aid && row.lv == slv; });
}

Ref<Base_artifact_soul> Port_Artifact::SelectFirstBaseSoulSp(int aid, float sp) {
  return Base_artifact_soul::table.first([&](const Base_artifact_soul& row) { return row.aid == aid && row.sp > sp; });
}

// Testing soulMax first avoids a division by zero. With 600 of 1200 points the share is 50, which
// meets a rate of 50.
bool Port_Artifact::IsCheckSoulMax(float rate) {
  const Ref<Base_vip> vip = Base_vip::ofPlayer();
  return vip && vip->soulMax > 0 && float(port<UserPort>()->GetUser()->soul) / float(vip->soulMax) * 100 >= rate;
}

bool Port_Artifact::IsCheckSoulSave() { return port<UserPort>()->GetUser()->saveSoul > 0; }

// Soul levels start at 0, so 11 rows end at level 10: level 9 gives true, level 10 false. The size
// is cast to int before 1 is taken off; for an artifact without rows an unsigned 0 - 1 would wrap
// to a huge number.
bool Port_Artifact::IsChectSoulLvMax(int aid) const {
  const Ref<User_artifact> ua = GetUserAritfact(aid);
  return ua && ua->slv < int(SelectBaseSouls(aid).size()) - 1;
}

bool Port_Artifact::TakesSoul() const {
  for (const Ref<User_artifact> mine : queueNotSort)
    if (IsChectSoulLvMax(mine->aid)) return true;
  return false;
}

// --- wishes

std::vector<Ref<Base_artifact_wish>> Port_Artifact::WishesOf(int aid) {
  std::vector<Ref<Base_artifact_wish>> wishes;
  for (const Ref<Base_artifact_wish> wish : Base_artifact_wish::table.all())
    if (wish->aid == aid) wishes.push_back(wish);
  sortBy(wishes, [](const Ref<Base_artifact_wish>& a, const Ref<Base_artifact_wish>& b) { return a->sort < b->sort; });
  return wishes;
}

// userWish->free is one flat list with three places per artifact: aid 2 with sort 1 reads place 3
// * 1 + 1 = 4. A place outside the list counts as no free wishes.
int Port_Artifact::FreeWishesLeft(const Base_artifact_wish& wish) const {
  if (!userWish || wish.free < 1) return 0;
  const std::vector<int> left = listOf<int>(userWish->free);
  const size_t place = size_t(3 * (wish.aid - 1) + wish.sort);
  return place < left.size() ? left[place] : 0;
}

// One wish that is open at this grade and either free or affordable is enough. A wish already
// running isn't considered here, so callers check that themselves.
bool Port_Artifact::IsCanWish(const User_artifact& ua) const {
  return userWish && std::ranges::any_of(WishesOf(ua.aid), [&](const Ref<Base_artifact_wish>& wish) {
           return wish->open <= ua.lv && (FreeWishesLeft(*wish) > 0 || IsUpgradeItemEnough(wish->cost));
         });
}

List<User_artifact_wish_log> Port_Artifact::GetUserArtifactWishByAid(int aid) const {
  List<User_artifact_wish_log> found;
  for (const Ref<User_artifact_wish_log> log : listUserArtifactWishLog)
    if (log->BaseData() && log->BaseData()->aid == aid) found.add(log);
  return found;
}

// Returns a running or, with isOver, a finished wish. For a single artifact it returns any wish, running or finished.
Ref<User_artifact_wish_log> Port_Artifact::findWish(int aid, bool isOver) const {
  for (const Ref<User_artifact_wish_log> log : listUserArtifactWishLog) {
    // Logs without a base row are skipped, which lets callers read BaseData() of the result
    // without a test.
    if (!log->BaseData()) continue;
    // A log with endTime 0 is neither running nor finished. One that ends at 500 is running at 499
    // and finished at 500.
    const bool isSo = log->endTime > 0 && (log->endTime <= Singleton::curServerTime()) == isOver;
    if (aid == anyArtifact ? isSo : log->BaseData()->aid == aid) return log;
  }
  return nullptr;
}
