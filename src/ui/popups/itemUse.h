// Using what lies in the bag, and putting shards together. What is gained is shown.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/describe.h"
#include "services/Language.h"

struct User_item;

void UseItemOneBox(int id, Callback<> then = {});  // id: of the stack's record
void UseItemOneKey(int id, Callback<> then = {});  // as many as the server allows
void TipAwardCard(const std::string& award);       // cards of the month are told in a line, the rest in the popup of awards

bool canOpen(const User_item& stack, TextId lackText);  // it is a box or opens; of too few to put together he is told with that text

// then: only when something came of it.
void composeEquip(int eid, bool all, Callback<> then = {});
void composeRide(int rid, Callback<> then = {});
