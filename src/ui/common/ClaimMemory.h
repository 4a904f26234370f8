#pragma once

#include <cstdint>
#include <memory>
#include <vector>

// Remembers what the player has when a claim is sent. If its reply is lost, the player still sees
// what the claim has brought.
class ClaimMemory {
 public:
  // Some items also come by themselves, so a claim that knows what it can bring names that.
  ClaimMemory(std::vector<int32_t> items = {});
  // Shows what has come since, once the new state is there.
  void ShowGains() const;
  // Returns true for a reply that comes after all.
  bool HasShownGains() const;

 private:
  struct State;
  std::shared_ptr<State> state;
};
