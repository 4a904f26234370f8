#include "features/talents/TalentPickUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "features/talents/Talents.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Talents.h"
#include "records/Player.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ChoiceCount.h"

SCREEN_SOURCE(TalentPickUI)

namespace {

constexpr float kPickCloseDelay = 0.5f;

int32_t CountSeats() { return GetSeatCounet(Player().GameData->Level); }

}  // namespace

void TalentPickUIView::OnStart() {
  auto& inBattle = GetTalents().InBattleTalents;
  pickingTalents.assign(inBattle.begin(), inBattle.end());
  OkBtn->OnClick([this] { Confirm(); });
  ListContent.OnTap([this](const Ptr<TalentConfig>& row) { TogglePick(row->Id); });
  ListContent.OnFill([this](TalentItem& cell, auto& row) { cell.ShowSelected(IsPicked(row->Id)); });

  auto rows = Talents::ListRows();
  std::erase_if(rows, [](auto& row) { return GetTalents().GetLevel(row->Id) < 1; });
  std::ranges::sort(rows, [](auto& one, auto& other) { return Talents::IsRarer(*one, *other); });
  ListContent.Show(rows);
  UpdateSeats();
}

bool TalentPickUIView::IsPicked(int32_t id) const {
  return std::ranges::count(pickingTalents, id) > 0;
}

void TalentPickUIView::TogglePick(int32_t id) {
  if (IsPicked(id)) {
    std::erase(pickingTalents, id);
  } else if (int32_t(pickingTalents.size()) < CountSeats()) {
    pickingTalents.push_back(id);
  } else if (CountSeats() == 1) {
    pickingTalents = {id};
  } else {
    return Toast::Show("Talents/seats_taken");
  }
  ListContent.Refresh();
  UpdateSeats();
}

void TalentPickUIView::UpdateSeats() {
  auto taken = int32_t(pickingTalents.size());
  ChoiceCount::Show(*seatsText, Localize("Talents/seats", taken, CountSeats()),
                    taken == CountSeats());
}

// Talents are taken off first, which frees their seats.
void TalentPickUIView::Confirm() {
  List<int32_t> serverInUseTalents = GetTalents().InBattleTalents.Copy();
  for (int32_t id : serverInUseTalents)
    if (!IsPicked(id)) Commands::TakeoffTalent(id);
  for (int32_t id : pickingTalents)
    if (std::ranges::count(serverInUseTalents, id) == 0) Commands::SetupTalent(id);
  Utils::DelayInvoke(this, kPickCloseDelay, [this] { Close(); });
}
