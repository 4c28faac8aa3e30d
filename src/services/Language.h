// All texts that the player reads, by name or number.
#pragma once
#include <string>

#include "engine/core/text.h"

using TextArguments = std::span<const std::string>;

// The key of a text. Code uses names: "Guild/full".
// Tables and replies use numbers, as does code that calculates them: say(TextId(80200 + type)).
struct TextId {
  constexpr TextId() = default;  // none
  constexpr explicit TextId(int number) : number(number) {}
  constexpr TextId(const char* name) : name(name) {}
  constexpr explicit operator bool() const { return name || number; }
  std::string key() const { return name ? name : text(number); }

  const char* name = nullptr;
  int number = 0;
};

struct Language {  // code uses say(), below; these are for keys in data, and for texts with other marks than {0}
  // Without arguments "{0}" stays as written. With too few arguments the result is "".
  static std::string DebugGet(std::string_view key, const TextArguments* arguments);
  static std::string DebugGet(int key) { return DebugGet(text(key), nullptr); }
  static std::string DebugGet(int key, TextArguments arguments) { return DebugGet(text(key), &arguments); }
  static std::string DebugGet(std::string_view info);  // returns `info` itself if it isn't a key
  static std::string GetOriginal(std::string_view key) { return DebugGet(key, nullptr); }
  static std::string GetOriginal(int key) { return DebugGet(key); }
  // Replaces the marks by the arguments.
  static std::string Get(std::string_view key, const TextArguments* replaceStrings, char mark = '#');
  static std::string Get(TextId key) { return Get(key.key(), nullptr); }
  static std::string Get(TextId key, TextArguments replaceStrings) { return Get(key.key(), &replaceStrings); }
  static std::string GetCover(int key, TextArguments values = {});  // the text Cover/KEY, available before any bundle is loaded
  static std::string said(TextId id, const TextArguments* arguments = nullptr);
};

// Returns a text with these values in place of {0}, {1} and so on: say("Open/atVipOrLevel", vip, level)
inline std::string say(TextId id) { return Language::said(id); }
template <class... A> std::string say(TextId id, const A&... arguments) {
  const std::string all[] = {format("{0}", arguments)...};
  const TextArguments given = all;
  return Language::said(id, &given);
}
