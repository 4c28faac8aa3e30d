// Functions for most popups.
#pragma once
#include "ui/cells/CommonCell.h"

// Shows the thing that a popup is about: a record, a table row, a code or a cell's data. Tapping it does nothing.
Ref<CommonCellData> showSubject(const Ref<CommonCell>& cell, const Any& thing, bool withCount = false);
void showName(const Ref<Text>& label, std::string name, int quality);  // in the colour of its quality, 0 to 5 as in cells
bool showGained(const Json& reply);                                    // shows its "addWards"; false: it has none
std::string severalOf(const std::string& entry);                       // its plural for a sentence: "skill scrolls", "shards of Sir Aldwin"
void askToCharge();                                                    // asks whether to buy rubies in the store
bool hasRubies(int64_t price, bool tell = true);                       // false: not enough; tell: then calls askToCharge()

// Logs an error if the owner of a popup's callback is gone. The owner must last longer than the popup, so it can't be a list's cell.
void checkCallbackOwner(const Action& answer, std::string_view question);

void playKeySound(std::string_view name);
void popIn(const Ref<Component>& widget, double delay = 0);  // grows to its size with a little bounce
