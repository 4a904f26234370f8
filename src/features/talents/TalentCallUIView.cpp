#include "features/talents/TalentCallUIView.h"

#include "data/DataManager.h"
#include "engine/base/Preferences.h"
#include "features/talents/SummonPopups.h"
#include "features/talents/TalentMainUIView.h"
#include "foundation/config/Props.h"
#include "net/commands/Talents.h"
#include "records/Common.h"
#include "records/Player.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(TalentCallUI)
SCREEN_SOURCE(TalentGetUI)

namespace {

constexpr int32_t kFreeCalls = 2, kStrongCallTimes = 5;
constexpr float kLastCellSeconds = 0.5f;

std::string GetFreeCallsKey() { return "TalentFreeCallTimes" + Player().RoleId; }
int64_t GetTalentFreeCallTimes() { return Preferences::GetInt(GetFreeCallsKey(), kFreeCalls); }

}  // namespace

void TalentCallUIView::OnStart() {
  FreeBtn->OnClick([this] { FreeBtnClick(); });
  CallBtn->OnClick([this] { Summon(1); });
  StrongCallBtn->OnClick([this] { Summon(kStrongCallTimes); });
  TipBtn->OnClick(OpenScreen<TalentCallDetailUIContext>);
  BagBtn->OnClick([this] { Close(); });
  for (PriceLabel* price : {freePrice.Get(), callPrice.Get()}) price->ShowCost(Props::Feather, 1);
  strongCallPrice->ShowCost(Props::Feather, kStrongCallTimes);
  updateUI();
}

bool TalentCallUIView::OnCloseTap() {
  UIManager::Instance().Close<TalentMainUIContext>();
  return UIView::OnCloseTap();
}

void TalentCallUIView::updateUI() {
  FreeText->SetText(Localize("Talents/free_times", GetTalentFreeCallTimes()));
}

void TalentCallUIView::Summon(int32_t times) {
  if (!GetPropsCountIsMeet(Props::Feather, times, true)) return;
  Commands::GetTalent(times, [](const List<Ptr<AssertUpdate>>& reply) {
    UIManager::Instance().Open<TalentGetUIContext>(reply);
  });
}

// The server knows nothing of these draws, and gets the command of a paid one.
void TalentCallUIView::FreeBtnClick() {
  if (GetTalentFreeCallTimes() < 1) return Toast::Show("Talents/free_used_up");
  if (!GetPropsCountIsMeet(Props::Feather, 1, true)) return;
  Commands::GetTalent(1,
                      [self = Ref<TalentCallUIView>(this)](const List<Ptr<AssertUpdate>>& reply) {
                        Preferences::SetInt(GetFreeCallsKey(), GetTalentFreeCallTimes() - 1);
                        if (self) self->updateUI();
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
  for (Node* each : {CallBtn->node, StrongCallBtn->node, CloseTips.Get()}) each->SetActive(ended);
  CloseBtn->SetInteractable(ended);
}

void TalentGetUIView::OnStart() {
  CallBtn->OnClick([this] { SummonAgain(1); });
  StrongCallBtn->OnClick([this] { SummonAgain(kStrongCallTimes); });
  callPrice->ShowCost(Props::Feather, 1);
  strongCallPrice->ShowCost(Props::Feather, kStrongCallTimes);
}

void TalentGetUIView::SummonAgain(int32_t times) {
  if (!GetPropsCountIsMeet(Props::Feather, times, true)) return Close();
  ItemGrid->DestroyChildren();
  auto onReply = [self = Ref<TalentGetUIView>(this)](const List<Ptr<AssertUpdate>>& reply) {
    if (self) return self->OnShow(reply);
    UIManager::Instance().Open<TalentGetUIContext>(reply);
  };
  Commands::GetTalent(times, onReply);
}
