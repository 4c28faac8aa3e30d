// Helpers for the screens of equipment.
#pragma once
#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/io/localisation.h"
#include "features/equipment/EquipOpenVo.h"
#include "features/equipment/ordering.h"
#include "features/equipment/stats.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace equipment {

using Function = BtnFuncCellType;

inline Ref<EquipPort> gear() { return port<EquipPort>(); }
inline Ref<User> player() { return port<UserPort>()->GetUser(); }
inline Ref<User_pet> wearerOf(const User_equip& piece) { return port<PetPort>()->GetUserPetPID(piece.position); }
inline bool isAtCap(const User_equip& piece) { return piece.lv >= piece.BaseEquip()->maxlv; }
inline bool isRipe(const User_equip& piece) { return isAtCap(piece) && piece.BaseEquip()->evo_id != 0; }  // its next step is to evolve
inline void refuse(TextId textId) { tip()->ViewSys(say(textId)); }
bool isOldEnough(const User_pet& hero, const User_equip& piece, bool tell);
void offerStrengthening(const Ref<Button>& way, const User_equip& piece);      // labels the button with the piece's next step, or hides it
template <class... A> std::string marked(TextId textId, const A&... values) {  // fills in a text whose gaps are marked by "#"
  const std::string all[] = {text(values)...};
  return Language::Get(textId, all);
}

inline void openOver(const std::string& view, const Any& data = {}) { OpenUI(view, {container(Layer::Front), data, true}); }
void openForge(bool isGem, const Ref<User_equip>& piece, const Ref<User_pet>& hero);
void openGearOf(const Ref<User_pet>& hero);  // opens the page where the hero's equipment is changed
void openComparison(int from, int fromType, const Ref<User_equip>& piece, const Ref<User_pet>& hero,
                    Callback<Ref<User_equip>, Ref<User_pet>, int> worn = {});
void openResolve(const Ref<User_equip>& piece, Callback<> gone = {});
void openStatueResolve(Callback<> done = {});

// Calls `then` once after a reply has changed any of these. If the owner is hidden, the call waits until it is shown.
enum Changes { ofEquipment = 1, ofBag = 2, ofHeroes = 4, ofPurse = 8 };
void watch(Component& owner, int changes, Callback<> then);

// Repeats the action ten times a second, from one second after a finger went down until it lifts.
void repeatWhileHeld(const Ref<Component>& widget, Callback<> action);

// A piece's two grades, as big and small stars.
class EquipStar : public Component {
 public:
  Ref<Stars> objBig, objSmall;
  void SetImageShow(const Base_equip& data);
};

class EvoStar : public Component {
 public:
  Ref<Stars> imgArr;
  bool isTypeHide = true;  // leaves out the stars not reached yet
  void Evo(int evo) {
    imgArr->have = evo;
    imgArr->most = isTypeHide ? 0 : 5;
  }
};

// The head of a panel: the piece that it is about.
class EquipEvoPropertyCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtPutLv;
  Ref<EquipStar> equipStar;
  void currUI(const Ref<User_equip>& piece);
};
using PieceHead = EquipEvoPropertyCell;

class Equip_PropertyCell : public Component {
 public:
  Ref<StatLine> line;
  Ref<Text> txtPercent;
  void Data(const Equip_PropertyCellVO& vo);
  void SetData(const Equip_PropertyCellVO& vo, float percent);  // adds the next level's bonus
};

// A piece in a grid, or a hero's slot. A worn piece shows a symbol for what can be done with it next.
class EquipBagSelectCell : public UIDataController<EquipBagSelectCellVo> {
 public:
  enum Page { noPiece = -1, unworn = -2, inlay = 0, bore, strengthen, evolve, settled };
  static Page SetWhichPage(const Ref<User_equip>& piece);

  Ref<CommonCell> cell;
  Callback<Ref<EquipBagSelectCellVo>> OnClickEquip, OnClickEmpty;
  void UpdateUI() override;
  void OnClickBtn() { Data()->ue ? OnClickEquip(Data()) : OnClickEmpty(Data()); }
};

using CellRecords = std::vector<Ref<EquipBagSelectCellVo>>;
CellRecords recordsOf(const Listing& entries, const Ref<User_pet>& hero = nullptr);
Ref<EquipBagSelectCellVo> selectPiece(const CellRecords& records, const Ref<User_equip>& piece);  // the piece's record, or the first
void showPieces(const Ref<TableView>& grid, CellRecords records, Callback<Ref<EquipBagSelectCellVo>> tapped, bool toTop = false);
size_t filledUp(size_t count, size_t columns, size_t rows);  // cells of a grid for `count` things: full rows, at least `rows`
bool canStrengthen(const User_equip& piece);
bool hasSparesFor(const User_equip& evolving, bool tell);  // whether the player has the pieces listed in cost_equip
Pieces usedUpFor(const User_equip& evolving);              // the pieces that the server will take for the evolution
bool canEvolveWorn(const Ref<User_equip>& piece);
bool holdsGems();

}  // namespace equipment
