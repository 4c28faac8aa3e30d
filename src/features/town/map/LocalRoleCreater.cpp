/*
 * Creates the player's figure on a map, keeps it up to date and walks it to points or NPCs.
 * onStart chooses the place and requests the model; setRolePro installs each loaded model and
 * takes up an errand that is still open. After that keepUp compares hero and looks every second,
 * while onLate records the place and reports the walk. The errand and the arrival data are static,
 * so they survive the change of map: a long way is walked one map at a time, and each new figure
 * continues it. Once leaving is set, the old map starts no further walk.
 */
#include "features/town/map/LocalRoleCreater.h"

#include "battle/session/GameInfo.h"
#include "data/heroes/User_pet.h"
#include "data/missions.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/player/walker.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/world/label.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/Town_Camera.h"
#include "features/town/people/NPCCtrl.h"
#include "features/town/people/wanderers.h"
#include "features/town/walk/WalkServerAPI.h"
#include "framework/DataPort.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "stage/persons/PersonModel.h"
#include "ui/tips/TipLevelUp.h"
#include "ui/top/MainTop.h"
#include "ui/top/MainTopBtn.h"

DESCRIBE("Ruvek2.Walk.LocalRoleCreater", town::LocalRoleCreater, void, defaultPos, copyInPos, novicePos, moveSpeed, stopUserRole);

