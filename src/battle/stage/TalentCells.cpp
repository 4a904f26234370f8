#include "battle/stage/TalentCells.h"

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "engine/scene/Node.h"
#include "records/Player.h"

namespace TalentCells {
namespace {

constexpr int32_t kCellsOfASide = 3;

template <class Show>
void Fill(const Cells& cells, const List<int32_t>& ids, Show show) {
  for (size_t i = 0; i < cells.size(); ++i) {
    BattleTalent& cell = *cells[i];
    bool isTaken = i < ids.size() && ids[i] > 0;
    if (isTaken) show(cell, i);
    cell.ShowLayers(0);
    cell.node->SetActive(isTaken && cell.TalentConfig);
  }
}

}  // namespace

Cells FindIn(Node* view) {
  Cells cells;
  for (int32_t slot = 0; slot < kCellsOfASide; ++slot)
    cells.push_back(view->Find("BattleTalent" + std::to_string(slot))->Get<BattleTalent>());
  return cells;
}

void ShowOfPlayer(const Cells& cells) {
  auto& owned = Player().Talent;
  List<int32_t> ids = owned ? owned->InBattleTalents : List<int32_t>();
  Fill(cells, ids,
       [&](BattleTalent& cell, size_t i) { cell.SetData(TalentData::GetTalentDetail(ids[i])); });
}

void ShowOfMonster(const Cells& cells, const List<int32_t>& ids, const List<int32_t>& levels) {
  // The level of a talent is 0 where it isn't known.
  Fill(cells, ids, [&](BattleTalent& cell, size_t i) {
    cell.SetData(ids[i], i < levels.size() ? levels[i] : 0);
  });
}

}  // namespace TalentCells
