// The settings: those that this device keeps, the sound switches that the server keeps, and the offer to bind a guest's account.
#pragma once
#include "data/player/User_options.h"
#include "framework/port.h"
#include "net/api.h"

class OptionBLL : public Port {
 public:
  using Place = SoundPlace;
  Ref<User_options> user;  // null until the server has sent it

  OptionBLL();
  void InitSetting();
  static int qualityFor(int64_t totalMemory);  // totalMemory in kilobytes; 0 is the best quality
  void Load(const Json& json);
  void Save(Reply cb = {});

  // --- settings of this device; GameSetting changes them
  float SoundVolBG() const;
  float SoundVolEff() const;
  bool isHDR() const;
  int ScreenQuality() const;
  bool IsFreeDir_UI() const;

  Place currentPlace() const { return place; }
  void currentPlace(Place to) { SetPlaceSoundStatus(place = to); }
  void SetPlaceSoundStatus(Place of) const;
  void SetPlaceSoundStatus(Place of, bool val) const;

  void ShowTipBind();
  void ToBindGoogle(Reply cb = {});

 private:
  void comeToScene();
  void remember() const;
  void bound(const Json& reply, const Reply& cb);
  Place place = Place::Town;
};
inline Ref<OptionBLL> optionPort() { return port<OptionBLL>(); }