namespace town {

Question<int()> wornTitle([] { return loadedPlayer()->tid; });

// --- start and end

void LocalRoleCreater::onCreate() {
  singleton = this;
  object().tag = "PlayerParent";
  port<UserPort>()->onValueChangedHead.add(this, &LocalRoleCreater::CreateHero);
}

void LocalRoleCreater::onStart() {
  if (!loadedPlayer()) return;
  // The place must be known before the model is requested, because setRolePro puts the figure at
  // lastPlace.
  lastPlace = firstPlace();
  if (Town_Camera::instance) Town_Camera::instance->lookAt(lastPlace);
  CreateHero();
  every(1, &LocalRoleCreater::keepUp, 0);
}

// A fight outside the gulf keeps the place for the return. The errand survives if leaveMap was
// called; when the map goes for another reason, it is dropped.
void LocalRoleCreater::onDestroy() {
  if (GameInfo::isLoadFight() && ControllerScene::roomId != ControllerScene::gulfRoom) TargetBornPos = lastPlace;
  if (!leaving) errand = {};
}

void LocalRoleCreater::SavePos(bool isClear) {
  if (isClear) TargetBornPos.reset();
  else if (singleton) TargetBornPos = singleton->lastPlace;
}

// --- the figure

// Reads a place as the server stores it: "x|y|z|pitch|yaw|roll|map". Nothing: none is stored, or it is on another map or far below ground.
static std::optional<Vec3> storedPlace(const std::string& pos) {
  // On scene_1, "3|0|5|0|0|0|scene_1" gives (3, 0, 5). The rotation is ignored, and the same text
  // on scene_2 gives nothing.
  const std::vector<std::string> fields = splitAll(pos, "|");
  if (fields.size() != 7 || fields[6] != ControllerScene::curSceneType) return std::nullopt;
  const Vec3 place{as<float>(Json(fields[0])), as<float>(Json(fields[1])), as<float>(Json(fields[2]))};
  return place.y > -200 ? std::optional(place) : std::nullopt;
}

// The saved place, the portal's name and the city type are all reset as they are read, so each
// serves one arrival. After a fight the saved place wins, then copyInPos, then the usual place.
// Otherwise a named portal overrules the place stored in the player's record.
Vec3 LocalRoleCreater::firstPlace() {
  const std::optional<Vec3> saved = std::exchange(TargetBornPos, {});
  const std::string portal = std::exchange(TargetBornPosName, "");
  const Vec3 usual = defaultPos->arrival();
  if (std::exchange(MainController::inCityType, InCityType::NORMAL) == InCityType::FIGHT)
    return saved.value_or(copyInPos ? copyInPos->position() : usual);
  const Vec3 place = portal.empty() ? storedPlace(loadedPlayer()->pos).value_or(usual) : usual;
  for (const Ref<RoleBorn>& born : object().parent()->allBelow<RoleBorn>())
    if (born->object().name == portal || born->holds(place)) return born->arrival();  // outside, or the portal would work again
  return place;
}

static std::string figureOf(const User_pet& hero) { return format("{0} {1}", hero.pid, hero.curPhase()); }

void LocalRoleCreater::CreateHero() {
  if (const Ref<User_pet> hero = walker()) {
    wanted = figureOf(*hero);
    create(hero, {});
  }
}

// While no figure is there, navMove stops the condition before `wanted` is changed, so the request
// is made again by a later keepUp. If the figure is the same, nothing is created and `then` isn't
// called.
void LocalRoleCreater::ChangeRole(const Ref<User_pet>& hero, Callback<const Ref<PersonModel>&> then) {
  const std::string figure = figureOf(*hero);
  if (navMove && std::exchange(wanted, figure) != figure) create(hero, std::move(then));
}

// Creates the walking figure. If the hero has none, the leader walks instead.
void LocalRoleCreater::create(const Ref<User_pet>& hero, Callback<const Ref<PersonModel>&> then) {
  const Ref<User_pet> leader = port<UserPort>()->Role();
  PersonModel::CreatePersonModelWalk(hero, &object(), {this, [this, hero, leader, then](const Ref<PersonModel>& model) {
                                                         // The comparison with the leader ends the retry: if
                                                         // the leader has no model either, `then` receives
                                                         // null. `wanted` keeps the hero's figure meanwhile,
                                                         // so keepUp doesn't ask for the missing model every
                                                         // second.
                                                         if (!model && leader && hero != leader) return create(leader, then);
                                                         setRolePro(model);
                                                         then(model);
                                                       }});
}

static Ref<SceneObject> putAutoMove(SceneObject& role) {
  const Ref<Label> words = create("autoMove", &role, false)->add<Label>();
  words->object().local.position.y = -.42f;
  words->text = say("Town/onTheWay");
  words->colour = Colour(0xF6DA94);
  words->order = 30;
  return &words->object();
}

void LocalRoleCreater::beginFirstVisit() {
  if (novicePos) navMove->place(lastPlace = novicePos->position());
  if (Town_Camera::instance) Town_Camera::instance->lookAt(lastPlace);
  Town_GameManager::instance->ShowSceneObject(&navMove->object(), false);
  Town_GameManager::instance->ShowCurHideObjs(false);
}

void LocalRoleCreater::setRolePro(const Ref<PersonModel>& model) {
  if (!model) return;
  if (navMove) destroy(Ref<SceneObject>(&navMove->object()));
  navMove = Town_MoveControl::of(model, moveSpeed);
  navMove->place(lastPlace);
  navMove->onStopped.add(this, &LocalRoleCreater::savePlace);
  model->object().tag = "Player";
  if (Town_Camera::instance) Town_Camera::instance->follow(&model->object());
  autoMove = putAutoMove(model->object());
  // The new model wears nothing yet. With the old looks kept, wear would find no difference and
  // leave it without name, title and mount.
  looks.clear();
  keepUp();
  if (isActiveSceneTwo && ControllerScene::curSceneType == "scene_2") beginFirstVisit();
  // Continues an errand from the last map, or one that was given before the model was loaded.
  if (errand.nid) gotoNpcT();
}

// Updates name, title, mount and dress. Many pages change them, so it is simplest to compare.
void LocalRoleCreater::wear() {
  const Ref<User> player = loadedPlayer();
  const Ref<User_pet> leader = port<UserPort>()->Role();
  const Ref<Base_ride> mount = leader && leader->UserRide() ? leader->UserRide()->BaseRide() : nullptr;
  if (leader) leader->UserDresses();  // brings the player's dress up to date
  const std::string ride = mount ? mount->urlSwf : "", title = text(wornTitle());
  if (leader) player->pet = text(PersonModel::getRoleId(leader->BasePet()->urlSwf));
  const std::string now = join({player->name, title, ride, player->dress, player->pet}, "|");
  if (std::exchange(looks, now) == now) return;
  PersonModel& model = *navMove->model;
  model.SetPersonTopProperty(player->name, -1);
  if (model.nameTxt) {
    model.nameTxt->colour = Colour(0x77FFD7);
    model.nameTxt->order = 31;
  }
  model.SetPersonTtile(title);
  model.ChangeRideModel(ride);
  if (model.userPet) model.SetBodyDress();
  // Before the room is entered there is nobody to tell; keepUp enters it after this.
  if (WalkServerAPI::entered) reports.tell(*navMove);
}

void LocalRoleCreater::keepUp() {
  if (!navMove || !loadedPlayer() || leaving) return;
  if (const Ref<User_pet> hero = walker()) ChangeRole(hero);
  // wear comes before enter, because it brings the dress and pet in the player's record up to
  // date.
  wear();
  object().getOrAdd<LineupAtLeisure>()->follow(loadedPlayer()->adventureFormation);
  if (!WalkServerAPI::entered) reports.enter(*navMove);
}

void LocalRoleCreater::onLate() {
  if (!navMove || leaving) return;
  // onDestroy needs the place when the figure may be gone, so it is copied here.
  lastPlace = navMove->object().position();
  show(autoMove, errand.nid && navMove->isWalking());
  reports.keepTelling(*navMove);
}

void LocalRoleCreater::savePlace() {
  if (!leaving && ControllerScene::roomId != ControllerScene::gulfRoom) WalkReports::savePlace(*navMove);
}

// --- walking

Ref<NPCCtrl> LocalRoleCreater::GetNpc(int nid) const {
  for (const Ref<NPCCtrl>& npc : object().parent()->allBelow<NPCCtrl>())
    if (npc->npc_name == nid) return npc;
  return nullptr;
}

Ref<NPCCtrl> LocalRoleCreater::GetNpcTriggerEnter() const {
  for (const Ref<NPCCtrl>& npc : object().parent()->allBelow<NPCCtrl>())
    if (npc->isTriggerEnter && npc->talks()) return npc;
  return nullptr;
}

// Drops the errand without calling `arrived`. While the map is being left it does nothing,
// otherwise the page that covers the map would cancel the errand meant for the next one.
void LocalRoleCreater::stopUserRole() {
  if (leaving) return;
  errand = {};
  goal.reset();
  if (navMove) navMove->StopMove();
}

void LocalRoleCreater::walkTo(Vec3 point, Callback<> arrived) {
  stopUserRole();
  // The goal is set when the move is accepted, so an unreachable point leaves none.
  if (navMove && !leaving && navMove->AutoMoveToPos(point, .05f, std::move(arrived))) goal = point;
}

// Says whether the portal should ignore the figure. An errand's walk to an NPC beyond the portal
// has its goal outside it, so it passes; a walk to the exit itself has its goal inside, so the
// portal works. When the map is already being left, the answer is true, which prevents a second
// journey.
bool LocalRoleCreater::passesBy(const RoleBorn& portal) const {
  return leaving || (errand.nid && goal && navMove->currentAgent.IsTargetSet() && !portal.holds(*goal));
}

void LocalRoleCreater::leaveMap() {
  leaving = true;
  navMove->StopMove();
}

void LocalRoleCreater::gotoNpc(int nid, Callback<> arrived) {
  stopUserRole();
  // The errand is kept even if the figure isn't loaded yet or the map is being left; the next
  // setRolePro starts the walk.
  errand = {nid, std::move(arrived)};
  if (navMove && !leaving) gotoNpcT();
}

// Walks to the NPC, or to the exit towards its map. Exits are NPCs, too: 20000 leads from the second town to the first, 20001 to the third.
void LocalRoleCreater::gotoNpcT() {
  const Ref<Base_npc> row = npcRow(errand.nid);
  if (!row) return stopUserRole();
  const int here = ControllerMap::curSence;
  Ref<NPCCtrl> next = GetNpc(errand.nid);
  if (!next && ControllerScene::roomId == ControllerScene::gulfRoom) {
    // leaveMap has to come before travel, since the errand survives the change of map through
    // `leaving`.
    leaveMap();
    return ControllerScene::travel("scene_" + text(row->scene));
  }
  // The comparison adds 0 or 1. From town 1 to an NPC in town 3 it is 1 * 10000 + 1 = 10001, so
  // the figure heads for that exit, and the next map works out the following step anew.
  if (!next && row->scene != here) next = GetNpc(here * 10000 + (row->scene > here));
  if (!next) return logError("NPC " + text(errand.nid) + " doesn't exist in this map: check the data");
  goal = next->GetTalkTargetPos(lastPlace);
  if (!goal) return;
  // At an exit nothing is called on arrival: the errand stays open for the next map.
  navMove->AutoMoveToPos(*goal, .05f, next->npc_name == errand.nid ? Callback<>(this, &LocalRoleCreater::arrive) : Callback<>());
  after(1, [this] {  // behind a page nobody sees the walk, so skip it
    // The last condition keeps this to NPCs on this map; a walk to an exit isn't cut short. A
    // finished or cancelled errand ends it too.
    if (!errand.nid || !goal || object().active() || !GetNpc(errand.nid)) return;
    navMove->StopMove();
    navMove->place(lastPlace = *goal);
    arrive();
  });
}

void LocalRoleCreater::arrive() {
  if (const Ref<NPCCtrl> npc = GetNpc(errand.nid)) npc->greet(*navMove);
  // The errand is emptied before its callback runs, so the callback can give a new one without
  // losing it.
  std::exchange(errand, {}).arrived();
}

// Both are static and would otherwise send the next player on the last one's way.
static const AtReentry forgetsWays{[] { LocalRoleCreater::errand = {}, LocalRoleCreater::TargetBornPosName.clear(); }};
static const Answer isSeenRising{townRole, [] { return ownRole() ? Ref<SceneObject>(&ownRole()->object()) : nullptr; }};
static const Answer answersTopBar[]{
    {forgetTownPlace, [] { LocalRoleCreater::SavePos(true); }},
    {stopWalking,
     [] {
       if (LocalRoleCreater::singleton) LocalRoleCreater::singleton->stopUserRole();
     }},
};

}  // namespace town
