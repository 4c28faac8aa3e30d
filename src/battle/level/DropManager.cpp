/*
 * Decides what a defeated unit leaves behind, spawns those items from a pool and lists the ones
 * not yet collected. DropProcess rolls dice against the table of a drop mode, while Mobsdrop
 * follows a plan for gold and gems that InitMobs and then SetMobsDrop must have laid out before
 * the first death. Both paths end in DropCreateEach, which starts the item and records its
 * dropper. From then on onUpdate drives the items, and collecting them leads back to AddAward and
 * Despawn.
 */
#include "battle/level/DropManager.h"

#include <numeric>

#include "battle/level/BoxDropManager.h"
#include "battle/level/TrapController.h"
#include "battle/level/items.h"
#include "battle/level/obstacles.h"
#include "battle/level/props.h"
#include "battle/loading/loading.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/Character.h"
#include "data/columns.h"
#include "engine/core/answer.h"
#include "engine/scene/pool.h"
#include "engine/world/sprite_view.h"
#include "services/ConstUtility.h"
#include "ui/cells/CommonCellData.h"

DESCRIBE("M.Battle.DropManager", DropManager, void);

// Draws `count` of the numbers at random, and returns them in the order of drawing.
static std::vector<int> drawnFrom(std::vector<int> all, size_t count) {
  // Removing each drawn number rules out repeats. A `count` beyond the size of the list yields the
  // whole list, shuffled.
  std::vector<int> drawn;
  while (drawn.size() < count && !all.empty()) {
    const auto one = all.begin() + Dice::below(int(all.size()));
    drawn.push_back(*one);
    all.erase(one);
  }
  return drawn;
}

static bool passes(int percent) { return Dice::below(100) < percent; }

// --- drops by rules

void DropManager::DropProcess(Source character) {
  const Ref<FightDataVo> record = character ? character->FightRoleVo() : nullptr;
  if (!record || !baseDropMode || !passes(baseDropMode->probability)) return;
  std::vector<int> rows = baseDropMode->GetDropIndexByEid(record->eid);
  if (rows.empty()) rows = baseDropMode->GetDropIndexByEtype(record->enemyType);
  // amount caps the rows: with 5 rows and an amount of 2, two different rows are drawn, and a
  // negative amount leaves none. Each of them must still pass its own probability in DropByChance.
  if (baseDropMode->amount < std::ssize(rows)) rows = drawnFrom(rows, size_t(std::max(0, baseDropMode->amount)));
  for (const int row : rows) DropByChance(character, baseDropMode->GetDropItemByIndex(row));
}

void DropManager::DropByChance(Source object, const Ref<Base_drop_item>& item) {
  if (!item || !passes(item->probability)) return;
  const std::vector<int> range = item->Amounts();
  // The upper bound of the dice is exclusive, hence the + 1: a range of 2 and 4 gives 2, 3 or 4
  // items.
  DropCreate(object, *item, range.empty() ? 1 : Dice::from(range[0], range[1] + 1));
}

void DropManager::DropCreateByItemInMode(Source object, int id) {
  if (baseDropMode) DropByChance(object, baseDropMode->GetDropItemById(id));
}

void DropManager::DorpBall(Source character) {
  if (const Ref<Base_drop_item> first = baseDropMode ? baseDropMode->GetDropItemByIndex(0) : nullptr) DropCreate(character, *first, 1);
}

// --- gold and gems of a story stage

static List<Base_mobsdrop_mode> rowsOfMode(int mode) {
  return Base_mobsdrop_mode::table.where([&](const Base_mobsdrop_mode& row) { return row.mode == mode; });
}

void DropManager::InitMobs(const std::string& spec) {
  const std::vector<std::string> parts = split(spec, '|');
  if (parts.size() == 1 && spec.find('#') != std::string::npos) return DropDiamond(spec);
  if (parts.size() > 1) DropDiamond(parts[1]);
  if (!parts.empty()) ReadGold(parts[0]);
}

// For example, "1_100_3&5" takes the rows of mode 1 and splits 100 gold into 3, 4 or 5 shares, one
// for each death that is to drop gold.
void DropManager::ReadGold(const std::string& part) {
  const std::string deaths = pieceOf(part, 2, '_');
  base_Mobsdrop = rowsOfMode(numberOf(part, 0, '_'));
  Totalgoldcoins = numberOf(part, 1, '_');
  worthlist = GetIntList(Totalgoldcoins, Dice::from(numberOf(deaths, 0, '&'), numberOf(deaths, 1, '&') + 1));
}

