#include "field/battlefield/Companions.h"

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "engine/anim/Figures.h"
#include "engine/assets/Assets.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Loading.h"
#include "net/commands/Dragons.h"
#include "net/commands/Talents.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "records/growth/Talent.h"

COMPONENT_SOURCE(Battlefield::Companions)

using namespace GameEventDef;

namespace {

void HideCompanion(SkeletonGraphic* figure) {
  Assets::Forget(figure);  // a pending load would show it again
  figure->node->SetActive(false);
}

}  // namespace

void Battlefield::Companions::OnStart() {
  for (auto& figures : {talents, dragons})
    for (auto& each : figures) each->node->SetActive(false);
  AddGlobalEvent(EVENT_TALENT_UPGRADE, [this] { InitGenies(); });
  for (auto event : {EVENT_DRAGON_BATTLE_CHANE, EVENT_DRAGON_MAIN_VIEW_REFRESH})
    AddGlobalEvent(event, [this] { InitDragons(); });
  InitGenies();
  InitDragons();
  Commands::GetTalentData();
  Commands::GetDragonData();
}

void Battlefield::Companions::InitGenies() {
  if (!Player().Talent) return;
  auto& inBattle = Player().Talent->InBattleTalents;
  for (size_t i = 0; i < talents.size(); ++i) {
    if (i >= inBattle.size()) {
      HideCompanion(talents[i].Get());
    } else if (auto talent = TalentData::GetTalentDetail(inBattle[i])) {
      Utils::LoadSkeleton(talents[i].Get(), talent->GetConfig()->SkeletonName, "idle");
    }
  }
}

void Battlefield::Companions::InitDragons() {
  if (!Player().DragonData || dragons.size() < 2) return;
  auto show = [this](size_t place, const Ptr<DragonDetail>& dragon) {
    auto* figure = dragons[place].Get();
    auto row = dragon ? Lookup<DragonGenieConfig>(dragon->ConfigId) : nullptr;
    if (row) {
      Utils::LoadSkeleton(figure, row->SkeletonName, "idle");
    } else {
      HideCompanion(figure);
    }
  };
  auto first = Player().DragonData->Deployed();
  show(0, first);
  show(1, first ? Player().DragonData->Find(first->CooperateId) : nullptr);
}
