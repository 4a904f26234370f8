/*
 * Fills a banner of the cove menu with its name and opens the matching screen on a tap. The bay's
 * banner also asks for the player's bay and shows how many sailors are idle. OpenCoveEntry picks
 * the screen by the entry's SubConfig and then closes the menu.
 */
#include "features/dungeons/menu/CoveMenuUIView.h"

#include "data/DataManager.h"
#include "data/ResCollectionManager.h"
#include "engine/ui/Button.h"
#include "features/bay/BayViews.h"
#include "features/goddesses/FairyUIView.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(CoveMenuItem)
SCREEN_SOURCE(CoveMenuUI)
SCREEN_SOURCE(FuBenDetailListUI)

namespace {

constexpr int32_t kBayEntry = 10001;

void OpenCoveEntry(const CoveMenuListConfig& entry) {
  auto& screens = UIManager::Instance();
  if (entry.SubConfig == "ShanGu") {
    screens.Open<ShanGuUIContext>();
  } else if (entry.SubConfig == "Fairy") {
    screens.Open<FairyUIContext>();
  } else {
    // The detail screen is shared, so it is told which asset to use: a SubConfig of "Reef" would
    // give "ReefUIView".
    screens.Open<FuBenDetailListUIContext>()->NewAssetKey = entry.SubConfig + "UIView";
  }
  screens.Close<CoveMenuUIContext>();
}

}  // namespace

void CoveMenuItem::OnStart() {
  auto entry = Lookup<CoveMenuListConfig>(configId);
  // A banner with an unknown configId gets neither a name nor a click.
  if (!entry) return;
  name->SetText(TranslateCell(entry->Name));
  node->Get<Button>()->OnClick([entry] { OpenCoveEntry(*entry); });
  if (configId != kBayEntry) return;
  Asks([this] {
    ResCollectionManager::GetResCollectionDataByPlayerId(
        Player().RoleId, WhileOpen([this](const Ptr<ResCollectionData>& bay) {
          ShowIdleSailors(BayRules::IdleSailors(*bay));
        }));
  });
}

void CoveMenuItem::ShowIdleSailors(int32_t count) {
  tipsText->SetText(Localize("InstanceMenu/idle", count));
  tipsText->node->Parent()->SetActive(true);
  // At zero the text stays visible and just the red mark goes.
  RedIcon->SetActive(count > 0);
}
