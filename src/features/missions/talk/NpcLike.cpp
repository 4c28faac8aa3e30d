/*
 * Spreads an NPC's affection over a row of hearts and sets the sliders to match.
 */
#include "features/missions/talk/NpcLike.h"

#include "data/Base_init.h"
#include "data/missions/Port_missionDrama.h"
#include "ui/FuncPort.h"

DESCRIBE("NpcLike", NpcLike, void, sliderHeart);

// Each heart takes its threshold from what is left. 150 with thresholds 100 and 100 gives 1 and
// 0.5. Once the rest is negative, hearts clamp to 0; a threshold of 0 or less counts as full.
std::vector<float> heartsOf(int affection, const std::vector<int>& thresholds) {
  std::vector<float> hearts;
  for (const int threshold : thresholds) {
    hearts.push_back(threshold > 0 ? std::clamp(float(affection) / float(threshold), 0.f, 1.f) : 1);
    affection -= threshold;
  }
  return hearts;
}

void NpcLike::SetContent(int npcId) {
  const Ref<User_npc> npc = port<Port_missionDrama>()->GetUserNpc(npcId);
  const std::vector<float> hearts = heartsOf(npc ? npc->exp : 0, listOf<int>(join(port<Base_init>()->npcheart)));
  for (size_t i = 0; i < std::min(hearts.size(), sliderHeart.size()); ++i) setPart(sliderHeart[i], hearts[i]);
}
