#include "features/sidebar/SidebarDots.h"

#include "engine/base/EventBus.h"
#include "features/sidebar/SidebarRows.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "progress/redpoints/RedPointSystem.h"

void SidebarDots::OnStart() {
  using namespace GameEventDef;
  for (auto& row : Sidebar::GetListByType(Sidebar::kPanelList)) {
    if (row->BadgeID <= 0) continue;
    Node* dot = rowDot->Clone(node, "DoingDot" + std::to_string(row->Id));
    dot->Get<RedPointDisplay>()->SetRedPointKey(
        RedPointSystem::NameOf(RedPointConst(row->BadgeID)));
    dots.emplace_back(row, dot);
  }
  for (auto event : {EVENT_GAME_LEVEL, EVENT_TASK_UPDATE, EVENT_ACTIVITY_DATA_REFRESH,
                     EVENT_ACTIVITY_ENTRANCE_UPDATE})
    Events.Register(event, this, [this] { ShowDotsOfAdmittedRows(); });
  ShowDotsOfAdmittedRows();
}

void SidebarDots::ShowDotsOfAdmittedRows() {
  for (auto& [row, dot] : dots) dot->SetActive(Sidebar::Admit(*row).isShown);
}
