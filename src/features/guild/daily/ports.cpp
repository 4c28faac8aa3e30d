/*
 * Fills the ports for the dice game and for worship from the server's JSON, and raises each event
 * only after the data is in place, so that listeners can read the port directly.
 */
#include "features/guild/daily/ports.h"

#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.guessgame.Port_GuessGame", Port_GuessGame, void, Load);
PORT(Port_GuessGame, {150, "user_craps", "Load"}).released();
DESCRIBE("Manito_port", Manito_port, void, LoadManitoUser, LoadManitoList);
PORT(Manito_port, {142, "user_guild_manito", "LoadManitoUser"}, {143, "manitoList", "LoadManitoList"});

void Port_GuessGame::Load(const Json& json) {
  // Made once and then refilled, so later loads update the same object.
  if (!userGuess) userGuess = make<User_gameGuess>();
  fill(*userGuess, json);
  OnValueChange(userGuess);
}

void Manito_port::LoadManitoUser(const Json& json) {
  if (!userData) userData = make<User_guild_manito>();
  fill(*userData, json);
  onValueChanged(userData);
}

void Manito_port::LoadManitoList(const Json& json) {
  // The list is rebuilt in the JSON's order, so members missing from it drop out.
  listData.clear();
  for (const Json& each : json.items()) {
    const Ref<User_guild_manito> god = make<User_guild_manito>();
    fill(*god, each);
    listData.add(god);
  }
  onValueChangedList();
}
