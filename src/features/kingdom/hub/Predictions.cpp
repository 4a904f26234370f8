/*
 * Lets the player bet on the guilds for three places and claim what the bets earn. The main view
 * polls the predictions and passes each reply to the three places, the list of guilds and the
 * selection panel. The parts talk through global events: a place asks for the panel with its slot,
 * a guild's toggle reports its id, and the panel publishes the fresh data after a save. The reward
 * screen works apart from this, with its own list and requests.
 */
#include "features/kingdom/hub/Predictions.h"

#include <algorithm>

#include "data/TileUtil.h"
#include "features/guild/GuildWidgets.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/HubState.h"
#include "features/kingdom/hub/WarDots.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/GameEventDef.h"
#include "net/commands/GuildWar.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ChoiceCount.h"

COMPONENT_SOURCE(DKPredictTop3Union)
COMPONENT_SOURCE(DKPredictionClanItem)
COMPONENT_SOURCE(DKPopUpSelectUnion)
SCREEN_SOURCE(DKPredictionPopupUI)
SCREEN_SOURCE(DKPopupPredictionRewardUI)

using namespace GameEventDef;

namespace {

constexpr size_t kPredictedPlaces = 3;
// Sent for the places that a save doesn't concern, since the command takes a value for each of the
// three.
constexpr const char* kUnchangedPlace = "0";
constexpr float kOthersPredictSeconds = 5;

// These two supply the current schedule and time, so that the state is worked out anew at each
// call and can change while the screen is open.
bool ArePredictionsShown() {
  return GuildWar::ArePredictionsShown(TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
}

bool CanPredict() {
  return GuildWar::CanPredict(TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
}

}  // namespace

void DKPredictTop3Union::OnStart() {
  flag->OnClick([this] {
    // Checked at the tap and not at the start, because the time for betting may begin or end while
    // the screen is open.
    if (!CanPredict()) return Toast::Show("DezariDozeror/dk_prediction_noti3");
    Events.Raise(EVENT_DRAGON_KINGDOM_OPEN_PREDICT_POP_UP, index);
  });
}

void DKPredictTop3Union::Init(const DKPredictionDataCollection& data) {
  // The list of the player's bets may be shorter than three. With one entry, the places with index
  // 1 and 2 get an empty id and show the empty flag.
  std::string id = size_t(index) < data.MyPrediction.size() ? data.MyPrediction[size_t(index)] : "";
  if (id.empty()) return ShowGuild(nullptr);
  for (auto& guild : data.AllPredictions)
    if (guild->UnionId == id) return ShowGuild(&*guild);
}

// Null stands for a place without a bet: the empty flag replaces the guild's flag and the count is
// hidden along with its parent node.
void DKPredictTop3Union::ShowGuild(const DKPredictionData* guild) {
  emptyUnionFlag->SetActive(!guild);
  flagImage->node->SetActive(guild);
  predictCount->node->Parent()->SetActive(guild);
  unionName->SetText(guild ? Texts::Literal(guild->UnionName) : "");
  if (!guild) return;
  Guild::ShowFlag(flagImage, guild->Logo);
  predictCount->SetText(guild->NumOfPredict);
}

void DKPredictionClanItem::OnBind() {
  ElementHost::OnBind();
  // The same item serves the plain list of guilds, where it may have no toggle and then reports
  // nothing.
  if (auto* toggle = node->Get<Toggle>())
    toggle->OnChange([this](bool isOn) {
      // Switching off raises no event, so the panel still holds the last id after its toggle is
      // cleared. Save therefore checks the toggle group as well.
      if (isOn) Events.Raise(EVENT_DRAGON_KINGDOM_ON_CLICK_UNION_FLAG, unionId);
    });
}

void DKPredictionClanItem::Show(const Ptr<DKPredictionData>& data) {
  unionId = data->UnionId;
  Guild::ShowFlag(clanImage, data->Logo);
  clanName->SetText(Texts::Literal(data->UnionName));
  memberAmmountTxt->SetText(data->NumOfPredict);
}

void DKPopUpSelectUnion::OnStart() {
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_CLICK_UNION_FLAG,
                 [this](const std::string& id) { unionId = id; });
  closeButton->OnClick([this] { node->SetActive(false); });
  saveButton->OnClick([this] { Save(); });
}

// Slots count from 0 and the text from 1, so slot 2 asks for place 3. An earlier choice is
// cleared, as it was made for another opening of the panel.
void DKPopUpSelectUnion::Init(int32_t slot) {
  index = slot;
  node->SetActive(true);
  ClearChoice();
  placeTxt->SetText(Localize("DezariDozeror/dk_prediction_choose", slot + 1));
}

void DKPopUpSelectUnion::ShowGuilds(const List<Ptr<DKPredictionData>>& guilds) {
  // The view refreshes the guilds every few seconds. Filling the rows again now would clear the
  // toggle that the player has just set.
  if (node->ActiveSelf() && toggleGroup->First()) return;  // the player is choosing
  ClearChoice();
  popupPredictionItemHolder.Show(guilds);
}

void DKPopUpSelectUnion::ClearChoice() {
  if (Toggle* chosen = toggleGroup->First()) chosen->SetOn(false);
}

void DKPopUpSelectUnion::Save() {
  // Both checks are needed: the id outlives a cleared toggle, and the toggle alone doesn't tell
  // which guild is meant.
  if (unionId.empty() || !toggleGroup->First())
    return TileUtil::ShowToast(node, Localize("DezariDozeror/dk_prediction_select_first"), 1);
  // With the toggle off, a second tap on the save button while the request runs ends in the toast
  // above. After a refusal the player has to choose again.
  ClearChoice();
  List<std::string> ids;
  // For slot 1 and guild "g7" this builds "0", "g7", "0", so the bets on the first and third place
  // stay as they are.
  for (size_t slot = 0; slot < kPredictedPlaces; ++slot)
    ids.Edit().push_back(slot == size_t(index) ? unionId : kUnchangedPlace);
  // The panel doesn't know the view around it. It asks for the new state and raises it as an
  // event, which the view answers with UpdateUnion, without waiting for its next poll.
  auto onSaved = [this] {
    node->SetActive(false);
    Commands::DKGetPredictions(WhileOpen([](const Ptr<DKPredictionDataCollection>& data) {
      Events.Raise(EVENT_DRAGON_KINGDOM_ON_SET_PREDICTION, data);
    }));
  };
  auto onRefused = [this](int32_t, const std::string& message) {
    TileUtil::ShowToast(node, message, 1);
  };
  Commands::DKSetPrediction(ids, WhileOpen(onSaved), WhileOpen(onRefused));
}

void DKPredictionPopupUIView::OnInitCompleted() {
  rewardBtn->OnClick(OpenScreen<DKPopupPredictionRewardUIContext>);
  if (!ArePredictionsShown()) {
    description->SetText(Localize("DezariDozeror/dk_prediction_describe1", 0));
    notYet->SetActive(true);
  }
  // Polling begins once the predictions are shown. A screen opened too early thus fills itself
  // without being reopened.
  Start(TileUtil::DelayCallback(ArePredictionsShown, [this] {
    AsksEvery(kOthersPredictSeconds, [this] { ShowPredictions(); });
  }));
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_OPEN_PREDICT_POP_UP,
                 [this](int32_t slot) { popUpSelectUnion->Init(slot); });
  AddGlobalEvent(EVENT_DRAGON_KINGDOM_ON_SET_PREDICTION,
                 [this](const Ptr<DKPredictionDataCollection>& data) { UpdateUnion(data); });
}

