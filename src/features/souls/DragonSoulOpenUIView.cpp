/*
 * Shows a pending dragon soul part, alone or beside the worn one, and passes the player's decision
 * on to BuildDragonSoulAuto. The screens keep the part they were opened with and compare it with
 * what is pending before they act, since the commands name no part. An outcome event closes them,
 * and so does a reload that brings a different part. With a worn part, the change in power decides
 * which button is advised and which choice needs a confirmation.
 */
#include "features/souls/DragonSoulOpenUIView.h"

#include "features/souls/BuildDragonSoulAuto.h"
#include "features/souls/Souls.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

COMPONENT_SOURCE(DrgonSoulInfo)
SCREEN_SOURCE(DragonSoulFirstOpenUI)
SCREEN_SOURCE(DragonSoulOpenUI)

using namespace GameEventDef;

namespace {

constexpr uint32_t kPowerGainColor = 0x9FE738, kPowerLossColor = 0xEA0002;

std::string SkillCountText(int32_t count) { return Format("{0}/4", count); }

struct ComparedRow {
  std::string name, text;
  // The value belongs to the part on show, the other to the part it is compared with. Equal
  // numbers mean no difference.
  double value = 0, other = 0;
};

// The attributes of a part, and after them what only the other one has, which would be lost.
std::vector<ComparedRow> RowsOf(const DragonSoulItemData& part, const Souls::Part& compared) {
  using Attribute = DragonSoulAttributeData;
  auto valueIn = [](const DragonSoulItemData& each, int32_t type) {
    auto attribute = FirstWith(&Attribute::AType, type, each.Attribute);
    return attribute ? attribute->Value : 0;
  };
  std::vector<ComparedRow> rows;
  auto addRow = [&](const Attribute& attribute, float other) {
    rows.push_back({Souls::AttributeName(attribute.AType), Souls::AttributeValueText(attribute),
                    attribute.Value, other});
  };
  // Without a part to compare, the value is compared with itself, so no row shows a gain or loss.
  for (auto& each : part.Attribute)
    addRow(*each, compared ? valueIn(*compared, each->AType) : each->Value);
  if (!compared) return rows;
  // A lost attribute is listed with 0. If the part has type 1 at 50 and the other has type 1 at 30
  // and type 2 at 20, the rows compare 50 with 30 and 0 with 20.
  for (auto& lost : compared->Attribute)
    if (!FirstWith(&Attribute::AType, lost->AType, part.Attribute))
      addRow({lost->AType, 0}, lost->Value);
  if (int32_t skill = compared->SkillId; skill > 0 && skill != part.SkillId) {
    // Taking off the other part costs its skill one count: at 3 the row reads "2/4" and compares 2
    // with 3.
    int32_t count = Souls::Owned().SkillLevel(skill);
    rows.push_back({Souls::SkillName(skill), SkillCountText(count - 1), count - 1., count + 0.});
  }
  return rows;
}

// Plain functions, because Decide and ActOrAsk take a bare function pointer. If another request is
// under way, the call ends in a toast.
void EquipNewSoul() { BuildDragonSoulAuto::Instance().EquipPendingPart(); }
void SellNewSoul() { BuildDragonSoulAuto::Instance().SellPendingPart(); }

}  // namespace

void DrgonSoulInfo::SetData(DragonSoulItemData& part, int32_t skillCount,
                            const Souls::Part& compared) {
  Souls::ShowPartIcon(part, Icon, IconBg);
  LvText->SetText(Utils::LevelText(part.Level));
  NameText->SetText(
      Localize("Common/tagged", Souls::QualityName(part.Quality), Souls::PartName(part)));
  Souls::PaintByQuality(NameText, part.Quality);
  ShowAttributes(part, compared);
  ShowSkill(part, skillCount);
  skillGain->SetActive(compared && compared->SkillId != part.SkillId);
  // The pending part's BattleValue is used as the change in power and may be negative. Without a
  // comparison 0 hides the display.
  ShowPower(compared ? part.BattleValue : 0);
}

void DrgonSoulInfo::ShowAttributes(const DragonSoulItemData& part, const Souls::Part& compared) {
  auto rows = RowsOf(part, compared);
  // The labels are fixed children: those left over are hidden, and there must be one for each row
  // that is to be seen.
  for (size_t i = 0; Node * each : attributeLabels->Children()) {
    each->SetActive(i < rows.size());
    if (!each->Active()) continue;
    const ComparedRow& row = rows[i++];
    auto* label = each->Get<DragonSoulInfoAttributeLabel>();
    label->LabelText->SetText(row.name);
    label->ValueText->SetText(row.text);
    label->Compare(row.value, row.other);
  }
}

