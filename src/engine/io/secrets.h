// Passwords and session keys: on disk only encrypted, with a key that this device made for itself. Never log what comes from here.
#pragma once
#include <string>

#include "engine/core/json.h"

class Secrets {
 public:
  explicit Secrets(std::string path);  // its key lies beside it, readable for the player alone
  std::string get(std::string_view key) const { return as<std::string>(all[key]); }  // nothing: none is kept
  void set(std::string_view key, std::string_view secret);                           // written at once; an empty one is forgotten

 private:
  std::string path, lock;
  Json all;
};

Secrets& secrets();  // those of the running game
