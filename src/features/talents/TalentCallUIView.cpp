#include "features/talents/TalentCallUIView.h"

#include "data/DataManager.h"
#include "engine/base/Preferences.h"
#include "features/talents/SummonPopups.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/config/Props.h"
#include "net/commands/Talents.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(TalentCallUI)
SCREEN_SOURCE(TalentGetUI)

namespace {

constexpr int32_t kFreeCalls = 2, kStrongCallTimes = 5;
constexpr float kLastCellSeconds = 0.5f;

std::string GetFreeCallsKey() { return "TalentFreeCallTimes" + Player().RoleId; }
int64_t GetTalentFreeCallTimes() { return Preferences::GetInt(GetFreeCallsKey(), kFreeCalls); }

// Tells the player when there are too few.
bool CheckFeathers(int32_t times) {
  bool hasEnough = Player().GetPropsCount(Props::Feather) >= times;
  if (!hasEnough) Toast::Show("Talents/no_feathers");
  return hasEnough;
}

}  // namespace

bool TalentCallUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "FreeBtnClick") {
    FreeBtnClick();
  } else if (operation == "CallBtnClick" || operation == "StrongCallBtnClick") {
    int32_t times = operation == "CallBtnClick" ? 1 : kStrongCallTimes;
    if (CheckFeathers(times)) Summon(times);
  } else if (operation == "TipBtnClick") {
    UIManager::Instance().Open<TalentCallDetailUIContext>();
  } else if (operation == "BagBtnClick") {
    Close();
  } else {
    if (operation == "Close") UIManager::Instance().Close<TalentMainUIContext>();
    return UIView::Invoke(operation, argument);
  }
  return true;
}

void TalentCallUIView::updateUI() {
  FreeText->SetText(Localize("Talents/free_times", GetTalentFreeCallTimes()));
}

void TalentCallUIView::Summon(int32_t times) {
  Commands::GetTalent(times, WhileOpen([](const List<Ptr<AssertUpdate>>& reply) {
                        UIManager::Instance().Open<TalentGetUIContext>(reply);
                      }));
}

// The server knows nothing of these draws, and gets the command of a paid one.
void TalentCallUIView::FreeBtnClick() {
  if (GetTalentFreeCallTimes() < 1) return Toast::Show("Talents/free_used_up");
  Commands::GetTalent(1,
                      [self = Ref<TalentCallUIView>(this)](const List<Ptr<AssertUpdate>>& reply) {
                        Preferences::SetInt(GetFreeCallsKey(), GetTalentFreeCallTimes() - 1);
                        if (!self) return;
                        self->updateUI();
                        UIManager::Instance().Open<TalentGetUIContext>(reply);
                      });
}

void TalentGetUIView::OnShow(List<Ptr<AssertUpdate>> reply) {
  reveal.Stop();
  reveal = Start(Reveal(reply));
}

Routine TalentGetUIView::Reveal(List<Ptr<AssertUpdate>> reply) {
  SetEnded(false);
  auto cells = TalentGetItem::MakeCells(ItemGrid, reply);
  for (size_t i = 0; i < cells.size(); ++i) {
    cells[i]->Reveal({.grows = true});
    co_await Seconds(i + 1 < cells.size() ? TalentGetItem::kRevealInterval : kLastCellSeconds);
  }
  SetEnded(true);
}

void TalentGetUIView::SetEnded(bool ended) {
  for (Node* each : {CallBtn.Get(), StrongCallBtn.Get(), CloseTips.Get()}) each->SetActive(ended);
  CloseBtn->SetInteractable(ended);
}

bool TalentGetUIView::Invoke(std::string_view operation, std::string_view argument) {
  if (operation == "CallBtnClick")
    SummonAgain(1);
  else if (operation == "StrongCallBtnClick")
    SummonAgain(kStrongCallTimes);
  else
    return UIView::Invoke(operation, argument);
  return true;
}

void TalentGetUIView::SummonAgain(int32_t times) {
  if (!CheckFeathers(times)) return Close();
  ItemGrid->DestroyChildren();
  Commands::GetTalent(times,
                      WhileOpen([this](const List<Ptr<AssertUpdate>>& reply) { OnShow(reply); }));
}
