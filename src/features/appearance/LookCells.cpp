#include "features/appearance/LookCells.h"

#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "features/avatars/RoleLooks.h"
#include "foundation/config/Hero.h"
#include "records/Player.h"

COMPONENT_SOURCE(SkinItem)
COMPONENT_SOURCE(AvatarItem)
COMPONENT_SOURCE(AvatarGroup)
COMPONENT_SOURCE(TitleIconItem)

namespace {

constexpr Color kLockedTint = Color::Hex(0x808080), kNoTint = Color::Hex(0xFFFFFF);
constexpr float kWeaponIconScale = 0.78f;

// Cells are reused, so an image without a sprite for the player's class is hidden.
void ShowOwnClassSprite(Image* image, const List<std::string>& sprites) {
  std::string sprite = ForRole(sprites, Player().RoleType);
  image->node->SetActive(!sprite.empty());
  if (!sprite.empty()) image->SetSprite(sprite);
}

}  // namespace

int32_t Looks::Cell::RowId() const { return config->Id; }

void Looks::ShowOnCard(RoleDetailManager* card, const AppearanceConfig& row, bool isGrey) {
  bool isFrame = row.Type == kFrame;
  card->node->Find("BoxIcon")->SetActive(false);
  card->SetAvatarData(Player().RoleType, isFrame ? Player().Avatar : row.Id, isFrame ? row.Id : 0);
  for (const char* name : {"RoleIcon", "BoxIcon"})
    card->node->Find(name)->Get<Image>()->SetColor(isGrey ? kLockedTint : kNoTint);
}

void LookItem::ShowMarks(const Looks::Cell& cell) {
  auto& row = *cell.config;
  Pick->SetActive(cell.isPicked);
  node->GetInChildren<Button>()->SetInteractable(!cell.isPicked);
  Use->SetActive(Looks::IsInUse(row));
  Lock->SetActive(!AppearanceHandler::CheckIsUnLock(row));
  RedPoint->SetActive(AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(row));
  if (nameText) nameText->SetText(AppearanceHandler::GetName(row));
}

// An outfit's icon brings its own background.
void SkinItem::Show(const Looks::Cell& cell) {
  bool isWeapon = cell.config->Type == Looks::kWeapon;
  ShowOwnClassSprite(Border, isWeapon ? cell.config->Border : List<std::string>());
  ShowOwnClassSprite(Icon, cell.config->Icon);
  Icon->node->SetLocalScale(isWeapon ? kWeaponIconScale : 1);
  ShowMarks(cell);
}

void AvatarItem::Show(const Looks::Cell& cell) {
  Looks::ShowOnCard(AvatarUI, *cell.config, !AppearanceHandler::CheckIsUnLock(*cell.config));
  ShowMarks(cell);
}

void AvatarGroup::OnBind() {
  ElementHost::OnBind();
  cells.OnTap("AvatarUI", [this](const Looks::Cell& cell) { onTap(cell); });
}

void AvatarGroup::Show(const Looks::CellGroup& group) {
  AvatarTitleView->node->SetActive(!group.title.empty());
  AvatarTitleView->SetText(group.title);
  cells.Show(group.cells);
}

void TitleIconItem::Show(const Looks::Cell& cell) {
  TitleIcon->Show(cell.config->Id);
  ShowMarks(cell);
}
