/*
 * Keeps three red points: for tours left, for goddesses who can be won and for those who can be
 * dated. Init counts the goddesses from the record at hand and then asks the server for a new one,
 * whose reply counts the tours. Later events have the dots counted again.
 */
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "net/commands/Goddesses.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Player.h"
#include "records/growth/Goddess.h"

using namespace GameEventDef;

namespace {

// The goddesses' world tours, and who can be collected or dated.
class TerritorySeaLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override;
  static void CountTours();
  static void CountGoddesses();
};

void TerritorySeaLogic::Init() {
  // One open feature is enough to go on, so each count still needs a check of its own feature.
  if (!IsUnlock(Feature::Goddesses) && !IsUnlock(Feature::WorldTour)) return;
  CountGoddesses();
  Commands::GetFairyData(ForThisPlayer<Ptr<FairyData>>([](auto& goddesses) {
    if (goddesses && IsUnlock(Feature::WorldTour)) CountTours();
  }));
}

void TerritorySeaLogic::InitEvents() {
  for (auto feature : {Feature::Goddesses, Feature::WorldTour}) AddUnlockEvent(feature, Recount());
  // The server alone knows which goddess can join.
  for (auto event : {EVENT_ADVANCED_LEVEL_CHANGE, EVENT_CHEST_LEVEL_UP})
    AddGlobalEvent(event, Recount());
  AddPropsEvent(Props::GoddessLetter, Recount());
  for (auto event : {EVENT_FAIRY_UPDATE, EVENT_GAME_LEVEL}) AddGlobalEvent(event, CountGoddesses);
}

void TerritorySeaLogic::CountTours() {
  // Reads the record without a test, so this may run only once one has arrived.
  SetRedPointNum(RedPointConst::Territory_SeaOut_Count, Player().FairyData->TravelCount > 0);
}

void TerritorySeaLogic::CountGoddesses() {
  auto& player = Player();
  // Without a record both dots stay as they were.
  if (!IsUnlock(Feature::Goddesses) || !player.FairyData) return;
  // Both start as false in each run, so a dot goes out when its last goddess no longer qualifies.
  // A goddess counts for one dot at most: locked for the first, unlocked for the second.
  bool canWin = false, canDate = false;
  for (auto& row : ConfigManager::Instance().GetList<GoddessConfig>()) {
    auto goddess = player.FairyData->DetailOf(row->Id);
    if (!goddess->IsUnlock) {
      canWin |= Goddesses::UnlockNeed(*row).IsMetBy(*goddess);
    } else if (auto date = player.FairyData->GetGoddessDungeonConfig(row->Id)) {
      canDate |= goddess->IsReadyFor(*date, player.GameData->Level);
    }
  }
  SetRedPointNum(RedPointConst::Territory_Fairy_Unlock, canWin);
  SetRedPointNum(RedPointConst::Territory_Fairy_Date, canDate);
}

RED_POINTS(TerritorySeaLogic)

}  // namespace
