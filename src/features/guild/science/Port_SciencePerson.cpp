/*
 * Keeps the player's own science levels up to date and offers their bonus to the heroes. When a
 * member record changes, OnPlvChange copies the player's `splv` into UserSciencePerson, from which
 * the lookups and strengthensHeroes read. The port comes after Port_Guild because its constructor
 * subscribes there.
 */
#include "features/guild/science/Port_SciencePerson.h"

#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/growth.h"
#include "engine/core/answer.h"
#include "features/guild/Port_Guild.h"
#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.scienceperson.Port_SciencePerson", Port_SciencePerson, void, OnPlvChange);
PORT(Port_SciencePerson).after("Port_Guild").released();

static const Answer strengthensHeroes{sciencePersonBonus, [](const Base_Property& row, int addOrMul) {
                                        const Ref<Port_SciencePerson> own = port<Port_SciencePerson>();
                                        // Gives an empty bonus as long as the port doesn't exist.
                                        return own ? own->UserSciencePerson->GetProperty(row, addOrMul) : Property();
                                      }};

Port_SciencePerson::Port_SciencePerson() {
  if (guilds()) guilds()->onValueChangedMember.add(this, &Port_SciencePerson::OnPlvChange);
}

void Port_SciencePerson::OnPlvChange() {
  // Without a member record the last known levels stay in place.
  if (const Ref<User_guild_member> mine = guilds()->GetMyMember()) UserSciencePerson->data = mine->splv;
}

List<Base_guild_science_person_lv> Port_SciencePerson::BaseScienceLv_ByMiddleLv(int lv) {
  return Base_guild_science_person_lv::table.where([&](const Base_guild_science_person_lv& row) { return row.splvMain == lv; });
}

Ref<User_sciencePersonData> Port_SciencePerson::GetUserSciencePerson(int id) const {
  for (const Ref<User_sciencePersonData> science : UserSciencePerson->ListUserPerson())
    if (science->BaseData()->id == id) return science;
  // Callers must expect null for a science that isn't in the player's list.
  return nullptr;
}

int Port_SciencePerson::levelOf(int sort) const { return numberOf(UserSciencePerson->data, sort); }
