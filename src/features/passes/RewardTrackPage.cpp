#include "features/passes/RewardTrackPage.h"

#include <utility>

#include "data/DataManager.h"
#include "features/shop/Spending.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(BusinessWarOrderItem)
COMPONENT_SOURCE(RewardTrackPage)
COMPONENT_SOURCE(TrackChoicePage)

using Passes::Reach;
using Passes::Track;
using Passes::TrackState;

namespace {

constexpr size_t kBoughtCells = 3, kBoughtCellsOfFund = 2;

// A fund's locked reward tells how much of the item the player owns, and a claimed one nothing.
void RebindFundCell(BackpackGoodsItem& cell, int32_t itemId, bool isClaimed) {
  cell.ClickDetailsr->RemoveAllClicks();
  if (isClaimed) return cell.ClickDetailsr->node->SetActive(false);
  cell.ClickDetailsr->OnClick(
      [&cell, itemId] { cell.OpenDetails(DataManager::Instance().GetPropsCount(itemId)); });
}

}  // namespace

void BusinessWarOrderItem::updateView(const Track& track, const TrackState& state, size_t index,
                                      const std::function<void()>& claim) {
  auto& step = state.steps[index];
  bool isFund = track.kind == Track::Kind::Fund;
  auto showLane = [&](GoodsCells& cells, const Passes::Lane& lane, const RewardList& rewards,
                      size_t most, bool isForSale) {
    cells.onClaim = claim;
    if (isFund)
      cells.onFill = [isClaimed = lane.isClaimed](BackpackGoodsItem& cell, int32_t itemId) {
        RebindFundCell(cell, itemId, isClaimed);
      };
    GoodsState look = StateOfReward(lane.IsClaimable(), lane.isClaimed);
    look.isShowLock = isForSale;
    cells.Show(rewards, look, most);
  };
  showLane(*NormalGoodsItem, step.free, step.row->BasicRewards, 1, false);
  showLane(*SuperGoodsItem, step.bought, step.row->BuyRewards,
           isFund ? kBoughtCellsOfFund : kBoughtCells, !state.isBought);
  LevelText->SetText(Passes::StepLabel(track, step));
  ShowLine(Passes::ReachAt(track, state, step), index == 0, index + 1 == state.steps.size());
}

void BusinessWarOrderItem::ShowLine(Reach reach, bool isFirst, bool isLast) {
  Top->SetActive(!isFirst);
  Bottom->SetActive(!isLast);
  TopMiddle->SetActive(reach != Reach::Ahead);
  Middle->SetActive(reach != Reach::Ahead);
  BottomMiddle->SetActive(reach == Reach::Beyond);
}

void RewardTrackPage::OnBind() {
  TimedPage::OnBind();
  BuyBtn->OnClick([this] { Unlock(); });
  steps->SetRefreshHandler([this](int32_t index, Node* row) {
    row->Get<BusinessWarOrderItem>()->updateView(track, *State(), size_t(index),
                                                 [this] { Claim(); });
  });
}

const TrackState* RewardTrackPage::State() const {
  auto found = states.find(track.rechargeId);
  return found == states.end() ? nullptr : &found->second;
}

void RewardTrackPage::Select(const Track& value) {
  track = value;
  if (track.kind != Track::Kind::Fund) states.clear();
  scrolledTo.reset();
  InitView();
  if (std::exchange(isSelected, true)) {
    if (!State()) Request();
    return;
  }
  Asks([this] {
    std::erase_if(states, [this](auto& each) { return each.first != track.rechargeId; });
    Request();
  });
}

void RewardTrackPage::RequestState(const Track& about) {
  auto store = [this, about](TrackState state) { Store(about, std::move(state)); };
  Passes::RequestTrack(about, UnlessOutdated<TrackState>(store, about.rechargeId));
}

// The server can light a dot but not clear it, so one from an earlier season is put right here.
void RewardTrackPage::Store(const Track& about, TrackState state) {
  ShowDot(about.point, state.HasClaimableReward());
  states[about.rechargeId] = std::move(state);
  if (about.rechargeId == track.rechargeId) InitView();
}

void RewardTrackPage::InitView() {
  auto* state = State();
  UpdateBtn();
  CountDown(state ? state->secondsLeft : 0);
  steps->Fill(state ? int32_t(state->steps.size()) : 0);
  auto target = state ? Passes::ScrollTarget(track.kind, *state) : 0.f;
  if (!target || target == scrolledTo) return;
  scrolledTo = target;
  steps->ScrollTo(*target);
}

void RewardTrackPage::UpdateBtn() {
  auto& pack = Lookup<RechargeConfig>(track.rechargeId);
  bool isBought = State() && State()->isBought;
  BuyBtn->node->SetActive(pack && !isBought);
  BuyBtn->SetInteractable(State() != nullptr);
  if (pack) price->ShowCost(Props::StarDiamonds, pack->NowPrice);
  BoughtTips->SetActive(isBought);
  TopLockTips->SetActive(State() && !isBought);
}

void RewardTrackPage::Claim() {
  Passes::ClaimTrack(track, WhileOpen([this, claimed = track] {
                       if (states.contains(claimed.rechargeId))
                         states[claimed.rechargeId].MarkClaimed();
                       InitView();
                       RequestState(claimed);
                     }));
}

void RewardTrackPage::Unlock() {
  BuyPack(Lookup<RechargeConfig>(track.rechargeId), WhileOpen([this, bought = track] {
            // The button must not offer the track again while its new state is on the way.
            if (states.contains(bought.rechargeId)) states[bought.rechargeId].isBought = true;
            UpdateBtn();
            OnUnlocked(bought);
          }));
}

void TrackChoicePage::Choose(const Track& value) {
  if (auto& pack = Lookup<RechargeConfig>(value.rechargeId)) {
    title->SetText(PackName(*pack));
    ShowPictures(*pack);
    ShowBonus(*pack);
  }
  Select(value);
}

void TrackChoicePage::ShowPictures(const RechargeConfig& pack) {
  if (pack.Imgs.size() >= 2) {
    TitleImage->SetSprite(pack.Imgs[0]);
    AnimatorImage->SetSprite(pack.Imgs[1]);
  }
  if (!pack.Value2.empty()) BuyUI->SetSprite(pack.Value2[0]);
}

void TrackChoicePage::ShowBonus(const RechargeConfig& pack) {
  worth->SetActive(!pack.Value.empty());
  UnlockGetTips->SetText(TextAt(pack.Value, 1));
  BuyGetProp->node->SetActive(false);
  BuyGetPropText->SetText(Localize("Passes/bonus"));
  RewardList bonuses(pack.DropItem);
  for (auto& bonus : bonuses) {
    if (bonus->itemId == Props::Gems) {
      BuyGetPropText->SetText(Localize("Common/buy_bonus_des", bonus->itemCount));
    } else {
      BuyGetProp->node->SetActive(true);
      BuyGetProp->ShowItem(bonus->itemId, bonus->itemCount, true);
    }
  }
}
