// Finds what a player can press on the screen, for commands that play by themselves.
#pragma once
#include "drive/drive.h"
#include "engine/interface/widgets.h"

struct Pressable {
  std::string view, path;
  Vec2 at;
  bool leaves;             // it closes the view, so it is pressed last
  std::string deed = {};   // identifies what it does: its path, with rows named by their looks, and the chosen row if it acts on that
  std::string place = {};  // its view, and the look of the row that is chosen there
};

std::vector<Pressable> pressablesInSight(bool choices = false);  // those of the topmost view last; choices: dropdowns, too
std::string viewsOf(const std::vector<Pressable>& sight);
std::optional<Vec2> reachable(const std::string& path);
std::vector<std::string> misplaced(const SceneObject* in = nullptr);  // layout faults, and fields that forget what is typed
bool mayLeaveScreen(const SceneObject& object);                       // whether the object and its content may be partly off the screen
const Button* goldenButton();                                         // a golden button that can be pressed; null: none
bool fightGoesOn();
bool followsHand(Drive& drive);                                // does what the lessons or a hint point at, and reads talks
std::string followsHabit(Drive& drive);                        // returns what it pressed; empty: nothing
std::string pictureOf(Drive& drive, const std::string& name);  // takes a picture, and returns ", see FILE"
