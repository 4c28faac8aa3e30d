#include "ui/blocks/ranks.h"

#include "services/Language.h"

std::string rankInWords(int rank) { return rank < 1 ? say(40) : say(16018, rank); }
std::string ranksInWords(int best, int worst) { return best == worst ? say(16018, best) : say(19087, best, worst); }
