/*
 * Draws up to three genies by weighted chance into the local save, and lets the player turn,
 * redraw and buy them. An offer's index in the saved list is also its place on the screen, so
 * turning rotates the list and the selection stays at index 1. Actions change the save first and
 * then call ShowOffers, which derives previews and buttons from it. A bought genie joins the bag
 * but stays among the offers, marked as sold, until the next draw.
 */
#include "offline/GenieCatchUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "offline/GenieMainUIView.h"
#include "offline/LocalData.h"
#include "offline/LocalDataManager.h"
#include "offline/LocalEvents.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"
#include "ui/widgets/OwnedText.h"

SCREEN_SOURCE(GenieCatchUI)
SCREEN_SOURCE(GenieGetUI)
SCREEN_SOURCE(GenieRefreshUI)

namespace {

constexpr int32_t kGenieOffers = 3, kSelectedOffer = 1, kFreeRedraws = 3;

int64_t CountGenieLures() { return DataManager::Instance().GetPropsCount(Props::DragonLure); }

// Only qualities that have a kind take part in the draw. Without any there is no offer.
Ptr<DragonDetail> DrawGenie() {
  // Entry 0 belongs to quality 1, and the weights add up to 1. The table needs an entry for each
  // quality up to kBestQuality.
  constexpr float kWeightOfQuality[] = {0.4997f, 0.2801f, 0.1601f, 0.0581f, 0.002f};
  std::vector<std::vector<int32_t>> groups;
  List<float> weights;
  for (int32_t quality = 1; quality <= Dragons::kBestQuality; ++quality) {
    std::vector<int32_t> kinds;
    for (auto& row : ConfigManager::Instance().GetList<DragonGenieConfig>())
      if (row->Quality == quality) kinds.push_back(row->Id);
    // A quality without kinds is left out of both lists, so that an index drawn from weights also
    // fits groups.
    if (kinds.empty()) continue;
    groups.push_back(kinds);
    weights.push_back(kWeightOfQuality[quality - 1]);
  }
  if (groups.empty()) return nullptr;
  auto drawn = Utils::DrawByWeight(1, weights);
  auto& kinds = groups[drawn.empty() ? 0 : drawn[0]];
  auto genie = New<DragonDetail>();
  genie->ConfigId = kinds[size_t(Random::Range(0, int32_t(kinds.size())))];
  // The id tells apart two genies of the same kind. The bag and the choice for battle go by it.
  genie->Id = Random::UniqueGuid();
  genie->Level = 1;
  return genie;
}

void DrawGenieOffers() {
  auto& offers = Genies::Local().GenieShopData;
  // Genies bought from the old offers live on in GenieDatas.
  offers = kEmpty;
  for (int32_t i = 0; i < kGenieOffers; ++i)
    if (auto genie = DrawGenie()) offers.push_back(genie);
  Genies::Save();
}

Ptr<DragonDetail> GenieOffer(int32_t place) {
  return Utils::TryGetValue(Genies::Local().GenieShopData, place);
}

}  // namespace

void GenieCatchUIView::OnStart() {
  // The bag closes together with the shop.
  CloseBtn->OnClick([this] {
    UIManager::Instance().Close<GenieMainUIContext>();
    Close();
  });
  LeftBtn->OnClick([this] { Turn(true); });
  RightBtn->OnClick([this] { Turn(false); });
  RefreshBtn->OnClick([this] { Refresh(); });
  AdRefreshBtn->OnClick([this] { RefreshForFree(); });
  BuyBtn->OnClick([this] { Buy(); });
  RefreshCostText->SetText(Dragons::kRefreshLures);
  ShowOffers();
}

void GenieCatchUIView::ShowOffers() {
  // Saved offers are shown again on the next visit. A draw happens here only when there are none.
  if (Genies::Local().GenieShopData.empty()) DrawGenieOffers();
  for (int32_t place = 0; place < kGenieOffers; ++place) {
    Node* preview = node->Find(Format("BuyItem{0}", place));
    auto offer = GenieOffer(place);
    preview->SetActive(bool(offer));
    if (offer) preview->Get<GeniePreviewUI>()->InitWithData(offer);
  }
  auto offer = GenieOffer(kSelectedOffer);
  ReadyBtn->SetActive(offer && offer->IsSold);
  BuyBtn->node->SetActive(offer && !offer->IsSold);
  if (!offer) return;
  Genies::ShowSkill(*SkillName, *SkillDesc, *offer, offer->AttackBonus);
  BuyCostText->SetText(offer->BuyCostCount);
}

// With offers A, B, C the selected one is B. Turning to the left gives C, A, B and selects A;
// turning to the right gives B, C, A and selects C. An empty list has no element to rotate around,
// hence the early return.
void GenieCatchUIView::Turn(bool toTheLeft) {
  auto& offers = Genies::Local().GenieShopData.Edit();
  if (offers.empty()) return;
  std::ranges::rotate(offers, toTheLeft ? offers.end() - 1 : offers.begin() + 1);
  ShowOffers();
}

void GenieCatchUIView::Refresh() {
  if (CountGenieLures() < Dragons::kRefreshLures) return Genies::ShowShortage(Props::DragonLure);
  Redraw();
}

// Counts 0, 1 and 2 let a redraw through, and 3 ends it for this daily value. The count is saved
// before the new offers are drawn.
void GenieCatchUIView::RefreshForFree() {
  auto today = LocalDataManager::Instance().GetDailyValue();
  if (today->GenieAdRefreshCount >= kFreeRedraws) return;
  ++today->GenieAdRefreshCount;
  LocalDataManager::Instance().SaveDailyValue(*today);
  Redraw();
}

void GenieCatchUIView::Redraw() {
  // Counted before the draw, whose save then includes the new total.
  ++Genies::Local().RefreshGenieTotalTimes;
  DrawGenieOffers();
  ShowOffers();
}

// Relies on an unsold offer in the middle: ShowOffers hides the button when there is none or it is
// sold.
void GenieCatchUIView::Buy() {
  auto offer = GenieOffer(kSelectedOffer);
  if (CountGenieLures() < offer->BuyCostCount) return Genies::ShowShortage(Props::DragonLure);
  offer->IsSold = true;
  // The bag and the shop hold the same object, so the sold mark set above shows in both.
  Genies::Local().GenieDatas.push_back(offer);
  Genies::Save();
  UIManager::Instance().Open<GenieGetUIContext>(offer);
  ShowOffers();
  // The action is empty unless the opener of the shop has set one.
  if (GenieBuyAction) GenieBuyAction();
  Events.Raise(GameEventDef::EVENT_GENIE_CATCH);
}

void GenieGetUIView::OnShow(Ptr<DragonDetail> genie) {
  if (!genie) return Close();
  preview->InitWithData(genie);
}

void GenieRefreshUIView::OnShow(std::variant<std::string, AnyPtr, std::monostate> argument) {
  bool isSilenced = SettingDataManager::IsSilenced(kQuestion);
  if (isSilenced && !std::holds_alternative<std::monostate>(argument)) Close();
}

void GenieRefreshUIView::OnStart() {
  ShowYouHave(txtOwned, Props::DragonLure);
  RefreshBtn->OnClick([this] {
    // The tick takes effect only with this button. The prompt itself draws no offers.
    if (CheckBoxBtn->IsOn()) SettingDataManager::Silence(kQuestion);
    Close();
  });
}
