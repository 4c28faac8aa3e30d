// How the game's web services answer: with an object, which holds "err" and mostly "code" when something is wrong.
#pragma once
#include "net/api.h"

class HttpRequest;
// Tells one of the two. No answer at all is {"code": -1}, one that is no object, or an error page without "err", {"code": 0}
// with what came under "msg".
void WWWFinished(const HttpRequest& www, const Reply& success, const Reply& fail);
