#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Routine.h"

// Remembers what the player has when a claim is sent. If its reply is lost, the player still sees
// what the claim has brought: items, dragons and inscriptions. New equipment asks for itself.
class ClaimMemory {
 public:
  using Items = std::vector<int32_t>;

  ClaimMemory();
  // Some items also come by themselves, so a claim that knows what it can bring names that.
  ClaimMemory(Items items);
  // Shows what has come since, once the new state is there.
  void ShowGains() const;
  // The same at once, for a reply that doesn't tell what it has brought.
  void ShowGainsNow() const;
  // Returns true for a reply that comes after all.
  bool HasShownGains() const;

 private:
  struct State;
  static Routine ShowNew(std::shared_ptr<State> state);
  std::shared_ptr<State> state;
};
