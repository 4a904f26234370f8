/*
 * Polls the treasure map and keeps its avatars and markers in step with the server. OnStart
 * arranges joining the match, draws once and starts the poll. Each reply goes to UpdatePlayers and
 * then to UpdateTreasure, which add what is new and update what they know; markers of treasures
 * that are no longer listed are dropped. A newly won buff makes DetailBuff load its percentages
 * again.
 */
#include "features/alliancewar/treasure/UnionAWTreasureCollectView.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"

COMPONENT_SOURCE(DetailBuff)
SCREEN_SOURCE(UnionAWTreasureCollect)
SCREEN_SOURCE(UnionAWTreasureCollectHintUI)

namespace {

constexpr std::string_view kItemTreasure = "item", kBuffTreasure = "buff";

}  // namespace

void DetailBuff::OnStart() {
  // An empty map hides the three rows until the first reply.
  Show({});
  Asks([this] { Reload(); });
}

void DetailBuff::Reload() {
  Commands::TreasureCollectGetBuffInfo(
      WhileOpen([this](const Commands::TreasureBuffs& percents) { Show(percents); }));
}

void DetailBuff::Show(const Map<std::string, int32_t>& percents) {
  auto write = [&percents](Text* text, const char* name, const char* key) {
    int32_t percent = percents.Get(key);
    // Switches the text's parent, so that a buff without a gain hides its whole row. A percent of
    // 15 is passed on as 0.15.
    text->node->Parent()->SetActive(percent > 0);
    text->SetText(
        Utils::GainText(Localize(name), FloatExtensions::ToPercentage(float(percent) / 100)));
  };
  write(atkBuff, "CharacterAttributes/attack", "1");
  write(hpBuff, "CharacterAttributes/life", "2");
  write(defBuff, "CharacterAttributes/defense", "3");
}

void UnionAWTreasureCollectView::OnStart() {
  Asks([this] { frame->Load(this); });
  Asks([this] { InitUIPlayer(); });
  UpdateUI();
  Start(Poll());
}

void UnionAWTreasureCollectView::InitUIPlayer() {
  auto& war = AllianceWarController::Instance();
  // The map id lives in the controller and outlasts this screen, so opening the screen again
  // doesn't join a second time.
  if (!war.mapId.empty()) return;
  Commands::TreasureCollectJoinEvent(
      WhileOpen([&war](const Ptr<TreasureCollectPlayerInfor>& joined) {
        // From here on the polls and the walks of the own avatar name this map.
        if (joined) war.mapId = joined->TreasureMapId;
      }));
}

Routine UnionAWTreasureCollectView::Poll() {
  co_await Seconds(0.5);
  while (true) {
    UpdateUI();
    // The bars of AWTreasure reckon their step with the same 0.3 seconds, as kSecondsOfPoll;
    // change both together.
    co_await Seconds(0.3);
  }
}

void UnionAWTreasureCollectView::UpdateUI() {
  auto draw = WhileOpen([this](const Ptr<MapInfor>& map) {
    if (!map) return;
    UpdatePlayers(map->Players);
    UpdateTreasure(map->Treasures);
  });
  // Has to be alive when the command below is sent, so that the request counts as part of the
  // poll.
  AskedBy poll(Asker::Poll);
  Commands::TreasureCollectGetMapInfo(AllianceWarController::Instance().mapId, draw);
}

void UnionAWTreasureCollectView::UpdatePlayers(
    const List<Ptr<TreasureCollectPlayerInfor>>& players) {
  int64_t maxPower = 0;
  // The maximum must be known before anyone is scaled, as each scale is relative to it. The own
  // player counts too.
  for (auto& each : players) maxPower = std::max(maxPower, each->BattleValue);
  for (auto& each : players) {
    if (each->RoleId == Player().RoleId) {
      player->UpdateFrom(*each, maxPower);
    } else if (auto& avatar = dictOtherPlayerMovement[each->RoleId]) {
      avatar->MoveTo(each->PosX, each->PosY);
    } else {
      // Here avatar refers to the entry that the lookup above has just added, so the assignment
      // puts the clone into the map.
      avatar = otherPlayer->Clone(playerContent.Get(), "Hunter")->Get<OtherPlayerMovement>();
      avatar->node->SetActive(true);
      avatar->Init(*each, maxPower);
      // A newcomer may be the strongest, which makes everyone else smaller. The entry has to be
      // filled before this call, because UpdateScale goes through all of them.
      UpdateScale(maxPower);
    }
  }
}

void UnionAWTreasureCollectView::UpdateScale(int64_t maxPower) {
  player->UpdateScale(maxPower);
  for (auto& [roleId, avatar] : dictOtherPlayerMovement) avatar->UpdateScale(maxPower);
}

void UnionAWTreasureCollectView::UpdateTreasure(const List<Ptr<TreasureInfor>>& treasures) {
  if (treasures.IsNone()) return;
  for (auto& treasure : treasures) {
    if (treasure->Type != kItemTreasure && treasure->Type != kBuffTreasure) continue;
    if (auto known = dictTreasures.find(treasure->Id); known == dictTreasures.end()) {
      if (!AWTreasure::IsOpened(*treasure)) AddMarker(*treasure);
    } else if (known->second) {
      known->second->UpdateUI(*treasure);
    }
    bool isWonBuff = treasure->Type == kBuffTreasure && treasure->WinnerUnionId == Player().UnionId;
    // The insertion succeeds only the first time, so a won buff causes one reload although later
    // polls list it again.
    if (isWonBuff && wonBuffs.insert(treasure->Id).second) buffs->Reload();
  }
  std::erase_if(dictTreasures, [&](auto& entry) {
    auto& [id, marker] = entry;
    bool isGone = std::ranges::count(treasures, id, &TreasureInfor::Id) == 0;
    // A marker that is handing out its prize is left to remove itself, but its entry goes all the
    // same. One that has already gone is null here.
    if (isGone && marker && !marker->IsHandingOut()) marker->node->Destroy();
    return isGone;
  });
}

void UnionAWTreasureCollectView::AddMarker(const TreasureInfor& treasure) {
  Node* copy = treasure.Type == kBuffTreasure ? buffChest->Clone(TreasureContent.Get(), "Buff")
                                              : smallChest->Clone(TreasureContent.Get(), "Chest");
  copy->SetActive(true);
  auto* marker = copy->Get<AWTreasure>();
  // The panel of won buffs is where the icon flies.
  marker->target = buffs->node;
  marker->Init(treasure);
  dictTreasures[treasure.Id] = marker;
}

void UnionAWTreasureCollectHintUIView::OnStart() { EventManager::PushEventClickInstruction(); }
