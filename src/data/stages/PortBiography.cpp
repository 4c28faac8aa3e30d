/*
 * Combines the table of biography stages with the player's records of them and decides where the
 * player may fight. GetList stores the records, then UpdataList rebuilds the parts and their
 * passes, and onValueChanged tells listeners. The parts are a snapshot of that moment, while
 * GetPassVoBuyCID makes a new pass from the current record at each call, and the fight checks use
 * the latter.
 */
#include "data/stages/PortBiography.h"

#include "data/ViewSys.h"
#include "data/columns.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/search.h"
#include "engine/io/prefs.h"
#include "framework/PortLine.h"
#include "services/Language.h"

DESCRIBE("User_biography", User_biography, void, id, uid, bioid, chapter, starMissionStatus, ispass, awardExtraGot, num, reset_num);
DESCRIBE("PortBiography", PortBiography, void, buActionNum, buyMax, GetList);
PORT(PortBiography, {219, "user_biography", "GetList(reply)"});

BiographyPassVo::BiographyPassVo(const Ref<Base_biography>& row, const Ref<User_biography>& record)
    : baseData(row), userData(record), bioid(row->id), chapter(row->part) {
  // Without a record the pass keeps its defaults: locked, not won and with no stars.
  if (!record) return;
  isLock = false;
  // An opencid of 0 asks for no story stage. Otherwise isOpenCopyID must find that stage, or one
  // with a higher id, among those won.
  isLockCopy = row->opencid != 0 && !port<Port_copy>()->isOpenCopyID(row->opencid);
  isPass = record->ispass == 1;
  num = record->num;
  reset_num = record->reset_num;
  starMissionStatus = record->starMissionStatus;
}

BiographyVo::BiographyVo(int part) : partIndex(part), bseLast(port<PortBiography>()->GetBaseBuyLastChapter(part)) {
  // baseEnemy is the first id in the last pass's ename. It stays null if there is no last pass or
  // the list is empty.
  if (const std::vector<int> heads = listOf<int>(bseLast ? bseLast->ename : ""); !heads.empty())
    baseEnemy = Base_enemy::table.find(heads[0]);
}

void PortBiography::GetList(const Json& reply) {
  // Records of hidden or unknown passes are dropped here. furthest relies on this, as it uses the
  // row of each stored record without a null check.
  for (const Json& record : pieces(reply["user_biography"]))
    if (GetBaseBuyCID(as<int>(record["bioid"]))) m_listUser_biography.add(makeFrom<User_biography>(record));
  // The parts must be rebuilt before the event, or listeners would read the old ones.
  UpdataList();
  onValueChanged();
}

// --- parts

void PortBiography::addPass(BiographyVo& part, const Ref<Base_biography>& row) const {
  const Ref<BiographyPassVo> pass = part.listPassVo.emplace_back(make<BiographyPassVo>(row, GetUserBuyCID(row->id)));
  // The row that carries the award sets the progress, counted over the passes added up to and
  // including it. With 3 of 4 passes won, schedule is 0.75. A part without such a row keeps 0.
  if (!row->part_award.empty()) {
    const auto passed = std::ranges::count_if(part.listPassVo, [](const Ref<BiographyPassVo>& each) { return each->isPass; });
    part.schedule = float(passed) / float(part.listPassVo.size());
    part.partAward = row->part_award;
  }
  // Only the part's first pass can mark it as new. The pass must be reached but not won, and the
  // stored preference must be 1, which is also the default. The uid in the key keeps players on
  // one device apart.
  if (part.listPassVo.size() == 1 && pass->userData && pass->userData->ispass == 0)
    part.isNew = prefs().get(format("liezhuan{0}_{1}", loadedPlayer()->uid, row->part), 1) == 1;
}

const std::vector<Ref<BiographyVo>>& PortBiography::UpdataList() {
  list_biographyVo.clear();
  Ref<BiographyVo> part;
  Ref<BiographyPassVo> current;
  for (const Ref<Base_biography> row : ListBase_biography()) {
    // A change of part number starts a new part, so the rows of a part must follow one another in
    // the table.
    if (!part || part->partIndex != row->part) {
      // The hint names the first pass of the part before, so it has to be read before the next
      // line replaces that part. The very first part has no hint.
      const std::string lockInfo = part ? say("Open/finishFirst", part->first().chapterName) : "";
      part = list_biographyVo.emplace_back(make<BiographyVo>(row->part));
      part->lockInfo = lockInfo;
    }
    addPass(*part, row);
    const Ref<BiographyPassVo>& pass = part->listPassVo.back();
    // Among the passes with a record, the one with the highest bioid wins. It gets its flag after
    // the loop, so that no more than one pass has it.
    if (pass->userData && (!current || pass->bioid > current->bioid)) current = pass;
  }
  if (current) current->curFight = true;
  return list_biographyVo;
}

