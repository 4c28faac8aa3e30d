// How a fighter looks: his portrait, and the model that is loaded for him.
#pragma once
#include <string>

class User_pet;

class HeroLooks {
 public:
  std::string CurUrlPic() const;
  std::string curAssetBundle() const;
  std::string CurUrlSwf() const;
  std::string CurDressIcon() const;
  std::string urlPic, assetBundle, urlSwf;  // instead of his own, when set

 private:
  const User_pet& me() const;
};
