#pragma once

#include <cstdint>

// Ids of the items that code refers to; PropsConfig has their rows. An item that only one feature
// knows is named in that feature, in this namespace.
namespace Props {

constexpr int32_t Gold = 10001;
constexpr int32_t Gems = 10002;
constexpr int32_t Stamina = 10003;  // players see drumsticks
constexpr int32_t SeaFrog = 10004;
constexpr int32_t Hourglass = 10005;
constexpr int32_t ArenaTicket = 10006;
constexpr int32_t MagicStone = 10007;
constexpr int32_t Feather = 10009;
constexpr int32_t DragonLure = 10010;
constexpr int32_t DragonHoney = 10011;
constexpr int32_t GuildCoin = 10029;
constexpr int32_t RenameCard = 10033;
constexpr int32_t PeakTicket = 10074;
constexpr int32_t PeakCoin = 10075;
constexpr int32_t WheelTicket = 10076;
constexpr int32_t WarHorn = 10077;
constexpr int32_t TalentPage = 10078;
constexpr int32_t SpecialKey = 10080;
constexpr int32_t Hammer = 10081;
constexpr int32_t DarkSteel = 10082;
constexpr int32_t SoulEmber = 10101;
constexpr int32_t SoulSpark = 10102;
constexpr int32_t RuneDust = 10103;
constexpr int32_t RuneKey = 10104;
constexpr int32_t GoddessLetter = 10110;
constexpr int32_t Bouquet = 10111;
constexpr int32_t SeaBreeze = 10114;
constexpr int32_t FestivalToken = 10121;
constexpr int32_t WishToken = 10123;
constexpr int32_t TheatreTicket = 10124;
constexpr int32_t MineralCrystal = 10125;
constexpr int32_t StarDiamonds = 10201;
constexpr int32_t WarMedal = 10904;
constexpr int32_t DragonScale = 10905;
constexpr int32_t EggShell = 10907;

// These are paid only after a question, and never by keys alone.
constexpr bool IsPrecious(int32_t item) { return item == Gems || item == StarDiamonds; }

}  // namespace Props
