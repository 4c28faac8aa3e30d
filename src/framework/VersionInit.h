// The build's own settings, and the language that the game begins in.
#pragma once
#include "framework/GlobalData.h"

struct LanguageListLabelVo {
  std::string name, key;  // shown; the language's stored code
  int sort = 0;
  bool isShow = true;  // offered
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
  // The language that the player chose, else his device's, else the build's. At the start and at every re-entry.
  static void Init();
};

extern Question<void(const std::vector<std::string>& variants)> chooseVariants;  // of the bundles
