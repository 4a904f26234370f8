#include "features/bay/ShanGuItemDetailUIView.h"

#include <utility>

#include "data/EventManager.h"
#include "data/ResCollectionManager.h"
#include "features/bay/BayCommon.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Times.h"
#include "net/commands/Bay.h"
#include "records/Lookup.h"
#include "records/modes/BayRules.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(ShanGuItemDetailUI)
SCREEN_SOURCE(ShanGuRecallUI)

void ShanGuItemDetailUIView::OnStart() {
  // The bay as it was last seen stands in until the reply.
  if (auto known = ResCollectionManager::GetResCollectionData(ownerId)) {
    ShowFrom(known);
    if (!data) return;
  }
  Bay::FollowBay(*this, [this] {
    ResCollectionManager::GetResCollectionDataByPlayerId(
        ownerId, WhileOpen([this](const Ptr<ResCollectionData>& bay) { ShowFrom(bay); }));
  });
}

void ShanGuItemDetailUIView::ShowFrom(const Ptr<ResCollectionData>& bay) {
  auto found = bay->Collections.Get(slot);
  bool isThere = found && found->getConfig() && !found->IsFinish;
  if (!isThere || (data && found->Id != data->Id)) return CloseAsGone();
  bool isFirst = !std::exchange(data, found);
  if (isFirst) Begin();
  ShowItem();
  bool leftLeads = BayRules::LeftLeads(*data);
  left.Show(data->LeftPlayerId, data->LeftPlayerName, data->LeftStaffCount, leftLeads);
  right.Show(data->RightPlayerId, data->RightPlayerName, data->RightStaffCount, !leftLeads);
  ShowDispatch();
}

void ShanGuItemDetailUIView::Begin() {
  addBtn->OnClick([this] { AddSailor(); });
  reduceBtn->OnClick([this] { RemoveSailor(); });
  snatchBtn->OnClick([this] { Send(); });
  snatchBtn2->OnClick([this] { Send(); });
  recallBtn->OnClick([this] { Bay::AskToRecall(this, *data, RunThenClose(RecallAction)); });
  Start(CountDown());
}

void ShanGuItemDetailUIView::ShowItem() {
  auto& row = *data->getConfig();
  Bay::ShowCargo(*propsItem, *data);
  propsName->SetText(ItemNameOf(row.PropsId));
  propsCount->SetText(row.Count);
  maxStaffCount->SetText(Localize("Common/upper_limit", row.MaxStaff));
  auto& item = Lookup<PropsConfig>(row.PropsId);
  propsIcon->SetSprite(item ? item->Icon : PropsUI::kUnknownIcon);
  if (auto quality = item ? Utils::GetQualityConfig(item->RareType) : nullptr)
    propsName->SetColor(Utils::ToColor(quality->ColorStr));
}

void ShanGuItemDetailUIView::Side::Show(const std::string& playerId, const std::string& playerName,
                                        int32_t sailors, bool leads) {
  panel->SetActive(!playerId.empty());
  none->SetActive(playerId.empty());
  arrow->SetActive(leads && !playerId.empty());
  meIcon->SetActive(playerId == Bay::OwnId());
  icon->SetSprite(Bay::SailorIcon(leads ? 0 : Bay::kExhausted));
  name->SetText(Texts::Literal(playerName));
  count->SetText(sailors);
}

void ShanGuItemDetailUIView::ShowDispatch() {
  const std::string& me = Bay::OwnId();
  if (auto own = ResCollectionManager::GetSelfResCollectionData()) {
    auto range = BayRules::RangeOfDispatch(*own, *data, me);
    bool isNewChoice = std::exchange(tempCurrentStaffCount, range.chosen) != range.chosen;
    if (isNewChoice || currentStaffCount > range.maxFree) currentStaffCount = range.chosen;
    maxFreeStaffCount = range.maxFree;
    speed = own->CollectSpeed;
  }
  bool isEngaged = BayRules::IsEngaged(*data, me);
  recallBtn->node->SetActive(isEngaged);
  snatchBtn->node->SetActive(isEngaged);
  snatchBtn2->node->SetActive(!isEngaged);
  UsefulCount->SetColor(GetValue<Color>(maxFreeStaffCount > 0 ? "colorEnough" : "colorNone"));
  ChooseSailors(currentStaffCount);
}

