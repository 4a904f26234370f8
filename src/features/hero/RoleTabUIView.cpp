/*
 * Fills the hero's page: attribute values, level bar and title, with the tree of talents beside
 * them. The shared state is PickGiftedConfig. A tap, SelectNext and the reset event set it, and
 * RefreshPickedItem draws the highlight, the detail cell, the texts, the price and the buttons
 * from it. Upgrade and AskToReset only send commands. The tree changes when the matching event
 * arrives, through ShowUpgrade or the reset handler in BuildTree.
 */
#include "features/hero/RoleTabUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/TalentData.h"
#include "features/appearance/AppearanceUIView.h"
#include "features/hero/GiftedTalentDots.h"
#include "features/hero/RoleTalentOverViewUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Talents.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/GiftedTalents.h"
#include "records/growth/Levels.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(RoleTabUIView)

using namespace GameEventDef;

namespace {

constexpr int32_t kAnnouncedTalent = 10012;  // the opening of its tier is announced
constexpr float kSlideSeconds = 0.2f;

// A name has to match a node under the view, since UpdateAttributes uses what it finds at once.
constexpr std::pair<const char*, int64_t AttributeInfo::*> kValueTexts[] = {
    {"AtkText", &AttributeInfo::Attack},
    {"HpText", &AttributeInfo::Hp},
    {"DefText", &AttributeInfo::Defense},
    {"SpdText", &AttributeInfo::Speed}};
// These stand apart because the members are floats and print as percentages.
constexpr std::pair<const char*, float AttributeInfo::*> kRateTexts[] = {
    {"BaojiText", &AttributeInfo::Crit},    {"LianjiText", &AttributeInfo::Combo},
    {"FanjiText", &AttributeInfo::Counter}, {"JiyunText", &AttributeInfo::Stun},
    {"ShanbiText", &AttributeInfo::Miss},   {"XixueText", &AttributeInfo::SuckBlood}};

// A missing row counts as closed, so the result of a lookup can be passed straight in.
bool IsGiftedOpen(const Ptr<GiftedConfig>& row) {
  return row && GetGiftedTalents().IsTierOpen(row->GiftedLevel, row->NeedNum);
}

// Pages come with the levels from the feature's unlock on.
bool AwaitsFirstPages() {
  // All three must hold. One learned talent or one page in the bag is enough to use the tree
  // before the feature unlocks.
  return !UnlockManager::Instance().IsUnlock(Feature::GiftedTalents) &&
         GetGiftedTalents().AllGifted.empty() && Player().GetPropsCount(Props::TalentPage) == 0;
}

}  // namespace

// The circle may have been changed on its own page.
void RoleTabUIView::OnActivate() {
  heroPreview->ShowWornCircle();
  // No event registered in this view covers the title, so it is polled.
  Utils::RepeatInvoke(this, [this] { UpdateTitleBar(); }, 1);
}

void RoleTabUIView::OnStart() {
  pickedItem->node->Get<Button>()->SetInteractable(false);  // it only shows what is picked
  AppearanceBtn->OnClick(OpenScreen<AppearanceUIContext>);
  AttBtn->OnClick(OpenScreen<RoleTalentOverViewUIContext>);
  UpDownBtn->OnClick([this] { ToggleTreeSize(); });
  StrongBtn->OnClick([this] { Upgrade(); });
  ResetBtn->OnClick([this] { AskToReset(); });
  AddGlobalEvent(EVENT_ATTRIBUTE_INFO_UPDATE, [this] { UpdateAttributes(); });
  AddGlobalEvent(EVENT_GAME_EXP, [this] { UpdateExp(); });
  AddGlobalEvent(EVENT_GAME_LEVEL, [this] { UpdateExp(); });
  // The events report later changes only, so the first values are drawn here.
  UpdateAttributes();
  UpdateExp();

  AssertUpdate cost = RoleGiftedData::GetResetCost();
  // An id of 0 means that there is no price to show.
  if (cost.Id != 0) resetCost->ShowCost(cost.Id, cost.Count);
  BuildTree();
}

void RoleTabUIView::UpdateAttributes() {
  auto& hero = Player().AttributeInfo;
  // Without attributes the texts stay as they are until the update event calls this again.
  if (!hero) return;
  for (auto [name, value] : kValueTexts)
    node->Find(name)->Get<Text>()->SetText(Utils::NumberToString(*hero.*value));
  for (auto [name, rate] : kRateTexts)
    node->Find(name)->Get<Text>()->SetText(FloatExtensions::ToPercentage(*hero.*rate));
}

void RoleTabUIView::UpdateTitleBar() {
  auto& player = DataManager::Instance().ServerData;
  // The timer doesn't wait for the data, so both parts are checked. A task whose id equals
  // kRankOfStageZero gives 0.
  if (player && player->UpgradeTask)
    titleBar->SetTitleData(player->Title, player->UpgradeTask->LevelTaskId - kRankOfStageZero);
}

