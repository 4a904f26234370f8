/*
 * Fills the rows of those who take part in the event. The popup asks for the joined players when
 * it starts and hands them to its list; a player's row then requests the profile by role and
 * server id and completes itself when the reply comes.
 */
#include "features/kingdom/hub/Participants.h"

#include "data/TileUtil.h"
#include "engine/base/Texts.h"
#include "features/guild/GuildWidgets.h"
#include "net/commands/GuildWar.h"
#include "records/Profile.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(DKParticipantItem)
COMPONENT_SOURCE(DKParticipantUserItem)
COMPONENT_SOURCE(DKParticipantPopUp)

void DKParticipantItem::Show(const std::string& participantName) {
  nameTxt->SetText(Texts::Literal(participantName));
}

void DKParticipantUserItem::Show(const Ptr<DezariDozeror::DTO::PlayerInfo>& info) {
  // Kept to recognise a late reply: if the row is given player B while A's profile is still on its
  // way, A's reply finds B here and is dropped.
  shown = info;
  // These placeholders replace what an earlier player may have left in the row.
  nameTxt->SetText("…");
  guildTxt->SetText("");
  card->node->SetActive(false);
  auto fill = [this, info](const Ptr<RoleDetailInfoData>& profile) {
    if (shown != info) return;
    nameTxt->SetText(Texts::Literal(profile->Name));
    guildTxt->SetText(Texts::Literal(profile->UnionName));
    card->node->SetActive(true);
    card->SetServerId(info->ServerId);
    Guild::ShowFace(card, *profile);
  };
  TileUtil::UseCrossPlayerInfo(info->RoleId, info->ServerId, WhileOpen(fill), true);
}

void DKParticipantPopUp::OnStart() {
  Asks(Commands::DKGetJoinedPlayers,
       [this](const List<Ptr<DezariDozeror::DTO::PlayerInfo>>& all) { players.Show(all); });
}
