#pragma once

#include "engine/ui/Text.h"
#include "features/appearance/AppearancePage.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/lists/ListOf.h"

namespace Looks {

// Shows an avatar without a frame, or a frame around the avatar that the player wears.
void ShowOnCard(RoleDetailManager* card, const AppearanceConfig& row, bool isGrey = false);

struct Cell {
  Row config;
  bool isPicked = false;
  int32_t RowId() const;
};

struct CellGroup {
  std::string title;  // empty for cells that need none
  std::vector<Cell> cells;
};

}  // namespace Looks

// The marks that every cell of the appearance screen has.
class LookItem : public ElementHost {
  COMPONENT_BASE(LookItem, ElementHost)
 protected:
  void ShowMarks(const Looks::Cell& cell);

 private:
  Element<Node> Pick{this, "Pick"}, Use{this, "Use"}, Lock{this, "Lock"},
      RedPoint{this, "RedPoint"};
  Element<Text> nameText{this, "nameText", true};
};

// An outfit or a weapon.
class SkinItem : public LookItem {
  COMPONENT(SkinItem, LookItem)
 public:
  void Show(const Looks::Cell& cell);

 private:
  Element<Image> Border{this, "Border"}, Icon{this, "Icon"};
};

// An avatar or a frame.
class AvatarItem : public LookItem {
  COMPONENT(AvatarItem, LookItem)
 public:
  void Show(const Looks::Cell& cell);

 private:
  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
};

class AvatarGroup : public ElementHost {
  COMPONENT(AvatarGroup, ElementHost)
 public:
  void Show(const Looks::CellGroup& group);

  std::function<void(const Looks::Cell&)> onTap;

 protected:
  void OnBind() override;

 private:
  Element<Text> AvatarTitleView{this, "AvatarTitleView"};
  ListOf<AvatarItem> cells{this, "cells"};
};

class TitleIconItem : public LookItem {
  COMPONENT(TitleIconItem, LookItem)
 public:
  void Show(const Looks::Cell& cell);

 private:
  Element<WornTitle> TitleIcon{this, "TitleIcon"};
};
