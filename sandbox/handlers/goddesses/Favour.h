#pragma once

#include <cstdint>

enum class Feature : int32_t;
struct FairyData;
struct FairyDetail;

namespace Sandbox {

class Player;

// The talents that aren't attributes, by their type in GoddessConfig.
enum class GoddessTalent { SweepDrumsticks = 101, TourLuck = 102, TourEnergy = 104 };

// What the player's goddesses give of it together.
float TalentOfGoddesses(Player& player, GoddessTalent talent);

// The record with every goddess in it, and with the energy that has come back until now.
FairyData& GoddessesOf(Player& player);
// Raises her level as far as the favour reaches, and with it the hero's power.
void AddFavour(Player& player, FairyDetail& goddess, int64_t favour);
void RequireGoddessFeature(Player& player, Feature feature);

}  // namespace Sandbox