void ShanGuItemDetailUIView::ChooseSailors(int32_t count) {
  currentStaffCount = count;
  UsefulCount->SetText(Format("{0}/{1}", count, maxFreeStaffCount));
  ShowTime();
}

std::string ShanGuItemDetailUIView::GetTakeTime() const {
  bool isOwner = data->OwnerId == Bay::OwnId();
  CollectionData node = *data;
  node.Progress = BayRules::ProgressAt(node, Time::UnixMilliseconds());
  return Utils::TimeToString(
      int64_t(BayRules::SecondsToTake(node, isOwner, speed, currentStaffCount)));
}

bool ShanGuItemDetailUIView::IsHauling() const {
  return data->Direction != 0 && BayRules::IsCollecting(*data, Bay::OwnId());
}

void ShanGuItemDetailUIView::ShowTime() {
  bool wins = BayRules::WouldCollect(*data, Bay::OwnId(), currentStaffCount);
  bool isCollecting = BayRules::IsCollecting(*data, Bay::OwnId());
  timeTipsText->SetText(Localize(!wins          ? "Bay/too_few"
                                 : isCollecting ? "Common/snatching"
                                                : "Common/seize_the_time"));
  timeText->node->SetActive(wins);
  if (!IsHauling()) return timeText->SetText(GetTakeTime());
  int64_t seconds = BayRules::MillisecondsLeft(*data, Time::UnixMilliseconds()) / 1000;
  if (currentStaffCount > 0) seconds = seconds * tempCurrentStaffCount / currentStaffCount;
  timeText->SetText(Utils::TimeToString(seconds));
}

Routine ShanGuItemDetailUIView::CountDown() {
  while (!data->IsFinish) {
    if (data->Direction != 0 && BayRules::MillisecondsLeft(*data, Time::UnixMilliseconds()) == 0)
      break;
    ShowTime();
    co_await Seconds(0.5);
  }
  Close();
}

void ShanGuItemDetailUIView::AddSailor() {
  int32_t maxStaff = data->getConfig()->MaxStaff;
  if (maxFreeStaffCount < 1) {
    Toast::Show("Common/not_enough_sailors_des");
  } else if (currentStaffCount >= maxStaff) {
    Toast::Show("Common/dispatch_sailors_des", maxStaff);
  } else if (currentStaffCount >= maxFreeStaffCount) {
    Toast::Show("Common/free_sailors_des", maxFreeStaffCount);
  } else {
    ChooseSailors(currentStaffCount + 1);
  }
}

void ShanGuItemDetailUIView::RemoveSailor() {
  if (currentStaffCount >= 2) return ChooseSailors(currentStaffCount - 1);
  Toast::Show(maxFreeStaffCount < 1 ? "Common/not_enough_sailors_des" : "Common/send_sailors_des");
}

void ShanGuItemDetailUIView::Send() {
  if (maxFreeStaffCount < 1) return Toast::Show("Common/insufficient_sailors");
  EventManager::Parameters parameters = Bay::AnalyticsOf(*data);
  parameters["require_time"] = GetTakeTime();
  EventManager::PushEventWithCommon("treasure_hunt_snatch_item", parameters);
  Commands::CollectResource(data->OwnerId, data->Id, currentStaffCount, RunThenClose(CommitAction));
}

// The action is copied, so that the bay learns of the change even if this screen closes first.
std::function<void(const Ptr<CollectionData>&)> ShanGuItemDetailUIView::RunThenClose(
    const Action& action) {
  return [action, self = Ref<UIView>(this)](const Ptr<CollectionData>& changed) {
    action(changed);
    if (self) self->Close();
  };
}

void ShanGuRecallUIView::OnStart() {
  CommitBtn->OnClick([this] {
    OnRecall();
    Close();
  });
}
