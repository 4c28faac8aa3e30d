// A carousel of artifacts on the left. On the right, the tabs of the one in front.
#include <cmath>
#include <numbers>

#include "data/heroes/growth.h"
#include "data/items/ItemPort.h"
#include "features/artifacts/panels.h"

namespace superequip {
namespace {

// The artifact's story and all its bonuses or, if the player doesn't have it, how to get it.
class SuperEquipPropertyInfo : public Component {
 public:
  Ref<Text> txtInfo, txtInfoY, txtRole, txtHeroes;
  Ref<SceneObject> objStats;

  // Either text is set to empty when the other applies, so nothing remains from the artifact shown
  // before. Without `ua` the stats are hidden and their labels left alone.
  void SetData(const Ref<User_artifact>& ua, const Ref<Base_artifact>& row) {
    setText(txtInfo, ua && row ? row->info : "");
    setText(txtInfoY, !ua && row ? row->open : "");
    show(objStats, bool(ua));
    if (!ua) return;
    // Adds the four sources for this one artifact directly, as the caches only hold sums over all
    // of them.
    const StatPair all = Port_Artifact::GetArtifactProperty(*ua) + Port_Artifact::GetArtifactPropertySoul(ua->aid, ua->slv) +
                         Port_Artifact::GetDiskProperty(*ua) + Port_Artifact::GetUpgradeProperty(*ua);
    for (const auto& [label, lines] : {std::pair(txtRole, statLines(counted(Growth::artifacts, all.role), "\n")),
                                       std::pair(txtHeroes, statLines(counted(Growth::artifacts, all.heroes), "\n"))})
      setText(label, lines.empty() ? say("Artifact/nothingYet") : lines);
  }
};

// The arrows change `turns`, from which selectIndex derives the slot in front, and UpdateUI
// redraws the name, tabs, panel, icons and dots for that slot at once. The ring itself follows
// later: onUpdate moves `turned` towards `turns` frame by frame and places the images. The
// selected tab is shared state too, and UpdateUI may change it.
class SuperEquipController : public UIViewController<> {
 public:
  enum Tab { infoTab, pointsTab, soulTab, wishTab };
  static constexpr int slots = 4;

  Ref<SceneObject> halo;
  Ref<MapBox> spinner;
  std::vector<Ref<Image>> superEquipRen;
  Ref<Text> txtName, txtNum;
  Ref<TabController> tabController;
  Ref<SuperEquipPropertyInfo> superEquipPropertyInfo;
  Ref<SuperEquipADController> superEquipAD;
  Ref<SuperEquipSoul> superEquipSoul;
  Ref<SuperEquipWishController> superEquipWish;
  Ref<SuperEquipGetSoul> superEquipGetSoul;
  Ref<Button> btnLeft, btnRight;

  void onCreate() override {
    UIViewController::onCreate();
    // A change of artifacts redraws everything. A change of items only alters what the player can
    // afford, so refreshing the dots is enough.
    artifacts()->onValueChanged.add(this, &SuperEquipController::UpdateUI);
    port<ItemPort>()->onValueChanged.add(this, &SuperEquipController::UpdateCurRedStatus);
    superEquipWish->onChanged = {this, &SuperEquipController::UpdateCurRedStatus};
    superEquipSoul->onAdd = {superEquipGetSoul.get(), &SuperEquipGetSoul::SetData};
    superEquipSoul->onSoulUp = {this, &SuperEquipController::SuperEquipSoulUp};
    // These tabs need an owned artifact in front, otherwise the row's `open` text goes to unmet.
    // The slot is looked up when the condition is asked, not now, so it follows the carousel. The
    // info tab has no condition, since it is what an artifact not owned falls back to.
    for (const Tab each : {pointsTab, soulTab, wishTab})
      needs(tab(each), this, [this](bool tell) { return artifactAt(selectIndex()) || unmet(tell, rowAt(selectIndex())->open); });
  }

  void OnBeforeShow() override {
    const Ref<User_artifact> first = artifactAt(selectIndex());
    const bool feeds = first && artifacts()->IsSoulActived(first->aid);
    // A request for the wishes wins, then the soul tab if the artifact in front has enough
    // activated points, then the points tab. UpdateUI still switches to the info tab if the slot
    // holds no owned artifact.
    selectTabIndex = GetPinelineData().json == "wishes" ? wishTab : feeds ? soulTab : pointsTab;
    // Draws what is already known first; renew then asks the server and draws again when the reply
    // is there.
    UpdateUI();
    placeSlots();
    for (size_t i = 0; i < superEquipRen.size(); ++i) popIn(superEquipRen[i], .2 * double(i));
    renew();
  }
  void renew() override {
    api(this, "Artifact.init", Json::members({}), [this] { UpdateUI(); });
  }

