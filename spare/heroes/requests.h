// What screens of heroes could ask the server besides features/heroes/requests.h.
#pragma once
#include <map>

#include "data/fights/FightPlayerVO.h"
#include "net/api.h"

struct CardHeroStatusVo;

namespace heroes {

std::map<int, Ref<CardHeroStatusVo>> GetInitCardHeroStatus(const List<User_pet>& heroes);
void FormationSaveToApi(FormationType formationType, const std::string& posStr, Reply then);

// --- other players
void GetRobotsNum(int num, Reply then);
void GetRobotPlayer(Callback<const Ref<FightPlayerVO>&> then);
void GetFighertUserPets(int fid, int pid, Callback<const Ref<User_pet>&> then);
void GetFighertUserPets2(int fid, int pid, Callback<const Ref<User_pet>&> then);  // as he fights other players

}  // namespace heroes
