// Uses items, merges shards, and shows what was gained.
#pragma once
#include "engine/core/callback.h"
#include "engine/core/describe.h"
#include "services/Language.h"

struct User_item;

void UseItemOneBox(int id, Callback<> then = {});  // id: of the User_item
void UseItemOneKey(int id, Callback<> then = {});  // uses the whole stack
void TipAwardCard(const std::string& award);       // shows month and equipment cards as short texts, and the rest in the popup of awards

bool canOpen(const User_item& stack, TextId lackText);  // returns whether it can be used; shows lackText if there are too few to merge

// then: runs only if something was gained.
void composeEquip(int eid, bool all, Callback<> then = {});
void composeRide(int rid, Callback<> then = {});
