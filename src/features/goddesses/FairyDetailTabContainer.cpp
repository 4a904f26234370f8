/*
 * Runs the page of a single goddess, held in _goddessConfig. UpdateUI is the one way in: it draws
 * the parts that suit her state, either gifts once she is unlocked or the condition for unlocking
 * her. Taps send commands for unlocking, gifts and dates; replies to the first two play an effect
 * and then redraw through RefreshUI. Events redraw the page, its gifts or its badge when data
 * changes elsewhere. The order matters around shownLevel, which ShowFavour overwrites and which
 * tells a risen level from a plain gift.
 */
#include "features/goddesses/FairyDetailTabContainer.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/backpack/ItemDetailPopups.h"
#include "features/goddesses/FairyAdditionUIView.h"
#include "features/goddesses/FairyDatingUIView.h"
#include "features/goddesses/GoddessTexts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Goddesses.h"
#include "progress/redpoints/SpendingDots.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/share/ShareButton.h"
#include "ui/support/SettingSwitch.h"
#include "ui/support/ShowRefusalThen.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(GiftSlot)
COMPONENT_SOURCE(FairyDetailTabContainer)

namespace {

int64_t GiftsOwned(int32_t itemId) { return DataManager::Instance().GetPropsCount(itemId); }

// Equal counts go to the earliest slot: with 3, 7 and 7 owned the result is slot 1. An empty list
// gives 0.
int32_t SlotWithMostGifts(const GoddessConfig& goddess) {
  auto most = std::ranges::max_element(goddess.GiftItem, {}, GiftsOwned);
  return int32_t(most - goddess.GiftItem.begin());
}

// The rewards are copied into the callback because they are shown only when the scene finishes,
// after this function has returned. With no rewards the scene is not played at all.
void PlayDate(const List<Ptr<AssertUpdate>>& rewards) {
  if (rewards.empty()) return;
  auto showReward = [rewards] { ShowRewards(rewards, Localize("Common/obtain_item")); };
  UIManager::Instance().Open<FairyDatingUIContext>()->OnViewCreated(
      nullptr, [showReward](FairyDatingUIView* scene) { scene->CloseAction = showReward; });
}

}  // namespace

void GiftSlot::Show(const Gift& gift) {
  // TapGift finds the cell by this name, so the two formats must stay the same.
  node->SetName(Format("GiftSlot{0}", gift.slot));
  PropsItem->ShowStock(Lookup<PropsConfig>(gift.itemId), GiftsOwned(gift.itemId));
  PropsSelect->SetActive(gift.isSelected);
}

void FairyDetailTabContainer::OnCreate() {
  ConnectButtons();
  BindToSetting(*TenGiftSelect, &GameSettingData::IsFairyTenGift);
  Events.Register(GameEventDef::EVENT_FAIRY_FRFRESH, this, [this] { RefreshUI(); });
  Events.Register(GameEventDef::EVENT_FAIRY_UPDATE, this, [this] { UpdateBadege(); });
  TenGiftSelect->OnChange([this](bool) { ShowGiftPrice(); });
  // A change of stock alters the counts in the slots and, with the ten-gift toggle on, perhaps the
  // number of gifts in the price.
  Events.Register(GameEventDef::EVNET_UPDATE_ASSETS, this, [this] {
    PropsItems.Refresh();
    ShowGiftPrice();
  });
}

