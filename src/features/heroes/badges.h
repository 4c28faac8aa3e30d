// The red dots of heroes and of the line-up.
//   root/hero/type_1/p_1003    a hero's card: /summon the player can pay for a level, /books or has the books for one,
//                              /oneclick new hero, /bookaward award in the book of heroes, /normal dots of the hero's page
//   root/hero/leader/p_1001    leaders have no card, only /summon and /books
//   root/hero/p_1003           the hero's page: the server sends /summon, /grade and /star, and /normal/equip is for gear
//   root/training/p_1003       the page with the books, for every hero
//   root/formation/btn_0       a free place for a hero; btn_1 for a part, btn_2 for a turret
#pragma once
#include "ui/badges/Port_RedMessageV2.h"

struct Base_pet;

namespace heroes {

std::string cardDot(const Base_pet& row);
inline std::string starDot(int pid) { return "root/hero/p_" + text(pid) + "/star"; }
inline std::string gearDot(int pid) { return "root/hero/p_" + text(pid) + "/normal/equip"; }
inline std::string trainingDot(int pid) { return "root/training/p_" + text(pid); }
void editsLineup(int type);  // which line-up the dots are for; -1: the current one

struct Node_OfHero : Node_Red {
  Node_OfHero(std::string name, int pid) : Node_Red(std::move(name)), _pid(pid) {}
  const int _pid;
};

}  // namespace heroes
