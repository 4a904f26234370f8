#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// Tells what each command has brought, also when its reply is lost. The server's pushes don't name
// the command that they belong to. But it carries out the commands in their order, and each one's
// pushes come with its reply. So what comes earlier belongs to the command before, if that has no
// answer yet.
class GainLedger {
 public:
  // Everything that a command may bring, by a name.
  using Counts = std::map<std::string, int64_t>;

  bool IsOpen() const { return !open.empty(); }
  bool Knows(const std::string& command) const;
  void Begin(const std::string& command, double time, Counts owned);
  // Call this whenever something may have been gained or paid.
  void Follow(double time, const Counts& owned);
  // The answer is here, and so is all that the command has brought.
  void End(const std::string& command, double time);
  // Adds what the counts don't tell.
  void Add(double time, Counts change);
  // Forgets the commands that are lost, and returns what they have brought together.
  Counts TakeGains(const std::vector<std::string>& lost);

 private:
  struct Sent {
    std::string command;
    double time;
  };
  struct Change {
    double time;
    Counts counts;
  };

  std::vector<Sent> open;  // in their order
  std::vector<Change> changes;
  Counts known;
};
