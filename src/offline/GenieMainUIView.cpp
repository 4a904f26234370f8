/*
 * Shows the genies of the local save and works on the one that is selected. Rebuild orders the
 * list and picks the selection, Select shows or hides the panels, and ShowDetails fills in what
 * can change on a genie. A new lock state or level is saved and needs only ShowDetails, while a
 * purchase or a new choice for battle goes through Rebuild, because the order of the cells depends
 * on it.
 */
#include "offline/GenieMainUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TextExtension.h"
#include "offline/GenieCatchUIView.h"
#include "offline/LocalData.h"
#include "offline/LocalEvents.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"
#include "ui/common/DialogIntroductionUIView.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(GenieMainUI)

namespace {

void OpenGenieTips() {
  constexpr int32_t kGenieDescription = 10006;
  auto& row = Lookup<GameLevelDescriptionContentConfig>(kGenieDescription);
  if (!row) return;
  LocalizationHelper::SetLocalizedString(row->key, [](const std::string& text) {
    UIManager::Instance().Open<DialogIntroductionUIContext>(
        text, Localize("GameLevelDescContent/10006game_level_title"));
  });
}

}  // namespace

void GenieMainUIView::OnStart() {
  genies.OnFill(
      [this](GenieListItem& cell, auto& genie) { cell.selectBg->SetActive(genie == selected); });
  genies.OnTap([this](auto& genie) { Select(genie); });
  SetupBtn->OnClick([this] { SetForBattle(); });
  LockBtn->OnClick([this] { FlipLock(); });
  UnlockBtn->OnClick([this] { FlipLock(); });
  UpgradeBtn->OnClick([this] { Upgrade(); });
  MergeBtn->OnClick([] {
    Events.Raise(GameEventDef::EVENT_GENIE_DEVOUR);
    Toast::Show("Common/talent_limited");
  });
  GetBtn->OnClick([this] { OpenShop(); });
  TipsBtn->OnClick(OpenGenieTips);
  // The effect hides itself when it has played, and Upgrade shows it again.
  GenieUpgradeSkeleton->State().onComplete.Add(
      [this](auto&) { GenieUpgradeSkeleton->node->SetActive(false); });
  Rebuild();
}

// The genie chosen for battle leads the list, and the others follow from the best quality down.
// With qualities 2, 5 and 3 and the last one in battle, the cells show 3, 5, 2. Without a choice
// the leader is the first of the list as it was before sorting.
void GenieMainUIView::Rebuild() {
  auto& local = Genies::Local();
  auto& owned = local.GenieDatas.Edit();
  Ptr<DragonDetail> first = owned.empty() ? nullptr : owned[0];
  if (!local.BattleGenieId.empty())
    first = FirstWith(&DragonDetail::Id, local.BattleGenieId, local.GenieDatas);
  // This reorders the saved list itself. Genies of equal quality keep their order.
  std::ranges::stable_sort(owned, std::greater(), [](auto& genie) { return genie->Quality(); });

  std::vector<Ptr<DragonDetail>> cells{first};
  // The leader already has its cell, so its id is passed over.
  for (auto& genie : owned)
    if (!first || genie->Id != first->Id) cells.push_back(genie);
  genies.Show(cells);
  Select(first);
}

void GenieMainUIView::Select(const Ptr<DragonDetail>& genie) {
  selected = genie;
  LeftRoot->SetActive(bool(genie));
  RightRoot->SetActive(bool(genie));
  noGenie->SetActive(!genie);
  // ShowDetails reads the selection without a test, so an empty bag has to stop here.
  if (!genie) return;
  preview->InitWithData(genie);
  bool isInBattle = genie->Id == Genies::Local().BattleGenieId;
  SetupBtn->node->SetActive(!isInBattle);
  UsingTag->SetActive(isInBattle);
  ShowDetails();
}

void GenieMainUIView::ShowDetails() {
  Genies::ShowSkill(*SkillName, *SkillDesc, *selected, selected->SkillValue);
  SkillLevelText->SetText(Utils::LevelText(selected->SkillLevel));
  CountText->SetText(selected->UpgradePropsCount);
  // Each button stands for the present state: UnlockBtn shows while the genie is unlocked, and a
  // tap on either flips the lock.
  UnlockBtn->node->SetActive(!selected->IsLock);
  LockBtn->node->SetActive(selected->IsLock);
  // The cells show level, lock and selection too, so they have to be filled again.
  genies.Refresh();
}

void GenieMainUIView::SetForBattle() {
  Genies::Local().BattleGenieId = selected->Id;
  Genies::Save();
  Rebuild();
}

void GenieMainUIView::FlipLock() {
  selected->IsLock = !selected->IsLock;
  Genies::Save();
  ShowDetails();
}

void GenieMainUIView::Upgrade() {
  if (DataManager::Instance().GetPropsCount(selected->UpgradePropsId) < selected->UpgradePropsCount)
    return Genies::ShowShortage(Props::DragonHoney);
  ++selected->Level;
  Genies::Save();
  ShowDetails();
  // Only the numbers are renewed. InitWithData would start the quality animations over.
  preview->updateLevel();
  GenieUpgradeSkeleton->node->SetActive(true);
  GenieUpgradeSkeleton->State().Play(0, "shengji", false);
  Events.Raise(GameEventDef::EVENT_GENIE_UPGRADE);
}

void GenieMainUIView::OpenShop() {
  auto* shop = UIManager::Instance().Open<GenieCatchUIContext>();
  // The action can only be set once the shop's view exists. It refers to this screen but is kept
  // by the other, hence WhileOpen.
  shop->OnViewCreated(this, [this](GenieCatchUIView* view) {
    view->GenieBuyAction = WhileOpen([this] { Rebuild(); });
  });
}
