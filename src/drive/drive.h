// Plays the game by commands, one a line, and answers each. docs/driving.md explains them, and "help" lists them.
// The run ends at the first command that fails, or at an error in the log that no "allow" expects.
// A path begins with a view, then names fields of its controller or objects: Mail/m_MailDetail/Btn_GetMail, Mail/tbView/0.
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
  std::function<bool(double seconds)> frame;              // plays one frame; false: the player has left the game
  std::function<std::string(const std::string&)> server;  // pulls a lever of the server
  bool fast = false;                                      // frames don't wait for the clock
  bool unseen = false;                                    // no window: a "step" doesn't wait for the clock either
  std::function<bool()> idle = {};                        // when commands are typed: true while none has come, so the game goes on
  std::function<bool(std::string_view lever)> changesRecords = {};
  std::function<bool()> answersAtOnce = {};  // there is a server, and no lever delays its replies
  std::function<bool()> isQuiet = {};        // the server has nothing to do, and all that it has sent has arrived
  std::vector<std::string> joining = {};     // the command line that starts a second player in this world
  std::string kept = {};                     // the file with the tour's readings; empty: pictures aren't read
};

struct GameLeft : std::runtime_error {  // the player closed the game in the middle of a command
  GameLeft() : std::runtime_error("the game has ended") {}
};

class Drive {
 public:
  explicit Drive(DriveOptions options) : options(std::move(options)) { listen(); }
  ~Drive();
  int run(std::istream& commands, std::ostream& answers);  // returns the exit status
  std::string answer(const std::string& command);          // throws std::runtime_error if it fails

  static void listen();  // records sounds for the command "heard"

  struct Place {
    Ref<SceneObject> object;
    Ref<Component> component;  // if the path names one
  };
  static Place find(const std::string& path);
  static Place there(const std::string& path);  // throws if nothing is there
  static std::string textOf(const std::string& path);
  static std::string tree(const std::string& path);
  static std::vector<std::string> flaws();                // visible texts that are cut, outside their place or in the wrong language
  static std::optional<Vec2> touchPoint(const Box& box);  // where a finger can reach it

  void frame();               // throws GameLeft
  bool awaitOthers();         // waits for replies and downloads, before a frame that comes early. False: they didn't come
  bool pass(double seconds);  // plays one frame of this length. False: the player has left
  void step(double seconds);  // plays on for so long
  bool until(const std::function<bool()>& done, double seconds);  // plays on until done() is true. False: it took longer than this
  bool isStill() const;                                           // nothing moves or loads, and no reply is due
  static void press(Vec2 at);                                     // puts a finger down, after a look at the screen
  void tap(Vec2 at, bool looks = true);                           // looks: the player has looked at the screen since the last tap
  Bitmap shoot(bool asSeen = false);                              // true: what a player sees now, without waiting for pictures
  void throwUnexpectedErrors();

  void photographed(const std::string& picture, const Lines& seen);
  void rememberPage();                         // before a press: how it looks, if there is a picture of it
  void recordRequests();                       // records requests, and what they change in the player's belongings
  void recordWords(const std::string& words);  // which will be gone before the next picture

  DriveOptions options;
  std::vector<std::string> allowed;  // parts of expected errors
  std::set<std::string> seen;        // all views that have been shown
  Readings readings;
  bool left = false;
  bool pressesAll = false;  // a crawl does: what comes and goes isn't recorded then

 private:
  bool isServerBusy() const;
  bool goOn();  // plays a frame. False: the player has left
  void recordLeftPage();
  void recordShown(const UIView& view);
  void recordPassing();            // what came and went since the last picture
  void notePayingButton(Vec2 at);  // before a press: the button may spend rubies
  void countRubies();              // each frame: logs an error if many rubies went without a price being shown
  std::string paidFrom;            // the object that was pressed; empty: it may spend rubies
  int64_t rubies = 0;
  Lines told;  // short notices, and what guides said, since the last picture
  std::string lastTold;
  std::set<std::string> came, pictured;
  std::map<std::string, std::string> photographs;  // the latest picture of each view
  struct Press {                                   // the last press on a page that has a picture
    Ref<UIView> page;
    std::string picture;
    Lines shown;
  } lastPress;
  bool steps = false;
  struct Patience {  // how long frames wait for replies and downloads. If one is lost, they don't wait again until it has come
    bool isLost = false;
    bool outlasts(const std::function<bool()>& isWaiting, double longest);  // longest: in real seconds. False: it was lost
  } patience, patienceWithServer;
  std::optional<double> begun;  // the wall time at which the game's real time was 0
};

// The words that follow a command's name.
struct DriveWords {
  std::string rest;
  std::string word();  // removes and returns the next word
  double number();
  double number(double otherwise) { return rest.empty() ? otherwise : number(); }
};

// Any file can register a command:   static const DriveCommand ring{"ring", "TIMES", [](Drive& drive, DriveWords& words) { … }};
// It returns its answer, or throws std::runtime_error. If its usage is empty or begins with "[", it can be called without words.
struct DriveCommand {
  DriveCommand(const char* name, const char* usage, std::string (*run)(Drive& drive, DriveWords& words));
  std::string_view usage;
  std::string (*run)(Drive& drive, DriveWords& words);
};
