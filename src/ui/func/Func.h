// Texts and looks for screens: amounts, times, prices with icons, colours of quality.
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
std::string NumbStr2String(const std::string& value, int dec = -1);  // dec: decimals; -1: as many as the value has
std::string Obj2StringNumber(const Json& value, int dec = -1);
std::string NumAddUint(double num, bool isCN = false);  // such as 1.23K. isCN: in units of ten thousand or a hundred million
std::string NumAddUintComm(double num);                 // in units of ten thousand or a hundred million, never rounded up
float ToFloat2(float value);
int GetLength(std::string_view text);  // widthOf()
bool isMobile(std::string_view text);
void CreateText(const std::string& path, const std::string& info, bool add);  // writes a file in the player's folder

// --- durations
std::string dateFormat(std::string_view format, int64_t time, bool onlyShowDay = false,
                       bool showBefor = false);  // format: "h:m:s", "d/h/m/s", "about", …
std::string dateFormatDay(int64_t time);         // in its two largest units
std::string FormatTimeLeast(int64_t timeleast, std::string_view ext = {});
std::string formationLastDay(int64_t time);  // the age of a record, in days
std::string LeaveTip(int64_t timeLogin);     // when a friend was last online
std::string WeekDayToString(int day);
inline std::string WeekDayToString(const DateTime& date) { return WeekDayToString(date.weekday()); }

// --- dates, in the server's time zone unless marked otherwise
DateTime GetTime(int64_t stamp);
int64_t GetServerUnixTimestamp();               // the start of today
int64_t GetCurDateMonday();                     // the start of next Monday
constexpr int worthwhile = 900;                 // seconds: things that are renewed sooner than this aren't sold
bool dayEndsSoon();                             // midnight is nearer than `worthwhile`
DateTime StampToDateTime(int64_t stamp);        // device's time zone
int64_t DateTimeToStamp(const DateTime& time);  // device's time zone
int64_t GetCurDateZero();                       // today's start in the device's time zone
int64_t getLocalTimeStamp();
int64_t GetUnixTimestamp();  // in milliseconds

// --- prices and rewards in texts
std::string MoneyItem2Icon(std::string_view code, int size = 0);
std::string MoneyItemToIcon(std::string_view awards, int size = 0, std::string_view mid = {}, bool isChangeNum = false,
                            std::string_view lastEmpty = {});
std::string StrToIconTxt(std::string_view items, char split = ',', std::string_view space = {}, int size = 0, bool showHas = false);
std::string GetIconRichText(std::string_view text);  // replaces "#gold|30#" with the icon of gold in size 30
std::string GetNameRichText(std::string_view text);  // replaces "#pf_1030|5#" with "Sylvaine shard ×5"
std::string StringToItemString(std::string_view text);
int64_t GetUserHasNum(std::string_view code);

// --- award texts
std::string GetAwardName(const CommonCellData& award);                  // such as "Sylvaine shard"
std::vector<std::string> GetAwardSubEquipList(std::string_view award);  // the entries that suit the main role's career
std::string GetAwardSubEquipString(std::string_view award);
std::string List2AwardsString(const std::vector<std::string>& awards, char toarr = ',');  // adds up the counts of equal codes
std::string AwardStringDiscount(std::string_view awards, float discount);
std::string ConverstOrgAward2CommonCellData(const std::string& awards);  // adds phase and growth to the codes of heroes

// --- looks
void SetGrey(const Ref<SceneObject>& object, bool grey);  // with all its content
template <class T> void SetGrey(const Ref<T>& widget, bool grey) requires std::is_base_of_v<Component, T> {
  if (widget) SetGrey(Ref<SceneObject>(&widget->object()), grey);
}
void SetColor(const Ref<SceneObject>& object, uint32_t rgba);
Colour UInt32ToColor(uint32_t rgba);
Colour Obj2Color(const Json& value);  // "FF0000FF", with or without 0x
std::string ColorQuality(int quality);
std::string ColorQuality(std::string_view text, int quality);

// --- the screen
void TweenValueTo(const Ref<SceneObject>& object, float from, float to, float time, float delay, const std::string& update,
                  const std::string& end, EaseType ease);
void TweenTo(const Ref<SceneObject>& object, float delay, float time, Vec2 to, const std::string& end, Ref<SceneObject> told = nullptr,
             const std::string& start = {}, EaseType ease = EaseType::easeOutQuad);
void PlayBGM2Clip(const std::string& music, const std::string& playlist, double from = 0);  // from: the second at which it begins

}  // namespace Func

extern Question<void(bool show)> townBehind;  // not used by the game yet

// Returns true if the last tap was less than so many seconds ago: if (tooFast(lastTap, 2)) return;
bool tooFast(double& last, double seconds);
