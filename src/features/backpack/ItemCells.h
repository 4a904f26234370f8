#pragma once

#include <variant>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "progress/redpoints/Badge.h"
#include "ui/common/PropsUI.h"
#include "ui/widgets/ButtonLook.h"

struct DragonGenieConfig;
struct InscriptConfig;
struct PropsGuideConfig;
struct SymbolConfig;

// RUN marks an item that can be claimed now.
enum class BackpackGoodsAnimatiorEnum : int32_t { IDLE, RUN };

struct GoodsState {
  bool isShowMask = false;  // already received
  bool isShowLock = false;
  BackpackGoodsAnimatiorEnum animatiorEnum = BackpackGoodsAnimatiorEnum::IDLE;
  EBadgeIDEnum badgeId = EBadgeIDEnum::NONE;  // NONE keeps the badge that the cell has
};

// A reward or something on sale: the view "BackpackGoodsItem", or <GoodsCell/> within a view. A tap
// opens the item's details; while the item can be claimed, the tap goes to ClickListener instead.
class BackpackGoodsItem : public ElementHost {
  COMPONENT(BackpackGoodsItem, ElementHost)
 public:
  // The screen adds the handler that claims or buys.
  Element<Button> ClickListener{this, "ClickListener"};
  Element<Button> ClickDetailsr{this, "ClickDetailsr"};  // lies over ClickListener
  // The name below the cell. A screen may hide it; filling the cell again leaves it hidden.
  Element<Text> Name{this, "Name"};
  Element<::Badge> Badge{this, "Badge"};

  // SetGoods(item, 5, {.isShowMask = true})
  void SetGoods(const Ptr<PropsConfig>& item, int64_t amount, const GoodsState& state = {});
  void SetAnimation(BackpackGoodsAnimatiorEnum animatiorEnum);
  void SetMask(bool received);
  void SetLock(bool locked);
  int64_t Count() const { return count; }
  void SetCount(int64_t value);
  void OpenDetails(int64_t quantity);

 protected:
  void OnBind() override;

 private:
  Element<PropsUI> cell{this, "cell"};
  Element<Text> CountText{this, "CountText"};
  Element<Node> MaskReceived{this, "MaskReceived"};
  Element<Node> ready{this, "ready"}, claimDot{this, "claimDot", true},
      smallLock{this, "smallLock", true};
  Ptr<PropsConfig> propsConfig;
  int64_t count = 0;
};

// An item, a dragon or an inscription, and how many. Cells show no count below 1, and an entry
// without a row as an empty socket.
struct ItemEntry {
  std::variant<Ptr<PropsConfig>, Ptr<DragonGenieConfig>, Ptr<InscriptConfig>> row;
  int64_t count = 0;

  int32_t Id() const;
  int32_t RowId() const { return Id(); }
  bool operator==(const ItemEntry&) const = default;
};

// What the cells of the backpack and of the packs share.
class ItemListCell : public ElementHost {
  COMPONENT_BASE(ItemListCell, ElementHost)
 public:
  Element<Button> ClickListener{this, "ClickListener"};  // the screen adds what a tap opens

  virtual void Show(const ItemEntry& entry);
  const ItemEntry& Shown() const { return shown; }

 protected:
  ItemEntry shown;

 private:
  Element<PropsUI> cell{this, "cell"};
};

// An item in the backpack: the view "BackpackItem", or <BackpackCell/> within a view.
class BackpackItem : public ItemListCell {
  COMPONENT(BackpackItem, ItemListCell)
 public:
  Element<Node> NewIcon{this, "NewIcon"};  // can be used
};

// Lets the player choose how many of an entry to take out of a pack: the view "DebrisListItem". The
// entry's count is what one choice gives.
class DebrisListItem : public ItemListCell {
  COMPONENT(DebrisListItem, ItemListCell)
 public:
  // Asks the owner for one more, or tells it of one less. It returns whether one more is allowed.
  std::function<bool(int32_t propsId, bool plusOne)> canChanged;

  int32_t Count() const { return count; }
  void SetCount(int32_t value);

 protected:
  void OnBind() override;

 private:
  Element<Text> CountText{this, "CountText"};
  Element<Button> AddBtn{this, "AddBtn"}, MinusBtn{this, "MinusBtn"};
  int32_t count = 0;
};

// The same choice for a rune's fragment, marked if the player has the rune or some of the fragment:
// the view "RunePackItem".
class RunePackItem : public DebrisListItem {
  COMPONENT(RunePackItem, DebrisListItem)
 public:
  void Show(const ItemEntry& entry) override;

 private:
  Element<Node> OwnIcon{this, "OwnIcon"};
};

// A row of the guide that lists where an item is found.
class PropsGuideItem : public ElementHost {
  COMPONENT(PropsGuideItem, ElementHost)
 public:
  void Show(const Ptr<PropsGuideConfig>& source);

 private:
  Element<Text> PropName{this, "PropName"}, PropDesc{this, "PropDesc"};
  Element<ButtonLook> ClickPropBtn{this, "ClickPropBtn"};
};

enum SourceType : int32_t { kScreenSource, kShopSource, kQuestSource };

// Whether the player has yet to unlock the feature in which the source is found.
bool IsLocked(const PropsGuideConfig& source);
// Whether he has yet to join a guild for it.
bool NeedsGuild(const PropsGuideConfig& source);
// Whether he can't go there now, for one of these reasons or another.
bool IsShut(const PropsGuideConfig& source);
