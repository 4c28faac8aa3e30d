// A fighter's looks: portrait, model and dress.
#pragma once
#include <string>

class User_pet;

class HeroLooks {
 public:
  std::string CurUrlPic() const;
  std::string curAssetBundle() const;
  std::string CurUrlSwf() const;
  std::string CurDressIcon() const;
  std::string urlPic, assetBundle, urlSwf;  // if set, they replace the fighter's own

 private:
  const User_pet& me() const;
};
