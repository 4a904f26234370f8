#include "features/sidebar/SidebarDots.h"

#include <algorithm>
#include <iterator>

#include "data/DataManager.h"
#include "features/sidebar/EventEntries.h"
#include "features/sidebar/FightEntries.h"
#include "features/sidebar/OfferEntries.h"
#include "features/sidebar/SidebarRows.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Delays.h"
#include "progress/redpoints/RedPointSystem.h"

COMPONENT_SOURCE(SidebarDots)

namespace {

struct KindRule {
  std::string_view kind;  // the row's template
  bool (*hasSomethingToShow)();
};

// The kinds that can hide their entry although its row admits the player. Those that ask the server
// first aren't listed: their dots follow the answer.
constexpr KindRule kKindRules[] = {{"DoingFirstpackEntry", DoingFirstpackItem::IsShow},
                                   {"DoingSpecialBossEntry", DoingSpecialBossItem::IsShow},
                                   {"DoingSpecialBoxTaskEntry", DoingSpecialBoxTaskItem::IsShow}};

bool IsEntryShown(const DoingListConfig& row) {
  auto rule = std::ranges::find(kKindRules, row.PrefabName, &KindRule::kind);
  bool hidesItself = rule != std::end(kKindRules) && !rule->hasSomethingToShow();
  return !hidesItself && Sidebar::Admit(row).isShown;
}

}  // namespace

void SidebarDots::OnStart() {
  for (auto& row : Sidebar::GetListByType(Sidebar::kPanelList)) {
    if (row->BadgeID <= 0) continue;
    Node* dot = rowDot->Clone(node, "DoingDot" + std::to_string(row->Id));
    dot->Get<RedPointDisplay>()->SetRedPointKey(
        RedPointSystem::NameOf(RedPointConst(row->BadgeID)));
    dots.emplace_back(row, dot);
  }
  // Many things decide which entries are shown, and time is one of them.
  Utils::RepeatInvoke(this, [this] { ShowDotsOfShownEntries(); }, 1);
}

void SidebarDots::ShowDotsOfShownEntries() {
  if (!DataManager::Instance().ServerData) return;
  for (auto& [row, dot] : dots) dot->SetActive(IsEntryShown(*row));
}
