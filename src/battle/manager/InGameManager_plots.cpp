// The conversations before a battle: over its loading screen, and before its first wave.
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/kinds.h"
#include "data/player/UserPort.h"
#include "stage/sound/SoundManager.h"

// Plays the conversations that come before a battle and holds the battle back until they end. The
// loading talk starts and returns at once, leaving a flag up that the talk's callback clears. The
// plots before the fight run as one coroutine, first the start plot and then the first wave's,
// each waiting frame by frame on a flag that a callback changes. Where the plot system refuses a
// plot, the flag is changed here directly, so no wait hangs.
static bool hasSeenPlot(const std::string& title) {
  const Ref<Base_plot> row = UserPort::GetBasePlot(title);
  return row && port<UserPort>()->IsExistPlotId(text(row->id));
}

void InGameManager_Base::PlayPlotBeforeLoading() {
  const std::vector<std::string> parts = split(GameInfo::descriptor().loadPlot, '|');
  if (parts.empty()) return;
  std::string title = parts[0];
  // A title ending in '?' is told once per player: the mark is cut off before the lookup, so
  // "intro?" is looked up and noted as "intro".
  const bool isToldOnce = title.ends_with('?');
  if (isToldOnce) {
    title.pop_back();
    if (hasSeenPlot(title)) return;
  }
  // Raised before the talk starts, so a callback that runs at once can still lower it for good.
  isInLoadPlot_00 = true;
  const Callback<> over{forever(), [title, isToldOnce] {
                          isInLoadPlot_00 = false;
                          if (isToldOnce && port<UserPort>()) port<UserPort>()->NotePlotSeen(title);
                        }};
  // A refused talk lowers the flag without running the callback, so the title isn't noted as seen
  // and can be told next time.
  if (!plots().talkOverLoading(title, parts.size() > 1 ? parts[1] : "", over)) isInLoadPlot_00 = false;
}

// onStart goes to both plots and may therefore run twice; onEnd runs once, after both, and before
// the final wait on isInPlotEnd_0.
Routine InGameManager_Base::StartWaitPlayPlot(Callback<> onStart, Callback<> onEnd, bool endShowUI) {
  plots().message("OnPlotStart_0");
  if (isInPlotStart_0) co_await PlayStartPlot(onStart);
  co_await PlayFirstWavePlot(onStart, endShowUI);
  onEnd();
  plots().message("OnPlotEnd_1");
  while (isInPlotEnd_0) co_await frame();
}

Routine InGameManager_Base::PlayStartPlot(Callback<> onStart) {
  SoundManager::StopCurrentBg(0);
  co_await frame();
  const Callback<> over{this, [this] { isInPlotStart_0 = false; }};
  if (!plots().watch("", {onStart, over, over})) {
    onStart();
    over();
    co_return;
  }
  while (isInPlotStart_0) co_await frame();
  co_await realSeconds(1);
}

Routine InGameManager_Base::PlayFirstWavePlot(Callback<> onStart, bool endShowUI) {
  const Spawners spawns = SpawnManager::I()->spawners();
  const auto lowest = std::ranges::min_element(spawns, {}, [](const Ref<SmartSpawnScript>& spawn) { return spawn->spawnIndex; });
  if (lowest == spawns.end() || (*lowest)->plot.empty()) co_return;
  // Holding the Ref in a local and in the callback keeps both on the same spawn, even if the
  // spawner list changes while the plot runs.
  const Ref<SmartSpawnScript> first = *lowest;
  const std::string plot = first->plot;

  const Callback<> played{first.get(), [first] { first->plotIsPlayed(true); }};
  const Callback<> begun{this, [plot, onStart] {
                           if (plots().hasPlayed(plot)) onStart();
                         }};
  const Callback<> completed{this, [plot, played] {
                               if (!plots().hasPlayed(plot)) played();
                             }};
  // A refused plot counts as played, which frees whatever waits for this spawn's plotIsPlayed.
  if (!plots().watch(plot, {begun, completed, played})) co_return played();
  plots().play(format("PlayPlot({0},1,0,false,true,{1})", plot, endShowUI ? "true" : "false"));
  SoundManager::StopCurrentBg(0);
  while (first && !first->plotIsPlayed()) co_await frame();
  co_await realSeconds(1);
}

void InGameManager_Base::SetDialoguePlayer(const Ref<Object>& database, bool isPlayer) {
  if (database) plots().setAllActorsPlayers(database, isPlayer);
}

void InGameManager_Base::UpdatePlayerDialogue(const Ref<Player>& hero) {
  if (!hero) return;
  const std::string name = hero->actorName.empty() ? hero->characterInfo->characterName : hero->actorName;
  const Ref<FightDataVo> record = hero->FightRoleVo();
  // A main role's portrait comes from its record's base property; a unit without a record, or with
  // another role, uses its name.
  const std::string portrait = record && record->mainRole ? record->base_property()->DefalutURLPic() : name;
  plots().setPlayerActor(name, "textures/dialogue/portraits/" + portrait + "_头像");
}
