/*
 * Passes requests for device data, package entries, the clipboard, notifications and permissions
 * to the platform's plug-in through nativeSide().call, which finds a class and a method by their
 * names. Device questions go through ask, and number builds on it for numeric answers. DeviceInfo
 * gathers those answers in its constructor, and deviceInfo() keeps the one instance for the rest
 * of the run. Failures are absorbed in number and in that constructor; elsewhere here an exception
 * reaches the caller.
 */
#include "platform/OrvelUtil.h"

#include "engine/core/digits.h"
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "platform/SDKConnector.h"

// Passed while empty, and as the first argument of each notification and permission call. The
// Device, Clipboard and OrvelUtils calls don't take it.
static const Any activity{};  // the platform fills it in

std::string OrvelUtil::ask(std::string_view method) { return nativeSide().call(Device, method, {}).text(); }
// Two failures end in 0: a call that throws, and an answer that readNumber rejects. A caller
// therefore can't tell a real 0 from an unknown value.
int64_t OrvelUtil::number(std::string_view method) {
  int64_t value = 0;
  try {
    // readNumber fills value before the ?: picks it, so the result is the parsed number and not
    // the initial 0.
    return readNumber(ask(method), value) ? value : 0;
  } catch (const std::exception&) {
    return 0;
  }
}

void OrvelUtil::SetPrimaryClip(const std::string& str) { nativeSide().call(Clipboard, "SetPrimaryClip", {str}); }
std::string OrvelUtil::GetPrimaryClip() { return nativeSide().call(Clipboard, "GetPrimaryClip", {}).text(); }
// The first parameter has no name because the lookup uses the key alone.
std::string OrvelUtil::GetMeta(const std::string&, const std::string& key) {
  return nativeSide().call(OrvelUtils, "getMeta", {key}).text();
}

// Reads a whole number from the package's entries. Unlike OrvelUtil::number it doesn't hide
// failures: an exception from GetMeta passes through, and an entry that isn't numeric throws
// NativeError.
static int metaNumber(const std::string& key) {
  const std::string value = OrvelUtil::GetMeta("QRTZ_Config", key);
  int64_t number = 0;
  // The plug-in echoes a key it doesn't find in brackets. For "proxyid" the text "[proxyid]" skips
  // readNumber, so number stays 0 and counts as "not set"; "12" gives 12, and "abc" throws.
  if (value != "[" + key + "]" && !readNumber(value, number)) throw NativeError("the package's " + key + " is no number");
  return toInt(double(number));
}
int OrvelUtil::getProxyId() { return metaNumber("proxyid"); }
int OrvelUtil::getSdkId() { return metaNumber("sdkid"); }
std::string OrvelUtil::GetVersionCode() { return device().version(); }
void OrvelUtil::Quit() { quitGame(); }

// The mode goes over as its position in the enum: Inexact 0, Exact 1, ExactAndAllowWhileIdle 2.
void OrvelUtil::SetNotification(int id, int ptype, int64_t delay, const std::string& title, const std::string& message,
                                const std::string& bigIcon, const std::string& smallIcon, const std::string& bgColor,
                                NotificationExecuteMode executeMode) {
  // The plug-in gets the delay times 1000, so 60 becomes 60000. The product needs 64 bits: 2592000
  // becomes 2592000000, which no longer fits a 32-bit int. The message fills two neighbouring
  // arguments, and dropping one would shift those after it.
  nativeSide().call(LocalNotification, "SetNotification",
                    {activity, id, ptype, delay * 1000, title, message, message, bigIcon, smallIcon, bgColor, int(executeMode)});
}
void OrvelUtil::SetRepeatingNotification(int id, int ptype, int64_t delay, int64_t timeout, const std::string& title,
                                         const std::string& message, const std::string& bigIcon, const std::string& smallIcon,
                                         const std::string& bgColor, NotificationExecuteMode) {
  // The arguments go by position and differ from this method's own order: timeout comes after the
  // two messages and before the icons. It is scaled by 1000 like the delay. No execute mode is
  // handed over.
  nativeSide().call(LocalNotification, "SetRepeatingNotification",
                    {activity, id, ptype, delay * 1000, title, message, message, timeout * 1000, bigIcon, smallIcon, bgColor});
}
void OrvelUtil::CreateNotification(int id, const std::string& title) {
  nativeSide().call(LocalNotification, "CreateNotification", {activity, id, title});
}
void OrvelUtil::CancelAllNotification() { nativeSide().call(LocalNotification, "CancelAll", {activity}); }
void OrvelUtil::CreateRemoteNotification(const std::string& url, const std::string& channelid) {
  nativeSide().call(RemoteNotification, "CreateService", {activity, url, channelid});
}

// If the plug-in can't answer, this field and all after it keep their defaults.
DeviceInfo::DeviceInfo() {
  // The order of the reads decides what is left after a failure, since the first exception skips
  // the rest. A text getter that throws early also costs the numbers further down, although those
  // getters give 0 by themselves.
  try {
    const Json id = SDKConnector::GetSDKData("getDeviceId", "");
    // The SDK's own id has priority; the plug-in is asked when the SDK gives none. GetSDKData
    // doesn't throw when the SDK can't be called, so a game without it gets here too.
    deviceid = id == "" ? OrvelUtil::GetDeviceId() : id.text();
    TelcomOper = OrvelUtil::GetTelcomOper();
    SystemHardward = OrvelUtil::GetSystemHardward();
    SystemSoftware = OrvelUtil::GetSystemSoftware();
    // "label|1080*1920" is cut at the bar into "label" and "1080*1920", and the second part at the
    // star into "1080" and "1920", which become width 1080 and height 1920.
    const std::vector<std::string> parts = splitAll(OrvelUtil::GetResolution(), "|");
    resolution = parts[0];
    // at() throws when there is no bar. By then resolution is set, but the screen size and the
    // fields read after it keep their defaults.
    const std::vector<std::string> size = splitAll(parts.at(1), "*");
    screenWidth = as<float>(Json(size[0]));
    // Without a star at() throws here, so the width is set while the height stays 0.
    screenHeight = as<float>(Json(size.at(1)));
    CpuCores = OrvelUtil::GetCpuCores();
    CpuFrequence = OrvelUtil::GetMaxCpuFreq();
    TotalMemory = OrvelUtil::GetTotalMemory();
    CpuModel = OrvelUtil::GetCpuModel();
  } catch (const std::exception&) {}
}
Ref<DeviceInfo> DeviceInfo::deviceInfo() {
  // Built at the first call and then kept, even if the constructor had to stop early. A first call
  // made before the plug-in can answer therefore leaves the defaults in place for the whole run.
  static const Ref<DeviceInfo> known = make<DeviceInfo>();
  return known;
}

void OrvelPermissionListener::request(const std::vector<std::string>& permissions) {
  // The names travel as one list, so the plug-in's method gets three arguments however many
  // permissions are asked for. The listener itself is the third.
  Json names = Json::list();
  for (const std::string& name : permissions) names.add(name);
  nativeSide().call(Request, "request", {activity, names, Ref(this)});
}
