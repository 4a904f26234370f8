/*
 * Fills one tile of a player's build from a dragon, talent, circle, soul or rune. The Show methods
 * first call Unlock, which opens the tile and writes the level, and then ShowPicture if the table
 * rows are found. Taps are a separate state: OnTap turns them on, and ShowPicked suspends them
 * while the tile is the chosen one.
 */
#include "features/profile/RoleDetailBtn.h"

#include "engine/base/Format.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Runes.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Profile.h"
#include "records/growth/Dragon.h"
#include "records/growth/DragonSoul.h"
#include "records/growth/Talent.h"

COMPONENT_SOURCE(RoleDetailBtn)

namespace {

// Circles and runes use this border; the other kinds take theirs from a table row.
constexpr const char* kPlainBorder = "bg_border_04";

}  // namespace

void RoleDetailBtn::OnBind() {
  ElementHost::OnBind();
  ClickBtn->SetInteractable(false);
}

void RoleDetailBtn::OnTap(std::function<void()> handler) {
  takesTaps = true;
  ClickBtn->OnClick(std::move(handler));
  ClickBtn->SetInteractable(true);
}

void RoleDetailBtn::ShowPicked(bool isPicked) {
  Pick->SetActive(isPicked);
  // takesTaps keeps a tile without a handler inert even when it is not picked. OnTap itself
  // ignores the picked state, so call it before ShowPicked.
  ClickBtn->SetInteractable(takesTaps && !isPicked);
}

void RoleDetailBtn::ShowDragon(DragonDetail& dragon) {
  Unlock(Utils::LevelText(dragon.Level));
  SetStars(dragon.Star);
  if (auto& kind = dragon.GetConfig()) ShowPicture(kind->Icon, kind->QualityIconBackground);
}

void RoleDetailBtn::ShowTalent(const TalentDetail& talent) {
  Unlock(Utils::LevelText(talent.Level));
  if (auto& row = talent.GetConfig()) ShowPicture(row->Icon, row->BattleBorder);
}

void RoleDetailBtn::ShowCircle(const RoleDetailInfoData& role) {
  Unlock(Utils::LevelText(role.CircleLevel));
  if (auto row = Lookup<MagicCircleConfig>(role.BattleCircleId))
    ShowPicture(row->IconName, kPlainBorder);
}

// A soul looks like the first part that carries its last skill.
void RoleDetailBtn::ShowSoul(const RoleDetailDragonSoulData& soul) {
  Unlock(Utils::LevelText(soul.Level));
  auto& skills = soul.DragonSoulSkillData;
  // Without skills there is nothing to match a part by, so the tile shows the level and keeps its
  // picture.
  if (skills.empty()) return;
  // With skill ids 11, 12 and 15, the search is for the first part whose SkillId is 15.
  auto part =
      FirstWith(&DragonSoulItemData::SkillId, skills[skills.size() - 1]->SkillId, soul.Parts);
  if (part && part->GetConfig() && part->GetQualityConfig())
    ShowPicture(part->GetIcon(), part->GetQualityConfig()->IconName);
}

void RoleDetailBtn::ShowRune(const RoleDetailRuneStonesData& rune) {
  Unlock(Utils::LevelText(rune.Level));
  if (auto row = Lookup<SymbolConfig>(rune.SymbolId)) ShowPicture(row->Icon, kPlainBorder);
}

// Opens the tile by itself, because it is also called directly for inscriptions, which have no
// level to show.
void RoleDetailBtn::ShowPicture(const std::string& icon, const std::string& border) {
  Lock->SetActive(false);
  Icon->node->SetActive(true);
  Icon->SetSprite(icon);
  Border->SetSprite(border);
}

void RoleDetailBtn::Unlock(const std::string& level) {
  Lock->SetActive(false);
  Icon->node->SetActive(true);
  Level->node->SetActive(true);
  Level->SetText(level);
}
