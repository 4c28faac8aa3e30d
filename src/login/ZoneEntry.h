// Leads from the chosen realm to the town. It outlives the login screen, as a new player's opening film comes after that.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"

class ZoneEntry : public Component {
 public:
  static Ref<ZoneEntry> I();  // created on first use

  Json curServer;  // the chosen realm's record
  bool isNewUser = false;

  void EnterZone(const std::string& zoneid);
  void OnConnectGameServer();
  static bool leavesZone();    // goes back to the choice of realm; false: no realm was entered, or the game has begun
  void OnDownloadCompleted();  // a known player enters the game
  void noSelectHero();         // creates a new player's first hero, and enters the game
  void AdjustLogin();
  void loadTown(Callback<> then);

 private:
  void entered(const Json& reply);
  void begin(const Json& reply);
  void turnedAway(bool refreshesRealms = false);
  Routine handOver();
  void inGame(const char* type);
  void noteLord();
};

Json withDevice(Json parameters);

extern Question<void(const std::string& userId)> InitAd;  // starts the client for rewarded ads
