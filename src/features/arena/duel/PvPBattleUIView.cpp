#include "features/arena/duel/PvPBattleUIView.h"

#include "data/DataManager.h"
#include "features/arena/duel/DuelResultViews.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/packs/BusinessFirstRechargeUIView.h"
#include "features/packs/PackContents.h"
#include "foundation/GameEventDef.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(PvPBattleUI)

namespace {

void Dress(BattleTarget& fighter, const PvPPlayer& player) {
  fighter.binder->node->GetInChildren<MainRoleSkeleton>()->ShowHero(player);
}

// A young player who has lost is offered the first pack, and any other a limited one.
void OfferPackAfterDefeat() {
  constexpr int32_t kLastLevelOfFirstPack = 35;
  if (Player().GameData->Level > kLastLevelOfFirstPack || !ShouldOfferFirstPack()) {
    Events.Raise(GameEventDef::EVENT_PVP_END_FAILURE);
  } else {
    UIManager::Instance().Open<BusinessFirstRechargeUIContext>();
  }
}

}  // namespace

void PvPBattleUIView::OnShow(Ptr<PvPBattleData> record, std::string type) {
  if (!record || !record->BattleData || !record->self || !record->target) return Close();
  battleData = record;
  BattleType = std::move(type);
}

void PvPBattleUIView::OnStart() {
  LeftAvatarUI->ShowFace(*battleData->self);
  RightAvatarUI->ShowFace(*battleData->target);
  battleStart();
}

void PvPBattleUIView::battleStart() {
  const std::string& name = battleData->self->name;
  auto left = battleData->isOfOthers ? BattleLooks::Opponent(name) : BattleLooks::OwnHero();
  left->name = name;
  HostFight({.record = battleData->BattleData,
             .left = left,
             .right = BattleLooks::Opponent(battleData->target->name),
             .onPrepared = [this] { DressDuelists(); }});
  battleUI->WinAction = [this](const Ptr<BattleData>&) { ShowVictory(); };
  battleUI->LoseAction = [this] { ShowDefeat(); };
}

void PvPBattleUIView::DressDuelists() {
  Dress(*battleUI->right, *battleData->target);
  if (battleData->isOfOthers) Dress(*battleUI->left, *battleData->self);
}

void PvPBattleUIView::ShowVictory() {
  auto* result = UIManager::Instance().Open<PvPSuccessUIContext>(
      battleData->BattleData->Rewards, battleData->self, battleData->target, BattleType);
  result->CloseAction.Set(this, [this] { CloseBtnClick(); });
}

void PvPBattleUIView::ShowDefeat() {
  auto* result = UIManager::Instance().Open<PvPFailuresUIContext>(battleData->self,
                                                                  battleData->target, BattleType);
  result->CloseAction.Set(this, [this] {
    CloseBtnClick();
    OfferPackAfterDefeat();
  });
}

void PvPBattleUIView::CloseBtnClick() {
  auto afterwards = CloseAction;
  Close();
  afterwards();
}
