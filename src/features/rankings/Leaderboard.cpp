/*
 * Draws a ranking: the first three entries go to the podium, the rest to the list, and the
 * player's own entry to a separate row. The same item class draws them all, and skips the figure,
 * card, title or place when its view has no such element. The own row may be set before or after
 * the entries, because a flag remembers that it was filled.
 */
#include "features/rankings/Leaderboard.h"

#include <algorithm>
#include <span>

#include "engine/base/Texts.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/dragons/DragonWidgets.h"
#include "foundation/config/Dragons.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(PvPMainListItem)
COMPONENT_SOURCE(Leaderboard)

namespace {

void ShowUnlessEmpty(Text& label, const std::string& text) {
  label.SetText(Texts::Literal(text));
  label.node->SetActive(!text.empty());
}

}  // namespace

void PvPMainListItem::OnBind() {
  ElementHost::OnBind();
  node->GetOrAdd<Button>()->OnClick(
      [this] { RoleDetailManager::OpenProfile(shown.roleId, shown.serverId); });
}

void PvPMainListItem::Show(const RankEntry& entry) {
  // The click handler is bound once and reads this copy, so a reused row opens the profile of the
  // entry it shows now.
  shown = entry;
  node->Get<Button>()->SetInteractable(!entry.roleId.empty());  // the peak's guards have no profile
  node->SetActive(true);
  name->SetText(Texts::Literal(entry.name));
  score->SetText(entry.score);
  score->node->Parent()->SetActive(!entry.score.empty());  // with its icon
  ShowUnlessEmpty(*level, entry.level);
  ShowUnlessEmpty(*serverId, entry.server);
  if (rankIndex) ShowPlace(entry);
  if (skeletonGraphic) ShowFigures(entry);
  if (levelTitleBar) levelTitleBar->SetTitleData(entry.title, entry.stage);
  if (!AvatarUI) return;
  AvatarUI->SetRoleId(entry.roleId);
  AvatarUI->SetServerId(entry.serverId);
  AvatarUI->SetAvatarData(entry.roleType, entry.avatar, entry.avatarFrame, entry.title,
                          entry.stage);
}

void PvPMainListItem::ShowPlace(const RankEntry& entry) {
  // A place text such as "-" counts as a place even at index -1. Without one, index 0 reads "1",
  // and -1 brings up noRankIndex instead.
  bool hasPlace = entry.index >= 0 || !entry.place.empty();
  rankIndex->SetText(entry.place.empty() ? std::to_string(int64_t(entry.index) + 1) : entry.place);
  rankIndex->node->SetActive(hasPlace);
  noRankIndex->node->SetActive(!hasPlace);
}

void PvPMainListItem::ShowFigures(const RankEntry& entry) {
  auto* hero = skeletonGraphic->node->Get<MainRoleSkeleton>();
  hero->UpdateSkinWithOutwardId(entry.outward, entry.roleType, entry.arms, entry.stage);
  bool hasDragon = entry.dragonId > 0;
  Dragons::ShowFigure(skeletonGraphicDragon,
                      hasDragon ? Lookup<DragonGenieConfig>(entry.dragonId) : nullptr);
}

void Leaderboard::OnStart() {
  // The own entry may arrive before the start, and the dash must not overwrite it.
  if (hasOwnEntry) return;
  RankEntry unknown = RankEntry::Own();
  unknown.place = "-";
  selfRankItem->Show(unknown);
}

void Leaderboard::Show(const std::vector<RankEntry>& entries) {
  if (!hasOwnEntry) ShowOwn(RankEntry::Own());
  size_t place = 0;
  for (PvPMainListItem* top : {top1.Get(), top2.Get(), top3.Get()}) {
    if (place < entries.size()) {
      top->Show(entries[place++]);
    } else {
      top->node->SetActive(false);
    }
  }
  // With 10 entries the list gets the last 7. With 2, the third stand is hidden and the list gets
  // none.
  others.ShowInOrder(std::span(entries).subspan(place));
}

void Leaderboard::ShowOwn(const RankEntry& entry) {
  hasOwnEntry = true;
  selfRankItem->Show(entry);
}
