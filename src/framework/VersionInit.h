// The build's own settings, and the language that the game begins in.
#pragma once
#include "framework/GlobalData.h"

struct LanguageListLabelVo {
  std::string name, key;  // name: as players read it; key: the stored code
  int sort = 0;
  bool isShow = true;  // players can choose it
};

enum class ServerType { hans };
enum class DataBaseType { None, zh_TW };

class VersionVo : public Object {
 public:
  std::vector<LanguageListLabelVo> listVo;
  std::string filename = "文件名";
  ServerType serverType = ServerType::hans;
  DataBaseType dataBaseType = DataBaseType::None;
  LanguageType languageType = LanguageType::zh_CN;
};

struct VersionInit {
  static Ref<VersionVo> versionVo();
  // Sets the language: the player's choice, or the device's, or the build's. Runs at the start and after each logout.
  static void Init();
};

extern Question<void(const std::vector<std::string>& variants)> chooseVariants;  // sets which language variants of bundles are used
