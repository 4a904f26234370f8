#pragma once

#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>
#include <vector>

// Threads that take jobs in the order given. Starting a thread for each job would cost the frame
// more than many of the jobs do.
class Workers {
 public:
  explicit Workers(size_t count) : count(count) {}

  template <class Job>
  auto Run(Job job) {
    std::packaged_task<decltype(job())()> task(std::move(job));
    auto result = task.get_future();
    Add(std::packaged_task<void()>(std::move(task)));
    return result;
  }

 private:
  void Add(std::packaged_task<void()> job);
  void Work(std::stop_token stop);

  const size_t count;
  std::mutex mutex;
  std::condition_variable_any jobAdded;
  std::deque<std::packaged_task<void()>> jobs;
  std::vector<std::jthread> threads;  // last, so that they end before the rest
};
