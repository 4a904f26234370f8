/*
 * Shows the stages of one pillar and keeps them in step with a local counter of the task. The
 * reply to the request in OnStart builds the list when it is empty or of another type, then sets
 * the countdown and refreshes the stages. Claims and counter changes later refresh the same rows
 * without rebuilding them. The figures come from the player's climb record, and ListItems tells
 * whether a pillar has been built: while it is empty, refreshing and following the counter are
 * skipped. InitUI therefore has to come before StartCountDown and RefreshUI.
 */
#include "features/events/PillarsClimbUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/PillarsClimbData.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Views.h"
#include "features/dragons/DragonMainUIView.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Activities.h"
#include "records/Activities.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(PillarsClimbListItem)
SCREEN_SOURCE(PillarsClimbUI)

namespace {

constexpr size_t kRewardsOfStage = 2;
constexpr float kFillInProgress = 0.33f;

// Each pillar type leads to the screen where its task is done; a type other than 1, 2 or 3 opens
// nothing.
void OpenPlaceOfPillar(int32_t type) {
  auto& ui = UIManager::Instance();
  if (type == 1) ui.Open<DragonMainUIContext>("Capture");
  if (type == 2) ui.Open<TalentMainUIContext>("Call");
  constexpr int32_t kRuneChest = 3;
  if (type == 3) ui.Open<DragonMasterMainUIContext>(kRuneChest);
}

std::vector<Ptr<CycleActivityConfig>> StagesFromTheTop(int32_t type) {
  std::vector<Ptr<CycleActivityConfig>> stages;
  for (auto& row : ConfigManager::Instance().GetList<CycleActivityConfig>())
    if (row->Type == type) stages.push_back(row);
  // Descending by Value, so the first row is the top of the pillar and the last is its lowest
  // stage. InitUI and RefreshUI both depend on this order.
  std::ranges::stable_sort(stages, std::greater(), [](auto& row) { return row->Value; });
  return stages;
}

// The lowest stage has no row below it, so that is searched for without a warning.
int32_t ValueBelow(const CycleActivityConfig& stage) {
  // The stage below is found by Id, not by Value, so the ids within a pillar have to rise by one
  // from stage to stage.
  for (auto& row : ConfigManager::Instance().GetList<CycleActivityConfig>())
    if (row->Id == stage.Id - 1) return row->Value;
  return 0;
}

}  // namespace

void PillarsClimbListItem::Init(const Ptr<CycleActivityConfig>& stage, bool isOnLeft,
                                std::function<void()> onClaim) {
  config = stage;
  node->SetName("Stage" + std::to_string(stage->Id));
  ValueText->SetText(stage->Value);
  Utils::LoadSpriteAsync(BG, stage->PillarCycleName);
  Utils::LoadSpriteAsync(Fill, stage->LoadName);
  Utils::LoadSpriteAsync(Light, stage->LoadMarkName);
  Utils::LoadSpriteAsync(DotIcon, stage->LoadCubeName);
  // Both sides exist in the view and one is shown. ShowProgress writes to the cells chosen here,
  // so Init has to run first.
  Left->SetActive(isOnLeft);
  Right->SetActive(!isOnLeft);
  rewards = isOnLeft ? LeftProps.Get() : RightProps.Get();
  rewards->onClaim = std::move(onClaim);
}

void PillarsClimbListItem::ShowProgress(int32_t progress) {
  // With a Value of 50 above a stage of 20, progress 10 leaves the stage empty, 30 puts it in
  // progress, and 50 reaches it. A claim counts only for a stage that is reached.
  bool isReached = progress >= config->Value;
  bool isInProgress = !isReached && progress >= ValueBelow(*config);
  bool isClaimed = isReached && PillarsClimbData::IsGetReward(config->Id);
  // A stage in progress gets the same partial fill however far the player is within it.
  Fill->SetFillAmount(isReached ? 1 : isInProgress ? kFillInProgress : 0);
  Light->node->SetActive(isInProgress);
  DotIcon->node->SetActive(isReached);
  rewards->Show(config->BasicRewards, StateOfReward(isReached && !isClaimed, isClaimed),
                kRewardsOfStage);
}

