#include "features/mine/MinecavesAutoDigManager.h"

#include "data/DataManager.h"
#include "engine/base/Time.h"
#include "features/mine/MineRequests.h"
#include "features/mine/MinecavesOpenUIView.h"
#include "features/mine/MinecavesShaft.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "net/Asker.h"
#include "net/RequestManager.h"
#include "records/Settings.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/common/KeepFilter.h"
#include "ui/common/Toast.h"

using namespace GameEventDef;

namespace {

constexpr double kFirstDigLead = 0.5;

// The setting holds an animation speed and an interval, then the same two with acceleration.
float DigPace(int32_t index) {
  auto paces = GlobalConfigManager::GetFloatValuesById(GlobalSetting::DigPace);
  float value = Utils::TryGetValue(paces, index);
  return value > 0 ? value : 1;
}

// A full screen above the mine hides it.
bool IsInSight(const MinecavesShaft& shaft) {
  auto* screen = shaft.node->GetInParents<UIContext>();
  return !screen || !screen->Group() || screen->Group()->Alpha() > 0;
}

}  // namespace

bool MinecavesAutoDigManager::CheckCondition(const TreasureData::TreasurePart& part,
                                             const TreasureAutoSetting& filter) {
  return KeepFilter::Passes(part, filter, filter.skillIndex);
}

void MinecavesAutoDigManager::StartAuto(MinecavesShaft& openShaft) {
  shaft = &openShaft;
  int32_t first = Mine::AutoSetting().isAccerlationChecked ? 2 : 0;
  animationSpeed = DigPace(first);
  _timeSpan = DigPace(first + 1);
  _timeStamp = Time::Game() - kFirstDigLead;
  _isAuto = true;
  findListener.Unregister();
  findListener = Events.Register(EVENT_MINECAVES_TEMP_UPDATE, [this] { OnDigCompleteHandler(); });
  Events.Raise(EVENT_MINECAVES_MAP_AUTO_STATE);
  OnDigCompleteHandler();
}

void MinecavesAutoDigManager::StopAuto() {
  _isAuto = isResting = false;
  findListener.Unregister();
  check.Stop();
  Events.Raise(EVENT_MINECAVES_MAP_AUTO_STATE);
}

void MinecavesAutoDigManager::Dispose() {
  StopAuto();
  Singleton::Dispose();
}

void MinecavesAutoDigManager::DoUpdate() {
  if (!_isAuto || Time::Game() - _timeStamp < _timeSpan) return;
  _timeStamp = Time::Game();
  if (!shaft || !IsInSight(*shaft) || !RequestManager::Instance().IsReconnected()) return;
  if (DataManager::Instance().GetPropsCount(Props::Hammer) < 1) {
    StopAuto();
    Toast::Show("Mine/no_hammers");
  } else if (!Mine::PendingPart() && !shaft->HasQueuedLines() && !shaft->IsScrolling()) {
    AskedBy digger(Asker::Poll);
    MineRequests::Instance().DigAnywhere([this] { StopAuto(); });
  }
}

void MinecavesAutoDigManager::OnDigCompleteHandler() {
  if (Mine::PendingPart() && !check.Running())
    check = Routines::Start(nullptr, CheckAllTreasurePart());
}

// Waits until the hammer rests and the mine is in sight, so that a find is seen before it is
// judged.
Routine MinecavesAutoDigManager::CheckAllTreasurePart() {
  auto isAtRest = [this] { return !shaft || (!shaft->IsDigUnderWay() && IsInSight(*shaft)); };
  co_await Until(isAtRest);
  while (Mine::Part part = Mine::PendingPart()) {
    bool isWanted = CheckCondition(*part, Mine::AutoSetting());
    if (isWanted) {
      co_await Reveal();
    } else {
      AskedBy digger(Asker::Poll);
      MineRequests::Instance().Discard([this] { StopAuto(); });
    }
    co_await Until(isAtRest);
    if (!Mine::IsPending(part)) continue;
    if (isWanted) {
      co_await Rest(part);
    } else {
      co_await Seconds(_timeSpan);  // the request was lost
    }
  }
}

// The mine has room for no other part until the player has decided.
Routine MinecavesAutoDigManager::Rest(Mine::Part part) {
  SetResting(true);
  auto isDecided = [part] { return !Mine::IsPending(part); };
  co_await Until(isDecided);
  SetResting(false);
}

void MinecavesAutoDigManager::SetResting(bool rests) {
  isResting = rests;
  Events.Raise(EVENT_MINECAVES_MAP_AUTO_STATE);
}

Routine MinecavesAutoDigManager::Reveal() {
  co_await AwaitTurn(shaft.Get(), Turn::Piece);
  Ref<UIContext> reveal = UIManager::Instance().Open<MinecavesOpenUIContext>(false);
  while (reveal) co_await NextFrame();
}
