/*
 * Draws the altar where soul parts are built, and turns taps and game events into dialogs or calls
 * on BuildDragonSoulAuto. A newly created part is kept in TempData and animated in; if the builder
 * awaits a decision, a dialog asks about the part. The outcome comes back as an event to
 * OpenAction(), which plays the matching animation. RunAnimation() then redraws from
 * Souls::Owned() and calls Advance() on the builder, in that order. Reload events skip their
 * redraw while isAnimating is set.
 */
#include "features/souls/DragonSoulTabView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/souls/BuildDragonSoulAuto.h"
#include "features/souls/DragonSoulAutoOpenUIView.h"
#include "features/souls/DragonSoulOpenUIView.h"
#include "features/souls/DsArouseUIView.h"
#include "features/souls/SoulDetailViews.h"
#include "features/souls/Souls.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "progress/UnlockItem.h"
#include "progress/UnlockManager.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "records/Settings.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeOverview.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(DragonSoulTabView)
SCREEN_SOURCE(DragonSoulUI)

using namespace GameEventDef;

namespace {

// Each attribute has a text in the view that is named like its key.
constexpr struct {
  const char* key;
  BonusTypeEnum type;
} AttributeTextGroup[] = {{"attack", BonusTypeEnum::Attack},
                          {"life", BonusTypeEnum::Hp},
                          {"defense", BonusTypeEnum::Defense},
                          {"speed", BonusTypeEnum::Speed},
                          {"life_steal", BonusTypeEnum::SuckBlood},
                          {"dodge", BonusTypeEnum::Miss},
                          {"life_steal_res", BonusTypeEnum::AntSuckBlood},
                          {"dodge_res", BonusTypeEnum::AntMiss},
                          {"combo", BonusTypeEnum::Combo},
                          {"stun", BonusTypeEnum::Stun},
                          {"combo_res", BonusTypeEnum::AntCombo},
                          {"stun_res", BonusTypeEnum::AntStun},
                          {"counter", BonusTypeEnum::Counter},
                          {"critical", BonusTypeEnum::Crit},
                          {"counter_res", BonusTypeEnum::AntCounter},
                          {"crit_dmg_res", BonusTypeEnum::AntCrit}};

BuildDragonSoulAuto& Builder() { return BuildDragonSoulAuto::Instance(); }

void ArouseBtnClick() { UIManager::Instance().Open<DsArouseUIContext>(); }

// The card is a second way to the automatic build.
void ExplainAutoLock() {
  std::string conditions = UnlockManager::Instance().GetUnlockLimitText(Feature::AutoSouls);
  std::ranges::replace(conditions, '\n', ' ');
  Toast::ShowToast(Localize("Souls/or_open", conditions, Cards::NameOf(Cards::kFirstLifelong)), 2);
  BackpackPropsGuideUIView::OpenPrivileges();
}

}  // namespace

// An activation before OnStart() does nothing, because the cells are not gathered yet; OnStart()
// calls ShowTab() itself.
void DragonSoulTabView::OnActivate() {
  if (isStarted) ShowTab();
}

void DragonSoulTabView::OnDeactivate() {
  StopAnimation();
  Events.Raise(EVENT_DRAGON_SOUL_TAB_ENABLE, false);
}

void DragonSoulTabView::OnStart() {
  isStarted = true;
  slots->EachInChildren<DragonSoulItem>([this](auto* cell) { SoulItems.push_back(cell); });
  CenterLocalPos4NewSoul = NewItem->node->AnchoredPosition();

  NewItem->OnTap([this] { ShowOpenDialog(); });
  UpgradeBtn->OnClick([this] { UpgradeBtnClick(); });
  AutoBtn->OnClick([this] { AutoBtnClick(); });
  ArouseBtn->OnClick(ArouseBtnClick);
  TipsBtn->OnClick(OpenScreen<DsAttributeDetailUIContext>);
  MainSoulLabelContainer.OnTap(MainSoulLabel::OpenBestPart);
  autoLock->Get<UnlockItem>()->RemoveLockBtnListener();
  LockingClickBtn->OnClick(ExplainAutoLock);
  RefreshSkel->State().onComplete.Add([this](auto&) { RefreshSkel->node->SetActive(false); });

  Subscribe();
  // Covers a lifelong card that the player owned before this view began to listen for purchases.
  updateRightText(Souls::kLifelongCard);
  ShowTab();
}

