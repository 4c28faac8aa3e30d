// An orb that rolls across the stage. Heroes kick it aside, walls send it back, and any hit makes it explode. After 20 seconds it vanishes.
#pragma once
#include "battle/units/kinds.h"
#include "engine/physics/collider.h"

class Visible;

class BallZhu : public Enemy, public ContactListener {
 public:
  Ref<Visible> meshRender;
  float _force = 1;                     // how fast it rolls
  Ref<MoveInfo> skillMove, attackMove;  // its explosion and the kick
  bool IsTrigger = false, isMove = true;
  Vec3 force{0, 0, 1};

  void InitEnemyData() override;
  void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) override;
  void onFixed() override;
  void onTriggerEnter(const Contact& contact) override;

 private:
  bool plays(const Ref<MoveInfo>& move) const;
  void play(const Ref<MoveInfo>& move);
  void kickedBy(const SceneObject& hero);
  void BallBoom();
  Routine KillOrb();
  void vanish() { destroy(m_transform); }
  float wait = 0;  // when its latest pause began
};