// In "#_2_101&102_4" piece 0 is just the mark, so reading starts at piece 1: mode 2, enemies 101
// and 102, 4 of them in all. Without a row for the mode EidBaseMM is null, and Mobsdrop treats
// these enemies like the others.
void DropManager::DropDiamond(const std::string& part) {
  const List<Base_mobsdrop_mode> rows = rowsOfMode(numberOf(part, 1, '_'));
  EidBaseMM = rows.empty() ? nullptr : rows[0];
  StrEid = listOf<int>(Json(replaced(pieceOf(part, 2, '_'), "&", ",")));
  diamondEnum = numberOf(part, 3, '_');
}

// Draws all parts but the last around the average and gives the last one what remains, so that the
// sum is exact. For 100 in 4 parts the average is 25 and a part strays by up to 20: 35, 20 and 40
// leave 5.
std::vector<int> DropManager::GetIntList(int total, int count) {
  if (count < 1 || total < 0) return {};
  const int average = total / count;
  std::vector<int> parts;
  int remaining = total;
  while (std::ssize(parts) < count - 1) {
    const bool more = Dice::value() > .5f;
    const int deviation = toInt(Dice::value() * .8f * float(average));
    parts.push_back(more ? average + deviation : average - deviation);
    remaining -= parts.back();
    // Large parts can use up more than the total, as 45, 40 and 30 do with 100. The split then
    // starts afresh, so that the last part can't be negative.
    if (remaining < 0) {
      parts.clear();
      remaining = total;
    }
  }
  parts.push_back(remaining);
  return parts;
}

// Numbers the deaths from 0 and picks as many as there are shares of gold, so InitMobs must come
// first. Enemies with gems are taken off because Mobsdrop doesn't count their deaths: 20 enemies,
// 4 of them with gems, give the numbers 0 to 15.
void DropManager::SetMobsDrop(int num) {
  std::vector<int> deaths(size_t(std::max(0, num - diamondEnum)));
  std::iota(deaths.begin(), deaths.end(), 0);
  dropenmey = drawnFrom(deaths, worthlist.size());
}

// Finds the first row whose bounds, both included, hold this worth's share of all gold: 25 of 100
// is .25. The first row serves if none fits, so the list must not be empty, which Mobsdrop checks.
Ref<Base_mobsdrop_mode> DropManager::GoldRowFor(int worth) const {
  const float share = Totalgoldcoins ? float(worth) / float(Totalgoldcoins) : 0;
  for (const Ref<Base_mobsdrop_mode> row : base_Mobsdrop)
    if (row->pro()[0] <= share && share <= row->pro()[1]) return row;
  return base_Mobsdrop[0];
}

void DropManager::Mobsdrop(Source character) {
  const Ref<FightDataVo> record = character ? character->FightRoleVo() : nullptr;
  // Gem enemies return before currentDieIndex moves on, which keeps the count in step with the
  // numbers that SetMobsDrop drew.
  if (record && EidBaseMM && std::ranges::count(StrEid, record->eid))
    return DropCreate(character, *EidBaseMM, EidBaseMM->rand(Dice::from), 1);
  if (base_Mobsdrop.empty() || !std::ranges::count(dropenmey, currentDieIndex++)) return;
  // Shares are handed out in list order. The index stays in range because dropenmey holds no more
  // numbers than there are shares, and no number comes up twice.
  const int worth = worthlist[crrentWorthIndex++];
  const Ref<Base_mobsdrop_mode> row = GoldRowFor(worth);
  DropCreate(character, *row, row->rand(Dice::from), worth);
}

// --- creating drops

void DropManager::DropCreate(Source object, const Base_drop_item& dropItem, int amount) {
  for (int i = 0; i < amount; ++i) DropCreateEach(object, {dropItem.prefab, dropItem.particle, dropItem.buffId, dropItem.Recycle()});
}

void DropManager::DropCreate(Source object, const Base_mobsdrop_mode& dropItem, int amount, int apiece) {
  constexpr int gems = 2;
  for (int i = 0; i < amount; ++i) {
    // Gold is divided evenly and the first item takes the remainder: 10 gold in 3 items makes 4, 3
    // and 3.
    const int worth = dropItem.mode == gems ? 1 : apiece / amount + (i == 0 ? apiece % amount : 0);
    DropCreateEach(object, {.prefab = dropItem.prefab, .particle = dropItem.particle, .worth = worth, .sound = true});
  }
}

void DropManager::DropCreate(Source object, const std::string& name, int amount) {
  if (name.empty()) return;
  const DropOrder order{.prefab = "fx_Daoju_紫宝石",
                        .recycles = {DropCommonItem::AtFightEnd, DropCommonItem::AfterItsTime},
                        .picture = CommonCellData(Any(name + ":1")).picture()};
  for (int i = 0; i < amount; ++i) DropCreateEach(object, order);
}

static Ref<SceneObject> dropTemplate(const std::string& name) {
  return name.empty() ? nullptr : BattleUtility::GetTemplate(std::string(ConstUtility::BUNDLEBUFF), name);
}

