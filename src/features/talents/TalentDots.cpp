#include "features/talents/TalentDots.h"

#include <algorithm>

#include "data/TalentData.h"
#include "engine/base/Log.h"
#include "features/ads/AdsController.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/growth/Talent.h"

using namespace GameEventDef;

RED_POINTS(GenieIslandLogic)

GenieIslandLogic::GenieIslandLogic() {
  RedPointSystem::Instance().AddRedPointNode(GetTenDrawKey());
}

std::string GenieIslandLogic::GetTenDrawKey() {
  return RedPointSystem::NameOf(RedPointConst::Territory_Genie_CALL_STRONG, 10);
}

void GenieIslandLogic::InitEvents() {
  AddUnlockEvent(Feature::Fairies, CountAll);
  AddPropsEvent(Props::Feather, CountAll);
  for (auto& row : ConfigManager::Instance().GetList<TalentConfig>())
    AddPropsEvent(row->FragmentId, checkCollectionUpdate);
  AddGlobalEvent(EVENT_GENIE_ISLAND_DATA_REFRESH, CountAll);
  AddGlobalEvent(EVENT_COLLECTION_UPDATE, checkCollectionUpdate);
  AddGlobalEvent(EVENT_AD_TIMES_FRESH, CountAll);
  AddGlobalEvent(EVENT_GAME_LEVEL, CountAll);
}

void GenieIslandLogic::checkCollectionUpdate() {
  if (!IsUnlock(Feature::Fairies)) return;
  auto& talents = Player().Talent;
  auto isCollectionReady = [&](auto& each) { return each->GetConfig() && talents->IsReady(*each); };
  auto isTalentReady = [](auto& row) { return IsTalentReady(row->Id); };
  auto& rows = ConfigManager::Instance().GetList<TalentConfig>();
  SetRedPointNum(RedPointConst::Territory_Genie_HOME_COLLECTION,
                 talents && std::ranges::any_of(talents->Collections, isCollectionReady));
  SetRedPointNum(RedPointConst::Territory_Genie_HOME_Upgrade,
                 talents && std::ranges::any_of(rows, isTalentReady));
}

void GenieIslandLogic::CountAll() {
  if (!IsUnlock(Feature::Fairies)) return;
  checkCollectionUpdate();
  int64_t feathers = GetPropsCount(Props::Feather);
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_NORM, feathers != 0);
  SetRedPointNum(GetTenDrawKey(), feathers >= 10);
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_STRONG_100, feathers >= 100);

  auto& player = Player();
  if (!player.Talent) return;
  Log::Debug("DataManager.Instance.ServerData.Talent.AdGetTimes: {}", player.Talent->AdGetTimes);
  SetRedPointNum(RedPointConst::Territory_Genie_HOME_EMPTY,
                 player.Talent->CanFillSeat(player.GameData->Level));
  SetRedPointNum(RedPointConst::Territory_Genie_CALL_AD,
                 CountVideosLeft(player.TalentAdTimes, player.Talent->AdGetTimes) > 0);
}
