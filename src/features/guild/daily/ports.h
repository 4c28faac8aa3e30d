// The server's data on the guild's dice and worship.
#pragma once
#include "data/guild/pastimes.h"
#include "framework/port.h"

class Port_GuessGame : public Port {
 public:
  Ref<User_gameGuess> userGuess;
  Event<Ref<User_gameGuess>> OnValueChange;
  void Load(const Json& json);
  bool IsHasTimes() const { return userGuess && userGuess->GetLeastCount() > 0; }
};

class Manito_port : public Port {
 public:
  Ref<User_guild_manito> userData;   // the player's own worships
  List<User_guild_manito> listData;  // the worshipped members, strongest first
  Event<Ref<User_guild_manito>> onValueChanged;
  Event<> onValueChangedList;
  void LoadManitoUser(const Json& json);
  void LoadManitoList(const Json& json);
};
