// Answers the hearts that show how much somebody likes the player.
#include "data/missions/Port_missionDrama.h"
#include "ui/spare/buttons.h"

static const bool answersAffection = [] {
  npcAffection = [](int nid) {
    const Ref<User_npc> npc = port<Port_missionDrama>()->GetUserNpc(nid);
    return npc ? npc->exp : 0;
  };
  return true;
}();
