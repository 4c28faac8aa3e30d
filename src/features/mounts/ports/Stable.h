// Shared by the ports of mounts and beasts: the animals, their chips and souls, and the attempts at snatching.
#pragma once
#include "data/columns.h"
#include "data/heroes/User_skill.h"
#include "data/items/ItemPort.h"
#include "data/mounts/Base_mount.h"
#include "framework/DataPort.h"
#include "net/api.h"

class User_pet;

namespace mounts {

extern Question<int()> towerLayersPassed;  // the number of floors passed in the main tower

// Returns the first match in list order, or null, so callers have to test the result.
template <class T, class Rule> Ref<T> firstOf(const List<T>& all, Rule rule) {
  for (const Ref<T> each : all)
    if (rule(*each)) return each;
  return nullptr;
}
template <class T, class Rule> List<T> allOf(const List<T>& all, Rule rule) {
  List<T> found;
  for (const Ref<T> each : all)
    if (rule(*each)) found.add(each);
  return found;
}

// The rules that need no records.
class StableRules : public Port {
 public:
  static bool IsSold(const MountRow& row);
  static int FloorBefore(const MountRow& row);  // the tower's floor to pass before it is for sale; 0: none
  // Both conditions count: a row that passes IsSold still can't be bought while its tower floor is
  // ahead of the player.
  static bool IsCanBuyRide(const MountRow& row) { return IsSold(row) && !FloorBefore(row); }
  static int GetRideNextCostCoin(const MountRow& row, int lv) { return levelCost(row.coin, lv); }
  static int GetRideNextCostFood(const MountRow& row, int lv) { return levelCost(row.food, lv); }
  static List<User_skill> SetSkill(int skillId, int skillLv);
  static List<User_skill> SetSkillAll(const std::string& skills, const std::string& openFlags);  // such as "205L3,206" and "1,0"
  static Ref<User_skill> FindMaxRideSkill(const List<User_skill>& skills);
  void ToHeCheng(int rid, Reply then) { api("Ride.rideSynthetic", {{"rid", rid}}, then); }

  // --- not used by the game yet
  static Property GetEquipRideProperty(const Ref<User_pet>& unit);  // what its open skills add, as fractions

