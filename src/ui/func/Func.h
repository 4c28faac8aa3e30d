// What the screens' texts and looks are made with: amounts, times, prices with their icons, colours of quality.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/motion/ease.h"

struct DateTime {
  int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
  int weekday() const;  // Sunday is 0
  bool operator==(const DateTime&) const = default;
};

struct CommonCellData;

namespace Func {

// --- numbers
std::string NumbStr2String(const std::string& value, int dec = -1);  // with so many decimals; -1: as many as it has
std::string Obj2StringNumber(const Json& value, int dec = -1);
std::string NumAddUint(double num, bool isCN = false);  // 1.23K; isCN: in ten thousands
std::string NumAddUintComm(double num);                 // in ten thousands, never rounded up
float ToFloat2(float value);
int GetLength(std::string_view text);  // a name's width: what isn't ASCII counts twice
bool isMobile(std::string_view text);
void CreateText(const std::string& path, const std::string& info, bool add);  // a file of the player's

// --- how long
std::string dateFormat(std::string_view format, int64_t time, bool onlyShowDay = false,
                       bool showBefor = false);  // "h:m:s", "d/h/m/s", "about", …
std::string dateFormatDay(int64_t time);         // its two largest units
std::string FormatTimeLeast(int64_t timeleast, std::string_view ext = {});
std::string formationLastDay(int64_t time);  // how old a record is
std::string LeaveTip(int64_t timeLogin);     // when a friend was last here
std::string WeekDayToString(int day);
inline std::string WeekDayToString(const DateTime& date) { return WeekDayToString(date.weekday()); }

// --- when. The game's calendar is the server's; these say so where they mean the device's.
DateTime GetTime(int64_t stamp);
int64_t GetServerUnixTimestamp();               // when the server's day began
int64_t GetCurDateMonday();                     // the start of the coming Monday
constexpr int worthwhile = 900;                 // seconds for which a thing must stay to be sold
bool dayEndsSoon();                             // midnight brings it anew before that
DateTime StampToDateTime(int64_t stamp);        // the device's
int64_t DateTimeToStamp(const DateTime& time);  // the device's
int64_t GetCurDateZero();                       // the device's
int64_t getLocalTimeStamp();
int64_t GetUnixTimestamp();  // milliseconds

// --- prices and rewards in texts
std::string MoneyItem2Icon(std::string_view code, int size = 0);
std::string MoneyItemToIcon(std::string_view awards, int size = 0, std::string_view mid = {}, bool isChangeNum = false,
                            std::string_view lastEmpty = {});
std::string StrToIconTxt(std::string_view items, char split = ',', std::string_view space = {}, int size = 0, bool showHas = false);
std::string GetIconRichText(std::string_view text);  // "#gold|30#" becomes its icon
std::string GetNameRichText(std::string_view text);  // "#pf_1030|5#" becomes "Sylvaine shard ×5"
std::string StringToItemString(std::string_view text);
int64_t GetUserHasNum(std::string_view code);

// --- award texts
std::string GetAwardName(const CommonCellData& award);                  // "Sylvaine shard"
std::vector<std::string> GetAwardSubEquipList(std::string_view award);  // what is meant for the main role's career
std::string GetAwardSubEquipString(std::string_view award);
std::string List2AwardsString(const std::vector<std::string>& awards, char toarr = ',');  // added up
std::string AwardStringDiscount(std::string_view awards, float discount);
std::string ConverstOrgAward2CommonCellData(const std::string& awards);  // heroes with their phase and growth

// --- looks
void SetGrey(const Ref<SceneObject>& object, bool grey);  // with all that stands in it
template <class T> void SetGrey(const Ref<T>& widget, bool grey) requires std::is_base_of_v<Component, T> {
  if (widget) SetGrey(Ref<SceneObject>(&widget->object()), grey);
}
void SetColor(const Ref<SceneObject>& object, uint32_t rgba);
Colour UInt32ToColor(uint32_t rgba);
Colour Obj2Color(const Json& value);  // "FF0000FF", also with 0x before it
std::string ColorQuality(int quality);
std::string ColorQuality(std::string_view text, int quality);

// --- the screen
void TweenValueTo(const Ref<SceneObject>& object, float from, float to, float time, float delay, const std::string& update,
                  const std::string& end, EaseType ease);
void TweenTo(const Ref<SceneObject>& object, float delay, float time, Vec2 to, const std::string& end, Ref<SceneObject> told = nullptr,
             const std::string& start = {}, EaseType ease = EaseType::easeOutQuad);
void PlayBGM2Clip(const std::string& music, const std::string& playlist, double from = 0);  // the second with which it begins

}  // namespace Func

extern Question<void(bool show)> townBehind;  // the town's scene, people and broadcasts

// Taps that come too fast are none: if (tooFast(lastTap, 2)) return;
bool tooFast(double& last, double seconds);
