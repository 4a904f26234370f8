#include "features/circles/CircleView.h"

#include <algorithm>

#include "battle/bodies/BattleEntityUIBinder.h"
#include "data/DataManager.h"
#include "engine/anim/Animator.h"
#include "features/circles/CirclePopups.h"
#include "features/circles/Circles.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Goddesses.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "ui/AudioManager.h"
#include "ui/OpenScreen.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(FaZhenNewUIView)
SCREEN_SOURCE(FaZhenUI)

namespace {

float FillOf(int64_t count, int64_t needed) {
  return needed > 0 ? std::clamp(float(count) / float(needed), 0.f, 1.f) : 0;
}

Ptr<MagicCircleConfig> CircleRow(int32_t index) {
  return index == 0 ? nullptr : Lookup<MagicCircleConfig>(MagicCircle::kIdOfIndexZero + index);
}

}  // namespace

FaZhenNewUIView::FaZhenNewUIView()
    : CircleView({.highlightsResistance = true,
                  .bonusFromStarRow = false,
                  .materialsFromServer = false,
                  .startsAtLevelOne = true,
                  .secondsUntilRefresh = 0.1f,
                  .boughtText = "CharacterAttributes/buy_stone_success_des"}) {}

FaZhenUIView::FaZhenUIView()
    : CircleView({.highlightsResistance = false,
                  .bonusFromStarRow = true,
                  .materialsFromServer = true,
                  .startsAtLevelOne = false,
                  .secondsUntilRefresh = 1,
                  .boughtText = "Circles/obtained"}) {}

void FaZhenUIView::OnStart() {
  CircleView::OnStart();
  AttributeBtn->OnClick([this] {
    auto* animator = node->Find("scene")->Get<Animator>();
    animator->Play(isOpenAttribute ? "CloseAttributeView" : "OpenAttributeView");
    isOpenAttribute = !isOpenAttribute;
  });
}

void CircleView::OnStart() {
  ConnectButtons();
  if (UpgradeAnim)
    UpgradeAnim->State().onComplete.Add(
        [this](const SkeletonEvent&) { UpgradeAnim->node->SetActive(false); });

  currentSelectIndex = Circles::Stored()->WornIndex();
  carousel->SetCenterIndex(currentSelectIndex, false);
  carousel->OnCenterIndexChangeAction = [this](int32_t index) { Select(index); };
  AddGlobalEvent(GameEventDef::EVENT_PLAYERDATA_INIT, [this] { Refresh(); });
  Refresh();
}

void CircleView::ConnectButtons() {
  LeftBtn->OnClick([this] { carousel->MoveLeft(); });
  RightBtn->OnClick([this] { carousel->MoveRight(); });
  BuyBtn->OnClick([this] { Buy(); });
  UseBtn->OnClick([this] { Wear(); });
  UpgradeBtn->OnClick([this] { Upgrade(); });
  BreakthroughBtn->OnClick([this] { BreakThrough(); });
  for (auto* name : {"DetailBtn", "TipBtn", "TipBtn2"})
    if (Node* button = node->Find(name))
      button->Get<Button>()->OnClick(OpenScreen<FaZhenDetailsUIContext>);
}

void CircleView::Select(int32_t index) {
  currentSelectIndex = index;
  ShowSelection();
}

int32_t CircleView::ShownLevel(const MagicCircle& circle) const {
  return manner.startsAtLevelOne && circle.CircleStar == 0 ? 1 : circle.CircleLevel;
}

