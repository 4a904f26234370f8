#include "features/alliancewar/season/InformationScreens.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/alliancewar/WarFrame.h"
#include "features/alliancewar/season/Standings.h"
#include "features/alliancewar/season/UnionAWMedalRankingUIView.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/hall/UnionSloganUIView.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/AllianceWar.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(WarServerRow)
SCREEN_SOURCE(UnionAWServerListJoinUI)
SCREEN_SOURCE(UnionAWSituationUI)
SCREEN_SOURCE(UnionAWNotificationUI)
SCREEN_SOURCE(UnionAWRemindCombatUI)
SCREEN_SOURCE(UnionAWIntroductionUI)
SCREEN_SOURCE(UnionAWInforGroupUI)
SCREEN_SOURCE(UnionAWHintUI)
COMPONENT_SOURCE(AWFlag)
SCREEN_SOURCE(UnionAWGroupDivideUI)

void WarServerRow::Show(const Ptr<UnionAWServerJoin>& server) {
  serverName->SetText(Utils::ValeName(server->ServerId));
}

void UnionAWServerListJoinUIView::OnStart() {
  Asks(Commands::ServerWarGetListServerJoin,
       [this](const List<Ptr<UnionAWServerJoin>>& joined) { servers.Show(joined); });
}

void UnionAWSituationUIView::OnStart() {
  InforBtn->OnClick(OpenScreen<UnionAWIntroductionUIContext>);
  Asks(Commands::ServerWarGetCurrentSeasonInfo, [this](const Ptr<UnionAWSignUpPhaseData>& season) {
    if (season) UpdateUI(*season);
  });
}

void UnionAWSituationUIView::UpdateUI(const UnionAWSignUpPhaseData& season) {
  if (auto& rewards = season.PossibleRewards)
    ContentReward->Show({rewards->Props, rewards->PropsCount});
  FillImg->SetFillAmount(std::clamp(float(season.PhaseRatio) / 100, 0.f, 1.f));
}

void UnionAWNotificationUIView::OnStart() {
  auto& own = Player().SelfUnionData;
  Editbtn->node->SetActive(own && own->SelfJob > 1);
  Editbtn->OnClick([this] { Edit(); });
  Asks(Commands::GetUnionWithId, Player().UnionId, [this](const Ptr<UnionData>& guild) {
    if (guild)
      contentTxt->SetText(Guild::WrittenOr(guild->Announcement, "AllianceWar/no_announcement"));
  });
}

void UnionAWNotificationUIView::Edit() {
  UIManager::Instance().Open<UnionSloganUIContext>(UnionSloganUIView::kAnnouncement);
  Close();
}

void UnionAWIntroductionUIView::OnStart() { EventManager::PushEventClickRules(); }

void UnionAWHintUIView::OnStart() { EventManager::PushEventClickInstruction(); }

void AWFlag::UpdateComingSoon() {
  comingSoon->SetActive(true);
  guild->SetActive(false);
}

void AWFlag::UpdateFlag(int32_t logo, const std::string& guildName) {
  comingSoon->SetActive(false);
  guild->SetActive(true);
  Guild::ShowFlag(flag, logo);
  name->SetText(Texts::Literal(guildName));
}

void UnionAWGroupDivideUIView::OnStart() {
  InforBtn->OnClick(OpenScreen<UnionAWInforGroupUIContext>);
  RewardBtn->OnClick(OpenScreen<UnionAWMedalRankingUIContext>);
  Asks(Commands::ServerWarGetPairedGroup,
       [this](const List<Ptr<UnionAWInforData>>& group) { UpdateUI(group); });
}

void UnionAWGroupDivideUIView::UpdateUI(const List<Ptr<UnionAWInforData>>& group) {
  if (group.IsNone()) {
    for (auto& flag : listFlags) flag->UpdateComingSoon();
    return;
  }
  auto guilds = WarStandings::WithoutNulls(group);
  for (size_t index = 0; index < std::size(listFlags); ++index) {
    listFlags[index]->node->SetActive(index < guilds.size());
    if (index < guilds.size())
      listFlags[index]->UpdateFlag(guilds[index]->Logo, guilds[index]->UnionName);
  }
  if (guilds.empty()) return;
  int32_t medal = WarStandings::OwnMedal(guilds);
  AllianceWar::ShowLargeMedal(medalImage, medal);
  rankTxt->SetText(Localize("AllianceWar/AW_rankdivision_rank1",
                            "<color=yellow>" + AllianceWar::MedalName(medal) + "</color>"));
}