void DKPredictionPopupUIView::ShowPredictions() {
  Commands::DKGetPredictions(WhileOpen([this](const Ptr<DKPredictionDataCollection>& data) {
    // The notice gives way when data has arrived and not when the time is reached, so the screen
    // isn't blank in between.
    notYet->SetActive(false);
    backgroundImage->SetActive(true);
    UpdateUnion(data);
  }));
}

void DKPredictionPopupUIView::UpdateUnion(const Ptr<DKPredictionDataCollection>& data) {
  if (!data) return;
  // An empty id marks a place without a bet. Bets of "a", "" and "c" count as two, and the text
  // shows as complete at three.
  auto chosen = std::ranges::count_if(data->MyPrediction, [](auto& id) { return !id.empty(); });
  bool isClosed =
      GuildWar::ArePredictionsClosed(TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
  const char* text =
      isClosed ? "DezariDozeror/dk_prediction_closed" : "DezariDozeror/dk_prediction_describe1";
  ChoiceCount::Show(*description, Localize(text, int64_t(chosen)), chosen == 3);
  for (DKPredictTop3Union* slot : {top1.Get(), top2.Get(), top3.Get()}) slot->Init(*data);
  predictionItemHolder.Show(data->AllPredictions);
  // The panel may ignore this list while the player is choosing; the plain list above is refreshed
  // regardless.
  popUpSelectUnion->ShowGuilds(data->AllPredictions);
}

void DKPopupPredictionRewardUIView::OnInitCompleted() {
  rewardItemHolder.OnTap("BtnReceive", [this](const TaskRow& task) { Claim(task.id); });
  Asks([this] { RequestTasks(); });
}

void DKPopupPredictionRewardUIView::RequestTasks() {
  Commands::DKGetPredictionRewards(WhileOpen(
      [this](const List<Ptr<DKPredictionRewardData>>& tasks) { SpawnRewardItem(tasks); }));
}

void DKPopupPredictionRewardUIView::SpawnRewardItem(
    const List<Ptr<DKPredictionRewardData>>& tasks) {
  std::vector<TaskRow> rows;
  for (auto& task : tasks) {
    // A task without a text of its own gets an empty title and keeps its row.
    auto title = Texts::Find("DezariDozeror", Format("dk_prediction_task{0}", int64_t(task->Id)));
    // The state also yields the progress: an unfinished task shows 0 of 1, a claimable or claimed
    // one 1 of 1.
    TaskRow::State state = StateOfClaim(task->CanReceive);
    rows.push_back({.id = task->Id,
                    .state = state,
                    .title = title.value_or(""),
                    .done = state == TaskRow::State::Unfinished ? 0 : 1,
                    .target = 1,
                    .rewards = {task->PropsId, task->PropsCount}});
  }
  rewardItemHolder.Show(rows);
}

void DKPopupPredictionRewardUIView::Claim(int64_t id) {
  auto markClaimed = [this, id] {
    // Works on a copy of the rows and shows it again, so the claimed task changes its state
    // without another request for the list.
    std::vector<TaskRow> rows = rewardItemHolder.Records();
    for (TaskRow& row : rows)
      if (row.id == id) row.state = TaskRow::State::Claimed;
    rewardItemHolder.Show(rows);
  };
  // WhileOpen wraps the inner callback alone. The dot is thus counted again even if the screen has
  // closed before the reply, while the rows are touched only if it is still open.
  Commands::DKReceivePredictionReward(
      id, GuildWar::RecountingDot(RedPointConst::DragonKingdom_Bets, WhileOpen(markClaimed)));
}
