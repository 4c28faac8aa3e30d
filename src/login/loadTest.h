// A developer's build may test the server under load instead of logging in.
#pragma once
#include "engine/core/question.h"

inline Question<bool()> loadTestBegins;  // the line to the zone stands; true: the login ends here
