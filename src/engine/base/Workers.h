#pragma once

#include <atomic>
#include <chrono>
#include <future>
#include <memory>
#include <utility>

// A job in a queue. Whoever comes first runs it.
class QueuedJob {
 public:
  explicit QueuedJob(std::packaged_task<void()> run) : run(std::move(run)) {}
  void RunOnce() {
    if (!isTaken.exchange(true)) run();
  }

 private:
  std::packaged_task<void()> run;
  std::atomic<bool> isTaken = false;
};

// What a job will return. An empty one belongs to no job.
template <class T>
class Outcome {
 public:
  Outcome() = default;
  Outcome(std::shared_ptr<QueuedJob> job, std::future<T> result)
      : job(std::move(job)), result(std::move(result)) {}

  bool IsExpected() const { return result.valid(); }
  bool IsReady() const {
    return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  }
  // Leaves it empty. Runs the job here unless a worker has begun it, and throws what the job threw.
  T Take() {
    std::exchange(job, nullptr)->RunOnce();
    return result.get();
  }

 private:
  std::shared_ptr<QueuedJob> job;
  std::future<T> result;
};

// Run jobs beside the frames, in the order given: on threads that are kept, because starting one
// would cost the frame more than many of the jobs do.
class Workers {
 public:
  explicit Workers(size_t count);
  ~Workers();  // after the last job

  template <class Job>
  auto Run(Job job) {
    std::packaged_task<decltype(job())()> task(std::move(job));
    auto result = task.get_future();
    auto queued = std::make_shared<QueuedJob>(std::packaged_task<void()>(std::move(task)));
    Add(queued);
    return Outcome(std::move(queued), std::move(result));
  }

 private:
  struct Threads;
  void Add(std::shared_ptr<QueuedJob> job);
  std::unique_ptr<Threads> threads;
};
