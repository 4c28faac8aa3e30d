// Lua for conditions and small deeds in content: no files, processes or loading, and only so much time and memory.
#pragma once
#include "engine/core/json.h"

class Script {
 public:
  using Path = std::vector<std::string>;  // through tables, from the globals; those on the way are made
  explicit Script(std::string name);
  ~Script();
  Script(const Script&) = delete;

  Json run(const std::string& code);  // what it returns; throws when it fails
  void set(const Path& path, const Json& value);
  Json get(const Path& path);

 private:
  struct Deep;
  Deep* deep;
};
