// A small game server with everything that the game talks to. It runs inside the game, in a test, or as a program of its own.
//   World world; world.start({.content = "content"}); … world.url(); world.command("give i_5:2");
#pragma once
#include <memory>
#include <string>

struct WorldOptions {
  std::string content = "content";                          // its tables, texts and rules
  std::string bundles = "";                                 // the packed content, which games download
  std::string saves = "";                                   // where players are saved; "": nowhere
  std::string address = "127.0.0.1";                        // where it listens: by default, only this machine can connect
  int webPort = 0, worldPort = 0, zonePort = 0;             // 0: any free one
  std::string signingKey = "", token = "", publicKey = "";  // "": as in the game's settings
  int level = 0;                                            // the level of new players, for tests
  bool veteran = false;                                     // new players have some of everything
  bool tutorial = false;                                    // new players begin with the tutorial
  // The server is a program of its own, for several players' games. Its host types the levers, and its bundles need the same key for good.
  bool hosted = false;
};

class World {
 public:
  World();
  ~World();  // stops it
  World(const World&) = delete;
  void start(WorldOptions options = {});  // on its own thread; throws if a port isn't free or a rule can't be read
  void stop();
  std::string url(std::string_view path = "/") const;  // the address of a web service
  int worldPort() const;
  int zonePort() const;
  size_t accounts() const;

  // Runs a lever, such as "give i_5:2" (docs/world.md lists them), and returns its answer. Throws std::runtime_error with what is wrong.
  // The game receives changed records with the next reply.
  std::string command(std::string_view line);
  bool isOpen() const;                                 // the server has been started
  bool answersAtOnce() const;                          // no lever holds replies back
  bool isQuiet(int uid, int64_t bytesReceived) const;  // no timer is due, and this player's game has received all bytes
  static bool changesRecords(std::string_view line);   // true: the game should send a request, to receive the changes immediately

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
