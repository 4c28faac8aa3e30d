#include "battle/hud/bars/BarkOnIdle.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/widgets.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "engine/world/camera.h"
#include "engine/world/label.h"
#include "framework/Util.h"
#include "stage/plot/DialogueManager.h"

DESCRIBE("BarkOnIdle", BarkOnIdle, BarkUI);

static std::vector<Ref<BarkOnIdle>> voices;

std::vector<Rect> BarkOnIdle::wordsSeenBy(const Camera& camera) {
  std::erase(voices, nullptr);
  std::vector<Rect> places;
  for (const Ref<BarkOnIdle>& voice : voices)
    if (const Rect place = voice->object().get<Label>()->room(camera); place.w > 0) places.push_back(place);
  return places;
}

void BarkOnIdle::GiveTo(const Ref<Character>& fighter) {
  if (!fighter->characterInfo || !fighter->boodTr() || fighter->object().getBelow<BarkOnIdle>()) return;
  const std::string conversation = "bark_idle_" + fighter->characterInfo->dataId;
  if (!DialogueManager::I()->GetConversation(conversation)) return;
  const Ref<SceneObject> place = create("bark", fighter->boodTr());
  const Ref<Label> words = place->add<Label>();
  words->size = 24;
  words->colour = theme::brassLight;
  const Ref<BarkOnIdle> voice = place->add<BarkOnIdle>();
  voice->speaker = fighter;
  voice->conversation = conversation;
  voices.push_back(voice);
}

void BarkOnIdle::onUpdate() {
  if (!speaker || speaker->IsDied || GameInfo::isFightEnd()) return destroy(objectOf(this));
  if (DialogueManager::I()->isConversationActive()) return object().get<Label>()->text.clear();  // the dialogue box would cover the words
  silence -= loop.delta;
  if (silence <= 0 && object().get<Label>()->text.empty()) bark();  // even at high speed, the last line stays until it has been read
}

// Places the words above the boss's bar and name, beside any skill button, and completely on the screen.
void BarkOnIdle::onLate() {
  constexpr float halfLine = 140, line = 30;
  const Ref<Camera> camera = battleCamera();
  if (!camera || camera->area().w < 2 * halfLine) return;
  const Vec3 head = object().parent()->position();
  Vec2 seen = camera->toScreen(head) - Vec2{0, 48};
  const float margin = std::exchange(isBeside, false) ? 20 : 0;  // the head bobs: without a margin the words would jump to and fro
  if (const Ref<InGameUIManager> hud = InGameUIManager::present())
    for (const Rect& button : hud->skillButtonsSeen())
      if (button.y - margin < seen.y && seen.y - line < button.bottom() + margin && button.x - halfLine < seen.x &&
          seen.x < button.right() + halfLine) {
        seen.x = button.right() + halfLine;
        isBeside = true;
      }
  seen.x = std::clamp(seen.x, camera->area().x + halfLine, camera->area().right() - halfLine);
  object().setPosition(camera->toWorld(seen, camera->toCamera(head).z));
}

// The boss's body returns to its pool without this object.
void BarkOnIdle::onDisable() { destroy(objectOf(this)); }

void BarkOnIdle::bark() {
  silence = float(randomFrom(7, 12));
  DialogueManager::I()->Bark(conversation, objectOf(speaker), nullptr, history);
}