void CircleView::Refresh() {
  auto circle = Circles::Stored();
  ShowSelection();
  ShowAttributes(*circle);
  LevelText->SetText(Utils::LevelText(ShownLevel(*circle)));
  UsedAntIcon->SetSprite(Circles::IconOf(circle->WornIndex()));
  Circles::ShowStars(stars, circle->CircleStar);

  bool isDue = ShownLevel(*circle) == circle->BreakthroughLevel, isLast = circle->IsAtLastLevel();
  barGrowth.Stop();
  ProgressText->SetText(Format("{0}/{1}", circle->UpgradeUseCount, circle->UpgradeAllCount));
  ExpBar->SetFillAmount(FillOf(circle->UpgradeUseCount, circle->UpgradeAllCount));
  UpgradeBtn->node->SetActive(!isDue);
  BreakthroughTips->SetActive(!isDue);
  BreakthroughBtn->node->SetActive(isDue && !isLast);
  lastLevelNote->SetActive(isLast);
  for (Node* effect : {Fire.Get(), ProSkel.Get()})
    if (effect) effect->SetActive(isDue && !isLast);
  ShowCosts();
}

void CircleView::ShowSelection() {
  auto circle = Circles::Stored();
  heroPreview->ShowCircle(currentSelectIndex);
  ShowBonus(*circle);
  ShowResistances(*circle);
  Events.Raise(GameEventDef::EVENT_MAGIC_CIRCLE_UPDATE);

  int32_t index = Circles::IsCircle(currentSelectIndex) ? currentSelectIndex : 0;
  if (FazhenName)
    FazhenName->SetText(index == 0 ? Localize("CharacterAttributes/ordinary_stone")
                                   : Circles::NameOf(MagicCircle::kIdOfIndexZero + index));
  auto row = CircleRow(index);
  bool isWorn = circle->WornIndex() == index, isForSale = !isWorn && row && !circle->Owns(index);
  AlreadyBtn->SetActive(isWorn);
  BuyBtn->node->SetActive(isForSale);
  UseBtn->node->SetActive(!isWorn && !isForSale);
  if (isForSale) BuyCostText->ShowCost(Props::Gems, row->CostDiamond);
}

void CircleView::ShowBonus(const MagicCircle& circle) {
  bool isCircle = Circles::IsCircle(currentSelectIndex);
  SpecifyAntRoot->SetActive(isCircle || !manner.bonusFromStarRow);
  if (!isCircle) return SpecifyAntText->SetText(Localize("Common/no_bonus"));
  auto star = manner.bonusFromStarRow ? circle.StarRow() : nullptr;
  float bonus = star ? star->SpecifyAnt : circle.SpecifyAnt;
  SpecifyAntText->SetText(Utils::GainText(Circles::ResistanceName(currentSelectIndex),
                                          FloatExtensions::ToPercentage(bonus)));
}

void CircleView::ShowResistances(const MagicCircle& circle) {
  constexpr Color kPlain = Color::Hex(0xFFF8CB), kRaised = Color::Hex(0xB4EC7C);
  Circles::ShowResistances(node, &Circles::ResistanceTexts::current, circle.BaseAnt);
  if (!manner.highlightsResistance) return;
  int32_t index = 0;
  for (auto& resistance : Circles::kResistances) {
    bool isRaised = ++index == currentSelectIndex;
    auto* text = node->Find(resistance.current)->Get<Text>();
    if (isRaised) text->SetText(FloatExtensions::ToPercentage(circle.BaseAnt + circle.SpecifyAnt));
    text->SetColor(isRaised ? kRaised : kPlain);
  }
}

void CircleView::ShowAttributes(const MagicCircle& circle) {
  auto show = [&](const char* now, const char* next, int32_t LevelBaseAttribute::* value) {
    auto valueOf = [value](const Ptr<LevelBaseAttribute>& all) { return all ? (*all).*value : 0; };
    node->Find(now)->Get<Text>()->SetText(Utils::NumberToString(valueOf(circle.CurrentAttribute)));
    node->Find(next)->Get<Text>()->SetText(
        circle.IsAtLastLevel() ? Localize("Circles/max")
                               : Utils::NumberToString(valueOf(circle.NextAttribute)));
  };
  show("AttackText", "Next_ATK", &LevelBaseAttribute::BaseAttack);
  show("HpText", "Next_HP", &LevelBaseAttribute::BaseHp);
  show("DefenseText", "Next_DEF", &LevelBaseAttribute::BaseDefense);
}

