/*
 * Fills two screens from the same trial record: the members with the time of their inspiration,
 * and the ranking by damage. Each sends its request on start, and a null reply is shown as an
 * empty list.
 */
#include "features/guildtrial/TrialLists.h"

#include "data/DataManager.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/commands/Guild.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/guild/GuildTrial.h"

COMPONENT_SOURCE(UnionGuwuDetailItem)
SCREEN_SOURCE(UnionGuwuDetailUI)
SCREEN_SOURCE(UnionChallengeRankUI)

void UnionGuwuDetailItem::Show(const Ptr<UnionInspire>& member) {
  // A time below 1 stands for a member who hasn't inspired. The time text is then left empty, as
  // formatting 0 would show a misleading hour.
  bool hasInspired = member->Time >= 1;
  NameText->SetText(Texts::Literal(member->Name));
  IsGuWuText->SetText(Localize(hasInspired ? "GuildTrial/buffed" : "GuildTrial/not_buffed"));
  TimeText->SetText(hasInspired ? Utils::GetTimeStringWithFormat(member->Time, "HH:mm:ss") : "");
  flame->SetColor(hasInspired ? Color() : Color{1, 1, 1, 0.2f});
  for (Text* text : {NameText.Get(), IsGuWuText.Get(), TimeText.Get()})
    text->SetColor(hasInspired ? buffedColor : otherColor);
}

void UnionGuwuDetailUIView::OnStart() {
  Asks(Commands::GetUnionChallengeData, [this](const Ptr<UnionChallengeData>& trial) {
    members.ShowInOrder(trial ? trial->InspireList : kEmpty);
  });
}

void UnionChallengeRankUIView::OnStart() {
  Asks(Commands::GetUnionChallengeData,
       [this](const Ptr<UnionChallengeData>& trial) { Show(trial ? trial->DamageRank : kEmpty); });
}

// The list's order tells the places, because a server may number them from 0 or from 1.
void UnionChallengeRankUIView::Show(const List<Ptr<DamageRankData>>& list) {
  std::vector<RankEntry> entries;
  for (auto& row : list) {
    // The size is read before the row is added, so the first row gets place 0 and the third gets
    // 2.
    entries.push_back(RankEntry::Of(*row, int32_t(entries.size()), row->Damage));
    // The player's own entry is shown apart only if the list contains it.
    if (row->RoleId == Player().RoleId) board->ShowOwn(entries.back());
  }
  board->Show(entries);
}
