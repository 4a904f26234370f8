#include "features/mine/MineRequests.h"

#include "data/DataManager.h"
#include "features/mine/Mine.h"
#include "net/commands/TreasureMine.h"
#include "ui/common/Toast.h"

namespace {

bool IsReplyComplete(const Mine::DigResult& dig) {
  return dig && !Mine::Owned().TreasureMap.empty();
}
template <class Other>
bool IsReplyComplete(const Other&) {
  return true;
}

}  // namespace

void MineRequests::OnSingletonInit() {
  DataManager::Instance().Dropped.Add([this] { EndWait(); });
}

void MineRequests::Dispose() {
  EndWait();
  Singleton::Dispose();
}

void MineRequests::Dig(int32_t x, int32_t y) { Send({}, Commands::Excavator, x, y); }
void MineRequests::DigAnywhere(OnRefusal onRefusal) { Send(onRefusal, Commands::AutoExcavator); }
void MineRequests::Keep() { Send({}, Commands::SetupTreasure); }
void MineRequests::Discard(OnRefusal onRefusal) { Send(onRefusal, Commands::ForgetTreasure); }

// One that fails is repeated only when the player asks for something again.
void MineRequests::Reload() {
  needsReload = true;
  if (IsWaiting()) return;
  int64_t number = BeginWait();
  Commands::GetTreasure(
      [=, this](const Ptr<TreasureData::TreasureData>& mine) {
        if (number != requestNumber) return;
        EndWait();
        needsReload = !mine;
      },
      [=, this](int32_t code, const std::string& message) {
        // After code 0 the reply may still come.
        if (number != requestNumber || code == 0) return;
        EndWait();
        Toast::ShowToast(message);
      });
}

template <class Row, class... Values>
void MineRequests::Send(OnRefusal onRefusal, const Row& command, Values... arguments) {
  if (IsWaiting()) return;
  if (needsReload) return Fail("", false, onRefusal);
  int64_t number = BeginWait();
  command(
      arguments...,
      [=, this](const auto& reply) {
        // A reply that was given up has changed the mine, perhaps out of turn.
        if (number != requestNumber) return Reload();
        if (!IsReplyComplete(reply)) return Fail("", false, onRefusal);
        EndWait();
        if (needsReload) Reload();
      },
      [=, this](int32_t code, const std::string& message) {
        if (number == requestNumber) Fail(message, TcpNetworkClient::IsRefusal(code), onRefusal);
      });
}

int64_t MineRequests::BeginWait() {
  isWaiting = true;
  return requestNumber;
}

void MineRequests::EndWait() {
  ++requestNumber;
  isWaiting = false;
}

void MineRequests::Fail(const std::string& message, bool isOutcomeKnown,
                        const OnRefusal& onRefusal) {
  EndWait();
  Toast::ShowToast(message);
  if (isOutcomeKnown && onRefusal) onRefusal();
  if (needsReload || !isOutcomeKnown) Reload();
}
