#include "features/heroes/pieces.h"

#include <cmath>

#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "ui/popups/heroes.h"

namespace heroes {

DESCRIBE("zelq.ui.hero.Overlaid", Overlaid, void, OnClickClose);

std::vector<Ref<StatLine>> showFacts(const Ref<StatLine>& line, const std::vector<Fact>& facts) {
  return showCopies(line, facts, [](StatLine& copy, const Fact& fact, int) {
    copy.symbol = fact.symbol;
    copy.set(fact.caption, fact.now, fact.next);
  });
}

// Rounds up, so a small stat such as 0.2 shows as 1 and not as 0.
std::string figure(float stat) { return shortNumber(std::ceil(stat)); }
std::string statFigure(float stat) {
  // Rates and amounts come in the same type and are told apart by value: a fraction between 0 and
  // 5 is a rate. 0.25 shows as 25%, while 2 stays 2 and 5.5 becomes 6.
  const bool isRate = stat > 0 && stat < 5 && stat != std::floor(stat);
  return isRate ? decimals(stat * 100, 1) + "%" : figure(stat);
}
// Zero and losses give an empty text, so only a rise is shown.
std::string gain(float by) { return by > 0 ? "+" + figure(by) : ""; }
float attackOf(const Property& stats, const Base_Property& hero) { return hero.heroType == 1 ? stats.pAtk : stats.mAtk; }

std::vector<Fact> mainStats(const Property& stats, const Base_Property& hero, const Property& gains) {
  using enum PropertyField;
  // Both the stat and its gain follow the hero's type: physical attack for type 1, magic attack
  // for others. HeroPropertyInfoController compares old and new facts by position, so their number
  // and order must not depend on the values.
  return {{Property::GetFieldName(hero.heroType == 1 ? PAtk : MAtk), figure(attackOf(stats, hero)), gain(attackOf(gains, hero)),
           "crossed-swords"},
          {Property::GetFieldName(Hp), figure(stats.hp), gain(gains.hp), "hearts"},
          {Property::GetFieldName(PDef), figure(stats.pDef), gain(gains.pDef), "shield"},
          {Property::GetFieldName(MDef), figure(stats.mDef), gain(gains.mDef), "magic-shield"}};
}

Property gainOfLevel(const User_pet& hero) { return Property(*hero.BasePet(), true) * starFactor(hero); }

std::vector<Fact> allStats(const Property& stats, const Base_Property& hero) {
  using enum PropertyField;
  std::vector<Fact> facts = mainStats(stats, hero);
  const std::pair<PropertyField, float> others[] = {{MovSpeed, stats.mov},
                                                    {Energy, stats.energy},
                                                    {PArP, stats.pArP},
                                                    {MArP, stats.mArP},
                                                    {Crit, stats.crit},
                                                    {Crithurt, stats.crithurt},
                                                    {Tenacity, stats.tenacity},
                                                    {Hit, stats.hit},
                                                    {Miss, stats.evd},
                                                    {Bd, stats.bd},
                                                    {Blk, stats.blk}};
  // These stats mix rates with amounts, hence statFigure instead of the figure used for the main
  // stats.
  for (const auto& [field, value] : others) facts.push_back({Property::GetFieldName(field), statFigure(value)});
  return facts;
}

void showGrow(const Ref<Stars>& stars, int grow) {
  const Ref<Base_grow> step = PetPort::GetBaseGrow(grow);
  show(stars, bool(step));
  if (step) {
    stars->have = step->star;
    stars->most = 5;
    // star_type counts from 1 and the colours from 0: type 1 takes colour 0, and types above 6
    // stay at colour 5.
    stars->colour = theme::Quality(std::clamp(step->star_type - 1, 0, 5));
  }
}

void showHead(const Ref<CommonCell>& cell, const Any& hero, Callback<> pressed) {
  const Ref<CommonCellData> shown = make<CommonCellData>(hero);
  shown->hideLv = shown->hideNum = true;
  cell->Data(shown);
  // The click handler is only replaced if pressed is set; otherwise the cell keeps the one it has.
  if (pressed) cell->onPointerClick = {cell.get(), [pressed] { pressed(); }};
}

void showShards(const Ref<Slider>& bar, int have, int need, TextId goal) {
  const std::string part = text(have) + "/" + text(need);
  // The bar stops at full while the text shows the real count: 30 of 20 fills it and reads
  // "30/20". A need of 0 would divide by zero, so the bar is then full and shows just the count.
  if (need > 0) setPart(bar, std::min(1.f, float(have) / float(need)), goal ? say(goal, part) : part);
  else setPart(bar, 1, text(have));
}

Any gainOf(const Ref<User_pet>& hero, bool isGrade, std::string gift) {
  const Ref<TipHeroUpGradeVo> gained = make<TipHeroUpGradeVo>();
  gained->basePet = hero->BasePet();
  gained->userPet = hero;
  gained->Type = isGrade ? TipHeroUpGradeVo::grade : TipHeroUpGradeVo::level;
  gained->gift = std::move(gift);
  return Any(gained);
}

// A record may exist for a hero who isn't owned yet, so its presence alone is not enough. The
// substitute is made anew on each call and not stored here, so changes to it don't reach the
// player's data. It takes over the shards collected so far and the grow the hero starts with.
Ref<User_pet> ownOrEmpty(int pid) {
  if (const Ref<User_pet> own = port<PetPort>()->GetUserPetPID(pid); PetPort::IsPetUserHave(own)) return own;
  const Ref<User_pet> empty = make<User_pet>();
  empty->SetEmptyData(pid);
  empty->card = shardsOf(pid);
  if (empty->BasePet()) empty->grow = empty->BasePet()->grow;
  return empty;
}

int shardsOf(int pid) {
  const Ref<User_pet> record = port<PetPort>()->GetUserPetPID(pid);
  return record ? record->card : 0;
}

// Returns the special skill, whose id ends in 2. If there is none, returns the first skill.
Ref<Base_skill> mainSkillOf(std::string_view skillProperty) {
  // Drops a prefix up to the colon. Without a colon, npos + 1 wraps to 0 and the whole text is
  // kept. "3:1011,1012" leaves 1011 and 1012, of which 1012 is chosen; an empty list gives null.
  const std::vector<std::string> ids = split(skillProperty.substr(skillProperty.find(':') + 1));
  const auto own = std::ranges::find_if(ids, [](const std::string& id) { return id.ends_with('2'); });
  return ids.empty() ? nullptr : PetPort::ListBaseSkill.find(as<int>(own == ids.end() ? ids[0] : *own));
}

}  // namespace heroes
