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
  EndRequest();
  pause.Stop();
  tabListener.Unregister();
  isAuto = isShowingTab = isAnimating = wantsReload = wantsBuild = filtersPart = isUnsure = false;
}

void BuildDragonSoulAuto::CheckAuto(bool isTabShown) {
  isShowingTab = isTabShown;
  isAnimating = false;
  // Waits for the next frame, because a logout also hides the tab, and no build may follow it.
  if (!isShowingTab && !pause.Running()) AdvanceAfter(0);
}

void BuildDragonSoulAuto::SetAutoStart(bool on) {
  if (std::exchange(isAuto, on) == on) return;
  filtersPart = false;
  Events.Raise(EVENT_DRAGON_SOUL_AUTO_CHANGED);
  if (on) Advance();
}

void BuildDragonSoulAuto::Reload() {
  wantsReload = true;
  Advance();
}

void BuildDragonSoulAuto::StartUpgrade() {
  // A reload is none of the player's doing, so the build waits for it.
  if (request != Request::Reload && RefuseWhileBusy()) return;
  wantsBuild = true;
  Advance();
}

void BuildDragonSoulAuto::SellPendingPart() {
  if (!RefuseWhileBusy()) Sell();
}

void BuildDragonSoulAuto::EquipPendingPart() {
  auto part = Souls::Owned().PendingPart();
  if (!part || RefuseWhileBusy()) return;
  auto outcome =
      Souls::WornPart(part->Type) ? Souls::Outcome::Equipped : Souls::Outcome::FirstEquipped;
  Send(Request::Equip, Commands::SetupDragonSoul, [outcome] {
    if (Souls::Owned().PendingPart()) return false;
    Events.Raise(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, outcome);
    return true;
  });
}

bool BuildDragonSoulAuto::AwaitsDecision() const {
  return Souls::Owned().PendingPart() && !IsRejected() && request != Request::Sell &&
         request != Request::Equip;
}

void BuildDragonSoulAuto::EndAnimation() {
  isAnimating = false;
  Advance();
}

bool BuildDragonSoulAuto::IsRejected() const {
  auto part = Souls::Owned().PendingPart();
  return part && filtersPart && !CheckCondition(*part, Souls::AutoSetting());
}

bool BuildDragonSoulAuto::RefuseWhileBusy() const {
  if (request == Request::None) return false;
  Toast::Show("CharacterAttributes/obtain_dragon_soul");
  return true;
}

// Sends the request that is due, if any. It may be called at any time.
void BuildDragonSoulAuto::Advance() {
  if (request != Request::None) return;
  if (wantsReload || (isUnsure && (wantsBuild || isAuto))) {
    wantsReload = false;
    InBackground quietly(!isShowingTab);
    return Send(Request::Reload, Commands::GetDragonSoul, [this] {
      isUnsure = false;
      Events.Raise(EVENT_DRAGON_SOUL_RELOADED);
      return true;
    });
  }
  if (isAnimating || pause.Running()) return;

  bool isBuildDue = std::exchange(wantsBuild, false) || isAuto;
  if (!Souls::Owned().PendingPart()) {
    if (isBuildDue) GenerateNewSoul();
  } else if (IsRejected()) {
    Sell();
  } else if (!isShowingTab) {
    SetAutoStart(false);
  }
}

void BuildDragonSoulAuto::AdvanceAfter(double seconds) {
  pause.Stop();
  pause = Routines::Start(nullptr, CallAfter(seconds, [this] {
                            pause = {};
                            Advance();
                          }));
}

void BuildDragonSoulAuto::GenerateNewSoul() {
  if (!GetPropsCountIsMeet(Props::SoulEmber, 1, isShowingTab)) {
    if (!isShowingTab) Toast::Show("Souls/no_crystals");
    return SetAutoStart(false);
  }
  filtersPart = isAuto;
  InBackground quietly(isAuto);
  Send(Request::Build, Commands::BuildDragonSoul, [this] {
    if (!Souls::Owned().PendingPart()) return false;
    ReceiveNewSoul();
    return true;
  });
}

void BuildDragonSoulAuto::ReceiveNewSoul() {
  arrivedUnseen = !isShowingTab;
  if (arrivedUnseen) {
    if (IsRejected()) return;
    SetAutoStart(false);
    Toast::Show("Souls/new_soul");
  }
  Events.Raise(EVENT_DRAGON_SOUL_NEW_CREATED, Souls::Owned().PendingPart());
}

void BuildDragonSoulAuto::Sell() {
  InBackground quietly(IsRejected());
  Send(Request::Sell, Commands::ForgetDragonSoul, [this] {
    if (arrivedUnseen && isAuto) AdvanceAfter(kBackgroundPause);
    Events.Raise(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, Souls::Outcome::Sold);
    return true;
  });
}

template <class Row, class OnReply>
void BuildDragonSoulAuto::Send(Request kind, const Row& command, OnReply onReply) {
  request = kind;
  int64_t number = requestNumber;
  command(
      [=, this] {
        // A reply that was given up has changed the state, perhaps out of turn. A late reload
        // causes no other, or a slow server would be asked without end.
        if (number != requestNumber) {
          if (kind != Request::Reload) return Distrust();
          isUnsure = true;
          StopBuilding();
          return Events.Raise(EVENT_DRAGON_SOUL_RELOADED);
        }
        EndRequest();
        if (onReply()) return Advance();
        Distrust();
      },
      [=, this](int32_t, const std::string& message) {
        if (number == requestNumber) Fail(message);
      });
}

void BuildDragonSoulAuto::EndRequest() {
  request = Request::None;
  ++requestNumber;
}

void BuildDragonSoulAuto::Fail(const std::string& message) {
  bool wasReload = request == Request::Reload;
  EndRequest();
  if (!message.empty()) Toast::ShowToast(message);
  if (!wasReload) return Distrust();
  // A failed reload isn't repeated before the player asks for another build.
  if (isUnsure) StopBuilding();
  Advance();
}

void BuildDragonSoulAuto::Distrust() {
  isUnsure = true;
  StopBuilding();
  Reload();
}

void BuildDragonSoulAuto::StopBuilding() {
  wantsBuild = false;
  SetAutoStart(false);
}
