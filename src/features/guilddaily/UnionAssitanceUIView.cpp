/*
 * Lists the guild's requests for help and lets the player answer those of others. Load replaces
 * the whole list, and ShowRequests redraws it together with the red point. A successful help is
 * entered into the loaded data without asking the server again, while a failed one reloads, since
 * the list is then out of date.
 */
#include "features/guilddaily/UnionAssitanceUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "features/guilddaily/GuildDailyRules.h"
#include "net/commands/Guild.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionAssitanceListItem)
SCREEN_SOURCE(UnionAssitanceUI)

namespace {

constexpr int32_t kPaidHelpsADay = 10;

// Decides both where the button appears and which requests the red point counts.
bool CanAssist(const Ptr<UnionAssistanceItemData>& request) {
  return GuildDaily::StateOf(*request) == GuildDaily::RequestState::Open &&
         request->RoleId != Player().RoleId;
}

}  // namespace

void UnionAssitanceListItem::Show(const Ptr<UnionAssistanceItemData>& request) {
  auto& guild = Player().SelfUnionData;
  auto member = guild ? guild->FindMember(request->RoleId) : nullptr;
  // A requester who isn't among the guild's members is shown from a record that holds just the
  // role id.
  Guild::ShowFace(Avatar, member ? *member : UnionMembersData{.RoleId = request->RoleId});
  background->SetSprite(request->RoleId == Player().RoleId ? "row_own" : "row");
  NameText->SetText(Texts::Literal(request->RoleName));
  NoticeText->SetText(Localize("Common/ring_upgrade_des", request->BuildingLevel));
  // The total is never shown below the count: 6 helps of 5 are passed as 6 and 6.
  InfoText->SetText(Localize("Common/assist_count", request->CurTime,
                             std::max(request->CurTime, request->MaxTime)));
  DoneContainer->SetActive(request->IsAssist);
  AssitContainer->SetActive(!request->IsAssist);
  AssitBtn->SetActive(CanAssist(request));
}

void UnionAssitanceUIView::OnStart() {
  requests.OnTap("AssitBtn", [this](const Ptr<UnionAssistanceItemData>& each) { Assist(each); });
  Asks([this] { Load(); });
}

void UnionAssitanceUIView::Load() {
  Commands::GetUnionAssistanceList(WhileOpen([this](const Ptr<UnionAssistanceListData>& reply) {
    data = reply ? reply : New<UnionAssistanceListData>();
    ShowRequests();
  }));
}

void UnionAssitanceUIView::ShowRequests() {
  // From the tenth help on, the red point stays dark, though open requests keep their button
  // because CanAssist ignores this count.
  bool isPaid = data->AssisTimes < kPaidHelpsADay;
  RedPointSystem::Instance().SetRedPointNum(
      RedPointConst::Union_Assistance,
      isPaid ? int32_t(std::ranges::count_if(data->List, CanAssist)) : 0);
  EmptyTips->SetActive(data->List.empty());
  InfoText->SetText(data->List.empty() ? Localize("GuildDaily/assist_hint")
                                       : Localize("Common/assist_count_des", data->AssisTimes));
  requests.Show(GuildDaily::SortedRequests(data->List));
}

void UnionAssitanceUIView::Assist(const Ptr<UnionAssistanceItemData>& request) {
  auto onAnswer = [this, request](bool hasHelped) {
    if (!hasHelped) {
      Toast::Show("GuildDaily/assist_late");
      return Load();
    }
    Toast::Show("GuildDaily/assist_success");
    ++data->AssisTimes;
    // The pointer leads to the record in the list, so the redraw sorts it among the assisted ones
    // and drops its button.
    request->IsAssist = true;
    ShowRequests();
  };
  Commands::PostUnionAssist(request->RoleId, WhileOpen(onAnswer));
}
