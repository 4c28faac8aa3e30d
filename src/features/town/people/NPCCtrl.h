// Somebody who stands in a map and can be talked to; the signs at its ways out are such too.
#pragma once
#include <optional>

#include "data/missions/Port_missionDrama.h"
#include "features/town/map/Town_Controller.h"
#include "features/town/map/zones.h"

class Label;
namespace missions {
class NpcTalkTip;
}

namespace town {

class Town_MoveControl;

class NPCCtrl : public RoleZone, public Tappable {
 public:
  NPCCtrl() { radius = 1.4f; }
  int npc_name = 0;                                               // his nid
  float height = 1;                                               // his name stands over it
  std::vector<Vec3> talkTarget{{-.9f, 0, -.3f}, {.9f, 0, -.3f}};  // where one stands to talk, from his feet
  std::vector<std::string> ani_action{"Idle2"};                   // what he does now and then,
  std::vector<int> ani_actionRate{60};                            // and how often, in percent
  Vec2 timeRange{4, 10};

  Ref<Label> ncpName;

  Ref<Base_npc> BaseNpc() const { return npcRow(npc_name); }
  bool talks() const;
  std::optional<Vec3> GetTalkTargetPos(Vec3 from) const;  // the nearest stand
  void greet(Town_MoveControl& visitor);                  // the two turn to each other
  void SetTxtName(bool shown);                            // with the sign that he can be talked to
  void ChangeNpc();                                       // he is there or not, as the player's story has it
  void missionChange();                                   // the mark over his head
  std::string mark() const;
  void tapped() override;
  void onCreate() override;
  void onEnable() override;

 protected:
  void roleMoved(bool inside) override;

 private:
  Routine fidget();
  void putTalkTip();
  Ref<SceneObject> topPro;
  Ref<missions::NpcTalkTip> npcTip;
};

}  // namespace town
