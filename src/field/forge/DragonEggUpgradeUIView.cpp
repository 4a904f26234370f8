#include "field/forge/DragonEggUpgradeUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "data/Expiry.h"
#include "engine/anim/Tween.h"
#include "engine/base/Texts.h"
#include "features/ads/AdManager.h"
#include "features/ads/AdsController.h"
#include "field/forge/EggUpgradeAccelerateUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "net/RequestManager.h"
#include "net/commands/Field.h"
#include "net/commands/Guild.h"
#include "progress/UnlockManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(QualityProbability)
COMPONENT_SOURCE(UnlockEquimentItem)
SCREEN_SOURCE(DragonEggUpgradeUI)

using namespace GameEventDef;

namespace {

constexpr float kSweepDelay = 0.2f, kSweepSeconds = 0.3f;
constexpr int64_t kVideoSeconds = 1800;  // what a video takes off an upgrade

int32_t ForgeLevel() { return Player().GameData->BuildingDeviceLevel; }

// Waits for the connection, which may have dropped while the video played.
Routine AccelerateByVideo() {
  co_await Until([] { return RequestManager::Instance().IsReconnected(); });
  Commands::BuildingDeviceAdAccelerateUpgrade();
}

}  // namespace

void QualityProbability::Show(int32_t quality, const OpenQualityConfig& now,
                              const OpenQualityConfig& then) {
  auto percent = [quality](const OpenQualityConfig& odds) {
    return FloatExtensions::ToPercentage(odds.Quality.at(size_t(quality - 1)));
  };
  current->SetText(percent(now));
  next->SetText(percent(then));
  auto look = Utils::GetQualityConfig(quality);
  Name->SetText(Utils::TextOf("DragonQuality", look->Id, "_dragon_quality_name"));
  Name->SetColor(Utils::ToColor(look->ColorStr));
  Background->SetSprite(look->ProbablityBarBgName);
}

void QualityProbability::PlaySweep(float delay) {
  Image* bar = Background;
  Tween::To(
      bar, [] { return 0.f; }, [bar](float at) { bar->SetEffect(DrawEffect::Sweep, {at, 0}); }, 1,
      kSweepSeconds)
      .Delay(delay)
      .OnComplete([bar] { bar->SetEffect(DrawEffect::None); });
}

void DragonEggUpgradeUIView::OnStart() {
  ConnectButtons();
  AddGlobalEvent(EVENT_CHEST_LEVEL_UP, [this] {
    updateUI();
    PlaySweep();
  });
  AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, Props::Gold), [this] { updateUI(); });
  updateUI();
  PlaySweep();
  Utils::RepeatInvoke(this, [this] { UpdateCountdown(); }, 1);
}

// Some platforms play videos themselves, and report their end through these callbacks.
void DragonEggUpgradeUIView::OnActivate() {
  AdManager::Instance().RegisterAdCallback([] { Toast::Show("Common/ads_fail_des"); },
                                           [] { Routines::Start(nullptr, AccelerateByVideo()); });
}

void DragonEggUpgradeUIView::OnDeactivate() { AdManager::Instance().UnRegisterAdCallback(); }

void DragonEggUpgradeUIView::ConnectButtons() {
  UpgradeBtn->OnClick([this] { StartUpgrade(); });
  AccelerateBtn->OnClick([this] { OfferHourglasses(); });
  AdBtn->OnClick([this] { OfferVideo(); });
  PayBtn->OnClick([this] { OfferToShorten(); });
  priceWithoutVideo->ShowCost(GlobalNumber(GlobalSetting::ForgeVideoPrice),
                              GlobalNumber(GlobalSetting::ForgeVideoPrice, 1));
  UnionHelpBth->OnClick([this] { AskGuild(); });
  UnlockPopupBtn->OnClick([this] { UnlockPopup->SetActive(true); });
  UnlockPopup->Get<Button>()->OnClick([this] { UnlockPopup->SetActive(false); });
}

