// Popups that show how a piece has improved.
#include "engine/interface/amounts.h"
#include "engine/motion/tween.h"
#include "features/equipment/growth/panels.h"
#include "ui/tips/chain.h"

namespace equipment {
namespace {

// Sets the piece before strengthening beside the piece after it. Both come in the data as separate
// objects, so the popup needs no look at the piece the player owns.
class EquipUpLvSucceedController : public UIViewController<EquipUpLvSucceedVo> {
 public:
  Ref<CommonCell> cell;
  Ref<StatLine> txtLv, txtProp;
  Ref<Text> txtCritNumCoin;

  void UpdateUI() override {
    const EquipUpLvSucceedVo& vo = *Data();
    show(object().child("stand")->child("light"), isAtCap(*vo.user_equip));
    showSubject(cell, Any(vo.user_equip));
    txtLv->set(vo.user_equip->BaseEquip()->name, marked("Equipment/levelBefore", vo.user_equip_pre->lv), text(vo.user_equip->lv));
    showStatRows(txtProp, statRows(vo.user_equip_pre->Property(), vo.user_equip->Property()));
    // Gives an empty text when the server's reply lacks the key, so a strengthening without lucky
    // strikes simply has no such note.
    const auto note = [&](const char* key, TextId textId) { return vo.json.has(key) ? marked(textId, as<int64_t>(vo.json[key])) : ""; };
    setText(txtCritNumCoin, withSeparators(note("crit", "Equipment/luckyStrikes") + note("costGold", "Equipment/goldSpent")));
  }
};

// The materials roll into the piece, it flashes, and the result appears.
class TipEquipLvUpEff : public UIViewController<TipEquipLvUpEffVo> {
 public:
  Ref<CommonCell> Equip_cell, item_cell;
  Ref<SceneObject> sildePanel, evolvePanel;
  Ref<Text> txtName;
  Ref<EquipStar> _EquipStar;
  Ref<StatLine> txt_lv, line;
  Ref<Slider> slider_exp;

  // Chooses the sequence by beBefore: if set, the piece has evolved, otherwise it has gained
  // experience. Running routines are stopped first, or new data would leave two sequences driving
  // the same cells and panels.
  void UpdateUI() override {
    holdBack(*this);
    show(sildePanel, false);
    show(evolvePanel, false);
    stopRoutines();
    run(Data()->beBefore ? EquipEvolveHandle() : ItemIconCountHandle());
  }

  // Also runs when the player closes the popup early, so what must follow the show is done here
  // and not at the end of the routines. onBack is called after an evolution or at the level cap,
  // not after an ordinary gain.
  void OnBeforeHide() override {
    stopRoutines();
    if (!Data()) return;
    if (Data()->beBefore || isAtCap(*Data()->ue)) Data()->onBack();
    // Looks the piece up again by id, and sends no signal if the player no longer has it.
    if (const Ref<User_equip> owned = gear()->GeUserEquipByID(Data()->ue->id)) weakNext(isAtCap(*owned) ? "EquipEffOver" : "22334455");
  }

 private:
  using Cells = std::vector<Ref<CommonCellData>>;

  void showThing(const Any& thing) {
    const Ref<CommonCellData> shown = make<CommonCellData>(thing);
    shown->hideLv = true;
    showName(txtName, shown->name, showSubject(Equip_cell, Any(shown))->quality);
  }

  // Takes the materials by value, so the routine's own frame keeps them through its waits. The
  // waits add up to 4.25 seconds: 2 to look at the cells, 1.5 to shrink them and 0.75 for the
  // burst.
  Routine rollIn(Cells materials) {
    const std::vector<Ref<CommonCell>> cells =
        showCopies(item_cell, materials, [](CommonCell& cell, const Ref<CommonCellData>& material, int) {
          showSubject(&cell, Any(material), true);
          popIn(&cell);
        });
    co_await realSeconds(2);
    for (const Ref<CommonCell>& cell : cells)
      scale(&cell->object(), {.01f, .01f, 1}, 1.5, {.ease = EaseType::easeInBack, .unscaled = true});
    sparkle(Equip_cell);
    co_await realSeconds(1.5);
    // The shrinking takes the same 1.5 seconds as the wait above. Dropping the copies any earlier
    // would cut it short.
    copiesOf(&item_cell->object(), 0);
    sparkle(Equip_cell, false);
    burst(Equip_cell);
    co_await realSeconds(.75);
  }

