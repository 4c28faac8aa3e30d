// The red dots in the hub of trials. A newly unlocked mode has one until the player enters it.
#pragma once
#include <string>

struct Base_exercise;

namespace story {

std::string dotsOfCard(const Base_exercise& card);  // names of the nodes that light its dot
void OnClickExerciseOneTime(int sign_red);
void OnClickTeamBoss(int tbid);

}  // namespace story
