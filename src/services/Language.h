// Every text that the player reads, by its id.
#pragma once
#include <string>

#include "engine/core/text.h"

using TextArguments = std::span<const std::string>;

struct Language {
  // Without arguments "{0}" stays as written. With them, a place that has none costs the whole text.
  static std::string DebugGet(std::string_view key, const TextArguments* arguments);
  static std::string DebugGet(int key) { return DebugGet(text(key), nullptr); }
  static std::string DebugGet(int key, TextArguments arguments) { return DebugGet(text(key), &arguments); }
  static std::string DebugGet(std::string_view info);  // a text that is no id is itself
  static std::string GetOriginal(std::string_view key) { return DebugGet(key, nullptr); }
  static std::string GetOriginal(int key) { return DebugGet(key); }
  // The arguments take the places of the marks.
  static std::string Get(std::string_view key, const TextArguments* replaceStrings, char mark = '#');
  static std::string Get(int key) { return Get(text(key), nullptr); }
  static std::string Get(int key, TextArguments replaceStrings) { return Get(text(key), &replaceStrings); }
  static std::string GetCover(int key, TextArguments values = {});  // of the launch, before any text table is there
};

// say(439, vip, level); without arguments also by name: term("Town/chat")
inline std::string say(int id) { return Language::DebugGet(id); }
template <class... A> std::string say(int id, const A&... arguments) {
  const std::string all[] = {format("{0}", arguments)...};
  return Language::DebugGet(id, all);
}
