/*
 * Builds an icon for each configured building, colours it by owner and turns taps on the overview
 * into a request to go to a building. The first tap on an icon stores its cell and puts the button
 * beside it; a tap on the button then raises the event with that stored cell. Taps arrive as
 * screen points and are turned into world points by the big map's camera before any hit test. The
 * viewport frame works apart from this and follows its camera each late frame.
 */
#include "features/kingdom/map/Minimap.h"

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/map/MapGestures.h"
#include "features/kingdom/map/MapTiles.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Guild.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DKMinimapItem)
COMPONENT_SOURCE(Minimap)
COMPONENT_SOURCE(MinimapViewport)

namespace {

constexpr double kShortestTapGap = 0.1;
constexpr uint32_t kUnownedColour = 0x8583A3;
constexpr float kDiscShare = 0.9f;  // its edge lies under the sign's ring

Vec2 WorldSizeOf(const SpriteRenderer& picture) {
  return picture.node->World().Direction(picture.Size()) / Screen::kWorldUnit;
}

// The hit area is a circle as wide as the picture, whatever its height: a picture 2 world units
// wide is hit less than 1 unit from its node.
bool Covers(const SpriteRenderer& picture, Vec2 worldPoint) {
  return (worldPoint - picture.node->Position()).Length() < WorldSizeOf(picture).x / 2;
}

}  // namespace

void DKMinimapItem::Init(std::string_view picture) {
  SetSprite(Assets::Sprite(picture));
  ShowOwner("");
}

bool DKMinimapItem::CheckOnClick(Vec2 worldPoint) const { return Covers(*this, worldPoint); }

void DKMinimapItem::ShowOwner(const std::string& unionId) {
  ownerColour = unionId.empty() ? Color::Hex(kUnownedColour) : GuildColour(unionId);
  node->Touch();
}

void DKMinimapItem::PaintFree(Painter& painter) {
  // Half the side of the disc's square: a picture of 100 by 100 gets one from -45 to 45. The disc
  // is painted before the icon and so lies beneath it.
  Vec2 reach = Size() * kDiscShare / 2;
  if (disc) painter.Picture(*disc, {-reach.x, -reach.y, reach.x * 2, reach.y * 2}, ownerColour);
  SpriteRenderer::PaintFree(painter);
}

void Minimap::Init(Camera* bigMapCamera, FingerTap* fingerTap) {
  for (auto& building : HexMap::Get().Buildings()) {
    auto& row = Lookup<DezariDozerorObjectiveConfig>(building.type);
    // A building without a configured objective gets no icon, so later calls for its cell must
    // allow for a missing entry.
    if (!row) continue;
    Node* icon = Views::Make("minimap_icon", icons);
    icon->SetPosition(TileUtil::GetObjectiveCenterPosition(building.top, node->Get<HexGrid>()));
    icon->Get<DKMinimapItem>()->Init(row->Name);
    items[building.top] = icon->Get<DKMinimapItem>();
  }
  fingerTap->OnScreen.Add(WhileOpen([this, bigMapCamera](Vec2 point) {
    if (isMiniMap) HandleTap(bigMapCamera->ScreenToWorld(point));
  }));
}

void Minimap::SetIsMiniMap(bool on) {
  isMiniMap = on;
  // The button belongs to the overview alone, where taps are handled; left active, it would stay
  // on screen without reacting.
  if (!on) goBtn->node->SetActive(false);
}

void Minimap::ShowOwner(Cell building, const std::string& unionId) {
  if (auto item = items.find(building); item != items.end()) item->second->ShowOwner(unionId);
}

void Minimap::UpdateMinimapIndicator() {
  auto& status = TileUtil::MapStatus();
  bool isShown = !TileUtil::TileDict().empty() && status && status->You &&
                 !TileUtil::IsPlayerMoving() && TileUtil::CurrentGroupId() == TileUtil::MyGroupId();
  indicator->SetActive(isShown);
  if (!isShown) return;
  indicator->SetPosition(TileUtil::GetObjectiveCenterPosition(TileUtil::PlayerCurrentPosition(),
                                                              node->Get<HexGrid>()) +
                         TileUtil::VectorTileDistance() / 2);
}

void Minimap::HandleTap(Vec2 worldPoint) {
  if (Time::Real() - lastTapTime < kShortestTapGap)
    return Toast::Show("DezariDozeror/dk_click_limit");
  // Set only for accepted taps, so refused ones do not prolong the wait.
  lastTapTime = Time::Real();
  // The button is tested before the icons because it overlaps the icon it belongs to. Otherwise a
  // tap on it could select an icon again instead of raising the event.
  if (goBtn->node->ActiveSelf() && Covers(*goBtn.Get(), worldPoint))
    return Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_CLICK_OBJECTIVE, currentPosition);

  // Hidden first, so that a tap beside all icons withdraws the offer.
  goBtn->node->SetActive(false);
  for (auto& [cell, item] : items) {
    if (!item->CheckOnClick(worldPoint)) continue;
    currentPosition = cell;
    goBtn->node->SetActive(true);
    goBtn->node->SetPosition(Vec2(item->node->Position()) +
                             WorldSizeOf(*goBtn.Get()) * Vec2{0.125f, 0.437f});
    return;
  }
}

void MinimapViewport::OnLateFrame() {
  Vec2 min = mainCamera->ViewportToWorld({0, 0}), max = mainCamera->ViewportToWorld({1, 1});
  auto* line = node->Get<WorldLine>();
  // Points 0 and 2 are the opposite corners, which settle the whole rectangle, so the line is
  // rebuilt only when the view has changed. The fifth point repeats the first to close the frame.
  if (auto& drawn = line->Points(); !drawn.empty() && drawn[0] == min && drawn[2] == max) return;
  line->SetPoints({min, {max.x, min.y}, max, {min.x, max.y}, min});
}
