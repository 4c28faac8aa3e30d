// Reads pictures in the background, in the order in which they were asked for. Its threads are kept, as starting one
// takes longer than reading a portrait.
#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

class Reader {
 public:
  Reader() = default;
  Reader(const Reader&) = delete;
  ~Reader() {
    {
      const std::lock_guard lock(mutex);
      over = true;
    }
    came.notify_all();
    for (std::thread& each : threads) each.join();
  }

  template <class Read> auto begin(Read read) {
    const auto task = std::make_shared<std::packaged_task<decltype(read())()>>(std::move(read));
    auto picture = task->get_future();
    {
      const std::lock_guard lock(mutex);
      waiting.emplace_back([task] { (*task)(); });
    }
    if (threads.size() < 3) threads.emplace_back([this] { work(); });
    came.notify_one();
    return picture;
  }

 private:
  void work() {
    std::unique_lock lock(mutex);
    while (true) {
      came.wait(lock, [this] { return over || !waiting.empty(); });
      if (over) return;
      const std::function<void()> next = std::move(waiting.front());
      waiting.pop_front();
      lock.unlock();
      next();
      lock.lock();
    }
  }

  std::mutex mutex;
  std::condition_variable came;
  std::deque<std::function<void()>> waiting;
  bool over = false;
  std::vector<std::thread> threads;
};
