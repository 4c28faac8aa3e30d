// What a player sees who looks for something to press: for the commands that play by themselves.
#pragma once
#include "drive/drive.h"
#include "engine/interface/widgets.h"

struct Pressable {
  std::string view, path;
  Vec2 at;
  bool leaves;             // it is the way out, so it comes last
  std::string deed = {};   // what pressing it is to him: its path, with rows told apart by their looks, and of which row it is
  std::string place = {};  // where he is offered it: its view, and the look of the row that is chosen there
};

std::vector<Pressable> pressablesInSight(bool choices = false);  // the lowest first; choices: lists of choices too
std::string viewsOf(const std::vector<Pressable>& sight);
std::optional<Vec2> reachable(const std::string& path);
std::vector<std::string> misplaced(const SceneObject* in = nullptr);  // left its ground, lies over a button, forgets what is typed
bool mayLeaveScreen(const SceneObject& object);                       // and all in it
const Button* goldenButton();                                         // any that he can press
bool fightGoesOn();
bool followsHand(Drive& drive);                                // of the lessons, or of a hint; he reads talks, too
std::string followsHabit(Drive& drive);                        // the one that he has followed; empty: none applies
std::string pictureOf(Drive& drive, const std::string& name);  // ", see FILE", for a finding
