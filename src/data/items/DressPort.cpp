/*
 * Keeps the player's dresses, suits, dress pieces and discount offer in step with the server, and
 * answers what is owned, worn or expired. Each dress record is shared by a dictionary, a flat list
 * and its suit, so an update in place shows in all three. Table rows supply what the records lack,
 * such as career, sex and stats. The total bonus of the dresses is remembered between calls and
 * must be dropped when records change, as Load does first.
 */
#include "data/items/DressPort.h"

#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "framework/DataPort.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"

DESCRIBE("base_dress", Base_dress, void, id, suitId, name, quality, part, career, sex, property, collectProperty, shopId, achvId,
         activityId, info, info2, urlpic, urlswf, vip, isopen, isPokedex, head, gain_buy, gain_exchange, gain_merge, expirydays,
         resolve_pieces, info3, skillid, skill_info);
DESCRIBE("base_dress_suit", Base_dress_suit, void, id, name, career, upRate);
DESCRIBE("base_dress_discount", Base_dress_discount, void, id, showpic, discount, showaward, award, price, info, openlv, passTime);
DESCRIBE("base_dress_new", Base_dress_new, void, id, name, quality, sex, property, gain_buy, gain_exchange, gain_merge, expirydays,
         resolve_prices, info, info2, info3, urlpic, urlswf, vip, isopen);
DESCRIBE("base_dress_chip", Base_dress_chip, void, id, name, urlPic, quality, info);
DESCRIBE("User_dress", User_dress, void, id, uid, did, equip, isshow, validtime, isgain, isequip);
DESCRIBE("User_dress_pieces", User_dress_pieces, void, id, uid, did, num);
DESCRIBE("User_dress_discount", User_dress_discount, void, id, uid, discount, limittime);
DESCRIBE("User_dress_new", User_dress_new, void, id, uid, pieces, validtime, isgain, isequip);
DESCRIBE("DressPort", DressPort, void, Load, LoadPieces, LoadUserLimit, bUpgradeShow);
PORT(DressPort, {27, "user_dress", "Load", "dress", "dress"},
     {29, "user_dress_discount", "bUpgradeShow(reply.update_dress_discount) LoadUserLimit"}, {30, "user_dress_pieces", "LoadPieces"},
     {132, "user_dresss", "Load"})
    .released();

// --- records

static const char* const middleDot = "\u00B7";

Base_dress_chip::Base_dress_chip(const Base_dress& dress)
    : id(dress.id), quality(dress.quality), name(splitAll(dress.name, middleDot)[0]), urlPic(dress.urlpic), info(dress.info2) {}

// Stats in property come first, and any other bonus is then left out of the text. A dress with
// neither is described as only for looks. The caller's text id words the second case.
std::string Base_dress::promise(TextId owned) const {
  if (!property.empty()) return say("Dress/whileWornForAll", Stats(property, {.keySub = "%"}).inALine(true));
  return bonus().empty() ? say("Dress/looks") : say(owned, Stats(bonus()).inALine());
}
std::string Base_dress::about() const { return promise("Dress/onceYoursForAll") + "\n" + info; }

// The table is searched only when the remembered list has to be built.
const List<Base_dress>& Base_dress_suit::Dresses() const {
  return dresses([&] { return DressPort::ListBaseDress.where([&](const Base_dress& row) { return row.suitId == id; }); });
}
Ref<Base_dress_suit> User_dress_suit::BaseDressSuit() const { return DressPort::ListBaseDressSuit.find(dsid); }
Ref<Base_dress_chip> User_dress_pieces::GetDressChip() const { return port<DressPort>()->GetDressChip(did); }

// "equip" and "isshow" are true if the key is there, whatever its value.
void User_dress::SetData(const Json& json) {
  // The old values are saved before fill can overwrite them. A message without the key keeps them,
  // and one with the key sets them to true, even as {"equip": 0}. So no message can switch either
  // of them off here.
  const int worn = equip;
  const bool shown = isshow;
  fill(*this, json);
  equip = json.has("equip") ? 1 : worn;
  isshow = json.has("isshow") || shown;
}

