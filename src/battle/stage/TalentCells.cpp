#include "battle/stage/TalentCells.h"

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "engine/scene/Node.h"
#include "records/Player.h"

namespace TalentCells {
namespace {

constexpr int32_t kCellsOfASide = 3;

template <class LevelOf>
void Fill(const Cells& cells, const List<int32_t>& ids, LevelOf levelOf) {
  for (size_t i = 0; i < cells.size(); ++i) {
    BattleTalent& cell = *cells[i];
    auto talent = i < ids.size() && ids[i] > 0 ? TalentData::GetTalentDetail(ids[i]) : nullptr;
    if (talent) cell.SetData(talent->ConfigId, levelOf(i, *talent));
    cell.ShowLayers(0);
    cell.node->SetActive(talent && cell.TalentConfig);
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
  Fill(cells, owned ? owned->InBattleTalents : List<int32_t>(),
       [](size_t, const TalentDetail& talent) { return talent.Level; });
}

void ShowOfMonster(const Cells& cells, const List<int32_t>& ids, const List<int32_t>& levels) {
  Fill(cells, ids,
       [&](size_t i, const TalentDetail&) { return i < levels.size() ? levels[i] : 0; });
}

}  // namespace TalentCells
