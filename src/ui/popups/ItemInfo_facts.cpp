// Collects the facts that ItemInfo shows, for each kind of thing.
#include "data/activities/games.h"
#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/manor/statue.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/towers/User_wartower.h"
#include "data/towers/siege_car.h"
#include "services/Language.h"
#include "services/Number2String.h"
#include "services/ids.h"
#include "ui/func/Func.h"
#include "ui/func/held.h"
#include "ui/popups/ItemInfo.h"
#include "ui/popups/neighbours.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"

static std::string inStock(int64_t count) { return say("Item/ownedCount", Func::NumAddUint(Func::cutToShort(double(count)))); }
static std::string ownedLine(bool owned) { return say(owned ? "Item/yours" : "Item/notYours"); }

// Says whether the player has a hero or tower. Empty in a ranking, where they are other players'.
static std::string ownedUnlessRanked(bool owned) {
  // safeInstance() is tested first, so no panel is searched for while there is no view manager.
  const bool ranking =
      UIViewManager::safeInstance() && (UIViewManager::FindPanel("RankingEnterList") || UIViewManager::FindPanel("RankingEnter"));
  return ranking ? "" : ownedLine(owned);
}

// --- items

static std::string kindOfItem(int type) {
  // Both ends of the range count as material. The range is tested first, so it wins over the
  // usable types below; a type in neither group gets an empty text.
  if (type >= Base_item::Type_UseNormal && type <= Base_item::Type_EquipBall) return say("Item/material");
  return type == Base_item::Type_UseItem || type == 10 || type == 11 || type == Base_item::Type_OptionalBox ? say("Item/usable") : "";
}

// This leaves out the stables' truces, which have the same type as choice boxes, but also a time.
static bool isBoxToChooseFrom(const Base_item& row) { return row.type == Base_item::Type_OptionalBox && !row.propertyData().has("time"); }

static ItemFacts itemFacts(const Ref<Base_item>& row, int64_t count) {
  ItemFacts facts{.name = row->name, .count = inStock(count), .kind = kindOfItem(row->type), .info = row->info};
  // For a choice box the panel lists the choices, so the row's own text is dropped rather than
  // shown beside them.
  if (isBoxToChooseFrom(*row)) {
    facts.box = row;
    facts.info.clear();
  }
  return facts;
}

static ItemFacts tell(User_item& stack) {
  // The count comes from this stack, not from the player's total as for a plain Base_item. An
  // "open" property in the row is what makes the use button appear.
  ItemFacts facts = itemFacts(stack.BaseItem(), stack.num);
  facts.uses = stack.BaseItem()->propertyData().has("open");
  return facts;
}

static int64_t ownedOf(Base_item& row) {
  // Before the player is loaded, and for the two pool items, the count is 0 without a lookup. The
  // gift item is counted in a field of the player instead of among the items.
  if (!loadedPlayer() || row.id == BaseIDSet::ITEM_POOL_100 || row.id == BaseIDSet::ITEM_POOL_20) return 0;
  return row.id == BaseIDSet::ITEM_GIFT ? loadedPlayer()->gift : ItemPort::GetUserHasNum(Ref<Base_item>(&row));
}

static ItemFacts tell(Base_item& row) {
  ItemFacts facts = itemFacts(&row, ownedOf(row));
  // For rows that aren't counted, the line is emptied, because itemFacts would otherwise show a
  // stock of 0 or another meaningless number.
  if (!isCounted(row)) facts.count.clear();
  return facts;
}

// --- shards

static ItemFacts rideShards(const Ref<Base_ride>& ride, int count) {
  // Callers pass the result of a table lookup unchecked, so a null ride ends here: the player gets
  // a message, and the facts stay empty.
  if (!ride) {
    tip()->ViewSys(say("Ride/unknown"));
    return ItemFacts();
  }
  return {.name = say("Shards/of", ride->name),
          .count = inStock(count),
          .kind = say("Item/material"),
          .info = say("Item/aboutRideShards", ride->synnum)};
}
static ItemFacts tell(User_ride_chip& chips) {
  ItemFacts facts = rideShards(chips.BaseRide(), chips.num);
  // rideShards accepts a null ride, so it is tested again before synnum is read. With a synnum of
  // 50, 49 shards offer no merge and 50 do.
  facts.composes = chips.BaseRide() && chips.num >= chips.BaseRide()->synnum;
  return facts;
}
// A table row has no amount of its own, so the count is looked up by the ride's id. composes stays
// false, so a row never offers a merge, even if enough shards are held.
static ItemFacts tell(Base_RideChip& row) { return rideShards(Base_ride::table.find(row.rid), rideChipsHeld(row.rid)); }
static ItemFacts tell(Base_ride_chip& row) {
  // Here an unknown ride is no error: the name comes from the shard's row anyway, and the row's
  // own text replaces the one that needs synnum.
  const Ref<Base_ride> ride = Base_ride::table.find(row.rfid);
  return {.name = row.name,
          .count = inStock(rideChipsHeld(row.rfid)),
          .kind = say("Item/material"),
          .info = ride ? say("Item/aboutRideShards", ride->synnum) : row.info};
}

