/*
 * Runs a prize wheel with ten slots, from paying for a draw to showing what was won. A button
 * checks the price and starts Draw, which sends the command and holds the buttons until the reply
 * has ended. The prizes reach OnTurnResultHandler through a global event, and it either shows them
 * at once or keeps them in _rewardList while the plate turns. The end of the spin, or hiding the
 * screen during it, then shows that list. The remaining copies and the reset time come from the
 * shared boss data and are redrawn on its update event.
 */
#include "features/worldboss/WorldBossTurntableUIView.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "features/valley/LuckyRewardDetailUIView.h"
#include "features/worldboss/WorldBossResults.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "net/Asker.h"
#include "net/commands/Arena.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/modes/WorldBoss.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/support/AwaitedReply.h"
#include "ui/support/ButtonsOnHold.h"
#include "ui/support/SettingSwitch.h"

COMPONENT_SOURCE(WorldBossPlateRewardItem)
SCREEN_SOURCE(WorldBossTurntableUI)

namespace {

// The division is between integers, so the count must divide 360 without a rest, or the slots
// wouldn't close the circle. Ten slots give 36 degrees each.
constexpr int32_t kSlotCount = 10, kSlotDegrees = 360 / kSlotCount;
constexpr float kSpinSeconds = 1.5f;

void ShowPrizes(const List<Ptr<AssertUpdate>>& won) {
  if (!won.empty()) UIManager::Instance().Open<WorldBossGetRewardUIContext>(won);
}

}  // namespace

void WorldBossPlateRewardItem::SetData(int32_t index, int32_t itemId, int64_t count) {
  // Slot 3 is turned by -108 degrees, and SpinTo relies on this same layout.
  node->SetLocalRotation(float(-kSlotDegrees * index));
  propsItem->node->SetActive(itemId != 0);
  if (itemId != 0) propsItem->ShowItem(itemId, count, true);
}

void WorldBossTurntableUIView::OnStart() {
  // This comes first because the refresh and the slots below read it. It can be empty, so its
  // users check it.
  lottery = Lookup<LuckyConfig>(WorldBoss::kWheelLottery);
  btnOneOp->OnClick([this] {
    if (onePrice->RequireCost()) Start(Draw(1));
  });
  btnTenOp->OnClick([this] {
    if (tenPrice->RequireCost()) Start(Draw(10));
  });
  btnDropProb->OnClick(
      [] { UIManager::Instance().Open<LuckyRewardDetailUIContext>(WorldBoss::kWheelLottery); });
  KeepTick(*tglSkip, "WheelSkip");
  // These amounts must match the counts that the two buttons pass to Draw, since RequireCost
  // checks the label and not the draw.
  onePrice->ShowCost(Props::WheelTicket, 1);
  tenPrice->ShowCost(Props::WheelTicket, 10);

  auto refresh = [this] {
    UpdateRemain();
    UpdateTimeHandler();
  };
  AddGlobalEvent(GameEventDef::EVENT_WORLD_BOSS_TURNTABLE_UPDATE, refresh);
  AddGlobalEvent(GameEventDef::EVENT_WORLD_BOSS_TURNTABLE_TURN_RESULT,
                 [this](const List<Ptr<AssertUpdate>>& won) { OnTurnResultHandler(won); });
  // Draws what is already known before the poll below asks for newer data.
  refresh();
  Asks(AsPoll([] { Commands::GetWorldBoss(); }));
  if (lottery) ShowSlots();
}

// A player who doesn't wait for the plate sees the prizes at once.
void WorldBossTurntableUIView::OnHide() {
  if (spin.Running()) ShowPrizes(_rewardList);
}

void WorldBossTurntableUIView::ShowSlots() {
  // Slots count from 0, but the nodes in the layout are named from 1, so slot 0 is rewardItem_1.
  for (int32_t i = 0; i < kSlotCount; ++i)
    imgPlate->Find(fmt::format("rewardItem_{}", i + 1))
        ->Get<WorldBossPlateRewardItem>()
        ->SetData(i, Utils::TryGetValue(lottery->LotteryItem, i),
                  Utils::TryGetValue(lottery->ItemCount, i));
}

