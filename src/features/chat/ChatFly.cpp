/*
 * Lets chat messages cross the view as single lines of random size and height. Labels circulate
 * between two lists: sendChatFly takes a free one, or creates one if none is left, and onLate
 * moves those in flight and returns each that has left the view. There are thus never more labels
 * than were once in flight together.
 */
#include "features/chat/ChatFly.h"

#include "engine/interface/blocks.h"
#include "features/chat/wording.h"
#include "framework/Util.h"

namespace chat {

DESCRIBE("zelq.ui.chat.ChatFly", ChatFly, Box, sendChatFly);

Ref<ChatFly> ChatFly::over(const Component& view) {
  const Ref<ChatFly> layer = hang(put<ChatFly>(view, "chatFly"), hangFull());
  layer->blocksTouches = false;
  return layer;
}

static std::string flyingText(const std::string& msg) { return cut16(replaced(validUtf8(withoutCodes(msg)), "\n", ""), 0, 100); }

static float flyingSize() {
  // The weights add up to 100, which keeps the loop inside the arrays. A draw of 37 loses 5, 10
  // and 20, and the remaining 2 is below 30, so the size is 30.
  constexpr int sizeArr[] = {24, 26, 28, 30, 32, 34, 36}, sizeRand[] = {5, 10, 20, 30, 20, 10, 5};
  size_t drawn = 0;
  for (int left = randomBelow(100); left >= sizeRand[drawn]; ++drawn) left -= sizeRand[drawn];
  return float(sizeArr[drawn]);
}

void ChatFly::sendChatFly(const std::string& msg) {
  const std::string words = flyingText(msg);
  if (words.empty()) return;
  if (unShowCells.empty()) unShowCells.push_back(put<Text>(*this, "cell"));
  const Ref<Text> cell = ShowCells.emplace_back(unShowCells.front());
  unShowCells.erase(unShowCells.begin());
  setName(cell, words);
  const float size = flyingSize();
  cell->look = theme::outlined(theme::strong(size, size + 8), 3);
  // The lower bound of 1 keeps the random range valid when the view is hardly taller than a line.
  const int row = randomBelow(std::max(1, int(at.h - theme::wall - cell->look.line)));
  hang(cell, hangAt(0, 0, at.w - float(randomBelow(50)), float(row)), cell->want(1e6).x + 2, cell->look.line);
  show(cell, true);
}

// Moves the lines on. Longer ones fly faster.
void ChatFly::onLate() {
  std::erase_if(ShowCells, [this](const Ref<Text>& cell) {
    // Counts bytes, not characters: four Chinese characters take 12 bytes in UTF-8 and already
    // move at 5.
    const size_t bytes = cell->text.size();
    cell->wish.hang.left -= bytes <= 10 ? 3.f : bytes <= 20 ? 5.f : 7.f;
    if (cell->wish.hang.left > -cell->wish.w) return false;
    show(cell, false);
    unShowCells.push_back(cell);
    return true;
  });
}

}  // namespace chat