Ref<Base_dress> User_dress::BaseDress() const { return DressPort::ListBaseDress.find(did); }
const Stats& User_dress::Property() const {
  return property([&] { return BaseDress() ? Stats(BaseDress()->property) : Stats(); });
}
const Stats& User_dress::PropertyCollect() const {
  return propertyCollect([&] { return BaseDress() ? Stats(BaseDress()->collectProperty) : Stats(); });
}

// One memo serves the whole program, as the sum belongs to the player and not to a single dress.
static Memo<Property> permanentBonus;
void User_dress::UpdatePerminentProperty() { permanentBonus.drop(); }
static const AtReentry dropPermanentBonus{&User_dress::UpdatePerminentProperty};

const Stats& User_dress::PerminentProperty() {
  return permanentBonus([] {
    Stats sum, collected;
    bool wears = false;
    const Ref<User_pet> role = port<UserPort>()->Role();
    const Ref<Base_pet> hero = role ? role->BasePet() : nullptr;
    for (const Ref<User_dress> dress : port<DressPort>()->GetUserDresses()) {
      // Only the first worn dress in the list adds its stats. The exchange runs just for worn
      // dresses, so those before it don't use up the single chance.
      if (dress->isequip && !std::exchange(wears, true)) sum = sum + dress->Property();
      const Ref<Base_dress> row = dress->BaseDress();
      // The collection bonus needs no wearing, but the dress must be gained, permanent (expirydays
      // -1) and made for the leader's sex. Without a leader nothing is collected.
      if (row && row->expirydays == -1 && hero && row->sex == hero->sex && dress->isgain) collected = collected + dress->PropertyCollect();
    }
    return sum + collected;
  });
}

// --- records from the server

void DressPort::Load(const Json& json) {
  // The new records can change what is worn or gained, so the remembered sum may no longer hold.
  User_dress::UpdatePerminentProperty();
  for (const Json& each : pieces(json)) AddUserDress(each);
}

void DressPort::AddUserDress(const Json& json) {
  const Ref<Base_dress> row = ListBaseDress.find(as<int>(json["did"]));
  // Records without a table row are dropped here. Later code relies on that when it uses
  // BaseDress() without a check, as GetUserDresses does.
  if (!row) return;
  if (const Ref<User_dress> held = dictUserDress.find(row->id)) {
    // Updates the existing object instead of replacing it, because its suit holds the same one.
    // The suit therefore needs no change.
    held->SetData(json);
    onValueChanged(held);
    // The flat list is copied from the dictionary again, so both have the same content and order.
    lsUserDress.all = dictUserDress.all;
    return;
  }
  const Ref<User_dress> dress = make<User_dress>(json);
  dictUserDress.add(dress);
  lsUserDress.add(dress);
  Ref<User_dress_suit> suit = GetUserDressSuitId(row->suitId);
  // A suit comes into being with the first of its dresses and takes the player and career from it.
  if (!suit) suits.add(suit = make<User_dress_suit>(dress->uid, row->suitId, row->career));
  suit->dresses.add(dress);
  // Announced last, so that listeners find the dress in the dictionary, the list and its suit.
  onValueChanged(dress);
}

void DressPort::LoadPieces(const Json& json) {
  for (const Json& each : pieces(json)) DressPieces.add(makeFrom<User_dress_pieces>(each));
}

// Keeps the offer with the largest discount.
void DressPort::LoadUserLimit(const Json& json) {
  // Of offers with equal discounts the first one stays, because a later one must be strictly
  // larger.
  Ref<User_dress_discount> best;
  for (const Json& each : pieces(json))
    if (const Ref<User_dress_discount> offer = makeFrom<User_dress_discount>(each); !best || offer->discount > best->discount) best = offer;
  // A message without offers leaves the earlier offer in place and triggers no call.
  if (!best) return;
  user_Dress_Discount = best;
  DisCountCall(best);
}

// The dress has to leave all three holders, or queries on the list or suit would still find it. A
// suit that loses its last dress stays in suits, with an empty list.
void DressPort::DelectDress(int did) {
  const auto forget = [did](List<User_dress>& dresses) {
    // The list stores its elements as plain Object references, hence the cast. It is valid because
    // both kinds of list passed in hold User_dress only.
    std::erase_if(dresses.all, [did](const Ref<Object>& dress) { return static_cast<User_dress&>(*dress).did == did; });
  };
  forget(lsUserDress);
  for (const Ref<User_dress_suit> suit : suits) forget(suit->dresses);
  dictUserDress.remove(did);
}

