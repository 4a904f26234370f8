/*
 * Runs the map page: twenty slots, the collected income, the countdown to the next income and the
 * quick gain. Init wires the buttons and events, then calls the same handlers once to fill the
 * page. After that, events redraw the parts that changed, while the window drives the countdown
 * through DoUpdate. The buttons send commands and leave the redrawing to those events.
 * ShowTotalGain keeps the total in gainPlus, which the countdown and the quick gain question read.
 */
#include "features/valley/DragonExploringContent.h"

#include <algorithm>
#include <cmath>

#include "data/ActivityManager.h"
#include "data/DataManager.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Times.h"
#include "net/commands/DragonValley.h"
#include "records/Activities.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonExploringContent)

namespace {

constexpr double kSecondsBetweenPolls = 5;

// Returns the version that runs, or else the next.
Activity CurrentValley() {
  return ActivityManager::Instance().CurrentOf({kFirstValley.activity, kSecondValley.activity});
}

}  // namespace

void DragonExploringContent::Init() {
  using namespace GameEventDef;
  btnGet->OnClick([] { Commands::ReceiveIncome(); });
  btnQuickGet->OnClick([this] { AskQuickGain(); });
  btnMask->OnClick([] {
    if (auto next = ActivityManager::Instance().ActivityList().Get(CurrentValley()))
      Toast::Show("Common/activity_opens_in", Utils::GetTimeFormat(next->StartCountdown));
  });
  // The slots must exist before OnData refreshes them, and the quick price must be read before
  // OnAssets compares the keys with it.
  InitAreas();
  ReadQuickCost();
  AddGlobalEvent(EVENT_DRAGONEXPLORING_DATA, [this] { OnData(); });
  AddGlobalEvent(EVNET_UPDATE_ASSETS, [this] { OnAssets(); });
  AddGlobalEvent(EVENT_DRAGONEXPLORING_SLOT, [this](int32_t id, int32_t pos) { OnSlot(id, pos); });
  AddGlobalEvent(EVENT_DRAGONEXPLORING_INCOME, [this] { ShowIncome(); });
  for (auto event : {EVENT_ACTIVITY_ENTRANCE_UPDATE, EVENT_ACTIVITY_DATA_REFRESH})
    AddGlobalEvent(event, [this] { ShowWaitingMask(); });
  // The events report later changes only, so the first contents are drawn by hand.
  OnData();
  OnAssets();
  ShowWaitingMask();
}

void DragonExploringContent::InitAreas() {
  for (int32_t areaId = 1; areaId <= MAX_AREA_COUNT; ++areaId) {
    node->Find(Format("areaLabel{0}", areaId))->Get<DragonAreaLabel>()->SetAreaId(areaId);
    // Areas count from 1 but positions from 0, while the node names count both from 1: area 2,
    // position 0 is dragonItem_2_1.
    for (int32_t pos = 0; pos < MAX_POS_COUNT; ++pos) {
      slots.push_back(SlotAt(areaId, pos));
      slots.back()->Init(areaId, pos);
    }
  }
}

// Gives null if the map has no such node. The position may come from an event, so it is widened
// before 1 is added, which keeps the largest int32_t from overflowing.
DragonExploringItem* DragonExploringContent::SlotAt(int32_t areaId, int32_t pos) const {
  Node* slot = node->Find(Format("dragonItem_{0}_{1}", areaId, int64_t(pos) + 1));
  return slot ? slot->Get<DragonExploringItem>() : nullptr;
}

void DragonExploringContent::ReadQuickCost() {
  quickCost = GlobalNumber(GlobalSetting::ValleyQuickGainPrice, 1);
  txtQuickCost->SetText(quickCost);
}

void DragonExploringContent::OnData() {
  RefreshSlots();
  ShowIncome();
  DoUpdate();
  ShowTotalGain();
}

void DragonExploringContent::OnAssets() {
  int64_t keys = Player().GetPropsCount(Valley::KeyItem());
  txtKeyCount->SetText(keys);
  txtQuickCost->SetColor(GetValue<Color>(keys < quickCost ? "colorRed" : "colorGreen"));
  txtCrystalCount->SetText(Player().GetPropsCount(Props::MineralCrystal));
  // A locked slot colours its price by what the player owns, so a change of assets concerns the
  // slots too.
  RefreshSlots();
}

