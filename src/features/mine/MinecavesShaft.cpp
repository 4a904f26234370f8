#include "features/mine/MinecavesShaft.h"

#include <algorithm>
#include <cmath>

#include "features/mine/MineRequests.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(MinecavesGrid)
COMPONENT_SOURCE(MinecavesShaft)

using TreasureData::kColumns;
using TreasureData::kEmptyLand;
using TreasureData::kRows;

namespace {

constexpr float kGridSize = 150, kScrollSeconds = 0.3f, kWheelDegreesPerRow = 30;
constexpr float kBurstSeconds = 0.12f;

// The strip is tiled, and a tile longer than its window at either end.
void SlideStrip(Image* strip, float distance) {
  float tile = strip->Sprite() ? strip->Sprite()->size.y : 0;
  if (tile <= 0) return;
  strip->node->SetAnchoredPosition({strip->node->AnchoredPosition().x, std::fmod(distance, tile)});
}

}  // namespace

void MinecavesGrid::OnBind() {
  ElementHost::OnBind();
  btnGrid->OnClick([this] { Dig(); });
  btnEmpty->OnClick([this] { OnBtnEmptyHandler(); });
}

bool MinecavesGrid::CanBeDug() const { return _clickAction && _status && _gridType != kEmptyLand; }

void MinecavesGrid::Dig() {
  if (CanBeDug()) _clickAction(_x, _y);
}

void MinecavesGrid::SetData(int32_t x, int32_t y, const Ptr<TreasureData::TreasureGridData>& data,
                            ClickAction onClick) {
  _x = x;
  _y = y;
  node->SetName(Format("grid_{0}_{1}", x, y));
  _clickAction = std::move(onClick);
  _status = data && data->Status;
  if (data || _gridType == 0) SetGridType(data ? data->Id : kEmptyLand);
  ShowState();
}

void MinecavesGrid::SetGridType(int32_t type, float burstDelay) {
  if (type == _gridType) return;
  if (_gridType > kEmptyLand) Burst(burstDelay);
  _gridType = type;
  auto& row = Lookup<TreasureExcavateConfig>(type);
  _costHammer = row ? row->CostHammer : 0;
  imgGrid->node->SetActive(bool(row));
  if (row) imgGrid->SetSprite(row->Icon);
  ShowState();
}

void MinecavesGrid::Unbind() {
  node->SetName("grid");
  _clickAction = nullptr;
  _gridType = 0;
  burst.Finish();
}

void MinecavesGrid::Burst(float delay) {
  burst.Stop();
  imgBroken->SetSprite(imgGrid->Sprite());
  imgBroken->node->SetActive(true);
  imgBroken->node->SetLocalScale(1);
  burst = Tween::Scale(imgBroken->node, 0.f, kBurstSeconds).Delay(delay).OnComplete([this] {
    imgBroken->node->SetActive(false);
  });
}

void MinecavesGrid::ShowState() {
  bool isRock = _gridType != kEmptyLand;
  btnGrid->node->SetActive(isRock);
  btnGrid->SetInteractable(_status);
  imgOpen->SetActive(_status);
  btnEmpty->node->SetActive(!isRock || !_status);
  imgCover->SetActive(isRock);
}

void MinecavesGrid::OnBtnEmptyHandler() {
  // The find lies on an empty place, and waits for the player's choice.
  if (Mine::PendingPart() && _clickAction) return _clickAction(_x, _y);
  Toast::Show(_costHammer > 0 ? "Mine/covered" : "Mine/empty_land");
}

void MinecavesShaft::Rebuild() {
  scroll.Stop();
  while (!_gridQueue.empty()) RemoveLine();
  nextLine = queuedLines = 0;
  RecycleRemoved();
  for (int32_t row = 0; row < kRows; ++row) AddLine();
  ShowDepth(0);
  OnUpdateGridsHandler();
  gridEffect->Clear();
}

void MinecavesShaft::QueueLines(int32_t count) {
  queuedLines = std::min(queuedLines + std::clamp(count, 0, kRows), kRows);
}

void MinecavesShaft::DoAddLine() {
  if (queuedLines > 0) {
    scroll.Finish();
    for (; queuedLines > 0; --queuedLines) {
      RemoveLine();
      AddLine();
    }
    scroll = Tween::To(
                 this, [this] { return depth; }, [this](float rows) { ShowDepth(rows); },
                 float(nextLine - kRows), kScrollSeconds)
                 .Ease(Ease::Linear)
                 .OnComplete([this] { RecycleRemoved(); });
  }
  OnUpdateGridsHandler();
}

bool MinecavesShaft::IsDigUnderWay() const {
  return hammer->IsSwinging() || MineRequests::Instance().IsWaiting();
}

MinecavesGrid* MinecavesShaft::GridAt(int32_t x, int32_t y) const {
  bool isInside = x >= 0 && x < kColumns && y >= 0 && y < kRows && !_gridQueue.empty();
  return isInside ? _gridQueue[size_t(y * kColumns + x)] : nullptr;
}

void MinecavesShaft::ShowVines(std::string_view sprite) {
  rawPetal_0->SetSprite(sprite);
  rawPetal_1->SetSprite(sprite);
}

void MinecavesShaft::AddLine() {
  for (int32_t column = 0; column < kColumns; ++column) {
    Node* grid = spareGrids.Take();
    grid->SetAnchoredPosition(Vec2(float(column), float(-nextLine)) * kGridSize);
    _gridQueue.push_back(grid->Get<MinecavesGrid>());
  }
  ++nextLine;
}

void MinecavesShaft::RemoveLine() {
  for (int32_t column = 0; column < kColumns; ++column) {
    _gridQueue.front()->Unbind();
    _removeList.push_back(_gridQueue.front());
    _gridQueue.pop_front();
  }
}

void MinecavesShaft::RecycleRemoved() {
  for (MinecavesGrid* grid : _removeList) spareGrids.Return(grid->node);
  _removeList.clear();
}

void MinecavesShaft::OnUpdateGridsHandler() {
  for (int32_t y = 0; y < kRows; ++y) {
    auto line = Utils::TryGetValue(Mine::Owned().TreasureMap, y);
    for (int32_t x = 0; x < kColumns; ++x)
      GridAt(x, y)->SetData(x, y, Utils::TryGetValue(line, x), OnGridClick);
  }
}

void MinecavesShaft::ShowDepth(float rows) {
  depth = rows;
  float distance = rows * kGridSize;
  gridContent->SetAnchoredPosition({0, distance});
  effectContent->SetAnchoredPosition({0, distance});
  wheel_1->SetLocalRotation(rows * kWheelDegreesPerRow);
  wheel_2->SetLocalRotation(-rows * kWheelDegreesPerRow);
  for (Image* rising : {rawPetal_0.Get(), line1_0.Get(), line2_1.Get()})
    SlideStrip(rising, distance);
  for (Image* sinking : {rawPetal_1.Get(), line1_1.Get(), line2_0.Get()})
    SlideStrip(sinking, -distance);
}
