// Waits for something from another thread, for two minutes at most. Only a test that fails waits so long.
//   REQUIRE(inTime([&] { return server.serve(), reply->ok(); }));
#pragma once
#include <chrono>
#include <thread>

template <class Done> bool inTime(Done done) {
  const auto start = std::chrono::steady_clock::now();
  for (; !done(); std::this_thread::sleep_for(std::chrono::microseconds(200)))
    if (std::chrono::steady_clock::now() - start > std::chrono::minutes(2)) return false;
  return true;
}
