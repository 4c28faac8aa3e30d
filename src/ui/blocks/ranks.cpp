/*
 * Puts ranks into words; a range whose two ends are equal reads as one rank.
 */
#include "ui/blocks/ranks.h"

#include "services/Language.h"

std::string rankInWords(int rank) { return rank < 1 ? say("Ranking/unranked") : say("Ranking/rank", rank); }
std::string ranksInWords(int best, int worst) { return best == worst ? say("Ranking/rank", best) : say("Ranking/ranks", best, worst); }