  void onUpdate() override {
    const float left = float(turns) - turned;
    if (left == 0) return;
    // Covers a share of the remaining way in each frame: 16% at a delta of 0.016. The limit of 1
    // stops a long frame from overshooting, as a delta of 0.2 would otherwise give 2. Below 0.01
    // it snaps to the target, so `left` becomes exactly 0 and the early return ends the work.
    turned = std::abs(left) < .01f ? float(turns) : turned + left * std::min(1.f, float(loop.delta) * 10);
    placeSlots();
  }

  void OnClickBtnLeft() {
    --turns;
    UpdateUI();
  }
  void OnClickBtnRight() {
    ++turns;
    UpdateUI();
  }
  void OnClickSelectTab(int tab) {
    // std::exchange stores the new tab and returns the old one, so UpdateUI already sees the new
    // value, and a tap on the open tab redraws nothing.
    if (std::exchange(selectTabIndex, tab) != tab) UpdateUI();
  }

 private:
  // In C++ the remainder of a negative number is negative or zero, hence the added `slots`: -1
  // turns give -1 + 4 = 3, and 5 turns give 1.
  int selectIndex() const { return (turns % slots + slots) % slots; }
  Ref<Button> tab(int index) const { return tabController->object().get<Tabs>()->tab(index); }

  static Ref<User_artifact> artifactAt(int slot) {
    const List<User_artifact>& owned = artifacts()->queueNotSort;
    return size_t(slot) < owned.size() ? owned[size_t(slot)] : nullptr;
  }

  // An owned artifact brings its own row. Other slots take the table row at the same position, so
  // with two owned, slot 2 shows the third row. This counts on artifacts arriving in the order of
  // the table. Null if the table is too short.
  static Ref<Base_artifact> rowAt(int slot) {
    if (const Ref<User_artifact> ua = artifactAt(slot)) return ua->BaseArtifact();
    const List<Base_artifact> listArt = Base_artifact::table.all();
    return size_t(slot) < listArt.size() ? listArt[size_t(slot)] : nullptr;
  }

  void UpdateUI() {
    const Ref<User_artifact> ua = artifactAt(selectIndex());
    const Ref<Base_artifact> row = rowAt(selectIndex());
    if (!row) setText(txtName, "????");
    else setText(txtName, !ua ? "" : ua->lv < 2 ? row->name : format("{0}+{1}", row->name, ua->lv - 1));
    // Must come before the two calls below, which both read the index.
    if (!ua) selectTabIndex = infoTab;
    tabController->OnSwitchTab(selectTabIndex);
    SelectTab(ua, row);
    UpdateSuperEquipIcon();
    UpdateCurRedStatus();
  }

  void SelectTab(const Ref<User_artifact>& ua, const Ref<Base_artifact>& row) {
    // Shows one panel and hides the other three. Only the visible one gets data; a hidden one
    // keeps its old data until its tab is opened. `data` is a pack because the info panel takes
    // the row as well.
    const auto offer = [&](const auto& panel, Tab its, const auto&... data) {
      show(panel, selectTabIndex == its);
      if (selectTabIndex == its) panel->SetData(data...);
    };
    offer(superEquipPropertyInfo, infoTab, ua, row);
    offer(superEquipAD, pointsTab, ua);
    offer(superEquipSoul, soulTab, ua);
    offer(superEquipWish, wishTab, ua);
  }

  void UpdateSuperEquipIcon() {
    constexpr uint32_t initColor = 0xFFFFFF, backColor = 0x785555;
    for (int slot = 0; slot < slots; ++slot) {
      const Ref<User_artifact> ua = artifactAt(slot);
      const Ref<Base_artifact> row = rowAt(slot);
      const Ref<Image>& image = superEquipRen[size_t(slot)];
      // An artifact not owned gets its picture only with status 1, drawn as grade 0. In other
      // cases the image keeps what it had.
      if (row && (ua || row->status == 1)) setPicture(image, artifactPicture(row->id, ua ? ua->lv : 0));
      image->tint = Colour(slot == selectIndex() ? initColor : backColor);
      setGrey(image, !ua);
    }
  }

