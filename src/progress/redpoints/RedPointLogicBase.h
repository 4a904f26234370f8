#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "foundation/config/Ids.h"
#include "net/Asker.h"
#include "progress/redpoints/RedPointSystem.h"

// The base of the logics. Their handlers only run while there is a player, so they may use
// Player().
class RedPointLogicBase : public IRedPointLogic {
 public:
  explicit RedPointLogicBase(Feature gate = Feature::None) : gate(gate) {}
  void DoUpdate() override {}
  // A logic that remembers anything overrides this, and calls it.
  void Reset() override;

 protected:
  using Handler = std::function<void()>;

  static void SetRedPointNum(RedPointConst point, int32_t count);
  static void SetRedPointNum(std::string_view nodeName, int32_t count);
  static bool IsLit(RedPointConst point);
  static int64_t GetPropsCount(int32_t itemId);
  static bool IsUnlock(Feature feature);
  bool IsUnlock() const { return IsUnlock(gate); }

  template <class... Payload, class Call>
  static EventBus::Handle AddGlobalEvent(Event<Payload...> event, Call handler) {
    return Events.Register(event, [handler](const Payload&... values) {
      if (!DataManager::Instance().ServerData) return;
      AskedBy poll(Asker::Poll, nullptr);
      if constexpr (std::is_invocable_v<Call>) {
        handler();
      } else {
        handler(values...);
      }
    });
  }
  static EventBus::Handle AddPropsEvent(int32_t itemId, Handler handler);
  static EventBus::Handle AddUnlockEvent(Feature feature, Handler handler);
  // Runs Init again when the feature of the gate opens.
  void AddUnlockEvent();
  // Returns a handler that runs Init.
  Handler Recount();

  // Wraps the callback of a query, so that a reply for an earlier player is dropped.
  template <class Reply>
  auto ForThisPlayer(std::function<void(const Reply&)> onReply) {
    return [this, onReply = std::move(onReply), asked = resets](const Reply& reply) {
      if (asked == resets && DataManager::Instance().ServerData) onReply(reply);
    };
  }

  // A sub-logic counts one node, which is added to the tree with it.
  void AddSubLogic(const std::string& nodeName, std::unique_ptr<RedPointLogicBase> subLogic);
  void InitSubLogic();
  void IntSubLogicEvents();
  void UpdateSubLogic();

 private:
  void OnUnlockHandler();

  const Feature gate;
  EventBus::Handle unlockEvent;
  std::vector<std::unique_ptr<RedPointLogicBase>> subLogicList;
  int resets = 0;
};

// RED_POINTS(MailLogic) in the logic's source adds it to the game. The logics run in the order of
// their names.
#define RED_POINTS(Logic) const RedPointRow rowOf##Logic(#Logic, RedPointRow::Make<Logic>);

struct RedPointRow {
  using Maker = std::unique_ptr<IRedPointLogic> (*)();
  RedPointRow(std::string_view name, Maker make);

  template <class Logic>
  static std::unique_ptr<IRedPointLogic> Make() {
    return std::make_unique<Logic>();
  }
};

// Makes all logics, once.
void StartRedPointLogics();
