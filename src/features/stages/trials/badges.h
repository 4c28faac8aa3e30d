// The red dots of the hub of trials: a mode that has opened is news until he enters it.
#pragma once
#include <string>

struct Base_exercise;

namespace story {

std::string dotsOfCard(const Base_exercise& card);  // the nodes that its dot follows
void OnClickExerciseOneTime(int sign_red);
void OnClickTeamBoss(int tbid);

}  // namespace story
