#pragma once

#include "engine/base/EventBus.h"
#include "engine/scene/Routine.h"
#include "features/souls/Souls.h"
#include "foundation/Singleton.h"

// Raised when the switch changes.
EVENT(EVENT_DRAGON_SOUL_AUTO_CHANGED)
// Raised when the server has sent the whole dragon soul anew.
EVENT(EVENT_DRAGON_SOUL_RELOADED)

// Builds, sells and equips the parts of the dragon soul, by hand or automatically, and goes on when
// the tab is closed. The commands name no part, so a second chain of them could sell a part that
// was to be kept: all of them are sent from here, one at a time.
class BuildDragonSoulAuto : public Singleton<BuildDragonSoulAuto> {
 public:
  // The filter of the automatic build. Returns whether the part is kept.
  static bool CheckCondition(const DragonSoulItemData& part, const DragonSoulAutoSetting& filter);

  bool AutoStart() const { return isAuto; }
  void SetAutoStart(bool on);

  // Asks the server for the whole dragon soul, as soon as no other request is under way.
  void Reload();
  // These are for the player's taps. While another request is under way they only say so.
  void StartUpgrade();
  void SellPendingPart();
  void EquipPendingPart();

  // Whether the pending part waits for the player, and isn't being sold or equipped already.
  bool AwaitsDecision() const;
  // The tab holds the next request back while it animates. Hiding it ends the wait, too.
  void BeginAnimation() { isAnimating = true; }
  void EndAnimation();

  void Dispose() override;

 private:
  friend class Singleton<BuildDragonSoulAuto>;
  enum class Request { None, Reload, Build, Sell, Equip };

  BuildDragonSoulAuto() = default;
  void OnSingletonInit() override;
  void ListenToTab();
  void CheckAuto(bool isTabShown);
  void Reset();

  void Advance();
  void AdvanceAfter(double seconds);
  bool IsRejected() const;
  bool RefuseWhileBusy() const;
  void GenerateNewSoul();
  void ReceiveNewSoul();
  void Sell();

  // `onReply` returns whether the reply had the data that it needs.
  template <class Row, class OnReply>
  void Send(Request kind, const Row& command, OnReply onReply);
  void EndRequest();
  void Fail(const std::string& message);
  // Stops, and lets the server say what is pending.
  void Distrust();
  void StopBuilding();

  bool isAuto = false;
  bool isShowingTab = false, isAnimating = false;
  bool wantsReload = false, wantsBuild = false;
  // The last part was ordered by the automatic build, whose switch has stayed on since.
  bool filtersPart = false;
  bool arrivedUnseen = false;  // the last part came while the tab was hidden
  // After a failure the server may hold a pending part that the client doesn't know of.
  bool isUnsure = false;

  Request request = Request::None;
  int64_t requestNumber = 0;  // tells the current request's reply from a late one
  RoutineHandle pause;
  EventBus::Handle tabListener;
};
