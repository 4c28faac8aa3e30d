/*
 * Runs the people of a map: their names, marks, idle movements and talks. onCreate builds the
 * labels and subscribes to the ports, whose events then decide through ChangeNpc whether the NPC
 * is there and through missionChange which mark it has. Taps and the zone's circle lead to a talk,
 * to a walk or to the talk button. The answers at the end let missions send the player to an NPC
 * and quiet the town during a talk.
 */
#include "features/town/people/NPCCtrl.h"

#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/asset_reference.h"
#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "engine/world/label.h"
#include "engine/world/sprite_view.h"
#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "features/missions/town/buttons.h"
#include "features/town/hud/MainMenuNpcTalkBtn.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/people/creatures.h"
#include "framework/Util.h"
#include "services/Language.h"
#include "stage/persons/PersonModel.h"

DESCRIBE("Ruvek2.Walk.NPCCtrl", town::NPCCtrl, town::RoleZone, npc_name, height, talkTarget, ani_action, ani_actionRate, timeRange);

namespace town {

static Ref<Label> putLabel(const char* name, const Ref<SceneObject>& over, float y, float size) {
  const Ref<Label> label = create(name, over)->add<Label>();
  label->object().local.position.y = y;
  label->size = size;
  label->order = 30;
  return label;
}

void NPCCtrl::onCreate() {
  const Ref<Base_npc> row = BaseNpc();
  // Leaves before the ports are subscribed, so their events don't reach ChangeNpc and
  // missionChange, which need the row and tapMark. The labels stay null, which is why mark() tests
  // tapMark.
  if (!row) return logError("baseNpc空 nid" + text(npc_name));
  object().local.rotation = Quat::euler({pitch, 0, 0});
  tapSize.y = height + .35f;
  topPro = create("topPro", &object());
  ncpName = putLabel("Text", topPro, height - .04f, 18);
  ncpName->text = say("Name/marked", row->name);
  ncpName->colour = Colour(talks() ? 0xF6DA94 : 0xA8DCFF);
  tapMark = putLabel("Stuta", topPro, height + .2f, 48);
  tapMark->object().add<AirStay>()->scale = .06f;
  if (talks()) putTalkTip();
  port<Port_missionDrama>()->onValueChangedNpc.add(this, &NPCCtrl::ChangeNpc);
  port<Port_mission>()->onValueChanged.add(this, &NPCCtrl::missionChange);
  port<UserPort>()->onValueChanged.add(this, &NPCCtrl::missionChange);
  // ChangeNpc can switch this object off, so it is put off instead of running in the middle of the
  // setup.
  after(0, &NPCCtrl::ChangeNpc);
  missionChange();
}

void NPCCtrl::putTalkTip() {
  const Ref<SceneObject> tip = create("talkTip", &object());
  tip->local.position = {.36f, height - .2f, 0};
  const Ref<SpriteView> balloon = tip->add<SpriteView>();
  balloon->picture = "symbols/chat-bubble";
  balloon->pixel = 0;
  balloon->tint = Colour(0xF6DA94);
  balloon->order = 30;
  const Ref<Animator> animator = tip->add<Animator>();
  animator->animation = cast<Animation>(assetNamed("clips/talktip", *Described<Animation>::type));
  npcTip = tip->add<missions::NpcTalkTip>();
  npcTip->animator = animator;
  npcTip->SetShowHide(true);
}

void NPCCtrl::SetTxtName(bool shown) {
  show(topPro, shown);
  if (npcTip) npcTip->SetShowHide(shown);
}

void NPCCtrl::onEnable() {
  if (object().get<Animator>()) run(fidget());
}

Routine NPCCtrl::fidget() {
  for (;;) {
    co_await seconds(between(timeRange));
    // Each rate is taken off the drawn number until it falls below zero, and that action plays.
    // With rates 30 and 20, a draw of 35 leaves 5 and then -15, so the second plays. A draw of 60
    // leaves 10, and nothing plays. If the lists differ in length, the surplus is ignored.
    int drawn = randomBelow(100);
    for (size_t i = 0; i < std::min(ani_action.size(), ani_actionRate.size()) && drawn >= 0; ++i)
      if ((drawn -= ani_actionRate[i]) < 0) object().get<Animator>()->CrossFade(ani_action[i], .1f);
  }
}

void NPCCtrl::ChangeNpc() {
  const Ref<User_npc> state = port<Port_missionDrama>()->GetUserNpc(npc_name);
  // The player's own state goes before the table. It shows the NPC just for the value 1, while in
  // the table everything but 0 does.
  object().setActive(state ? state->isshow == 1 : BaseNpc()->isshow != 0);
}

// Shows "!" if this NPC gives the mission that the player follows, and "?" if it ends the mission. Grey until the player can act.
void NPCCtrl::missionChange() {
  const Ref<User_mission> mission = port<Port_mission>()->GetCurrDoMission();
  const Ref<Base_mission> row = mission && mission->status <= MissionStatus::fulfilled ? mission->BaseMission() : nullptr;
  // Cleared first, so that the early return below leaves no old mark behind.
  tapMark->text.clear();
  // isReceive chooses whose turn it is: npcEnd once the mission has been accepted, npc before
  // that.
  if (!row || npc_name != (mission->isReceive ? row->npcEnd : row->npc)) return;
  // The "?" is ready when the mission is fulfilled, the "!" when isReached agrees.
  const bool ready = mission->isReceive ? mission->status == MissionStatus::fulfilled : isReached(*mission);
  tapMark->text = mission->isReceive ? "?" : "!";
  tapMark->colour = Colour(ready ? 0xFFD23C : 0xAEB8B8);
}

std::string NPCCtrl::mark() const { return tapMark ? tapMark->text : ""; }

// The text "none" in the table counts as no talk, like an empty one.
bool NPCCtrl::talks() const {
  const Ref<Base_npc> row = BaseNpc();
  return row && !row->talkInfo.empty() && row->talkInfo != "none";
}

// The offsets in talkTarget are relative to the NPC. For an NPC at x 10 with offsets -1 and 1, a
// visitor from x 14 gets 11 rather than 9. On a tie the earlier offset wins, and an empty list
// gives nothing.
std::optional<Vec3> NPCCtrl::GetTalkTargetPos(Vec3 from) const {
  std::optional<Vec3> nearest;
  for (const Vec3 offset : talkTarget)
    if (const Vec3 stand = object().position() + offset; !nearest || space::distance(stand, from) < space::distance(*nearest, from))
      nearest = stand;
  return nearest;
}

void NPCCtrl::greet(Town_MoveControl& visitor) {
  // The visitor must turn first, because the next line reads the direction that results. An NPC
  // that doesn't talk keeps its own.
  visitor.face(object().position().x);
  if (talks()) object().local.scale.x = visitor.facesLeft() ? 1 : -1;
}

// Relies on the player's figure being there, which PickObject tests before it passes on a tap.
// Without a place to stand, a silent NPC ignores the tap.
void NPCCtrl::tapped() {
  if (talks()) missions::talkTo(BaseNpc());
  else if (const auto stand = GetTalkTargetPos(ownRole()->object().position())) LocalRoleCreater::singleton->walkTo(*stand);
}

// The argument is ignored, because whoever leaves one circle may still stand in another. The
// button follows the NPC that is near now, or gets null.
void NPCCtrl::roleMoved(bool) {
  const Ref<NPCCtrl> near = LocalRoleCreater::singleton ? LocalRoleCreater::singleton->GetNpcTriggerEnter() : nullptr;
  MainMenuNpcTalkBtn::setNpcTalkBtn(near ? near->BaseNpc() : nullptr);
}

// --- answers for missions

static void hush(bool on) {
  const Ref<Town_GameManager> manager = Town_GameManager::instance;
  if (!manager) return;
  if (on) {
    LocalRoleCreater::singleton->stopUserRole();
    manager->ShowRemote(false);
    manager->ShowCurHideObjs(false);
  } else {
    manager->ShowHideObjes();
    manager->RemoveTalkCamera();
  }
  for (const Ref<NPCCtrl>& npc : manager->object().allBelow<NPCCtrl>()) npc->SetTxtName(!on);
  if (ownRole()) ownRole()->model->SetTopProShowHide(!on);
  MainMenuNpcTalkBtn::hush(on);
}

static const Answer answersMissions[]{
    {missions::gotoNpc,
     [](int nid, Callback<> arrived) {
       // If there is no figure to send or no such NPC, arrived is called at once, so that the
       // waiting mission goes on.
       if (LocalRoleCreater::singleton && npcRow(nid)) LocalRoleCreater::singleton->gotoNpc(nid, std::move(arrived));
       else arrived();
     }},
    {missions::saveTownPlace, [] { LocalRoleCreater::SavePos(false); }},
    {missions::hushTown,
     [](int nid) {
       // Quiets the town even if the NPC isn't found. The camera then just stays as it is.
       hush(true);
       if (const Ref<NPCCtrl> npc = LocalRoleCreater::singleton ? LocalRoleCreater::singleton->GetNpc(nid) : nullptr)
         Town_GameManager::instance->UseTalkCameraSetting(&npc->object());
     }},
    {missions::wakeTown, [] { hush(false); }},
};

}  // namespace town
