/*
 * Keeps the player's power and current main mission up to date in the town. onStart() lets the
 * ports for player, pets and missions call UpdateUI(), which reads everything anew each time, so
 * it doesn't matter which of them changed. missionGoal starts with an answer that returns the
 * row's own info text.
 */
#include "shell/TownHead.h"

#include "data/heroes/PetPort.h"
#include "data/missions/Port_mission.h"
#include "data/player/UserPort.h"
#include "engine/interface/blocks.h"
#include "engine/interface/sparks.h"
#include "services/Language.h"

DESCRIBE("TownHead", TownHead, void, txt_fight, txt_mission, txt_goal, txt_chat, missionBar, mission, UpdateUI);

Question<std::string(const Base_mission&)> missionGoal([](const Base_mission& row) { return row.info; });

void TownHead::onStart() {
  if (txt_chat && txt_chat->text.empty()) setText(txt_chat, say("Town/chat"));
  // Each port is checked by itself, so a missing one doesn't keep the others from being heard.
  if (port<UserPort>()) port<UserPort>()->onValueChanged.add(this, &TownHead::UpdateUI);
  if (port<PetPort>()) port<PetPort>()->onUpdateUserFightPower.add(this, &TownHead::UpdateUI);
  if (port<Port_mission>()) port<Port_mission>()->onValueChanged.add(this, &TownHead::UpdateUI);
  UpdateUI();
}

// A symbol for a new, an accepted or a finished mission. A finished one sparkles.
static void showState(Button& tip, const User_mission& followed) {
  const Ref<Symbol> sign = tip.object().getBelow<Symbol>();
  // The status counts only once the mission is accepted.
  const bool done = followed.isReceive && followed.status == MissionStatus::fulfilled;
  sign->symbol = done ? "laurels-trophy" : followed.isReceive ? "stone-wall" : "tied-scroll";
  sparkle(sign, done);
}

void TownHead::UpdateUI() {
  const Ref<User> user = loadedPlayer();
  if (!user) return;
  setText(txt_fight, shortNumber(User_pet::UserFightPower()));
  const Ref<User_mission> followed = port<Port_mission>() ? port<Port_mission>()->currentMain() : nullptr;
  show(mission, bool(followed));
  if (!followed) return;
  const Ref<Base_mission> row = followed->BaseMission();
  // At least 1, so that the bar never divides by zero. Progress is capped: 7 of 5 shows as 5/5.
  const int all = std::max(1, row->C_Num()), done = std::min(all, followed->progress);
  setText(txt_mission, row->name);
  setText(txt_goal, !isReached(*followed) ? say("Open/atLevel", row->lv) : !followed->isReceive ? say("Mission/new") : missionGoal(*row));
  // A goal of a single step needs no bar.
  show(missionBar, isReached(*followed) && followed->isReceive && all > 1);
  setPart(missionBar, float(done) / float(all), text(done) + "/" + text(all));
  if (mission) showState(*mission, *followed);
  // News is what the player can act on: a mission to accept or a finished one.
  if (mission) dotOn(*mission)->news = isReached(*followed) && (!followed->isReceive || followed->status == MissionStatus::fulfilled);
}
