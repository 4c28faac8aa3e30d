// Plays the game by commands, one a line, each answered with a line; docs/driving.md lists them, and so does "help".
// The first that fails ends the run, and so does an error in the log that no "allow" has announced.
// A path begins with a view and goes on by its controller's fields, then by names: Mail/m_MailDetail/Btn_GetMail, Mail/tbView/0.
#pragma once
#include <functional>
#include <iosfwd>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>

#include "drive/reading.h"
#include "engine/scene/scene.h"

struct Bitmap;
class Box;
class UIView;

struct DriveOptions {
  std::function<bool(double seconds)> frame;              // one frame of the game; false: the player has left it
  std::function<std::string(const std::string&)> server;  // a lever of the stand-in server
  bool fast = false;                                      // frames follow one another without waiting for the clock
  bool unseen = false;                                    // nobody looks on: a "step" doesn't wait for it either
  std::function<bool()> idle = {};                        // commands are typed, and none is there yet: meanwhile the game goes on
  std::function<bool(std::string_view lever)> changesRecords = {};
  std::function<bool()> answersAtOnce = {};  // there is a server, and no lever holds its replies back
  std::function<bool()> isQuiet = {};        // the server has nothing to do, and nothing of what it has said is still on its way
  std::vector<std::string> joining = {};     // the program and the arguments with which a second player joins this world
  std::string kept = {};                     // the file that tells what the pictures show; empty: they aren't read
};

struct GameLeft : std::runtime_error {  // the player closed it in the middle of a command
  GameLeft() : std::runtime_error("the game has ended") {}
};

class Drive {
 public:
  explicit Drive(DriveOptions options) : options(std::move(options)) { listen(); }
  ~Drive();
  int run(std::istream& commands, std::ostream& answers);  // the program's status
  std::string answer(const std::string& command);          // throws std::runtime_error with what is wrong

  static void listen();  // to what "heard" will tell

  struct Place {
    Ref<SceneObject> object;
    Ref<Component> component;  // that the path names, when it names one
  };
  static Place find(const std::string& path);
  static Place there(const std::string& path);  // throws when it isn't
  static std::string textOf(const std::string& path);
  static std::string tree(const std::string& path);
  static std::vector<std::string> flaws();  // texts in sight that are cut, lie outside their place or are in the wrong language
  static std::optional<Vec2> touchPoint(const Box& box);  // where a finger reaches it

  void frame();                                                   // throws GameLeft
  bool awaitOthers();                                             // before a frame that comes sooner than the clock says
  bool pass(double seconds);                                      // a frame of that length, at once. False: the player has left
  void step(double seconds);                                      // of game time
  bool until(const std::function<bool()>& done, double seconds);  // of real time. False: it never was so
  bool isStill() const;                                           // nothing moves or loads, and no reply is owed
  static void press(Vec2 at);                                     // a finger goes down, and he sees on what
  void tap(Vec2 at, bool looks = true);                           // false: he may not have looked since his last tap
  Bitmap shoot(bool asHeSees = false);                            // takes two frames; else what is there, whole or not
  void hearErrors();                                              // throws with those that weren't allowed

  void photographed(const std::string& picture, const Lines& seen);
  void goesOn();     // before a press: should it lead away from a page that he has photographed, then this is how he left it
  void hearDeeds();  // what he has asked for, and what that has changed of his belongings
  void hearWords(const std::string& words);  // that the next picture no longer shows

  DriveOptions options;
  std::vector<std::string> allowed;  // pieces of errors that are expected
  std::set<std::string> seen;        // the views that have been shown
  Readings readings;                 // what the pictures show
  bool left = false;
  bool pressesAll = false;  // then nobody could tell whether what he is told is right

 private:
  bool isServerBusy() const;
  bool goOn();  // a frame. False: the player has left
  void lookBack();
  void sees(const UIView& view);  // in this frame
  void hearPassing();             // what came since the latest picture, and isn't on the next
  void comesToPay(Vec2 at);       // before a press
  void countRubies();             // in this frame: an error when it has taken many of them, and nothing had named the price
  std::string paidFrom;           // the place of that press; empty: it may take them
  int64_t rubies = 0;
  Lines told;  // in a line that is soon gone
  std::string lastTold;
  std::set<std::string> came, pictured;
  std::map<std::string, std::string> photographs;  // by view, the latest picture of it
  struct Press {                                   // on a page that he has photographed
    Ref<UIView> page;
    std::string picture;
    Lines shown;
  } lastPress;
  bool steps = false;
  struct Patience {  // of a frame that waits for others; what stayed away is waited for no more until it has come
    bool isLost = false;
    bool outlasts(const std::function<bool()>& isOwed, double longest);  // in real seconds. False: it was lost
  } patience, patienceWithServer;
  std::optional<double> begun;  // when the game's real time was 0
};

// What stands behind a command's name.
struct DriveWords {
  std::string rest;
  std::string word();  // takes the next one
  double number();
  double number(double otherwise) { return rest.empty() ? otherwise : number(); }
};

// Commands register from any file:   static const DriveCommand ring{"ring", "TIMES", [](Drive& drive, DriveWords& words) { … }};
// A usage that begins with "[" or is empty needs nothing. What it returns is the answer; it throws std::runtime_error with what is wrong.
struct DriveCommand {
  DriveCommand(const char* name, const char* usage, std::string (*run)(Drive& drive, DriveWords& words));
  std::string_view usage;
  std::string (*run)(Drive& drive, DriveWords& words);
};
