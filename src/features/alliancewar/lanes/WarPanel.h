#pragma once

#include <functional>
#include <string>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "features/avatars/RoleDetailManager.h"
#include "net/Asker.h"
#include "net/TcpNetworkClient.h"
#include "records/guild/AllianceWar.h"
#include "ui/UIContext.h"

struct RoleDetailInfoData;

namespace AllianceWar {

std::string LaneTitle(int32_t laneIndex);
// In fighting order. Lanes that aren't known are empty.
std::vector<std::string> RoleIdsOfLane(const Ptr<LanesData>& lanes, int32_t laneIndex);
Ptr<BattleReport> BattleOfLane(const Ptr<CurrentBattle>& battles, int32_t laneIndex);
// The place of the own guild's fighter among the two of a report.
size_t OwnPlaceIn(const BattleReport& report);
std::string RoleIdAt(const BattleReport& report, size_t place);

using OnProfile = std::function<void(const Ptr<RoleDetailInfoData>&)>;
// The callback runs only for a profile that is there.
void AskProfile(const std::string& roleId, bool isOfOpponentsServer, OnProfile onProfile,
                Asker asker = Asker::Poll);
// The same for one of the two fighters of a report.
void AskFighterProfile(const BattleReport& report, size_t place, OnProfile onProfile,
                       Asker asker = Asker::Poll);

// Adds the row of a view file that is named like its class.
template <class Row>
Row* AddRow(Node* parent) {
  return Views::Make(Row::kClassName, parent)->template Get<Row>();
}

}  // namespace AllianceWar

// A dialog over the war map. It is no screen of its own, and ends with the map at the latest.
class WarPanel : public UIView {
  COMPONENT_BASE(WarPanel, UIView)
 public:
  // Makes the panel from the view file of its name, over the screen that `opener` is part of.
  template <class Panel>
  static Panel* Spawn(Node* opener) {
    return MakeOverScreen(Panel::kClassName, opener)->template Get<Panel>();
  }
  // Taps that wait for a slow reply must not open one panel over another.
  static bool IsAnyOver(Node* opener);
  void OnClickClose() { node->Destroy(); }
  bool OnCloseTap() override;

 private:
  static Node* MakeOverScreen(std::string_view key, Node* opener);
};

// A fighter's picture, name and power.
class WarFighterCard : public ElementHost {
  COMPONENT_BASE(WarFighterCard, ElementHost)
 protected:
  // Asks for the profile of a member until it has come.
  void ShowMember(const std::string& roleId, bool isOfOpponentsServer);
  void ShowProfile(const RoleDetailInfoData& profile, const std::string& name);
  void ShowPower(const std::string& power);

  Element<Text> playerNameLabel{this, "playerNameLabel"};

 private:
  bool isMemberKnown = false;
  Element<Text> powerLabel{this, "powerLabel"};
  Element<RoleDetailManager> avatar{this, "avatar"};
};