void FairyDetailTabContainer::ConnectButtons() {
  auto onTap = [this](const char* button, std::function<void()> handler) {
    node->Find(button)->Get<Button>()->OnClick(std::move(handler));
  };
  onTap("LeftBtn", [this] { Step(-1); });
  onTap("RightBtn", [this] { Step(1); });
  onTap("UnlockBtn", [this] { Unlock(); });
  for (auto* button : {"TipsBtn", "HeartBtn"})
    onTap(button,
          [this] { UIManager::Instance().Open<FairyAdditionUIContext>(_goddessConfig->Id); });

  PropsItems.OnTap([this](const GiftSlot::Gift& gift) { TapGift(gift); });
  GiftBtn->OnClick([this] {
    EventManager::PushEventWithCommon("goddess_gift", {{"x10", TenGiftSelect->IsOn()}});
    Give();
  });
  giftHold = GiftBtn->node->GetOrAdd<LongClickListener>();
  // The button waits for a repeat's request as it does for that of a tap.
  giftHold->onLongClick = [this] {
    if (GiftBtn->Waiting()) return;
    Acting acting(Acting::Now().HoldingButton(GiftBtn.Get()));
    Give();
  };

  ChallengeBtn->OnClick([this] { AskForDate(); });
  // The first tap completes a text that is still being written out, and the next one closes the
  // panel.
  GuiMessagePanel->SkipBtn->OnClick([this] {
    if (GuiMessagePanel->IsTextEffectFinish())
      GuiMessagePanel->node->SetActive(false);
    else
      GuiMessagePanel->ShowFullText();
  });

  auto hideShareCard = [this] { shareCanvas->SetActive(false); };
  onTap("shareUIBtn", [this] { shareCanvas->SetActive(true); });
  onTap("closeButton", hideShareCard);
  shareCanvas->GetInChildren<ShareAction>()->OnCaptured = hideShareCard;
}

void FairyDetailTabContainer::Hide() {
  node->SetActive(false);
  if (OnHidden) OnHidden();
}

// Needs _goddessConfig, so callers that may run before the first goddess check it themselves.
Ptr<FairyDetail> FairyDetailTabContainer::Goddess() const {
  return Goddesses::Stored().DetailOf(_goddessConfig->Id);
}

// Events can arrive before a goddess has been chosen; then there is nothing to redraw.
void FairyDetailTabContainer::RefreshUI() {
  if (_goddessConfig) UpdateUI(_goddessConfig->Id, true);
}

void FairyDetailTabContainer::Step(int32_t direction) {
  auto rows = Goddesses::InCollectionOrder();
  auto count = std::ssize(rows);
  auto isShown = [this](auto& row) { return row->Id == _goddessConfig->Id; };
  auto index = std::ranges::find_if(rows, isShown) - rows.begin();
  // Adding count keeps the remainder from going negative: with five goddesses, a step back from
  // index 0 gives (0 - 1 + 5) % 5 = 4, and a step on from 4 gives 10 % 5 = 0. An empty collection
  // passes 0 as the id.
  UpdateUI(count > 0 ? rows[size_t((index + direction + count) % count)]->Id : 0, false);
}

void FairyDetailTabContainer::UpdateUI(int32_t fairyId, bool isUpgrade) {
  auto row = Lookup<GoddessConfig>(fairyId);
  // This comes before _goddessConfig is replaced, so after an unknown id the page still holds its
  // former goddess.
  if (!row) {
    Toast::Show("Goddesses/data_error");
    return Hide();
  }
  _goddessConfig = row;
  auto goddess = Goddess();
  // Reloading the figures after each gift would cut off the joy animation, and choosing the slot
  // anew could move the player's selection as the stock shrinks.
  if (!isUpgrade) {
    for (SkeletonGraphic* each :
         {figure.Get(), cardFigure.Get(), pictureFigure.Get(), hintFigure.Get()})
      Utils::LoadSkeleton(each, row->SkeletonName, "wait");
    selectedSlot = SlotWithMostGifts(*row);
  }
  ShowName();
  // The comparison is made before the call, in which ShowFavour stores the new level. It counts
  // only for a redraw of the same goddess, since otherwise shownLevel belongs to the one shown
  // before.
  ShowFavour(*goddess, isUpgrade && goddess->Level > shownLevel);
  ShowTalents(*goddess);
  UnlockView->SetActive(!goddess->IsUnlock);
  node->Find("shareUIBtn")->SetActive(goddess->IsUnlock);
  // A MaxExp of 0 stands for full favour, as in ShowFavour, so the note takes the place of the
  // gifts.
  bool canGrow = goddess->MaxExp > 0;
  GiftView->SetActive(goddess->IsUnlock && canGrow);
  fullNote->SetActive(goddess->IsUnlock && !canGrow);
  if (goddess->IsUnlock)
    ShowGifts();
  else
    ShowCondition(*goddess);
  UpdateBadege();
}

