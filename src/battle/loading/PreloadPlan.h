// What a fight will need is counted while its units are made, and then made itself, so that nothing is made for the first time in the
// fight.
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

  // add: on top of what is planned, else at least so many.
  void addFighter(const Character& fighter, int amount, const Ref<FightDataVo>& record);  // with a record only the skills that he has
  void addMove(const Ref<MoveInfo>& move, int amount, bool add);
  void addBasicMoves(const BasicMoves& basics, int amount, bool add);
  void addProjectile(const Ref<Projectile>& projectile, int amount, bool add);
  void addHitEffect(const Ref<HitTypeOptions>& hit, int amount, bool add);
  void addEffect(const Ref<SceneObject>& effect, int amount, bool add);

 private:
  void addMoveSet(const Ref<MoveSetDataScriptableObj>& set, int amount, const Ref<FightDataVo>& record);
  void addSounds(const BaseSoundEffect& sounds, const std::string& of);
  std::vector<Ref<Projectile>> launchers;  // of the projectile that is being planned: they may launch each other in a ring
};

std::vector<Ref<HitTypeOptions>> sharedHitEffects(const HitOptions& options);

namespace BattleUtility {
inline PreloadPlan preloadPlan;
inline bool doPreLoadEnd = false;
void InitPreLoad();
void StartProcessPreLoad();  // goes on by itself; doPreLoadEnd tells when it is over
}  // namespace BattleUtility
