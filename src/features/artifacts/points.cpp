// The constellation of an artifact: its points are activated, then lit again as stars in each grade.
#include <cmath>
#include <numbers>

#include "features/artifacts/panels.h"

namespace superequip {

// Draws an artifact's points as a constellation and lets the player first activate them, then
// light them as stars. SuperEquipADController switches from the activation panel to the star panel
// once all points are activated. Both panels find or create a SuperEquipPoint below their ring,
// hand it the artifact and the selected index, and receive taps through its callBack. The buttons
// only send requests: neither panel changes the artifact itself, so new progress appears with the
// next SetData.
DESCRIBE("zelq.ui.superequip.SuperEquipPointCell", SuperEquipPointCell, Button, grade, isChosen);
DESCRIBE("zelq.ui.superequip.SuperEquipPoint", SuperEquipPoint, Box);
DESCRIBE("zelq.ui.superequip.SuperEquipADController", SuperEquipADController, void, superEquipAct, superEquipDisk);
DESCRIBE("zelq.ui.superequip.SuperEquipActivity", SuperEquipActivity, void, ring, txtInfoOnly, txtInfoCondition, txtInfo, tick1, tick2,
         btnActivity, OnClickActivity);
DESCRIBE("zelq.ui.superequip.SuperEquipDisk", SuperEquipDisk, void, ring, obj_prop, img_prop, txt_prop_name, txt_prop, obj_art, img_nextArt,
         obj_upgradePanel, txt_succeed, txt_star_num, starCost, gradeCost, btn_upgrade, btn_upgradeEvo, obj_fullPanel, OnClickBtnUpgrade,
         OnClickArtUpgrade, OnClickLuck);

void SuperEquipADController::SetData(const Ref<User_artifact>& ua) {
  const bool hasDisk = Port_Artifact::IsUserArtifactActivedAll(*ua);
  show(superEquipAct, !hasDisk);
  show(superEquipDisk, hasDisk);
  hasDisk ? superEquipDisk->SetData(ua) : superEquipAct->SetData(ua);
}

// --- the constellation

void SuperEquipPointCell::paint(Painter& to) {
  // Indexed by grade, with 0 as the dark colour. Grades above 4 share the last entry: grade 6
  // gives min(6, 4) = 4.
  static constexpr uint32_t colours[] = {0x4B5A64, 0xD9AC55, 0x7CBEF5, 0xC79BFA, 0xFF7F6C};
  const Colour colour(colours[std::min(size_t(grade), std::size(colours) - 1)]);
  // Drawn first so that it lies beneath the star. It reaches 24 units beyond the cell on each side
  // and has the same tint for every grade above 0.
  if (grade > 0) to.draw(pictures().kit("glow").sprite, {at.x - 24, at.y - 24, at.w + 48, at.h + 48}, Colour(colours[1], .3f));
  paintSymbol(to, "round-star", {at.x + 4, at.y + 4, at.w - 8, at.h - 8}, grade > 0 ? Colour(theme::brassPale) : colour, colour);
  if (isChosen) paintKit(to, "sel", {at.x - 7, at.y - 7, at.w + 14, at.h + 14});
  paintChildren(to);
}

// Creates the constellation on the first call and returns the same one afterwards, so the panels
// can ask for it by its place instead of keeping a reference.
Ref<SuperEquipPoint> SuperEquipPoint::in(const Ref<SceneObject>& place) {
  const Ref<SuperEquipPoint> known = place->getBelow<SuperEquipPoint>();
  return known ? known : hang(put<SuperEquipPoint>(*place->box, "points"), hangFull());
}

// Returns a point's place, in fractions of the box. Each artifact has other points closer to the middle, and so a shape of its own.
static Vec2 placeOfPoint(int aid, int point, int count) {
  // Spreads the points evenly around the middle. With 8 points, point 2 has a quarter turn: sine
  // 1, cosine 0, so a reach of .39 puts it at (.89, .5).
  const float angle = 2 * std::numbers::pi_v<float> * float(point) / float(count);
  // Every (aid + 1)th point gets the short reach. For aid 2 these are the points 2, 5, 8 and so
  // on.
  const float reach = (point + 1) % (aid + 1) == 0 ? .23f : .39f;
  return {.5f + reach * std::sin(angle), .5f - reach * std::cos(angle)};
}

// Cells are created as needed and then reused for other artifacts. The list never shrinks; cells
// beyond the artifact's own count are hidden.
void SuperEquipPoint::SetData(const Ref<User_artifact>& ua, int curSelectPoint) {
  const int count = int(ua->spec.size());
  userArtifact = ua;
  for (int i = int(points.size()); i < count; ++i) {
    points.push_back(put<SuperEquipPointCell>(*this, "point" + text(i)));
    // A cell keeps its index for life, so i can be captured. callBack is read at the time of the
    // tap, so a callback that was set later still applies.
    points.back()->onClick.add(this, [this, i] { callBack(i); });
  }
  for (int i = 0; i < int(points.size()); ++i) {
    const Ref<SuperEquipPointCell>& cell = points[size_t(i)];
    const Vec2 place = placeOfPoint(ua->aid, i, count);
    // In grade 1 each point has its own state. In higher grades the stars are lit in order, so the
    // first sort() of them are lit.
    const bool isLit = ua->lv > 1 ? i < ua->sort() : Port_Artifact::StateOf(*ua, i) == Port_Artifact::activated;
    show(hang(cell, {place, place, {.5f, .5f}}, 56, 56), i < count);
    // A star that isn't lit yet keeps the colour of the grade before. With lv 3 and sort() 2,
    // cells 0 and 1 get grade 3 and the others 2; with lv 1 the unlit ones get 0, which is dark.
    cell->grade = isLit ? ua->lv : ua->lv - 1;
    cell->isChosen = i == curSelectPoint;
    sparkle(cell, Port_Artifact::StateOf(*ua, i) == Port_Artifact::ready);
  }
}

void SuperEquipPoint::paint(Painter& to) {
  constexpr int dots = 12;
  if (!userArtifact) return;
  // Each entry joins two points, counted from 1: "1_3" connects the cells 0 and 2.
  for (const std::string& line : split(userArtifact->BaseArtifact()->line)) {
    const std::vector<std::string> ends = split(line, '_');
    const int a = as<int>(ends.front()) - 1, b = as<int>(ends.back()) - 1;
    // PointObject returns null for an index outside the list, negative ones included, so such a
    // line is left out.
    if (!PointObject(a) || !PointObject(b)) continue;
    // The lower state of the two ends decides, so one end that is short of activated keeps the
    // whole line faint.
    const bool isLit =
        std::min(Port_Artifact::StateOf(*userArtifact, a), Port_Artifact::StateOf(*userArtifact, b)) == Port_Artifact::activated;
    const Colour colour(0xF6DA94, isLit ? 1 : 75 / 255.f);
    const Vec2 from = PointObject(a)->at.middle(), until = PointObject(b)->at.middle();
    // Runs from 1 to 11, which leaves out both ends: the dots lie at 1/12 to 11/12 of the way.
    for (int dot = 1; dot < dots; ++dot) {
      const Vec2 spot = from + (until - from) * (float(dot) / dots);
      paintSymbol(to, "plain-circle", {spot.x - 2.5f, spot.y - 2.5f, 5, 5}, colour, colour, false);
    }
  }
  // The cells come after the lines so that they cover them.
  paintChildren(to);
}

// --- activating

// Selects the first point that is ready or, if there is none, the first locked one.
void SuperEquipActivity::SetData(const Ref<User_artifact>& ua) {
  // Must be worked out before user_artifact is replaced, or the comparison would always hold.
  const bool stays = Asking::isUnseen() && user_artifact == ua;  // a refresh in the background keeps the selected point
  user_artifact = ua;
  SuperEquipPoint::in(ring)->callBack = {this, &SuperEquipActivity::SelectPoint};
  auto first = std::ranges::find(ua->spec, "1");
  if (first == ua->spec.end()) first = std::ranges::find(ua->spec, "0");
  // If no point is ready or locked, point 0 is selected. For the states "0", "1", "0" the result
  // is index 1.
  if (!stays) curSelectPoint = first == ua->spec.end() ? 0 : int(first - ua->spec.begin());
  SelectPoint(curSelectPoint);

  const std::vector<int> award = ua->BaseArtifact()->ListAward();
  const int activated = Port_Artifact::GetActivityNum(*ua);
  setText(txtInfo, say("Artifact/pointBonuses", award.at(0), award.at(1), award.at(2), award.at(3)));
  // The first and third numbers are how many activated points each bonus needs. The at() calls
  // above have already thrown if the list has fewer than four entries, so plain indexing is enough
  // here.
  tick1->box->alpha = activated >= award[0] ? 1 : .15f;
  tick2->box->alpha = activated >= award[2] ? 1 : .15f;
}

// Serves both SetData and the taps on the constellation. It redraws the constellation too, because
// the selection mark has to move.
void SuperEquipActivity::SelectPoint(int point) {
  curSelectPoint = point;
  SuperEquipPoint::in(ring)->SetData(user_artifact, point);
  const Ref<Base_artifact_spec> spec = Port_Artifact::SelectFirstBase(listOf<int>(user_artifact->BaseArtifact()->spec).at(size_t(point)));
  // Capped at the required number, so 7 of 5 is shown as 5/5.
  const int progress = std::min(artifacts()->GetArtifactSpecNum(spec->tipType), as<int>(spec->param));
  const bool isForRole = !spec->spec_role.empty();
  const std::string bonus = statLines(Property(isForRole ? spec->spec_role : spec->spec_pet), "");
  setText(txtInfoOnly, isForRole ? say("Artifact/leaderBonus", bonus) : say("Artifact/heroesBonus", bonus));
  // The progress takes the place of the "#" in the condition: "Own # heroes" with 3 of 5 becomes
  // "Own 3/5 heroes". OnClickActivity shows this same text when the point isn't ready.
  setText(txtInfoCondition, join(splitAll(spec->open, "#"), format("{0}/{1}", progress, spec->param)));

  const Port_Artifact::PointState state = Port_Artifact::StateOf(*user_artifact, point);
  setText(btnActivity->label, state == Port_Artifact::locked  ? say("Artifact/pointNotYet")
                              : state == Port_Artifact::ready ? say("Artifact/activate")
                                                              : say("Artifact/activated"));
  setGrey(btnActivity, state != Port_Artifact::ready);
}

void SuperEquipActivity::OnClickActivity() {
  if (Port_Artifact::StateOf(*user_artifact, curSelectPoint) != Port_Artifact::ready) return tip()->ViewSys(txtInfoCondition->text);
  // Fetched before the request, because another point may be selected by the time the answer
  // arrives.
  const Ref<SuperEquipPointCell> point = SuperEquipPoint::in(ring)->PointObject(curSelectPoint);
  api(this, "Artifact.add_artifact_spec", {{"aid", user_artifact->aid}, {"num", curSelectPoint}}, [point] {
    weakNext("SuperEquipActivBtn");
    burst(point);
    playKeySound("HeroExpUp");
  });
}

// --- stars and grades

std::string SuperEquipDisk::NextUpgradeItem(const User_artifact& ua) {
  // sort() counts the lit stars and so is also the index of the next one. A grade's price is
  // looked up only when no star is left.
  if (const Ref<Base_artifact_star_upgrade> star = Port_Artifact::Star(ua, ua.sort())) return star->cost;
  const Ref<Base_artifact_upgrade> grade = Port_Artifact::NextGrade(ua);
  return grade ? grade->cost : "";
}

// The conditions read the members when they are checked, so they follow each new selection. The
// price of a star is checked only if the selected star is the next one, which gives the player one
// reason at a time.
void SuperEquipDisk::onCreate() {
  needs(btn_upgrade, this,
        [this](bool tell) { return (curSelect == _ua->sort() || unmet(tell, "Artifact/starsInOrder")) && starCost->canPay(tell); });
  needs(btn_upgradeEvo, gradeCost.get(), &CostLine::canPay);
}

void SuperEquipDisk::SetData(const Ref<User_artifact>& ua, int index) {
  // A refresh of the same artifact in the background keeps the selected star. This has to be
  // decided before _ua is replaced.
  if (index < 0 && Asking::isUnseen() && _ua == ua) index = curSelect;
  _ua = ua;
  // When all stars are lit, sort() can be one past the end: with 8 of 8 lit, star 7 is selected.
  curSelect = index >= 0 ? index : std::min(ua->sort(), int(ua->spec.size()) - 1);
  const Ref<SuperEquipPoint> stars = SuperEquipPoint::in(ring);
  stars->callBack = {this, [this](int position) { SetData(_ua, position); }};
  // In grade 1 no point is marked, as there are only activated points and no stars to choose.
  stars->SetData(ua, ua->lv > 1 ? curSelect : -1);

  // Price, luck and chance belong to the next star, whichever star is selected. Only
  // SetPropertyDisplay follows the selection.
  const Ref<Base_artifact_star_upgrade> star = Port_Artifact::Star(*ua, ua->sort());
  const Ref<Base_artifact_upgrade> grade = Port_Artifact::NextGrade(*ua);
  show(obj_upgradePanel, star || grade);
  show(obj_fullPanel, !star && !grade);
  show(btn_upgrade, bool(star));
  show(btn_upgradeEvo, !star);
  (star ? starCost : gradeCost)->set(NextUpgradeItem(*ua));
  (star ? gradeCost : starCost)->set("");
  setText(txt_star_num, star ? say("Artifact/starLuck", ua->luck) : "");
  setText(txt_succeed, star ? say("Artifact/chance", star->per) : "");
  show(obj_art, bool(grade));
  if (grade) setPicture(img_nextArt, artifactPicture(ua->aid, grade->lv));
  SetPropertyDisplay();
}

void SuperEquipDisk::SetPropertyDisplay() {
  const Ref<Base_artifact_star_upgrade> star = Port_Artifact::Star(*_ua, curSelect);
  show(obj_prop, bool(star));
  if (!star) return;
  const bool isForRole = !star->property_role.empty();
  const Property stats(isForRole ? star->property_role : star->property_hero);
  // Takes the first stat above 0 in the order of shownStats: with pDef 12 and mAtk 5, pDef is
  // shown. If none is above 0, the first entry stands in.
  const auto given = std::ranges::find_if(shownStats, [&](const ShownStat& each) { return stats.*each.value > 0; });
  const ShownStat& stat = given == std::end(shownStats) ? shownStats[0] : *given;
  img_prop->symbol = stat.symbol;
  setText(txt_prop_name, (isForRole ? say("Artifact/leader") : say("Artifact/heroes")) + Property::GetFieldName(stat.field));
  setText(txt_prop, format("<color=#{0}>+{1}</color>", curSelect == _ua->sort() ? "38BF13FF" : "99603BFF", stats.*stat.value));
}

void SuperEquipDisk::OnClickBtnUpgrade() {
  const Ref<Base_artifact_star_upgrade> star = Port_Artifact::Star(*_ua, curSelect);
  if (!star) return;
  // The star is captured because the selection may change before the answer. An unsuccessful try
  // is a normal answer and shows the luck instead.
  api(this, "Artifact.artifact_star_lvup", {{"aid", _ua->aid}}, [this, star](const Json& reply) {
    if (!reply.has("isSuccess")) return;
    if (reply["isSuccess"] == 1) {
      // The star's sort counts from 1, the cells from 0.
      burst(SuperEquipPoint::in(ring)->PointObject(star->sort - 1));
      playKeySound("HeroExpUp");
    } else tip()->ViewSys(say("Artifact/starDark", star->luck));
  });
  // Runs right after sending, without waiting for the result.
  OnClickUpgrade(_ua);
}

static void celebrateGrade(const Ref<User_artifact>& ua) { OpenUI("SuperEquipUpgradeSucceed", {container(Layer::Front), Any(ua), true}); }

// Relies on SetData to show this button only when no star of the grade is left. The artifact is
// captured by itself, so the popup shows the upgraded one even if the panel has moved on.
void SuperEquipDisk::OnClickArtUpgrade() {
  if (!Port_Artifact::NextGrade(*_ua)) return tip()->ViewSys(say("Artifact/highestGrade"));
  api(this, "Artifact.artifact_star_upgrade", {{"aid", _ua->aid}}, [ua = _ua] { celebrateGrade(ua); });
}

void SuperEquipDisk::TestSucceed() const { celebrateGrade(_ua); }

}  // namespace superequip
