// The player's dresses, their fragments and the running offer.
#pragma once
#include "data/items/User_dress.h"
#include "framework/port.h"

bool hasRunOut(const User_dress& dress);
bool fitsLeader(const Base_dress& row);  // it is listed, and cut for his sex

class DressPort : public Port {
 public:
  static inline const Table<Base_dress> ListBaseDress{"base_dress"};
  static inline const Table<Base_dress_suit> ListBaseDressSuit{"base_dress_suit"};
  static inline const Table<Base_dress_discount> GetBaseDressDiscount{"base_dress_discount"};

  void Load(const Json& json);
  void LoadPieces(const Json& json);
  void LoadUserLimit(const Json& json);
  void DelectDress(int did);  // one that has run out

  const List<User_dress>& GetUserDresses() const { return lsUserDress; }  // in order of arrival
  List<User_dress> GetEquipedUserDresses(int pid) const;                  // worn ones that are listed
  Ref<User_dress> GetUserDressId(int did) const;                          // null for one that isn't his
  const List<User_dress_suit>& GetUserDressSuits() const { return suits; }
  bool IsContainDressId(int did) const { return bool(GetUserDressId(did)); }
  bool holds(int did) const;  // it is his, and no hire that has run out
  List<User_dress> GetUserDresses(int career) const;
  Ref<User_dress_suit> GetUserDressSuitId(int dsid) const;
  List<User_dress_suit> GetUserDressSuits(int carrer) const;
  List<User_dress_suit> GetIsCollectedUserDressSuits() const;
  // One of its look, for good or, unless forGood, still running.
  bool IsUserHaveSameDresses(const Base_dress& row, bool forGood = false) const;
  static bool IsDressCanBuy(const Base_dress& row) { return row.isPokedex == 0 && row.vip == -1; }
  static int lookOf(const Base_dress& row);  // the key of its pieces, which its hired and its permanent form share
  bool IsShowDressDiscount() const;
  const List<User_dress_pieces>& allPieces() const { return DressPieces; }
  int GetDressPieces(int did) const;
  const List<Base_dress_chip>& BaseDressChipArray() const;
  Ref<Base_dress_chip> GetDressChip(int did) const;

  Event<Ref<User_dress>> onValueChanged;
  Event<Ref<User_dress_discount>> DisCountCall;
  Ref<User_dress_discount> user_Dress_Discount;
  bool bUpgradeShow = false;

 private:
  void AddUserDress(const Json& json);
  Records<User_dress, &User_dress::did> dictUserDress;
  List<User_dress> lsUserDress;
  List<User_dress_suit> suits;
  Records<User_dress_pieces, &User_dress_pieces::did> DressPieces;
  Memo<List<Base_dress_chip>> chips;
};
