// Passwords and session keys: on disk only encrypted, with a key that this device made for itself. It lies apart from them, so that nobody
// can read a copy of the player's folder. Never log what comes from here.
#pragma once
#include <string>
#include <vector>

#include "engine/core/json.h"

class Secrets {
 public:
  explicit Secrets(const std::string& place);
  std::string get(std::string_view key) const { return as<std::string>(all[key]); }  // nothing: none is kept
  void set(std::string_view key, std::string_view secret);                           // written at once; an empty one is forgotten
  std::vector<std::string> keys() const;

 private:
  void save() const;                  // throws a FileError
  std::string path, lock, keyBeside;  // keyBeside: the key's file, where it can't lie apart
  Json all;
};

Secrets& secrets();  // those of the running game
