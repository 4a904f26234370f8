#include "features/guild/joining/UnionRankUIView.h"

#include "data/DataManager.h"
#include "features/guild/GuildWidgets.h"
#include "features/guild/joining/UnionDetailListUIView.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(UnionRankListItem)
COMPONENT_SOURCE(UnionRankSelfBox)
COMPONENT_SOURCE(UnionRankSearchBox)
SCREEN_SOURCE(UnionRankUI)

void UnionRankListItem::Show(const Ptr<UnionListData>& guild) {
  constexpr int32_t kMedals = 3;
  bool hasMedal = guild->RankIndex >= 0 && guild->RankIndex < kMedals;
  rankImage->node->SetActive(hasMedal);
  if (hasMedal) rankImage->SetSprite(Format("club_rankmark_0{0}", guild->RankIndex));
  rankText->node->SetActive(guild->RankIndex >= kMedals);
  rankText->SetText(int64_t(guild->RankIndex) + 1);
  titleText->SetText(Texts::Literal(guild->Name));
  nameText->SetText(Texts::Literal(guild->ClanLeaderName));
  Guild::ShowFlag(rankIcon, guild->Logo);
  fightBar->SetPowerCount(guild->BattleValue);
}

void UnionRankSelfBox::Show(const UnionData& guild) {
  Guild::ShowFlag(rankIcon, guild.Logo);
  PowerText->SetPowerCount(guild.BattleValue);
  rankText->SetText(
      Localize("Common/labelled", Localize("Common/rankings"), int64_t(guild.RankIndex) + 1));
  TitleText->SetText(Texts::Literal(guild.Name));
}

void UnionRankSearchBox::OnStart() {
  RefreshBtn->OnClick([this] {
    InputText->SetText("");
    refresh();
  });
  SearchBtn->OnClick([this] {
    if (InputText->GetText().empty()) return Toast::Show("Guild/enter_number");
    search(InputText->GetText());
  });
}

void UnionRankUIView::OnStart() {
  InputView->OnSearch(
      [this](const std::string& guildId) { UnionDetailListUIView::OpenReadOnly(this, guildId); });
  InputView->OnRefresh([this] { LoadList(); });
  list.OnTap([this](const Ptr<UnionListData>& guild) {
    UnionDetailListUIView::OpenReadOnly(this, guild->Id);
  });
  Asks([this] { LoadList(); });
  Shows(GameEventDef::EVENT_UNION_UPDATE, [this] {
    auto& guild = Player().SelfUnionData;
    own->node->SetActive(bool(guild));
    if (guild) own->Show(*guild);
  });
}

void UnionRankUIView::LoadList() {
  Commands::GetUnionList(
      WhileOpen([this](const List<Ptr<UnionListData>>& guilds) { list.ShowInOrder(guilds); }));
}
