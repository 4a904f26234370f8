/*
 * Shows the noon and the night bonus as two cards, each with its hours, reward and state, and lets
 * the player claim them. On start the window asks for the status; Refresh then finds the config
 * rows for the player's level, hands them to the cards and sets the red point. The reply to a
 * claim changes just the card that sent it and puts the point out.
 */
#include "features/events/LimitedTimeBonusUIView.h"

#include "data/DataManager.h"
#include "foundation/DeviceHelper.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Activities.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Activities.h"
#include "records/BonusRows.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/RewardList.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(LimitedTimeBonusItemView)
SCREEN_SOURCE(LimitedTimeBonusUI)

namespace {

constexpr int32_t kSubscriptionRefused = -1;
constexpr float kSecondsPerLetter = 0.03f;

// Both times are read as two parts, each padded to two digits: {9, 5} gives 09 and 05. An id
// without a row gives an empty text.
std::string BonusHoursText(int32_t bonusId) {
  auto& row = Lookup<ActivityConfig>(bonusId);
  if (!row) return "";
  auto twoDigits = [](const List<int32_t>& time, int32_t part) {
    return Format("{0:D2}", Utils::TryGetValue(time, part));
  };
  return Localize("Common/collection_time_des", twoDigits(row->OpenTime, 0),
                  twoDigits(row->OpenTime, 1), twoDigits(row->OverTime, 0),
                  twoDigits(row->OverTime, 1));
}

}  // namespace

void LimitedTimeBonusItemView::OnBind() {
  ElementHost::OnBind();
  GetBtn->OnClick([this] { Claim(); });
}

// The id is kept here because Claim sends it later. State and hours come before the reward, so
// they are shown even when the row has no reward or its item is unknown; the icon and the count
// then stay as they were.
void LimitedTimeBonusItemView::Show(const GiveBrawnConfig& row, DailyBenefitStatus status) {
  ActivityId = row.ActivityId;
  ShowStatus(status);
  TimeupText->SetText(BonusHoursText(ActivityId));
  RewardList rewards(row.Rewards);
  auto item = rewards.empty() ? nullptr : Lookup<PropsConfig>(rewards[0]->itemId);
  if (!item) return;
  Utils::LoadSpriteAsync(RewardIcon, item->Icon);
  RewardCountText->SetText(Format("+{0}", rewards[0]->itemCount));
}

// Exactly one of the three nodes is active. A number from the server that is neither CanGet nor
// Got, even one outside the enum, ends at the unavailable one.
void LimitedTimeBonusItemView::ShowStatus(DailyBenefitStatus status) {
  bool canGet = status == DailyBenefitStatus::CanGet, isGot = status == DailyBenefitStatus::Got;
  GetBtn->node->SetActive(canGet);
  GotImg->SetActive(isGot);
  UnavailableBtn->SetActive(!canGet && !isGot);
}

// The dot goes out also when the window has closed before the reply.
void LimitedTimeBonusItemView::Claim() {
  Commands::GetDailyBenefit(ActivityId, [card = Ref<LimitedTimeBonusItemView>(this)] {
    RedPointSystem::Instance().SetRedPointNum(RedPointConst::DailyBenfit, 0);
    if (card) card->ShowStatus(DailyBenefitStatus::Got);
  });
}

void LimitedTimeBonusUIView::OnStart() {
  SubBtn->OnClick([this] { isSubscribing = true; });
  // The event also reports a refusal, in spite of its name, so the button is hidden for either
  // result and the toast tells them apart.
  AddGlobalEvent(GameEventDef::EVENT_SUB_SUCCESS, [this](int32_t result) {
    SubBtn->node->SetActive(false);
    if (result == kSubscriptionRefused) Toast::Show("Events/subscription_refused");
  });
  Asks(Commands::GetDailyBenefitStatus, [this](const Ptr<DailyBenefitdata>& data) {
    if (data) Refresh(*data);
  });
}

void LimitedTimeBonusUIView::Refresh(const DailyBenefitdata& data) {
  auto rows = BonusRowsAt(Player().GameData->Level);
  // The window has one card for noon and one for night, so a level that does not match exactly two
  // rows closes it.
  if (rows.size() != 2) return Close();

  bool offersReminder = Utils::IsRunningOnWX() && data.ActivityId >= 1;
  SubBtn->node->SetActive(offersReminder);
  BubbleImg->SetActive(true);
  BubbleText->StartTextEffext(
      Localize(offersReminder ? "Common/subcribe_des" : "Events/bonus_greeting"),
      kSecondsPerLetter);
  bool isAnyDue = false;
  for (auto& row : rows) {
    // Find tells a missing entry from a status of 0, which means NotTheTime; a missing one leaves
    // its card unfilled.
    const int32_t* number = data.Status.Find(std::to_string(row->ActivityId));
    if (!number) continue;
    auto status = LimitedTimeBonusItemView::DailyBenefitStatus(*number);
    if (row->ActivityId == Activity::NoonBonus) NoonCard->Show(*row, status);
    if (row->ActivityId == Activity::NightBonus) NightCard->Show(*row, status);
    // One claimable bonus is enough: Got for noon and CanGet for night still light the point.
    isAnyDue |= status == LimitedTimeBonusItemView::DailyBenefitStatus::CanGet;
  }
  // The dot may still stand for a bonus that is over, or for a claim whose reply was lost.
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::DailyBenfit, isAnyDue);
}
