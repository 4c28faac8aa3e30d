/*
 * Keeps the player's siege records as the server sends them and works out what the buildings
 * produce. The Load methods merge a message into its list and, apart from the chest, raise an
 * event that screens can listen to. The look-ups for a single record return null when nothing
 * fits. yieldsOf joins the records with the level tables, the worker's bonus and the server clock,
 * and harvestOf turns its result into an award text.
 */
#include "features/siege/Port_CityFight.h"

#include "data/heroes/PetPort.h"
#include "engine/core/answer.h"
#include "features/town/popups/CityFightBoss.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/tips/TipPort.h"

namespace siege {

DESCRIBE("zelq.ui.port.cityfight.Port_CityFight", Port_CityFight, void, LoadOccupy, LoadOccupyTime, LoadChallenge, LoadChest, LoadBoss,
         harvestOf);
PORT(Port_CityFight, {19, "user_siege_occupy_produce", "LoadOccupyTime"}, {20, "user_siege_occupy", "LoadOccupy"},
     {21, "user_siege_challenge", "LoadChallenge"}, {22, "user_siege_chest", "LoadChest"}, {23, "user_siege_boss", "LoadBoss"})
    .released();

// --- data from the server

void Port_CityFight::LoadOccupy(const Json& json) {
  user_occupyList.merge(json);
  // CityFightDispatch compares this string to know when to refresh, so the two must change
  // together.
  onValueChanged("LoadOccupy");
}
void Port_CityFight::LoadOccupyTime(const Json& json) {
  user_occupyListTime.merge(json);
  onValueChanged("LoadOccupyTime");
}
void Port_CityFight::LoadChallenge(const Json& json) {
  user_challengeList.merge(json);
  onValueChanged("LoadChallenge");
}
void Port_CityFight::LoadChest(const Json& json) {
  if (!user_Chest) user_Chest = make<User_siege_chest>();
  for (const Json& each : pieces(json)) fill(*user_Chest, each);
}
void Port_CityFight::LoadBoss(const Json& json) {
  userSigeBossList.merge(json);
  onValueChangedBoss();
}

void Port_CityFight::settle(int sid, Reply then) {
  // The request names no building: sid only limits how often it is sent. If it is too soon, the
  // callback is dropped without being called.
  if (!port<FuncPort>()->NoTimeToNext("CityTimeEnd" + text(sid), 1)) ToApiLvUpTimeEnd(then);
}

// --- look-ups

template <class T, class Rule> static Ref<T> firstAmong(const List<T>& records, Rule rule) {
  for (const Ref<T> record : records)
    if (rule(*record)) return record;
  return nullptr;
}

Ref<User_siege_occupy_produce> Port_CityFight::GetOccupyTime(int sid, int index) const {
  return firstAmong(user_occupyListTime, [=](const User_siege_occupy_produce& each) { return each.sid == sid && each.pdid == index; });
}
// A building without a worker has pid 0, so a search for 0 would find one of those.
Ref<User_siege_occupy> Port_CityFight::GetOccupyDispatch(int pid) const {
  return firstAmong(user_occupyList, [=](const User_siege_occupy& each) { return each.pid == pid; });
}
// A record alone doesn't mean that the building is held; callers check isoccupy as well.
Ref<User_siege_occupy> Port_CityFight::GetUserOccupyById(int sid) const {
  return firstAmong(user_occupyList, [=](const User_siege_occupy& each) { return each.sid == sid; });
}
Ref<User_siege_challenge> Port_CityFight::challengeOf(int sid) const {
  return firstAmong(user_challengeList, [=](const User_siege_challenge& each) { return each.sid == sid; });
}

std::vector<int> Port_CityFight::GetOpenArea() const {
  std::vector<int> areas;
  for (const Ref<Base_siege> building : ListBase_siege.all()) {
    const Ref<User_siege_occupy> held = GetUserOccupyById(building->id);
    if (!held || held->isoccupy != 1) continue;
    for (const std::string& next : split(building->open_next))
      if (const Ref<Base_siege> opened = ListBase_siege.find(as<int>(next))) areas.push_back(opened->area);
  }
  return areas;
}

int Port_CityFight::GetCurPassId() const {
  const Ref<User_siege_occupy> next = firstAmong(user_occupyList, [](const User_siege_occupy& each) { return each.isoccupy == 0; });
  // Relies on ids that count up from 1: a record for sid 4 that isn't occupied yet gives 3. 0
  // means the first building, or that there is no such record.
  return next ? next->sid - 1 : 0;
}

Ref<Base_siege_occupy_lv> Port_CityFight::GetBaseSiegeOccupyLV(int lv, int sid) {
  return ListBase_siege_occupy_lv.first([=](const Base_siege_occupy_lv& row) { return row.lv == lv && row.bsid == sid; });
}
List<Base_siege_occupy_lv> Port_CityFight::GetBuildType() { return ListBase_siege_occupy_lv.where("lv=?", {0}); }

std::string Port_CityFight::GetStrByCareer(int career) {
  if (career == 1) return say("Siege/knights");
  // Careers 2 to 4 have consecutive texts, 66518 to 66520.
  return career >= 2 && career <= 4 ? say(TextId(66516 + career)) : "";
}

Ref<CityFightDispatchJsVO_P> Port_CityFight::GetDispatch(const Base_siege& building, int index, int quality) {
  // The bonus belongs to one product, the one at position pdid.
  const Ref<CityFightDispatchJsVO> bonus = building.producesDispatchVO();
  return bonus && bonus->pdid == index ? bonus->QualityProduces(quality) : nullptr;
}

Ref<SiegeFight> Port_CityFight::fightOf(const Base_siege& building) {
  if (building.siege_type == house) return Base_siege_difficulty_occupy::table.find(building.difficulty);
  return Base_siege_difficulty_challenge::table.find(building.difficulty);
}

// --- production

bool Yield::IsTipLvUp() const {
  constexpr int tipTime = 600;
  constexpr float tipTimePer = .8f;
  // True from 80% of the running period: with a period of 1000, an elapsed 2850 leaves 850 and
  // passes, while 2700 leaves 700 and doesn't. The test against tipTime comes first and also keeps
  // a period of 0 out of the remainder.
  return period >= tipTime && made <= cap && tipTimePer * float(period) <= float(elapsed % period);
}

std::vector<Yield> Port_CityFight::yieldsOf(int sid, int levelsOn) const {
  const Ref<Base_siege> building = ListBase_siege.find(sid);
  const Ref<User_siege_occupy> held = GetUserOccupyById(sid);
  const Ref<Base_siege_occupy_lv> level = building && held && held->isoccupy ? GetBaseSiegeOccupyLV(held->lv + levelsOn, sid) : nullptr;
  if (!level) return {};
  const Ref<User_pet> hero = held->pid ? port<PetPort>()->GetUserPetPID(held->pid) : nullptr;
  std::vector<Yield> yields;
  for (const Ref<BaseSiegeOccupyLvJSON> product : level->listProduces()) {
    // The position is also the pdid of the harvest record and of the bonus, so each product must
    // add an entry, even one that has made nothing.
    const int index = int(yields.size());
    Yield yield{product->mark, product->rate, product->ratetime, product->max};
    if (const auto bonus = hero ? GetDispatch(*building, index, hero->BasePet()->quality) : nullptr) {
      // Has to come before made is worked out, which uses the raised rate.
      yield.rate += bonus->GetRate(hero->lv, false);
      yield.cap += bonus->GetRate(hero->lv, true);
    }
    // Without a harvest record elapsed stays 0. The max keeps it from going negative if
    // harvest_time is ahead of the clock.
    if (const auto since = GetOccupyTime(sid, index))
      yield.elapsed = std::max<int64_t>(0, Singleton::curServerTime() - since->harvest_time);
    // Only full periods count: rate 10, period 600 and elapsed 1500 make 20. With a cap of 15,
    // amount() then gives 15.
    if (yield.period > 0) yield.made = yield.elapsed / yield.period * yield.rate;
    yields.push_back(yield);
  }
  return yields;
}

std::string Port_CityFight::harvestOf(int sid) const {
  std::vector<std::string> entries;
  for (const Yield& yield : yieldsOf(sid))
    if (yield.amount() > 0) entries.push_back(yield.mark + ":" + text(yield.amount()));
  return join(entries);
}

bool Port_CityFight::isUpgrading(int sid) const {
  const Ref<User_siege_occupy> held = GetUserOccupyById(sid);
  // The second of upgrade_time itself still counts as upgrading.
  return held && held->upgrade_time >= Singleton::curServerTime();
}

static const Answer answersTown[]{
    {town::siegeBoss, [](int type) { return sieges()->GetBossByType(type); }},
    {town::renewSiegeBoss,
     [](Callback<> then) {
       Port_CityFight::ToApiTimeToGetBossData({sieges().get(), [then](const Json&) { then(); }});
     }},
};

}  // namespace siege