void DragonEggUpgradeUIView::AskGuild() {
  if (!UnlockManager::Instance().IsUnlock(Feature::Guild))
    return Toast::ShowUnlockToast(Feature::Guild);
  if (Player().UnionId.empty()) return Toast::Show("Forge/needs_guild");
  Commands::RequestUnionAssistance(WhileOpen([this](bool asked) {
    Toast::Show(asked ? "Common/assistance_message" : "Common/failed");
    UpdateCountdown();
  }));
}

void DragonEggUpgradeUIView::updateUI() {
  currentLevel->SetText(Utils::LevelText(ForgeLevel()));
  nextLevel->SetText(Utils::LevelText(ForgeLevel() + 1));
  auto& cost = LookupLevel<DragonChestLevelConfig>(ForgeLevel());
  if (cost) {
    UpgradeGold->Show(Utils::PriceToString(cost->CostGoldCount),
                      Player().GetPropsCount(Props::Gold) >= cost->CostGoldCount);
    toUpgradeTime->SetText(Utils::GetTimeFormat(cost->StageCostTime * 60));
  }
  ShowOdds();
  bool canGrow = bool(LookupLevel<DragonChestLevelConfig>(ForgeLevel() + 1));
  for (Node* part :
       {nextLevelArrow.Get(), nextLevel->node, upgradeDuration.Get(), UpgradeBtn->node})
    part->SetActive(canGrow);
  highestLevelNote->SetActive(!canGrow);
  FillUnlocks();
  UpdateCountdown();
}

// Also lists the quality that only the next level can draw.
void DragonEggUpgradeUIView::ShowOdds() {
  auto& now = LookupLevel<OpenQualityConfig>(ForgeLevel());
  auto& next = LookupLevel<OpenQualityConfig>(ForgeLevel() + 1);
  auto& then = next ? next : now;
  for (int i = 0; i < Qualitys->ChildCount(); ++i) {
    Node* row = Qualitys->Child(i);
    int32_t quality = now ? now->MinShowQuality + i : 0;
    row->SetActive(now && quality <= std::max(now->MaxShowQuality, then->MaxShowQuality));
    if (row->ActiveSelf()) row->Get<QualityProbability>()->Show(quality, *now, *then);
  }
}

void DragonEggUpgradeUIView::FillUnlocks() {
  auto drops = LookupLevel<BuildEquipmentDropsConfig>(ForgeLevel());
  if (!drops) drops = ConfigManager::Instance().GetLastConfig<BuildEquipmentDropsConfig>();
  if (!drops) return;
  Node* model = UnlockContainer->Child(0);
  for (size_t i = 0; i < drops->AllDropAssertId.size(); ++i) {
    int32_t prop = drops->AllDropAssertId[i];
    Node* cell = int(i) < UnlockContainer->ChildCount() ? UnlockContainer->Child(int(i))
                                                        : model->Clone(UnlockContainer);
    auto* item = cell->Get<UnlockEquimentItem>();
    item->cell->ShowItem(prop, 0, true);
    bool found = std::ranges::count(drops->DropAssertId, prop) > 0;
    item->levelText->SetText(
        found ? Localize("Common/unlocked")
              : Localize("Forge/look_level", Utils::LevelText(Utils::TryGetValue(
                                                 drops->DropAssertIdUnlockLevel, int32_t(i)))));
  }
}

// After a rise in level a light crosses, one after the other, the qualities that can be drawn.
void DragonEggUpgradeUIView::PlaySweep() {
  auto& odds = LookupLevel<OpenQualityConfig>(ForgeLevel());
  if (!odds || !DataManager::Instance().isBuildingDeviceUpgaded) return;
  int lit = 0;
  for (int i = 0; i < Qualitys->ChildCount(); ++i)
    if (Node* row = Qualitys->Child(i);
        row->ActiveSelf() && odds->Quality[size_t(odds->MinShowQuality + i - 1)] > 0)
      row->Get<QualityProbability>()->PlaySweep(kSweepDelay * float(++lit));
}

