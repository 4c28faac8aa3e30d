// Another player's leader with gear, and the heroes of the line-up.
#include "data/heroes/PetPort.h"
#include "engine/core/log.h"
#include "features/equipment/EquipOpenVo.h"
#include "features/friends/SocialBLL.h"
#include "features/friends/cards/card.h"
#include "features/heroes/pieces.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/popups/heroes.h"

namespace friends {
namespace {

// Shows what PlayerInfoViewVo carries and loads no heroes itself. uPet must be set, as nearly
// every method reads it through leader(), whereas places in u_troops may be null.
class PlayerInfoView : public UIViewController<PlayerInfoViewVo> {
 public:
  Ref<HeroModel> heroModel;
  Ref<Stars> images_hook;
  Ref<Text> txt_name, txt_guild_name, txt_lv, txt_fight;
  std::vector<Ref<Text>> txt_property_info_Array;
  Ref<TabController> tabController;
  Ref<SceneObject> obj_left, obj_troops, icon_troops, obj_skillIcon;
  std::vector<Ref<CommonCell>> EquipItem;
  Ref<Image> img_skill;
  Ref<Text> txt_skillstate;

  void onDestroy() override {
    letTheTownPick();
    UIViewController::onDestroy();
  }
  void UpdateUINull() override { logError("无数据!!!!"); }
  void UpdateUI() override {
    needs("OnClickAddFirend", this, [this](bool tell) { return socials()->mayBefriend(text(leader()->uid), tell); });
    socials()->Get();
    tabController->OnSwitchTab(0);
    OnClickTab(0);
    showTroops();
    showGear();
    showWeaponSkill();
  }
  void OnClickTab(int index) {
    // Coming back to the first tab puts the leader's figures in place again, because a tap in the
    // line-up may have left another hero there. The second tab keeps what is shown until a hero is
    // tapped.
    if (index == 0) OnClickChangeHeroInfo(leader());
    show(obj_left, index == 0);
    show(obj_troops, index != 0);
  }
  void OnClickAddFirend() {
    socials()->MakeFriendAskFor(text(leader()->uid), {tip().get(), [] { tip()->ViewSys(say("Popups/sent")); }});
  }
  void OnClickBtnSkillIcon() {
    // Without a weapon there is no skill to explain, so the tap does nothing.
    if (weapon()) OpenUI("HeroEquipSkillInfo", {container(Layer::FrontTop), make<equipment::HeroEquipSkillInfoVo>(weapon()), true});
  }

 private:
  const Ref<User_pet>& leader() const { return Data()->uPet; }
  // Returns the first piece of type 1, or null if the leader wears none, so callers must check the
  // result.
  Ref<User_equip> weapon() const {
    for (const Ref<User_equip> piece : leader()->Equips())
      if (piece->BaseEquip()->type == 1) return piece;
    return nullptr;
  }

  void OnClickChangeHeroInfo(const Ref<User_pet>& hero) {
    // Compares pid and not the Ref, because the line-up may hold a separate record of the same
    // hero. The leader's own record is then shown, with the player's name and guild, which other
    // heroes don't get.
    const bool leads = hero->pid == leader()->pid;
    const Ref<User_pet> shown = leads ? leader() : hero;
    setName(txt_name, say("Friends/heroesOf") + (leads ? shown->userName : shown->base_Property()->name));
    setName(txt_guild_name, leads ? Data()->guildName : "");
    setText(txt_lv, say("Number/levelInFull", shown->lv));
    setText(txt_fight, shortNumber(shown->FightPower()));
    heroes::showGrow(images_hook, shown->grow);
    showStats(shown->Property());
    heroModel->Data(shown);
  }
  // Leaves out stats that are 0.
  void showStats(const Property& stats) {
    constexpr int firstText = 13071;  // "Health {0}"
    // The order here must match the order of the texts, as the index is added to firstText: hp
    // uses 13071, energy 13072 and pAtk 13073.
    const float values[] = {stats.hp,   stats.energy, stats.pAtk, stats.pDef, stats.mAtk,
                            stats.mDef, stats.pArP,   stats.mArP, stats.crit, stats.tenacity};
    size_t line = 0;
    // The loop below may fill fewer lines than it did for the hero before, whose last stats would
    // otherwise stay visible.
    for (const Ref<Text>& each : txt_property_info_Array) setText(each, "");
    for (size_t i = 0; i < std::min(std::size(values), txt_property_info_Array.size()); ++i)
      if (values[i] > 0) setText(txt_property_info_Array[line++], say(TextId(firstText + int(i)), heroes::statFigure(values[i])));
  }
  void showTroops() {
    std::vector<Ref<CommonCellData>> heads;
    for (const Ref<User_pet>& hero : Data()->u_troops)
      if (hero) heads.push_back(make<CommonCellData>(hero));
    for (const Ref<CommonCell>& cell : showCells(icon_troops, heads))
      cell->onPointerClick = {this, [this](Ref<CommonCell> tapped) { OnClickChangeHeroInfo(tapped->Data()->originData.as<User_pet>()); }};
    if (heads.empty()) tabController->hide(1);
  }
  void showGear() {
    // The loop below touches only places that have a piece, so every place is set first. Otherwise
    // the gear of the leader shown before could remain.
    for (const Ref<CommonCell>& place : EquipItem) place->setNormal();
    for (const Ref<User_equip> piece : leader()->Equips()) {
      // Types count from 1 and places from 0, so the weapon, type 1, goes to place 0. Type 0 would
      // give -1, which as size_t is huge and is left out by the next check.
      const size_t place = size_t(piece->BaseEquip()->type - 1);
      if (place >= EquipItem.size()) continue;
      EquipItem[place]->Data(make<CommonCellData>(piece));
      EquipItem[place]->onPointerClick = {this, [this, piece](Ref<CommonCell>) { OnClickEquipCell(piece); }};
    }
  }
  void OnClickEquipCell(const Ref<User_equip>& piece) {
    const Ref<TipEquipCompareVo> vo = make<TipEquipCompareVo>();
    vo->from = 1;
    vo->ue = piece;
    vo->up = port<PetPort>()->GetRoleMain();
    tip()->ViewTipEquipComparePlayer(vo);
  }
  void showWeaponSkill() {
    const List<Base_skill> skills = weapon() ? weapon()->BaseEquip()->ListSkillID() : List<Base_skill>();
    // Only the first skill is shown. The test for an empty list has to come first, since skills[0]
    // needs an entry.
    const bool hasOne = !skills.empty() && !skills[0]->urlPic.empty();
    show(obj_skillIcon, hasOne);
    if (!hasOne) return;
    setPicture(img_skill, "icon/skill/" + skills[0]->urlPic);
    // An empty state counts as passive, just like "Passive".
    const bool hasMove = !skills[0]->state.empty() && skills[0]->state != "Passive";
    setText(txt_skillstate, skills[0]->name + " · " + (hasMove ? say("Friends/active") : say("Friends/passive")));
  }
};
DESCRIBE("PlayerInfoView", PlayerInfoView, ViewController, heroModel, images_hook, txt_name, txt_guild_name, txt_lv, txt_fight,
         txt_property_info_Array, tabController, obj_left, obj_troops, icon_troops, EquipItem, obj_skillIcon, img_skill, txt_skillstate,
         OnClickTab, OnClickAddFirend, OnClickBtnSkillIcon);

}  // namespace
}  // namespace friends
