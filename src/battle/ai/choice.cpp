#include "battle/ai/choice.h"

#include "battle/objects/FightDataVo.h"
#include "services/ConstUtility.h"

std::string aiFor(Post post, bool isFriend, const FightDataVo& record) {
  constexpr const char* played = "Player1";  // casts skills if the player presses their buttons or has auto on
  switch (post) {
    case Post::Car: return isFriend ? played : "SiegeCar";
    case Post::Idol: return isFriend ? "IdolPlayer" : "IdolEnemy";
    case Post::Tower: return std::string(ConstUtility::AI_DefTower);
    default: break;
  }
  const std::string own = record.aiName();
  if (isFriend) return own.empty() ? played : own;
  return own.empty() || own == played ? "Enemy" : own;  // a hero's row names the player's AI even if the hero is an enemy
}
