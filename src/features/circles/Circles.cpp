/*
 * Gathers the lookups, names and small display helpers that the circle screens have in common. The
 * functions keep no state: they read the player's record and the config tables on each call, and a
 * circle's index becomes a row id by adding MagicCircle::kIdOfIndexZero.
 */
#include "features/circles/Circles.h"

#include <fmt/format.h>

#include "data/DataManager.h"
#include "engine/scene/Node.h"
#include "engine/ui/Text.h"
#include "foundation/config/Companions.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Goddesses.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/CommonAlertUIView.h"

namespace Circles {

Ptr<MagicCircle> Stored() {
  if (auto& circle = Player().MagicCircle) return circle;
  // This record isn't stored with the player: another call makes another one, and whatever is
  // written to it is lost.
  return New<MagicCircle>();
}

bool IsCircle(int32_t index) {
  return index != 0 && Lookup<TertiaryAttributeConfig>(MagicCircle::kIdOfIndexZero + index);
}

std::string NameOf(int32_t rowId) {
  return Utils::TextOf("MagicCircleConfig", rowId, "_magic_circle_name");
}

void Buy(const MagicCircleConfig& row, std::function<void()> onBought) {
  // The confirmation may come long after this call, so it captures a copy of the row's id and not
  // the reference to the row.
  AskUnlessSilenced(
      {.content = Localize("Circles/buy_question"),
       .confirm = Localize("Circles/buy"),
       .costId = Props::Gems,
       .cost = row.CostDiamond,
       .onConfirm = [id = row.Id, onBought] { Commands::UnlockMagicCircle(id, onBought); }});
}

std::string ResistanceName(int32_t index) {
  return Localize(
      fmt::format("CharacterAttributes/{}_1_name", MagicCircle::kIdOfIndexZero + index));
}

std::string IconOf(int32_t index) { return fmt::format("fazhen_icon_a{}", index); }

void ShowResistances(Node* root, const char* ResistanceTexts::* text, float fraction) {
  // The member pointer picks one column of kResistances, for example &ResistanceTexts::before for
  // PreAntCrit, PreAntCombo and so on. All six names of that column must exist below the root.
  for (auto& resistance : kResistances)
    root->Find(resistance.*text)->Get<Text>()->SetText(FloatExtensions::ToPercentage(fraction));
}

void ShowStars(Node* stars, int32_t star) {
  // With star 3 the children 0 and 1 are on, since 1 < 3 and 2 < 3, and child 2 is off.
  for (Node* each : stars->Children()) each->SetActive(each->Index() + 1 < star);
}

}  // namespace Circles
