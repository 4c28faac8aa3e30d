/*
 * Shows the other players and keeps them up to date. RecvMove decodes a record, and then creates
 * an entry, asks for another model or updates the figure shown. Models arrive later through a
 * callback: ChangeBody numbers the requests, and arrived accepts only the latest for its player,
 * then applies the newest record. From then on RemoteRoleCtrl moves the figure a little each
 * frame, while bots walk a path.
 */
#include "features/town/walk/remotes.h"

#include "data/mounts/User_ride.h"
#include "engine/core/space.h"
#include "engine/scene/loop.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/Town_Controller.h"
#include "features/town/walk/WalkServerAPI.h"
#include "stage/dress/SkeletonChangeDress.h"
#include "stage/persons/PersonModel.h"

DESCRIBE("Ruvek2.Walk.Net.RemoteRoleCreater", town::RemoteRoleCreater, void, whereIs);

namespace town {

// --- one player

void RemoteRoleCtrl::InitMoveData(const Ref<PersonModel>& model, const WalkData& record) {
  control = Town_MoveControl::of(model, lastMoveSpeed);
  // Puts the figure there at once, so that it doesn't run in from where the model was created.
  // RecvMoveData needs control, so it comes last.
  control->place(record.position);
  RecvMoveData(record);
}

void RemoteRoleCtrl::dress(const std::string& models) {
  DressMap parts;
  // Parts are numbered from 1 in the order of the list: "a,b" gives part 1 "a" and part 2 "b".
  int part = 0;
  for (const std::string& worn : splitAll(models, ",")) parts[++part] = worn;
  if (const Ref<SkeletonChangeDress> body = control->model->skeletonChangeDress) body->changeDress(parts);
}

// Applies a new record. If it has "0" for the mount or the dress, that stays as it was.
void RemoteRoleCtrl::RecvMoveData(const WalkData& record) {
  // The old record is kept for comparison, so that mount, dress and title are only set again when
  // they differ.
  const WalkData before = std::exchange(data, record);
  PersonModel& model = *control->model;
  if (data.ride == "0") data.ride = before.ride;
  if (data.dress == "0") data.dress = before.dress;
  if (data.name.empty()) data.name = before.name;
  if (data.ride != before.ride) {
    const Ref<Base_ride> mount = Base_ride::table.find(as<int>(Json(data.ride)));
    model.ChangeRideModel(mount ? mount->urlSwf : "");
  }
  if (data.dress != before.dress) dress(data.dress);
  if (data.title != before.title) model.SetPersonTtile(data.title);
  model.SetPersonTopProperty(data.name, as<int>(Json(data.uid)));
  // A speed of 0 means that the player has stopped. The last speed is kept, because the figure may
  // still have some way to go.
  if (data.moveSpeed > 0) control->moveSpeed = lastMoveSpeed = data.moveSpeed;
  // A bot's first record needs no walk, as InitMoveData has just placed it there. A repeated
  // destination doesn't restart the path.
  if (data.isBot && !before.uid.empty() && data.position != before.position) control->AutoMoveToPos(data.position);
}

void RemoteRoleCtrl::ACT(const WalkData& record) {
  static const std::map<std::string, const char*> states{
      {"C0", "Idle"}, {"C1", "Run"}, {"C2", "Attack1"}, {"C3", "Attack2"}, {"C4", "KnockDown2"}};
  const auto state = states.find(record.cmd);
  if (state == states.end()) return;
  control->StopMove();
  // The figure's present place becomes the goal. Otherwise onUpdate would go on towards the old
  // one, and the steps would replace the action with running.
  data.position = object().position();
  control->model->SetAction(state->second, true);
}

// The other player may have walked on while the figure was hidden.
void RemoteRoleCtrl::onEnable() {
  // A bot's position is its destination, so jumping there would skip the walk.
  if (control && !data.isBot) object().setPosition(data.position);
}

void RemoteRoleCtrl::onUpdate() {
  if (!control || data.isBot) return;
  const Vec3 here = object().position(), ahead = data.position - here;
  // With a last speed of 5, a figure 6 behind moves at 12; from 2.5 on it is back to 5. The step
  // is capped at the distance left, so it doesn't overshoot.
  const float left = ahead.length(), pace = std::max(lastMoveSpeed, left * 2);  // a figure that is far behind catches up
  if (left > .01f) control->stepTo(here + ahead.unit() * std::min(left, pace * loop.delta));
}

// --- all players

void RemoteRoleCreater::onCreate() {
  instance = this;
  // The flag is static and would otherwise carry over from the previous scene.
  unwanted = false;
  object().tag = "RemoteParent";
  WalkServerAPI::InitEventListener(this);
}

Question<void(const std::vector<WalkData>&)> playersPicked;

void RemoteRoleCreater::pickAt(Vec2 screen) const {
  constexpr size_t most = 10;
  std::vector<WalkData> picked;
  // Figures that overlap at this point are all collected, up to ten, in the order of their uids.
  for (const auto& [uid, remote] : objects)
    if (remote.shown && remote.shown->running() && picked.size() < most && covered(remote.shown->object(), {.7f, 1.1f}).has(screen))
      picked.push_back(remote.shown->data);
  if (!picked.empty()) playersPicked(picked);
}

void RemoteRoleCreater::RecvMove(const std::string& text) {
  const WalkData record = WalkData::Decode(text);
  if (record.uid.empty()) return;
  const Ref<RemoteRoleCtrl> shown = find(record.uid);
  // An action for a player without a figure is dropped, not kept for later.
  if (!record.cmd.empty()) return shown ? shown->ACT(record) : void();
  if (record.town != ControllerScene::roomId) return;
  if (!Has(record.uid)) return CreateI(record);
  Remote& remote = objects[record.uid];
  const bool isAnother = !record.pet.empty() && record.pet != remote.latest.pet;  // the other player has changed leaders
  // Stored before ChangeBody, so that a model that takes a while to load starts from the newest
  // record.
  remote.latest = record;
  if (isAnother) ChangeBody(record.uid, record.pet);
  else if (shown) shown->RecvMoveData(record);
}

void RemoteRoleCreater::CreateI(const WalkData& record) {
  // Without a pet there is no model to ask for; a later record that has one creates the entry.
  if (record.pet.empty()) return;
  objects[record.uid].latest = record;
  ChangeBody(record.uid, record.pet);
}

void RemoteRoleCreater::ChangeBody(const std::string& uid, const std::string& model) {
  if (!Has(uid)) return;
  // The counter is shared by all players, so even an entry that was deleted and created anew can't
  // match an old request. If 5 is asked for while 4 still loads, 4 is destroyed on arrival.
  const int order = objects[uid].order = ++orders;
  PersonModel::CreatePersonModelWalk(model, "", false, &object(),
                                     {this, [this, uid, order](const Ref<PersonModel>& made) { arrived(uid, order, made); }});
}

void RemoteRoleCreater::arrived(const std::string& uid, int order, const Ref<PersonModel>& model) {
  const auto found = objects.find(uid);
  if (found == objects.end() || found->second.order != order) return model ? destroy(Ref<SceneObject>(&model->object())) : void();
  Remote& remote = found->second;
  if (!model) {
    if (!remote.shown) objects.erase(found);  // the next record tries again
    return;
  }
  // The old figure stays visible until its successor is here, and remains if loading fails.
  if (remote.shown) destroy(Ref<SceneObject>(&remote.shown->object()));
  remote.shown = model->object().add<RemoteRoleCtrl>();
  remote.shown->InitMoveData(model, remote.latest);
}

void RemoteRoleCreater::Delete(const std::string& uid) {
  if (const Ref<RemoteRoleCtrl> shown = find(uid)) destroy(Ref<SceneObject>(&shown->object()));
  // Also ends a request that is still loading, since arrived then finds no entry and destroys the
  // model.
  objects.erase(uid);
}

// Delete gets a copy of the uid, because erasing the entry destroys the key.
void RemoteRoleCreater::DeleteAll() {
  while (!objects.empty()) Delete(std::string(objects.begin()->first));
}

std::string RemoteRoleCreater::whereIs(const std::string& name) const {
  for (const auto& [uid, remote] : objects) {
    if (!remote.shown || remote.shown->data.name != name) continue;
    const Vec3 at = remote.shown->object().position();
    return decimals(at.x, 0) + " " + decimals(at.z, 0);
  }
  return "nowhere";
}

}  // namespace town
