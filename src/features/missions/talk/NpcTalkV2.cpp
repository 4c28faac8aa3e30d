/*
 * Runs a talk from the entrance of the window to its end. OnBeforeEnter fetches the data for
 * setData, which resets the talk and either shows the end cell for a greeting or says a mission's
 * first line. Further clicks reach onClickNextTalk, which gives the bubble one line at a time and
 * shows the portrait of whoever speaks. After the last line, endOfLines asks for a name or hands
 * the mission to the end cell. missionVo, currTalkCout and isShowTalk record how far the talk has
 * got, and onDestroy undoes the changes to town and music.
 */
#include "features/missions/talk/NpcTalkV2.h"

#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/motion/tween.h"
#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "features/missions/talk/NpcTalkEndCell.h"
#include "features/missions/talk/bubbles.h"
#include "framework/GameSetting.h"
#include "net/refusal.h"
#include "shell/MainBarShowHide.h"
#include "shell/MainController.h"
#include "stage/persons/NpcTalkPersonModel.h"
#include "stage/sound/SoundManager.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"
#include "ui/views/UIViewManager.h"

namespace missions {

DESCRIBE("zelq.ui.teach.NpcTalkModel", NpcTalkModel, void, modelContainer, direction, personSize);
DESCRIBE("zelq.ui.teach.NpcTalkV2", NpcTalkV2, void, heroModelMe, heroModelNpc, talkObj, normalTalkObj, btnClose, txtSpeaker, liked,
         talkPopo, talkEndCell, onClickNextTalk, onClickClose, OnBeforeEnter, OnAfterEnter);

// --- portraits

void NpcTalkModel::UpdateUI(const std::string& loadId, const Ref<SceneObject>& layer, Callback<const Ref<NpcTalkPersonModel>&> onComplete) {
  if (person && url == loadId) return onComplete(person);
  // Set before loading starts, as `arrived` compares with it. If A is requested and then B, a late
  // A is destroyed and its onComplete isn't called. An empty result keeps the old portrait, but is
  // still reported.
  url = loadId;
  const auto arrived = [this, loadId, onComplete](const Ref<NpcTalkPersonModel>& made) {
    if (made && loadId != url) return destroy(&made->object());  // another portrait was requested meanwhile
    if (made) place(made);
    onComplete(made);
  };
  NpcTalkPersonModel::CreateNpc(loadId, layer ? layer : modelContainer, {this, arrived});
}

// The old portrait goes only when its successor is there, so the place isn't empty during loading.
// A personSize of 35 gives a scale of 35 / 70 = 0.5.
void NpcTalkModel::place(const Ref<NpcTalkPersonModel>& made) {
  constexpr float fullSize = 70;  // a person of this size fills the place
  if (person) destroy(&person->object());
  person = made;
  person->sprite->flip = direction < 0;
  person->object().local.scale = {personSize / fullSize, personSize / fullSize, 1};
  onLoadModelComplete(this);
}

// Nothing is remembered: a portrait that arrives later has its own tint.
void NpcTalkModel::SetGray(bool gray) {
  if (person) person->sprite->tint = Colour(gray ? 0x808080 : 0xFFFFFF);
}

// --- opening and closing

void NpcTalkV2::onCreate() {
  const Ref<Button> everywhere = hang(put<Button>(*this, "ground"), hangFull());
  everywhere->bare = true;
  everywhere->onClick.add(this, &NpcTalkV2::onClickNextTalk);
  // First among its siblings, so it lies behind them and takes only the clicks they leave.
  everywhere->object().setIndex(0);
  const Ref<Ground> shade = hang(put<Ground>(*everywhere, "shade"), hangFull(-80, -60, -80, -60));
  shade->tint = Func::UInt32ToColor(0x070B0E70);
  shade->tint2 = Func::UInt32ToColor(0x070B0EF0);
  bgImg = everywhere;
}

void NpcTalkV2::OnBeforeEnter() {
  instance = this;
  stopWalking();
  TipPort::ViewUnblock();
  TipPort::ViewBlock();
  teachNext("5");
  setData(UIViewPipeline::Get("NpcTalkV2", true));
  const auto appear = [this](float part) {
    const float scale = 1.1f - .1f * part;
    heroModelNpc->object().local.scale = {scale, scale, 1};
    talkObj->box->alpha = .5f + .5f * part;
  };
  tween(.3, {this, appear}, {.ease = EaseType::easeInSine});
}

void NpcTalkV2::OnAfterEnter() { TipPort::ViewUnblock(); }

void NpcTalkV2::onClickClose() {
  if (isTeach()) return;
  MainController::CloseUIToView("NpcTalkV2", true);
}

void NpcTalkV2::remove() {
  UIViewPipeline::Remove("NpcTalkV2");
  MainBarShowHide::SetStatus("NpcTalkV2", false, false);
  if (const Ref<UIViewManager> views = UIViewManager::safeInstance()) views->RemoveViews(object());
  destroy(&object());
}

void NpcTalkV2::onDestroy() {
  wakeTown();
  // Relies on MusicVolume() still giving the full volume after playNpcSound has lowered the music.
  if (isMusicLow) GameSetting::SetMusicVolume(GameSetting::MusicVolume(), false);
  show(audioObj.dynamicObject, false);
}

void NpcTalkV2::setBGActiv(bool shown) {
  show(bgImg, shown);
  talkObj->box->alpha = shown ? 1 : 0;
  talkObj->box->blocksTouches = shown;
}

// --- the talk

void NpcTalkV2::setData(const Any& vo) {
  const Ref<Base_npc> greeter = vo.as<Base_npc>();
  const Ref<NpcMissionVO> mission = vo.as<NpcMissionVO>();
  if (!greeter && !mission) return;
  isShowTalk = firstPlaySound = true;
  missionVo = mission;
  currTalkCout = 0;
  show(normalTalkObj, bool(mission));
  show(talkEndCell, !mission);
  // Makes isCanNext() true; otherwise the call of onClickNextTalk below might not say the first
  // line.
  talkPopo->resetAll();
  meet(mission ? mission->speaker() : greeter);
  if (mission) return onClickNextTalk();
  talkEndCell->setData(greeter);
  showSide(true);
}

void NpcTalkV2::meet(const Ref<Base_npc>& row) {
  npc = row;
  hushTown(npc ? npc->nid : 0);
  if (npc) {
    heroModelNpc->UpdateUI(npc->urlSwf);
    liked->SetContent(npc->nid);
  }
  if (const Ref<User_pet> role = port<UserPort>()->Role()) heroModelMe->UpdateUI(role->BasePet()->urlSwf);
}

void NpcTalkV2::showSide(bool isNpc) {
  show(heroModelNpc, isNpc && npc);
  show(liked, isNpc && npc);
  show(heroModelMe, !isNpc);
  // The voice is heard once per talk. If the player speaks first, it waits for the NPC's first
  // line.
  if (isNpc && std::exchange(firstPlaySound, false)) after(.2, &NpcTalkV2::playNpcSound);
}

void NpcTalkV2::onClickNextTalk() {
  if (!missionVo || (!missionVo->userMission && !missionVo->userMissionDrama)) return MainController::CloseUIToView("NpcTalkV2", true);
  if (!isShowTalk) return;
  if (currTalkCout >= missionVo->lines().size()) return endOfLines();
  teachFinger(false);
  // A click during typing is ignored here and doesn't use up a line. With two lines, the counter
  // reaches 2 after the second, and the next click goes to endOfLines.
  if (talkPopo->isCanNext()) sayLine(missionVo->lines()[currTalkCout++]);
}

void NpcTalkV2::sayLine(const NpcMissionVO::Line& line) {
  const std::string name = !line.isNpc ? line.name : npc ? npc->name : missionVo->nameNpc;
  setName(txtSpeaker, name);
  txtSpeaker->align = line.isNpc ? 1 : 0;
  talkPopo->setText(name, line.text, !line.isNpc);
  showSide(line.isNpc);
}

void NpcTalkV2::endOfLines() {
  const bool isComplete = missionVo->isComplete();
  if (!isComplete && missionVo->isRename()) {
    setBGActiv(false);
    return askForName(&object(), {this, &NpcTalkV2::missionResetNameComp});
  }
  // An unfinished mission, or one with a renaming, waits until its last line is typed. Any other
  // completed mission may end while the line is still being typed.
  if (!talkPopo->isCanNext() && (!isComplete || missionVo->isRename())) return;
  // Later clicks now stop in onClickNextTalk, so the end cell can't accept or claim a second time.
  isShowTalk = false;
  talkEndCell->setData(missionVo);
  if (!talkEndCell->awaitsChoice()) return;
  show(normalTalkObj, false);
  show(talkEndCell, true);
  showSide(true);
}

// isTold: the player has chosen a name. Accepting the mission then fulfils it, and the closing lines and the reward follow.
void NpcTalkV2::missionResetNameComp(bool isTold) {
  if (!isTold) return MainController::CloseUIToView("NpcTalkV2", true);
  const auto accepted = [this] {
    missionVo->setMission();
    currTalkCout = 0;
    setBGActiv(true);
    talkPopo->resetAll();
    onClickNextTalk();
  };
  // Covers a request that doesn't lead to `accepted`: endOfLines has hidden the talk, and it would
  // stay invisible.
  const OrElse showTalk{this, [this] { setBGActiv(true); }};
  api(this, "Mission.ReceiveMission", {{"mid", missionVo->userMission->mid}}, accepted);
}

void NpcTalkV2::playNpcSound() {
  if (!npc || npc->sound.empty()) return;
  constexpr float underVoice = .2f;
  // The flag keeps the music from being lowered again and tells onDestroy to restore it. A volume
  // of 0.5 becomes 0.1.
  if (!std::exchange(isMusicLow, true)) GameSetting::SetMusicVolume(GameSetting::MusicVolume() * underVoice, false);
  audioObj = SoundManager::PlayKeySound2D(npc->sound, {.busName = "UI"});
}

}  // namespace missions
