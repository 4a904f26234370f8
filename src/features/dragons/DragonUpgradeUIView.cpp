/*
 * Runs the upgrade screen of one dragon and the screen that compares it before and after. On the
 * first, the refresh event feeds Show, which keeps the record for the button handlers; these check
 * it, then send a command or open a further screen. The handlers don't redraw anything themselves,
 * so a changed dragon appears through the next refresh. The second screen works from two records
 * it is given and listens to no event.
 */
#include "features/dragons/DragonUpgradeUIView.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonConfirmations.h"
#include "features/dragons/DragonEatUIView.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Dragons.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(DragonUpgradeUI)
SCREEN_SOURCE(DragonUpgradeSuccessUI)

void DragonUpgradeUIView::OnShow(int64_t dragonId) {
  UpgradeBtn->OnClick([this] { Upgrade(); });
  EatBtn->OnClick([this] { OpenStarUp(); });
  ResetBtn->OnClick([this] { AskToReset(); });
  LetGoBtn->OnClick([this] { AskToSell(); });
  ShowsOne(GameEventDef::EVENT_DRAGON_MAIN_VIEW_REFRESH, Dragons::Finder(dragonId),
           [this](const Ptr<DragonDetail>& dragon) { Show(dragon); });
}

void DragonUpgradeUIView::Show(const Ptr<DragonDetail>& dragon) {
  data = dragon;
  // With Star at 3, children 0, 1 and 2 are lit and the rest are hidden, so the number of children
  // sets how many stars can be seen.
  for (int i = 0; i < stars->ChildCount(); ++i) stars->Child(i)->SetActive(i < data->Star);
  auto& kind = data->GetConfig();
  Dragons::ShowFigure(DragonSkel, kind);
  DragonName->SetText(Dragons::NameOf(data->ConfigId));
  LvText->SetText(Utils::LevelText(data->Level));
  // These sprites come from the kind's config, so without one they stay as they were; the texts
  // below are still set.
  if (kind) {
    DragonNameBg->SetSprite(kind->PurchaseDescNameBarBackground);
    Utils::LoadSpriteAsync(QualityIcon, kind->QualityIcon, true);
    QualityIconBg->SetSprite(kind->UpgradeQualityBg);
  }
  SkillDesc->SetText(Dragons::SkillTextWithLevel(*data));
  percentages->Show(*data);
  entries->Show(data->OtherBonus);
  DragonShitCount->ShowCost(Props::DragonHoney, data->UpgradePropsCount);
  // Grey is only a look: the button still takes taps, and OpenStarUp answers them with a message.
  EatBtn->node->Get<ButtonLook>()->Show(data->NextStar() ? ButtonPaint::Own : ButtonPaint::Grey);
}

void DragonUpgradeUIView::Upgrade() {
  // The honey is checked against the same cost that Show displays, and no command is sent if it
  // falls short.
  if (!GetPropsCountIsMeet(Props::DragonHoney, data->UpgradePropsCount, true)) return;
  Commands::UpgradeDragon(data->Number());
}

void DragonUpgradeUIView::OpenStarUp() {
  if (!data->NextStar()) return Toast::Show("Dragon/has_highest_star");
  UIManager::Instance().Open<DragonEatUIContext>(data->Number());
}

void DragonUpgradeUIView::AskToReset() {
  // The lock is tested before the level, so a locked dragon of level 1 gets the message about the
  // lock.
  if (data->IsLock) return Toast::Show("Dragon/locked_refusal");
  if (data->Level < 2) return Toast::Show("Dragon/lowest_level");
  UIManager::Instance().Open<GenieResetUIContext>(data->Number());
}

// Whether the dragon in battle may be sold is for the server to say.
void DragonUpgradeUIView::AskToSell() {
  if (data->IsLock) return Toast::Show("Dragon/locked_refusal");
  // Closing is handed to the sell screen as a callback, since this screen has no dragon to show
  // once the sale is done.
  std::function<void()> onSold = WhileOpen([this] { Close(); });
  UIManager::Instance().Open<GenieSellUIContext>(data->Number(), onSold);
}

void DragonUpgradeSuccessUIView::OnShow(Ptr<DragonDetail> data, Ptr<DragonDetail> newData) {
  // Both records are read throughout, so the screen closes at once if either is missing.
  if (!data || !newData) return Close();
  auto& kind = data->GetConfig();
  Dragons::ShowFigure(DragonSkel, kind);
  DragonName->SetText(Dragons::NameOf(data->ConfigId));
  if (kind) banner->SetSprite(kind->QualityBanner);
  percentages->Show(*data);
  newPercentages->Show(*newData);
  LastlvText->SetText(Utils::LevelText(data->Level));
  LvText->SetText(Utils::LevelText(newData->Level));
  // The values are wrapped in colour tags here, which is why the string form of SkillText is used:
  // the numeric form would insert plain percentages.
  auto inGreen = [](float value) {
    return "<color=green>" + FloatExtensions::ToPercentage(value) + "</color=green>";
  };
  SkillDesc->SetText(Dragons::SkillText(newData->ConfigId, inGreen(newData->SkillValue),
                                        inGreen(newData->SkillValue2)));
  if (data->Star == 0) {
    Star1->SetZero();
  } else {
    Star1->Stars(data->Star);
  }
}

bool DragonUpgradeSuccessUIView::OnCloseTap() {
  // The callback is optional and may be empty, so it is tested before the call.
  if (CloseAction) CloseAction();
  return UIView::OnCloseTap();
}
