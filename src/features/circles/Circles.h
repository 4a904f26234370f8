#pragma once

#include <array>
#include <functional>
#include <string>

#include "records/growth/MagicCircle.h"

class Node;
struct MagicCircleConfig;

// What the screens of the magic circles share.
namespace Circles {

// The texts that show a resistance on the different screens.
struct ResistanceTexts {
  const char *current, *nextStar, *before, *after;
};
// In the order of the circles that raise them, from index 1.
constexpr std::array<ResistanceTexts, 6> kResistances{{
    {"AntCritText", "AntCritNextText", "PreAntCrit", "CurAntCrit"},
    {"AntComboText", "AntComboNextText", "PreAntCombo", "CurAntCombo"},
    {"AntCounterText", "AntCounterNextText", "PreAntCounter", "CurAntCounter"},
    {"AntDizzText", "AntDizzNextText", "PreAntSwim", "CurAntSwim"},
    {"AntMissText", "AntMissNextText", "PreAntMiss", "CurAntMiss"},
    {"AntXiXueText", "AntXiXueNextText", "PreAntXiXue", "CurAntXiXue"},
}};

// The player's record, or an empty one if the server has sent none.
Ptr<MagicCircle> Stored();

bool IsCircle(int32_t index);       // and not the ordinary stone
std::string NameOf(int32_t rowId);  // the name of the stone with that row of MagicCircleConfig
std::string ResistanceName(int32_t index);
std::string IconOf(int32_t index);

// Asks before the stone is bought with gems.
void Buy(const MagicCircleConfig& row, std::function<void()> onBought);

// Writes a percentage into that text of each of the six resistances below `root`.
void ShowResistances(Node* root, const char* ResistanceTexts::* text, float fraction);
// The first star isn't shown, so a new player sees none.
void ShowStars(Node* stars, int32_t star);

}  // namespace Circles
