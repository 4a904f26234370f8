#pragma once

#include "engine/anim/Figures.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/rankings/RankBadge.h"
#include "records/guild/AllianceWarRewards.h"
#include "ui/common/RewardCells.h"
#include "ui/lists/ListOf.h"

// Returns whether the avatar has an icon for that class. Without one the image stays as it is.
bool ShowAvatarIcon(Image* image, int32_t avatar, int32_t roleType);

// In the row of a week's ranking: what its place earns if it stays so.
class WarPlacePrize : public ElementHost {
  COMPONENT(WarPlacePrize, ElementHost)
 public:
  void Show(WarRewardType type, int32_t medal, int32_t place);

 private:
  Element<Text> note{this, "note"};
  Element<RewardCells> cells{this, "cells"};
};

// A guild in a list or on a podium. A tap opens the details of a guild of the own server.
class UnionAWClanItemRanking : public ElementHost {
  COMPONENT(UnionAWClanItemRanking, ElementHost)
 public:
  void UpdateUIItem(const UnionAWInforData& guild, int32_t place);
  void Show(const Placed<UnionAWInforData>& row) { UpdateUIItem(*row.entry, row.place); }
  void Hide() { node->SetActive(false); }

 protected:
  void OnBind() override;

 private:
  void OpenUnionDetail();

  std::string unionId, serverId;

  Element<Image> flag{this, "flag"};
  Element<Text> clanName{this, "clanName"}, clanServerName{this, "clanServerName"};
  Element<Text> clanAWPoints{this, "clanAWPoints"};
  Element<RankBadgeUI> ranking{this, "ranking", true};
  Element<WarPlacePrize> prize{this, "prize", true};
};

// A player in a list.
class UnionAWWarriorItemRanking : public ElementHost {
  COMPONENT(UnionAWWarriorItemRanking, ElementHost)
 public:
  void UpdateUIItem(const UnionAWPlayerRankingData& player, int32_t place);
  void Show(const Placed<UnionAWPlayerRankingData>& row) { UpdateUIItem(*row.entry, row.place); }

 private:
  Element<Text> Name{this, "Name"}, ServerName{this, "ServerName"}, AWPoints{this, "AWPoints"};
  Element<RankBadgeUI> ranking{this, "ranking"};
  Element<Image> avatarImage{this, "avatarImage", true};
  Element<WarPlacePrize> prize{this, "prize", true};
};

// A player as a figure. A tap opens the profile.
class Top3PlayerAppearance : public ElementHost {
  COMPONENT(Top3PlayerAppearance, ElementHost)
 public:
  // With an index below 4 another player's figure appears once the profile has told its dragon.
  void UpdateRankItem(const Ptr<UnionAWPlayerRankingData>& dataPlayer, int32_t index);
  // Also drops a profile that is on its way.
  void Hide();

 protected:
  void OnBind() override;

 private:
  void Draw(const UnionAWPlayerRankingData& player, int32_t index);

  std::string roleId, serverId;
  int32_t filling = 0;

  Element<Text> name{this, "name"}, score{this, "score"}, defeatTxt{this, "defeatTxt"};
  Element<Text> rankIndex{this, "rankIndex", true}, ServerName{this, "ServerName", true};
  Element<Node> noRankIndex{this, "noRankIndex", true};
  Element<SkeletonGraphic> hero{this, "skeletonGraphic", true};
  Element<SkeletonGraphic> dragon{this, "skeletonGraphicDragon", true};
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI", true};
  Element<LevelTitleBar> levelTitleBar{this, "levelTitleBar", true};
};

// What some places earn.
class RewardItemRanking : public ElementHost {
  COMPONENT(RewardItemRanking, ElementHost)
 public:
  void Show(const Ptr<UnionAWRewardData>& tier);

 private:
  Element<RankBadgeUI> ranking{this, "ranking"};
  Element<RewardCells> listRewardContent{this, "listRewardContent"};
};

// The three places of a <WarPodium/>, as a member of a screen. Places without an entry are hidden.
template <class Place>
class WarPodium {
 public:
  WarPodium(ElementHost* screen, const char* first, const char* second, const char* third)
      : places{{screen, first}, {screen, second}, {screen, third}} {}

  void Hide() {
    for (auto& place : places) place->Hide();
  }

 protected:
  Element<Place> places[3];
};

class GuildPodium : public WarPodium<UnionAWClanItemRanking> {
 public:
  using WarPodium::WarPodium;
  void Show(const List<Ptr<UnionAWInforData>>& guilds);
};

class PlayerPodium : public WarPodium<Top3PlayerAppearance> {
 public:
  enum class Index { OfPlace, OfEntry };

  using WarPodium::WarPodium;
  void Show(const List<Ptr<UnionAWPlayerRankingData>>& players, Index index = Index::OfPlace);
};
