/*
 * Sorts a finished HTTP request into one call of `success` or `fail`, by its state, its status and
 * whether the body is a JSON object.
 */
#include "net/service.h"

#include "engine/io/http.h"
#include "services/Language.h"

void WWWFinished(const HttpRequest& www, const Reply& success, const Reply& fail) {
  const bool broken = www.state != HttpRequest::done && (www.status < 300 || www.body.empty());  // an error page may still hold an answer
  if (!www.status || broken) return fail({{"code", -1}});
  Json reply;
  try {
    reply = Json::parse(www.body);
  } catch (const std::exception&) {}
  // An error status whose object has "err" still counts as an answer and reaches `fail` unchanged.
  const bool isAnswer = reply.isObject() && (www.ok() || reply.has("err"));  // false: a gateway's page
  if (!isAnswer) fail({{"msg", www.body}, {"err", Language::GetCover(124)}, {"code", 0}});
  else if (reply.has("err")) fail(reply);
  else success(reply);
}
