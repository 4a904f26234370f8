/*
 * Shows the bonds between dragons, with their members, bonuses and completion. The screen hands
 * the bag's bonds to a list, each entry fills its cards from the bond's members, and a tapped card
 * opens a description of its dragon.
 */
#include "features/dragons/DragonCollectionUIView.h"

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonDetailPopups.h"
#include "features/dragons/DragonTexts.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/growth/Dragon.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(DragonCollectionListItemCard)
COMPONENT_SOURCE(DragonCollectionListItem)
SCREEN_SOURCE(DragonCollectionUI)

namespace {

std::string DescribeBondBonuses(const DragonBond& bond) {
  auto& entries = ConfigManager::Instance().GetList<DragonAttributeEntryConfig>();
  std::string text;
  // Types and values are paired by position, and the shorter list sets the end: 3 types with 2
  // values give 2 entries. Types without a configured entry are skipped, and the gap is added only
  // after earlier text, so a skipped first type leaves no leading spaces.
  for (size_t i = 0; i < std::min(bond.BonusType.size(), bond.BonusValue.size()); ++i) {
    auto type = BonusTypeEnum(bond.BonusType[i]);
    if (auto entry = FirstWith(&DragonAttributeEntryConfig::BonusType, type, entries))
      text += (text.empty() ? "" : "  ") + Dragons::EntryText(*entry, bond.BonusValue[i]);
  }
  return text;
}

}  // namespace

void DragonCollectionListItemCard::OnCreate() {
  // Reads `configId` at the time of the tap, so `Show` can give the card another kind without
  // binding again.
  ClickListener->OnClick([this] {
    UIManager::Instance().Open<DargonDetailPopupUIContext>(
        Ref<Node>(node), Dragons::NameOf(configId),
        Utils::TextOf("DragonGenie", configId, "_dragon_genie_desc"));
  });
}

void DragonCollectionListItemCard::Show(const Ptr<DragonGenieConfig>& kind, bool isReady) {
  node->SetActive(bool(kind));
  if (!kind) return;
  configId = kind->Id;
  Dragons::ShowHead(DragonIcon, DragonIconBg, kind);
  DragonIcon->SetColor(Color::Hex(isReady ? 0xFFFFFF : 0x000000));
  DragonName->SetText(isReady ? Dragons::NameOf(configId) : Localize("Common/undisclosed"));
}

void DragonCollectionListItem::Show(const Ptr<DragonBond>& bond) {
  bool isKnown = bool(Lookup<DragonBondConfig>(bond->Id));
  Name->SetText(isKnown ? Utils::TextOf("DragonBond", bond->Id, "_dragon_bond_name") : "");
  bool isComplete = true;
  // Runs over the cards of the layout, which therefore needs as many cards as the largest bond has
  // members. With 5 cards and 3 members, the last two get a null kind, hide themselves, and do not
  // count against completeness.
  for (size_t i = 0; i < cards->Children().size(); ++i) {
    bool isMember = i < bond->DragonIds.size();
    auto kind = isMember ? Lookup<DragonGenieConfig>(bond->DragonIds[i]) : nullptr;
    cards->Children()[i]->Get<DragonCollectionListItemCard>()->Show(kind, bond->IsReady(i));
    isComplete &= !isMember || bond->IsReady(i);
  }
  Desc->SetText(DescribeBondBonuses(*bond));
  Desc->SetColor(isComplete ? greenMat : redMat);
  completeMark->SetActive(isComplete);
}

void DragonCollectionUIView::OnStart() { bonds.Show(Dragons::Bag().DragonBonds); }