// The circle's record has them also at star 0, which no table lists.
CircleView::Materials CircleView::MaterialsFor(const MagicCircle& circle) const {
  if (!manner.materialsFromServer) return {Props::MagicStone, Props::BreakthroughStone};
  return {circle.UpgradePropsId, circle.BreakthroughPropsId};
}

void CircleView::ShowCosts() {
  auto circle = Circles::Stored();
  auto materials = MaterialsFor(*circle);
  PropsCountText->ShowCostUpTo(materials.upgrade,
                               int64_t(circle->UpgradeAllCount) - circle->UpgradeUseCount);
  MagicBreakCountText->ShowCost(materials.breakthrough, circle->BreakthroughNeedCount);
}

void CircleView::Buy() {
  auto row = CircleRow(currentSelectIndex);
  if (!row) return;
  auto redraw = WhileOpen([this] { Refresh(); });
  Circles::Buy(*row, [text = manner.boughtText, redraw]() mutable {
    Toast::Show(text);
    redraw();
  });
}

void CircleView::Wear() {
  auto row = CircleRow(currentSelectIndex);
  int32_t id = row ? row->Id : 0;
  if (id == Circles::Stored()->BattleCircleId) return;
  Commands::SetupMagicCircle(id, WhileOpen([this] {
                               AudioManager::Instance().PlaySound(Sound::Wear);
                               Refresh();
                             }));
}

void CircleView::Upgrade() {
  auto circle = Circles::Stored();
  // The button outlasts the reply that has brought the star's last level.
  if (ShownLevel(*circle) == circle->BreakthroughLevel) return Refresh();
  if (!GetPropsCountIsMeet(MaterialsFor(*circle).upgrade, 1, true)) return;

  int64_t filled = std::min<int64_t>(
      circle->UpgradeAllCount,
      circle->UpgradeUseCount + DataManager::Instance().GetPropsCount(Props::MagicStone));
  ProgressText->SetText(Format("{0}/{1}", filled, circle->UpgradeAllCount));
  barGrowth = Tween::Fill(ExpBar.Get(), FillOf(filled, circle->UpgradeAllCount), 0.2f);
  auto onReply = [this, level = circle->CircleLevel](const Ptr<MagicCircle>& raised) {
    OnUpgraded(raised, level);
  };
  auto restore = WhileOpen([this] { Refresh(); });
  Commands::UpgradeMagicCircle(WhileOpen(onReply), ShowRefusalThen(restore));
}

void CircleView::OnUpgraded(const Ptr<MagicCircle>& circle, int32_t levelBefore) {
  if (UpgradeAnim) {
    UpgradeAnim->node->SetActive(true);
    UpgradeAnim->State().Play(0, "lvup", false);
  }
  if (!circle) return Refresh();
  if (circle->CircleLevel > levelBefore) {
    AudioManager::Instance().PlaySound(Sound::LevelUp);
    heroPreview->Binder()->PlayCircleUpgrade(currentSelectIndex);
  }
  LevelText->SetText(Utils::LevelText(circle->CircleLevel));
  Node* label = LevelText->node;
  Tweens::StopAll(label);
  Tween::Sequence(label).Then(Tween::Scale(label, 1.5f, 0.3f)).Then(Tween::Scale(label, 1.f, 0.3f));
  // Unlike a routine, a tween goes on while another tab hides the page.
  Tween::Sequence(this).Wait(manner.secondsUntilRefresh).OnComplete([this] { Refresh(); });
}

void CircleView::BreakThrough() {
  auto circle = Circles::Stored();
  if (!GetPropsCountIsMeet(MaterialsFor(*circle).breakthrough, circle->BreakthroughNeedCount, true))
    return;
  Commands::BreakthroughMagicCircle(WhileOpen([this](const Ptr<MagicCircle>& circle) {
    if (!circle) return;
    heroPreview->Binder()->PlayCircleUpgrade(currentSelectIndex);
    Refresh();
    UIManager::Instance().Open<FaZhenTuPoUIContext>();
  }));
}
