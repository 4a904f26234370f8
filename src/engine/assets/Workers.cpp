#include "engine/assets/Workers.h"

void Workers::Add(std::packaged_task<void()> job) {
  while (threads.size() < count) threads.emplace_back([this](std::stop_token stop) { Work(stop); });
  {
    std::lock_guard lock(mutex);
    jobs.push_back(std::move(job));
  }
  jobAdded.notify_one();
}

void Workers::Work(std::stop_token stop) {
  while (true) {
    std::unique_lock lock(mutex);
    if (!jobAdded.wait(lock, stop, [this] { return !jobs.empty(); })) return;
    auto job = std::move(jobs.front());
    jobs.pop_front();
    lock.unlock();
    job();
  }
}
