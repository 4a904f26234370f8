#include "features/appearance/LookPane.h"

#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "features/appearance/LookCells.h"
#include "features/appearance/LookTexts.h"
#include "features/avatars/RoleLooks.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "net/commands/Profile.h"
#include "records/Player.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/LeadToMissing.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(LookPane)

namespace {

void ShowTextIfAny(Text* label, const std::string& text) {
  label->node->SetActive(!text.empty());
  label->SetText(text);
}

void ShowLookCost(AppearanceUnlockBtn* button, const AppearanceConfig& row, std::string_view text) {
  auto cost = Looks::ParseCost(text);
  if (!cost) return;
  button->Tips->ShowCost(cost->Id, cost->Count);
  button->RedPoint->SetActive(AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(row));
}

// Asks first where the look costs gems or star diamonds. Coins and fragments are paid at once.
void PayForLook(const AppearanceConfig& row, std::string_view price, const std::string& verb,
                const std::function<void()>& pay) {
  auto cost = Looks::ParseCost(price);
  bool asks = cost && Props::IsPrecious(cost->Id);
  if (!asks) return pay();
  if (!GetPropsCountIsMeet(cost->Id, cost->Count, true)) return;
  // A look is unlocked only once, which leaves no further question to silence.
  bool isRepeatable = verb == "upgrade";
  AskUnlessSilenced(
      {.saveKey = isRepeatable ? Format("Look {0}", row.Id) : "",
       .content = Localize("Appearance/" + verb + "_question", AppearanceHandler::GetName(row)),
       .confirm = Localize("Common/" + verb),
       .costId = cost->Id,
       .cost = cost->Count,
       .onConfirm = pay,
       .box = Localize("Appearance/no_reminder")});
}

}  // namespace

void LookPane::OnBind() {
  ElementHost::OnBind();
  OKBtn->OnClick([this] { OKBtnClick(); });
  UpgradeBtn->node->Get<Button>()->OnClick([this] { UpgradeBtnClick(); });
  UnlockBtn->node->Get<Button>()->OnClick([this] { UnlockBtnClick(); });
}

void LookPane::Show(const Looks::Page& shown) {
  page = &shown;
  OwnText->node->SetActive(shown.description.countsOwned);
  OwnText->SetText(Localize("Common/already_has", shown.GetUnlockCount(), shown.Listed().size()));
  details->SetActive(!shown.Listed().empty());
  if (shown.Listed().empty()) return;

  auto& row = *shown.PickAppearanceConfig;
  NameText->SetText(AppearanceHandler::GetName(row));
  ShowTextIfAny(EffectText, Looks::DescribeEffect(row));
  std::string daysLeft = Looks::DescribeDaysLeft(row, shown.description.daysLeftText);
  expiry->SetActive(!daysLeft.empty());
  OverTimeText->SetText(daysLeft);
  ShowPreview(row);
  ShowButtons(row);
}

void LookPane::ShowPreview(const AppearanceConfig& row) {
  auto& player = Player();
  bool isOnCard = row.Type == Looks::kAvatar || row.Type == Looks::kFrame;
  PickAvatarUI->node->SetActive(isOnCard);
  heroStand->SetActive(!isOnCard);
  PickTitleIcon->Show(row.Type == Looks::kTitle ? row.Id : 0);
  if (isOnCard) return Looks::ShowOnCard(PickAvatarUI, row);

  bool isOutfit = row.Type == Looks::kOutfit;
  if (isOutfit && ForRole(row.FrontSkeletonName, player.RoleType).empty()) return;
  SkinSkeletonGraphic->UpdateSkinWithOutwardId(isOutfit ? row.Id : player.Outward, player.RoleType,
                                               row.Type == Looks::kWeapon ? row.Id : player.Arms,
                                               player.GameData->Stage);
}

// A pick from another sub-tab is described, but has no buttons.
void LookPane::ShowButtons(const AppearanceConfig& row) {
  bool isOwned = AppearanceHandler::CheckIsUnLock(row);
  bool isListed = page->IsPickListed();
  bool isForSale = !isOwned && row.UnlockNeeds == Looks::kItems;
  OKBtn->node->SetActive(isListed && isOwned && !Looks::IsInUse(row));
  inUse->SetActive(Looks::IsInUse(row));
  UpgradeBtn->node->SetActive(isListed && isOwned && !row.LevelupCost.empty());
  UnlockBtn->node->SetActive(isListed && isForSale);
  if (isOwned) ShowLookCost(UpgradeBtn, row, row.LevelupCost);
  if (isForSale) ShowLookCost(UnlockBtn, row, row.UnlockParameter);
  ShowTextIfAny(UnlockText, isListed && !isOwned
                                ? AppearanceHandler::HandleAppearanceData(row).UnlockLimitStr
                                : "");
}

int32_t LookPane::RequirePick() const {
  if (page->PickAppearanceConfig) return page->PickAppearanceConfig->Id;
  Toast::Show(page->description.notSelectedText);
  return 0;
}

void LookPane::OKBtnClick() {
  if (int32_t id = RequirePick()) Commands::UseAppearance(id);
}

void LookPane::UpgradeBtnClick() {
  int32_t id = RequirePick();
  if (id == 0) return;
  auto sayDone = WhileOpen([key = page->description.upgradedText] { Toast::Show(key); });
  auto upgrade = [id, sayDone, onError = LeadToMissing(UpgradeBtn->Tips.Get())] {
    Commands::UpgradeAppearance(id, sayDone, onError);
  };
  auto& row = *page->PickAppearanceConfig;
  PayForLook(row, row.LevelupCost, "upgrade", upgrade);
}

void LookPane::UnlockBtnClick() {
  int32_t id = RequirePick();
  if (id == 0) return;
  auto unlock = [id, onError = LeadToMissing(UnlockBtn->Tips.Get())] {
    Commands::ActivateAppearance(id, {}, onError);
  };
  auto& row = *page->PickAppearanceConfig;
  PayForLook(row, row.UnlockParameter, "unlock", unlock);
}