void PillarsClimbUIView::OnStart() {
  GoBtn->OnClick([this] { GoBtnClick(); });
  GiftBtn->OnClick([this] { ShowGifts(true); });
  GiftTab->BackBtn->OnClick([this] { ShowGifts(false); });
  Asks(Commands::GetCycleActivityData, [this](const Ptr<CycleActivityForPlayer>& climb) {
    if (!climb) return;
    // A reply for the same pillar type keeps the rows and the scroll position; a different type
    // needs other stages and pictures.
    if (ListItems.empty() || ListItems[0]->config->Type != climb->Type) InitUI();
    StartCountDown();
    RefreshUI();
  });
  Start(FollowCounter());
}

void PillarsClimbUIView::InitUI() {
  ListItems.clear();
  ListContent->DestroyChildren();
  // Forgetting the last target makes the next RefreshUI scroll, even if the new pillar's target
  // has the same index.
  scrolledTo = kNowhere;
  auto stages = StagesFromTheTop(Player().CycleActivityData->Type);
  // Leaves ListItems empty, which the callers take as no pillar to show.
  if (stages.empty()) return;

  const CycleActivityConfig& first = *stages[0];
  CurTaskType = first.TaskType;
  // The starting count is noted here, so FollowCounter reacts only to what changes afterwards.
  CurCompleteCount = PillarsClimbData::GetCompleteCount(CurTaskType);
  // The lowest stage sets the player level that GoBtnClick asks for.
  CurLevelLimit = stages.back()->OpenLv;
  Utils::LoadSpriteAsync(TitleIcon, first.TitleName, true);
  Utils::LoadSpriteAsync(BgIcon, first.BgName);
  Utils::LoadSpriteAsync(DecoLightIcon, first.DecoLightName);
  Utils::LoadSpriteAsync(FontDecoIcon, first.FontDecoName);
  TitleIcon->node->Parent()->SetActive(true);
  TitleText->SetText(
      Utils::TextOf("CycleActivity", int32_t(CurTaskType), "_cycle_activity_type_title"));

  // The top end has to be made before the stages and the bottom end after them, because
  // SlideToPosition counts the children of ListContent in that order.
  AddPillarEnd("PillarsClimbTopItem", first.PillarTopName);
  for (auto& stage : stages) {
    auto* section = Views::Make("PillarsClimbListItem", ListContent)->Get<PillarsClimbListItem>();
    // The size is read before the row is added, so the topmost stage has its rewards at the right,
    // the next at the left, and so on. The id is copied because the callback outlives the local
    // list of stages.
    section->Init(stage, ListItems.size() % 2 == 1, [this, id = stage->Id] { Claim(id); });
    ListItems.emplace_back(section);
  }
  AddPillarEnd("PillarsClimbBottomItem", first.PillarBottomName);
}

void PillarsClimbUIView::AddPillarEnd(const char* view, const std::string& sprite) {
  Utils::LoadSpriteAsync(Views::Make(view, ListContent)->Get<Image>(), sprite);
}

// Scrolls to the highest stage that has been claimed, or else to the foot, when that has changed.
void PillarsClimbUIView::RefreshUI() {
  if (!PillarsClimbData::CheckIsFine() || ListItems.empty()) return;
  const CycleActivityForPlayer& climb = *Player().CycleActivityData;
  CallCountText->SetText(
      Localize("Common/labelled",
               Utils::TextOf("CycleActivity", int32_t(CurTaskType), "_cycle_activity_type_desc"),
               climb.CurValue));
  RoundsCountText->SetText(Localize("Common/round_progress", climb.CurRound, climb.MaxRound));
  for (auto& section : ListItems) section->ShowProgress(climb.CurValue);
  // The search runs from the top, so the first match is the highest. With stages at 90, 60 and 30,
  // progress 70 and only 60 claimed, the target is 1; with nothing claimed it is 3, one past the
  // last row.
  auto highestClaimed = std::ranges::find_if(ListItems, [&](auto& section) {
    return climb.CurValue >= section->config->Value &&
           PillarsClimbData::IsGetReward(section->config->Id);
  });
  auto target = int32_t(highestClaimed - ListItems.begin());
  // Storing the target while comparing it with the old one leaves the scroll position alone when a
  // refresh changes only the numbers.
  if (std::exchange(scrolledTo, target) != target)
    SlideToPosition(target, int32_t(ListItems.size()));
}