  Routine EquipEvolveHandle() {
    // These local references keep the piece and its former row alive across the waits.
    const Ref<User_equip> piece = Data()->ue;
    const Ref<Base_equip> before = Data()->beBefore;
    Cells materials = cellsOf(before->cost);
    // The first entry of the cost is left out of the cells that roll in. Erasing from an empty
    // vector would be undefined, hence the test.
    if (!materials.empty()) materials.erase(materials.begin());
    showThing(Any(before));
    co_await rollIn(materials);
    showThing(Any(piece));
    _EquipStar->SetImageShow(*before);
    // Both columns use the piece's present level and enchantment, so the difference comes from the
    // change of row alone.
    showStatRows(line, statRows(statsAt(*before, piece->lv, piece->enchant_lv), piece->Only_En_Property()));
    show(evolvePanel, true);
    co_await realSeconds(1.5);
    _EquipStar->SetImageShow(*piece->BaseEquip());
    popIn(_EquipStar->objSmall);
    co_await realSeconds(.5);
    popIn(_EquipStar->objBig);
    co_await realSeconds(1);
    view->Close();
  }

  Routine ItemIconCountHandle() {
    const Ref<User_equip> piece = Data()->ue;
    Cells materials;
    for (const Ref<EquipStrengthenMatCellVo>& entry : Data()->itemArray)
      materials.emplace_back(make<CommonCellData>(Any(entry->strengthenData)))->num = entry->num;
    showThing(Any(piece));
    co_await rollIn(materials);
    // Puts the bar at its starting point before the panel appears, so that no old values flash up.
    showProgress({Data()->beforeExp, Data()->beforeLv, spanOf(*piece->BaseEquip(), Data()->beforeLv)});
    show(sildePanel, true);
    co_await realSeconds(1);
    const Ref<ExpProgEquipController> expController = object().getOrAdd<ExpProgEquipController>();
    expController->SetData({Data()->beforeExp, Data()->beforeLv, piece->lv, piece->exp, piece->BaseEquip()});
    // Steps and completion share one handler, so the last report also draws the final level and
    // experience.
    expController->OnExpProg = expController->OnExpComplete = {this, &TipEquipLvUpEff::showProgress};
    expController->Play();
    // A fixed wait that doesn't depend on the bar's completion. A longer animation needs a longer
    // wait here.
    co_await realSeconds(3);
    view->Close();
  }

  void showProgress(const ExpProgProgressVo& at) {
    txt_lv->set(at.curLv, Data()->ue->lv);
    // At the highest level the bar is drawn full with a text, in place of experience counts.
    at.curLv >= Data()->ue->BaseEquip()->maxlv ? setPart(slider_exp, 1, say("Popups/atHighestLevel"))
                                               : showExp(slider_exp, at.curExp, at.curTotalExp);
  }
};

}  // namespace

DESCRIBE("zelq.ui.equip.TipEquipLvUpEffVo", TipEquipLvUpEffVo, void, ue, beforeLv, beforeExp);
DESCRIBE("zelq.ui.equip.EquipUpLvSucceedController", EquipUpLvSucceedController, ViewController, cell, txtLv, txtProp, txtCritNumCoin);
DESCRIBE("zelq.ui.equip.TipEquipLvUpEff", TipEquipLvUpEff, ViewController, Equip_cell, txtName, item_cell, sildePanel, txt_lv, slider_exp,
         evolvePanel, _EquipStar, line);

}  // namespace equipment