void RoleTabUIView::UpdateExp() {
  auto progress = LevelProgress::OfPlayer();
  if (!progress) return;
  Tween::Fill(LvProgress.Get(), progress->Fill(), kSlideSeconds);
  LvProgressText->SetText(progress->Print());
  LvText->SetText(Utils::LevelText(Player().GameData->Level));
}

void RoleTabUIView::BuildTree() {
  for (int32_t place = 1; place <= RoleTalentListItem::kPlaces; ++place) {
    // The handler receives the tier of the tapped row, and the place is bound here; together they
    // name one talent. Places count from 1, as GiftedLocation does.
    TalentContent.OnTap(fmt::format("place{}", place), [this, place](auto& tier) {
      Select(FirstWith(&GiftedConfig::GiftedLocation, place, tier->GiftedConfigs));
    });
  }
  for (auto& row : ConfigManager::Instance().GetList<GiftedConfig>()) {
    // Each talent has its own event. The id is copied into the handler, which outlives the loop.
    AddGlobalEvent(EventOf(EVENT_ROLE_TALENT_UPGRADE, row->Id),
                   [this, id = row->Id] { ShowUpgrade(id); });
  }
  // This only sets the pick. RefreshAllItems at the end of this method draws it.
  SelectNext();
  AddGlobalEvent(EVENT_ROLE_TALENT_RESET, [this] {
    // After a reset the pick goes back to the first row of the table, and the list scrolls to it.
    PickGiftedConfig = Utils::TryGetValue(ConfigManager::Instance().GetList<GiftedConfig>(), 0);
    RefreshAllItems();
    ScrollToSelection();
  });
  AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, Props::TalentPage), [this] { RefreshPickedItem(); });
  AddGlobalEvent(EventOf(EVENT_SYSTEM_UNLOCK, Feature::GiftedTalents),
                 [this] { RefreshPickedItem(); });

  // Read before the first refresh, so that a tier which is open already isn't announced when the
  // page starts.
  isAnnouncedTalentOpen = IsGiftedOpen(Lookup<GiftedConfig>(kAnnouncedTalent));
  RefreshAllItems();
  ScrollToSelection();
}

void RoleTabUIView::RefreshAllItems() {
  // The list comes first, because RefreshPickedItem sets the highlight on the list's items.
  TalentContent.Show(GetGiftedTalents().GetRoleConfigsData());
  RefreshPickedItem();
  if (isAnnouncedTalentOpen || !IsGiftedOpen(Lookup<GiftedConfig>(kAnnouncedTalent))) return;
  // Set before the event goes out, so a handler that causes another refresh can't raise it twice.
  // It stays set for the life of the view.
  isAnnouncedTalentOpen = true;
  Events.Raise(EventOf(EVENT_ROLE_TALENT_ACTIVE, kAnnouncedTalent));
}

// Selects where the tree grows, or else any talent that still takes pages.
void RoleTabUIView::SelectNext() {
  auto& rows = ConfigManager::Instance().GetList<GiftedConfig>();
  auto isAtFrontier = [](auto& row) { return GetGiftedTalents().IsAtFrontier(*row); };
  auto canRise = [](auto& row) { return GetGiftedTalents().CanRise(*row); };
  // The first match in table order wins. If neither search finds a row, the earlier pick stays; at
  // the start that is null, and the hint is shown.
  auto next = std::ranges::find_if(rows, isAtFrontier);
  if (next == rows.end()) next = std::ranges::find_if(rows, canRise);
  if (next != rows.end()) PickGiftedConfig = *next;
}

void RoleTabUIView::Select(const Ptr<GiftedConfig>& row) {
  PickGiftedConfig = row;
  RefreshPickedItem();
}

void RoleTabUIView::RefreshPickedItem() {
  auto row = PickGiftedConfig;
  TalentContent->node->EachInChildren<RoleTalentItem>(
      [&](RoleTalentItem* item) { item->ShowSelected(row); });
  // While the first pages are awaited, the hint names the unlock condition even if a talent is
  // picked.
  bool isExplained = row && !AwaitsFirstPages();
  RoleTalentDetailItem->SetActive(isExplained);
  strongCost->node->SetActive(isExplained);
  hint->node->SetActive(!isExplained);
  hint->SetText(AwaitsFirstPages()
                    ? UnlockManager::Instance().GetUnlockLimitText(Feature::GiftedTalents)
                    : Localize("Master/choose"));
  learnDot->SetActive(false);
  // Without a pick the button stays usable, so that Upgrade can tell the player to choose a
  // talent.
  StrongBtn->SetInteractable(!AwaitsFirstPages());
  ResetBtn->SetInteractable(!GetGiftedTalents().AllGifted.empty());
  // From here on the row is known to be set.
  if (!isExplained) return;

  int32_t level = GetGiftedTalents().GetGiftedLevel(row->Id);
  bool isOpen = IsGiftedOpen(row), canRise = GetGiftedTalents().CanRise(*row);
  pickedItem->Show(row);
  // A closed tier comes before the level: only an open talent at level 0 reads as unreinforced.
  CurAttText->SetText(!isOpen      ? Localize("Common/not_actived")
                      : level == 0 ? Localize("Common/unreinforced")
                                   : DescribeGiftedTalent(row, level));
  // A closed talent still previews its next level. In an open tier, level 5 of 5 reads as limited,
  // level 3 of 5 that can't rise reads as a full tier, and level 3 that can rise describes level
  // 4.
  NextAttText->SetText(isOpen && level >= row->MaxLevel ? Localize("Common/talent_limited")
                       : isOpen && !canRise             ? Localize("Master/tier_full")
                                                        : DescribeGiftedTalent(row, level + 1));
  strongCost->ShowCost(Props::TalentPage, row->UpgradeCost);
  strongCost->node->SetActive(canRise);
  // On a closed tier the button stays usable, since Upgrade answers the tap with the reason. It is
  // off only for an open talent that can't rise.
  StrongBtn->SetInteractable(canRise || !isOpen);
  learnDot->SetActive(HasUpgradeDot(*row));
}

