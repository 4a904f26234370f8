#include <benchmark/benchmark.h>

#include <filesystem>

#include "driver/Application.h"
#include "engine/scene/Scene.h"

namespace {

// Of somebody who has played before: the package is checked, and the server asked for a newer one.
void StartToLogin(benchmark::State& state) {
  std::string save = std::filesystem::temp_directory_path() / "vale-start-bench";
  for (auto _ : state) {
    Application application({.save = save});
    while (!Scene::Find("LoginUI")) application.Frame();
  }
  std::filesystem::remove_all(save);
}
BENCHMARK(StartToLogin)->Unit(benchmark::kMillisecond);

}  // namespace

BENCHMARK_MAIN();
