#include "features/arena/ranked/PvPLogUIView.h"

#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "features/arena/duel/DuelResultViews.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Arena.h"

COMPONENT_SOURCE(PvPLogListItem)
SCREEN_SOURCE(PvPLogUI)

void PvPLogListItem::Show(const Ptr<PvPRankLog>& attack) {
  NameText->SetText(Texts::Literal(attack->PlayerName));
  TimeText->SetText(Utils::CompareTimestamps(attack->Time));
  int64_t power = 0;
  fightBar->SetPowerCount(Utf8::ParseNumber(attack->BattleValue, power) ? power : 0);
  AvatarUI->SetRoleId(attack->AttackerRoleId);
  AvatarUI->ShowFace(DuelistOf(*attack));

  bool won = attack->Result > 0, lost = attack->Result < 0;
  RankPointChangeText->node->SetActive(won || lost);
  RankPointChangeText->SetText(
      won ? Utils::GainText(Localize("Common/score"), std::to_string(attack->Result))
          : Localize("Arena/points_lost", -attack->Result));
  RankPointChangeText->SetColor(Utils::ToColor(won ? "86D545" : "DB4542"));
  WinView->SetActive(won);
  DefeatView->SetActive(lost);
  ChallengeBtn->SetActive(lost);
  price->ShowCost(Props::ArenaTicket, 1);
}

void PvPLogUIView::OnStart() {
  attacks.OnTap("ChallengeBtn", [this](const Ptr<PvPRankLog>& attack) { Avenge(attack); });
  Asks([this] { Load(); });
}

void PvPLogUIView::Load() {
  Commands::GetPvPRankLog(WhileOpen([this](const List<Ptr<PvPRankLog>>& log) { updateList(log); }));
}

void PvPLogUIView::updateList(const List<Ptr<PvPRankLog>>& log) {
  if (log.empty() && !attacks.Records().empty()) return;
  attacks.ShowInOrder(log);
}

void PvPLogUIView::Avenge(const Ptr<PvPRankLog>& attack) {
  if (duel.IsPending()) return;
  std::function<void()> showOutcome = WhileOpen([this] {
    AskedBy poll(Asker::Poll);
    Load();
  });
  auto play = [attack, showOutcome](const Ptr<PvPBattleData>& reply) {
    OpenDuel({.reply = reply, .opponent = DuelistOf(*attack)});
    showOutcome();
  };
  duel.Send(Commands::GetRevengeBattleData, play, attack->Index);
}
