#include "features/dragons/DragonEatUIView.h"

#include <algorithm>

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonProceeds.h"
#include "features/dragons/DragonResults.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(DragonDetailView)
COMPONENT_SOURCE(DragonTwinItem)
SCREEN_SOURCE(DragonEatUI)

void DragonDetailView::Show(const Ptr<DragonDetail>& dragon) {
  EmptyContainer->SetActive(!dragon);
  DetailContainer->SetActive(bool(dragon));
  if (!dragon) return;
  LevelBanner->Show(*dragon);
  StarText->node->SetActive(dragon->Star > 0);
  StarText->SetText(Utils::StarText(dragon->Star));
  Dragons::ShowFigure(DragonSkel, dragon->GetConfig());
  SkillsAbove->Show(dragon->OtherBonus);
}

void DragonTwinItem::Show(const Ptr<DragonDetail>& dragon, int32_t index) {
  SelectDragonItem::Show(dragon, index);
  DragonName->SetText(Dragons::NameOf(dragon->ConfigId));
  LevelText->SetText(Utils::LevelText(dragon->Level));
}

void DragonEatUIView::OnStart() {
  UpgradeBtn->OnClick([this] { Devour(); });
  DragonDetailBelow->AddClickListener->OnClick([this] { OpenSelection(0); });
  firstOfTwo->AddClickListener->OnClick([this] { OpenSelection(0); });
  secondOfTwo->AddClickListener->OnClick([this] { OpenSelection(1); });
  SelectDragonItems.OnTap([this](auto& twin) { Choose(selectTarget, twin); });
  SelectDragonItems.OnFill([this](DragonTwinItem& item, auto& twin) {
    item.SelectedBg->SetActive(chosen[selectTarget] && twin->Id == chosen[selectTarget]->Id);
  });
  dismissBtn->OnClick([this] { DismissSelection(); });
  confirmBtn->OnClick([this] { SelectDragonContainer->SetActive(false); });
  ShowsOne(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, Dragons::Finder(id),
           [this](const Ptr<DragonDetail>& dragon) { Show(dragon); });
}

// Keeps the chosen twins that can still be devoured.
void DragonEatUIView::Show(const Ptr<DragonDetail>& dragon) {
  data = dragon;
  auto twins = Dragons::Bag().TwinsToDevour(*data);
  auto next = data->NextStar();
  needsTwo = !next || next->RequestCount >= 2;
  DragonDetailAbove->Show(data);
  DragonDetailBelow->node->SetActive(!needsTwo);
  DragonDetailBelow2Root->SetActive(needsTwo);
  for (size_t slot = 0; slot < chosen.size(); ++slot) {
    auto isChosen = [&](auto& twin) { return chosen[slot] && twin->Id == chosen[slot]->Id; };
    auto found = std::ranges::find_if(twins, isChosen);
    Choose(slot, found == twins.end() ? nullptr : *found);
  }
  if (SelectDragonContainer->ActiveSelf()) ShowTwins();
  ShowRequest();
}

void DragonEatUIView::ShowRequest() {
  auto next = data->NextStar();
  if (!next) {
    RequestText->node->SetActive(true);
    return RequestText->SetText(Localize("Dragon/highest_star"));
  }
  int32_t star = next->GetRequestStar(data->Star);
  RequestText->node->SetActive(star != -1);
  RequestText->SetText(
      Localize("Dragon/star_request", star, Dragons::NameOf(data->ConfigId), next->RequestCount));
}

void DragonEatUIView::OpenSelection(size_t slot) {
  selectTarget = slot;
  SelectDragonContainer->SetActive(true);
  ShowTwins();
}

void DragonEatUIView::DismissSelection() {
  SelectDragonContainer->SetActive(false);
  Choose(selectTarget, nullptr);
}

// The list of twins lies above the window, so going back leaves it first.
bool DragonEatUIView::OnCloseTap() {
  if (!SelectDragonContainer->ActiveSelf()) return UIView::OnCloseTap();
  DismissSelection();
  return true;
}

// The twin on the other card isn't offered.
void DragonEatUIView::ShowTwins() {
  auto twins = Dragons::Bag().TwinsToDevour(*data);
  if (auto& other = chosen[1 - selectTarget])
    std::erase_if(twins, [&](auto& twin) { return twin->Id == other->Id; });
  DragonsContainer->SetActive(!twins.empty());
  NoDragonsContiner->SetActive(twins.empty());
  SelectDragonItems.Show(twins);
  confirmBtn->node->Get<ButtonLook>()->ShowChosen(chosen[selectTarget] || twins.empty());
}

void DragonEatUIView::Choose(size_t slot, const Ptr<DragonDetail>& twin) {
  chosen[slot] = twin;
  (slot == 1 ? secondOfTwo : needsTwo ? firstOfTwo : DragonDetailBelow)->Show(twin);
  SelectDragonItems.Refresh();
  if (twin) confirmBtn->node->Get<ButtonLook>()->ShowChosen(true);
  ArrowBtn->SetGrey(!IsChoiceComplete());
  UpgradeBtn->SetInteractable(IsChoiceComplete());
  auto& shown = twin ? twin : chosen[1 - slot];
  AttributeInfoContiner->SetActive(bool(shown));
  NoAttributeInfoContiner->SetActive(!shown);

  auto next = data->NextStar();
  if (!shown || !next) return;
  int32_t stars = next->GetRequestStar(data->Star) == -1 ? shown->Star + 1 : 1;
  gain->ShowAlike(data->Rules()->GetAttributeBonusStarAdd(data->Star, stars));
}

void DragonEatUIView::Devour() {
  List<std::string> twinIds;
  std::vector<int64_t> ids;
  for (auto& twin : chosen) {
    if (!twin) continue;
    twinIds.push_back(twin->Id);
    ids.push_back(twin->Number());
  }
  auto askAndSend = WhileOpen([this, ids, twinIds] {
    Dragons::AskBeforeLosing(*this, ids, WhileOpen([this, twinIds] { SendTwins(twinIds); }));
  });
  auto& twin = chosen[0];
  if (!twin || !data->WastesStarsOf(*twin)) return askAndSend();
  AskUnlessSilenced({.content = Localize("Dragon/waste_question", Dragons::NameOf(twin->ConfigId),
                                         twin->Star, data->NextStar()->End),
                     .asker = this,
                     .onConfirm = askAndSend});
}

void DragonEatUIView::SendTwins(const List<std::string>& twinIds) {
  Dragons::AwaitProceeds();
  // The result is shown even if the player has closed this screen meanwhile.
  auto showResult = [before = data](const Ptr<DragonDetail>& raised) {
    if (!raised) return;
    auto* result = UIManager::Instance().Open<DragonEatSuccessUIContext>(before, raised);
    result->CloseAction = [] { Dragons::ShowProceeds(); };
  };
  Commands::DevourDragon(id, twinIds, showResult);
}
