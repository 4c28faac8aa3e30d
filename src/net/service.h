// Replies of the game's web services: an object, with "err" and mostly "code" if the request failed.
#pragma once
#include "net/api.h"

class HttpRequest;
// Calls success or fail. Without any answer, fail gets {"code": -1}. If the answer is no object, or an error page without "err", fail gets
// {"code": 0} and the text as "msg".
void WWWFinished(const HttpRequest& www, const Reply& success, const Reply& fail);
