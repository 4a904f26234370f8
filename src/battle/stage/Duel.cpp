#include "battle/stage/Duel.h"

#include "data/DataManager.h"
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
  if (!duel.onClosed) return;
  screen->OnViewCreatedCallback.Set(nullptr, [onClosed = duel.onClosed](UIView* view) {
    dynamic_cast<DuelHostView&>(*view).CloseAction.Add(onClosed);
  });
}

}  // namespace

bool OpenDuel(const Duel& duel) {
  if (!duel.reply || !duel.reply->BattleData) return false;
  AfterOtherFights([duel] { Play(duel); });
  return true;
}
