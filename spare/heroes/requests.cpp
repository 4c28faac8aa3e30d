/*
 * Turns heroes into states of cards, and sends requests for formations, robots and other players.
 * askForFighter reads a reply into a FightPlayerVO, and askForHero builds on it to hand over just
 * the first hero; GetRobotsNum and FormationSaveToApi leave the reply to the caller.
 */
#include "spare/heroes/requests.h"

#include "data/heroes/PetPort.h"
#include "ui/tips/TipDialogVo.h"

namespace heroes {

// Keyed by pid. emplace doesn't overwrite, so of two heroes with the same pid the first one stays.
std::map<int, Ref<CardHeroStatusVo>> GetInitCardHeroStatus(const List<User_pet>& heroes) {
  std::map<int, Ref<CardHeroStatusVo>> all;
  for (const Ref<User_pet> hero : heroes) {
    const Ref<CardHeroStatusVo> status = make<CardHeroStatusVo>();
    status->pid = hero->pid;
    status->card = hero->card;
    // Level 0 stands for a hero of whom there are only cards: he counts as not owned, and his grow
    // is reported as 0.
    status->hasHero = hero->lv > 0;
    status->grow = hero->lv > 0 ? hero->grow : 0;
    all.emplace(hero->pid, status);
  }
  return all;
}

void FormationSaveToApi(FormationType formationType, const std::string& posStr, Reply then) {
  api("Formation.SetFormation", {{"keystr", PetPort::FormationType2String(formationType)}, {"posstr", posStr}}, std::move(then));
}

// --- other players

static void askForFighter(const char* request, const Json& parameters, Callback<const Ref<FightPlayerVO>&> then) {
  api(port<PetPort>().get(), request, parameters, [then](const Json& reply) {
    const Ref<FightPlayerVO> side = make<FightPlayerVO>();
    // The reply may hold one player or an array of them; of an array the first is taken.
    side->SetData(reply["player"].isArray() ? reply["player"][0] : reply["player"], FightStartTypeEnum::Ladder);
    // With no heroes the callback isn't called at all, so a caller mustn't count on an answer. It
    // also makes sure that askForHero finds an element 0.
    if (!side->listUserPets.empty()) then(side);
  });
}

static void askForHero(const char* request, int fid, int pid, Callback<const Ref<User_pet>&> then) {
  askForFighter(request, {{"fid", fid}, {"pid", pid}},
                {port<PetPort>().get(), [then](const Ref<FightPlayerVO>& side) { then(side->listUserPets[0]); }});
}

void GetRobotsNum(int num, Reply then) { api("PK.getRobotData", {{"type", 0}, {"num", num}}, std::move(then)); }
void GetRobotPlayer(Callback<const Ref<FightPlayerVO>&> then) { askForFighter("PK.getRobotData", {{"type", 0}}, std::move(then)); }
void GetFighertUserPets(int fid, int pid, Callback<const Ref<User_pet>&> then) { askForHero("PK.getPlayersData", fid, pid, then); }
void GetFighertUserPets2(int fid, int pid, Callback<const Ref<User_pet>&> then) { askForHero("PK.getPvPPlayersData", fid, pid, then); }

}  // namespace heroes