// --- queries

Ref<User_dress> DressPort::GetUserDressId(int did) const {
  const Ref<User_dress> held = dictUserDress.find(did);
  // A record can exist for a dress that isn't gained; to callers that is the same as no record.
  return held && held->isgain ? held : nullptr;
}

// A validtime of -1 never runs out. Otherwise the dress is over at the very second: with validtime
// 100 it still holds at 99, but not at 100.
bool hasRunOut(const User_dress& dress) { return dress.validtime != -1 && Singleton::curServerTime() >= dress.validtime; }
// Needs a loaded leader with a table row, as neither is checked.
bool fitsLeader(const Base_dress& row) { return row.isopen == 1 && row.sex == port<UserPort>()->Role()->BasePet()->sex; }

bool DressPort::holds(int did) const {
  const Ref<User_dress> own = GetUserDressId(did);
  return own && !hasRunOut(*own);
}

List<User_dress> DressPort::GetEquipedUserDresses(int) const {
  // Worn dresses are left out if their table row is missing or not open.
  List<User_dress> worn;
  for (const Ref<User_dress> dress : lsUserDress)
    if (dress->isequip && dress->BaseDress() && dress->BaseDress()->isopen == 1) worn.add(dress);
  return worn;
}

List<User_dress> DressPort::GetUserDresses(int career) const {
  List<User_dress> found;
  for (const Ref<User_dress> dress : lsUserDress)
    if (dress->BaseDress()->career == career) found.add(dress);
  return found;
}

// Returns null until a dress of this suit has arrived. AddUserDress uses that to decide whether to
// create the suit.
Ref<User_dress_suit> DressPort::GetUserDressSuitId(int dsid) const {
  for (const Ref<User_dress_suit> suit : suits)
    if (suit->dsid == dsid) return suit;
  return nullptr;
}

List<User_dress_suit> DressPort::GetUserDressSuits(int carrer) const {
  List<User_dress_suit> found;
  for (const Ref<User_dress_suit> suit : suits)
    if (suit->carrer == carrer) found.add(suit);
  return found;
}

List<User_dress_suit> DressPort::GetIsCollectedUserDressSuits() const {
  List<User_dress_suit> found;
  for (const Ref<User_dress_suit> suit : suits)
    if (suit->IsCollected()) found.add(suit);
  return found;
}

// The number of the picture stands for the look, with head taking precedence over urlpic. Rows
// with different ids can thus count as the same look.
int DressPort::lookOf(const Base_dress& row) { return as<int>(Json(row.head.empty() ? row.urlpic : row.head)); }

bool DressPort::IsUserHaveSameDresses(const Base_dress& row, bool forGood) const {
  for (const Ref<User_dress> dress : lsUserDress) {
    const Ref<Base_dress> own = dress->BaseDress();
    // With forGood, time-limited dresses never count. Permanent ones are recognised by expirydays
    // below, since a validtime of -1 would fail this comparison.
    const bool isRunning = !forGood && Singleton::curServerTime() < dress->validtime;
    if (dress->isgain && lookOf(*own) == lookOf(row) && (own->expirydays == -1 || isRunning)) return true;
  }
  return false;
}

// The offer stays stored after its time, so the clock has to be asked at each call.
bool DressPort::IsShowDressDiscount() const { return user_Dress_Discount && Singleton::curServerTime() < user_Dress_Discount->limittime; }

int DressPort::GetDressPieces(int did) const {
  const Ref<User_dress_pieces> held = DressPieces.find(did);
  return held ? held->num : 0;
}

// Makes a chip for every row of the dress table, whether or not the player has the dress, and
// keeps the list for later calls.
const List<Base_dress_chip>& DressPort::BaseDressChipArray() const {
  return chips([] {
    List<Base_dress_chip> all;
    ListBaseDress.each([&](const Base_dress& row) { all.add(make<Base_dress_chip>(row)); });
    return all;
  });
}

Ref<Base_dress_chip> DressPort::GetDressChip(int did) const {
  for (const Ref<Base_dress_chip> chip : BaseDressChipArray())
    if (chip->id == did) return chip;
  return nullptr;
}
