/*
 * Builds display texts for equipment from language keys, into which say() puts the name and the
 * levels.
 */
#include "data/equipment/naming.h"

#include "data/equipment/User_equip.h"
#include "data/heroes/Base_pet.h"
#include "services/Language.h"

std::string calledWithLevel(const User_equip& piece) {
  const std::string& name = piece.BaseEquip()->name;
  return piece.enchant_lv > 0 ? say("Equipment/itsEnchantment", name, piece.lv, piece.enchant_lv)
                              : say("Equipment/itsLevel", name, piece.lv);
}

// A career of 0 or less means that the piece isn't bound to a class.
std::string careerOf(const Base_equip& row) { return row.career > 0 ? Base_career::GetName(row.career) : say("Equipment/anyClass"); }
