/*
 * Builds the emoji button, the list of faces and a bubble for each side, then shows each bubble
 * for as long as its own timer runs. A tap on a face copies its picture to the player's bubble.
 * The opponent's bubble is filled by messages, each with a chance to show a random face from the
 * same list.
 */
#include "battle/modes/EmojiContrl.h"

#include "battle/hud/widgets.h"
#include "battle/modes/duels.h"
#include "battle/objects/messages.h"
#include "framework/Util.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.EmojiContrl", EmojiContrl, Box, btnEmoji, Emojilist, showEmoji, showEmojiEeney, Click);

static constexpr const char* emojiFaces[] = {"delighted", "imp-laugh", "thumb-up", "surprised", "tear-tracks", "angry-eyes"};
static constexpr float bubbleSeconds = 5;

static Ref<Image> putFace(const Box& in, const std::string& face) {
  const Ref<Image> image = hang(put<Image>(in, "face"), hangFull(10, 10, 10, 10));
  image->picture = "symbols/" + face;
  image->tint = theme::brassLight;
  return image;
}

// The face's parent is the bubble, so the ground disappears together with the face.
static void showBubble(const Ref<Image>& face, bool on) { show(face->object().parent(), on); }

void EmojiContrl::onCreate() {
  showEmoji = putBubble("OwnBubble", hangAt(0, 0, 414, 112));
  showEmojiEeney = putBubble("EnemyBubble", hangAt(1, 0, -414, 112));
  btnEmoji = hang(putBareButton(*this, "btnEmoji"), hangAt(1, 1, -464, -12), 72, 72);
  btnEmoji->ground = "seal";
  putSymbol(*btnEmoji, emojiFaces[0], 38);
  btnEmoji->onClick.add(this, &EmojiContrl::Click);
  putList();
  messages.add(ConstUtility::MESSAGEMOJI, this, &EmojiContrl::OnEmoji);
}

Ref<Image> EmojiContrl::putBubble(std::string name, const Hang& where) {
  const Ref<Ground> bubble = hang(putGround(*this, std::move(name), "tip"), where, 84, 84);
  show(bubble, false);
  return putFace(*bubble, emojiFaces[0]);
}

void EmojiContrl::putList() {
  const Ref<Flow> list = hang(putRow(*this, "Emojilist", 4), hangAt(1, 1, -190, -96));
  list->ground = "tip";
  list->pad(10, 6, 10, 6);
  for (const char* face : emojiFaces) {
    const Ref<Button> button = putBareButton(*list, face);
    button->wish.w = button->wish.h = 72;
    EmojiArr.push_back(putFace(*button, face));
    // The image is captured by value, because back() means another face after the next pass.
    button->onClick.add(this, [this, em = EmojiArr.back()] { EmojiClick(em); });
  }
  Emojilist = objectOf(list);
  show(Emojilist, false);
}

void EmojiContrl::Click() { show(Emojilist, !isOn(Emojilist)); }

// A face can be tapped only while the list is open, so Click closes it here. Another pick while
// the bubble is still up starts its five seconds again.
void EmojiContrl::EmojiClick(const Ref<Image>& em) {
  showEmoji->picture = em->picture;
  ownLeft = bubbleSeconds;
  Click();
  if (cast<InGameManager_Arena>(battleManager())) DuelManager::ShowEmoji(EmojiCause::picked);
}

void EmojiContrl::OnEmoji(const Message& message) {
  const Ref<EmojiMessage> told = message.data.as<EmojiMessage>();
  // tpye counts from 1, and tpyepro holds a chance in percent for each kind. With a chance of 30,
  // rolls of 0 to 29 show a face and 30 to 99 don't; 0 never shows one, and 100 always does.
  if (!told || told->tpyepro.at(size_t(told->tpye - 1)) <= float(randomBelow(100))) return;
  showEmojiEeney->picture = EmojiArr[size_t(randomBelow(int(EmojiArr.size())))]->picture;
  enemyLeft = bubbleSeconds;
}

void EmojiContrl::onUpdate() {
  showBubble(showEmoji, (ownLeft -= loop.delta) > 0);
  showBubble(showEmojiEeney, (enemyLeft -= loop.delta) > 0);
}