void DragonSoulTabView::Subscribe() {
  AddGlobalEvent(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION,
                 [this](Souls::Outcome outcome) { OpenAction(outcome); });
  AddGlobalEvent(EVENT_DRAGON_SOUL_EVENT_AUTO_ACTION, [this] { AutoAction(); });
  AddGlobalEvent(EVENT_DRAGON_SOUL_LEVEL, [this] { UpdateLevel(); });
  AddGlobalEvent(EVENT_DRAGON_SOUL_EXP, [this] { UpdateExp(true); });
  AddGlobalEvent(EVENT_DRAGON_SOUL_ATTR_INGO_UPDATE, [this] { updateAttr(); });
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD, [this](int32_t card) { updateRightText(card); });
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY,
                 [this] { updateRightText(Souls::kLifelongCard); });
  AddGlobalEvent(EVENT_DRAGON_SOUL_NEW_CREATED, [this](const Souls::Part& part) {
    // A new part has not been put off yet, so an earlier postponement must not keep the automatic
    // mode resting.
    isPutOff = false;
    TempData = part;
    Animate(GenerateNewSoul(part));
  });
  AddGlobalEvent(EVENT_DRAGON_SOUL_AUTO_CHANGED, [this] { ShowSwitch(); });
  // An animation draws the state when it ends.
  for (auto event : {EVENT_DRAGON_SOUL_RELOADED, EVENT_PLAYERDATA_INIT})
    AddGlobalEvent(event, [this] {
      if (!isAnimating) updateUI();
    });
}

void DragonSoulTabView::ShowTab() {
  updateUI();
  ShowSwitch();
  if (Builder().AwaitsDecision()) CheckTemp();
  Events.Raise(EVENT_DRAGON_SOUL_TAB_ENABLE, true);
}

void DragonSoulTabView::updateUI() {
  updateSoulLabel();
  updateAttr();
  UpdateLevel();
  SetNewItem();
  cost->ShowCost(Props::SoulEmber, 1);
}

void DragonSoulTabView::SetNewItem() {
  // A running tween would go on moving or scaling the item after the reset below. The flight to a
  // slot leaves it off-centre, and an interrupted entrance can leave it at a partial scale.
  Tweens::StopAll(NewItem->node);
  NewItem->node->SetAnchoredPosition(CenterLocalPos4NewSoul);
  NewItem->node->SetLocalScale(1);
  TempData = Souls::Owned().PendingPart();
  NewItem->SetData(TempData);
}

void DragonSoulTabView::updateSoulLabel() {
  for (auto& cell : SoulItems) cell->SetData(Souls::WornPart(cell->Type));
  std::vector<Ptr<DragonSoulSkillData>> skills;
  // MainSoulLabel::Show() uses the skill's config row without a check, so skills that have no row
  // are dropped here.
  for (auto& skill : Souls::Owned().DragonSoulSkillData)
    if (Lookup<DragonSoulSkillConfig>(skill->SkillId)) skills.push_back(skill);
  MainSoulLabelContainer.Show(skills);
  noMainSoul->SetActive(skills.empty());
}

void DragonSoulTabView::updateAttr() {
  for (auto& [key, type] : AttributeTextGroup) {
    std::string value = AttributeOverview::ValueText(Souls::Owned().AttributeInfo, type);
    node->Find(key)->Get<Text>()->SetText(Localize(
        "Common/labelled", Texts::Get("CharacterAttributes", key), Format("<b>{0}</b>", value)));
  }
}

void DragonSoulTabView::UpdateLevel() {
  SoulLevelText->SetText(Utils::LevelText(Souls::Owned().Level));
  UpdateExp(false);
}

