/*
 * Turns the table rows of heroes, towers and summoned units into short captioned facts and fills
 * the panels for skills, talents and class advantages. A HeroPanel_PropertyCellVO gathers the row,
 * level, attack and health first; factOf then makes one Fact of a given kind from it, both for
 * HeroPanelPropertyCTRL and for the summoned units in HeroPanelSkillPanel. Helpers return an empty
 * text where there is nothing to tell, and AddCell relies on that to drop the fact.
 */
#include "features/heroes/page/facts.h"

#include "data/heroes/HeroTables.h"
#include "data/towers/User_wartower.h"
#include "ui/func/GameConstData.h"

namespace heroes {

DESCRIBE("zelq.ui.hero.HeroPanelPropertyCTRL", HeroPanelPropertyCTRL, void, cellRes, objnone);
DESCRIBE("zelq.ui.hero.HeroPanelSkillPanel", HeroPanelSkillPanel, Overlaid, icon, txtName, txtLv, txtSkillType, txtInfo, line);
DESCRIBE("zelq.ui.hero.HeroPanel_SkillBuffInfo", HeroPanel_SkillBuffInfo, void, cell, txtName, txtLv, txtIntroduce);
DESCRIBE("zelq.ui.hero.HeroMutual", HeroMutual, Overlaid, cell);

// The body uses the clamped member lv, so level 0 counts as level 1 and growth is never
// subtracted. Level 1 has the plain row values; with Attack 100 and AttackUp 10, level 3 gives 100
// + 2 * 10 = 120.
HeroPanel_PropertyCellVO::HeroPanel_PropertyCellVO(const Ref<Base_Property>& unit, int level) : row(unit), lv(std::max(level, 1)) {
  Attack = float(toInt(row->Attack) + (lv - 1) * toInt(row->AttackUp));
  hp = row->hp + row->hpAdvanceRate * float(lv - 1);
}
// A delegating constructor can't initialise other members, so health and skills are assigned in
// the body. Health replaces the table figure computed by the delegate, while Attack keeps it.
HeroPanel_PropertyCellVO::HeroPanel_PropertyCellVO(const User_pet& hero) : HeroPanel_PropertyCellVO(hero.base_Property(), hero.lv) {
  hp = hero.Property().hp;
  skillProperty = hero.BasePet()->skillProperty;
}
// isTower makes factOf leave the move speed empty. The figures come from the tower's own Property,
// without the growth formula above.
HeroPanel_PropertyCellVO::HeroPanel_PropertyCellVO(const User_wartower& tower)
    : row(tower.BaseData()),
      skillProperty(tower.BaseData()->skillProperty),
      lv(tower.lv),
      Attack(tower.Property().pAtk),
      hp(tower.Property().hp),
      isTower(true) {}

// The card type is checked first; the career only names cards that are neither part nor turret.
std::string callingOf(const Base_pet& row) {
  constexpr int part = 2, turret = 3;
  return row.card_type == part ? say("Heroes/part") : row.card_type == turret ? say("Heroes/turret") : Base_career::GetName(row.career);
}

// --- facts

static std::string paceName(int pace) {
  return pace == 1 ? say("Heroes/slow") : pace == 2 ? say("Heroes/steady") : pace == 3 ? say("Heroes/fast") : "";
}
// The numbers don't rise with distance: 1 is far, 2 is near and 3 lies between them.
static std::string reachName(int reach) {
  return reach == 1 ? say("Heroes/far") : reach == 2 ? say("Heroes/near") : reach == 3 ? say("Heroes/middling") : "";
}
// Values below 1 give an empty text, so a unit without attack or health gets no such line from
// AddCell.
static std::string aboveZero(float value) { return value >= 1 ? shortNumber(toInt(value)) : ""; }

static std::string targetNames(std::string_view classes) {
  static constexpr TextId names[] = {"Heroes/ground", "Heroes/air", "Heroes/buildings", "Heroes/allTargets", "Heroes/friends"};
  std::vector<std::string> all;
  // Target numbers start at 1 and the array at 0: 1 and 3 give ground and buildings. Numbers
  // outside 1 to 5 are skipped, which keeps the index in range.
  for (const int target : listOf<int>(classes))
    if (target >= 1 && target <= 5) all.push_back(say(names[target - 1]));
  return join(all, " ");
}

// IsSummon only changes captions here. The caller must already have put the summoned unit's row
// into vo, as AddCell does.
static Fact factOf(HeroPanelPropertyCTRL::Kind kind, const HeroPanel_PropertyCellVO& vo, bool IsSummon) {
  using enum HeroPanelPropertyCTRL::Kind;
  const Base_Property& row = *vo.row;
  const std::string whose = IsSummon ? say("Heroes/summoned") : "";
  // Rows of card type 2 get no skill, and the cooldown case then returns an empty value. A skill
  // with cd 8 shows as "8s".
  const Ref<Base_skill> skill = row.card_type != 2 ? mainSkillOf(vo.skillProperty) : nullptr;
  switch (kind) {
    case attack: return {IsSummon ? whose + say("Caption/Attack") : Property::GetAtkTypeName(row.atkHurtType), aboveZero(vo.Attack)};
    case cooldown: return {say("Heroes/cooldown"), skill && skill->cd ? text(skill->cd) + "s" : ""};
    case attackKind: return {say("Heroes/fights"), row.atk_type == 1 ? say("Heroes/melee") : row.atk_type == 2 ? say("Heroes/ranged") : ""};
    case attackSpeed: return {say("Heroes/attackSpeed"), paceName(row.spe)};
    case targets: return {whose + say("Heroes/targets"), targetNames(row.Attack_target)};
    case moveSpeed: return {say("Heroes/moveSpeed"), vo.isTower ? "" : paceName(row.Mobiledescription)};
    case range: return {say("Heroes/range"), reachName(row.Attack_range)};
    case health: return {whose + say("Stat/health"), aboveZero(vo.hp)};
  }
  return {};
}

// The order matters: UpdataUI reads vo.row, which must not be null, and AddCell appends to facts,
// so both must be renewed first. The list is then cut to six, which drops the kinds that UpdataUI
// adds last.
void HeroPanelPropertyCTRL::SetData(const HeroPanel_PropertyCellVO& figures) {
  vo = figures;
  facts.clear();
  UpdataUI();
  facts.resize(std::min<size_t>(facts.size(), 6));
  showFacts(cellRes, facts);
  show(objnone, facts.empty());
}

void HeroPanelPropertyCTRL::UpdataUI() {
  const int shows = vo.row->show_type;
  // Show type 3 adds all eight kinds as those of a summoned unit. Type 0 leaves out the move
  // speed, and other types leave out health as well. As health comes last, it is the first to fall
  // to the limit of six in SetData.
  for (const Kind kind : {attack, cooldown, attackKind, attackSpeed, targets, moveSpeed, range, health})
    if (shows == 3 || (kind != moveSpeed && (kind != health || shows == 0))) AddCell(kind, shows == 3);
}

void HeroPanelPropertyCTRL::AddCell(Kind kind, bool IsSummon, const std::string& targetName) {
  // Cooldown and way of fighting stay those of the summoner; the other kinds are read from the
  // summoned unit at the summoner's level. If no unit is found, the summoner's own figures are
  // used.
  const Ref<Base_pet> unit =
      IsSummon && kind != cooldown && kind != attackKind ? HeroTables::GetBasePetByID(as<int>(vo.row->summoned)) : nullptr;
  Fact fact = factOf(kind, unit ? HeroPanel_PropertyCellVO(unit, vo.lv) : vo, IsSummon);
  if (targetName != fact.caption) fact.caption = targetName + fact.caption;
  if (!fact.now.empty()) facts.push_back(fact);
}

// --- skills and talents

static Ref<Base_skill> blowOf(const Ref<Base_Property>& unit) {
  // A hero strikes with the main skill; other units use the first of their attacks, or null if
  // they have none.
  if (const Ref<Base_pet> hero = cast<Base_pet>(unit)) return mainSkillOf(hero->skillProperty);
  return unit->listAtks().empty() ? nullptr : unit->listAtks()[0];
}

static std::vector<Fact> summonedFacts(const Ref<Base_Property>& unit, const Summons& by) {
  using enum HeroPanelPropertyCTRL::Kind;
  HeroPanel_PropertyCellVO figures(unit, by.lv);
  const Ref<Base_skill> blow = blowOf(unit);
  // The attack is scaled by the first damage entry of the unit's blow. Without a blow or a damage
  // row it stays as it is.
  if (const Ref<Base_skill_damage> damage = blow ? HeroTables::ListBaseSkillDamage.find(numberOf(blow->damageIds, 0)) : nullptr)
    figures.Attack *= as<float>(damage->data, 1);
  // The last step whose grade is reached wins, so steps must be in rising order. With
  // "20231|1:2,4:3", grade 3 calls two units and grade 4 calls three. Without a bar the steps come
  // from the unit's own row.
  int called = 0;
  const size_t bar = by.whom.find('|');
  for (const std::string& step : split(bar == by.whom.npos ? std::string_view(unit->summonednumber) : by.whom.substr(bar + 1)))
    if (numberOf(step, 0, ':') <= by.grade) called = countOfEntry(step);
  // The level counts in full, so level 1 already adds one step: 10 seconds plus 2 per level makes
  // 20 at level 5.
  const int stays = unit->survival_time + by.lv * unit->survival_time_up;
  std::vector<Fact> facts = {{say("Heroes/stays"), stays ? text(stays) + "s" : ""},
                             {say("Heroes/summonedCount"), called ? text(called) : ""}};
  for (const auto kind : {health, attack, targets, attackSpeed, moveSpeed, range}) facts.push_back(factOf(kind, figures, false));
  return facts;
}

void HeroPanelSkillPanel::SetData(const Ref<Base_skill>& skill, int lv, const Summons& summons) {
  lv = std::max(lv, 1);
  // Without a unit the skill is presented as the hero's own, and its cooldown is the only fact.
  const Ref<Base_Property> unit = summons.whom.empty() ? nullptr : unitRow(numberOf(summons.whom, 0, '|'));
  setPicture(icon, "icon/skill/" + skill->urlPic);
  setText(txtName, skill->name);
  setText(txtLv, say("Number/level", lv));
  setText(txtSkillType, unit ? HeroTables::GetSkillType(skill->name2) : say("Heroes/ownSkill"));
  // The description comes from a User_skill made just for this call, so the player needn't have
  // the skill.
  setText(txtInfo, make<User_skill>(lv, loadedPlayer()->roleId, skill->id, 0)->Info());
  showFacts(line,
            unit ? summonedFacts(unit, summons) : std::vector<Fact>{{say("Heroes/cooldown"), skill->cd ? text(skill->cd) + "s" : ""}});
}

void HeroPanel_SkillBuffInfo::SetData(const Ref<Base_skill_buff>& talent, int grade, int lv) {
  // A talent opens at its own grade: one of grade 4 is locked at grade 3 and open at 4.
  const bool locked = grade < talent->grade;
  cell->picture = "icon/skillbuff/" + talent->urlPic;
  cell->state = locked ? Cell::locked : Cell::normal;
  setText(txtName, talent->name);
  setText(txtLv, locked ? say("Heroes/grade", talent->grade) : "");
  setText(txtIntroduce, User_skill_buff(lv, talent->id).Info());
}

void HeroPanel_SkillBuffInfo::SetSkill(const Base_skill& skill, int pid) {
  cell->picture = "icon/skill/" + skill.urlPic;
  setText(txtName, skill.name);
  setText(txtLv, "");
  setText(txtIntroduce, User_skill(1, pid, skill.id, 0).Info());
}

std::vector<Ref<Base_skill_buff>> talentsOf(const Base_Property& row) {
  std::vector<Ref<Base_skill_buff>> talents;
  for (const int id : listOf<int>(row.uiShowBuffs))
    if (const Ref<Base_skill_buff> talent = HeroTables::ListBaseSkillBuffs.find(id)) talents.push_back(talent);
  // Stable, so talents of the same grade keep the order of uiShowBuffs.
  std::ranges::stable_sort(talents, {}, [](const Ref<Base_skill_buff>& talent) { return talent->grade; });
  return talents;
}

void HeroMutual::SetShow() {
  std::vector<Fact> pairs;
  // GetPercen is the change from normal damage: 0.25 shows as 125%. attack_attribute counts from 1
  // and the pictures from 0. The folder is cut off because a Fact takes the bare symbol name, such
  // as "hearts".
  for (const Ref<Base_pet_mutual> row : HeroTables::ListBaseMutual.all())
    pairs.push_back({say("Heroes/against", row->atkname, row->defname), decimals((row->GetPercen() + 1) * 100, 1) + "%", "",
                     replaced(GameConstData::picture("attack_attribute", row->attack_attribute - 1), "symbols/", "")});
  open();
  showFacts(cell, pairs);
}

}  // namespace heroes