 private:
  static int levelCost(float factor, int lv);
};

// Holds one player's animals, chips, souls and challenge for one kind of animal. The Load methods
// merge replies into the private records and then raise the events; the getters read those
// records. A derived port supplies the concrete types and may override isComposable to have chips
// announced.
template <class Row, class Step, class Animal, class ChipRow, class Chip, class SoulRow, class Soul, class Challenge> class Stable
    : public StableRules {
 public:
  // --- the configuration
  static List<Row> ListBase() {
    return Row::table.where([](const Row& row) { return row.isShow == 1; });
  }
  static List<Row> ListBaseAll() { return Row::table.all(); }
  static List<SoulRow> ListBaseBeast() { return SoulRow::table.all(); }
  static List<Step> ListBaseRideExp() { return Step::table.all(); }
  static List<ChipRow> ListBaseRideChip() { return ChipRow::table.all(); }
  static Ref<Row> SelectFirstBase(int id) { return Row::shown(id); }
  static Ref<SoulRow> SelectFirstBaseBeast(int id) { return SoulRow::table.find(id); }
  static List<Step> stepsOf(int rid, int lv) {
    return Step::table.where([&](const Step& step) { return step.rid == rid && step.lv == lv; });
  }
  static std::vector<std::string> GetSkillOpen(int id) { return split(Row::shown(id) ? Row::shown(id)->skillid : ""); }
  // Counts the row itself plus the rows reached by following exId until it is 0 or leads to no
  // row. If the row's exId leads to a second row whose exId is 0, the result is 2. An unknown id
  // gives 1.
  static int RideStep(int id) {
    const int most = int(ListBase().size());  // rows may form a circle
    int steps = 1;
    for (Ref<Row> row = Row::shown(id); row && row->exId && steps < most && (row = Row::shown(row->exId));) ++steps;
    return steps;
  }

  // --- data from replies
  void Load(const Json& json) {
    for (const Json& each : pieces(json)) AddUserRide(each);
  }
  // Collects the chips in this reply that are now composable and announces them. The order
  // matters: isContrastRideItem is still false during the first load, so _FightEndCheck stays
  // silent then and what the player already had isn't reported as new.
  void LoadChip(const Json& json) {
    _Ride_Chips.clear();
    for (const Json& each : pieces(json)) AddUserChip(each);
    OnValueChangeChip();
    _FightEndCheck();
    // Chips that weren't announced are dropped here, except while isFirstLogin is set. Then they
    // wait for the next _FightEndCheck, or are cleared by the next LoadChip.
    if (!DataPort::isFirstLogin) _Ride_Chips.clear();
    isContrastRideItem = true;
  }
  void LoadSoul(const Json& json) {
    lsUserRideBeast.merge(json);
    // One reply can change several souls, so listeners get null instead of a soul and have to read
    // the list again.
    onValueChangedBeast(nullptr);
  }
  void LoadUserRideChallenge(const Json& json) {
    // The object is made once and then refilled, so a Ref from GetUserRideChallenge goes on
    // showing the current values. Until the first load that getter returns null.
    if (!uRideChange) uRideChange = make<Challenge>();
    fill(*uRideChange, json);
  }
  void _FightEndCheck() {
    // The exchange empties the list before the callback runs, so the same chips aren't announced
    // twice.
    if (isContrastRideItem && OnContrastRideChipEvent) OnContrastRideChipEvent(std::exchange(_Ride_Chips.all, {}), TipType::ride_chip);
  }

  // --- what the player has
  List<Animal> GetUserRides(bool includeSpecial) const {
    return allOf<Animal>(lsUserRide, [&](const Animal& each) { return includeSpecial || !each.IsHatching(); });
  }
  List<Animal> GetUserRidesNoFormation() const {
    // The level is the only test here; a place in the line-up plays no part.
    return allOf<Animal>(lsUserRide, [](const Animal& each) { return each.lv > 0; });
  }
  Ref<Animal> GetUserRideId(int rid) const {
    return firstOf<Animal>(lsUserRide, [&](const Animal& each) { return each.rid == rid; });
  }
  Ref<Animal> grown(int rid) const {  // null, too, if it has no level yet
    const Ref<Animal> own = GetUserRideId(rid);
    return own && own->lv > 0 ? own : nullptr;
  }
  bool IsContainRideId(int rid) const { return bool(GetUserRideId(rid)); }
  List<Chip> GetAllUserChip() const {
    return allOf<Chip>(queueChip, [](const Chip& chip) { return chip.num > 0; });
  }
  int GetChipNum(int rid) const {
    // The argument is compared with the chip's rfid, not with its record id. A chip that isn't
    // held counts as 0.
    const Ref<Chip> held = firstOf<Chip>(queueChip, [&](const Chip& chip) { return chip.rfid == rid; });
    return held ? held->num : 0;
  }
  Ref<Soul> GetUserByPosEquip(int pos, int rid) const {
    return firstOf<Soul>(lsUserRideBeast, [&](const Soul& soul) { return soul.pos == pos && soul.rid == rid; });
  }
  List<Soul> GetUserByBagEquip() const {
    return allOf<Soul>(lsUserRideBeast, [](const Soul& soul) { return soul.pos == 0; });
  }
  Ref<Challenge> GetUserRideChallenge() const { return uRideChange; }

  // Returns the hatched animal with the highest grade in a group.
  static Ref<Animal> GetLastestUserRide(int groupID, const List<Animal>& among) {
    Ref<Animal> latest;
    // belongs comes before any use of exId because it also rules out an animal without a row. On
    // equal exId the earlier animal in the list stays.
    for (const Ref<Animal> each : among)
      if (each->lv > 0 && belongs(*each, groupID) && (!latest || each->BaseRide()->exId > latest->BaseRide()->exId)) latest = each;
    return latest;
  }
  static Property GetSkillNeedProperty(const Animal& animal, const User_skill& skill) {
    // Only a skill of type 4 yields the animal's own stats; other types give an empty Property.
    return skill.Type() == 4 ? animal.Property() : Property();
  }

  Event<Ref<Animal>> onValueChanged, OnGetNewRide;
  Event<> OnValueChangeChip;
  Event<Ref<Soul>> onValueChangedBeast;
  Callback<const std::vector<Ref<Object>>&, TipType> OnContrastRideChipEvent;  // called with the chips of which the player now has enough
  bool isContrastRideItem = false;  // true once the player's chips are loaded: later ones are new

 protected:
  static bool belongs(const Animal& animal, int groupID) { return animal.BaseRide() && animal.BaseRide()->groupId == groupID; }
  // With this default no chip is ever collected for OnContrastRideChipEvent; a port that wants the
  // announcement overrides it.
  virtual bool isComposable(const Chip&) const { return false; }

 private:
  void AddUserRide(const Json& json) {
    // Animals without a shown row are ignored, so they never enter the records and raise no event.
    if (!Row::shown(as<int>(json["rid"]))) return;
    const bool isNew = !lsUserRide.merge(json).added.empty();
    const Ref<Animal> animal = lsUserRide.find(as<int>(json["id"]));
    if (!animal) return;
    // Both events come after the merge, so listeners can already find the animal in the port. A
    // new animal raises both, the general one first.
    onValueChanged(animal);
    if (isNew) OnGetNewRide(animal);
  }
  void AddUserChip(const Json& json) {
    const int id = as<int>(json["id"]), rfid = as<int>(json["rfid"]);
    if (!ChipRow::table.first([&](const ChipRow& row) { return row.rfid == rfid; })) return;
    // A removal carries the record's id and has to return before the merge, which would store the
    // entry again.
    if (json.has("remove")) return void(queueChip.remove(id));
    queueChip.merge(json);
    // isComposable needs the merged count, so the chip is looked up again after the merge.
    if (const Ref<Chip> chip = queueChip.find(id); chip && isComposable(*chip)) _Ride_Chips.add(chip);
  }

  // A soul's id is a field of its base class, which Records can't use as a key.
  struct Souls : List<Soul> {
    void merge(const Json& json) {
      for (const Json& each : pieces(json)) {
        const Ref<Soul> held = firstOf<Soul>(*this, [&](const Soul& soul) { return each["id"] == soul.id; });
        // A known soul is filled in place, so a Ref held elsewhere sees the change; an unknown id
        // adds a new soul.
        if (held) fill(*held, each);
        else this->add(makeFrom<Soul>(each));
      }
    }
  };
  Records<Animal, &Animal::id> lsUserRide;
  Records<Chip, &Chip::id> queueChip;
  Souls lsUserRideBeast;
  List<Chip> _Ride_Chips;
  Ref<Challenge> uRideChange;
};

}  // namespace mounts
