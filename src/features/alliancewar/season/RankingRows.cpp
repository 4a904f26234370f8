#include "features/alliancewar/season/RankingRows.h"

#include "data/DataManager.h"
#include "features/alliancewar/WarFrame.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/avatars/RoleLooks.h"
#include "features/dragons/DragonWidgets.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/joining/UnionDetailListUIView.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/Guild.h"
#include "net/commands/Profile.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionAWClanItemRanking)
COMPONENT_SOURCE(UnionAWWarriorItemRanking)
COMPONENT_SOURCE(Top3PlayerAppearance)
COMPONENT_SOURCE(RewardItemRanking)
COMPONENT_SOURCE(WarPlacePrize)

namespace {

constexpr int32_t kPodiumPlaces = 3;

}  // namespace

bool ShowAvatarIcon(Image* image, int32_t avatar, int32_t roleType) {
  auto look = Lookup<AppearanceConfig>(avatar);
  std::string icon = look ? ForRole(look->Icon, roleType) : "";
  if (icon.empty()) return false;
  Utils::LoadSpriteAsync(image, icon);
  return true;
}

void UnionAWClanItemRanking::OnBind() {
  ElementHost::OnBind();
  node->GetOrAdd<Button>()->OnClick([this] { OpenUnionDetail(); });
}

void UnionAWClanItemRanking::UpdateUIItem(const UnionAWInforData& guild, int32_t place) {
  unionId = guild.UnionId;
  serverId = guild.ServerId;
  node->SetActive(true);
  Guild::ShowFlag(flag, guild.Logo);
  clanName->SetText(Texts::Literal(guild.UnionName));
  clanServerName->SetText(Utils::ValeName(guild.ServerId));
  clanAWPoints->SetText(guild.Point);
  if (ranking) ranking->Show(place);
  if (prize) prize->Show(WarRewardType::GuildWeek, guild.Rank, place);
}

void UnionAWClanItemRanking::OpenUnionDetail() {
  if (serverId != Player().ServerId) return Toast::Show("AllianceWar/guild_of_other_server");
  UnionDetailListUIView::OpenReadOnly(this, unionId);
}

void UnionAWWarriorItemRanking::UpdateUIItem(const UnionAWPlayerRankingData& player,
                                             int32_t place) {
  node->SetActive(true);
  Name->SetText(Texts::Literal(player.RoleName));
  ServerName->SetText(Utils::ValeName(player.ServerId));
  AWPoints->SetText(player.Point);
  AWPoints->node->Parent()->SetActive(player.Point > 0);  // with its icon
  ranking->Show(place);
  if (prize) prize->Show(WarRewardType::PlayerWeek, player.Rank, place);
  // Rows are reused, so a player without an icon must not keep the one before.
  if (avatarImage)
    avatarImage->node->SetActive(ShowAvatarIcon(avatarImage, player.Avatar, player.RoleType));
}

void Top3PlayerAppearance::OnBind() {
  ElementHost::OnBind();
  node->GetOrAdd<Button>()->OnClick([this] { RoleDetailManager::OpenProfile(roleId, serverId); });
}

void Top3PlayerAppearance::UpdateRankItem(const Ptr<UnionAWPlayerRankingData>& dataPlayer,
                                          int32_t index) {
  if (!dataPlayer) return;
  ++filling;
  if (index > kPodiumPlaces) return Draw(*dataPlayer, index);
  if (dataPlayer->RoleId != roleId) node->SetActive(false);
  auto draw = [this, dataPlayer, index, asked = filling](const Ptr<RoleDetailInfoData>& profile) {
    if (profile && profile->MainDragon) dataPlayer->DragonId = profile->MainDragon->ConfigId;
    if (asked == filling) Draw(*dataPlayer, index);
  };
  AskedBy poll(Asker::Poll);
  Commands::GetCrossPlayerInFo(dataPlayer->RoleId, dataPlayer->ServerId, WhileOpen(draw));
}

void Top3PlayerAppearance::Hide() {
  ++filling;
  node->SetActive(false);
}

void Top3PlayerAppearance::Draw(const UnionAWPlayerRankingData& player, int32_t index) {
  roleId = player.RoleId;
  serverId = player.ServerId;
  node->SetActive(true);
  if (rankIndex) rankIndex->SetText(int64_t(index) + 1);
  if (noRankIndex) noRankIndex->SetActive(index < 0);
  if (noRankIndex && rankIndex) rankIndex->node->SetActive(index >= 0);
  if (hero) hero->node->Get<MainRoleSkeleton>()->ShowHero(player);
  name->SetText(Texts::Literal(player.RoleName));
  score->SetText(player.Point);
  if (ServerName) ServerName->SetText(Utils::ValeName(player.ServerId));
  defeatTxt->SetText(Localize("AllianceWar/number_defeated", player.NumEnemyDefeat));

  bool isTop = index <= kPodiumPlaces;
  if (dragon)
    Dragons::ShowFigure(dragon, isTop && player.DragonId > 0
                                    ? Lookup<DragonGenieConfig>(player.DragonId)
                                    : nullptr);
  if (levelTitleBar) levelTitleBar->node->SetActive(isTop);
  if (levelTitleBar && isTop) levelTitleBar->SetTitleData(player.Title, player.Stage);
  if (isTop || !AvatarUI) return;
  AvatarUI->SetServerId(player.ServerId);
  Guild::ShowFace(AvatarUI, player);
}

void RewardItemRanking::Show(const Ptr<UnionAWRewardData>& tier) {
  ranking->ShowRange(tier->MinRank, tier->MaxRank);
  listRewardContent->Show({tier->Props, tier->PropsCount});
}

void WarPlacePrize::Show(WarRewardType type, int32_t medal, int32_t place) {
  auto tier = WarRewardAt(type, std::max(medal, 1), place);
  note->SetText(Localize(tier ? "AllianceWar/own_prize" : "AllianceWar/period_unpaid"));
  cells->node->SetActive(bool(tier));
  if (tier) cells->Show({tier->Props, tier->PropsCount});
}

void GuildPodium::Show(const List<Ptr<UnionAWInforData>>& guilds) {
  Hide();
  for (size_t place = 0; place < std::size(places) && place < guilds.size(); ++place)
    if (guilds[place]) places[place]->UpdateUIItem(*guilds[place], 0);
}

void PlayerPodium::Show(const List<Ptr<UnionAWPlayerRankingData>>& players, Index index) {
  for (size_t place = 0; place < std::size(places); ++place) {
    auto player = place < players.size() ? players[place] : nullptr;
    if (!player)
      places[place]->Hide();
    else
      places[place]->UpdateRankItem(
          player, index == Index::OfEntry ? player->RankIndex : int32_t(place) + 1);
  }
}