void WorldBossTurntableUIView::UpdateRemain() {
  auto& boss = DataManager::Instance().worldBossData;
  if (!boss || !lottery) return;
  for (int32_t i = 0; i < kSlotCount; ++i) {
    int32_t id = Utils::TryGetValue(lottery->LotteryItem, i);
    int32_t limit = ConfigExtensions::GetRareRewardLimit(lottery, id);
    Text* remain = imgPlate->Find(fmt::format("txtRemain_{}", i + 1))->Get<Text>();
    // A limit below 1 means that the prize isn't limited, and its text stays blank. With a limit
    // of 5 and 2 already drawn, the text says 3.
    remain->SetText(
        limit < 1 ? "" : Localize("Common/copies_remain", limit - boss->CarouselLimit.Get(id)));
  }
}

// Asks only once for a reset, so that a server that still answers with no time left can't loop.
void WorldBossTurntableUIView::UpdateTimeHandler() {
  auto& boss = DataManager::Instance().worldBossData;
  if (!boss) return;
  auto askForReset = [this] {
    if (!std::exchange(hasAskedForReset, true)) Commands::GetWorldBoss();
  };
  // The remaining time was true at _timeStamp, so the time since then is taken off. With 100 left
  // at stamp 50, a game time of 80.6 gives 100 - 30 = 70.
  int64_t left = boss->CarouselRemainingTime - int64_t(Time::Game() - boss->_timeStamp);
  txtResetTime->RunFor(left, askForReset);
  if (left > 0) {
    // A running countdown allows one new request for when it ends.
    hasAskedForReset = false;
  } else {
    askForReset();
  }
}

Routine WorldBossTurntableUIView::Draw(int32_t count) {
  // The hold lives in the coroutine, so both buttons stay held across the wait and are released on
  // success and on error alike.
  ButtonsOnHold hold{btnOneOp.Get(), btnTenOp.Get()};
  AwaitedReply<List<Ptr<AssertUpdate>>> reply;
  // Captures no view, only the reply's callback and a function for showing the prizes when this
  // screen isn't open.
  auto onWon = [onData = reply.OnData(),
                show = UnlessOpen("WorldBossTurntableUIContext", ShowPrizes)](
                   const List<Ptr<AssertUpdate>>& won) {
    onData(won);
    show(won);
  };
  Commands::GetCarouselRewards(count, onWon, reply.OnError());
  co_await reply.Ended();
}

void WorldBossTurntableUIView::OnTurnResultHandler(const List<Ptr<AssertUpdate>>& won) {
  if (won.empty()) return;
  // The reply doesn't say how many of the rare prizes are left.
  Commands::GetWorldBoss();
  // This is tested before the skip switch, so late prizes join the running spin even if the player
  // has just switched it on.
  if (spin.Running()) {
    // The reply to an earlier draw has come very late.
    for (auto& prize : won) _rewardList.push_back(prize);
  } else if (tglSkip->IsOn()) {
    ShowPrizes(won);
  } else if (lottery) {
    _rewardList = won;
    auto& items = lottery->LotteryItem;
    // Only the first prize decides where the plate stops. The others of a ten-fold draw appear in
    // the list afterwards.
    auto slot = std::find(items.begin(), items.end(), won[0]->Id);
    SpinTo(slot == items.end() ? -1 : int32_t(slot - items.begin()));
  }
}

void WorldBossTurntableUIView::SpinTo(int32_t slot) {
  // Turns the plate so that the slot's own rotation is cancelled. Slot 3 gives 7 * 36 = 252,
  // raised below to 612, and -612 is the same position as 108, which offsets the slot's -108. Slot
  // 0 gives exactly 360, so the plate makes at least one full turn.
  int32_t angle = (kSlotCount - slot) * kSlotDegrees;
  if (angle < 360) angle += 360;
  imgHightlight->SetActive(false);
  // Drops the whole turns of earlier spins, so that the plate also turns to the same slot again.
  imgPlate->SetLocalRotation(imgPlate->LocalRotation());
  spin = Tween::Spin(imgPlate.Get(), float(-angle), kSpinSeconds).OnComplete([this] {
    imgHightlight->SetActive(true);
    ShowPrizes(_rewardList);
  });
  // Must follow the assignment of spin, because the routine ends as soon as it finds no spin
  // running.
  Start(HoldWhileSpinning());
}

Routine WorldBossTurntableUIView::HoldWhileSpinning() {
  ButtonsOnHold hold{btnOneOp.Get(), btnTenOp.Get()};
  hold.TurnGrey();
  while (spin.Running()) co_await NextFrame();
}