void DropManager::DropCreateEach(Source object, const DropOrder& order) {
  const Ref<SceneObject> original = dropTemplate(order.prefab);
  if (!object || !original) return;
  const Ref<BaseObstacles> broken = cast<BaseObstacles>(object);
  const Vec3 from = object->position() + (broken ? broken->rewardPos : Vec3()) + Vec3(0, .3f, 0);
  const Ref<SceneObject> made = SpawnPool::named(ConstUtility::POOLENEMYPOOL)->Spawn(original, {.position = from, .rotation = {}});
  if (const Ref<SpriteView> look = made->getBelow<SpriteView>(); look && !order.picture.empty()) look->picture = order.picture;
  const Ref<DropCommonItem> item = made->get<DropCommonItem>();
  if (!item) return;
  // Both values are set before Init, because Init may already play the sound, which depends on
  // IsSound.
  item->worth = order.worth;
  item->IsSound = order.sound;
  item->Init(object, dropTemplate(order.particle), order.buffId, order.recycles);
  dropList.push_back(item);
  const Ref<Character> fallen = cast<Character>(object);
  // emplace keeps an entry that is already there, so a unit that drops several items is listed
  // once. The key equals the item's createrId, by which AddAward finds it.
  dropGuidList.emplace(object->hashCode(), fallen ? fallen->FightRoleVo() : nullptr);
}

// --- collecting drops

void DropManager::onUpdate() {
  // Runs over a copy, since an item that arrives takes itself out of dropList through Despawn.
  for (const Ref<DropCommonItem>& item : std::vector(dropList))
    if (item && item->object().active()) item->DoUpdate(loop.delta);
}

bool DropManager::SetFollow() {
  for (const Ref<DropCommonItem>& item : dropList)
    if (item && item->HasRecycle(DropCommonItem::AtFightEnd)) item->Recall();
  return !dropList.empty();
}

void DropManager::TakeAll() {
  for (const Ref<DropCommonItem>& item : std::vector(dropList))
    if (item && (item->worth > 0 || item->HasRecycle(DropCommonItem::AtFightEnd))) item->Take();
}

void DropManager::AddAward(int createrId) {
  // Extracting the entry makes the unit's loot count once, with the first of its items to get
  // here.
  if (const auto loot = dropGuidList.extract(createrId))
    hud().AddGold(GameInfo::loot().AddAwardNum(loot.mapped()) + GameInfo::loot().worth, false);
}

void DropManager::Despawn(const Ref<DropCommonItem>& item) {
  std::erase(dropList, item);
  SpawnPool::named(ConstUtility::POOLENEMYPOOL)->Despawn(&item->object());
}

// --- the battle's access to drops, boxes and traps

namespace {
class LevelDrops : public BattleDrops {
  void RequestList(std::vector<std::string>& bundles) override {
    BoxDropManager::RequestList(bundles);
    if (!StageProp::OfRunningFight().empty()) bundles.emplace_back(StageProp::bundle);
  }
  // InitMobs needs the manager created just before it. The TrapManager must exist before the
  // stage's traps start, because a TrapController registers in onStart only if it finds one.
  void Init(int dropMode, const std::string& mobsdrop) override {
    DropManager::CreateInstance(false)->Init(dropMode);
    DropManager::I()->InitMobs(mobsdrop);
    TrapManager::CreateInstance(false);
  }
  void SpawnBox() override {
    StageProp::PlaceAll();
    if (BoxDropManager::IsValid()) BoxDropManager::I()->SpawnBox();
  }
  void SetMobsDrop(int totalEnemy) override { DropManager::I()->SetMobsDrop(totalEnemy); }
  void FightCopyBoxCB(const Json& reply) override { BoxDropManager::FightCopyBoxCB(reply); }
  void Mobsdrop(const Ref<Character>& dead) override {
    if (DropManager::IsValid()) DropManager::I()->Mobsdrop(dead);
  }
  void DropProcess(const Ref<Character>& dead) override {
    if (DropManager::IsValid()) DropManager::I()->DropProcess(dead);
  }
  bool SetFollow() override { return DropManager::IsValid() && DropManager::I()->SetFollow(); }
  void TakeAll() override {
    if (DropManager::IsValid()) DropManager::I()->TakeAll();
  }
  void CloseAllTrap() override {
    if (TrapManager::IsValid()) TrapManager::I()->CloseAllTrap();
  }
  std::vector<int> openedBoxes() const override { return BoxDropManager::IsValid() ? BoxDropManager::I()->IsOpen : std::vector<int>(); }
  std::vector<std::string> Aawards(std::vector<std::string> awards) const override { return BoxDropManager::Aawards(std::move(awards)); }
};

static const Answer answersDrops{
    presentDrops,
    []() -> BattleDrops* {
      static LevelDrops one;
      return &one;
    },
};
}  // namespace
