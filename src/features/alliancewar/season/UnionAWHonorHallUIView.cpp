#include "features/alliancewar/season/UnionAWHonorHallUIView.h"

#include "features/alliancewar/WarFrame.h"
#include "features/alliancewar/season/Standings.h"
#include "features/alliancewar/season/Summaries.h"
#include "features/guild/GuildWidgets.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/AllianceWar.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"

SCREEN_SOURCE(UnionAWHonorHallUI)

namespace {

std::string NameWithServer(const std::string& name, const std::string& serverId) {
  return Texts::Literal(name + " · ") + Utils::ValeName(serverId);
}

}  // namespace

void UnionAWHonorHallUIView::OnStart() {
  HallOfFrameBtn->OnClick(OpenScreen<UnionAWSummarySeasonUIContext>);
  Asks(Commands::ServerWarGetPlayerRankingOfSeason,
       [this](const Ptr<UnionAWAllPlayerRankingData>& reply) {
         if (!reply) return;
         auto players = WarStandings::ByPoints(reply->PlayerRank);
         if (!players.empty()) ShowBestPlayer(players[0]);
       });
  Asks(Commands::ServerWarGetUnionRanking, "season",
       [this](const Ptr<UnionAWAllianceRankingData>& reply) {
         if (!reply) return;
         auto guilds = WarStandings::ByPoints(reply->UnionRank);
         if (!guilds.empty()) ShowBestGuild(*guilds[0]);
       });
}

void UnionAWHonorHallUIView::ShowBestPlayer(const Ptr<UnionAWPlayerRankingData>& player) {
  Top1Warrior->UpdateRankItem(player, player->RankIndex);
  Top1WarriorName->SetText(NameWithServer(player->RoleName, player->ServerId));
  Top1WarriorName2->SetText(Texts::Literal(player->RoleName));
  Top1WarriorPointTxt->SetText(Localize("AllianceWar/AW_season_honorhall_point2", player->Point));
  if (ShowAvatarIcon(Top1WarriorAvatar, player->Avatar, player->RoleType))
    Top1WarriorAvatar->node->SetActive(true);
}

void UnionAWHonorHallUIView::ShowBestGuild(const UnionAWInforData& guild) {
  for (Image* flag : {AllianceFlag.Get(), AllianceFlag2.Get()}) {
    flag->node->SetActive(true);
    Guild::ShowFlag(flag, guild.Logo);
  }
  AllianceName->SetText(NameWithServer(guild.UnionName, guild.ServerId));
  AllianceName2->SetText(Texts::Literal(guild.UnionName));
  AlliancePoint->SetText(Localize("AllianceWar/AW_season_honorhall_point1", guild.Point));
}
