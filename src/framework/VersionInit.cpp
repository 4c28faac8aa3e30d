/*
 * Settles the language and hands it on. Init takes the stored code, or else one derived from the
 * device's currency, checks it against the build's list and stores the result. It then passes the
 * language to GlobalData through presetData, and to chooseVariants as a list of variants.
 * versionVo() loads one shared object, and Init overwrites its languageType, so later readers get
 * the language in use.
 */
#include "framework/VersionInit.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/prefs.h"

DESCRIBE_ENUM("ServerType", ServerType, hans);
DESCRIBE_ENUM("DataBaseType", DataBaseType, None, zh_TW);
DESCRIBE("LanguageListLabelVo", LanguageListLabelVo, void, name, key, sort, isShow);
DESCRIBE("VersionVo", VersionVo, void, listVo, filename, serverType, dataBaseType, languageType);

Question<void(const std::vector<std::string>&)> chooseVariants;

Ref<VersionVo> VersionInit::versionVo() {
  static const Ref<VersionVo> asset = makeFrom<VersionVo>(packagedData("Data/VersionVo"));
  return asset;
}

static std::string languageOfDevice() {
  constexpr std::pair<std::string_view, const char*> languages[] = {{"CNY", "zh-CN"}, {"HKD", "zh-TW"}, {"TWD", "zh-TW"},
                                                                    {"USD", "en"},    {"KRW", "ko"},    {"JPY", "ja"}};
  const std::string currency = device().currency();
  for (const auto& [coin, code] : languages)
    if (currency == coin) return code;
  return {};
}

void VersionInit::Init() {
  const Ref<VersionVo> build = versionVo();
  // Static, because languageType is overwritten below: a second Init would otherwise take the last
  // language for the build's default.
  static const LanguageType byDefault = build->languageType;
  const std::string key = GlobalData::PlayerLanguageKey(), stored = devicePrefs().get(key);
  std::string code = stored.empty() ? languageOfDevice() : stored;
  const auto isOffered = [&](const LanguageListLabelVo& language) { return language.isShow && language.key == code; };
  // Stored codes are checked too, so one that is not in the list or not shown gives way to the
  // default.
  if (std::ranges::none_of(build->listVo, isOffered)) code = replaced(languageCode(byDefault), "-", "_");
  if (code != stored) devicePrefs().set(key, code);
  build->languageType = languageOf(code).value_or(LanguageType::zh_CN);

  // Captures nothing and asks versionVo() when it runs, so it does not depend on Init's local
  // variables.
  presetData = [](GlobalData& data) {
    const VersionVo& build = *versionVo();
    if (!data.ServerVos.empty() && namedServer.empty()) data.SetServer(data.ServerVos.at(size_t(build.serverType)));
    data.DefalutLanguage = build.languageType;
  };
  GlobalData::I()->SetData();
  GlobalData::I()->currentLanguage();  // also sets the texts' language

  std::vector<std::string> variants{lower(replaced(languageCode(build->languageType), "-", "_"))};
  // With this database, zh_tw goes to the front: for zh-CN the list is zh_tw, zh_cn.
  if (build->dataBaseType == DataBaseType::zh_TW) variants.insert(variants.begin(), "zh_tw");
  chooseVariants(variants);
}
