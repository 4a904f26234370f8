#include "features/kingdom/panels/DKCharacterInfo.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "features/kingdom/map/MapTiles.h"
#include "foundation/utils/Localize.h"
#include "records/Player.h"
#include "ui/Pages.h"

COMPONENT_SOURCE(DKCharacterInfo)

void DKCharacterInfo::OnStart() {
  auto show = [this](const Ptr<DezariDozeror::DTO::DKUnionInfo>& guild) {
    unionName->SetText(Localize("Common/labelled", Localize("DezariDozeror/dk_union"),
                                Format("<color=#CD6109>{0}</color>", Texts::Literal(guild->Name))));
  };
  Pages::Add(this, [=, this] { TileUtil::UseUnionInfo(Player().UnionId, WhileOpen(show)); }, 0);
}

void DKCharacterInfo::ShowGuildColour() { ownColour->SetColor(GuildColour(Player().UnionId)); }

void DKCharacterInfo::ActiveBuff(const List<int32_t>& currentBuffs) {
  for (int id = 0; id < std::min(buffsOn->ChildCount(), buffsOff->ChildCount()); ++id) {
    bool isActive = std::ranges::count(currentBuffs, id) > 0;
    buffsOn->Child(id)->SetActive(isActive);
    buffsOff->Child(id)->SetActive(!isActive);
  }
}
