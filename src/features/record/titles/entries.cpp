/*
 * Builds the list for one page of the titles screen. titleEntries goes through the genres, picks
 * the table rows that isOnPage admits, and has entryOf join each row with the player's own record.
 * Each genre is sorted by itself, then the finished and unfinished entries are separated without
 * disturbing that order. Nothing is cached: each call reads the ports anew, so the player must be
 * loaded first.
 */
#include "features/record/titles/entries.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/walker.h"
#include "engine/core/sorting.h"

namespace record {

using TitleEntry = Ref<TitleMessageCellVo>;

// Flowers, VIP level and heroes are counted from the player's current data, other genres use the
// progress stored in the title's record.
static int progressOf(const User_title& title, int genre) {
  if (genre == TitleGenre::flowers) return loadedPlayer()->social;
  if (genre == TitleGenre::vip) return loadedPlayer()->vip;
  if (genre != TitleGenre::heroes) return title.progress;
  int owned = 0;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllUserPet()) owned += canWalk(*hero);
  return owned - 1;  // without the leader
}

static TitleEntry entryOf(const Ref<Base_title>& row) {
  const TitleEntry entry = make<TitleMessageCellVo>();
  entry->bt = row;
  const Ref<User_title> title = titles()->GetUserTitleByTitleID(row->id);
  // Without a record the entry keeps its defaults: status 0, count 0 and not worn.
  if (!title) return entry;
  entry->status = title->status;
  entry->isEquip = title->tid == loadedPlayer()->tid;
  if (title->status == 1 && row->type == TitleType::SPECIAL) entry->timeEnd = title->endTime;
  if (title->status == 0 && row->orderfunc == 1) entry->count = progressOf(*title, row->genre);
  // An earned title is set to exactly its target, which makes isComplete true whatever the live
  // count is now. With an orderfunc other than 1 or -1, count stays 0.
  if (title->status == 1 && std::abs(row->orderfunc) == 1) entry->count = entry->target();
  return entry;
}

// Of the VIP chain, only the player's step, the next one and the last are listed.
static bool isListedVipStep(const Base_title& row) {
  constexpr int lastStep = 18;
  Titles chain = titles()->user_title_manager.ListUserTitleData;
  // Works on a copy of the player's list, so erasing here leaves the port's own list alone. The
  // title with the id lastStep takes part in the chain once its status is 1, not before.
  std::erase_if(chain, [](const Ref<User_title>& title) {
    return title->baseTitle()->genre != TitleGenre::vip || (title->tid == lastStep && title->status != 1);
  });
  const Titles head = Port_Title::headOfChain(chain);
  // A row without a nextId ends its chain and is listed in any case.
  return !row.nextId || std::ranges::any_of(head, [&](const Ref<User_title>& title) { return title->tid == row.id; });
}

// The SPECIAL page also lists titles for which the player has no record. The other pages require
// one, and both of them show the same rows, since just SPECIAL is told apart.
static bool isOnPage(const Base_title& row, int type) {
  if (type != TitleType::SPECIAL) return row.type != TitleType::SPECIAL && titles()->GetUserTitleByTitleID(row.id);
  return row.type == type && (row.genre != TitleGenre::vip || isListedVipStep(row));
}

std::vector<TitleEntry> titleEntries(int type) {
  std::vector<TitleEntry> all;
  const int genres = int(Port_Title::ListBaseTitleOrder().size());
  // Genres are taken as consecutive numbers from TitleGenre::first, as many as the order list has
  // rows. A gap in the numbering would cut off the last ones.
  for (int genre = TitleGenre::first; genre < TitleGenre::first + genres; ++genre) {
    const auto order = Base_title_order::table.first([&](const Base_title_order& row) { return row.genre == genre; });
    const int direction = order ? order->orderfunc : 1;
    std::vector<TitleEntry> chain;
    for (const Ref<Base_title> row : Port_Title::GetBaseTitle())
      if (row->genre == genre && isOnPage(*row, type)) chain.push_back(entryOf(row));
    // The direction turns the order round: with -1, sorts 3 and 5 give -1 * (3 - 5) = 2, which
    // isn't below 0, so 5 comes first. A genre without an order row sorts upwards.
    sortBy(chain, [&](const TitleEntry& a, const TitleEntry& b) { return direction * (a->bt->sort - b->bt->sort) < 0; });
    all.insert(all.end(), chain.begin(), chain.end());
  }
  // The SPECIAL page puts finished titles first, the others put unfinished ones first. The
  // partition must be stable to keep the order by genre and sort.
  std::ranges::stable_partition(all, [&](const TitleEntry& entry) { return entry->isComplete() == (type == TitleType::SPECIAL); });
  return all;
}

}  // namespace record
