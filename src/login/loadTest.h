// A developer's build may test the server under load instead of logging in.
#pragma once
#include "engine/core/question.h"

inline Question<bool()> loadTestBegins;  // asked once the realm is connected; true: the login ends here
