// Waits for what comes from another thread. A busy machine takes its time, and only a test that fails waits long.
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