static ItemFacts equipShards(const Base_equip& whole, int count) {
  const std::string info =
      say("Item/aboutFragments", Number2String::GetData(ENumber2String::CAREER, whole.career), whole.need, whole.putLv, whole.name);
  return {.name = say("Shards/of", whole.name), .count = inStock(count), .kind = say("Item/material"), .info = info};
}
static ItemFacts tell(User_equip_chip& chips) {
  ItemFacts facts = equipShards(*chips.BaseEquip(), chips.num);
  // Both merge buttons appear at the same threshold: the shards for one whole piece.
  facts.composes = facts.composesAll = chips.num >= chips.BaseEquip()->need;
  return facts;
}
static ItemFacts tell(Base_equipChip& row) {
  return equipShards(*EquipPort::ListBaseEquip.find(row.eid), port<EquipPort>()->GetEquipChipNum(row.eid));
}

// Shows the number of shards. If the player has neither shards nor the hero or tower itself, says so.
static void countShards(ItemFacts& facts, int64_t held, bool isOwned) {
  // An owned hero with no shards left still gets a count of 0. With neither, the count stays empty
  // and only the kind is filled, so the panel doesn't show both lines.
  if (held || isOwned) facts.count = inStock(held);
  else facts.kind = ownedLine(false);
}

static ItemFacts heroShards(const Base_pet& row, bool souls) {
  // A record can exist before the hero is owned: it then has lv 0 but may hold shards. That is why
  // the amount and the ownership are read separately, and a missing record means 0 and not owned.
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(row.id);
  const int held = !hero ? 0 : souls ? hero->wh : hero->card;
  const std::string named = row.quality > 1 ? Func::ColorQuality(row.name, row.quality - 1) : row.name;  // the lowest quality has no colour
  ItemFacts facts{.name = say(souls ? "Item/soulOf" : "Shards/of", row.name),
                  .info = souls ? say("Item/aboutSouls", named) : say("Item/aboutShards", row.need, named, named, named)};
  countShards(facts, held, hero && hero->lv != 0);
  return facts;
}

static ItemFacts towerCards(const Base_wartower& row) {
  ItemFacts facts{.name = row.name, .info = say("Item/aboutTowerCards", row.need, row.name)};
  // These values stand if the player has no record of this tower. As with heroes, a record with lv
  // 0 adds its cards but doesn't count as owning the tower.
  int held = 0;
  bool isOwned = false;
  for (const Ref<User_wartower> tower : playerTowers())
    if (tower->tid == row.id) {
      held = tower->card;
      isOwned = tower->lv != 0;
    }
  countShards(facts, held, isOwned);
  return facts;
}

// --- heroes and towers

static ItemFacts tell(Base_pet& row) {
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(row.id);
  // Setting hero makes the panel show the hero's card in place of the plain cell. The version for
  // a User_pet leaves it null and so keeps the cell.
  return {.name = row.name, .kind = ownedUnlessRanked(hero && hero->lv != 0), .info = row.info, .hero = &row};
}
static ItemFacts tell(User_pet& hero) {
  return {.name = hero.BasePet()->name, .kind = ownedUnlessRanked(hero.lv != 0), .info = hero.BasePet()->info};
}
static ItemFacts tell(User_wartower& tower) {
  return {.name = tower.BaseData()->name, .kind = ownedUnlessRanked(tower.lv != 0), .info = tower.BaseData()->info};
}
static ItemFacts tell(Base_wartower& row) {
  // If the player has a record of the tower, the User_wartower version answers, so that lv decides
  // about ownership in one place. Without a record the tower is simply not owned.
  for (const Ref<User_wartower> tower : playerTowers())
    if (tower->tid == row.id) return tell(*tower);
  return {.name = row.name, .kind = ownedUnlessRanked(false), .info = row.info};
}
static ItemFacts tell(Base_tower_building_skin& row) {
  return {.name = row.name, .kind = ownedLine(ownsCarSkin(row.id)), .info = row.info};
}
static ItemFacts tell(User_tower_building_skin& skin) {
  return {.name = skin.baseData()->name, .kind = ownedLine(skin.isget == 1), .info = skin.baseData()->info};
}

