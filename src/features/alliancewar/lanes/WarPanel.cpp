#include "features/alliancewar/lanes/WarPanel.h"

#include "data/DataManager.h"
#include "features/avatars/RoleDetailManager.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "ui/UIContext.h"

namespace AllianceWar {

std::string LaneTitle(int32_t laneIndex) { return Localize(Format("Common/lane{0}", laneIndex)); }

std::vector<std::string> RoleIdsOfLane(const Ptr<LanesData>& lanes, int32_t laneIndex) {
  std::vector<std::string> ids;
  if (!lanes) return ids;
  for (auto& entry : laneIndex == 0   ? lanes->TopLane
                     : laneIndex == 1 ? lanes->MidLane
                                      : lanes->BotLane)
    ids.push_back(entry->RoleId);
  return ids;
}

Ptr<BattleReport> BattleOfLane(const Ptr<CurrentBattle>& battles, int32_t laneIndex) {
  if (!battles) return nullptr;
  return laneIndex == 0 ? battles->top : laneIndex == 1 ? battles->mid : battles->bot;
}

size_t OwnPlaceIn(const BattleReport& report) {
  return !report.UnionIds.empty() && report.UnionIds[0] == Player().UnionId ? 0 : 1;
}

std::string RoleIdAt(const BattleReport& report, size_t place) {
  return place < report.RoleIds.size() ? report.RoleIds[place] : std::string();
}

void AskProfile(const std::string& roleId, bool isOfOpponentsServer, OnProfile onProfile,
                Asker asker) {
  if (roleId.empty()) return;
  auto onReply = [onProfile](const Ptr<RoleDetailInfoData>& profile) {
    if (profile) onProfile(profile);
  };
  AskedBy scope(asker);
  const std::string& server = AllianceWarController::Instance().opponentServerId;
  if (!isOfOpponentsServer || server == Player().ServerId)
    return Commands::GetPlayerInfo(roleId, onReply);
  Commands::GetCrossPlayerInFo(roleId, server, onReply);
}

void AskFighterProfile(const BattleReport& report, size_t place, OnProfile onProfile, Asker asker) {
  AskProfile(RoleIdAt(report, place), place != OwnPlaceIn(report), std::move(onProfile), asker);
}

}  // namespace AllianceWar

Node* WarPanel::MakeOverScreen(std::string_view key, Node* opener) {
  return Views::Make(key, opener->GetInParents<UIView>()->node);
}

bool WarPanel::IsAnyOver(Node* opener) {
  for (Node* child : opener->GetInParents<UIView>()->node->Children())
    if (child->Get<WarPanel>()) return true;
  return false;
}

bool WarPanel::OnCloseTap() {
  OnClickClose();
  return true;
}

void WarFighterCard::ShowMember(const std::string& roleId, bool isOfOpponentsServer) {
  auto show = [this](const Ptr<RoleDetailInfoData>& profile) {
    isMemberKnown = true;
    ShowProfile(*profile, profile->Name);
  };
  auto ask = [=, this] {
    if (!isMemberKnown) AllianceWar::AskProfile(roleId, isOfOpponentsServer, WhileOpen(show));
  };
  Pages::Add(this, ask, 0);
}

void WarFighterCard::ShowProfile(const RoleDetailInfoData& profile, const std::string& name) {
  playerNameLabel->SetText(Texts::Literal(name));
  ShowPower(Utils::NumberToString(profile.AttributeInfo ? profile.AttributeInfo->BattleValue : 0));
  avatar->ShowFace(profile);
}

void WarFighterCard::ShowPower(const std::string& power) {
  powerLabel->SetText(Localize("Common/labelled", Localize("Common/power"), power));
}