void FairyDetailTabContainer::ShowName() {
  auto& row = *_goddessConfig;
  auto quality = Utils::GetQualityConfig(row.Quality);
  for (Text* name : {FairyName.Get(), cardName.Get(), pictureName.Get()})
    name->SetText(Goddesses::NameOf(row.Id));
  QualityName->SetText(row.QualityName);
  for (Text* text : {FairyName.Get(), QualityName.Get()})
    text->SetColor(quality ? Utils::ToColor(quality->ColorStr) : Color());
  FairyTitleName->SetText(Utils::TextOf("Godess", row.Id, "_title_name"));
  QualityIcon->SetSprite(row.QualityIcon);
  QualityIcon2->SetSprite(row.QualityIcon);
}

void FairyDetailTabContainer::ShowFavour(const FairyDetail& goddess, bool hasRisen) {
  shownLevel = goddess.Level;
  // A level below zero is shown as 0.
  HeartText->SetText(std::max(goddess.Level, 0));
  float fill = 0;
  if (!goddess.IsUnlock) {
    ExpProgressText->SetText("");
  } else if (goddess.MaxExp == 0) {
    fill = 1;
    ExpProgressText->SetText(Localize("Common/full_level"));
  } else {
    // MaxExp is not 0 here, so the division holds; the clamp keeps surplus experience within the
    // bar.
    fill = std::clamp(float(goddess.Exp) / float(goddess.MaxExp), 0.f, 1.f);
    ExpProgressText->SetText(Format("{0}/{1}", goddess.Exp, goddess.MaxExp));
  }
  // A growth still under way would go on writing to the same bar as the new one.
  barGrowth.Stop();
  // A new level fills the bar from its start, so that it never seems to drain.
  if (hasRisen) ExpFill->SetFillAmount(0);
  barGrowth = Tween::Fill(ExpFill.Get(), fill, 0.2f);

  // The row looked up has the id Level + 2, so level 4 previews row 6. The sum is made in 64 bits
  // so that it cannot overflow.
  auto& next = Lookup<GoddessLevelConfig>(int32_t(int64_t(goddess.Level) + 2));
  NextObject->SetActive(bool(next));
  // Without a further row there is nothing to preview, and the old text is cleared along with the
  // hidden object.
  if (!next) return NextLevelAttText->SetText("");
  // Types below kFlatAttributes are amounts and lose any fraction, so 12.7 is passed on as 12. The
  // others go to AttributeText with their value untouched.
  int32_t type = next->AttributeType;
  NextLevelAttText->SetText(
      type < Goddesses::kFlatAttributes
          ? Utils::GainText(Goddesses::AttributeName(type),
                            Utils::NumberToString(int64_t(next->AttributeValue)))
          : Goddesses::AttributeText(type, next->AttributeValue));
}

void FairyDetailTabContainer::ShowTalents(const FairyDetail& goddess) {
  auto& row = *_goddessConfig;
  int32_t stage = Goddesses::ShownStage(row, goddess.Level);
  GoodLevelText->SetText(
      Localize("Godess/sympathy_level", Utils::TryGetValue(row.GoodOpinionLevel, stage)));
  FightTalent1Text->SetText(Goddesses::FirstTalentText(row, stage));
  FightTalent2Text->SetText(
      Localize("Godess/fight_talent", Goddesses::SecondTalentText(row, stage)));
}

