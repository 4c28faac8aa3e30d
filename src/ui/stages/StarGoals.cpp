/*
 * Shows up to as many star goals as the widget has texts, each with a star if it is reached.
 * Stages, biography passes and running battles are all turned into a StarMissionVO first, whose
 * two lists match by position, and StarMissionTip::setData draws it. Show opens the same widget in
 * a view of its own.
 */
#include "ui/stages/StarGoals.h"

#include "data/stages/PortBiography.h"
#include "ui/screens.h"

namespace {
class TipStarMissions : public UIViewController<StarMissionVO> {
 public:
  Ref<StarMissionTip> goals;
  void UpdateUI() override { goals->setData(*Data()); }
};
}  // namespace

DESCRIBE("StarMissionVO", StarMissionVO, void, status, infos);
DESCRIBE("StarMissionTip", StarMissionTip, void, starBgs, stars, texts);
DESCRIBE("zelq.ui.copy.Cell_TipCopyMission", Cell_TipCopyMission, StarMissionTip, showExtraInfo);
DESCRIBE("TipStarMissions", TipStarMissions, UIViewController<StarMissionVO>, goals);

StarMissionVO::StarMissionVO(const List<CopyMission_Vo>& missions, std::vector<std::string> status) : status(std::move(status)) {
  for (const Ref<CopyMission_Vo> mission : missions) infos.push_back(mission->info);
}

StarMissionVO::StarMissionVO(const BiographyPassVo& pass)
    : StarMissionVO(pass.baseData->listStarMission(), split(pass.starMissionStatus)) {}

void StarMissionTip::setData(const StarMissionVO& goals) {
  for (size_t i = 0; i < texts.size(); ++i) {
    // A missing status counts as not reached. With three slots, two goals and the status "1", the
    // first slot shows background and star, the second only its background, and the third nothing.
    const bool asked = i < goals.infos.size(), won = asked && i < goals.status.size() && goals.status[i] == "1";
    // starBgs and stars must be at least as long as texts, which sets the number of rounds.
    show(starBgs[i], asked);
    show(stars[i], won);
    setText(texts[i], asked ? goals.infos[i] : "");
  }
}

void StarMissionTip::Show(const StarMissionVO& goals) {
  // The view needs an object that outlives this call, and the caller's may be a temporary, as the
  // one from goalsOf is.
  const auto own = make<StarMissionVO>(goals);
  tellOrOpen("TipStarMissions", {.parent = container(Layer::Front), .data = own, .isAdd = true});
}

StarMissionVO Cell_TipCopyMission::goalsOf(const CopySelectChapterVO& stage) {
  // A stage without a record of the player gets an empty status, so its goals appear without
  // stars.
  return {stage.dataBase_Copy->listStarMission(),
          stage.dataUser_Copy ? stage.dataUser_Copy->starMissionStatus : std::vector<std::string>()};
}

void Cell_TipCopyMission::setDataPause(const List<CopyMission_Vo>& missions, const std::vector<std::string>& results,
                                       const std::vector<std::string>& progress) {
  StarMissionVO goals(missions, results);
  // Changes only the local copy of the texts: "Lose no hero" with the progress "0/1" becomes "Lose
  // no hero 0/1". The missions themselves keep theirs, so repeated calls don't pile up progress.
  for (size_t i = 0; i < goals.infos.size(); ++i) goals.infos[i] += " " + (showExtraInfo && i < progress.size() ? progress[i] : "");
  setData(goals);
}
