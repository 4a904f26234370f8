#pragma once

#include <functional>

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "progress/redpoints/RedPointDisplay.h"

struct DoingListConfig;

namespace GameEventDef {

EVENT(EVENT_DOING_CHANGE)

}  // namespace GameEventDef

// An entry of a running-events list. It shows while its row admits the player, the rule of its kind
// holds, and it isn't folded away. Each kind of entry is a class derived from this one.
class DoingItemBase : public ElementHost {
  COMPONENT(DoingItemBase, ElementHost)
 public:
  virtual void UpdateView(const Ptr<DoingListConfig>& data);
  // Decides anew whether the entry shows, for when the day or the schedule has changed.
  virtual void Refresh() { updatePreconditions(); }
  // Folds the entry away or brings it back, if its row allows that and it would be shown.
  void updateHide(bool isFolded);
  bool canHide() const;
  // Returns whether the entry is shown when its list is unfolded.
  bool GetItemActive() const { return IsPreconditions && IsFollowHide; }
  int64_t TimeConut() const;  // the seconds that are left

  // For a kind of entry with a button to link the account; none of the shipped ones has it.
  static void LinkAccount();

 protected:
  void OnBind() override;
  void OnCreate() override;
  void OnDestroy() override;
  // Runs when the countdown reaches zero. Unless it returns true or sets a new time, the entry
  // hides.
  virtual bool OnTimeUp() { return false; }
  virtual void FunctionBtnClick();

  // Set while the rule of the kind holds. Starting a countdown sets it, too.
  void SetIsFollowHide(bool value);
  void SetTimeConut(int64_t seconds);
  // Shows the entry if any time is left, and counts down if that is at most a day.
  void ShowForSeconds(int64_t seconds);
  // A kind's one routine, which goes on while the entry is hidden. It replaces an earlier one.
  void StartKindRoutine(Routine routine);
  // Makes that routine run `pass` now, and every few seconds for as long as it returns true.
  void Poll(std::function<bool()> pass);

  template <class... Payload, HandlerOf<Payload...> Handler>
  void AddGlobalEvent(Event<Payload...> event, Handler handler) {
    Events.Register(event, this, std::move(handler));
  }

  Element<Text> Name{this, "Name"};
  Element<Node> time{this, "time"};
  Ptr<DoingListConfig> itemData;

 private:
  void updatePreconditions();
  void SetIsPreconditions(bool value);
  void SetFlag(bool& flag, bool value);
  void setItemActive();
  void updateTime();
  void ShowSeconds(int64_t seconds);
  Routine CountDownAction();
  RoutineHandle StartOnList(Routine routine);

  Element<Image> icon{this, "icon"};
  Element<Text> timeText{this, "timeText"};
  Element<RedPointDisplay> badge{this, "badge", true};
  Element<Node> effectObject{this, "effectObject", true};

  bool IsHide = false, IsFollowHide = true, IsPreconditions = true, IsStartCountdown = false;
  int64_t deadline = 0;  // Unix seconds
  RoutineHandle countdown, kindRoutine;
};
