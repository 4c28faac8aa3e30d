// The data about a player that others on the map receive, and its format.
#pragma once
#include "engine/core/json.h"
#include "engine/core/math.h"

struct User;

namespace town {

struct WalkData {
  std::string uid;  // empty for the player's own data, and for text that couldn't be read
  Vec3 position, rotation, velocity;
  float moveSpeed = 0;
  std::string ride, dress, pet, name, title, lv, vip;
  std::string cmd;  // "C0" to "C4": an action, without other data
  std::string urlPic;
  int town = 0;
  bool isBot = false;  // the server sends only its destinations

  // Returns room, place (x, y, z), mount, clothes, pet, rotation (x, y, z) and speed: "2|1.2|0|-3||d|p|0|180|0|5"
  std::string Encode(int room, const User& player) const;
  static WalkData Decode(std::string_view record);
  bool IsOutLimit(const WalkData& other) const;
};

struct EquieData {
  std::string head, body, weapon;
  static EquieData FromJsonData(const Json& json) { return {json["eh"].text(), json["eb"].text(), json["ew"].text()}; }
  Json ToJsonData(Json into) const;
};

}  // namespace town
