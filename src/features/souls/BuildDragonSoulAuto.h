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

  bool AutoStart() const { return order == Order::Automatic; }
  void SetAutoStart(bool on);

  // These are for the player's taps. While another request is under way they only say so.
  void StartUpgrade();
  void SellPendingPart();
  void EquipPendingPart();

  // Whether the pending part waits for the player, and isn't being sold or equipped already.
  bool AwaitsDecision() const;
  // Does what is due next. The tab calls it when it has shown the last outcome.
  void Advance();

  void Dispose() override;

 private:
  friend class Singleton<BuildDragonSoulAuto>;
  enum class Order { None, OnePart, Automatic };
  enum class State {
    Unsure,  // the server may hold a pending part that the client doesn't know of
    Ready,
    Building,
    Selling,
    Equipping,
    Revealing,  // the outcome of the last request
    Rejecting,  // a part that is sold once it has been shown
  };

  BuildDragonSoulAuto() = default;
  void OnSingletonInit() override;
  void ListenToTab();
  void CheckAuto(bool isTabShown);
  void Reset();

  void Take(Order next);
  void SetOrder(Order next);
  bool IsRequesting() const;
  bool RefuseWhileBusy() const;
  void AdvanceAfter(double seconds);
  void Reload();
  void GenerateNewSoul();
  void ReceiveNewSoul(bool wasAutomatic);
  void Sell();
  template <class Row>
  void Send(State request, const Row& command, std::function<void()> onReply);
  void Distrust();

  Order order = Order::None;
  State state = State::Unsure;
  bool isShowingTab = false;
  int64_t requestNumber = 0;  // tells the current request's reply from a late one
  RoutineHandle pause;
  EventBus::Handle tabListener;
};