void DragonEggUpgradeUIView::UpdateCountdown() {
  if (Expiry::EndForgeUpgrade()) return;
  auto& player = Player();
  int64_t now = Time::UnixSeconds(), end = player.GetBuildingDeviceUpgradeEnd();
  upgradePanel->SetActive(end == 0);
  acceleratePanel->SetActive(end > 0);
  if (end == 0) {
    if (offer) UIManager::Instance().Close(offer.Get());
    return;
  }

  int64_t left = end - now - 1;
  UpgradeTime->SetText(Utils::GetTimeFormat(left));
  int64_t hourglasses = player.GetPropsCount(Props::Hourglass);
  AccelerateItem->SetText(Localize("Common/total_count",
                                   std::clamp<int64_t>(hourglasses, 1, Hourglass::CountFor(left))));
  int64_t wait = player.GameData->BuildingDeviceNextAdTime - now;
  AdBtn->SetInteractable(wait <= 0);
  PayBtn->node->SetActive(!AdsController::Instance().HasVideos());
  AdTimeText->node->SetActive(wait > 0);
  AdTimeText->SetText(Utils::TimeToString(std::max<int64_t>(0, wait)));
  UnionHelpBth->SetInteractable(player.AssistanceTime < 1);
}

void DragonEggUpgradeUIView::StartUpgrade() {
  auto& cost = LookupLevel<DragonChestLevelConfig>(ForgeLevel());
  if (!cost) return;
  EventManager::PushEventWithCommon("lucky_ring_upgrade",
                                    {{"level_ring", cost->Level},
                                     {"coin", cost->CostGoldCount},
                                     {"accelerate", (cost->StageCostTime + 4) / 5}});
  if (!GetPropsCountIsMeet(Props::Gold, cost->CostGoldCount, true)) return;
  OnReply<Ptr<BuildingDeviceUpgrade>> onStarted = WhileOpen([this] { UpdateCountdown(); });
  onStarted.describeLoss = [] {
    bool isAtWork = Player().GameData->BuildingDeviceUpgradeNeedTime > 0;
    return isAtWork ? "" : Localize("Common/answer_lost");
  };
  Commands::UpgradeBuildingDeviceLevel(std::move(onStarted));
}

void DragonEggUpgradeUIView::OfferHourglasses() {
  if (GetPropsCountIsMeet(Props::Hourglass, 1, true))
    UIManager::Instance().Open<EggUpgradeAccelerateUIContext>();
}

void DragonEggUpgradeUIView::OfferVideo() {
  if (Time::UnixSeconds() < Player().GameData->BuildingDeviceNextAdTime)
    return Toast::Show("LuckyRing/not_commercial_des");
  OfferToShorten();
}

// For gems or, where there are videos, for one of them.
void DragonEggUpgradeUIView::OfferToShorten() {
  int32_t prop = GlobalNumber(GlobalSetting::ForgeVideoPrice);
  int64_t count = GlobalNumber(GlobalSetting::ForgeVideoPrice, 1);
  if (prop == 0) return;

  auto watched = [] {
    Routines::Start(nullptr, AccelerateByVideo());
    EventManager::PushEvent("ads_rewarded_complete",
                            {{"level", Player().GameData->Level},
                             {"user_power", Player().AttributeInfo->BattleValue},
                             {"source", "ring_reduce_upgrade"}});
  };
  auto question = [] {
    int64_t left = Player().GetBuildingDeviceUpgradeEnd() - Time::UnixSeconds() - 1;
    return Localize(
        left >= kVideoSeconds ? "LuckyRing/reduce_upgrade_des" : "LuckyRing/finish_upgrade_des",
        Utils::GetTimeFormat(std::max<int64_t>(0, left)));
  };
  offer =
      AskUnlessSilenced({.costId = prop,
                         .cost = count,
                         .contentNow = question,
                         .onConfirm = [] { Commands::BuildingDeviceDiamondAccelerateUpgrade(); },
                         .onVideo = watched});
}