// The event carries the id of a config row, not the area number in the node names, so the row is
// looked up first. The total is renewed as well, because gainPlus depends on the slots.
void DragonExploringContent::OnSlot(int32_t areaRowId, int32_t pos) {
  auto& area = Lookup<DragonExploringConfig>(areaRowId);
  if (!area) return;
  if (auto* slot = SlotAt(area->AreaId, pos)) slot->Refresh();
  ShowTotalGain();
}

void DragonExploringContent::RefreshSlots() {
  for (auto& slot : slots) slot->Refresh();
}

void DragonExploringContent::ShowIncome() {
  auto& valley = Player().dragonExploringData;
  if (!valley) return;
  txtDragonCrystal->SetText(Format("{0}/{1}", valley->Income, DragonExploringData::kMostIncome));
  btnGet->SetInteractable(valley->Income > 0);
}

void DragonExploringContent::ShowTotalGain() {
  auto& valley = Player().dragonExploringData;
  // Without data the total is 0, so AskQuickGain refuses instead of using an old total.
  gainPlus = valley ? valley->TotalGain() : 0;
  if (valley) txtGain->SetText(Valley::GainText(gainPlus));
}

// A start counter of 0 alone doesn't mean waiting: an activity that has just begun has it, and so
// has one that has ended.
void DragonExploringContent::ShowWaitingMask() {
  ActivityPhase phase = ActivityManager::Instance().PhaseOf(CurrentValley());
  btnMask->node->SetActive(phase == ActivityPhase::NotStarted);
}

void DragonExploringContent::DoUpdate() {
  auto& valley = Player().dragonExploringData;
  if (!valley) return;
  // Rounded up, so that the poll doesn't come before the income.
  auto seconds = int64_t(std::ceil(std::max(0.0, valley->nextIncome - Time::Game())));
  // This comes before the markers below replace the seconds, so the page also polls when the store
  // is full or nobody digs.
  if (seconds == 0) PollIncome();
  constexpr int64_t kStoreFull = -1, kNobodyDigs = -2;
  // The markers are negative and can't be mistaken for a countdown, which is at least 0. The full
  // store is tested last and so wins when both apply.
  if (gainPlus == 0) seconds = kNobodyDigs;
  if (valley->Income >= DragonExploringData::kMostIncome) seconds = kStoreFull;
  // The text is built again only when the shown value changes, not on each update.
  if (std::exchange(shownSeconds, seconds) == seconds) return;
  if (seconds == kStoreFull) return txtGatherTime->SetText(Localize("DragonExploring/store_full"));
  if (seconds == kNobodyDigs)
    return txtGatherTime->SetText(Localize("DragonExploring/nobody_digs"));
  txtGatherTime->SetText(Localize("Common/dragon_mineral_des", Utils::TimeToString(seconds)));
}

// DoUpdate comes here on each update while the income is due. isPolling holds back a second
// request until a callback has run, and nextPollTime keeps the requests at least five seconds
// apart even if replies are quick.
void DragonExploringContent::PollIncome() {
  double now = Time::Game();
  if (isPolling || now < nextPollTime) return;
  nextPollTime = now + kSecondsBetweenPolls;
  isPolling = true;
  auto end = WhileOpen([this](auto&&...) { isPolling = false; });
  Commands::GetDragonExploringIncome(end, end);
}

void DragonExploringContent::AskQuickGain() {
  if (gainPlus == 0) return Toast::Show("DragonExploring/nobody_digs");
  // The question names the crystals of several periods at once: a total of 30 is shown as 30 times
  // kQuickGainPeriods.
  int64_t gain = gainPlus * DragonExploringData::kQuickGainPeriods;
  AskUnlessSilenced({.content = Localize("DragonExploring/quick_question", gain),
                     .title = Localize("DragonExploring/quick_title"),
                     .costId = Valley::KeyItem(),
                     .cost = quickCost,
                     .targetId = Props::MineralCrystal,
                     .onConfirm = [] { Commands::QuickReceiveIncome(); }});
}
