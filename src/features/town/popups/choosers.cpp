// Two choices about the device: its language and how fine its picture is.
#include <algorithm>

#include "engine/io/localisation.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/town/popups/chips.h"
#include "framework/ApplicationManager.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "ui/screens.h"

namespace town {

int rankOf(const DeviceInfo& device, const std::string& cpuModels) {
  constexpr int unranked = -1;
  const std::vector<std::string> entries = split(lower(cpuModels), ',');
  const auto listed = std::ranges::find_if(entries, [&](const std::string& entry) { return entry.ends_with(lower(device.CpuModel)); });
  if (!device.CpuModel.empty() && listed != entries.end())
    if (const int rank = as<int>(Json(listed->substr(0, listed->find(' '))), unranked); rank != unranked) return rank;
  const bool strong = device.TotalMemory / 1024 >= 4000 && double(device.CpuFrequence) / 1024 / 1024 >= 2 && device.CpuCores > 3;
  return strong ? strongRank : strongRank - 1;
}

namespace {

struct LanguageListLabelVo {
  LanguageType type;
  const char* name;  // in itself
};
constexpr LanguageListLabelVo languages[] = {{LanguageType::en, "English"}, {LanguageType::zh_CN, "简体中文"}};

class TipLanguage : public UIViewController<> {
 public:
  std::vector<Ref<Button>> choices;

  void OnBeforeShow() override {
    const std::vector<int> allowed = listOf<int>(ApplicationManager::I()->launchData()["langList"].text());  // empty: all
    for (int i = 0; i < int(std::size(languages)); ++i) {
      setText(choices[size_t(i)]->label, languages[i].name);
      show(choices[size_t(i)], allowed.empty() || std::ranges::count(allowed, i));
      if (languages[i].type == GlobalData::I()->currentLanguage()) OnToogle(i);
    }
  }
  void OnToogle(int index) {
    chosen = languages[index].type;
    for (size_t i = 0; i < choices.size(); ++i) choices[i]->kind = int(i) == index ? "red" : "plain";
  }
  void OnClickOk() {
    if (chosen == LanguageType::None || chosen == GlobalData::I()->currentLanguage()) return view->Close();
    tip()->ViewAnswer(say(8088), {this, [this] {
                                    view->Close();
                                    GlobalData::I()->currentLanguage(chosen);
                                    LocalRoleCreater::SavePos(true);
                                    KestruneSDK::Instance()->logout(true);
                                  }});
  }

 private:
  LanguageType chosen = LanguageType::None;
};

class TipSharpness : public UIViewController<> {
 public:
  static constexpr int fine = 1, coarse = 3;
  std::vector<Ref<Button>> selects;  // coarse, fine
  Ref<Text> txtRecommend;
  std::string cpuModels;

  void OnBeforeShow() override {
    const bool strong = rankOf(*DeviceInfo::deviceInfo(), cpuModels) >= strongRank;
    setText(txtRecommend, term(strong ? "Picture/fineSuits" : "Picture/coarseSuits"));
    mark(GameSetting::ScreenQuality() <= fine);
  }
  void OnClickSelect(int isFine) {
    GameSetting::SetScreenQuality(isFine ? fine : coarse);
    GameSetting::IsHDR(isFine);
    mark(isFine);
  }

 private:
  void mark(bool isFine) { selects[isFine]->kind = "red", selects[!isFine]->kind = "plain"; }
};

DESCRIBE("zelq.ui.tip.TipLanguage", TipLanguage, ViewController, choices, OnToogle, OnClickOk);
DESCRIBE("zelq.ui.tip.TipSharpness", TipSharpness, ViewController, selects, txtRecommend, cpuModels, OnClickSelect);

}  // namespace
}  // namespace town
