/*
 * Lists the qualities with an entry for all behind them, and passes each choice on as a number.
 */
#include "ui/widgets/QualityDropDown.h"

#include "services/Language.h"
#include "ui/widgets/SortRow.h"

DESCRIBE("QualityDropDown", QualityDropDown, Dropdown);

void QualityDropDown::onCreate() {
  Dropdown::onCreate();
  options = split(say("Popups/qualities"), '/');
  options.push_back(say("Bag/all"));
  onChanged.add(this, [this] { ClickSelect(Quality()); });
}

void QualityDropDown::onEnable() {
  Dropdown::onEnable();
  // Quality() reads 3 as -1, so no quality is filtered.
  value = qualities;
  if (const Ref<SortRow> row = object().getAbove<SortRow>()) row->SetDefaltSort();
}
