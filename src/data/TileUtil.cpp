#include "data/TileUtil.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/map/HexGrid.h"
#include "engine/scene/Node.h"
#include "foundation/ConfigManager.h"
#include "foundation/Lasting.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Toasts.h"
#include "records/Player.h"
#include "records/Profile.h"

namespace TileUtil {
namespace {

Ptr<DTO::MapStatus> mapStatus;

const Lasting lastingState{
    scheduleDetails,       Groups,           MyGroupId,        CurrentGroupId,
    HealingRoomInfo,       blackMarketItems, LastPosition,     DontShowAcceleratePopUp,
    DontShowActivityIntro, IsProtectingBoat, isProtectingDark, UnionIds,
    UnionPositions,        UnionTiles,       TileDict,         mapStatus};

const DTO::PlayerStatus* FindYou() { return mapStatus ? mapStatus->You.Get() : nullptr; }

// Shows the picture for the player's class, if the list has one.
bool ShowPictureOfClass(SpriteRenderer* renderer, const List<std::string>& keys, size_t index) {
  if (!renderer || index >= keys.size() || keys[index].empty()) return false;
  renderer->SetSprite(Assets::Sprite(keys[index]));
  return true;
}

}  // namespace

const Ptr<DTO::MapStatus>& MapStatus() { return mapStatus; }

void SetMapStatus(const Ptr<DTO::MapStatus>& status) {
  if (!status) return;
  mapStatus = status;
  for (auto& tile : status->Tiles) TileDict[tile->Position] = tile;
}

Ptr<DTO::TileDynamicData> GetTileDynamicData(Cell cell) {
  auto found = TileDict.find(GetTopPosition(cell));
  return found == TileDict.end() ? New<DTO::TileDynamicData>() : found->second;
}

int32_t GetUnionIndex(const std::string& unionId) {
  auto found = std::find(UnionIds.begin(), UnionIds.end(), unionId);
  return found == UnionIds.end() ? -1 : int32_t(found - UnionIds.begin());
}

std::vector<Cell> PathBetweenTiles(Cell from, Cell to, const std::string& unionId) {
  return HexMap::Get().Route(from, to, [&](const HexMap::Building& building) {
    return GetTileDynamicData(building.top)->UnionId == unionId;
  });
}

int32_t PlayerCurrentEnergy() { return mapStatus ? mapStatus->CurrentEnergy : 0; }

int32_t PlayerMaxEnergy() { return mapStatus ? mapStatus->MaxEnergy : 0; }

Cell PlayerCurrentPosition() { return FindYou() ? FindYou()->From : Cell{}; }

Cell PlayerCurrentDestination() { return FindYou() ? FindYou()->To : Cell{}; }

bool IsPlayerMoving() { return FindYou() && FindYou()->IsMoving(); }

bool IsOnBase() {
  auto* you = FindYou();
  if (!you || you->From != you->To || GetDragonType(you->From) != TileType::Base) return false;
  auto base = TileDict.find(you->From);
  return base != TileDict.end() && base->second->UnionId == Player().UnionId;
}

Vec2 PlayerWorldPosition() {
  return OwnMarchMarker ? OwnMarchMarker->ToWorld({}) : CellToWorld(PlayerCurrentPosition());
}

void Reset() {
  UnionPositions.clear();
  UnionTiles.clear();
  TileDict.clear();
}

void ForgetServer() {
  Reset();
  ClearCaches();
  mapStatus = nullptr;
  scheduleDetails = nullptr;
  Groups = nullptr;
  UnionIds = nullptr;
  HealingRoomInfo = nullptr;
  blackMarketItems = nullptr;
  MyGroupId = CurrentGroupId = "";
  LastPosition = {};
  DontShowAcceleratePopUp = IsProtectingBoat = isProtectingDark = false;
}

std::string ConvertSecondsToTimeRemaining(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  return Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::string ConvertSecondsToDaysRemaining(int64_t seconds) {
  constexpr int64_t kDay = 86'400;
  std::string clock = ConvertSecondsToTimeRemaining(seconds % kDay);
  return seconds < kDay ? clock : Format("{0:00}d {1}", seconds / kDay, clock);
}

Routine DelayCallback(std::function<bool()> condition, std::function<void()> action) {
  co_await Until(condition);
  action();
}

void ShowToast(Node* parent, const std::string& text, float duration) {
  Utils::ShowToastIn(parent, text, duration);
}

void UpdateIcon(const RoleDetailInfoData& profile, SpriteRenderer* background,
                SpriteRenderer* avatar, SpriteRenderer* frame) {
  constexpr int32_t kFirstRoleType = 10001;
  auto index = size_t(std::max(profile.RoleType, kFirstRoleType) - kFirstRoleType);
  auto& tables = ConfigManager::Instance();
  if (auto row = tables.Get<AppearanceConfig>(profile.Avatar))
    if (ShowPictureOfClass(avatar, row->Icon, index))
      ShowPictureOfClass(background, row->Border, index);
  if (auto row = tables.Get<AppearanceConfig>(profile.AvatarFrame))
    if (ShowPictureOfClass(frame, row->Icon, index)) frame->node->SetActive(true);
}

}  // namespace TileUtil
