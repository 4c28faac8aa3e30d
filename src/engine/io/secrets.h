// Passwords and session keys. On disk they are encrypted, with a key that this device has created. The key is kept in another folder, so
// nobody can read the secrets in a copy of the player's folder. Never log a secret.
#pragma once
#include <string>
#include <vector>

#include "engine/core/json.h"

class Secrets {
 public:
  explicit Secrets(const std::string& place);
  std::string get(std::string_view key) const { return as<std::string>(all[key]); }  // empty: there is none
  void set(std::string_view key, std::string_view secret);  // saves it immediately; an empty secret deletes the entry
  std::vector<std::string> keys() const;

 private:
  void save() const;                  // throws a FileError
  std::string path, lock, keyBeside;  // keyBeside: the key's file, if it can't be in another folder
  Json all;
};

Secrets& secrets();  // of the running game
