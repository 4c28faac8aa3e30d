// Counts the requests that were sent to any server.
#pragma once
#include <cstdint>

inline int64_t requestsSent = 0;  // shows whether a failed action had already asked a server for something
bool areWebAnswersOut();          // a web request still waits for its reply
