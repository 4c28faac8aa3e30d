/*
 * Fills the team's slots one after another with uneven pauses, and moves a figure by a progress
 * value. StartShow runs showAll, which calls Iint once a round; index carries the place in the
 * line-up from call to call. The members have to be in roleVos before the first round, or that
 * round shows nobody.
 */
#include "spare/ui/loading.h"

#include <random>

#include "data/heroes/HeroTables.h"
#include "framework/Util.h"

DESCRIBE("LoadTeamUI", LoadTeamUI, void, zhiye, head, name, wait, star);
DESCRIBE("LoadProgressTeamUI", LoadProgressTeamUI, void, teamUIs, texture, StartShow, Iint);
DESCRIBE("LoadingMoveFairy", LoadingMoveFairy, void, fairyObj, initX, moveS, updateMove);

void LoadProgressTeamUI::StartShow() { run(showAll()); }

Routine LoadProgressTeamUI::showAll() {
  co_await seconds(.5);
  // Five rounds whatever the size of the team; Iint ends the routine early once the last member is
  // in.
  for (int i = 0; i < 5; ++i) {
    Iint();
    // The second round waits .2 to .5 seconds, the others .8 to 1.2, so the slots don't fill at an
    // even beat.
    const bool quick = i == 1;
    const double pause = std::uniform_real_distribution<double>(quick ? .2 : .8, quick ? .5 : 1.2)(chance());
    co_await seconds(pause);
  }
}

void LoadProgressTeamUI::Iint() {
  // Stops at the shorter list, so neither is read past its end; with an empty one nothing happens.
  if (index >= int(std::min(roleVos.size(), teamUIs.size()))) return;
  const LoadTeamMember& member = roleVos[size_t(index)];
  LoadTeamUI& slot = teamUIs[size_t(index)];
  setText(slot.name, member.nameInfo);
  // Careers count from 1 and the symbols from 0: career 3 takes texture[2]. A career outside the
  // list leaves the picture as it was.
  if (member.career > 0 && member.career <= int(texture.size())) setPicture(slot.zhiye, texture[size_t(member.career) - 1]);
  setPicture(slot.head, "icon/teamload/" + lower(member.urlPic));
  ::show(slot.wait, true);
  // The number of stars comes from the first row with the member's grow; without a row the stars
  // stay unchanged.
  if (const Ref<Base_grow> row = HeroTables::ListBaseGrow.first([&](const Base_grow& row) { return row.grow == member.grow; });
      row && slot.star)
    slot.star->have = row->star;
  if (++index == int(roleVos.size())) {
    TimeEnd = true;
    stopRoutines();
  }
}

void LoadingMoveFairy::updateMove(float value) {
  // With the default fields, a value of .5 puts the figure at -240 + 460 * .5 = -10, and 1 puts it
  // at 220.
  if (fairyObj) fairyObj->local.position.x = initX + moveS * as<float>(decimals(double(value), 2));
}
