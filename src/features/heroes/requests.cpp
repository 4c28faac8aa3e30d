#include "features/heroes/requests.h"

#include "data/OpenFunc.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "features/heroes/growth/experience.h"
#include "features/heroes/openings.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace heroes {

HeroPanelOf heroSkillsPanel, heroEquipPanel, roleEquipPanel, roleSkillsPanel, roleDressUpPanel;
Question<void(int pid)> heroSeen;

// --- levels

std::string levelRefusal(const User_pet& hero) {
  const PetPort::LevelState state = PetPort::CheckMaxLv(hero);
  if (state != PetPort::canRise) return say(state == PetPort::highest ? "Popups/noHigherLevel" : "Heroes/promoteFirst");
  if (!hero.IsRole() && hero.lv >= loadedPlayer()->lv) return say("World/heroAhead");
  return hero.lv >= HeroExpProg::MaxLV(hero) ? say("World/heroCapped") : "";
}

bool risesNow(const User_pet& hero) {
  return hero.lv > 0 && levelRefusal(hero).empty() && ItemPort::Holds(PetPort::costOfLevel(hero, hero.lv + 1).value_or(""));
}

void ToApiLVUP(const User_pet& hero, Reply then, Callback<> unpaid) {
  const PetPort::LevelState state = PetPort::CheckMaxLv(hero);
  if (state == PetPort::highest) return tip()->ViewSys(say("Popups/noHigherLevel"));
  const std::optional<std::string> cost = PetPort::costOfLevel(hero, hero.lv + 1);
  if (!cost && hero.base_Property()->lvup_type == 0) return;
  if (cost && state == PetPort::needsGrade) tip()->ViewSys(say("Heroes/promoteFirst"));
  if (cost && state == PetPort::canRise && !canPay(*cost)) return unpaid();
  api("Pet.UpPetLv", {{"id", hero.id}}, std::move(then));
}

void ToApiLvUpMax(const User_pet& hero, Reply then) { api("Pet.UpPetLvMax", {{"id", hero.id}}, std::move(then)); }

std::optional<LevelLeap> IsCandLvUpNum(const User_pet& hero) {
  const int cap = HeroExpProg::MaxLV(hero);
  if (cap - hero.lv <= 4 || loadedPlayer()->lv < cap) return {};
  std::vector<std::string> costs;
  for (int lv = hero.lv + 1; lv <= cap; ++lv) costs.push_back(PetPort::costOfLevel(hero, lv).value_or(""));
  const std::string cost = Func::List2AwardsString(costs);
  if (!port<ItemPort>()->Holds(cost)) return {};
  return LevelLeap{hero.lv, cap, cost};
}

int tacticOpensAt(const User_pet& leader, int index) {
  const int pos = PetPort::GetMainRolePosition(leader.pid);
  const auto opens =
      PetPort::ListBaseSkillTacticsOpen.first([&](const Base_skill_tactics_open& row) { return row.pos == pos && row.index == index; });
  return opens ? opens->openlv : 0;
}

// --- more heroes

void CallPetToAPI(int pid, Reply then) {
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
  if (hero && hero->lv == 0 && hero->card >= hero->BasePet()->need) api("Composite.SynthesisPet", {{"pid", pid}}, std::move(then));
}

static void payForHero(const Base_pet& row, Callback<> then) {
  if (!canPay(row.price)) return;
  api(tip().get(), "Pet.buyPet", {{"pid", row.id}}, [then](const Json& reply) {
    showGained(reply);
    then();
  });
}

void BuyPet(const Ref<Base_pet>& row, Callback<> then) {
  if (!row || row->price.empty()) return;
  tip()->ViewAnswer(say(kindOfEntry(row->price) == "gold" ? "Heroes/askHireGold" : "Heroes/askHireRubies", row->name,
                        shortNumber(double(countOfEntry(row->price)))),
                    {tip().get(), [row, then] { payForHero(*row, then); }});
}

// --- line-ups

void FormationSave2Api(FormationType formationType, const std::string& posStr, Reply then) {
  api("ExperienceOre.setFormation", {{"keystr", PetPort::FormationType2String(formationType)}, {"posstr", posStr}}, std::move(then));
}

bool StartFightCheckFormation(FormationType formationType, Callback<> enter, Callback<> cancel) {
  const size_t placed = port<PetPort>()->GetUserPetsInPosition(formationType).size();
  if (placed > 2 || placed >= port<PetPort>()->GetAllUserPetCalled(true).size()) return false;
  tip()->ViewAnswerGo(say("Heroes/askFewer"), say("Heroes/fightAnyway"), std::move(enter), std::move(cancel), say("Heroes/lineUp"));
  return true;
}

}  // namespace heroes
