// What an icon cell shows, whatever it is: a thing of the player's, a row of the configuration, or one entry of an award text.
//
// An award text is entries between ",": a code, ":" and a count. A code is a kind and an id, "i_1001:5", with up to two more
// pieces, "p_101_2:1", or a single word, "gold:20000".
#pragma once
#include "engine/core/describe.h"

struct CommonCellData : Object {
  CommonCellData() = default;
  explicit CommonCellData(const Any& data, int num = 0) { SetData(data, num); }

  int num = 0, lv = 0, phase = 0, star = 0, grow = 0, starPhase = 0, quality = 0, grade = 0, baseId = 0, vip = 0;
  std::string evo, sell;  // evo: the stars of equipment, "3/5"
  bool riseStone = false, fragmentRole = false, isWTF = false, isWuhun = false, fragment = false, isPetStar = false;
  int pos = 0;
  bool hideNum = false, hideLv = false, hideQulaity = false;
  std::string urlPic, urlPicBundle, name, info, strType;
  bool isHideStar = false, isHideEvo = false;
  std::string award;  // its code, "i_1001"
  int equipGodRuneLv = 0;
  Any originData;
  int putLv = 0;
  bool isShowEquipGodStar = false;
  int equipgodStar = 0;

  std::string picture() const { return urlPic.empty() ? "" : urlPicBundle + "/" + urlPic; }
  void SetData(const Any& award, int num = 0);
  void SetDataFromBaseData(const Ref<Object>& row);
  void SetDataFromString(const std::string& entry);
  Any originDataGet() const;  // what a tap on it tells of
  Ref<CommonCellData> Copy() const;
};

// One entry in its pieces.
struct AwardEntry {
  std::string type, id, num = "0", ex, grow, lv;  // id: empty when it can't be used
};
AwardEntry Award2Dict(const std::string& entry);
Ref<Object> Award2BaseData(std::string_view type, int id);                  // the row of a kind
int SystemType2Id(std::string_view itemCode, std::string_view type2 = {});  // the item that stands for a currency
std::vector<Ref<CommonCellData>> cellsOf(const std::string& awards);        // of a whole award text

// Things whose features stand higher tell what their cells show:
//   static const CellRule ride{"User_ride", [](CommonCellData& cell, const Ref<Object>& ride) { … }};
struct CellRule {
  using Fill = void (*)(CommonCellData& cell, const Ref<Object>& thing);
  CellRule(const char* type, Fill fill);
  const char* type;
  Fill fill;
  const CellRule* next;
};
