#include "features/alliancewar/WarFrame.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/ui/Slider.h"
#include "features/alliancewar/lanes/BattleReportPanel.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIContext.h"

COMPONENT_SOURCE(AWCastle)
COMPONENT_SOURCE(WarFrame)

namespace {

int32_t KnownMedal(int32_t rank) {
  constexpr int32_t kHighestMedal = 4;
  return std::clamp(rank, 1, kHighestMedal);
}

}  // namespace

std::string AllianceWar::MedalName(int32_t rank) {
  return Localize(Format("AllianceWar/AW_Rank_{0}", KnownMedal(rank)));
}

void AllianceWar::ShowMedal(Image* image, int32_t rank) {
  Utils::LoadSpriteAsync(image, Format("medal_mono{0}", KnownMedal(rank)));
}

void AllianceWar::ShowLargeMedal(Image* image, int32_t rank) {
  image->SetSprite(Format("medal{0}", KnownMedal(rank)));
  image->node->SetActive(true);
}

std::string AllianceWar::PlaceText(int32_t place) {
  return place > 0 ? std::to_string(place) : "-";
}

void AWCastle::UpdateUICastle(const std::string& castleName, const std::string& serverName) {
  CastleName->SetText(Texts::Literal(castleName));
  ServerName->SetText(serverName);
}

void WarFrame::OnStart() {
  historyBtn->OnClick([this] {
    if (!WarPanel::IsAnyOver(node)) WarPanel::Spawn<BattleReportPanel>(node);
  });
}

void WarFrame::Load(UIView* owner, std::function<void(const UnionAWPhaseData&)> onPhase) {
  screen = owner;
  auto showPhase = [this, onPhase](const UnionAWPhaseData& phase) {
    if (phase.timeRemain < 1) return EndPhase();
    CountDown(phase);
    if (onPhase) onPhase(phase);
  };
  AllianceWarController::Instance().GetCurrentPhase(WhileOpen(showPhase));
  Commands::ServerWarGetOpponentId(WhileOpen([this](const Ptr<UnionAWOpponentInfor>& opponent) {
    UpdateUICastle(opponent ? *opponent : UnionAWOpponentInfor());
  }));
  Commands::ServerWarGetUnionSeasonInfo(
      WhileOpen([this](const Ptr<UnionAWAllianceSeasonData>& season) {
        if (season) ShowSeason(*season);
      }));
}

void WarFrame::CountDown(const UnionAWPhaseData& phase) {
  bool isKnown = phase.currentPhase >= AllianceWarPhaseType::Register &&
                 phase.currentPhase <= AllianceWarPhaseType::Reward;
  std::string name;
  if (isKnown) name = Localize(Format("AllianceWar/AW_Phase_{0}", int32_t(phase.currentPhase)));
  remainTime->format = [this, name, total = phase.totalTime](int64_t left) {
    left = std::max<int64_t>(left - 1, 0);
    progressImg->SetValue(total > 0 ? float(left) / float(total) : 0);
    std::string time = Utils::TimeToString(left);
    return name.empty() ? time : Localize("Common/labelled", name, time);
  };
  remainTime->RunFor(phase.timeRemain, [this] { EndPhase(); });
}

void WarFrame::EndPhase() {
  AllianceWarController::Instance().ChangePhase();
  screen->Close();
}

void WarFrame::UpdateUICastle(const UnionAWOpponentInfor& opponent) {
  if (auto& guild = Player().SelfUnionData)
    castle->UpdateUICastle(guild->Name, Utils::ValeName(Player().ServerId));
  if (opponent.UnionId.empty()) return opponentCastle->UpdateUICastle("", "");
  opponentCastle->UpdateUICastle(opponent.UnionName, Utils::ValeName(opponent.serverId));
}

void WarFrame::ShowSeason(const UnionAWAllianceSeasonData& season) {
  seasonName->SetText(Localize("AllianceWar/AW_SeasonName", Texts::Literal(season.SeasonName)));
  medalName->SetText(AllianceWar::MedalName(season.CurrentRank));
  AllianceWar::ShowMedal(medal, season.CurrentRank);
}
