/*
 * Writes what a rank looks like and what it adds into views that are found by element name.
 * ShowGains puts the names and four attributes of the old and new rank side by side; the caller
 * chooses how numbers are formatted.
 */
#include "field/ranks/RankGains.h"

#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "field/ranks/Ranks.h"
#include "foundation/config/Hero.h"
#include "records/Common.h"
#include "records/Player.h"

void Ranks::ShowInsignia(Image* image, const Ptr<LevelTaskConfig>& rank) {
  // Without a rank or a sprite the image keeps what it showed before.
  if (rank && !rank->TaskDescIcon.empty()) image->SetSprite(rank->TaskDescIcon[0]);
}

void Ranks::ShowGains(Node* root, const UpgradeTask& rank,
                      const std::function<std::string(int64_t)>& formatNumber) {
  auto write = [root](const char* element, const std::string& text) {
    root->Find(element)->Get<Text>()->SetText(text);
  };
  write("OldTitleText", NameOf(rank.LevelTaskId));
  write("NewTitleText", NameOf(rank.NextLevelTaskId));

  // Ties two text elements to a field of LevelBaseAttribute, so one loop serves both ranks.
  struct Gain {
    const char *oldText, *newText;
    int32_t LevelBaseAttribute::* value;
  };
  constexpr Gain kGains[] = {{"ATKOldText", "ATKNewText", &LevelBaseAttribute::BaseAttack},
                             {"HPOldText", "HPNewText", &LevelBaseAttribute::BaseHp},
                             {"DEFOldText", "DEFNewText", &LevelBaseAttribute::BaseDefense},
                             {"SPDOldText", "SPDNewText", &LevelBaseAttribute::BaseSpeed}};
  // Without the sign, what a rank adds would look like the hero's whole attribute.
  for (auto& gain : kGains) {
    // A base of 120 is written as +120 with plain formatting, and a missing base as +0.
    write(gain.oldText, "+" + formatNumber(rank.CurrentBase ? (*rank.CurrentBase).*gain.value : 0));
    write(gain.newText, "+" + formatNumber(rank.NextBase ? (*rank.NextBase).*gain.value : 0));
  }
}