void DragonSoulTabView::UpdateExp(bool animated) {
  auto& level = Lookup<DragonSoulLevelConfig>(Souls::Owned().Level);
  // Without a config row for the level, needed is 0 and the bar stays empty, which also avoids a
  // division by zero. With 30 of 120 the share is 0.25.
  int64_t exp = Souls::Owned().TotalExp, needed = level ? level->LevelupExp : 0;
  ProgressText->SetText(Format("{0}/{1}", exp, needed));
  float share = needed > 0 ? float(exp) / float(needed) : 0;
  auto fill = [this](float value) { ProgressBar->SetValueSilently(value); };
  expTween.Stop();
  if (!animated) return fill(share);
  expTween =
      Tween::To(ProgressBar.Get(), [this] { return ProgressBar->Value(); }, fill, share, 0.2f);
}

// There is room for only one part, so the automatic build can't go on beside a part that was put
// off.
bool DragonSoulTabView::IsAutoModeResting() const {
  // The last test matters because isPutOff keeps its value until the next outcome or the next new
  // part.
  return Builder().AutoStart() && isPutOff && Builder().AwaitsDecision();
}

void DragonSoulTabView::ShowSwitch() {
  // Three states follow. Off: idle altar, sign and cost shown, and the button offers to build. On
  // and at work: the skeletons play their automatic loop, sign and cost are hidden, and the button
  // stops. On but resting: altar and sign as when off, cost still hidden, and the button asks for
  // a decision.
  bool isOn = Builder().AutoStart(), rests = IsAutoModeResting(), isAtWork = isOn && !rests;
  if (isAtWork) {
    AutoSkel->State().Play(0, "auto", true);
  } else {
    AutoSkel->State().PlayEmpty(0);
  }
  autoSign->SetActive(!isAtWork);
  cost->node->SetActive(!isOn);
  altar->State().Play(0, isAtWork ? "auto" : "idle", true);
  AutoText->SetText(Localize(rests ? "Souls/resting" : "Souls/auto"));
  UpgradeText->SetText(Localize(rests ? "Souls/decide" : isOn ? "Souls/stop" : "Souls/build"));
}

void DragonSoulTabView::updateRightText(int32_t card) {
  auto* lock = autoLock->Get<UnlockItem>();
  if (card == Souls::kLifelongCard && Player().GotLifelongCard && lock) lock->Lift();
}

// The button has the three meanings that ShowSwitch() writes on it. Resting is tested first, since
// the automatic mode is still on then and the second line would switch it off instead of opening
// the dialog.
void DragonSoulTabView::UpgradeBtnClick() {
  if (IsAutoModeResting()) return ShowOpenDialog();
  if (Builder().AutoStart()) return Builder().SetAutoStart(false);
  if (!CheckTemp()) RemindOfArousal([] { Builder().StartUpgrade(); });
}

void DragonSoulTabView::AutoBtnClick() {
  if (Builder().AutoStart()) {
    Builder().SetAutoStart(false);
  } else if (Souls::Owned().PendingPart()) {
    ShowOpenDialog();
  } else {
    UIManager::Instance().Open<DragonSoulAutoOpenUIContext>();
  }
}

void DragonSoulTabView::AutoAction() {
  RemindOfArousal([] {
    if (GetPropsCountIsMeet(Props::SoulEmber, 1, true)) Builder().SetAutoStart(true);
  });
}

// Builds at once, unless the player holds sparks and wants to be reminded of them.
void DragonSoulTabView::RemindOfArousal(std::function<void()> build) {
  if (SettingDataManager::Instance().IsSilenced(DsArouseConfirmDialogUIView::kQuestion) ||
      Player().GetPropsCount(Props::SoulSpark) < 1)
    return build();
  auto* reminder = UIManager::Instance().Open<DsArouseConfirmDialogUIContext>(
      Localize("CharacterAttributes/awake_material_des"));
  reminder->OnViewCreated(this, [this, build](DsArouseConfirmDialogUIView* view) {
    // The callback holds its own copy of build, since it runs after this function has returned. An
    // answer of false opens the arousal screen and drops the build, so the player has to start it
    // again.
    view->ActionCallback = WhileOpen([build](bool builds) {
      if (builds) return build();
      ArouseBtnClick();
    });
  });
}

// Returns whether a part is pending, and then asks about it.
bool DragonSoulTabView::CheckTemp() {
  if (!Souls::Owned().PendingPart()) return false;
  AskAfter(0.3);
  return true;
}

void DragonSoulTabView::AskAfter(double seconds) {
  // Only one question waits at a time; a repeated tap restarts the delay instead of queueing a
  // second dialog.
  question.Stop();
  question = Start(AskInTurn(seconds));
}

