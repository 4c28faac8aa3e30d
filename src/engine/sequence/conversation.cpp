/*
 * Looks up actors, conversations and lines by name, makes a renamed copy of a database, and picks
 * the next remark. Lookups are linear and return the first match. The pointers they return lead
 * into the vectors, so they hold only until these change. BarkHistory carries its place from call
 * to call in `index`.
 */
#include "engine/sequence/conversation.h"

#include <algorithm>
#include <random>

DESCRIBE("DialogueActor", DialogueActor, void, name, shownAs, portrait, isPlayer);
DESCRIBE("DialogueEntry", DialogueEntry, void, title, actor, text, condition, script, sequence, audioFiles);
DESCRIBE("Conversation", Conversation, void, title, pausesGame, lines);
DESCRIBE("DialogueDatabase", DialogueDatabase, void, actors, conversations);
DESCRIBE_ENUM("BarkOrder", BarkOrder, Random, Sequential, FirstValid);

int Conversation::idOf(std::string_view wanted) const {
  const auto found = std::ranges::find(lines, wanted, &DialogueEntry::title);
  return found == lines.end() ? 0 : int(found - lines.begin()) + 1;
}

const DialogueActor* DialogueDatabase::actor(std::string_view name) const {
  const auto found = std::ranges::find(actors, name, &DialogueActor::name);
  return found == actors.end() ? nullptr : &*found;
}

const Conversation* DialogueDatabase::conversation(std::string_view title) const {
  const auto found = std::ranges::find(conversations, title, &Conversation::title);
  return found == conversations.end() ? nullptr : &*found;
}

Ref<DialogueDatabase> DialogueDatabase::ownCopy(const std::string& name) const {
  const Ref<DialogueDatabase> copy = make<DialogueDatabase>(*this);
  std::erase_if(copy->actors, [](const DialogueActor& one) { return one.name == "Player"; });
  if (name.empty() || copy->actors.empty()) return copy;
  // The lines still refer to the actor by the old name, so it is needed to find them.
  const std::string before = std::exchange(copy->actors.front().name, name);
  for (Conversation& talk : copy->conversations)
    for (DialogueEntry& line : talk.lines)
      if (line.actor == before) line.actor = name;
  return copy;
}

int BarkHistory::GetNextIndex(int count) {
  static std::minstd_rand dice;  // no rule of the game depends on it
  if (count <= 0 || order == BarkOrder::FirstValid) return 0;
  if (order == BarkOrder::Random) return index = int(dice() % unsigned(count));
  // With a count of 3 this gives 0, 1, 2, 0. The remainder also fits an index left over from a
  // larger count: 5 becomes 2.
  const int next = std::max(index, 0) % count;
  index = (next + 1) % count;
  return next;
}
