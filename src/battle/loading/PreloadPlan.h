// Counts what a fight will need while its units are created, and creates it before the fight, so that nothing has to be created later.
#pragma once
#include <set>

#include "battle/objects/dataPools.h"
#include "engine/scene/scene.h"

class BasicMoveInfo;
class Character;
class CharacterInfo;
class FightDataVo;
class MoveInfo;
class MoveSetDataScriptableObj;
class Projectile;
struct BaseSoundEffect;
struct BasicMoves;
struct HitOptions;
struct HitTypeOptions;

class PreloadPlan {
 public:
  Counts<MoveInfo> moves;
  Counts<CharacterInfo> definitions;
  Counts<MoveSetDataScriptableObj> moveSets;
  Counts<SceneObject> effects;
  std::set<std::string> clips;

  // add: true adds the amount to the planned one, false plans at least this amount.
  void addFighter(const Character& fighter, int amount, const Ref<FightDataVo>& record);  // with a record: only the skills in it
  void addMove(const Ref<MoveInfo>& move, int amount, bool add);
  void addBasicMoves(const BasicMoves& basics, int amount, bool add);
  void addProjectile(const Ref<Projectile>& projectile, int amount, bool add);
  void addHitEffect(const Ref<HitTypeOptions>& hit, int amount, bool add);
  void addEffect(const Ref<SceneObject>& effect, int amount, bool add);

 private:
  void addMoveSet(const Ref<MoveSetDataScriptableObj>& set, int amount, const Ref<FightDataVo>& record);
  void addSounds(const BaseSoundEffect& sounds, const std::string& of);
  std::vector<Ref<Projectile>> launchers;  // projectiles being planned: they may launch each other in a circle
};

std::vector<Ref<HitTypeOptions>> sharedHitEffects(const HitOptions& options);

namespace BattleUtility {
inline PreloadPlan preloadPlan;
inline bool doPreLoadEnd = false;
void InitPreLoad();
void StartProcessPreLoad();  // runs in the background; doPreLoadEnd is true when it is over
}  // namespace BattleUtility