void DrgonSoulInfo::ShowSkill(DragonSoulItemData& part, int32_t count) {
  auto skill = part.SkillId > 0 ? part.GetDragonSoulSkillConfig() : nullptr;
  MainSoulContainer->SetActive(bool(skill));
  if (!skill) return;
  skillIcon->SetSprite(skill->Icon);
  MainSoulText->SetText(Souls::SkillName(skill->Id));
  MainSoulCountText->SetText(Localize("Common/in_brackets", SkillCountText(count)));
  MainSoulDescText->SetText(Souls::SkillEffect(*skill, count));
}

void DrgonSoulInfo::ShowPower(int64_t change) {
  PowerObject->SetActive(change != 0);
  // Only a gain needs a sign added, as a negative number brings its own.
  PowerValueText->SetText((change > 0 ? "+" : "") + Utils::NumberToString(change));
  PowerValueText->SetColor(Color::Hex(change > 0 ? kPowerGainColor : kPowerLossColor));
  if (change < 0) PowerValueText->SetRing(4, Color::Hex(0xFFFFFF));
  PowerSkel->SetActive(change > 0);
  powerLoss->SetActive(change < 0);
}

void PendingSoulView::ShowPendingPart(const Souls::Part& worn) {
  // Shows the count as it would be after equipping. At a level of 2, a worn part with another
  // skill gives 3, while one with the same skill is merely replaced and leaves 2.
  bool addsOne = !worn || worn->SkillId != newData->SkillId;
  int32_t count = Souls::Owned().SkillLevel(newData->SkillId) + (addsOne ? 1 : 0);
  NewDragonInfo->SetData(*newData, std::max(count, 1), worn);

  AddGlobalEvent(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, [this] { Close(); });
  for (auto event : {EVENT_PLAYERDATA_INIT, EVENT_DRAGON_SOUL_RELOADED})
    AddGlobalEvent(event, [this] {
      // A reload that brings the same part leaves the screen open.
      if (!IsStillPending()) Close();
    });
}

bool PendingSoulView::IsStillPending() const {
  // Compared by content, because the same part may come back from the server as a new object.
  return Json::Write(Souls::Owned().PendingPart()) == Json::Write(newData);
}

void PendingSoulView::Decide(void (*action)()) {
  // Checked at the last moment, or the action would hit whatever part is pending by now.
  if (!IsStillPending()) return Close();
  action();
}

bool PendingSoulView::OnCloseTap() {
  Close();
  // The part stays pending, and the listeners learn that nothing was done with it.
  Events.Raise(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, Souls::Outcome::LeftPending);
  return true;
}

void DragonSoulFirstOpenUIView::OnStart() {
  if (!newData) return Close();
  ShowPendingPart(nullptr);
  // SetData has hidden the power, as there is nothing to compare. For a first part its whole value
  // is the gain.
  NewDragonInfo->ShowPower(newData->BattleValue);
  CommitBtn->OnClick([this] { Decide(EquipNewSoul); });
}

void DragonSoulOpenUIView::OnShow(Souls::Part worn, Souls::Part pending) {
  // Must run before OnStart, which closes the screen if either part is missing.
  oldData = worn;
  newData = pending;
}

void DragonSoulOpenUIView::OnStart() {
  if (!oldData || !newData) return Close();
  OldDragonInfo->SetData(*oldData, Souls::Owned().SkillLevel(oldData->SkillId));
  ShowPendingPart(oldData);

  int64_t gain = newData->BattleValue;
  // With a gain of 40, equipping goes ahead and selling asks first; with -40 it is the other way
  // round. At 0 neither asks, and selling is advised.
  CommitBtn->OnClick([=, this] { ActOrAsk(gain < 0, kBeforeWearing, EquipNewSoul); });
  SellBtn->OnClick([=, this] { ActOrAsk(gain > 0, kBeforeSelling, SellNewSoul); });

  Node* advised = (gain > 0 ? CommitBtn : SellBtn)->node;
  advised->Get<Image>()->SetSprite("button_primary");
  advised->GetInChildren<Text>()->SetColor(GetValue<Color>("onGold"));
  advised->SetLast();  // as for a found piece of equipment
}

void DragonSoulOpenUIView::OnHide() {
  // The question must not outlast the screen whose part it is about.
  if (confirmation) UIManager::Instance().Close(confirmation.Get());
}

void DragonSoulOpenUIView::ActOrAsk(bool isDoubtful, const char* question, void (*action)()) {
  if (!isDoubtful) return Decide(action);
  // A confirmation goes through Decide again, since the pending part may have changed while the
  // question was open.
  confirmation = AskUnlessSilenced({.saveKey = question,
                                    .content = Localize(question),
                                    .asker = this,
                                    .onConfirm = WhileOpen([=, this] { Decide(action); })});
}
