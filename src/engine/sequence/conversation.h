// Actors, and what they say. A conversation is a list of lines; a line whose condition fails is skipped.
#pragma once
#include "engine/core/describe.h"

struct DialogueActor {
  std::string name;     // lines refer to the actor by this name
  std::string shownAs;  // a text's id, or a text
  std::string portrait;
  bool isPlayer = false;  // shown on the left
};

struct DialogueEntry {
  std::string title;              // names the line, so that a conversation can start there
  std::string actor;              // "Player": the player's leading hero. "": a narrator
  std::string text;               // a text's id, or a text
  std::string condition, script;  // Lua
  std::string sequence;           // played with the line
  std::string audioFiles;         // "[first;second]": only the first is played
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
  Ref<DialogueDatabase> ownCopy(const std::string& name) const;  // a copy without "Player"; its first actor gets this name
};

enum class BarkOrder : int { Random, Sequential, FirstValid };

// Chooses which of several remarks a character makes next.
struct BarkHistory {
  BarkOrder order = BarkOrder::Random;
  int index = 0;
  int GetNextIndex(int count);
  void Reset() { index = 0; }
};
