// The content of a cell. It is made from a record of the player, a row of a table, or one entry of an award text.
//
// An award text lists entries, separated by ",". Each is a code, ":" and a count. The code is a single word, "gold:20000", or a kind and an
// id, "i_1001:5", with up to two more parts, "p_101_2:1".
#pragma once
#include "engine/core/describe.h"

struct CommonCellData : Object {
  CommonCellData() = default;
  explicit CommonCellData(const Any& data, int num = 0) { SetData(data, num); }

  int num = 0, lv = 0, phase = 0, star = 0, grow = 0, starPhase = 0, quality = 0, grade = 0, baseId = 0, vip = 0;
  std::string evo, sell;  // evo: the stars of a piece of equipment, "3/5"
  bool riseStone = false, fragmentRole = false, isWTF = false, isWuhun = false, fragment = false, isPetStar = false;
  int pos = 0;
  bool hideNum = false, hideLv = false, hideQulaity = false;
  std::string urlPic, urlPicBundle, name, info, strType;
  bool isHideStar = false, isHideEvo = false;
  std::string award;  // the code, "i_1001"; for a hero's shards the hero's code, "p_1003"
  int equipGodRuneLv = 0;
  Any originData;
  int putLv = 0;
  bool isShowEquipGodStar = false;
  int equipgodStar = 0;

  std::string picture() const { return urlPic.empty() ? "" : urlPicBundle + "/" + urlPic; }
  void SetData(const Any& award, int num = 0);
  void SetDataFromBaseData(const Ref<Object>& row);
  void SetDataFromString(const std::string& entry);
  Any originDataGet() const;  // what its tip is about
  Ref<CommonCellData> Copy() const;
};

// The parts of an entry.
struct AwardEntry {
  std::string type, id, num = "0", ex, grow, lv;  // id: empty if the entry is invalid
};
AwardEntry Award2Dict(const std::string& entry);
Ref<Object> Award2BaseData(std::string_view type, int id);                  // the table row
int SystemType2Id(std::string_view itemCode, std::string_view type2 = {});  // the item for a currency
std::vector<Ref<CommonCellData>> cellsOf(const std::string& awards);        // of an award text

// A feature on a higher floor says here what cells show of its records:
//   static const CellRule ride{"User_ride", [](CommonCellData& cell, const Ref<Object>& ride) { … }};
struct CellRule {
  using Fill = void (*)(CommonCellData& cell, const Ref<Object>& thing);
  CellRule(const char* type, Fill fill);
  const char* type;
  Fill fill;
  const CellRule* next;
};
