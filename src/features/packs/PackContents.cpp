/*
 * Answers what a pack holds and whether it suits the player, and draws its contents. Contents are
 * texts of an item id and a count, which are checked against feature unlocks and, for equipment,
 * against what the hero wears. The windows that sell packs use these helpers, so a change here
 * affects several of them.
 */
#include "features/packs/PackContents.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Views.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Words.h"
#include "records/Equipment.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/RewardPiece.h"
#include "ui/EquipmentProp.h"
#include "ui/common/PropsCells.h"
#include "ui/common/RewardUIView.h"

namespace {

// Weighs the flat attributes as the hero's power does.
int64_t MeasurePower(const EquipmentData& piece) {
  using enum BonusTypeEnum;
  // The rows follow the order of the enum from 10001 on, so a type of value 2 reads row 10003.
  // Adding or moving enum values shifts the rows that are read.
  auto weigh = [](BonusTypeEnum type) {
    constexpr int32_t kFirstRow = 10001;
    return Lookup<AttributeIconConfig>(kFirstRow + int32_t(type))->Power;
  };
  return piece.Attack * weigh(Attack) + piece.Hp * weigh(Hp) + piece.Defense * weigh(Defense) +
         piece.Speed * weigh(Speed);
}

bool IsWeakerThanWorn(const EquipmentData& piece) {
  // Only a worn piece with the same ConfigId is compared. Equal power doesn't count as weaker, and
  // without such a piece the answer is false.
  for (auto& [slot, worn] : Player().GameData->Equipments)
    if (worn && worn->ConfigId == piece.ConfigId) return MeasurePower(piece) < MeasurePower(*worn);
  return false;
}

}  // namespace

std::string PackWorthText(const RechargeConfig& row) {
  // Discount counts in hundredths, so 250 is passed on as 2.5.
  return FloatExtensions::ToPercentage(float(row.Discount) / 100);
}

std::string PackPicture(const RechargeConfig& row, size_t index) {
  return index < row.Imgs.size() ? row.Imgs[index] : "";
}

bool IsOfUse(std::string_view content) {
  int32_t id = 0;
  // Takes the part before the colon, so "10001:500" gives 10001. A text without a colon is read
  // whole.
  Utf8::ParseNumber(content.substr(0, content.find(':')), id);
  auto& item = Lookup<PropsConfig>(id);
  // An item without a row, or with an UnlockId of 0, isn't bound to a feature and passes.
  return !item || item->UnlockId == 0 || DataManager::Instance().IsUnlock(Feature(item->UnlockId));
}

bool IsPackOfUse(const RechargeConfig& row) {
  // A free pack passes even when its contents are still locked. A priced one needs every item to
  // be of use.
  return row.NowPrice == 0 || std::ranges::all_of(row.DropItem, IsOfUse);
}

std::vector<List<std::string>> PackOptions(const RechargeConfig& row) {
  std::vector<List<std::string>> slots;
  for (auto& options : row.Value) {
    // The slot is added before its options are checked, so a slot with nothing usable stays as an
    // empty list and the positions still match row.Value.
    auto& usable = slots.emplace_back();
    for (auto& option : Utils::SplitStringIntoList('|', options))
      if (IsOfUse(option)) usable.push_back(option);
  }
  return slots;
}

bool ShouldOfferFirstPack() {
  int32_t id = Player().FirstPackId;
  if (id == 0) return false;  // none is on offer
  auto& pack = Lookup<RechargeConfig>(id);
  // One weaker piece is enough to hold the pack back. Contents that aren't equipment never do.
  return pack && std::ranges::all_of(RewardList(pack->DropItem), [](auto& content) {
           auto& item = Lookup<PropsConfig>(content->itemId);
           return !item || !IsPieceOfEquipment(*item) || !IsWeakerThanWorn(*PieceOfItem(*item));
         });
}

void ShowPackRewards(const char* titleKey, const RewardList& granted) {
  if (!granted.empty()) ShowRewards(granted, Localize(titleKey));
}

void ShowPackContents(Node* container, const List<std::string>& texts, PackCellLook look) {
  container->DestroyChildren();
  for (auto& reward : RewardList(texts)) {
    // A piece's cell arrives in a later frame, so each cell has its place kept for it.
    Node* place = Views::Make("PackCellPlace", container);
    auto& item = Lookup<PropsConfig>(reward->itemId);
    if (item && IsPieceOfEquipment(*item)) {
      Utils::AddEquipmentProp(place, item);
      continue;
    }
    Node* cell = Views::Make("PropsWithAnim", place);
    if (look == PackCellLook::Plain) {
      cell->Get<PropsWithAnim>()->SetPlain(reward->itemId, reward->itemCount);
    } else {
      cell->Get<PropsWithAnim>()->SetData(reward->itemId, reward->itemCount);
    }
    // Both Nameless and Plain hide the name. They differ in how the cell is filled above.
    cell->Find("Name")->SetActive(look == PackCellLook::Named);
  }
}
