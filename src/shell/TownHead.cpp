#include "shell/TownHead.h"

#include "data/heroes/PetPort.h"
#include "data/missions.h"
#include "data/player/UserPort.h"
#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"

DESCRIBE("TownHead", TownHead, void, txt_fight, txt_mission, txt_chat, missionBar, mission, UpdateUI);
Question<int(int)> missionProgress;

static const Table<Base_mission> missions{"base_mission"};

void TownHead::onStart() {
  if (txt_chat && txt_chat->text.empty()) setText(txt_chat, term("Town/chat"));
  if (port<UserPort>()) port<UserPort>()->onValueChanged.add(this, &TownHead::UpdateUI);
  if (port<PetPort>()) port<PetPort>()->onUpdateUserFightPower.add(this, &TownHead::UpdateUI);
  UpdateUI();
}

void TownHead::UpdateUI() {
  const Ref<User> user = loadedPlayer();
  if (!user) return;
  const int power = User_pet::UserFightPower();
  setText(txt_fight, shortNumber(power ? power : user->fight));
  const std::vector<std::string> line = split(user->mid.empty() ? "" : user->mid[0], '|');  // "0|1203": its state and number
  const Ref<Base_mission> row = line.size() > 1 ? missions.find(as<int>(Json(line[1]))) : nullptr;
  show(mission, bool(row));
  if (!row) return;
  const int all = std::max(1, row->C_Num()), done = line[0] == "1" ? all : std::min(all, missionProgress(row->id));
  setText(txt_mission, row->name);
  setPart(missionBar, float(done) / float(all), text(done) + " / " + text(all));
}
