// An idol. It stays in its place, can't be hurt, and only casts its moves on command.
#pragma once
#include "battle/units/Character.h"

class SkillObject : public Character {
 public:
  // The place at which its moves are aimed. Unlike a fighter, an idol keeps it for all later moves.
  std::optional<MovePosition> movePosValue;

  void Initialize() override;
  void InitBloodInfo() override {}
  void DoUpdate(float deltaTime, bool isFixedUpdate, bool updateInput, bool forceUpdate) override;
  void UpdateImmediate(float deltaTime) override;
  bool InvokeAttack(int inputCode) override;  // casts the move at once; false: there is no such move
  void SetHide(bool value) override;

  using Character::IsInvincable;
  bool IsInvincable() const override { return true; }
  void AddForce(Vec3) override {}
  void ResetForces(bool, bool) override {}
  void Move(Vec3) override {}
  bool IsGrounded() const override { return true; }
  void ForceGrounded() override {}
  void SetPosition(Vec3 to) override { StageObject::SetPosition(to); }
  void SetRotation(Quat to) override { SetPositionAndRotation(position(), to); }
  void SetPositionAndRotation(Vec3 position, Quat rotation) override;
  void Rotate(Quat by) override { StageObject::Rotate(by); }

  void onCreate() override;
};
