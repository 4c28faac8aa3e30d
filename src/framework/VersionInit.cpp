#include "framework/VersionInit.h"

#include <algorithm>
#include <regex>
#include <stdexcept>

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

std::string namedServer;

std::string namedAddress() { return namedServer.substr(namedServer.empty() ? 0 : namedServer.find("//") + 2); }

void nameServer(const std::string& typed, int port) {
  static const std::regex form(R"(\s*(?:(https?):?/+)?([\w.-]*\w)(:\d+)?(?:[\s/.,;].*)?)", std::regex::icase);
  std::smatch parts;
  if (!std::regex_match(typed, parts, form))
    throw std::runtime_error("\"" + typed + "\" is no server's address, as http://192.168.1.5:6080");
  const std::string scheme = parts[1].matched ? lower(parts[1].str()) : "http", host = parts[2];
  namedServer = scheme + "://" + host + (parts[3].matched ? parts[3].str() : scheme == "http" ? ":6080" : "");
  GlobalData::I()->SetServer(ServerVo(namedServer, host, port));
}

void VersionInit::Init() {
  const Ref<VersionVo> build = versionVo();
  static const LanguageType byDefault = build->languageType;
  const std::string key = GlobalData::PlayerLanguageKey(), stored = devicePrefs().get(key);
  std::string code = stored.empty() ? languageOfDevice() : stored;
  const auto isOffered = [&](const LanguageListLabelVo& language) { return language.isShow && language.key == code; };
  if (std::ranges::none_of(build->listVo, isOffered)) code = replaced(languageCode(byDefault), "-", "_");
  if (code != stored) devicePrefs().set(key, code);
  build->languageType = languageOf(code).value_or(LanguageType::zh_CN);

  presetData = [](GlobalData& data) {
    const VersionVo& build = *versionVo();
    if (!data.ServerVos.empty() && namedServer.empty()) data.SetServer(data.ServerVos.at(size_t(build.serverType)));
    data.DefalutLanguage = build.languageType;
  };
  GlobalData::I()->SetData();
  GlobalData::I()->currentLanguage();  // the first texts come before anybody asks for it

  std::vector<std::string> variants{lower(replaced(languageCode(build->languageType), "-", "_"))};
  if (build->dataBaseType == DataBaseType::zh_TW) variants.insert(variants.begin(), "zh_tw");
  chooseVariants(variants);
}
