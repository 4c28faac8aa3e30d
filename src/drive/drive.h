// Plays the game by commands, one a line, each answered with a line. The first that fails ends the run.
//   wait VIEW [SECONDS]    open VIEW [JSON]    close VIEW    click PATH    type PATH TEXT    drag PATH DX DY
//   text PATH    tree [PATH]    call TYPE.OPERATION [JSON…]    get TYPE.MEMBER    expect TEXT = COMMAND…
//   server COMMAND…    step SECONDS    shot FILE.png    back (the phone's key)    quit
// A path begins with a view and goes on by its controller's fields, then by names: Mail/m_MailDetail/Btn_GetMail, Mail/tbView/0.
#pragma once
#include <functional>
#include <iosfwd>

#include "engine/scene/scene.h"

struct DriveOptions {
  std::function<bool(double seconds)> frame;              // one frame of the game; false: the player has left it
  std::function<std::string(const std::string&)> server;  // a lever of the stand-in server
  bool fast = false;                                      // frames follow one another without waiting for the clock
  bool unseen = false;                                    // nobody looks on: a "step" doesn't wait for it either
  std::function<bool()> idle = {};                        // no command is there yet: meanwhile the game goes on
};

class Drive {
 public:
  explicit Drive(DriveOptions options) : options(std::move(options)) {}
  int run(std::istream& commands, std::ostream& answers);  // the program's status
  std::string answer(const std::string& command);          // throws std::runtime_error with what is wrong

  struct Place {
    Ref<SceneObject> object;
    Ref<Component> component;  // that the path names, when it names one
  };
  static Place find(const std::string& path);
  static Place there(const std::string& path);  // throws when it isn't

 private:
  static std::string textOf(const std::string& path);
  static std::string tree(const std::string& path);
  bool goOn();   // a frame. False: the player has left
  void frame();  // throws then
  std::string open(const std::string& view, const std::string& data);
  std::string type(const std::string& path, const std::string& words);
  std::string wait(const std::string& view, double seconds);
  std::string click(const std::string& path);
  std::string drag(const std::string& path, float x, float y);

  DriveOptions options;
  bool left = false, steps = false;
};
