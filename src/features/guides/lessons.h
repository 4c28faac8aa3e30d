// The tutorial's scripts: lists of steps. A step begins when a screen sends one of its keys.
#pragma once
#include "features/guides/GuideLayer.h"
#include "services/Language.h"

namespace guides {

struct SLGTutorialStep : Pointing {
  std::vector<std::string> currBefor;  // the keys that begin it; none: any key
  std::function<void()> nextFunc;      // runs when the step is shown
  std::function<bool()> IsCandNextFunc;
  bool mask = false, touchPierced = false, isHideFinger = false, isShowSkipBtn = true;
  bool end = false;  // after this step, the tutorial hides instead of going on

  SLGTutorialStep&& after(std::string key) && {
    currBefor.push_back(std::move(key));
    return std::move(*this);
  }
  SLGTutorialStep&& doing(std::function<void()> action) && {
    nextFunc = std::move(action);
    return std::move(*this);
  }
  SLGTutorialStep&& last() && {
    end = true;
    return std::move(*this);
  }
  SLGTutorialStep&& unmasked() && {
    mask = false;
    return std::move(*this);
  }
  SLGTutorialStep&& round() && {
    emptyType = EmptyType::Circle;
    return std::move(*this);
  }
};
using Steps = std::vector<SLGTutorialStep>;

struct Teach_Step {
  Steps start = {};
  Steps continuation = {};  // for players who have just finished the previous lesson; empty: they also get `start`
  const Steps& getData(int mainAgain) const { return mainAgain && !continuation.empty() ? continuation : start; }
};

Teach_Step Teach_Step_GetHero(int index);
Teach_Step Teach_Step_ToFormation(int chapter);
Teach_Step Teach_Step_FormationToFight(int chapter);
Teach_Step Teach_Step_ToFightNext(const std::string& fightEndBtn, int copyNum);
Teach_Step Teach_Step_LvUpTowerBuilding(int chapter);
Teach_Step Teach_Step_End();
Teach_Step Teach_Step_ToFormationOnMap(int chapter, bool tellsOfCounters);

Ref<SceneObject> findPassFunc(int chapter, int pass);  // a stage on the map; null: it isn't in sight

inline constexpr int firstHero = 1003;  // the hero that the first lesson gives

// Pieces of the scripts.
namespace lesson {
SLGTutorialStep talk(TextId text);
SLGTutorialStep press(std::string name, std::string path);
SLGTutorialStep press(std::string name, Finder finder);
SLGTutorialStep wait(std::string name);  // nothing can be touched
SLGTutorialStep freely(std::string name);
SLGTutorialStep goBack();
SLGTutorialStep placeCard(const char* list, const char* words);
Steps joined(Steps first, const Steps& then, size_t from = 0);
}  // namespace lesson

}  // namespace guides
