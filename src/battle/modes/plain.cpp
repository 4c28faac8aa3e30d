// The modes that are fought and shown like a story stage. Nearly all their differences are in their rows of ModePolicy.
#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"

namespace {
// A biography has no overtime, even against a wagon.
class InGameManager_Santa : public InGameManager_Base {
  // Overrides whatever the base class would decide from the fight itself.
  bool HasOvertime() const override { return false; }
};
// This class and the three below add no behaviour. Each exists as a type of its own so that it can
// be registered under its own name, and so a mode can get its own rules later without touching the
// others.
class InGameManager_CopyArena : public InGameManager_Base {};
class InGameManager_Mining : public InGameManager_Base {};
class InGameManager_PlanetRuins : public InGameManager_Base {};
class InGameManager_SiegeCarChallenge : public InGameManager_Base {};

// The same holds for the HUDs: each is the common HUD under another type.
class InGameUIManager_Santa : public InGameUIManager {};
class InGameUIManager_CopyArena : public InGameUIManager {};
class InGameUIManager_Mining : public InGameUIManager {};
class InGameUIManager_PlanetRuins : public InGameUIManager {};
class InGameUIManager_SiegeCarChallenge : public InGameUIManager {};
}  // namespace

// The text is the registered name and isn't derived from the class, so renaming a class alone
// doesn't change it. The last parameter names the base.
DESCRIBE("M.Battle.InGameManager_Santa", InGameManager_Santa, InGameManager_Base);
DESCRIBE("M.Battle.InGameManager_CopyArena", InGameManager_CopyArena, InGameManager_Base);
DESCRIBE("M.Battle.InGameManager_Mining", InGameManager_Mining, InGameManager_Base);
DESCRIBE("M.Battle.InGameManager_PlanetRuins", InGameManager_PlanetRuins, InGameManager_Base);
DESCRIBE("M.Battle.InGameManager_SiegeCarChallenge", InGameManager_SiegeCarChallenge, InGameManager_Base);
DESCRIBE("M.Battle.InGameUIManager_Santa", InGameUIManager_Santa, InGameUIManager);
DESCRIBE("M.Battle.InGameUIManager_CopyArena", InGameUIManager_CopyArena, InGameUIManager);
// The HUDs of these three modes are registered under a longer path than their managers, so one
// name can't be formed from the other by swapping the class name alone.
DESCRIBE("M.Battle.Battles.Mining.InGameUIManager_Mining", InGameUIManager_Mining, InGameUIManager);
DESCRIBE("M.Battle.Battles.PlanetRuins.InGameUIManager_PlanetRuins", InGameUIManager_PlanetRuins, InGameUIManager);
DESCRIBE("M.Battle.Battles.SiegeCarChallenge.InGameUIManager_SiegeCarChallenge", InGameUIManager_SiegeCarChallenge, InGameUIManager);
