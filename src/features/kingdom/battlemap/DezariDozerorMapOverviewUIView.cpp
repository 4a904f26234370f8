/*
 * Lists the guilds on the map, each name on its guild's colour. A tag takes its colour at once and
 * its name when the guild's card arrives. Opening and hiding the screen raise the popup event, by
 * which the battle map hides and restores its indicator.
 */
#include "features/kingdom/battlemap/DezariDozerorMapOverviewUIView.h"

#include "data/TileUtil.h"
#include "engine/base/Texts.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/map/MapTiles.h"
#include "foundation/GameEventDef.h"

COMPONENT_SOURCE(DKGuildTag)
SCREEN_SOURCE(DezariDozerorMapOverviewUI)

void DKGuildTag::Show(const std::string& unionId) {
  node->Get<Image>()->SetColor(GuildColour(unionId));
  auto show = [this](const Ptr<DezariDozeror::DTO::DKUnionInfo>& card) {
    guildName->SetText(Texts::Literal(card->Name));
  };
  TileUtil::UseUnionInfo(unionId, WhileOpen(show));
}

void DezariDozerorMapOverviewUIView::OnInitCompleted() {
  guilds.Show(TileUtil::UnionIds());
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, true);
}

void DezariDozerorMapOverviewUIView::OnHide() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}
