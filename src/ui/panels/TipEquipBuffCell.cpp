/*
 * Shows one bonus as a text, with an icon that is hidden if it has no name.
 */
#include "ui/panels/TipEquipBuffCell.h"

DESCRIBE("TipEquipBuffCell", TipEquipBuffCell, void, icon, buffText);

void TipEquipBuffCell::SetData(const std::string& iconName, std::string buff) {
  show(icon, !iconName.empty());
  if (!iconName.empty()) setPicture(icon, "icon/equipbuff/" + iconName);
  setText(buffText, std::move(buff));
}
