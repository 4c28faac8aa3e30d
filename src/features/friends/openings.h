// Data for opening the friends page and some cards about players. To open the usual card, call tip()->ViewUserInfoCity(text(uid)).
#pragma once
#include "engine/core/describe.h"

// "Social" and "SocialFlowerRecord": the tab to begin with, as a number.
enum class SocialJumpType { NOT, ADDFRIEND, NOTICE, FLOWERRECOEDONE, FLOWERRECOEDTWO };

// "TipUserInfo": a name, a power and a row of heroes.
struct TipUserInfoVo : Object {
  std::string uid, name, urlPic;
  Any originData;
  int fight = -1;  // the power to show; -1: the one in the player's card
  Json data;       // the player's card, if the caller has it; otherwise it is requested
};

// "TipUserInfoCity": a player's name with buttons, after a tap on that player in the town.
struct TipUserInfoCityVo : Object {
  std::string uid, name, urlPic, vip = "0", lv = "1";
};

// "TipUserInfoEdge" and "TipUserInfoMaze": a card with the player's heroes.
struct TipUserInfoEdgeOpenVO : Object {
  explicit TipUserInfoEdgeOpenVO(Json jd = {}, Any guildVo = {}) : guildVo(std::move(guildVo)), jd(std::move(jd)) {}
  Any guildVo;  // a Guild_ManageVo, if opened from the guild's list of members
  Json jd;
  int index = 0;  // the maze's door
};
