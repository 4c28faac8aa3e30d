// The player's progress in the main missions, and what it opens.
#include <algorithm>
#include <set>

#include "data/missions.h"
#include "data/player/UserPort.h"
#include "net/SocketController.h"
#include "services/Language.h"

static const Table<Base_mission> missionRows{"base_mission"};

Question<bool()> mainMissionReceived;
Question<Json(int cid)> copyStage;

static const char* stateFor(int opentype) { return opentype == 3 ? "1" : "0"; }

// The id is compared as text and the state must match too: "1|1005" fits opentype 3 and mission
// 1005, but not opentype 2.
bool UserPort::HasMid(int opentype, int mid) const {
  return data && std::ranges::any_of(data->mid, [&](const std::string& mark) {
           const std::vector<std::string> parts = split(mark, '|');
           return parts.size() > 1 && parts[0] == stateFor(opentype) && parts[1] == text(mid);
         });
}

// Follows pre_mission back until c_id is 1. A chain that ends before that gives null.
Ref<Base_mission> UserPort::GetOpenCopyMission(Ref<Base_mission> row) {
  for (std::set<int> seen; row && row->c_id != 1; row = missionRows.find(row->pre_mission))
    if (!seen.insert(row->id).second) return nullptr;  // the chain is a circle
  return row;
}

bool UserPort::IsMissionOpenFun(int opentype, int mid, bool isOpenTip) const {
  const std::vector<std::string> line = split(data && !data->mid.empty() ? data->mid[0] : "", '|');
  const int now = line.size() > 1 ? as<int>(line[1]) : 0;
  const Ref<Base_mission> row = missionRows.find(mid);
  // Relies on ids that rise along the main missions: with "0|1005" as the current mark, 1003
  // counts as passed. 1005 itself needs mainMissionReceived() for opentype 2 and the state "1" for
  // opentype 3.
  if (line.size() > 1 && now > mid) return true;
  if (line.size() > 1 && now == mid) {
    if (opentype != 3 && line[0] == "1") return true;
    if (opentype == 2) {
      if (mainMissionReceived()) return true;
      if (isOpenTip && row) showTip(say("Open/takeMissionFirst", row->name));
      return false;
    }
    if (line[0] == stateFor(opentype)) return true;
  }
  if (!isOpenTip) return false;
  // From here on only the tip is chosen, as the answer is already false. A stage found on the way
  // back is named first, since the player has to clear it; otherwise the tip names the mission.
  const Ref<Base_mission> stageMission = row && (opentype == 2 || opentype == 3) ? GetOpenCopyMission(row) : nullptr;
  const Json stage =
      stageMission && stageMission->idictProperty().has("cid") ? copyStage(as<int>(stageMission->idictProperty()["cid"])) : Json();
  if (!row || (opentype != 2 && opentype != 3)) showTip(say("Open/notYet"));
  else if (!stage.isNull()) showTip(say("Mission/stageFirst", stage["part"].text(), stage["pass"].text()));
  else showTip(say(opentype == 2 ? "Open/takeMissionFirst" : "Open/missionFirst", row->name));
  return false;
}
