/*
 * Declares the page for one goddess and the slot in which each of her gifts is shown. The page
 * remembers the goddess, the level it last drew and the chosen slot; other figures, such as stock
 * and favour, are read from the stored data whenever they are needed. UpdateUI must have found a
 * goddess before the private methods that use her row can run, apart from those that check for it.
 */
#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Toggle.h"
#include "features/goddesses/LongClickListener.h"
#include "progress/guide/MovieGuideMessageUI.h"
#include "ui/common/PropsUI.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/PriceLabel.h"

struct FairyData;
struct FairyDetail;
struct GoddessConfig;
struct GoddessDungeonConfig;

// A gift with how many of it the player has.
class GiftSlot : public ElementHost {
  COMPONENT(GiftSlot, ElementHost)
 public:
  // Holds no stock count: Show reads that afresh, so the same entry can be drawn again after the
  // stock has changed.
  struct Gift {
    int32_t slot, itemId;
    bool isSelected;
    // The slot is distinct within the list even if two slots were to hold the same item.
    int32_t RowId() const { return slot; }
  };
  void Show(const Gift& gift);

 private:
  Element<PropsUI> PropsItem{this, "PropsItem"};
  Element<Node> PropsSelect{this, "PropsSelect"};
};

// One goddess: here she is won, given gifts, asked for a date and shown to friends.
class FairyDetailTabContainer : public ElementHost {
  COMPONENT(FairyDetailTabContainer, ElementHost)
 public:
  // May be left empty; Hide calls it after the page has been switched off.
  std::function<void()> OnHidden;

  // `isUpgrade` keeps her figure and the chosen gift, after something has happened to her.
  void UpdateUI(int32_t fairyId, bool isUpgrade);
  void Hide();

 protected:
  void OnCreate() override;

 private:
  void ConnectButtons();
  void RefreshUI();
  void Step(int32_t direction);
  Ptr<FairyDetail> Goddess() const;

  void ShowName();
  void ShowFavour(const FairyDetail& goddess, bool hasRisen);
  void ShowTalents(const FairyDetail& goddess);
  void ShowCondition(const FairyDetail& goddess);
  void ShowGifts();
  void Rejoice(std::string_view effect);

  void Unlock();
  void TapGift(const GiftSlot::Gift& gift);
  int32_t ChosenGift() const;
  int64_t GiftsPerTap() const;
  void ShowGiftPrice();
  // Serves both a tap and the repeats of a held button.
  void Give();

  void UpdateBadege();
  void AskForDate();
  void ShowDateHint(const GoddessDungeonConfig& date);

  Ptr<GoddessConfig> _goddessConfig;  // none before the first goddess
  // shownLevel is the favour last drawn, against which a new level is compared. selectedSlot is an
  // index into the goddess's GiftItem and is chosen anew when another goddess is shown.
  int32_t shownLevel = 0, selectedSlot = 0;
  // Kept so that a redraw can stop the growth of the bar that is still running.
  Tween barGrowth;
  // Sits on the node of GiftBtn and is set by ConnectButtons, which has to come before the first
  // Give.
  Ref<LongClickListener> giftHold;

  Element<SkeletonGraphic> figure{this, "figure"}, cardFigure{this, "cardFigure"},
      pictureFigure{this, "pictureFigure"}, hintFigure{this, "hintFigure"},
      favourEffect{this, "favourEffect"};
  Element<Text> FairyName{this, "FairyName"}, FairyTitleName{this, "FairyTitleName"},
      QualityName{this, "QualityName"}, HeartText{this, "HeartText"},
      ExpProgressText{this, "ExpProgressText"}, NextLevelAttText{this, "NextLevelAttText"},
      GoodLevelText{this, "GoodLevelText"}, FightTalent1Text{this, "FightTalent1Text"},
      FightTalent2Text{this, "FightTalent2Text"}, UnlockLimitText{this, "UnlockLimitText"},
      UnlockCountText{this, "UnlockCountText"}, cardName{this, "cardName"},
      pictureName{this, "pictureName"};
  Element<Image> QualityIcon{this, "QualityIcon"}, QualityIcon2{this, "QualityIcon2"},
      ExpFill{this, "ExpFill"};
  Element<PriceLabel> UnlocPropsText{this, "UnlocPropsText"}, giftPrice{this, "giftPrice"};
  Element<Node> NextObject{this, "NextObject"}, UnlockView{this, "UnlockView"},
      GiftView{this, "GiftView"}, LockTextUI{this, "LockTextUI"}, LockPropsUI{this, "LockPropsUI"},
      freeNote{this, "freeNote"}, fullNote{this, "fullNote"}, UnlockBadge{this, "UnlockBadge"},
      Badge{this, "Badge"}, shareCanvas{this, "shareCanvas"};
  Element<Button> GiftBtn{this, "GiftBtn"}, ChallengeBtn{this, "ChallengeBtn"},
      HeartBtn{this, "HeartBtn"};
  Element<Toggle> TenGiftSelect{this, "TenGiftSelect"};
  Element<MovieGuideMessageUI> GuiMessagePanel{this, "GuiMessagePanel"};
  ListOf<GiftSlot> PropsItems{this, "PropsItems"};
};
