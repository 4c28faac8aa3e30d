// What most popups do.
#pragma once
#include "ui/cells/CommonCell.h"

// The thing that a popup is about: a record, a row, a code or what a cell shows. A tap on it tells nothing more.
Ref<CommonCellData> showSubject(const Ref<CommonCell>& cell, const Any& thing, bool withCount = false);
void showName(const Ref<Text>& label, std::string name, int quality);  // in the colour of its quality, counted as cells count it
bool showGained(const Json& reply);                                    // its "addWards"; false: it has none
std::string severalOf(const std::string& entry);                       // in a sentence: "skill scrolls", "shards of Sir Aldwin"
void askToCharge();                                                    // he lacks rubies: to the store?
bool hasRubies(int64_t price, bool tell = true);                       // false: he is asked just that

// An answer belongs to who is there to hear it, whatever has changed since he was asked: never to what is made anew, as a row or a status.
void mustBeHeard(const Action& answer, std::string_view question);

void playKeySound(std::string_view name);
void popIn(const Ref<Component>& widget, double delay = 0);  // from nothing to its size, with a little swing