void RoleTabUIView::ScrollToSelection() {
  int32_t steps = TalentContent->Count() - 1;
  // A list of one tier has nothing to scroll, and its zero steps would be a divisor below.
  if (!PickGiftedConfig || steps < 1) return;
  // Position 1 belongs to the first tier and 0 to the last. With five tiers there are four steps,
  // so tier 2 has a share of 0.25 and the position 0.75. This takes one row per tier, numbered
  // from 1.
  float share = float(PickGiftedConfig->GiftedLevel - 1) / float(steps);
  TalentScrollView->Stop();
  TalentScrollView->SetPosition(1, std::clamp(1 - share, 0.f, 1.f));
}

void RoleTabUIView::Upgrade() {
  if (!PickGiftedConfig) return Toast::Show("Common/unchecked");
  if (!IsGiftedOpen(PickGiftedConfig)) return Toast::Show("Common/talent_not_active");
  // Nothing is redrawn here; the talent's upgrade event leads to ShowUpgrade.
  if (GetPropsCountIsMeet(Props::TalentPage, PickGiftedConfig->UpgradeCost, true))
    Commands::UpgradeGifted(PickGiftedConfig->Id);
}

void RoleTabUIView::ShowUpgrade(int32_t id) {
  // The items take their new level first, and then the effect plays on them.
  RefreshAllItems();
  TalentContent->node->EachInChildren<RoleTalentItem>([id](RoleTalentItem* item) {
    // A place without a talent has no config to compare.
    if (item->giftedConfig && item->giftedConfig->Id == id) item->PlayUpgrade();
  });
  AudioManager::Instance().PlaySound(Sound::LevelUp);

  auto row = Lookup<GiftedConfig>(id);
  const RoleGiftedData& tree = GetGiftedTalents();
  EventManager::PushEventWithCommon(
      "click_strengthen",
      {{"branch", row->GiftedLevel},
       {"bonus", Utils::TextOf("GiftedConfig", id, "_gifted_name")},
       {"strength", fmt::format("{}/{}", tree.GetGiftedLevel(id), row->MaxLevel)},
       {"score", tree.GetLevelCostNum(row->GiftedLevel)}});
}

void RoleTabUIView::AskToReset() {
  AssertUpdate cost = RoleGiftedData::GetResetCost();
  // Confirming only sends the command, and the handler of EVENT_ROLE_TALENT_RESET redraws the
  // tree.
  AskUnlessSilenced({.content = Localize("Common/talent_reset_des"),
                     .costId = cost.Id,
                     .cost = cost.Count,
                     .onConfirm = [] { Commands::ResetAllGifted(); }});
}

// The panel's lower edge stays, so its list grows and shrinks with it.
void RoleTabUIView::ToggleTreeSize() {
  IsSelect = !IsSelect;
  TalentMask->SetActive(IsSelect);
  heroPreview->node->SetActive(!IsSelect);
  UpDownSign->SetSprite(IsSelect ? "goddess_icon_down" : "goddess_icon_up");

  Node* panel = TalentBG;
  // The two holds are only markers: the y of the chosen one is where the panel's upper edge has to
  // end.
  float top = (IsSelect ? BigHold : SmallHold)->LocalPosition().y;
  // The panel's position is its lower edge, so the top is position plus height, and writing a top
  // sets only the height. With the edge at -400 and a height of 300 the top is -100; a top of 200
  // needs a height of 600.
  auto readTop = [panel] { return panel->LocalPosition().y + panel->Size().y; };
  auto writeTop = [panel](float y) { panel->SetSize(1, y - panel->LocalPosition().y); };
  // A second tap may come during the slide. The old tween has to end, or both would write the
  // height; the new one starts from the top reached so far.
  resizing.Stop();
  resizing = Tween::To(this, readTop, writeTop, top, kSlideSeconds).Ease(Ease::Linear);
  // Waits for the final height, as the smaller panel may no longer show the picked talent.
  if (!IsSelect) resizing.OnComplete([this] { ScrollToSelection(); });
}
