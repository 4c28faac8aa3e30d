/*
 * Carries calls between the game and the code outside it, in both directions. nativeSide() returns
 * the side set by setNativeSide, or else a built-in desktop one. That one routes a call by its
 * class name: to the development store if it is switched on, to the development ads, or to a table
 * of small functions that mostly ask or instruct this machine's device. Results return directly,
 * while later answers go through tellGame to a scene object found by name.
 */
#include "platform/NativeSide.h"

#include <map>

#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/io/device.h"
#include "engine/scene/loop.h"
#include "platform/AdManager.h"
#include "platform/DevelopmentAds.h"
#include "platform/DevelopmentStore.h"
#include "platform/OrvelUtil.h"
#include "platform/SDKConnector.h"

// The object is looked up at each call and nothing is queued: if it isn't in the scene at that
// moment, the text is lost and only an error is logged.
void tellGame(std::string_view object, std::string_view operation, const std::string& text) {
  const Ref<SceneObject> listener = loop.find(object);
  if (!listener) return logError(format("nobody is there to hear {0}: {1}", operation, object));
  const Any arguments[] = {text};
  listener->send(operation, arguments, false);
}

// --- the utility plug-in, on this machine

static int number(const Any& argument) { return as<int>(argument.json); }
// Turns thousandths into whole units: 1500 becomes 1.5, because the cast to double comes before
// the division. The value is read as 64 bits, since a delay of 25 days in milliseconds no longer
// fits into an int.
static double delay(const Any& argument) { return double(as<int64_t>(argument.json)) / 1000; }
static std::string word(const Any& argument) { return argument.json.text(); }
// The answer is the text "1" or "0", not a JSON boolean.
static Json flag(bool on) { return on ? "1" : "0"; }

using Method = Json (*)(const NativeArguments& with);
// Maps a class name to its methods, and a method name to its function. The keys are views that own
// no text, so they must refer to literals or constants that last for the whole run. The functions
// are plain pointers, so their lambdas can't capture anything.
static const std::map<std::string_view, std::map<std::string_view, Method>> plugIn = {
    {OrvelUtil::Device,
     {
         {"GetDeviceId", [](auto&) -> Json { return device().id(); }},
         {"GetSystemHardward", [](auto&) -> Json { return device().hardware(); }},
         {"GetSystemSoftware", [](auto&) -> Json { return device().software(); }},
         {"GetResolution",
          [](auto&) -> Json {
            // Without a display the answer is "1280x720|1280*720". With a unit of 1.5 a screen of
            // 1280 by 720 is reported as "1920x1080|1920*1080".
            const float unit = display ? display->painter.unit : 1;
            const Vec2 size = display ? display->painter.screen : Vec2{1280, 720};
            return format("{0}x{1}|{0}*{1}", toInt(size.x * unit), toInt(size.y * unit));
          }},
         {"GetNetwork", [](auto&) -> Json { return device().network(); }},
         {"GetTelcomOper", [](auto&) -> Json { return device().carrier(); }},
         {"GetCpuModel", [](auto&) -> Json { return device().processor(); }},
         {"GetLocaleCoinMark", [](auto&) -> Json { return device().currency(); }},
         {"GetCpuCores", [](auto&) -> Json { return text(device().cores()); }},
         {"GetMaxCpuFreq", [](auto&) -> Json { return text(device().frequency()); }},
         {"GetTotalMemory", [](auto&) -> Json { return text(device().memory()); }},
         {"IsSilentMode", [](auto&) { return flag(device().silent()); }},
         {"IsHighDevice", [](auto&) { return flag(device().cores() >= 8 && device().memory() >= 6 << 20); }},
         {"isPowerSaveMode", [](auto&) { return flag(device().savesPower()); }},
         {"jumpPowerActivity", [](auto&) { return Json(); }},
     }},
    {OrvelUtil::Clipboard,
     {
         {"SetPrimaryClip", [](auto& with) { return device().setClipboard(word(with[0])), Json(); }},
         {"GetPrimaryClip", [](auto&) -> Json { return device().clipboard(); }},
     }},
    {OrvelUtil::OrvelUtils, {{"getMeta", [](auto& with) -> Json { return device().meta(word(with[0])); }}}},
    {OrvelUtil::LocalNotification,
     {
         {"SetNotification",
          [](auto& with) { return device().notify(number(with[1]), delay(with[3]), word(with[4]), word(with[5])), Json(); }},
         {"SetRepeatingNotification",
          [](auto& with) {
            // Reads the same positions as SetNotification, and also with[7], the repeat interval,
            // which is converted by delay() too.
            device().notify(number(with[1]), delay(with[3]), word(with[4]), word(with[5]), delay(with[7]));
            return Json();
          }},
         {"CreateNotification", [](auto& with) { return device().nameNotifications(number(with[1]), word(with[2])), Json(); }},
         {"CancelAll", [](auto&) { return device().cancelNotifications(), Json(); }},
     }},
    {OrvelUtil::RemoteNotification, {{"CreateService", [](auto&) { return Json(); }}}},  // this system can't wake a game that isn't running
    {"BrimletSDK",
     {
         {"submitPolicyGrantResult", [](auto&) { return Json(); }},
         // There is nobody to share with, so the text goes to the clipboard.
         {"ShowPlatformList",
          [](auto& with) {
            const Json content = Json::parse(word(with[0]));
            // Trimming removes the joining space when the text or the image's URL is empty.
            device().setClipboard(std::string(trimmed(content["text"].text() + " " + content["imageUrl"].text())));
            tellGame("BrimletSDK", "OnShareResultHandler", R"({"state":1})");
            return Json();
          }},
     }},
    {OrvelPermissionListener::Request,
     {{"request",
       [](auto& with) {  // this system allows everything
         // with[2] holds the listener object itself, not JSON. It gets all requested permissions
         // joined into one string.
         with[2].template as<OrvelPermissionListener>()->onGranted(join(listOf<std::string>(with[1].json)));
         return Json();
       }}}},
};

struct Desktop : NativeSide {
  // The order of the checks matters: the store comes before the table, and with the store switched
  // off its class falls through to the lookup like any other.
  Json call(std::string_view type, std::string_view method, const NativeArguments& arguments) override {
    if (type == SDKConnector::OrvelSDKUtil && hasDevelopmentStore) return developmentStore(method, arguments);
    if (type == AdMediationSdkAd::kit) return developmentAds(method);
    const auto found = plugIn.find(type);
    // For an unknown class there is no inner map to take an iterator from, so an empty one stands
    // in. The next line tests the class first and therefore never compares it.
    const auto known = found == plugIn.end() ? decltype(found->second.end()){} : found->second.find(method);
    if (found == plugIn.end() || known == found->second.end()) throw NativeError(format("this device has no {0}.{1}", type, method));
    return known->second(arguments);
  }
};

static NativeSide* chosenSide = nullptr;
NativeSide& nativeSide() {
  // Created at the first call, so it is ready even if another file's static initialiser asks for
  // it.
  static Desktop own;
  return chosenSide ? *chosenSide : own;
}
// Only the pointer is kept, so the caller still owns the object and must keep it alive until
// another one is set.
void setNativeSide(NativeSide* other) { chosenSide = other; }
