// What the screens of friends and the players' cards are opened with. The usual card needs none:  tip()->ViewUserInfoCity(text(uid)).
#pragma once
#include "engine/core/describe.h"

// "Social" and "SocialFlowerRecord": where they begin, as a number.
enum class SocialJumpType { NOT, ADDFRIEND, NOTICE, FLOWERRECOEDONE, FLOWERRECOEDTWO };

// "TipUserInfo": a name, a power and a row of heroes.
struct TipUserInfoVo : Object {
  std::string uid, name, urlPic;
  Any originData;
  int fight = -1;  // -1: as the card tells
  Json data;       // his card, where the caller has it; else it is asked for
};

// "TipUserInfoCity": a line over the town.
struct TipUserInfoCityVo : Object {
  std::string uid, name, urlPic, vip = "0", lv = "1";
};

// "TipUserInfoEdge" and "TipUserInfoMaze": a card with his heroes.
struct TipUserInfoEdgeOpenVO : Object {
  explicit TipUserInfoEdgeOpenVO(Json jd = {}, Any guildVo = {}) : guildVo(std::move(guildVo)), jd(std::move(jd)) {}
  Any guildVo;  // a Guild_ManageVo, where he was tapped among the members
  Json jd;
  int index = 0;  // the maze's door
};
