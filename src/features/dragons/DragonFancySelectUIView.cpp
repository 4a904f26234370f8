#include "features/dragons/DragonFancySelectUIView.h"

#include <algorithm>

#include "features/dragons/DragonBag.h"
#include "features/dragons/DragonTexts.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "records/growth/Dragon.h"

SCREEN_SOURCE(DragonFancySelectUI)

namespace {

// A made-up dragon of each kind that can be wished for, with the most stars that the player has
// reached with that kind.
std::vector<Ptr<DragonDetail>> ListWishes() {
  std::vector<Ptr<DragonDetail>> wishes;
  for (auto& kind : ConfigManager::Instance().GetList<DragonGenieConfig>()) {
    if (kind->Quality != Dragons::kBestQuality || kind->ignoreCapture) continue;
    auto wish = wishes.emplace_back(New<DragonDetail>());
    wish->ConfigId = kind->Id;
    for (auto& owned : Dragons::Bag().Dragons)
      if (owned->ConfigId == kind->Id) wish->Star = std::max(wish->Star, owned->Star);
  }
  return wishes;
}

}  // namespace

void DragonFancySelectUIView::OnStart() {
  ConfirmBtn->OnClick([this] { Confirm(); });
  items.OnTap([this](auto& choice) { ShowKind(choice); });
  items.OnFill([this](SelectDragonItem& item, auto& choice) {
    item.SelectedBg->SetActive(choice == selected);
    item.StarText->SetText(Localize("Dragon/stars_label", choice->Star));
  });
  items.Show(ListWishes());
  if (!items.Records().empty()) ShowKind(items.Records()[0]);
}

void DragonFancySelectUIView::ShowKind(const Ptr<DragonDetail>& choice) {
  selected = choice;
  items.Refresh();
  auto& kind = choice->GetConfig();
  DragonName->SetText(Dragons::NameOf(kind->Id));
  DragonLevelBg->SetSprite(kind->QualityBanner);
  Dragons::ShowFigure(DragonSkel, kind);
  SkillDesc->SetText(Dragons::SkillText(kind->Id, kind->SkillAttackInit, kind->SkillAttackInit2));
}

void DragonFancySelectUIView::Confirm() {
  if (!selected) return;
  Events.Raise(GameEventDef::EVENT_FANCY_DRAGON_SELECTED, selected->ConfigId);
  Close();
}
