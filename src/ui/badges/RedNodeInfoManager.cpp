/*
 * Keeps small values under a key of player and name, in the preferences or in memory, and tracks
 * which bag items are new. RedNodeInfoManager::Init lists the rows marked red and takes their
 * first counts from the bag. Later changes come through OnUserItemBack, which turns an item red
 * when its count leaves zero, and SetInfo ends that once the player has looked.
 */
#include "ui/badges/RedNodeInfoManager.h"

#include <algorithm>
#include <map>

#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"

static std::map<std::string, std::string> tempData;

// Player 7 and the name "shopRefresh_1" give "7{shopRefresh_1}". With no player loaded, -1 itself
// goes into the key.
static std::string playerKey(std::string_view name, int uid) {
  if (uid == -1 && loadedPlayer()) uid = loadedPlayer()->uid;
  return text(uid) + "{" + std::string(name) + "}";
}
void RedMessageDataManager::Save2Local(std::string_view name, const std::string& data, int uid) { prefs().set(playerKey(name, uid), data); }
std::string RedMessageDataManager::GetFromLocal(std::string_view name, int uid) { return prefs().get(playerKey(name, uid)); }
void RedMessageDataManager::ClearData(std::string_view name, int uid) { prefs().remove(playerKey(name, uid)); }
void RedMessageDataManager::SaveTempData(std::string_view name, const std::string& data, int uid) { tempData[playerKey(name, uid)] = data; }
const std::string& RedMessageDataManager::GetTempFromLocal(std::string_view name, int uid) {
  static const std::string nothing;
  const auto found = tempData.find(playerKey(name, uid));
  return found == tempData.end() ? nothing : found->second;
}
void RedMessageDataManager::ClearTempData(std::string_view name, bool isAll) {
  if (isAll) tempData.clear();
  else tempData.erase(playerKey(name, -1));
}

// Compares with the previous count, so num is stored last. After a first count of 0, changes to 3,
// 5 and 0 give red, still red unless seen, and not red.
void RedInfoStatus::SetData(std::string_view kind, int count) {
  if (kind == "init") {
    isRed = false;
    isInit = true;
  } else if (kind != "zero2One") return;
  else if (count > 0 && num == 0) isRed = true;
  else if (count == 0) isRed = false;
  num = count;
}

void RedNodeInfoManager::Init() {
  if (std::exchange(isInit, true)) return;
  for (const Ref<Base_item> row : ItemPort::ListBaseItem.all())
    if (row->red == 1) itemOneTime.listVo.push_back({"item_" + text(row->id), row->PropertyRed()["itemtype"].text()});
  if (const auto items = port<ItemPort>())
    for (const Ref<User_item> item : items->GetAllUserBag()) OnUserItemBack(item->BaseItem(), item);
  // Set only now, so that the counts above are taken as "init" and what the player already owned
  // isn't new.
  itemOneTime.isInit = true;
}

void RedNodeInfoManager::OnUserItemBack(const Ref<Base_item>& bi, const Ref<User_item>& ui) {
  const auto entry = std::ranges::find(itemOneTime.listVo, "item_" + text(bi->id), &RedInfoStatus::id);
  if (entry != itemOneTime.listVo.end()) entry->SetData(itemOneTime.isInit ? "zero2One" : "init", ui ? ui->num : 0);
}

void RedNodeInfoManager::SetInfo(std::string_view tab, std::string_view id) {
  for (RedInfoStatus& entry : itemOneTime.listVo)
    if (entry.type == tab && (id.empty() || entry.id == id)) entry.SetRed(false);
}
