/*
 * Prepares the data of award popups and opens them. drawnCards turns an award text into one record
 * for each hero entry, and readCards uses it to fill listVo from such a text. The show functions
 * pack their arguments into a data object and open the view on the canvas for tips.
 */
#include "ui/popups/awards.h"

#include "data/heroes/PetPort.h"
#include "ui/tips/TipPort.h"

static bool readCards(std::vector<Ref<TipAwardShopCellVo>>& cards, const Json& awards) {
  cards = drawnCards(awards.text());
  return true;
}

DESCRIBE("TipAwardShopCellVo", TipAwardShopCellVo, void, num, oldNum, isNew);
DESCRIBE("TipAwardShopVo", TipAwardShopVo, void, (listVo, readCards), boxType, totalNum, curNum, boxId, CellId, txt_again, txt_again5,
         isChange, isShowCloseBtn);
DESCRIBE("TipInBagVO", TipInBagVO, void, award, awardLock, info);
DESCRIBE("TipItemBagVO", TipItemBagVO, void, award, info, strBtnEnter, strBtnBack, strBtnEnterTip, panelType, isShowNum);
DESCRIBE("TipAwardsDropVO", TipAwardsDropVO, void, awards, flyingDelay, dropPosType, goldLow, goldMax, isPlayOverAnim);

std::vector<Ref<TipAwardShopCellVo>> drawnCards(const std::string& awards, bool areStored) {
  std::vector<Ref<TipAwardShopCellVo>> cards;
  int index = -1;
  for (const std::string& each : split(awards)) {
    // Entries that aren't heroes are counted too: a hero in third place gets index 2, even if it
    // is the first card.
    ++index;
    const AwardEntry entry = Award2Dict(each);
    if (entry.type != "p") continue;
    const Ref<TipAwardShopCellVo> card = cards.emplace_back(make<TipAwardShopCellVo>());
    const int pid = as<int>(Json(entry.id));
    card->userPet = port<PetPort>()->GetUserPetPID(pid);
    // Decided before the missing record is replaced below, since the replacement has lv 1 and
    // would no longer look new.
    card->isNew = !card->userPet || card->userPet->lv < 1;
    if (!card->userPet) {
      card->userPet = make<User_pet>();
      card->userPet->SetEmptyData(pid);
      card->userPet->lv = 1;
    }
    card->basePet = card->userPet->BasePet();
    card->num = as<int>(Json(entry.num));
    card->index = index;
    // If the record holds 15 cards and 5 were drawn, oldNum is 10 when they are stored already,
    // otherwise 15. The limit keeps it from going below 0.
    card->oldNum = std::max(0, card->userPet->card - (areStored ? card->num : 0));
  }
  return cards;
}

static void openOver(const char* view, const Any& data) {
  tellOrOpen(view, {.parent = TipPort::tipCanvasTf(), .data = data, .isAdd = true});
}

void showBoxContents(const std::string& award, const std::string& info) { openOver("TipAwardBox", make<TipInBagVO>(award, "", info)); }

void showInBag(const Any& data, Callback<> closeCB) {
  Ref<TipInBagVO> vo = data.as<TipInBagVO>();
  if (!vo) {
    vo = make<TipInBagVO>(data.json.text());
    // A plain text stands for awards already gained; a caller with its own TipInBagVO sets this
    // flag itself. That object is used directly, and its closeCB is replaced below.
    vo->isGained = true;
  }
  vo->closeCB = std::move(closeCB);
  openOver("TipInBag", vo);
}

void showItemBag(const Ref<TipItemBagVO>& vo) { OpenUI("TipItemBag", {.parent = TipPort::tipCanvasTf(), .data = vo, .isAdd = true}); }
void showMonsterAward(const std::string& award) { openOver("TipMonsterAward", award); }
