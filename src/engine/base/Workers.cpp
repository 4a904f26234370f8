/*
 * Hands queued jobs to a fixed number of threads. Add starts them with the first job and wakes one
 * for each job; Work takes jobs from the front and runs them outside the lock.
 */
#include "engine/base/Workers.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

struct Workers::Threads {
  const size_t count;
  std::mutex mutex = {};
  std::condition_variable_any jobAdded = {};
  std::deque<std::shared_ptr<QueuedJob>> jobs = {};
  std::vector<std::jthread> running = {};  // last, so that they end before the rest

  void Work(std::stop_token stop) {
    while (true) {
      std::unique_lock lock(mutex);
      // Once a stop is requested this fails only on an empty queue, so jobs already added still
      // run first.
      if (!jobAdded.wait(lock, stop, [this] { return !jobs.empty(); })) return;
      auto job = std::move(jobs.front());
      jobs.pop_front();
      lock.unlock();
      job->RunOnce();
    }
  }
};

Workers::Workers(size_t count) : threads(new Threads{count}) {}
Workers::~Workers() = default;

void Workers::Add(std::shared_ptr<QueuedJob> job) {
  auto& all = threads->running;
  while (all.size() < threads->count)
    all.emplace_back([pool = threads.get()](std::stop_token stop) { pool->Work(stop); });
  {
    std::lock_guard lock(threads->mutex);
    threads->jobs.push_back(std::move(job));
  }
  threads->jobAdded.notify_one();
}
