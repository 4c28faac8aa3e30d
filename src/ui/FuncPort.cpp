/*
 * Small services for the views: a limiter for taps, picture paths made from award codes, keys for
 * settings, and the signal that hides awards below certain popups. The limiter keeps its times in
 * timeDic, one for each key; the icon functions for items and awards share entryParts.
 */
#include "ui/FuncPort.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/player/UserPort.h"
#include "engine/scene/loop.h"
#include "framework/GameSetting.h"
#include "framework/PortLine.h"

DESCRIBE("FuncPort", FuncPort, void);
PORT(FuncPort);

bool FuncPort::NoTimeToNext(const std::string& key, float seconds, bool isClear, bool isRead) {
  const auto last = timeDic.find(key);
  if (isClear) {
    if (last != timeDic.end()) timeDic.erase(last);
    return false;
  }
  // A refused tap doesn't renew the time, so fast tapping can't block itself for good: with a
  // limit of 1 second and taps at 0, .6 and 1.1, only the second is refused.
  if (last != timeDic.end() && loop.realTime - last->second < seconds) return true;
  if (!isRead) timeDic[key] = loop.realTime;
  return false;
}

// Splits a code into kind and name: "i_1001:5" is "i" and "1001", "gold:5" is "gold" twice.
static std::pair<std::string, std::string> entryParts(std::string_view entry) {
  const std::vector<std::string> parts = split(entry.substr(0, entry.find(':')), '_');
  if (parts.empty()) return {};
  return {parts[0], parts.size() > 1 ? parts[1] : parts[0]};
}

std::string FuncPort::AwardIcon(std::string_view award) {
  constexpr std::pair<std::string_view, std::string_view> folders[] = {
      {"i", "item"},    {"item", "item"},    {"e", "equip"},       {"equip", "equip"}, {"ue", "equip"},     {"p", "head"},
      {"pp", "head"},   {"pf", "head"},      {"smallPet", "head"}, {"gold", "money"},  {"silver", "money"}, {"spar", "money"},
      {"exp", "money"}, {"action", "money"}, {"heart", "money"},   {"skill", "skill"}};
  const auto [kind, name] = entryParts(award);
  const auto folder = std::ranges::find(folders, kind, &std::pair<std::string_view, std::string_view>::first);
  // "e_20:1" gives "icon/equip/20" and "gold:5" gives "icon/money/gold"; a kind that isn't in the
  // table, as in "x_7", gives "icon/7".
  return folder == std::end(folders) ? "icon/" + name : "icon/" + std::string(folder->second) + "/" + name;
}

void FuncPort::ItemIcon(const Ref<Image>& image, std::string_view entry) { setPicture(image, "icon/item/" + entryParts(entry).second); }
void FuncPort::MoneyIcon(const Ref<Image>& image, std::string_view name) {
  setPicture(image, "icon/money/" + std::string(name == "cristal" ? "spinel" : name));
}

std::string FuncPort::GetPrefsKey(const std::string& key, bool uid) {
  // Before a player is loaded, the key comes back without a uid, even if one was asked for.
  const Ref<User> user = uid ? loadedPlayer() : nullptr;
  return user ? text(user->uid) + "_" + key : key;
}

void FuncPort::SetAntiAliasingDefault() { screenState.antiAliasing = 0; }

void FuncPort::OnBeforeOpenUI(std::string_view uiViewName) {
  for (const char* name : {"TipDialog", "Chat", "TipItem", "TipHeroPetDisplayer", "TipSelectHero", "EquipInfo"})
    if (uiViewName == name) return onCovered(true);
}