void PillarsClimbUIView::Claim(int32_t stageId) {
  Commands::GetCycleActivityReward(stageId,
                                   WhileOpen([this](const Ptr<CycleActivityForPlayer>& climb) {
                                     // The reply serves only as a sign that there is a record; the
                                     // values shown are read from the player's data.
                                     if (!climb) return;
                                     StartCountDown();
                                     RefreshUI();
                                   }));
}

void PillarsClimbUIView::SlideToPosition(int32_t targetIndex, int32_t allCount) {
  constexpr int32_t kLastChildNearTheTop = 3;
  int32_t child = targetIndex + 1;  // the pillar's top is the first
  // The positions and the height below come from the layout, so it is finished before they are
  // read.
  Layout::Finish();
  ScrollView->Stop();
  // This test comes before the one for the foot, so a pillar of two stages with nothing claimed,
  // which gives child 3, still shows its top.
  if (child <= kLastChildNearTheTop) return SlideToBottom();
  // With eight stages, the lowest one is child 8 and no claim gives child 9; both go to the foot.
  if (child >= allCount) return ScrollView->SetPosition(1, 0);
  Rect pillar = ListContent->LocalRect();
  float height = ListContent->Size().y;
  if (height <= 0) return;
  // Position 0 is the foot and 1 the top. A child 500 above the foot of a content 2000 high gives
  // 0.25.
  float aboveFoot = ListContent->Child(child)->LocalPosition().y - pillar.Min().y;
  ScrollView->SetPosition(1, std::clamp(aboveFoot / height, 0.f, 1.f));
}

void PillarsClimbUIView::SlideToBottom() { ScrollView->SetPosition(1, 1); }

void PillarsClimbUIView::StartCountDown() {
  int64_t seconds = Player().CycleActivityData->endTime;
  // The time is hidden when nothing is left to count or no pillar was built.
  Time->SetActive(seconds > 0 && !ListItems.empty());
  TimeText->RunFor(seconds, Pages::Outdate);
}

// The window stays open below the screen where the task is done.
Routine PillarsClimbUIView::FollowCounter() {
  while (true) {
    // The wait comes first so that both of the skips below still pause before the next pass.
    co_await Seconds(1);
    if (ListItems.empty()) continue;
    int32_t progress = PillarsClimbData::GetCompleteCount(CurTaskType);
    if (std::exchange(CurCompleteCount, progress) == progress) continue;
    // RefreshUI reads the climb record and not CurCompleteCount, so the new count is handed over
    // before the refresh.
    PillarsClimbData::SetCurValue(progress);
    RefreshUI();
  }
}

void PillarsClimbUIView::GoBtnClick() {
  if (Player().GameData->Level < CurLevelLimit) {
    // A limit of kNeverOpen or more means that no level opens it, so no level is named. A limit of
    // 30 tells a player of level 20 to reach 30. Until a pillar is built the limit is kNeverOpen.
    if (CurLevelLimit >= kNeverOpen) return Toast::Show("Common/not_open_yet");
    return Toast::Show("Common/level_unlock", CurLevelLimit);
  }
  if (PillarsClimbData::CheckIsFine()) OpenPlaceOfPillar(Player().CycleActivityData->Type);
}

void PillarsClimbUIView::ShowGifts(bool areShown) {
  MainTab->SetActive(!areShown);
  GiftTab->node->SetActive(areShown);
}
