// The picture puzzle: tasks uncover the pieces of a hero's portrait.
#pragma once
#include "data/activities/games.h"
#include "framework/port.h"

namespace activities {

class PuzzlePort : public Port {
 public:
  static constexpr std::string_view unfinished = "0", finished = "1", claimed = "2";  // a piece's status
  Event<Ref<User_puzzle>> onValueChanged;

  void Load(const Json& jsonData);
  void AddUserAchieve(const Json& jsonData);
  const Ref<User_puzzle>& UserPuzzle() const { return queue; }
  bool IsRedTip() const;
  bool heroWaits() const;
  static List<Base_puzzle> ListBase() { return Base_puzzle::table.all(); }
  static Ref<Base_puzzle> GetBaseBuyIndex(int index);

 private:
  bool any(std::string_view status) const;
  Ref<User_puzzle> queue;
};

}  // namespace activities
