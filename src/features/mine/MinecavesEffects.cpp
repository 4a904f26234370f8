/*
 * Plays what the player sees of a dig: the hammer's swing, the block's burst with its find, and a
 * row of icons that flies to a target. The hammer notes when its blow will land, and that wait is
 * meant to be passed to Play as its delay, so that rock and hammer agree. Play only stores the
 * find; the burst animation brings it out later through its "items" event. Completion callbacks
 * hide the figures and return the flying icons to their pool.
 */
#include "features/mine/MinecavesEffects.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "features/mine/MinecavesAutoDigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Delays.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(MinecavesHammer)
COMPONENT_SOURCE(MinecavesAssetItem)
COMPONENT_SOURCE(MinecavesGridEffect)
COMPONENT_SOURCE(RuneYunFlight)

namespace {

constexpr float kHammerStrikeSeconds = 0.26f, kFindFlightSeconds = 0.5f, kAssetRise = 20;

void PlayAtDigSpeed(SkeletonGraphic* figure, std::string_view animation) {
  figure->node->SetActive(true);
  figure->State().SetTimeScale(MinecavesAutoDigManager::Instance().AnimationSpeed());
  figure->State().Play(0, animation, false);
}

void ShowAtOrigin(Node* icon) {
  // An earlier flight would go on moving the icon and hide it on arrival, even though it now shows
  // a new find.
  Tweens::StopAll(icon);
  icon->SetAnchoredPosition({});
  icon->SetActive(true);
}

void HideAfter(Tween flight, Node* icon) {
  flight.OnComplete([icon] { icon->SetActive(false); });
}

}  // namespace

void MinecavesHammer::OnStart() {
  swing->State().onComplete.Add([this](const SkeletonEvent&) { swing->node->SetActive(false); });
}

void MinecavesHammer::ShowHammer(const Node& grid) {
  node->SetAnchoredPosition(grid.AnchoredPosition());
  PlayAtDigSpeed(swing, "eff");
  // Needs the time scale that PlayAtDigSpeed has just set: at scale 2 the blow lands after 0.13
  // seconds instead of 0.26.
  strikeTime = Time::Game() + kHammerStrikeSeconds / swing->State().TimeScale();
}

float MinecavesHammer::SecondsUntilStrike() const {
  return float(std::max(strikeTime - Time::Game(), 0.0));
}

bool MinecavesAssetItem::SetData(int32_t id, int64_t count) {
  auto& row = Lookup<PropsConfig>(id);
  if (!row) return false;
  imgIcon->SetSprite(row->Icon);
  txtCount->SetText(Format("+{0}", count));
  return true;
}

void MinecavesGridEffect::OnStart() {
  box->State().onComplete.Add([this](const SkeletonEvent&) { box->node->SetActive(false); });
  box->State().onEvent.Add([this](const SkeletonEvent& event) {
    if (event.name == "items") ShowFind();
  });
}

void MinecavesGridEffect::Play(const Node& grid, Find find, float delay) {
  // Cancels a burst that is still waiting and drops its find, so that two digs in quick succession
  // don't mix.
  Clear();
  node->SetAnchoredPosition(grid.AnchoredPosition());
  waiting = std::move(find);
  delayedBlast = Utils::DelayInvoke(this, delay, [this] { Blast(); });
}

void MinecavesGridEffect::FlyPartTo(TreasureData::TreasurePart& part, const Node& slot) {
  // If the "items" event comes after this, ShowFind must not put the part back on the block.
  waiting.part = nullptr;
  ShowPart(part);
  HideAfter(Tween::Position(partIcon->node, slot.Position(), kFindFlightSeconds), partIcon->node);
}

void MinecavesGridEffect::HidePart() {
  waiting.part = nullptr;
  partIcon->node->SetActive(false);
}

void MinecavesGridEffect::Clear() {
  delayedBlast.Stop();
  waiting = {};
  for (Node* each : {box->node, partIcon->node, assetItem->node}) each->SetActive(false);
}

void MinecavesGridEffect::Blast() {
  PlayAtDigSpeed(box, "fire7");
  AudioManager::Instance().PlaySound(Sound::Dig);
}

void MinecavesGridEffect::ShowFind() {
  if (waiting.asset) ShowAsset();
  if (!waiting.part) return;
  ShowPart(*waiting.part);
  AudioManager::Instance().PlaySound(Sound::Draw);
}

void MinecavesGridEffect::ShowPart(TreasureData::TreasurePart& part) {
  ShowAtOrigin(partIcon->node);
  Mine::ShowPartIcon(part, partIcon);
}

void MinecavesGridEffect::ShowAsset() {
  // An item without a row stays hidden, as Clear left it.
  if (!assetItem->SetData(waiting.asset->Id, waiting.asset->Count)) return;
  Node* icon = assetItem->node;
  ShowAtOrigin(icon);
  auto& target = waiting.assetTarget;
  HideAfter(target ? Tween::Position(icon, target->Position(), kFindFlightSeconds)
                   : Tween::AnchoredPosition(icon, {0, kAssetRise}, kFindFlightSeconds),
            icon);
}

void RuneYunFlight::FlyTo(const Node& runeYunTarget) {
  // With 3 and 10 this gives 3 to 9 icons.
  int32_t count = Random::Range(minCount, maxCount);
  for (int32_t i = 0; i < count; ++i) {
    Node* icon = _runeYunPool.Take();
    // Centres the row: four icons of width 100 stand at -150, -50, 50 and 150.
    icon->SetAnchoredPosition({runYunItemSize.x * (float(i) - float(count - 1) / 2), 0});
    // The icons leave one after the other: with the default times the third starts after 0.2
    // seconds and lands after 1.0.
    Tween::Position(icon, runeYunTarget.Position(), runeYunFlyDuration)
        .Delay(runeYunStayTime * float(i))
        .OnComplete([this, icon] { _runeYunPool.Return(icon); });
  }
}
