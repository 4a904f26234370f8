/*
 * Lets the player choose which group's map is shown. A choice is stored in currentGroupId and
 * raised as an event, on which the battle map changes its group. Choosing another group turns the
 * dialog into a bar with its own list for further switching, while choosing the own group closes
 * it. Leaving by the back button or a close tap first restores the own group.
 */
#include "features/kingdom/battlemap/DezariDozerorSwitchTeamUIView.h"

#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/hub/GroupTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "records/guild/GuildWarMap.h"

COMPONENT_SOURCE(DKTeamItem)
SCREEN_SOURCE(DezariDozerorSwitchTeamUI)

using DezariDozeror::DTO::DKGroup;

namespace {

std::vector<Ptr<DKGroup>> GroupsToWatch() {
  constexpr size_t kMostGroups = 4;
  std::vector<Ptr<DKGroup>> groups(TileUtil::Groups().begin(), TileUtil::Groups().end());
  // The smaller size is taken because resize would pad a shorter list with null pointers: 6 groups
  // become 4, but 3 stay 3.
  groups.resize(std::min(groups.size(), kMostGroups));
  return groups;
}

}  // namespace

void DKTeamItem::Show(const Ptr<DKGroup>& group, int32_t index) {
  yourImage->SetActive(group->GroupId == TileUtil::MyGroupId());
  Color color = group->GroupId == TileUtil::CurrentGroupId() ? defaultColor : yoursColor;
  locationTxt->SetColor(color);
  teamNameTxt->SetColor(color);
  locationTxt->SetText(GuildWar::AreaName(group->Area));
  // A group is named by its place in the list. TeamItemOnClick counts in the same list, so the bar
  // shows the same name as the row.
  teamNameTxt->SetText(GuildWar::GroupName(size_t(index)));
}

void DezariDozerorSwitchTeamUIView::OnInitCompleted() {
  currentGroupId = TileUtil::CurrentGroupId();
  itemHolder.OnTap([this](const Ptr<DKGroup>& group) { TeamItemOnClick(group->GroupId); });
  subItemHolder.OnTap([this](const Ptr<DKGroup>& group) {
    subPopUp->SetActive(false);
    TeamItemOnClick(group->GroupId);
  });
  backBtn->OnClick([this] { BackBtnOnClick(); });
  teamBtn->OnClick([this] {
    subPopUp->SetActive(true);
    subItemHolder.Show(GroupsToWatch());
  });
  itemHolder.Show(GroupsToWatch());
}

void DezariDozerorSwitchTeamUIView::OnHide() {
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}

bool DezariDozerorSwitchTeamUIView::OnCloseTap() {
  BackBtnOnClick();
  return true;
}

void DezariDozerorSwitchTeamUIView::TeamItemOnClick(const std::string& groupId) {
  // A tap on the group already shown does nothing, and the dialog stays as it is.
  if (groupId == currentGroupId) return;
  SetCurrentGroupId(groupId);
  if (groupId == TileUtil::MyGroupId()) return Close();
  popupState->Show("Watching");
  auto groups = GroupsToWatch();
  for (size_t i = 0; i < groups.size(); ++i)
    if (groups[i]->GroupId == groupId)
      watchedTxt->SetText(Localize("DezariDozeror/dk_team_watching", GuildWar::GroupName(i)));
}

void DezariDozerorSwitchTeamUIView::BackBtnOnClick() {
  // The event is raised only if another group is shown, so closing doesn't make the map reload its
  // own group.
  if (currentGroupId != TileUtil::MyGroupId()) SetCurrentGroupId(TileUtil::MyGroupId());
  Close();
}

void DezariDozerorSwitchTeamUIView::SetCurrentGroupId(const std::string& groupId) {
  currentGroupId = groupId;
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_CLICK_TEAM_ITEM, groupId);
}
