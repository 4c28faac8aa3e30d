// The makers' utility plug-in: data of the device and of the package, notifications, the clipboard.
#pragma once
#include "platform/NativeSide.h"

// Static access to the plug-in, with no state of its own. The texts given to ask and number are
// the plug-in's method names, so their spelling, such as "GetSystemHardward", has to stay as the
// plug-in has it, whatever the C++ method is called.
struct OrvelUtil {
  // Full class names, as the platform looks them up. They have to match the plug-in letter for
  // letter, because a mismatch shows up when a call is made and not when the game is built.
  static constexpr std::string_view Device = "com.vessmor.orvelutil.func.Device", Clipboard = "com.vessmor.orvelutil.func.Clipboard",
                                    LocalNotification = "com.vessmor.orvelutil.func.LocalNotification",
                                    OrvelUtils = "com.vessmor.orvelutil.OrvelUtil",
                                    RemoteNotification = "com.vessmor.services.RemoteNotificationHandleService";
  // SetNotification sends these as numbers from 0 to 2, so a new mode belongs at the end and the
  // order has to stay.
  enum class NotificationExecuteMode { Inexact, Exact, ExactAndAllowWhileIdle };

  // If the plug-in can't answer, texts throw and numbers are 0.
  static std::string GetDeviceId() { return ask("GetDeviceId"); }
  static std::string GetSystemHardward() { return ask("GetSystemHardward"); }
  static std::string GetSystemSoftware() { return ask("GetSystemSoftware"); }
  static std::string GetResolution() { return ask("GetResolution"); }  // "label|1080*1920"
  static std::string GetNetwork() { return ask("GetNetwork"); }
  static std::string GetTelcomOper() { return ask("GetTelcomOper"); }
  static std::string GetCpuModel() { return ask("GetCpuModel"); }
  // Narrowed from the 64 bits that number returns. As 0 also stands for "unknown", check it before
  // dividing work by the number of cores.
  static int GetCpuCores() { return int(number("GetCpuCores")); }
  static int64_t GetMaxCpuFreq() { return number("GetMaxCpuFreq"); }    // kilohertz
  static int64_t GetTotalMemory() { return number("GetTotalMemory"); }  // kilobytes

  static void SetPrimaryClip(const std::string& str);
  // The filename has no influence on the result. Test for the bracketed form before using the
  // text, as getProxyId and getSdkId do through their shared helper.
  static std::string GetMeta(const std::string& filename, const std::string& key);  // "[key]" in a package without it
  static std::string GetVersionCode();
  static void Quit();

  // --- not used by the game yet
  static std::string GetLocaleCoinMark() { return ask("GetLocaleCoinMark"); }  // "CNY"
  // Just the exact text "1" counts as yes; another answer, such as "true", gives false. A failed
  // call throws instead of giving false, and the two questions below behave the same way.
  static bool IsSilentMode() { return ask("IsSilentMode") == "1"; }
  static bool IsHighDevice() { return ask("IsHighDevice") == "1"; }
  static bool isPowerSaveMode() { return ask("isPowerSaveMode") == "1"; }
  // The answer is dropped, but a failure still throws, since the call goes through ask.
  static void jumpPowerActivity() { ask("jumpPowerActivity"); }
  static std::string GetPrimaryClip();
  // 0 if the package has no such entry; throws if the entry is there but isn't a number. The same
  // holds for getSdkId.
  static int getProxyId();
  static int getSdkId();
  // Give the delay in units a thousand times as long as the plug-in's, as it is multiplied by 1000
  // on the way.
  static void SetNotification(int id, int ptype, int64_t delay, const std::string& title, const std::string& message,
                              const std::string& bigIcon, const std::string& smallIcon, const std::string& bgColor,
                              NotificationExecuteMode executeMode);
  // Both delay and timeout are multiplied by 1000 on the way. The mode has no effect on the call.
  static void SetRepeatingNotification(int id, int ptype, int64_t delay, int64_t timeout, const std::string& title,
                                       const std::string& message, const std::string& bigIcon, const std::string& smallIcon,
                                       const std::string& bgColor, NotificationExecuteMode executeMode);
  static void CreateNotification(int id, const std::string& title);
  static void CancelAllNotification();
  static void CreateRemoteNotification(const std::string& url, const std::string& channelid);

 private:
  // Returns the plug-in's answer as text and lets its exceptions through; callers that can live
  // without the answer have to catch them.
  static std::string ask(std::string_view method);
  // Wraps ask and turns failures into 0, so the numeric getters need no handling of their own.
  static int64_t number(std::string_view method);
};

// The device's data, read once in a run: DeviceInfo::deviceInfo()->deviceid.
struct DeviceInfo : Object {
  // Catches the std::exceptions of the reads, so a failing plug-in leaves a partly filled object
  // instead of stopping the caller.
  DeviceInfo();
  // "none" remains if reading the device id or the operator fails, as these two are read first.
  // The other texts are then empty.
  std::string deviceid, SystemHardward, SystemSoftware, resolution, TelcomOper = "none";
  // Both stay 0 if the resolution can't be read or split, so check them before dividing by them,
  // for example for an aspect ratio.
  float screenWidth = 0, screenHeight = 0;
  bool isLowDevice = false;
  int CpuCores = 0;
  // 0 means unknown for both: either the plug-in gave no usable number or the constructor stopped
  // before it got here.
  int64_t CpuFrequence = 0, TotalMemory = 0;
  std::string CpuModel;
  static Ref<DeviceInfo> deviceInfo();
  // Unlike the stored fields this can throw, because the call goes straight to the plug-in.
  static std::string network() { return OrvelUtil::GetNetwork(); }  // "wifi"; asked each time, as it changes
  // Answers before it returns and reads nothing; the data is fetched by the first deviceInfo().
  static void Init(const Callback<bool>& then) { then(true); }
};

// Asks the player for permissions of the system.
class OrvelPermissionListener : public Object {
 public:
  static constexpr std::string_view Request = "com.vq.permission.api.OrvelReqestPermission";
  // Returns without a verdict. The outcome is meant for onGranted or onDenied, so set the actions
  // before calling this.
  void request(const std::vector<std::string>& permissions);
  void onGranted(const std::string& permissions) { onGrantedAction(permissions); }

  // --- not used by the game yet
  OrvelPermissionListener& setGrantedAction(Callback<const std::string&> then) {
    // Replaces an earlier action. Returning the listener allows a chain such as
    // setGrantedAction(a).setDeniedAction(b).
    onGrantedAction = std::move(then);
    return *this;
  }
  OrvelPermissionListener& setDeniedAction(Callback<const std::string&> then) {
    onDeniedAction = std::move(then);
    return *this;
  }
  void onDenied(const std::string& permissions) { onDeniedAction(permissions); }

 private:
  // One action for each outcome, kept for as long as the listener lives, so a second request uses
  // them again.
  Callback<const std::string&> onGrantedAction, onDeniedAction;
};
