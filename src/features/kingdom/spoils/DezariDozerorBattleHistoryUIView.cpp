/*
 * Fills two boards from a single reply: the player's fights, and the fortresses that the guild
 * took or lost. A fight's row is complete as soon as it is shown. A conquest's row gets its
 * sentence later, after two guild lookups in turn, and checks then that it still shows the same
 * conquest. Disposing of the screen raises the pop-up event with false.
 */
#include "features/kingdom/spoils/DezariDozerorBattleHistoryUIView.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/panels/HandOrders.h"
#include "features/kingdom/spoils/DragonIcon.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/GuildWar.h"
#include "records/Player.h"
#include "records/guild/GuildWarEvent.h"
#include "records/guild/GuildWarMap.h"

COMPONENT_SOURCE(DKBattleHistoryItem)
COMPONENT_SOURCE(DKConquestHistoryItem)
SCREEN_SOURCE(DezariDozerorBattleHistoryUI)

using namespace GameEventDef;

namespace {

// Any other status counts as taken.
constexpr int32_t kFortressLost = 2;

std::string LabelledNumber(const char* labelKey, int64_t number) {
  return Localize("Common/labelled", Localize(labelKey), number);
}

}  // namespace

// Either fighter may be missing. Without the ally its energy stays blank; without the opponent the
// parent node of the card is hidden and the final energy is cleared.
void DKBattleHistoryItem::Show(const Ptr<BattleHistoryData>& fight) {
  auto &ally = fight->AllyInfo, &opponent = fight->OpponentInfo;
  fortressTxt->SetText(GuildWar::BuildingName(fight->Position));
  meritTxt->SetText(LabelledNumber("DezariDozeror/dk_merit", fight->Point));
  resultStatusTxt->SetText(
      Localize(fight->IsMatchWin ? "DezariDozeror/dk_win" : "DezariDozeror/dk_lose"));
  resultState->Show(fight->IsMatchWin ? "won" : "lost");

  userNameTxt->SetText(Texts::Literal(Player().Name));
  userEnergyTxt->SetText(ally ? LabelledNumber("Common/energy", ally->CurrentEnergy) : "");

  opponentAva->node->Parent()->SetActive(bool(opponent));
  resultTxt->SetText(opponent ? LabelledNumber("DezariDozeror/dk_result", opponent->FinalEnergy)
                              : "");
  if (!opponent) return;
  // The name label belongs to this row and not to the card, so the card must receive it before its
  // Show runs.
  opponentAva->nameText = opponentNameTxt.Get();
  opponentAva->Show({opponent, fight->Position});
  opponentEnergyTxt->SetText(LabelledNumber("Common/energy", opponent->CurrentEnergy));
}

void DKConquestHistoryItem::Show(const Ptr<ConquestHistoryData>& conquest) {
  using Card = Ptr<DezariDozeror::DTO::DKUnionInfo>;
  // Set before the lookups start, because their answers are compared with it and UpdateUI reads
  // it.
  conquestHistoryData = conquest;
  statusState->Show(conquest->Status == kFortressLost ? "lost" : "taken");
  timeTxt->SetText(TileUtil::ConvertSecondsToTimestamp(conquest->Timestamp, "HH:mm:ss"));
  GuildWar::ShowDragonIcon(dragonIcon, conquest->Position);
  // Cleared so that a row used again doesn't keep the sentence of its former conquest while the
  // names are on their way.
  description->SetText("");
  auto askOpponent = [this, conquest](const Card& own) {
    auto describe = [this, conquest, own](const Card& opponent) {
      // The row may have moved on to another conquest meanwhile. Without this check a late answer
      // would join the old guild names to the new fortress.
      if (conquestHistoryData == conquest) UpdateUI(opponent->Name, own->Name);
    };
    TileUtil::UseUnionInfo(conquest->OpponentUnionId, WhileOpen(describe));
  };
  // The player's own guild is looked up first, and its answer starts the lookup of the opponent.
  TileUtil::UseUnionInfo(Player().UnionId, WhileOpen(askOpponent));
}

// The guild that took the fortress is always the first name in the text. With own guild Ash and
// opponent Oak, a loss passes Oak, Ash and a win passes Ash, Oak. An empty opponent name selects
// the guards' text, but only for a win.
void DKConquestHistoryItem::UpdateUI(const std::string& opponent, const std::string& user) {
  Cell position = conquestHistoryData->Position;
  bool isLost = conquestHistoryData->Status == kFortressLost;
  const char* key = isLost             ? "DezariDozeror/dk_conquesthistory_lose"
                    : opponent.empty() ? "DezariDozeror/dk_conquesthistory_win_guards"
                                       : "DezariDozeror/dk_conquesthistory_win";
  description->SetText(Localize(
      key, Texts::Literal(isLost ? opponent : user), Texts::Literal(isLost ? user : opponent),
      TileUtil::GetDragonName(position), TileUtil::GetDragonTypeString(position)));
}

void DezariDozerorBattleHistoryUIView::OnStart() {
  // A null reply becomes an empty collection, so both boards are still shown, without rows.
  Asks(Commands::GetDKBattleHistory, [this](const Ptr<BattleHistoryCollection>& reply) {
    auto history = reply ? *reply : BattleHistoryCollection();
    battleHistoryHoler.ShowInOrder(history.FightingHistory);
    conquestHistoryHoler.ShowInOrder(history.ConquestHistory);
  });
}

void DezariDozerorBattleHistoryUIView::Dispose() {
  Events.Raise(EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}
