/*
 * Runs the requests for dragon soul parts as a state machine: the order says what is wanted, the
 * state what is under way or in doubt. A build, sale or equip goes out through Send, whose reply
 * leads to Revealing, Rejecting or Unsure. Advance then takes the next step, called by the tab
 * while it is open and by a timer while it is closed. When a reply is missing or doesn't fit, the
 * state becomes Unsure, and the pending part is asked for before anything else is built.
 */
#include "features/souls/BuildDragonSoulAuto.h"

#include "data/DataManager.h"
#include "features/souls/Souls.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "net/commands/Dragons.h"
#include "records/Settings.h"
#include "ui/common/KeepFilter.h"
#include "ui/common/Toast.h"

using namespace GameEventDef;

namespace {

constexpr double kBackgroundPause = 1;

// The parameters are taken by value, because the coroutine's frame must keep them beyond the
// caller's return.
Routine CallAfter(double seconds, std::function<void()> call) {
  co_await RealSeconds(seconds);
  call();
}

}  // namespace

bool BuildDragonSoulAuto::CheckCondition(const DragonSoulItemData& part,
                                         const DragonSoulAutoSetting& filter) {
  return KeepFilter::Passes(part, filter, filter.MainSoulSkillIndex);
}

void BuildDragonSoulAuto::OnSingletonInit() {
  ListenToTab();
  DataManager::Instance().Dropped.Add([this] {
    // Reset gives up the tab's listener as well, so it is registered anew.
    Reset();
    ListenToTab();
  });
}

void BuildDragonSoulAuto::Dispose() {
  Reset();
  Singleton::Dispose();
}

void BuildDragonSoulAuto::ListenToTab() {
  tabListener =
      Events.Register(EVENT_DRAGON_SOUL_TAB_ENABLE, [this](bool isShown) { CheckAuto(isShown); });
}

void BuildDragonSoulAuto::Reset() {
  tabListener.Unregister();
  pause.Stop();
  // Makes the replies to requests sent before the reset count as late ones.
  ++requestNumber;
  order = Order::None;
  state = State::Unsure;
  isShowingTab = false;
}

void BuildDragonSoulAuto::CheckAuto(bool isTabShown) {
  isShowingTab = isTabShown;
  if (isShowingTab) {
    // In the other states a request or an outcome is still being dealt with, and asking again
    // would overwrite that state.
    if (state == State::Unsure || state == State::Ready) Reload();
    return;
  }
  // What was asked for in vain isn't built when the tab is opened the next time.
  if (state == State::Unsure && order == Order::OnePart) order = Order::None;
  // Waits for the next frame, because a logout also hides the tab, and no build may follow it.
  if (!pause.Running()) AdvanceAfter(0);
}

void BuildDragonSoulAuto::SetOrder(Order next) {
  bool wasAutomatic = AutoStart();
  order = next;
  // A change between None and OnePart raises nothing, since the switch stays off.
  if (AutoStart() != wasAutomatic) Events.Raise(EVENT_DRAGON_SOUL_AUTO_CHANGED);
}

void BuildDragonSoulAuto::SetAutoStart(bool on) {
  if (on) return Take(Order::Automatic);
  SetOrder(Order::None);
  // The player decides about the part that is on show.
  if (state == State::Rejecting) state = State::Revealing;
}

void BuildDragonSoulAuto::StartUpgrade() {
  if (!RefuseWhileBusy()) Take(Order::OnePart);
}

void BuildDragonSoulAuto::Take(Order next) {
  SetOrder(next);
  // The order is kept meanwhile, and the reply to Reload carries it out through Advance. During a
  // request Advance does nothing, and the order waits for the outcome in the same way.
  if (state == State::Unsure) return Reload();
  Advance();
}

void BuildDragonSoulAuto::SellPendingPart() {
  if (!RefuseWhileBusy()) Sell();
}

void BuildDragonSoulAuto::EquipPendingPart() {
  auto part = Souls::Owned().PendingPart();
  if (!part || RefuseWhileBusy()) return;
  // Determined before sending, because after the reply the new part is the worn one.
  auto outcome =
      Souls::WornPart(part->Type) ? Souls::Outcome::Equipped : Souls::Outcome::FirstEquipped;
  Send(State::Equipping, Commands::SetupDragonSoul, [this, outcome] {
    if (Souls::Owned().PendingPart()) return Distrust();
    Events.Raise(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, outcome);
  });
}

bool BuildDragonSoulAuto::AwaitsDecision() const {
  return Souls::Owned().PendingPart() && state != State::Selling && state != State::Equipping &&
         state != State::Rejecting;
}

bool BuildDragonSoulAuto::IsRequesting() const {
  return state == State::Building || state == State::Selling || state == State::Equipping;
}

bool BuildDragonSoulAuto::RefuseWhileBusy() const {
  // A rejected part counts as busy too, for its sale is already due and a tap would compete with
  // it.
  if (!IsRequesting() && state != State::Rejecting) return false;
  Toast::Show("CharacterAttributes/obtain_dragon_soul");
  return true;
}

