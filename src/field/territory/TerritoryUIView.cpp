/*
 * Links the buttons of the home screen to the screens of its features and shows the companions in
 * play as animated figures. OnStart draws each group once and subscribes talents, dragons and
 * goddess to the events that redraw them. A redraw reads the player's records afresh, turns ids
 * into configuration rows and passes these to ShowFigure. A missing record leaves its figures
 * untouched, whereas a missing row hides the figure.
 */
#include "field/territory/TerritoryUIView.h"

#include <iterator>

#include "data/DataManager.h"
#include "data/DeviceChoices.h"
#include "data/EventManager.h"
#include "engine/assets/Assets.h"
#include "features/appearance/AppearanceUIView.h"
#include "features/dragons/DragonMainUIView.h"
#include "features/goddesses/FairyUIView.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "features/mine/MinecavesMapUIView.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Goddess.h"
#include "records/growth/Talent.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(TerritoryUI)

using namespace GameEventDef;

namespace {

struct Site {
  const char* button;
  // A plain function pointer, so the lambdas in the table below can't capture anything.
  void (*open)();
  // Null for a site whose visits aren't reported, such as "DragonMasterBtn".
  const char* analyticsMode = nullptr;
};

// The click handlers keep references to these rows, so the table must live as long as the program.
const Site kSites[] = {
    {"GenieBtn", OpenScreen<TalentMainUIContext>, "fairy land"},
    {"DragonBtn", OpenScreen<DragonMainUIContext>, "dragon nest"},
    {"ForgetSeaBtn", [] { UIManager::Instance().Open<FairyUIContext>("Goddess"); }, "goddess"},
    {"HaiwanBtn", [] { UIManager::Instance().Open<FairyUIContext>("Study Tour"); }, "world tour"},
    {"MinecavesBtn", OpenScreen<MinecavesMapUIContext>, "mine"},
    {"DragonMasterBtn", OpenScreen<DragonMasterMainUIContext>},
    {"AppearanceBtn", OpenScreen<AppearanceUIContext>},
};

void EnterSite(const Site& site) {
  site.open();
  if (site.analyticsMode) EventManager::ClickEnterHomeMode(site.analyticsMode);
}

// Hides the figure when there is no row.
template <class Row>
void ShowFigure(SkeletonGraphic* figure, const Ptr<Row>& row, std::string_view animation) {
  if (row) {
    Utils::LoadSkeleton(figure, row->SkeletonName, animation);
  } else {
    Assets::Forget(figure);  // a pending load would show it again
    figure->node->SetActive(false);
  }
}

}  // namespace

void TerritoryUIView::OnStart() {
  ConnectEntries();
  WaterSkeleton->State().Play(0, "adle", true);

  AddGlobalEvent(EVENT_TALENT_UPGRADE, [this] { ShowTalents(); });
  AddGlobalEvent(EVENT_DRAGON_BATTLE_CHANE, [this] { ShowDragons(); });
  AddGlobalEvent(EVENT_FAIRY_UPDATE, [this] { ShowGoddess(); });
  ShowTalents();
  ShowDragons();
  ShowGoddess();
  ShowHomeLook();
}

void TerritoryUIView::ConnectEntries() {
  for (auto& site : kSites)
    node->Find(site.button)->Get<Button>()->OnClick([&site] { EnterSite(site); });
  CloseBtn->OnClick([this] {
    Close();
    EventManager::PushEventClickBackHome("home");
  });
}

void TerritoryUIView::ShowTalents() {
  if (!Player().Talent) return;
  auto& fielded = Player().Talent->InBattleTalents;
  // Walks all the slots and not just the fielded talents, so that a withdrawn one disappears. With
  // two fielded, the third slot gets no row and is hidden.
  for (size_t slot = 0; slot < std::size(TalentSkeletonGraphics); ++slot) {
    Ptr<TalentConfig> row = slot < fielded.size() ? Lookup<TalentConfig>(fielded[slot]) : nullptr;
    ShowFigure(TalentSkeletonGraphics[slot], row, "idle");
  }
}

void TerritoryUIView::ShowDragons() {
  if (!Player().DragonData) return;
  // Accepts a missing dragon, so the calls below need no checks of their own.
  auto rowOf = [](const Ptr<DragonDetail>& dragon) -> Ptr<DragonGenieConfig> {
    return dragon ? Lookup<DragonGenieConfig>(dragon->ConfigId) : nullptr;
  };
  auto fielded = Player().DragonData->Deployed();
  // Without a fielded dragon, or with a CooperateId of 0, there is no partner and the second
  // figure is hidden.
  auto partner = fielded && fielded->CooperateId > 0
                     ? Player().DragonData->Find(fielded->CooperateId)
                     : nullptr;
  ShowFigure(DragonSkeletonGraphics[0], rowOf(fielded), "idle");
  ShowFigure(DragonSkeletonGraphics[1], rowOf(partner), "idle");
}

void TerritoryUIView::ShowHomeLook() {
  // An id of 0 leaves the figure as it is, while an unknown id hides it. The id belongs to
  // DragonConfig, not to the DragonGenieConfig that ShowDragons uses.
  if (int32_t id = DeviceChoices::Current().HomePreviewDragonId)
    ShowFigure(HomeSkeletonGraphic, Lookup<DragonConfig>(id), "idle");
}

void TerritoryUIView::ShowGoddess() {
  if (!Player().FairyData) return;
  Ptr<GoddessConfig> row;
  // Only one goddess is shown, the first unlocked one that has a row.
  for (auto& [id, goddess] : Player().FairyData->Fairies) {
    if (goddess && goddess->IsUnlock) row = Lookup<GoddessConfig>(goddess->ConfigId);
    // Tests the row and not the unlocking, so that an unlocked goddess without a row doesn't end
    // the search.
    if (row) break;
  }
  ShowFigure(FairySkeletonGraphic, row, "wait");
}