// --- other things

static ItemFacts tell(Base_dress& row) {
  // An expirydays of -1 stands for a dress without an end; other values are put into the text as
  // days.
  return {.name = row.name,
          .count = say(port<DressPort>()->GetUserDressId(row.id) ? "Item/owned" : "Item/notOwned"),
          .kind = row.expirydays == -1 ? say("Item/neverWearsOut") : say("Item/lastsDays", row.expirydays),
          .info = row.about()};
}
static ItemFacts tell(Base_dress_chip& row) {
  // The scraps share their id with the whole dress. The text with the number to merge needs both a
  // found dress and a gain_merge above 0; otherwise the row's own text is used.
  const Ref<Base_dress> whole = DressPort::ListBaseDress.find(row.id);
  return {.name = row.name,
          .count = inStock(port<DressPort>()->GetDressPieces(row.id)),
          .kind = say("Item/dressScraps"),
          .info = whole && whole->gain_merge > 0 ? say("Item/aboutDressScraps", whole->gain_merge) : row.info};
}
static ItemFacts tell(Base_ride& row) {
  // Stays false if no ride of the player has this rid, in which case the "not owned" line is
  // coloured.
  bool owned = false;
  for (const Ref<User_ride> ride : playerRides()) owned |= ride->rid == row.id;
  return {
      .name = row.name, .count = owned ? say("Item/owned") : "<color=#EC6A52>" + say("Item/notOwned") + "</color>", .info = row.about()};
}
static ItemFacts tell(Base_equip& row) { return {.name = row.name, .info = row.info}; }
static ItemFacts tell(Base_homeland_statue_equip& row) { return {.name = row.name, .info = row.info}; }
static ItemFacts tell(Base_gem& row) {
  // No record of the gem means that none are held, so the line shows 0 instead of staying empty.
  const Ref<User_gem> gems = port<Port_gem>()->GetUserGemByGid(row.id);
  return {.name = row.name, .count = inStock(gems ? gems->num : 0), .info = row.info};
}
static ItemFacts tell(Base_plan_egg_item& row) { return {.name = row.name, .info = row.info}; }  // no count, as each fair has its own

// Tries the kinds from left to right. typeid compares the exact class, so an object of a derived
// class doesn't match its base. At the first match the comma expression stores the facts and
// yields true, and || skips the rest. Without a match the facts stay empty.
template <class... Kinds> static ItemFacts tellByKind(Object& thing) {
  ItemFacts facts;
  (void)((typeid(thing) == typeid(Kinds) && (facts = tell(static_cast<Kinds&>(thing)), true)) || ...);
  return facts;
}

std::string afterQuality(const CommonCellData& shown, const std::string& fact) {
  // Quality counts from 0 here but from 1 in QUALITY: 0 becomes 1, and 7 is first limited to 5 and
  // becomes 6.
  const std::string quality = Number2String::QUALITY(std::clamp(shown.quality, 0, 5) + 1);  // limited like the cell's colour
  return fact.empty() ? quality : quality + " · " + fact;
}

ItemFacts factsOf(const Any& thing, const CommonCellData& shown) {
  const Ref<Object> known = thing.object ? thing.object : shown.originData.object;  // for a code, its row
  if (!known) return {};
  // Shards of heroes and towers come with the row of the whole hero or tower. They must be caught
  // before tellByKind, which goes by class and would describe the hero or tower itself.
  if (shown.fragmentRole || shown.isWuhun) return heroShards(*cast<Base_pet>(known), shown.isWuhun);
  if (shown.isWTF) return towerCards(*cast<Base_wartower>(known));
  // A new kind of thing needs both its own tell and an entry in this list; with the tell alone it
  // would still get empty facts.
  return tellByKind<User_item, Base_item, User_ride_chip, Base_RideChip, Base_ride_chip, User_equip_chip, Base_equipChip, Base_pet,
                    User_pet, Base_wartower, User_wartower, Base_tower_building_skin, User_tower_building_skin, Base_dress, Base_dress_chip,
                    Base_ride, Base_equip, Base_homeland_statue_equip, Base_gem, Base_plan_egg_item>(*known);
}
