// The stand-in game server: everything the game talks to, on this machine. In the game's own process, in a test, or alone.
//   World world; world.start({.content = "content"}); … world.url(); world.command("give i_5:2");
#pragma once
#include <memory>
#include <string>

struct WorldOptions {
  std::string content = "content";                          // its tables, texts and rules
  std::string bundles = "";                                 // what the update serves: the packed content
  std::string saves = "";                                   // where players are kept; nothing: only as long as it runs
  std::string address = "127.0.0.1";                        // who can reach it; other machines only when told so
  int webPort = 0, worldPort = 0, zonePort = 0;             // 0: any free one
  std::string signingKey = "", token = "", publicKey = "";  // nothing: those of the game's own settings
  int level = 0;                                            // at which new players begin, for trying things out
  bool veteran = false;                                     // they have some of everything
  bool tutorial = false;                                    // they begin with its first lesson; else past it
  // A program of its own, for several players' games. These know its files by their makers' key, and its host types the levers.
  bool hosted = false;
};

class World {
 public:
  World();
  ~World();  // stops it
  World(const World&) = delete;
  void start(WorldOptions options = {});  // on a thread of its own; throws when a port can't be had or a rule can't be read
  void stop();
  std::string url(std::string_view path = "/") const;  // of its web services
  int worldPort() const;
  int zonePort() const;
  size_t accounts() const;  // how many there are

  // A lever, answered when it is done; throws std::runtime_error with what is wrong:
  //   give AWARDS · set user.lv = 30 · push KIND field = value, … · time +3600 · error [TEXT] · delay SECONDS [COUNT]
  //   drop [COUNT] · duplicate [COUNT] · close · silent [SECONDS] (so long his game says nothing) · maintenance [TEXT] · log
  //   player NAME (whom the others are for, until anybody plays or, where it is hosted, until another is named; else who played last)
  //   code NAME (with which he sets a new password, and what his account is called)
  //   missing [PIECE OF A PATH] · changed [PIECE OF A PATH] (an update is published) · busy [TEXT] (each request is refused the first time)
  //   seed N · get user.gold · call Mail.send with letter = letters[1] · try Shop.buy {id = 3} (what it would change; nothing has happened)
  // The game hears of changed records with its next reply.
  std::string command(std::string_view line);
  bool isOpen() const;                                // it has been started
  bool answersAtOnce() const;                         // no lever holds replies back
  bool isQuiet(int uid, int64_t heard) const;         // no timer is due, and these bytes are all that it has told him
  static bool changesRecords(std::string_view line);  // then the game should ask, to hear of it at once

 private:
  struct Deep;
  std::unique_ptr<Deep> deep;
};