void BuildDragonSoulAuto::Advance() {
  // In the open tab this is reached after the part has been shown, in the closed one straight from
  // the timer.
  if (state == State::Rejecting) return Sell();
  if (state == State::Revealing) state = State::Ready;
  if (state != State::Ready) return;
  if (!Souls::Owned().PendingPart()) {
    // This closes the automatic circle: build, reject, sell, and with nothing pending build again.
    if (order != Order::None) GenerateNewSoul();
  } else if (!AutoStart() || !isShowingTab) {
    // A part that is to be decided on ends the order, unless the automatic build is on in the open
    // tab. There the order survives and goes on after the player's decision.
    SetOrder(Order::None);
  }
}

void BuildDragonSoulAuto::AdvanceAfter(double seconds) {
  pause.Stop();
  pause = Routines::Start(nullptr, CallAfter(seconds, [this] {
                            // The handle is emptied first, because Advance may reach Send, which
                            // stops the pause, and that would be the routine running here.
                            pause = {};
                            Advance();
                          }));
}

// Asks what is pending. Nothing is built before the answer.
void BuildDragonSoulAuto::Reload() {
  state = State::Unsure;
  Commands::GetDragonSoul(
      [this, number = requestNumber] {
        // The reply of a later request corrects the state, unless it came first.
        if (number != requestNumber) return IsRequesting() ? void() : Distrust();
        if (state == State::Unsure) state = State::Ready;
        Events.Raise(EVENT_DRAGON_SOUL_RELOADED);
        // The reply that should have brought the part was lost.
        bool isUnjudged = state == State::Ready && AutoStart() && Souls::Owned().PendingPart();
        if (!isUnjudged) return Advance();
        // The part is treated as if it had just been built, so the filter judges it. With the tab
        // closed no one else calls Advance, which then sells the part or ends the order.
        state = State::Revealing;
        ReceiveNewSoul(true);
        if (!isShowingTab) Advance();
      },
      [this](int32_t code, const std::string& message) {
        if (order == Order::None) return;
        Toast::ShowToast(message);
        // Only the automatic build tries again, and not after a refusal, which would be repeated
        // each second.
        if (!AutoStart() || TcpNetworkClient::IsRefusal(code)) return SetOrder(Order::None);
        pause = Routines::Start(nullptr, CallAfter(kBackgroundPause, [this] {
                                  AskedBy poll(Asker::Poll);
                                  Reload();
                                }));
      });
}

void BuildDragonSoulAuto::GenerateNewSoul() {
  if (!GetPropsCountIsMeet(Props::SoulEmber, 1, isShowingTab)) {
    if (!isShowingTab) Toast::Show("Souls/no_crystals");
    return SetOrder(Order::None);
  }
  bool isAutomatic = AutoStart();
  // An order for one part is used up before the request, so a failure can't build a second one.
  if (!isAutomatic) SetOrder(Order::None);
  AskedBy scope(isAutomatic ? Asker::Poll : Asker::Player);
  Send(State::Building, Commands::BuildDragonSoul,
       [this, isAutomatic] { ReceiveNewSoul(isAutomatic); });
}

void BuildDragonSoulAuto::ReceiveNewSoul(bool wasAutomatic) {
  auto part = Souls::Owned().PendingPart();
  if (!part) return Distrust();
  // Both must hold: a part built by hand isn't sold because the switch was turned on meanwhile,
  // nor an automatic one after it was turned off.
  if (wasAutomatic && AutoStart() && !CheckCondition(*part, Souls::AutoSetting())) {
    state = State::Rejecting;
    if (!isShowingTab) return;
  } else if (!isShowingTab) {
    SetOrder(Order::None);
    Toast::Show("Souls/new_soul");
  }
  Events.Raise(EVENT_DRAGON_SOUL_NEW_CREATED, part);
}

void BuildDragonSoulAuto::Sell() {
  // The state is read here because Send overwrites it.
  AskedBy scope(state == State::Rejecting ? Asker::Poll : Asker::Player);
  Send(State::Selling, Commands::ForgetDragonSoul,
       [] { Events.Raise(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, Souls::Outcome::Sold); });
}

template <class Row>
void BuildDragonSoulAuto::Send(State request, const Row& command, std::function<void()> onReply) {
  state = request;
  pause.Stop();
  // The number alone isn't enough: a failure changes the state but not the number, and a reply
  // after it must not count.
  auto isCurrent = [this, request, number = ++requestNumber] {
    return state == request && number == requestNumber;
  };
  command(
      [=, this] {
        // A reply that follows a failure has changed the state, perhaps out of turn.
        if (!isCurrent()) return Distrust();
        // Set before onReply, which may replace it with Rejecting or Unsure.
        state = State::Revealing;
        onReply();
        // Without the tab the chain drives itself: a build is followed up in the next frame, a
        // sale after a pause of 1 second.
        if (!isShowingTab) AdvanceAfter(request == State::Selling ? kBackgroundPause : 0);
      },
      [=, this](int32_t code, const std::string& message) {
        if (!isCurrent()) return;
        Toast::ShowToast(message);
        if (TcpNetworkClient::IsRefusal(code)) SetOrder(Order::None);
        Distrust();
      });
}

// Lets the server say what is pending, at the latest when the tab is opened again.
void BuildDragonSoulAuto::Distrust() {
  state = State::Unsure;
  if (isShowingTab || order != Order::None) Reload();
}
