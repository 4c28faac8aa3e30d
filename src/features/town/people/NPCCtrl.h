// An NPC on a map. The signs at a map's exits are NPCs, too.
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
  int npc_name = 0;                                               // the NPC's nid
  float height = 1;                                               // the name is above it
  std::vector<Vec3> talkTarget{{-.9f, 0, -.3f}, {.9f, 0, -.3f}};  // where visitors stand to talk, relative to the feet
  std::vector<std::string> ani_action{"Idle2"};                   // animations that it plays now and then
  std::vector<int> ani_actionRate{60};                            // the chance of each animation, in per cent
  Vec2 timeRange{4, 10};

  Ref<Label> ncpName;

  Ref<Base_npc> BaseNpc() const { return npcRow(npc_name); }
  bool talks() const;
  std::optional<Vec3> GetTalkTargetPos(Vec3 from) const;  // the nearest place to talk
  void greet(Town_MoveControl& visitor);                  // NPC and visitor turn to each other
  void SetTxtName(bool shown);                            // shows or hides the name, the mark, and the balloon that invites to a talk
  void ChangeNpc();                                       // shows or hides the NPC, depending on the story
  void missionChange();                                   // updates the mark over the head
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