void FairyDetailTabContainer::ShowCondition(const FairyDetail& goddess) {
  constexpr int32_t kFirstWithFixedGoal = 7, kFixedGoal = 50;
  Goddesses::UnlockNeed need(*_goddessConfig);
  // A goddess who is free or costs an item has no progress to count; every other kind shows a text
  // with a counter.
  bool countsProgress = need.kind != need.kFree && need.kind != need.kItem;
  freeNote->SetActive(need.kind == need.kFree);
  LockPropsUI->SetActive(need.kind == need.kItem);
  LockTextUI->SetActive(countsProgress);

  int32_t id = _goddessConfig->Id;
  // From id 7 on, a counted goal is set to 50 whatever the need held. It is done before IsMetBy
  // and the progress text, so that both work from the changed need.
  if (countsProgress && id >= kFirstWithFixedGoal) need.goal = kFixedGoal;
  bool isMet = need.IsMetBy(goddess);
  Node* unlock = node->Find("UnlockBtn");
  // Only a counted goal that is not met disables the button. For an item it stays open to taps
  // even when the player has too few, and Unlock checks the stock again.
  unlock->Get<Button>()->SetInteractable(isMet || !countsProgress);
  bool isPayable = need.kind != need.kItem || GetPropsCountIsMeet(need.value, need.count, false);
  unlock->Get<ButtonLook>()->ShowPayable(isPayable);
  UnlockBadge->SetActive(isMet);
  if (need.kind == need.kItem) {
    UnlocPropsText->ShowCost(need.value, need.count);
  } else if (countsProgress) {
    UnlockLimitText->SetText(
        Localize("Common/unlock_condition", Utils::TextOf("Godess", id, "_unlock_desc")));
    UnlockCountText->SetText(
        Localize("Common/in_brackets", Utils::ProgressText(goddess.UnlockTargetValue, need.goal)));
    UnlockCountText->SetColor(Color::Hex(isMet ? 0xA0E937 : 0xA95A08));
    UnlockCountText->SetRing(isMet ? 4 : 0, Color::Hex(0x1F6536));
  }
}

void FairyDetailTabContainer::ShowGifts() {
  // FairyItem::ShowWon asks for this same dot, so showing the gifts here bears on the badges in
  // the collection.
  SpendingDots::Take(RedPointConst::Territory_Fairy_Gift);
  std::vector<GiftSlot::Gift> gifts;
  for (int32_t itemId : _goddessConfig->GiftItem) {
    auto slot = int32_t(gifts.size());
    gifts.push_back({slot, itemId, slot == selectedSlot});
  }
  PropsItems.Show(gifts);
  ShowGiftPrice();
}

// `effect` is "gift" or "level".
void FairyDetailTabContainer::Rejoice(std::string_view effect) {
  // Gifts can follow one another quickly while the button is held. A joy animation that is already
  // playing runs on instead of starting over with each reply.
  if (figure->State().Playing(0) != "joy") {
    figure->State().Play(0, "joy", false);
    figure->State().Queue(0, "wait", true);
  }
  favourEffect->node->SetActive(true);
  favourEffect->State().Play(0, effect, false);
  bool isLevel = effect == "level";
  AudioManager::Instance().PlaySound(isLevel ? Sound::LevelUp : Sound::Draw);
  // The last pulse is stopped first, or two tweens would set the scale at once. The heart then
  // jumps to its larger size and eases back to 1.
  Tweens::StopAll(HeartBtn->node);
  HeartBtn->node->SetLocalScale(isLevel ? 1.35f : 1.12f);
  Tween::Scale(HeartBtn->node, 1.f, 0.2f).Ease(Ease::OutBack);
}

void FairyDetailTabContainer::Unlock() {
  Goddesses::UnlockNeed need(*_goddessConfig);
  // Only an item cost is checked here; for the other kinds the request is sent straight away.
  if (need.kind == need.kItem && !GetPropsCountIsMeet(need.value, need.count, true)) return;
  // The row is captured because the player may step to another goddess before the reply comes. The
  // event then still concerns the one who was asked for, and the effect plays only if she is the
  // one on the page.
  auto onReply = [this, row = _goddessConfig](const Ptr<FairyData>& goddesses) {
    if (!goddesses) return;
    auto goddess = goddesses->DetailOf(row->Id);
    bool isShort = goddess->UnlockTargetValue < Goddesses::UnlockNeed(*row).value;
    EventManager::PushEventWithCommon("goddess_visit",
                                      {{"status", isShort ? "locked" : "unlocked"}});
    if (goddess->IsUnlock && row->Id == _goddessConfig->Id) Rejoice("level");
    RefreshUI();
  };
  Commands::UnlockFairy(_goddessConfig->Id, WhileOpen(onReply));
}

