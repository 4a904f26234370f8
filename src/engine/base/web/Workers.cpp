#include "engine/base/Workers.h"

#include <emscripten/eventloop.h>

#include <deque>

#include "engine/base/Guard.h"

// A page has one thread, so the jobs run between the frames, one after the other.
namespace {

std::deque<std::shared_ptr<QueuedJob>> jobs;

void RunNext(void*) {
  auto job = jobs.front();
  Guarded("job", [&] { job->RunOnce(); });
  jobs.pop_front();
  if (!jobs.empty()) emscripten_set_timeout(RunNext, 0, nullptr);
}

}  // namespace

struct Workers::Threads {};

Workers::Workers(size_t) {}
Workers::~Workers() = default;

void Workers::Add(std::shared_ptr<QueuedJob> job) {
  jobs.push_back(std::move(job));
  if (jobs.size() == 1) emscripten_set_timeout(RunNext, 0, nullptr);
}
