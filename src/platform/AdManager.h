// Rewarded ads: the game's service creates an order, the ad SDK plays a film, and each request gets one result.
#pragma once
#include <map>

#include "engine/scene/scene.h"

class HttpRequest;

using AdResult = Callback<bool, const std::string&, int>;  // whether the ad was seen; the order's id; an AdError or the SDK's own code
using AdShown = Callback<bool>;                            // true: the ad begins; false: it won't

struct AdError {
  enum : int { replaced = -1, refused = -2, emptyOrder = -3, noService = -4, notReady = -5, playback = -6, noKit = -5555, ended = -9999 };
};

struct AdAccount {
  std::string appId, sdkKey, placementId, scenarioId, userId;
};

// Common to all ad SDKs: gets the order, and keeps one pending request at a time.
class AdBase : public Component {
 public:
  enum AdState { ShowAd, ShowAded, WaitShowAd, HideAd };
  AdState adState = HideAd;
  virtual bool isValid() const { return false; }
  virtual void InitSDK(const AdAccount& to) { account = to; }
  void ShowRewardedAd(const std::string& extra, AdResult callback, AdShown showCallback);
  void SendAdRevenueCallback(bool value, int errorCode);
  void SendShowAdCallback(bool value) { std::exchange(showAdCallback, {})(value); }
  void fail(int errorCode);

 protected:
  virtual void OnGenAd() {}
  AdAccount account;

 private:
  void GenAd();
  void ordered(const HttpRequest& reply);
  std::string currentAdOrder, extra;
  int genAdRetryAttempt = 0;
  Ref<HttpRequest> request;
  AdResult adCallback;
  AdShown showAdCallback;
};

// An SDK that loads its films by itself. It calls the operations below on the object "ADManager".
class AdMediationSdkAd : public AdBase {
 public:
  static constexpr const char* kit = "AdMediation";
  bool isValid() const override { return true; }
  void InitSDK(const AdAccount& to) override;
  void LoadRewardedAd();

  void initSuccess(const std::string&);
  void initFail(const std::string& message);
  void OnAdLoad(const std::string&);
  void OnAdLoadFail(const std::string& code);
  void OnVideoStartPlayback(const std::string&);
  void OnEndVideoPlayback(const std::string&) { SendShowAdCallback(false); }
  void OnFailVideoPlayback(const std::string& code);
  void OnReward(const std::string&) { SendAdRevenueCallback(true, AdError::ended); }
  void OnPlayAgainReward(const std::string& about) { OnReward(about); }
  void OnAdClose(const std::string&) { fail(AdError::ended); }
  void OnAdNews(const std::string& what);  // bids, clicks and downloads: only logged

 private:
  void OnGenAd() override;
  void ShowAutoAd();
  Routine waitForAd();
  void SetAutoLoadExtra();
  void ResetAutoAd();
  bool hasReadyLoad = false;
};

class AltMediationSdkAd : public AdBase {};

class AdManager : public Component {
 public:
  static Ref<AdManager> I();  // created on first use, and kept for the whole run
  void InitAd(const AdAccount& account);
  void ShowRewardedAd(const std::string& extra, AdResult callback, AdShown showCallback);
  static void End();  // ends the pending request

 private:
  void SetAd();
  static inline Ref<AdManager> instance;
  Ref<AdBase> ad;
};
