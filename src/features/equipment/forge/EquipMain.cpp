// The forge: the player chooses a hero's piece or a spare one on the left, and improves it on the right.
#include "features/equipment/forge/sides.h"
#include "features/equipment/growth/panels.h"
#include "ui/top/MainTopBtn.h"

namespace equipment {
namespace {

// Joins the choice on the left to the panels on the right. heroHeadList reports a hero or the bag
// to OnSelectBag, which fills the matching list of pieces. That list reports its piece to
// OnSelectEquip, which draws the panel of the current tab.
class EquipMain : public UIViewController<EquipOpenVo> {
 public:
  enum Tab { strengthenTab, gemsTab, enchantTab };
  Ref<TabController> tabCtrl;
  Ref<Equip_PanelHeadList> heroHeadList;
  Ref<Equip_BagHero> heroEquipBagList;
  Ref<Equip_Bag> equipBaglist;
  Ref<EquipUpgradeStrengthenController> panelStrengthen;
  Ref<EquipEvoController> panelEvolution;
  Ref<SceneObject> panelGems;
  Ref<EnchantPanelController> panelEnchant;
  std::vector<Ref<RedNodeController>> reds;  // one for each tab
  bool gemsFirst = false;                    // opens with the gems, unless the data asks for enchanting

  void onCreate() override {
    UIViewController::onCreate();
    heroHeadList->OnSelectBag = {this, &EquipMain::OnSelectBag};
    heroEquipBagList->OnSelectEquip = equipBaglist->OnSelectEquip = {this, &EquipMain::OnSelectEquip};
    // Growth can change whether the piece is ripe, so both panels come back here to be swapped if
    // needed.
    panelStrengthen->onGrown = panelEvolution->onGrown = {this, &EquipMain::ChangeValueEquip};
  }

  void OnBeforeShow() override {
    _data = GetPinelineData().as<EquipOpenVo>();
    // The word "leader" brings no EquipOpenVo, so one is made here, before Data() is read below.
    if (GetPinelineData().json == "leader") _data = make<EquipOpenVo>(false, nullptr, port<UserPort>()->Role());
    curIndex = (gemsFirst || (Data() && Data()->isGem)) && OpenFunc::IsOpen(Function::b宝石) ? gemsTab : strengthenTab;
    teachNext("OpenEquipPanel");
    const bool enchants = GetPinelineData().json == "enchant" || (Data() && Data()->isEnchant);
    // Checked after the gems, so enchanting wins if both are asked for. A tab whose function isn't
    // open is passed over.
    if (enchants && OpenFunc::IsOpen(Function::f附魔)) curIndex = enchantTab;
    // This already draws a panel, through OnSelectBag and OnSelectEquip, so curIndex must be final
    // by now.
    heroHeadList->SetData(Data());
    tabCtrl->OnSwitchTab(curIndex);
  }

  void OnClickTab(int tab) {
    // The new tab is stored before ChangeValueEquip reads it. Choosing the current tab again
    // redraws nothing.
    if (std::exchange(curIndex, tab) != tab) ChangeValueEquip();
  }
  void OnClickHero() { OpenUI("HeroPet"); }
  void OnClickOutfit() { openGearOf(curSelectPet); }
  void OnClickArtifacts() { OpenUI("SuperEquip"); }
  void OnClickArmoury() { OpenUI("EquipList", {.data = Any(make<EquipSystemVo>(EquipSystemVo::none, currSelect))}); }
  void OnClickSpare() { OpenUI("BagSelectPanelV2", {.data = 1}); }

 private:
  void OnSelectBag(const Ref<Equip_CellVO_HeroBag>& selectVo) {
    // Set first, because SetData below ends in OnSelectEquip, which hands this hero to the panels.
    curSelectPet = selectVo->userP;
    show(heroEquipBagList, selectVo->isHead());
    show(equipBaglist, !selectVo->isHead());
    selectVo->isHead() ? heroEquipBagList->SetData(selectVo) : equipBaglist->SetData(selectVo);
  }

  void OnSelectEquip(const Ref<User_equip>& piece) {
    currSelect = piece;
    ChangeValueEquip();
    UpdateRedMessage();
  }

  // Shows the piece in the current tab's panel. "Back" from other screens then returns to this tab and piece.
  void ChangeValueEquip() {
    // The first tab has two panels: a ripe piece gets evolution, any other piece, or none, gets
    // strengthening.
    const bool evolves = currSelect && isRipe(*currSelect);
    const auto offer = [this](const Ref<WorkPanel>& panel, bool isDue) {
      show(panel, isDue);
      // The hero is set before the piece, so a panel that draws on receiving its piece already has
      // the right hero. Hidden panels get the hero but not the piece.
      panel->selectUserPet = curSelectPet;
      if (isDue) panel->Data(currSelect);
    };
    offer(panelStrengthen, curIndex == strengthenTab && !evolves);
    offer(panelEvolution, curIndex == strengthenTab && evolves);
    offer(panelEnchant, curIndex == enchantTab);
    show(panelGems, curIndex == gemsTab);
    if (curIndex == gemsTab) gemPanel(panelGems, currSelect);
    const Ref<EquipOpenVo> wayBack = make<EquipOpenVo>(curIndex == gemsTab, currSelect, curSelectPet);
    wayBack->isEnchant = curIndex == enchantTab;
    MainTopBtn::AddVoToBackView("EquipSystem", Any(wayBack));
  }

  void UpdateRedMessage() {
    static constexpr const char* ways[] = {"upgrade", "gem", "enchant"};
    // The names follow the order of Tab, so reds must do the same and hold three entries at most.
    // For position 12 and type 3, the second node is root/equip/p_12/position_3/gem.
    for (size_t i = 0; i < reds.size(); ++i)
      reds[i]->SetNodeName(
          currSelect ? format("root/equip/p_{0}/position_{1}/{2}", currSelect->position, currSelect->BaseEquip()->type, ways[i]) : "none");
  }

  int curIndex = strengthenTab;
  Ref<User_pet> curSelectPet;
  Ref<User_equip> currSelect;
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipMain", EquipMain, ViewController, heroHeadList, heroEquipBagList, equipBaglist, tabCtrl, reds, panelStrengthen,
         panelEvolution, panelGems, panelEnchant, gemsFirst, OnClickTab, OnClickHero, OnClickSpare, OnClickArmoury, OnClickOutfit,
         OnClickArtifacts);

}  // namespace equipment