void FairyDetailTabContainer::TapGift(const GiftSlot::Gift& gift) {
  // The first tap on a gift selects it, and a tap on the selected one opens its details.
  if (!gift.isSelected) {
    selectedSlot = gift.slot;
    return ShowGifts();
  }
  auto item = Lookup<PropsConfig>(gift.itemId);
  if (!item) return;
  Ref<Node> cell = node->Find(Format("GiftSlot{0}/PropsItem", gift.slot));
  UIManager::Instance().Open<BackpackItemDetailPopupUIContext>(item, cell, GiftsOwned(gift.itemId));
}

int32_t FairyDetailTabContainer::ChosenGift() const {
  return Utils::TryGetValue(_goddessConfig->GiftItem, selectedSlot);
}

int64_t FairyDetailTabContainer::GiftsPerTap() const {
  // With the toggle on, 0 owned gives 1, 4 gives 4 and 37 gives 10. The lower bound keeps the
  // price at one gift when there are none.
  return TenGiftSelect->IsOn() ? std::clamp<int64_t>(GiftsOwned(ChosenGift()), 1, 10) : 1;
}

void FairyDetailTabContainer::ShowGiftPrice() {
  if (_goddessConfig) giftPrice->ShowCost(ChosenGift(), GiftsPerTap());
}

void FairyDetailTabContainer::Give() {
  int32_t id = _goddessConfig->Id;
  int32_t itemId = ChosenGift();
  // Checking for one gift is enough, as GiftsPerTap never asks for more than are owned once there
  // is at least one. When they run out, the hold is reset too.
  if (!GetPropsCountIsMeet(itemId, 1, true)) return giftHold->Reset();
  int64_t count = GiftsPerTap();
  auto onReply = [this, id](const Ptr<FairyData>& goddesses) {
    if (!goddesses) return;
    // This has to precede RefreshUI, which brings shownLevel up to the new level; after it, a rise
    // could no longer be told from a plain gift. A reply for a goddess who is no longer shown
    // plays nothing.
    if (id == _goddessConfig->Id) Rejoice(Goddess()->Level > shownLevel ? "level" : "gift");
    RefreshUI();
  };
  // A refused request resets the hold, just as a lack of gifts does.
  auto restore = WhileOpen([this] { giftHold->Reset(); });
  Commands::UpgradeFairy(id, itemId, count, WhileOpen(onReply), ShowRefusalThen(restore));
}

void FairyDetailTabContainer::UpdateBadege() {
  if (!_goddessConfig) return;
  auto goddess = Goddess();
  auto date = Goddesses::Stored().GetGoddessDungeonConfig(_goddessConfig->Id);
  bool isReady = date && goddess->IsReadyFor(*date, Player().GameData->Level);
  // The button appears as soon as she is unlocked and has a date, even if the levels are still too
  // low; the badge waits until she is ready.
  ChallengeBtn->node->SetActive(date && goddess->IsUnlock);
  Badge->SetActive(isReady);
}

void FairyDetailTabContainer::AskForDate() {
  auto goddess = Goddess();
  auto date = Goddesses::Stored().GetGoddessDungeonConfig(_goddessConfig->Id);
  if (!date) return;
  // The button can be tapped before she is ready, and the player is then told what is lacking.
  if (!goddess->IsReadyFor(*date, Player().GameData->Level)) return ShowDateHint(*date);
  EventManager::PushEventWithCommon("goddess_dating");
  // The rewards in the reply go to PlayDate, which shows them after the scene.
  Commands::GetFairyChallengeBattleData(_goddessConfig->Id, goddess->ChallengeIndex, PlayDate);
}

void FairyDetailTabContainer::ShowDateHint(const GoddessDungeonConfig& date) {
  std::string hint = Localize("Godess/date_des");
  // Each unmet level adds its own line. If the date asks for favour 10 and player level 30, a
  // favour of 12 and a level of 25 add only the second.
  if (Goddess()->Level < date.UnlockLevel1)
    hint += "\n" + Localize("Godess/favor_des", date.UnlockLevel1);
  if (Player().GameData->Level < date.UnlockLevel2)
    hint += "\n" + Localize("Godess/level_des", date.UnlockLevel2);
  GuiMessagePanel->Open();
  GuiMessagePanel->SetLeft(TranslateCell(date.MonsterName), "");
  GuiMessagePanel->SetContent(hint, 0.05f);
}
