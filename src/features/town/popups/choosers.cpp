// Two popups: one for the game's language, one for how fine its picture is.
#include <algorithm>

#include "data/player/User.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/popups/chips.h"
#include "framework/ApplicationManager.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace town {

// The default is the coarse value, so until something else answers, TipSharpness recommends by the
// processor's rank alone.
Question<int(int64_t)> firstQuality([](int64_t) { return 3; });

int rankOf(const DeviceInfo& device, const std::string& cpuModels) {
  constexpr int unranked = -1;
  const std::vector<std::string> entries = split(lower(cpuModels), ',');
  // An entry is a rank, a space and a model. Just its end has to match, without regard to case,
  // and the first match counts.
  const auto listed = std::ranges::find_if(entries, [&](const std::string& entry) { return entry.ends_with(lower(device.CpuModel)); });
  // An empty model would match any entry, since every text ends with the empty one. The rank is
  // the part before the first space: "4 MODEL" gives 4, while "-1 MODEL" or an unreadable rank
  // goes on to the estimate.
  if (!device.CpuModel.empty() && listed != entries.end())
    if (const int rank = as<int>(Json(listed->substr(0, listed->find(' '))), unranked); rank != unranked) return rank;
  // All three must hold. The memory is divided as a whole number: 4096000 gives 4000 and passes,
  // 4095999 gives 3999 and fails. Four cores are the fewest that pass.
  const bool strong = device.TotalMemory / 1024 >= 4000 && double(device.CpuFrequence) / 1024 / 1024 >= 2 && device.CpuCores > 3;
  return strong ? strongRank : strongRank - 1;
}

namespace {

struct LanguageListLabelVo {
  LanguageType type;
  const char* name;  // the language's name in that language
};
constexpr LanguageListLabelVo languages[] = {{LanguageType::en, "English"}, {LanguageType::zh_CN, "简体中文"}};

class TipLanguage : public UIViewController<> {
 public:
  std::vector<Ref<Button>> choices;

  // Lists the languages that the launch data names, or all if it names none. The current one comes first.
  void OnBeforeShow() override {
    listVo = listOf<int>(ApplicationManager::I()->launchData()["langList"].text());
    // The numbers come from outside and serve as indices into languages, so those out of range
    // must go before anything reads them.
    std::erase_if(listVo, [](int place) { return place < 0 || place >= int(std::size(languages)); });
    // Lists each entry of languages by its place, so a new language has to be added here too.
    if (listVo.empty()) listVo = {0, 1};
    const auto isPresent = [](int place) { return languages[place].type == GlobalData::I()->currentLanguage(); };
    // Keeps the order of the others: {0, 1} becomes {1, 0} if the second language is the current
    // one.
    std::ranges::stable_partition(listVo, isPresent);
    for (size_t i = 0; i < choices.size(); ++i) {
      show(choices[i], i < listVo.size());
      if (i < listVo.size()) setText(choices[i]->label, languages[listVo[i]].name);
    }
    // The current language is first if it is listed at all. If it is not, no button is selected
    // here.
    if (isPresent(listVo[0])) OnToogle(0);
  }
  // The index is a place among the buttons, and so in listVo, not in languages.
  void OnToogle(int index) {
    chosen = languages[listVo[size_t(index)]].type;
    for (size_t i = 0; i < choices.size(); ++i) choices[i]->kind = int(i) == index ? "red" : "plain";
  }
  void OnClickOk() {
    // With nothing new chosen there is no question and no logout.
    if (chosen == LanguageType::None || chosen == GlobalData::I()->currentLanguage()) return view->Close();
    tip()->ViewAnswer(say("Town/askLanguage"), {this, [this] {
                                                  view->Close();
                                                  // Must be set before initLoadTip, which would
                                                  // otherwise load the texts of the old language.
                                                  GlobalData::I()->currentLanguage(chosen);
                                                  initLoadTip();  // the loading screen needs its new texts immediately
                                                  // Comes before the logout, while the player is still
                                                  // in the town.
                                                  LocalRoleCreater::SavePos(true);
                                                  KestruneSDK::Instance()->logout(true);
                                                }});
  }

 private:
  std::vector<int> listVo;  // indices into `languages`
  LanguageType chosen = LanguageType::None;
};

class TipSharpness : public UIViewController<> {
 public:
  static constexpr int fine = 1, coarse = 3;
  std::vector<Ref<Button>> selects;  // coarse, fine
  Ref<Text> txtRecommend;
  std::string cpuModels;

  void OnBeforeShow() override {
    const Ref<DeviceInfo> device = DeviceInfo::deviceInfo();
    // Either sign is enough: a rank of 3 or more, or a default quality of 0 or 1, as lower numbers
    // are finer.
    const bool strong = rankOf(*device, cpuModels) >= strongRank || firstQuality(device->TotalMemory) <= fine;
    setText(txtRecommend, say(strong ? "Picture/fineSuits" : "Picture/coarseSuits"));
    // Marks the quality in use, which may differ from the recommended one. 0 counts as fine too.
    mark(GameSetting::ScreenQuality() <= fine);
  }
  void OnClickSelect(int isFine) {
    GameSetting::SetScreenQuality(isFine ? fine : coarse);
    GameSetting::IsHDR(isFine);
    mark(isFine);
  }

 private:
  void mark(bool isFine) {
    // The flag is the index, so selects must hold the coarse button at 0 and the fine one at 1.
    selects[isFine]->kind = "red";
    selects[!isFine]->kind = "plain";
  }
};

DESCRIBE("zelq.ui.tip.TipLanguage", TipLanguage, ViewController, choices, OnToogle, OnClickOk);
DESCRIBE("zelq.ui.tip.TipSharpness", TipSharpness, ViewController, selects, txtRecommend, cpuModels, OnClickSelect);

}  // namespace
}  // namespace town