  // Places the artifacts on a ring seen from above: nearer ones are lower and larger.
  void placeSlots() {
    for (int slot = 0; slot < slots; ++slot) {
      // The slot equal to `turned` has angle 0 and stands in front; the next one is a quarter turn
      // on, at the right edge.
      const float angle = (float(slot) - turned) * 2 * std::numbers::pi_v<float> / slots, near = std::cos(angle);
      const Ref<Image>& image = superEquipRen[size_t(slot)];
      // `near` runs from 1 in front to -1 at the back. The last term only acts on the front half,
      // so the front image stands out: 96 + 16 + 152 = 264 in size, against 96 at the sides and 80
      // at the back. The height works alike, with 66 in front, 34 at the sides and 12 at the back.
      image->wish.w = image->wish.h = 96 + 16 * near + 152 * std::max(near, 0.f);
      spinner->put(image, {50 + 37 * std::sin(angle), 34 + 22 * near + 10 * std::max(near, 0.f)});
    }
  }

  void SuperEquipSoulUp(float newFactor) {
    burst(superEquipRen[size_t(selectIndex())]);
    playKeySound("HeroExpUp");
    // A factor of 0 means there is none to show; the burst and the sound come in either case.
    if (newFactor == 0) return;
    setText(txtNum, format("×{0}", newFactor));
    popIn(txtNum);
    after(1.67, [this] { setText(txtNum, ""); });
  }

  static bool canGrow(int aid) { return artifacts()->IsCheckCurArtifactActivity(aid) || artifacts()->IsArtifactDiskRed(aid); }

  static bool canFeed(int aid) {
    // Feeding is worth a dot when the soul points have reached half of their maximum or some are
    // saved up.
    const bool hasSoul = Port_Artifact::IsCheckSoulMax(50) || Port_Artifact::IsCheckSoulSave();
    return artifacts()->IsSoulActived(aid) && artifacts()->IsChectSoulLvMax(aid) && hasSoul;
  }

  static bool hasWishNews(const User_artifact& ua) {
    // No wish can start until the finished one is collected, whichever artifact made it.
    if (const Ref<User_artifact_wish_log> over = artifacts()->GetUserArtifactWishOnWished()) return over->BaseData()->aid == ua.aid;
    // With nothing to collect, a running wish keeps the dot off for every artifact, whichever one
    // it belongs to.
    return !artifacts()->GetUserArtifactWishOnWishing() && artifacts()->IsCanWish(ua);
  }

  void UpdateCurRedStatus() {
    const Ref<User_artifact> ua = artifactAt(selectIndex());
    dotOn(*tab(pointsTab))->news = ua && canGrow(ua->aid);
    dotOn(*tab(soulTab))->news = ua && canFeed(ua->aid);
    dotOn(*tab(wishTab))->news = ua && hasWishNews(*ua);
    // Looks for news on the owned artifacts that aren't in front, to lead the player on to them
    // with the right arrow. If the slot in front holds none, this stays false.
    bool elsewhere = false;
    for (const Ref<User_artifact> other : artifacts()->queueNotSort)
      if (ua && other != ua && (canGrow(other->aid) || hasWishNews(*other))) elsewhere = true;
    dotOn(*btnRight)->news = elsewhere;
  }

  // Not wrapped to 0 to 3, because the ring follows the difference: from 3 to 4 it moves one
  // quarter on, while from 3 to 0 it would run back three.
  int turns = 0;     // quarter turns to the right, in all
  float turned = 0;  // follows `turns` smoothly
  int selectTabIndex = infoTab;
};

}  // namespace

DESCRIBE("zelq.ui.superequip.SuperEquipPropertyInfo", SuperEquipPropertyInfo, void, txtInfo, txtInfoY, objStats, txtRole, txtHeroes);
DESCRIBE("zelq.ui.superequip.SuperEquipController", SuperEquipController, ViewController, halo, spinner, superEquipRen, txtName, txtNum,
         btnLeft, btnRight, tabController, superEquipPropertyInfo, superEquipAD, superEquipSoul, superEquipWish, superEquipGetSoul,
         OnClickBtnLeft, OnClickBtnRight, OnClickSelectTab);

}  // namespace superequip
