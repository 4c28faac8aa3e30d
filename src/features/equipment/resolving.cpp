// Breaking down spare equipment, of the heroes and of the manor's statue.
#include "data/equipment/Base_gem.h"
#include "data/equipment/naming.h"
#include "data/manor/statue.h"
#include "engine/core/sorting.h"
#include "features/equipment/pieces.h"
#include "ui/popups/awards.h"
#include "ui/popups/heroes.h"
#include "ui/views/openings.h"

namespace equipment {
namespace {

// Shows what a set of pieces will yield and resolves them on request. The pieces and the callback
// come in through the popup's data, as openResolve fills it.
class TipEquipResolveResultController : public UIViewController<TipEquipResolveResultVo> {
 public:
  Ref<Text> txtPieces;
  Ref<CellItemList> cellItemList;

  void UpdateUI() override {
    std::vector<std::string> awards, names;
    for (const Ref<User_equip>& piece : Data()->listUserEquip) {
      const Base_equip& row = *piece->BaseEquip();
      // The extra award depends on level, star type and star together. Without a matching row the
      // piece still yields its basic award and its gems.
      const auto level = EquipPort::ListBaseEquipExp.first(
          [&](const Base_equip_exp& each) { return each.lv == piece->lv && each.type == row.star_type && each.star == row.star; });
      names.push_back(calledWithLevel(*piece));
      awards.push_back(row.disintegration);
      if (level) awards.push_back(level->disintegration);
      // Inlaid gems are listed as awards too: one with gid 5 adds "g_5:1".
      for (const auto& [hole, gem] : piece->Gems()) awards.push_back(format("g_{0}:1", gem->gid));
    }
    setText(txtPieces, join(names, "\n"));
    // Joining all the strings and splitting the result gives one flat list, even where a single
    // string holds several awards.
    cellItemList->setData(Func::List2AwardsString(split(join(awards))));
  }

  void OnClickBtnResolve() {
    const std::string ids = Convert2EquipString();
    if (ids.empty()) return;
    // The callback is copied when the request is sent, because it is called after Close() and must
    // not depend on Data() then.
    api(this, "Equip.disintegration", {{"id", ids}}, [this, done = Data()->ApiCB](const Json& reply) {
      // A reply without this field leaves the popup open and the callback uncalled.
      if (!reply.has("addWards")) return;
      view->Close();
      done();
      showGained(reply);
    });
  }

 private:
  // Gives an empty string if there is no data or no piece, and OnClickBtnResolve then sends no
  // request.
  std::string Convert2EquipString() const {
    std::vector<std::string> ids;
    if (Data())
      for (const Ref<User_equip>& piece : Data()->listUserEquip) ids.push_back(text(piece->id));
    return join(ids);
  }
};

// Both grids point to the same record, so isSelect set in one is seen in the other.
struct EquipsSolveCellVo : Object {
  explicit EquipsSolveCellVo(Ref<User_homeland_statue_equip> ue) : ue(std::move(ue)) {}
  Ref<User_homeland_statue_equip> ue;
  bool isSelect = false;
};
using SolveEntries = std::vector<Ref<EquipsSolveCellVo>>;

class EquipsSolveCell : public Component {
 public:
  Ref<CommonCell> cell;

  // Serves both grids. In the left one a selected piece turns grey and gets a check mark; in the
  // right one, where isReadySolve is true, it looks normal. A null vo is an empty place that
  // ignores taps.
  void SetData(const Ref<EquipsSolveCellVo>& vo, bool isReadySolve, Callback<> chosen) {
    const bool isTaken = vo && vo->isSelect && !isReadySolve;
    cell->Data(vo ? make<CommonCellData>(Any(vo->ue)) : nullptr);
    cell->setGrey(isTaken);
    if (isTaken) cell->object().get<Cell>()->corner = "check-mark";
    cell->onPointerClick = {this, [vo, chosen] {
                              if (vo) {
                                vo->isSelect = !vo->isSelect;
                                chosen();
                              }
                            }};
  }
};

// Lets the player choose statue pieces on the left and collects them on the right. listAll is the
// source, and UpdateUINow derives listVoRight from the isSelect flags each time, so a change of
// selection must set the flag and then call it.
class EquipsSolveAllController : public UIViewController<EquipsSolveAllVo> {
 public:
  Ref<TableView> LeftView, RightView;
  std::vector<Ref<Toggle>> toggles;  // one for each quality, from 1

