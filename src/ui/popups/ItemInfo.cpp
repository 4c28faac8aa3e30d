/*
 * Turns the thing in Data() into the texts, pictures and buttons of a panel. UpdateUI stores the
 * cell's data in shown, then takes texts and button flags from factsOf. sourceCode and showSources
 * read shown, so UpdateUI must have run before them. The buttons merge shards or use an item, and
 * afterwards the panel is refreshed or usedUp is called, which a subclass defines.
 */
#include "ui/popups/ItemInfo.h"

#include "data/equipment/EquipPort.h"
#include "data/heroes/Base_pet.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/mounts/User_ride.h"
#include "services/Language.h"
#include "ui/blocks/showHero.h"
#include "ui/popups/TipGetNewItem.h"
#include "ui/popups/itemUse.h"
#include "ui/popups/neighbours.h"
#include "ui/popups/pieces.h"

DESCRIBE("ItemInfo", ItemInfo, ViewController, comCell, heroCard, txtName, txtNum, txtInfo1, txtInfoItem, txtSource, tipOptionalBox,
         btn_getWay, btn_oneKeyHeCheng, btn_HeCheng, OnClickBtnGet, onClickHeCheng, OnClickOneKeyHeCheng);
DESCRIBE("TipBagItemInfoBase", TipBagItemInfoBase, ItemInfo);

static std::string sourceInWords(const Any& origin) {
  const Ref<User_item> stack = origin.as<User_item>();
  if (const Ref<Base_item> item = stack ? stack->BaseItem() : origin.as<Base_item>()) return item->source;
  return origin.as<CardUnit>() ? origin.as<CardUnit>()->source : "";
}

// Reads sweptFor() as a code, a colon and a wanted count. With "a:5" the answer is true for "a"
// while fewer than 5 are held. A text without a count matches nothing.
static bool isSweptFor(const std::string& code) {
  const std::vector<std::string> need = split(sweptFor(), ':');
  return need.size() > 1 && need[0] == code && heldOf(code) < as<int64_t>(Json(need[1]));
}

void ItemInfo::UpdateUI() {
  shown = showSubject(comCell, Data());
  const ItemFacts facts = factsOf(Data(), *shown);
  show(comCell, !facts.hero);
  showHero(heroCard, facts.hero);
  heroCard->state = Cell::normal;
  showName(txtName, facts.name, shown->quality);
  setText(txtNum, facts.count);
  setText(txtInfo1, afterQuality(*shown, facts.kind));
  setText(txtInfoItem, facts.info);
  setText(txtSource, sourceInWords(shown->originData));
  tipOptionalBox->setData(facts.box ? choicesOfBox(facts.box) : "");
  // One button serves for using and for merging; if both were possible, the label would say "use".
  show(btn_HeCheng, facts.uses || facts.composes);
  setText(btn_HeCheng->label, say(facts.uses ? "Popups/use" : "Bag/merge"));
  show(btn_oneKeyHeCheng, facts.composesAll);

  const bool hasSources = !sourceCode().empty() && offersWayTo(sourceCode());
  show(btn_getWay, hasSources);
  if (hasSources && isSweptFor(sourceCode())) showSources(true);
}

std::string ItemInfo::sourceCode() const {
  if (shown->fragmentRole || shown->isWuhun) return shown->strType + "_" + text(shown->baseId);
  // An award text with "f_" anywhere in it gives an empty code, and so hides the button for
  // sources.
  return shown->award.find("f_") == std::string::npos ? shown->award : "";
}

void ItemInfo::showSources(bool byItself) { showWayTo(shown->originDataGet(), byItself); }

void ItemInfo::onClickHeCheng() {
  // Each of the three attempts looks for its own type in Data() and skips others, so the calls can
  // simply follow one another.
  if (const Ref<User_ride_chip> chips = Data().as<User_ride_chip>()) {
    TipGetNewItem::ClearData();
    composeRide(chips->BaseRide()->id, {this, &ItemInfo::usedUp});
  }
  composeEquipment(false);
  ClickGemUse();
}

void ItemInfo::composeEquipment(bool all) {
  const Ref<User_equip_chip> chips = Data().as<User_equip_chip>();
  if (!chips) return;
  // The count is asked for again after the merge. With a need of 30, 40 shards left refresh the
  // panel, while 10 left call usedUp.
  composeEquip(chips->eid, all, {this, [this, whole = chips->BaseEquip()] {
                                   TipGetNewItem::ClearData();
                                   port<EquipPort>()->GetEquipChipNum(whole->id) < whole->need ? usedUp() : UpdateUI();
                                 }});
}

void ItemInfo::ClickGemUse() {
  const Ref<User_item> stack = Data().as<User_item>();
  if (!stack) return;
  TipGetNewItem::ClearData();
  if (canOpen(*stack, "Item/tooFewToMerge")) UseItemOneBox(stack->id, {this, &ItemInfo::usedUp});
}
