// Runs Lua for conditions and small actions in content. Scripts can't reach files or processes or load code, and their time and memory are
// limited.
#pragma once
#include "engine/core/json.h"

class Script {
 public:
  using Path = std::vector<std::string>;  // keys of nested tables, from the globals on; missing tables are created
  explicit Script(std::string name);
  ~Script();
  Script(const Script&) = delete;

  Json run(const std::string& code);  // returns the script's result; throws if it fails
  void set(const Path& path, const Json& value);
  Json get(const Path& path);

 private:
  struct Deep;
  Deep* deep;
};
