#include "battle/stage/Duel.h"

#include "data/DataManager.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "ui/UIManager.h"

namespace {

constexpr std::string_view kScreen = "PvPBattleUIContext";

PvPPlayer OwnDuelist() {
  PvPPlayer own = DuelistOf(Player());
  own.Stage = Player().GameData->Stage;
  return own;
}

Ptr<PvPPlayer> WithPoints(PvPPlayer duelist, int32_t before, int32_t change) {
  duelist.initRankPoint = before;
  duelist.addRankPoint = change;
  return New<PvPPlayer>(std::move(duelist));
}

void Play(const Duel& duel) {
  PvPBattleData& reply = *duel.reply;
  reply.isOfOthers = duel.left.has_value();
  reply.self = WithPoints(duel.left.value_or(OwnDuelist()), reply.SelfRankInit, reply.SelfRankAdd);
  reply.target = WithPoints(duel.opponent, reply.TargetRankInit, reply.TargetRankAdd);

  UIContext* screen =
      UIManager::Instance().OpenScreen(kScreen, Arguments::Of(duel.reply, std::string(duel.type)));
  OwnedCallback<> onShown;
  onShown.Set(duel.opener, duel.onShown);
  screen->OnViewCreatedCallback.Set(nullptr, [onShown, onClosed = duel.onClosed](UIView* view) {
    if (onClosed) dynamic_cast<DuelHostView&>(*view).CloseAction.Add(onClosed);
    onShown();
  });
}

}  // namespace

bool OpenDuel(const Duel& duel) {
  if (!duel.reply || !duel.reply->BattleData) return false;
  AfterOtherFights([duel] { Play(duel); });
  return true;
}

void HideDuringFriendlyDuels(UIView& screen, Node* part) {
  screen.AddGlobalEvent(GameEventDef::EVENT_FREE_BATTLE_START, [part] { part->SetActive(false); });
  screen.AddGlobalEvent(GameEventDef::EVENT_FREE_BATTLE_FINISH, [part] { part->SetActive(true); });
}
