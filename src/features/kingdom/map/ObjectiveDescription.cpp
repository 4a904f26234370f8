/*
 * Creates a label for each building that a status mentions and afterwards changes only what
 * differs. Energy and owner are updated separately, because the owner's name needs a guild card
 * that may arrive later. Each label remembers the owner it last asked for, ignores replies for any
 * other, and asks again on a later update if no card has come. The controller keeps the labels by
 * cell and passes each status on to them.
 */
#include "features/kingdom/map/ObjectiveDescription.h"

#include "data/TileUtil.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "engine/ui/Views.h"
#include "features/kingdom/map/MapTiles.h"
#include "features/kingdom/map/TileView.h"
#include "features/kingdom/panels/HandOrders.h"
#include "foundation/config/Guild.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(ObjectiveDescription)
COMPONENT_SOURCE(DescriptionController)

namespace {

constexpr double kCardRetryTime = 5;
// How far a label stands below the middle of its building, in cells, by type.
constexpr float kLabelDrop[] = {0.95f, 0.62f, 1.35f, 0.85f, 1.1f};

}  // namespace

ObjectiveDescription* ObjectiveDescription::Spawn(
    Node* parent, const DezariDozeror::DTO::ObjectiveDescriptionData& data) {
  auto* label = Views::Make("ObjectiveLabel", parent)->Get<ObjectiveDescription>();
  label->dragonNameTxt->SetText(data.dragonName);
  label->UpdateData(data.currentEnergy, data.unionId, data.maxEnergy);
  return label;
}

void ObjectiveDescription::UpdateData(int32_t currentEnergy, const std::string& unionId,
                                      int32_t maxEnergy) {
  bool isMaximumNew = maxEnergy != 0 && maxEnergy != _maxEnergy;
  // Stored before the energy is shown, since both the text and the bar read it. A new maximum
  // redraws them even if the energy is the same.
  if (isMaximumNew) _maxEnergy = maxEnergy;
  if (isMaximumNew || currentEnergy != shownEnergy) ShowEnergy(currentEnergy);
  // Asks at once for a new owner, but for the same one only while the name is missing and the
  // retry time has passed.
  if (unionId != ownerId || (!isOwnerNamed && Time::Real() >= nextAskTime)) ShowOwner(unionId);
}

void ObjectiveDescription::ShowEnergy(int32_t currentEnergy) {
  shownEnergy = currentEnergy;
  hpTxt->SetText(Format("{0}/{1}", currentEnergy, _maxEnergy));
  // Only the bar is clamped: 1200 of 1000 fills it, while the text still reads 1200/1000. An
  // unknown maximum of 0 leaves the bar empty.
  float share = _maxEnergy > 0 ? std::clamp(float(currentEnergy) / float(_maxEnergy), 0.f, 1.f) : 0;
  hpImg->SetFillAmount(share);
  // Exactly half still counts as the upper half: 450 of 1000 takes the first picture, 500 the
  // second.
  hpImg->SetSprite(share < 0.5f ? "bar_coral" : "bar_leaf");
}

void ObjectiveDescription::ShowOwner(const std::string& unionId) {
  ownerId = unionId;
  isOwnerNamed = false;
  nextAskTime = Time::Real() + kCardRetryTime;
  // The previous guild's plate must not stand there while the new card is awaited.
  guildPlate->node->SetActive(false);
  auto show = [this, unionId](const Ptr<DezariDozeror::DTO::DKUnionInfo>& card) {
    // The owner may have changed since this request, and a late reply would name the wrong guild.
    if (unionId != ownerId) return;
    isOwnerNamed = true;
    guildNameTxt->SetText(Texts::Literal(card->Name));
    guildPlate->SetColor(GuildColour(unionId));
    guildPlate->node->SetActive(!card->Name.empty());
  };
  TileUtil::UseUnionInfo(unionId, WhileOpen(show));
}

void DescriptionController::UpdateDescription(const DezariDozeror::DTO::MapStatus& status) {
  for (auto& tile : status.Tiles) {
    if (!HexMap::Get().BuildingAt(tile->Position)) continue;
    // A reference to the map's entry, created empty if new, so the assignment below stores the new
    // label.
    auto& label = objectiveDescriptions[tile->Position];
    if (label)
      label->UpdateData(tile->CurrentEnergy, tile->UnionId, tile->MaxEnergy);
    else
      label = SpawnDescription(*tile);
  }
}

void DescriptionController::ClearOwners() {
  for (auto& [cell, label] : objectiveDescriptions) label->ClearOwner();
}

ObjectiveDescription* DescriptionController::SpawnDescription(
    const DezariDozeror::DTO::TileDynamicData& tile) {
  int32_t type = TileUtil::GetDragonType(tile.Position);
  auto& row = Lookup<DezariDozerorObjectiveConfig>(type);
  DezariDozeror::DTO::ObjectiveDescriptionData data;
  data.dragonName = GuildWar::BuildingName(tile.Position);
  data.unionId = tile.UnionId;
  data.currentEnergy = tile.CurrentEnergy;
  // A new label has no earlier maximum to keep, so a 0 in the status is replaced by the configured
  // value.
  data.maxEnergy = tile.MaxEnergy == 0 && row ? row->MaxEnergy : tile.MaxEnergy;
  auto* label = ObjectiveDescription::Spawn(node, data);
  // The type is an index into kLabelDrop, so a further building type needs an entry there. For
  // type 2 and tiles 2 units apart, the label stands 1.35 * 2 = 2.7 units below the centre.
  label->node->SetPosition(TileUtil::GetObjectiveCenterPosition(tile.Position) -
                           Vec2{0, kLabelDrop[type] * TileUtil::FloatTileDistance()});
  return label;
}
