// Who can speak, and what they say. A conversation is a list of lines; one whose condition fails is passed over.
#pragma once
#include "engine/core/describe.h"

struct DialogueActor {
  std::string name;     // as lines call him
  std::string shownAs;  // a text's id, or a text
  std::string portrait;
  bool isPlayer = false;  // he stands on the left
};

struct DialogueEntry {
  std::string title;              // for those who begin here
  std::string actor;              // "Player" is whoever leads; none: a narrator
  std::string text;               // a text's id, or a text
  std::string condition, script;  // Lua
  std::string sequence;           // played with it
  std::string audioFiles;         // "[first;second]": the first is heard
};

struct Conversation {
  std::string title;
  bool pausesGame = false;
  std::vector<DialogueEntry> lines;        // their ids count from 1
  int idOf(std::string_view title) const;  // 0: there is none
};

struct DialogueDatabase : Object {
  std::vector<DialogueActor> actors;
  std::vector<Conversation> conversations;
  const DialogueActor* actor(std::string_view name) const;
  const Conversation* conversation(std::string_view title) const;
  Ref<DialogueDatabase> ownCopy(const std::string& name) const;  // without "Player"; the first other actor bears that name
};

enum class BarkOrder : int { Random, Sequential, FirstValid };

// Which of several lines a barker says next.
struct BarkHistory {
  BarkOrder order = BarkOrder::Random;
  int index = 0;
  int GetNextIndex(int count);
  void Reset() { index = 0; }
};