Routine DragonSoulTabView::AskInTurn(double seconds) {
  co_await Seconds(seconds);
  co_await AwaitTurn(this, Turn::Piece);
  ShowOpenDialog();
}

void DragonSoulTabView::ShowOpenDialog() {
  // Tested here because the part may have been decided during the delay or the wait for a turn.
  if (!Builder().AwaitsDecision()) return;
  auto pending = Souls::Owned().PendingPart();
  if (auto worn = Souls::WornPart(pending->Type)) {
    UIManager::Instance().Open<DragonSoulOpenUIContext>(worn, pending);
  } else {
    UIManager::Instance().Open<DragonSoulFirstOpenUIContext>(pending);
  }
}

void DragonSoulTabView::OpenAction(Souls::Outcome outcome) {
  // Set before ShowSwitch(), which reads it through IsAutoModeResting().
  isPutOff = outcome == Souls::Outcome::LeftPending;
  ShowSwitch();
  switch (outcome) {
    case Souls::Outcome::LeftPending:
      // This reset would cut a running entrance short; RunAnimation() redraws the item when the
      // entrance ends.
      if (!isAnimating) SetNewItem();
      break;
    case Souls::Outcome::FirstEquipped:
    // TempData still names the part whose slot the item flies to; the redraw afterwards overwrites
    // it in SetNewItem().
    case Souls::Outcome::Equipped: return Animate(PlayReplaceAnim(TempData));
    case Souls::Outcome::Sold: return Animate(PlaySell());
  }
}

void DragonSoulTabView::Animate(Routine steps) {
  if (!Active()) return;
  StopAnimation();
  // Fast play needs both the automatic mode and its speed option. A scale of 2 halves the waits:
  // the entrance takes 0.4 s instead of 0.8 s, the flight to a slot 0.15 s instead of 0.3 s.
  bool isFast = Builder().AutoStart() && Souls::AutoSetting().isAccerlationChecked;
  TimeScale = isFast ? 2 : 1;
  animation = Start(RunAnimation(std::move(steps)));
}

Routine DragonSoulTabView::RunAnimation(Routine steps) {
  isAnimating = true;
  co_await steps;
  isAnimating = false;
  updateUI();
  // Comes last, with the flag cleared and the screen redrawn, because it can lead to the next
  // part, whose animation sets isAnimating again.
  Builder().Advance();
}

void DragonSoulTabView::StopAnimation() {
  animation.Stop();
  // A stopped routine no longer reaches the line that clears the flag, and a flag left set would
  // block the redraws on reload events.
  isAnimating = false;
}

Routine DragonSoulTabView::GenerateNewSoul(Souls::Part part) {
  NewItem->SetData(nullptr);
  RefreshSkel->node->SetActive(true);
  RefreshSkel->State().SetTimeScale(TimeScale);
  RefreshSkel->State().Play(0, "come", false);
  AudioManager::Instance().PlaySound(Sound::Draw);
  co_await Seconds(0.3f / TimeScale);

  NewItem->SetData(part);
  NewItem->node->SetLocalScale(0);
  Tween::Scale(NewItem->node, 1, 0.2f / TimeScale).Ease(Ease::OutBack);
  co_await Seconds(0.5f / TimeScale);
  // The question runs under its own handle, so this routine can end and RunAnimation() can redraw
  // without waiting for the dialog.
  if (Builder().AwaitsDecision()) AskAfter(0);
}

Routine DragonSoulTabView::PlayReplaceAnim(Souls::Part part) {
  auto slot =
      std::ranges::find_if(SoulItems, [&](auto& cell) { return part && cell->Type == part->Type; });
  // Without a part or a matching cell the flight is skipped, but RunAnimation() still redraws and
  // calls Advance().
  if (slot == SoulItems.end()) co_return;
  Tween::Position(NewItem->node, (*slot)->node->Position(), 0.3f / TimeScale);
  co_await Seconds(0.3f / TimeScale);
  AudioManager::Instance().PlaySound(Sound::Wear);
}

Routine DragonSoulTabView::PlaySell() {
  AudioManager::Instance().PlaySound(Sound::Coins);
  co_await NextFrame();
}
