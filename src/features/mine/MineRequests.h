#pragma once

#include <functional>
#include <string>

#include "foundation/Singleton.h"

// Sends the commands that change the found parts, one at a time. A dig replaces those parts, and
// keeping and discarding name none, so a second command on the way could lose the wrong one. When
// the outcome of a command is unknown, the mine is loaded anew before the next one is sent.
class MineRequests : public Singleton<MineRequests> {
 public:
  using OnRefusal = std::function<void()>;

  // While this holds, the four commands below do nothing.
  bool IsWaiting() const { return isWaiting; }
  void Dig(int32_t x, int32_t y);
  void DigAnywhere(OnRefusal onRefusal);
  void Keep();
  void Discard(OnRefusal onRefusal = {});

  // Asks for the whole mine, as soon as no other request is under way.
  void Reload();

  void Dispose() override;

 private:
  friend class Singleton<MineRequests>;
  MineRequests() = default;
  void OnSingletonInit() override;

  template <class Row, class... Values>
  void Send(OnRefusal onRefusal, const Row& command, Values... arguments);
  // Returns the number of the request that begins.
  int64_t BeginWait();
  void EndWait();
  void Fail(const std::string& message, bool isOutcomeKnown, const OnRefusal& onRefusal);

  bool isWaiting = false, needsReload = false;
  int64_t requestNumber = 0;  // tells the current request's reply from a late one
};