Ref<BiographyVo> PortBiography::GetIndexVO(int partindex) const {
  for (const Ref<BiographyVo>& part : list_biographyVo)
    if (part->partIndex == partindex) return part;
  return nullptr;
}

// --- passes

const List<Base_biography>& PortBiography::ListBase_biography() const {
  if (m_listBase_biography.empty()) m_listBase_biography = Base_biography::table.where("isShow=1");
  return m_listBase_biography;
}

Ref<Base_biography> PortBiography::GetBaseBuyCID(int id) const {
  return firstWhere(ListBase_biography(), [&](const Base_biography& row) { return row.id == id; });
}

Ref<Base_biography> PortBiography::GetBaseBuyLastChapter(int chapter) const {
  const auto rows = allWhere(ListBase_biography(), [&](const Base_biography& row) { return row.part == chapter; });
  return furthestOf(rows, [](const Base_biography& row) { return row.pass; });
}

Ref<BiographyPassVo> PortBiography::GetPassVoBuyCID(int id) const {
  const Ref<Base_biography> row = GetBaseBuyCID(id);
  return row ? make<BiographyPassVo>(row, GetUserBuyCID(id)) : nullptr;
}

Ref<BiographyPassVo> PortBiography::furthest(int chapter, bool isComplete) const {
  const auto counts = [&](const User_biography& record) {
    const Ref<Base_biography> row = GetBaseBuyCID(record.bioid);
    // Chapter 0 lets all chapters through. Passes above the player's level don't count, even if
    // they have a record.
    return row->openLv <= loadedPlayer()->lv && (!chapter || row->part == chapter) && (!isComplete || record.ispass == 1);
  };
  // Pairs compare the chapter first and then the pass, so pass 1 of chapter 3 is further than pass
  // 9 of chapter 2.
  const auto place = [&](const User_biography& record) { return std::pair(record.chapter, GetBaseBuyCID(record.bioid)->pass); };
  const Ref<User_biography> last = furthestOf(allWhere(m_listUser_biography, counts), place);
  return last ? GetPassVoBuyCID(last->bioid) : nullptr;
}

// --- fighting

bool PortBiography::CanFightCount(int id) const {
  // Looks at attempts only. Level, provisions and formation are left to isCanFight.
  const Ref<BiographyPassVo> pass = GetPassVoBuyCID(id);
  return pass && pass->userData && pass->fightsLeft() > 0;
}

// Returns the first reason against a fight, or an empty string if there is none. A missing record
// has to come first, because the later checks use the pass. In that case 0 means that nothing is
// chosen, an id with a row is not open yet, even if the row is hidden, and any other id is
// unknown.
static std::string whyNotToFight(int cid, const Ref<BiographyPassVo>& pass) {
  if (!pass || !pass->userData)
    return cid == 0 ? say("Stage/chooseFirst") : Base_biography::table.find(cid) ? say("Stage/notOpen") : say("Stage/unknown");
  if (loadedPlayer()->lv < pass->baseData->openLv) return say("Stage/opensAtLevel", pass->baseData->openLv);
  if (loadedPlayer()->action < pass->baseData->needAction) return say("Purse/fewProvisions");
  return pass->fightsLeft() > 0 ? "" : say("Stage/noAttempts");
}

bool PortBiography::isCanFight(int cid, bool isTip) const {
  // The formation check gets isTip itself, and after a failure there this method adds no message
  // of its own.
  if (!port<Port_Formation>()->CheckFormation(isTip)) return false;
  const std::string why = whyNotToFight(cid, GetPassVoBuyCID(cid));
  if (isTip && !why.empty()) ViewSys(why);
  return why.empty();
}

void PortBiography::GoFightApi(int bioid, Reply then) const {
  // On refusal the player sees the reason, no request is sent, and this method doesn't call
  // `then`.
  if (isCanFight(bioid, true)) api("Biography.startFight", {{"bioid", bioid}}, then);
}

void PortBiography::SweepToJava(int times, int cid, Reply then) { api("Biography.raids", {{"modifiedNum", times}, {"bioid", cid}}, then); }
void PortBiography::ResetFightNumToJava(int cid, Reply then) { api("Biography.buyReset", {{"bioid", cid}}, then); }
void PortBiography::ToApiGetAward(int bioid, Reply then) { api("Biography.awardExtra", {{"bioid", bioid}}, then); }
void PortBiography::ToApi_BuyAction(Reply then) { api("Action.buy", Json::members({}), then); }
