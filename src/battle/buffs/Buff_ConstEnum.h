// Sources of buffs, and the events that buffs react to.
#pragma once

// Names buff sources and events as single bits, so that | joins several into a set and shares()
// tells whether two sets have a bit in common.
enum class SourceType { None = 0, Skill = 1, Weapon = 2, Item = 4, Hit = 8, Scene = 16, Passive = 32, Forever = 64 };
constexpr SourceType operator|(SourceType a, SourceType b) { return SourceType(int(a) | int(b)); }
constexpr bool shares(SourceType a, SourceType b) { return int(a) & int(b); }

enum class UpdateType {
  None = 0,
  BeforeHitUpdate = 1,
  AfterHitUpdate = 2,
  HurtUpdate = 4,
  CritUpdate = 8,
  ComboUpdate = 16,
  HPChange = 32,
  Update = 64,
  PickedItems = 128,
  BeforeDied = 256,
  AfterDied = 512,
  BeforeHurtUpdate = 1024,
  BeforeUseSkill = 2048,
  MoveUpdate = 4096,
};
constexpr UpdateType operator|(UpdateType a, UpdateType b) { return UpdateType(int(a) | int(b)); }
// HurtUpdate | CritUpdate is 12, which shares a bit with CritUpdate; None shares with nothing, not
// even itself.
constexpr bool shares(UpdateType a, UpdateType b) { return int(a) & int(b); }
