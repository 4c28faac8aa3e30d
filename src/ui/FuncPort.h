// Small things that many screens share: limits for fast taps, icons by code, keys for the player's settings.
#pragma once
#include <map>

#include "engine/interface/widgets.h"
#include "framework/port.h"

class FuncPort : public Port {
 public:
  // Returns true if the last tap was less than so many seconds ago. isRead: only asks; isClear: the next tap counts in any case.
  bool NoTimeToNext(const std::string& key, float seconds, bool isClear = false, bool isRead = false);

  // Shows the icon of an item or a currency by its code: "i_1001:5" shows "icon/item/1001".
  static void ItemIcon(const Ref<Image>& image, std::string_view entry);
  static void MoneyIcon(const Ref<Image>& image, std::string_view name);

  // True: a popup opens over awards, which hide because they would show through. False: a dialog has closed.
  static inline Event<bool> onCovered;
  static void OnBeforeOpenUI(std::string_view uiViewName);
  static void OnBeforeCloseUI() { onCovered(false); }

  // --- not used by the game yet
  static std::string CareerIcon(int career, int quality) { return "icon/" + text(career) + text(quality); }
  static std::string CareerTexIcon(int career, int quality) { return "icon_career_tex/" + text(career) + text(quality); }
  static std::string Career2Icon(int career, int quality) { return CareerIcon(career + 5, quality); }
  static std::string Career2TexIcon(int career, int quality) { return CareerTexIcon(career + 5, quality); }
  static std::string AwardIcon(std::string_view award);  // for one entry, such as "i_1001:5"
  static void IconGuild(const Ref<Image>& image, std::string_view name) { setPicture(image, "icon/guild/" + std::string(name)); }
  static std::string GetPrefsKey(const std::string& key, bool uid);
  static void SetAntiAliasingDefault();

 private:
  std::map<std::string, double, std::less<>> timeDic;
};

// Not used by the game yet: the call to make once the dress-up view has closed.
inline Callback<const Any&> saveCallBack;
inline Any saveCallBackObj;
inline bool IsHas(const Callback<const Any&>&, const Any&) { return false; }
inline void clesrCB() {
  saveCallBack = {};
  saveCallBackObj = {};
}
