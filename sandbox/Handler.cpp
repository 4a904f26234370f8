#include "sandbox/Handler.h"

#include <unordered_map>

namespace Sandbox {
namespace {

// Made at first use: handlers register before main, in no particular order.
template <class Run>
auto& Registry() {
  static std::unordered_map<std::string, Run> registry;
  return registry;
}

template <class Run>
void Register(const std::string& name, Run run) {
  if (!Registry<Run>().emplace(name, std::move(run)).second) {
    throw std::logic_error("two handlers for " + name);
  }
}

template <class Run>
const Run* Look(const std::string& name) {
  auto found = Registry<Run>().find(name);
  return found == Registry<Run>().end() ? nullptr : &found->second;
}

std::vector<std::function<void(Player&)>>& Arrivals() {
  static std::vector<std::function<void(Player&)>> all;
  return all;
}

}  // namespace

void Command::Add(const std::string& name, Run run) { Register(name, std::move(run)); }
const Command::Run* Command::Find(const std::string& name) { return Look<Run>(name); }

void Service::Add(const std::string& path, Run run) { Register(path, std::move(run)); }
const Service::Run* Service::Find(const std::string& path) { return Look<Run>(path); }

Arrival::Arrival(std::function<void(Player&)> run) { Arrivals().push_back(std::move(run)); }
void Arrival::RunAll(Player& player) {
  auto line = std::exchange(player.line, nullptr);  // nobody hears of single changes
  for (auto& run : Arrivals()) run(player);
  player.line = line;
}

}  // namespace Sandbox
