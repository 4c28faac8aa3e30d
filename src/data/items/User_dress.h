// The leader's dresses: table rows, and those that the player owns.
#pragma once
#include "data/memo.h"
#include "data/stats/Property.h"
#include "data/table.h"
#include "services/Language.h"

struct Base_dress : Object {
  int id = 0, suitId = 0, quality = 0, part = 0, career = 0, sex = 0, shopId = 0, achvId = 0, activityId = 0, vip = 0, isopen = 0,
      isPokedex = 0, gain_exchange = 0, gain_merge = 0, expirydays = 0, resolve_pieces = 0;
  std::string name, property, collectProperty, info, info2, urlpic, urlswf, head, gain_buy, info3, skillid, skill_info;
  Json PropertyData() const { return columnDocument(property); }
  // Returns the bonus for wearing the dress. If it has none, returns the bonus for owning it.
  const std::string& bonus() const { return property.empty() ? collectProperty : property; }
  std::string promise(TextId owned) const;  // the bonus in words
  std::string about() const;                // the bonus and the description
};

struct Base_dress_suit : Object {
  int id = 0;
  float upRate = 0;
  std::string name, career;
  const List<Base_dress>& Dresses() const;

 private:
  Memo<List<Base_dress>> dresses;
};

struct Base_dress_discount : Object {
  int id = 0, showpic = 0, discount = 0, price = 0, openlv = 0, passTime = 0;
  std::string showaward, award, info;
};

struct Base_dress_new : Object {
  int id = 0, quality = 0, sex = 0, gain_buy = 0, gain_exchange = 0, gain_merge = 0, expirydays = 0, resolve_prices = 0, urlpic = 0,
      urlswf = 0, vip = 0, isopen = 0;
  std::string name, property, info, info2, info3;
};

// The fragments of one dress, for display.
struct Base_dress_chip : Object {
  int id = 0, quality = 0;
  std::string name, urlPic, info;
  Base_dress_chip() = default;
  explicit Base_dress_chip(const Base_dress& dress);
};

struct User_dress : Object {
  int id = 0, uid = 0, did = 0, equip = 0, validtime = 0;
  bool isshow = false, isgain = false, isequip = false;
  User_dress() = default;
  explicit User_dress(const Json& json) { SetData(json); }
  void SetData(const Json& json);
  Ref<Base_dress> BaseDress() const;
  const Stats& Property() const;         // counts while the dress is worn
  const Stats& PropertyCollect() const;  // counts once the player owns the dress for good

  // The bonus of the worn dress and of all dresses owned for good, for each of the player's heroes.
  static const Stats& PerminentProperty();
  static void UpdatePerminentProperty();

 private:
  Memo<Stats> property, propertyCollect;
};

// The player's dresses of one suit. Suit 0 has the dresses without a suit.
struct User_dress_suit : Object {
  explicit User_dress_suit(int uid = 0, int dsid = 0, int carrer = 0) : uid(uid), dsid(dsid), carrer(carrer) {}
  int uid, dsid, carrer;
  List<User_dress> dresses;
  Ref<Base_dress_suit> BaseDressSuit() const;
  bool IsCollected() const { return dsid != 0 && dresses.size() > 1; }
};

struct User_dress_pieces : Object {
  int id = 0, uid = 0, did = 0, num = 0;
  Ref<Base_dress_chip> GetDressChip() const;
};

// An offer that ends at limittime.
struct User_dress_discount : Object {
  int id = 0, uid = 0, discount = 0, limittime = 0;
};

struct User_dress_new : Object {
  int id = 0, uid = 0, pieces = 0, validtime = 0, isgain = 0, isequip = 0;
};
