// Every text that the player reads, by its name or its number.
#pragma once
#include <string>

#include "engine/core/text.h"

using TextArguments = std::span<const std::string>;

// How code names a text: "Guild/full". Tables and replies know it by its number, as does code that reckons it: say(TextId(80200 + type)).
struct TextId {
  constexpr TextId() = default;  // none
  constexpr explicit TextId(int number) : number(number) {}
  constexpr TextId(const char* name) : name(name) {}
  constexpr explicit operator bool() const { return name || number; }
  std::string key() const { return name ? name : text(number); }

  const char* name = nullptr;
  int number = 0;
};

struct Language {  // code says say(), below; these are for keys that come from elsewhere, and for texts with other marks
  // Without arguments "{0}" stays as written. With them, a place that has none costs the whole text.
  static std::string DebugGet(std::string_view key, const TextArguments* arguments);
  static std::string DebugGet(int key) { return DebugGet(text(key), nullptr); }
  static std::string DebugGet(int key, TextArguments arguments) { return DebugGet(text(key), &arguments); }
  static std::string DebugGet(std::string_view info);  // a text that is no id is itself
  static std::string GetOriginal(std::string_view key) { return DebugGet(key, nullptr); }
  static std::string GetOriginal(int key) { return DebugGet(key); }
  // The arguments take the places of the marks.
  static std::string Get(std::string_view key, const TextArguments* replaceStrings, char mark = '#');
  static std::string Get(TextId key) { return Get(key.key(), nullptr); }
  static std::string Get(TextId key, TextArguments replaceStrings) { return Get(key.key(), &replaceStrings); }
  static std::string GetCover(int key, TextArguments values = {});  // of the launch, before any text table is there
  static std::string said(TextId id, const TextArguments* arguments = nullptr);
};

// say("Open/atVipOrLevel", vip, level)
inline std::string say(TextId id) { return Language::said(id); }
template <class... A> std::string say(TextId id, const A&... arguments) {
  const std::string all[] = {format("{0}", arguments)...};
  const TextArguments given = all;
  return Language::said(id, &given);
}