  void OnBeforeShow() override {
    UIViewController::OnBeforeShow();
    // Pieces already selected aren't offered, so this also fails once everything of the chosen
    // qualities has been added.
    needs("OnClickAutoAdd", this, [this](bool tell) { return !offered().empty() || unmet(tell, "Equipment/noneToAdd"); });
    needs("OnClickBtnResolve", this, [this](bool tell) { return !listVoRight.empty() || unmet(tell, "Equipment/chooseSomething"); });
    statueEquipmentChanged.addOnce(this, &EquipsSolveAllController::ChangeValue);
    // Each showing starts with the qualities 1 and 2 switched on and the others off.
    for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->set(i < 2);
    ChangeValue();
  }

  void OnClickAutoAdd() {
    for (const Ref<EquipsSolveCellVo>& entry : offered()) entry->isSelect = true;
    UpdateUINow();
  }

  // Only asks the player; the request goes out on confirmation. The ids are fixed as a string at
  // this point, so they match the awards shown in the question.
  void OnClickBtnResolve() {
    std::vector<std::string> awards, ids;
    for (const Ref<EquipsSolveCellVo>& entry : listVoRight) {
      awards.push_back(entry->ue->BaseData()->smelt_award);
      ids.push_back(text(entry->ue->id));
    }
    const Ref<TipAwardAskVO> question = make<TipAwardAskVO>();
    question->award = Func::List2AwardsString(split(join(awards)));
    question->title2 = say("Popups/getBack");
    question->isShowHas = false;
    question->cb_ClickEnter = {this, [this, uhseid = join(ids)] { resolve(uhseid); }};
    tip()->TipAwardAsk(Any(question), true);
  }

 private:
  // Pieces of the chosen qualities that aren't selected yet.
  SolveEntries offered() const {
    // Quality 1 belongs to toggle 0. Quality 0 wraps to a huge index and is left out by the range
    // test, like a quality beyond the last toggle.
    SolveEntries entries;
    for (const Ref<EquipsSolveCellVo>& entry : listAll)
      if (const size_t at = size_t(entry->ue->BaseData()->quality - 1); !entry->isSelect && at < toggles.size() && toggles[at]->isOn())
        entries.push_back(entry);
    return entries;
  }

  // Makes new records, so an earlier selection is lost. Equipped pieces are left out, and so are
  // those without a base row, because the sorting and the awards read that row without a test.
  void ChangeValue() {
    listAll.clear();
    for (const Ref<User_homeland_statue_equip> piece : statueEquipment())
      if (piece->isequip == 0 && piece->BaseData()) listAll.push_back(make<EquipsSolveCellVo>(piece));
    // Lowest quality first, and within a quality the lowest seid.
    const auto key = [](const Ref<EquipsSolveCellVo>& entry) { return std::pair(entry->ue->BaseData()->quality, entry->ue->seid); };
    sortBy(listAll, [&](const auto& a, const auto& b) { return key(a) < key(b); });
    UpdateUINow();
  }

  void UpdateUINow() {
    SolveEntries places = listAll;
    // Fills the left grid up to 16 places with null entries: 5 pieces leave 11 empty ones, and 20
    // pieces stay 20. listAll isn't padded, so loops over it need no null test.
    places.resize(std::max<size_t>(places.size(), 16));
    listVoRight.clear();
    std::ranges::copy_if(listAll, std::back_inserter(listVoRight), [](const auto& entry) { return entry->isSelect; });
    showGrid(LeftView, places, false);
    showGrid(RightView, listVoRight, true);
  }

  void showGrid(const Ref<TableView>& grid, const SolveEntries& entries, bool isReadySolve) {
    showList<EquipsSolveCell>(grid, entries, [this, isReadySolve](EquipsSolveCell& cell, const Ref<EquipsSolveCellVo>& entry, int) {
      // A tap flips the record's flag and then runs UpdateUINow, which moves the piece into or out
      // of the right grid.
      cell.SetData(entry, isReadySolve, {this, &EquipsSolveAllController::UpdateUINow});
    });
  }

  void resolve(const std::string& uhseid) {
    api(this, "HomelandEquip.decompose", {{"uhseid", uhseid}}, [this](const Json& reply) {
      showGained(reply);
      // Data() is tested because the reply comes later, when the popup may no longer have any. The
      // lists aren't rebuilt here; that happens when statueEquipmentChanged fires.
      if (Data()) Data()->ApiCB();
    });
  }

  SolveEntries listAll, listVoRight;
};

}  // namespace

DESCRIBE("zelq.ui.equip.TipEquipResolveResultController", TipEquipResolveResultController, ViewController, txtPieces, cellItemList,
         OnClickBtnResolve);
DESCRIBE("zelq.ui.equip.EquipsSolveCell", EquipsSolveCell, void, cell);
DESCRIBE("zelq.ui.equip.EquipsSolveAllController", EquipsSolveAllController, ViewController, LeftView, RightView, toggles, OnClickAutoAdd,
         OnClickBtnResolve);

}  // namespace equipment
