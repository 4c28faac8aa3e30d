// The stats that artifacts add to the leader and to all other heroes.
#include "data/heroes/growth.h"
#include "engine/core/answer.h"
#include "features/artifacts/Port_Artifact.h"

// Works out the same three bonuses for another player's records. Passing false keeps these sums
// out of the caches, which belong to the player's own artifacts. No records give an empty
// Property.
static Property bonusOfOthers(const Json& records, bool mainRole) {
  const Ref<Port_Artifact> port = artifacts();
  List<User_artifact> theirs;
  for (const Json& record : records.items()) theirs.add(makeFrom<User_artifact>(record));
  if (!port || theirs.empty()) return {};
  return (port->GetArtifactPropertyAll(theirs, false) + port->GetUserDiskProperty(theirs, false) +
          port->GetUserDiskUpgradeProperty(theirs, false))
      .of(mainRole);
}

// Pairs each question about bonuses with the function that answers it. The player's own sums go
// through the caches, and without the port the answer is an empty Property.
static const Answer strengthensHeroes[]{
    {artifactsBonus,
     [](bool mainRole) {
       return artifacts() ? artifacts()->GetArtifactPropertyAll(artifacts()->queueNotSort, true).of(mainRole) : Property();
     }},
    {artifactDiskBonus,
     [](bool mainRole) {
       return artifacts() ? artifacts()->GetUserDiskProperty(artifacts()->queueNotSort, true).of(mainRole) : Property();
     }},
    {artifactUpgradeBonus,
     [](bool mainRole) {
       return artifacts() ? artifacts()->GetUserDiskUpgradeProperty(artifacts()->queueNotSort, true).of(mainRole) : Property();
     }},
    {othersArtifactsBonus, bonusOfOthers},
};

void StatPair::add(const std::string& ofRole, const std::string& ofHeroes) {
  role = role + Property(ofRole);
  heroes = heroes + Property(ofHeroes);
}

// The award list holds two pairs of a number of points and a percentage. The higher pair is tested
// first, since its points also satisfy the lower one. With 4, 10, 8, 25, eight points give 1.25,
// five give 1.1 and three give 1.
static float factorOfPoints(const Base_artifact& row, int points) {
  const std::vector<int> award = row.ListAward();
  if (award.size() < 4) return 1;
  if (points >= award[2]) return 1 + float(award[3]) / 100;
  return points >= award[0] ? 1 + float(award[1]) / 100 : 1;
}

StatPair Port_Artifact::GetArtifactProperty(const User_artifact& ua) {
  StatPair sum;
  const Ref<Base_artifact> row = ua.BaseArtifact();
  if (!row) return sum;
  const std::vector<int> points = listOf<int>(row->spec);
  // The position in the row's list is also the index of the point's mark in `ua`, so both lists
  // must keep the same order.
  for (size_t i = 0; i < points.size(); ++i)
    if (const Ref<Base_artifact_spec> spec = SelectFirstBase(points[i]); spec && StateOf(ua, int(i)) == activated)
      sum.add(spec->spec_role, spec->spec_pet);
  // The factor applies to the whole sum, not just to the points that reached the threshold.
  return sum * factorOfPoints(*row, GetActivityNum(ua));
}

StatPair Port_Artifact::GetArtifactPropertySoul(int aid, int slv) {
  StatPair sum;
  const Ref<Base_artifact_soul> present = SelectFirstBaseSoul(aid, slv);
  if (!present) return sum;
  const List<Base_artifact_soul> levels = SelectBaseSouls(aid);
  // Adds up the levels from 0 to slv, so level 2 takes three rows. They are taken by position,
  // which needs the table to list them in order of level. Only the factor of the present level
  // then multiplies the sum.
  for (size_t i = 0; i < levels.size() && int(i) <= slv; ++i) sum.add(levels[i]->property_role, levels[i]->property_pet);
  return sum * present->sp;
}

StatPair Port_Artifact::GetDiskProperty(const User_artifact& ua) {
  StatPair sum;
  if (ua.lv < 2) return sum;
  Base_artifact_star_upgrade::table.each([&](const Base_artifact_star_upgrade& star) {
    // All stars of earlier grades are lit, and in the present grade those up to ua.sort(). At
    // grade 3 with two lit, that is all of grade 2 and the first two of grade 3. Unlike in Star,
    // the artifact's id must match as well.
    const bool isLit = star.lv < ua.lv || (star.lv == ua.lv && star.sort <= ua.sort());
    if (star.aid == ua.aid && isLit) sum.add(star.property_role, star.property_hero);
  });
  return sum;
}

// Adds every grade row up to the present one. Rows are matched by grade alone, so artifacts of
// equal grade get equal sums.
StatPair Port_Artifact::GetUpgradeProperty(const User_artifact& ua) {
  StatPair sum;
  if (ua.lv < 2) return sum;
  Base_artifact_upgrade::table.each([&](const Base_artifact_upgrade& grade) {
    if (grade.lv <= ua.lv) sum.add(grade.property_role, grade.property_hero);
  });
  return sum;
}

// kept: where the sum is cached; null: nowhere
static StatPair sumOver(const List<User_artifact>& list, StatPair (*bonus)(const User_artifact&), std::optional<StatPair>* kept) {
  // A kept sum is returned without a look at `list`. A caller that passes a cache must therefore
  // pass the player's own artifacts, and Load must reset the cache when they change.
  if (kept && *kept) return **kept;
  StatPair sum;
  for (const Ref<User_artifact> ua : list) sum = sum + bonus(*ua);
  if (kept) *kept = sum;
  return sum;
}

StatPair Port_Artifact::GetArtifactPropertyAll(const List<User_artifact>& list, bool isPlayer) {
  const auto pointsAndSoul = [](const User_artifact& ua) { return GetArtifactProperty(ua) + GetArtifactPropertySoul(ua.aid, ua.slv); };
  return sumOver(list, pointsAndSoul, isPlayer ? &selfPro : nullptr);
}

StatPair Port_Artifact::GetUserDiskProperty(const List<User_artifact>& list, bool isPlayer) {
  return sumOver(list, GetDiskProperty, isPlayer ? &caheUserDiskProperty : nullptr);
}

// The type of the second argument picks the overload: `true` gives the player's cached sum above,
// while 1 gives the uncached bonus of the artifact with id 2.
StatPair Port_Artifact::GetUserDiskProperty(const List<User_artifact>& list, int index) {
  StatPair sum;
  for (const Ref<User_artifact> ua : list)
    if (index == anyArtifact || ua->aid == index + 1) sum = sum + GetDiskProperty(*ua);
  return sum;
}

StatPair Port_Artifact::GetUserDiskUpgradeProperty(const List<User_artifact>& list, bool isPlayer) {
  return sumOver(list, GetUpgradeProperty, isPlayer ? &caheUserUpgradeProperty : nullptr);
}
