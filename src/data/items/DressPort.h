// The player's dresses, their fragments and the running offer.
#pragma once
#include "data/items/User_dress.h"
#include "framework/port.h"

bool hasRunOut(const User_dress& dress);
bool fitsLeader(const Base_dress& row);  // it is in the game, and made for the leader's sex

class DressPort : public Port {
 public:
  static inline const Table<Base_dress> ListBaseDress{"base_dress"};
  static inline const Table<Base_dress_suit> ListBaseDressSuit{"base_dress_suit"};
  static inline const Table<Base_dress_discount> GetBaseDressDiscount{"base_dress_discount"};

  void Load(const Json& json);
  void LoadPieces(const Json& json);
  void LoadUserLimit(const Json& json);
  void DelectDress(int did);  // removes a dress that has run out

  const List<User_dress>& GetUserDresses() const { return lsUserDress; }  // in order of arrival
  List<User_dress> GetEquipedUserDresses(int pid) const;                  // only dresses with `isopen`
  Ref<User_dress> GetUserDressId(int did) const;                          // null: not owned
  const List<User_dress_suit>& GetUserDressSuits() const { return suits; }
  bool IsContainDressId(int did) const { return bool(GetUserDressId(did)); }
  bool holds(int did) const;  // owned, and not run out
  List<User_dress> GetUserDresses(int career) const;
  Ref<User_dress_suit> GetUserDressSuitId(int dsid) const;
  List<User_dress_suit> GetUserDressSuits(int carrer) const;
  List<User_dress_suit> GetIsCollectedUserDressSuits() const;
  // Whether the player owns a dress with this look. forGood: hired ones don't count.
  bool IsUserHaveSameDresses(const Base_dress& row, bool forGood = false) const;
  static bool IsDressCanBuy(const Base_dress& row) { return row.isPokedex == 0 && row.vip == -1; }
  static int lookOf(const Base_dress& row);  // its picture's number, shared by hired and permanent versions. Fragments are counted under it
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
