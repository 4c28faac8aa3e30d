// The road from the chosen zone to the town. It outlives the cover: a new player's opening film plays where the cover was.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"

class ZoneEntry : public Component {
 public:
  static Ref<ZoneEntry> I();  // made when there is none

  Json curServer;  // the chosen zone's record
  bool isNewUser = false;

  void EnterZone(const std::string& zoneid);
  void OnConnectGameServer();
  static bool leavesZone();    // to choose another, as long as the town hasn't begun
  void OnDownloadCompleted();  // a known player enters the game
  void noSelectHero();         // a new one gets his first role, and enters it
  void AdjustLogin();
  void loadTown(Callback<> then);

 private:
  void entered(const Json& reply);
  void begin(const Json& reply);
  void turnedAway(bool asksAnew = false);
  Routine handOver();
  void inGame(const char* type);
  void noteLord();
};

Json withDevice(Json parameters);

extern Question<void(const std::string& userId)> InitAd;  // the client for rewarded ads
