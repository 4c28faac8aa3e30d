/*
 * Decides what a hero or line-up may do, and sends the requests that follow. heldBy is the common
 * gate for levels: risesNow and ToApiLVUP ask it first and look at the price afterwards. Purchases
 * of heroes go through a question, and payForHero runs only from its answer. Most checks use the
 * data already loaded, so a refusal costs no request, and the caller's callback then isn't run.
 */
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

// Returns whether the next level needs a higher grade or another star. For leaders it never does.
static LevelHold heldByGrowth(const User_pet& hero) {
  // Below MaxLV nothing holds the hero; the rest only finds out why the cap is where it is.
  if (hero.IsRole() || hero.lv < HeroExpProg::MaxLV(hero)) return LevelHold::nothing;
  const int quality = hero.base_Property()->quality;
  const Ref<Base_pet_grade> grade = PetPort::GetPetGrade(hero.pet_upgrade, quality);
  // A grade can be left only at its own level. If that is 30 and the hero is capped at 25,
  // promotion is out of reach and a star is needed; at 30 the next grade is, if there is one.
  if (!grade || hero.lv < grade->lv) return LevelHold::star;
  return PetPort::GetPetGrade(hero.pet_upgrade + 1, quality) ? LevelHold::grade : LevelHold::highest;
}

LevelHold heldBy(const User_pet& hero) {
  // The order decides which reason is shown: a hero of level 20 with a player of level 20 is held
  // by the player, even if the grade holds it too. A level without a price counts as the highest.
  if (hero.lv >= GameConfig::PET_LV_MAX || !PetPort::costOfLevel(hero, hero.lv + 1)) return LevelHold::highest;
  return hero.lv >= loadedPlayer()->lv ? LevelHold::player : heldByGrowth(hero);
}

std::string levelRefusal(LevelHold held) {
  // Indexed by the value of LevelHold, so both must keep the same order. The first place stands
  // for nothing and is never read.
  constexpr TextId refusals[] = {{}, "Popups/noHigherLevel", "Heroes/cappedByYou", "Heroes/promoteFirst", "Heroes/starFirst"};
  return held == LevelHold::nothing ? "" : say(refusals[size_t(held)]);
}

bool risesNow(const User_pet& hero) {
  return hero.lv > 0 && heldBy(hero) == LevelHold::nothing && ItemPort::Holds(PetPort::costOfLevel(hero, hero.lv + 1).value_or(""));
}
bool promotesNow(const User_pet& hero) {
  const int quality = hero.base_Property()->quality;
  const Ref<Base_pet_grade> grade = PetPort::GetPetGrade(hero.pet_upgrade, quality),
                            next = PetPort::GetPetGrade(hero.pet_upgrade + 1, quality);
  // The level comes from the current grade's row, the shards from the next one's.
  return grade && next && hero.lv >= grade->lv && hero.card >= next->cost_card;
}

void ToApiLVUP(const User_pet& hero, Reply then, Callback<> unpaid) {
  if (const std::string refusal = levelRefusal(heldBy(hero)); !refusal.empty()) return tip()->ViewSys(refusal);
  // The price can be read without a test here, because heldBy has already refused levels that have
  // none.
  if (!canPay(*PetPort::costOfLevel(hero, hero.lv + 1))) return unpaid();
  api("Pet.UpPetLv", {{"id", hero.id}}, std::move(then));
}

void ToApiLvUpMax(const User_pet& hero, Reply then) { api("Pet.UpPetLvMax", {{"id", hero.id}}, std::move(then)); }

std::optional<LevelLeap> IsCandLvUpNum(const User_pet& hero) {
  const int cap = HeroExpProg::MaxLV(hero);
  // From level 20, a cap of 24 is too near, while 25 offers the five levels 21 to 25. The player
  // must have reached the cap too, since no hero rises above the player.
  if (cap - hero.lv <= 4 || loadedPlayer()->lv < cap) return {};
  std::vector<std::string> costs;
  for (int lv = hero.lv + 1; lv <= cap; ++lv) costs.push_back(PetPort::costOfLevel(hero, lv).value_or(""));
  // The prices are put together so that Holds tests the whole leap; tested one by one, each could
  // seem affordable on its own.
  const std::string cost = Func::List2AwardsString(costs);
  if (!port<ItemPort>()->Holds(cost)) return {};
  return LevelLeap{hero.lv, cap, cost};
}

int tacticOpensAt(const User_pet& leader, int index) {
  const int pos = PetPort::GetMainRolePosition(leader.pid);
  const auto opens =
      PetPort::ListBaseSkillTacticsOpen.first([&](const Base_skill_tactics_open& row) { return row.pos == pos && row.index == index; });
  // No row for this position and index gives 0, so the tactic has no level to wait for.
  return opens ? opens->openlv : 0;
}

// --- more heroes

void CallPetToAPI(int pid, Reply then) {
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
  // A record of level 0 holds shards for a hero not yet owned. If the shards don't suffice,
  // nothing is sent and then isn't called.
  if (hero && hero->lv == 0 && hero->card >= hero->BasePet()->need) api("Composite.SynthesisPet", {{"pid", pid}}, std::move(then));
}

static void payForHero(const Base_pet& row, Callback<> then) {
  if (!canPay(row.price)) return;
  api(tip().get(), "Pet.buyPet", {{"pid", row.id}}, [then](const Json& reply) {
    showGained(reply);
    then();
  });
}

// The question names other ways to get the hero, which may be free.
void BuyPet(const Ref<Base_pet>& row, Callback<> then) {
  if (!row || row->price.empty()) return;
  const TextId question = kindOfEntry(row->price) == "gold" ? "Heroes/askHireGold" : "Heroes/askHireRubies";
  // The answer comes later, so the lambda holds its own Ref to the row instead of the caller's
  // reference.
  tip()->ViewAnswer(say(question, row->name, shortNumber(double(countOfEntry(row->price)))) + "\n" + row->source,
                    {tip().get(), [row, then] { payForHero(*row, then); }});
}

// --- line-ups

void FormationSave2Api(FormationType formationType, const std::string& posStr, Reply then) {
  api("ExperienceOre.setFormation", {{"keystr", PetPort::FormationType2String(formationType)}, {"posstr", posStr}}, std::move(then));
}

bool StartFightCheckFormation(FormationType formationType, Callback<> enter, Callback<> cancel) {
  const size_t placed = port<PetPort>()->GetUserPetsInPosition(formationType).size();
  // No question if three or more are placed, or if no called hero is left to add: 2 of 2 pass, 2
  // of 5 are asked about. On false the caller starts the fight itself; on true, enter does so from
  // the popup.
  if (placed > 2 || placed >= port<PetPort>()->GetAllUserPetCalled(true).size()) return false;
  tip()->ViewAnswerGo(say("Heroes/askFewer"), say("Heroes/fightAnyway"), std::move(enter), std::move(cancel), say("Heroes/lineUp"));
  return true;
}

}  // namespace heroes
