#pragma once

#include <string>

#include "engine/base/Reflect.h"

// Ids that code and views call by name. Tables and the server write them as numbers.

// Features that unlock as the player grows: rows of UnlockConfig.
ENUM(Feature, None, FirstSteps = 10001, Quests = 10002, Campaign = 10003, AutoForging = 10005,
     Ranks = 10006, Arena = 10007, Circles = 10008, TreasureHunt = 10009, Bay = 10010,
     DevilLair = 10012, SecretRealm = 10013, Dragons = 10014, Guild = 10016, Fairies = 10017,
     DoubleSpeed = 10020, DragonPartners = 10021, Mine = 10022, Tower = 10024, Goddesses = 10025,
     Shop = 10026, WorldTour = 10028, AutoDigging = 10030, Promotion = 10032, DevilHunt = 10033,
     PeakArena = 10034, Runes = 10035, WorldBoss = 10038, GiftedTalents = 10039,
     TripleSpeed = 10041, FirstPack = 10042, FirstDragon = 10044, WeeklyCards = 10049,
     AutoSouls = 10060, DragonSouls = 10061)

// Rows of SoundConfig.
ENUM(Sound, None, ValeMusic = 10001, FightMusic = 10002, EveningMusic = 10003, BrookMusic = 10004,
     Tap = 10010, Close = 10011, Refused = 10012, Swing = 10013, Hit = 10014, HeavyHit = 10015,
     Fall = 10016, Draw = 10017, Wear = 10018, Coins = 10019, Reward = 10020, LevelUp = 10021,
     Boss = 10022, Victory = 10023, Defeat = 10024, Open = 10025, News = 10028, ForgeReady = 10029,
     Crit = 10701, Heal = 10702, Stun = 10703, Poison = 10704, Missile = 10705, Blast = 10706,
     Spell = 10707, WarMusic = 11701, March = 11702, Dig = 12901)

// Activities of the server's schedule, which tables name in their column ActivityId.
ENUM(Activity, None, NoonBonus = 1101, NightBonus = 1102, WorldBoss = 1401, TopUpLadder = 2001,
     DailyLadder = 2101, Trial = 3001, CheckIn = 4001, RankRace = 5001, ValleyPacks = 6001,
     FirstValley = 6101, SecondValley = 6102, WishTree = 6201, Theater = 7101, TheaterTopUp = 7201,
     SpecialBox = 8101, Pillars = 9001, SpecialBoss = 12001)

// Settings of the whole game: rows of GameGlobalConfig.
ENUM(GlobalSetting, None, PartnerShares = 3, PartnerChances = 4, TowerBuffSlots = 17,
     TopUpLadderGift = 23, DailyLadderGift = 24, SeasonDailyGift = 25, SeasonPackGifts = 26,
     FeatherPrice = 28, ForgeVideoPrice = 29, FairySummonsPerCycle = 30, TowerMilestones = 31,
     BossDropQualities = 37, ValleyQuickGainPrice = 39, WishesPerStage = 40, PeakTicketCap = 41,
     HoursPerPeakTicket = 42,
     // How many tickets can be bought a day, and also the gems that a new list of rivals costs.
     PeakTicketsADayAndRefreshPrice = 44, PeakTicketPrice = 45, PeakRefreshesADay = 46,
     RuneQualityRates = 48, RuneDrawPrice = 49, TenRuneDrawsPrice = 50, RuneDrawsPerCycle = 51,
     RuneResetPrice = 55, MissingRuneDrawPrice = 57, HighestGuildMinLevel = 58,
     GiftedResetPrice = 65, FlightGauge = 66, BoxOpensPerGrandPrize = 70, LeastBowlSavings = 72,
     DigPace = 74, WeeklyCardGift = 88, DailyPackGift = 90, BayRefreshPrice = 91)

// Kinds of packs: the column RechargeType of RechargeConfig.
ENUM(PackType, None, Gems = 1, Daily = 4, Selectable = 5, MonthlyCard = 7, LifelongCard = 8,
     WeeklyCard = 9, Fund = 16, TowerFund = 17, SeasonPass = 20, SeasonPack = 21, FirstValley = 24,
     Theater = 25, GuildBoss = 26, TreasureBowl = 31, Treasure = 32, Supply = 34, Patron = 45,
     SecondValley = 47, GuildWar = 50, FirstPack = 60, ForgeOffer = 61, DragonOffer = 62,
     SoulOffer = 63, StepPart = 64, StepPack = 65, Upgrade = 66, DailyGift = 67, Trial = 70,
     Pillars = 71)

// The key of a feature in GamePlayerData::UnLockIds.
inline std::string KeyOf(Feature feature) { return std::to_string(int32_t(feature)); }

// Compares an id from a table or the server with a name.
constexpr bool operator==(int32_t number, Feature id) { return number == int32_t(id); }
constexpr bool operator==(int32_t number, Sound id) { return number == int32_t(id); }
constexpr bool operator==(int32_t number, Activity id) { return number == int32_t(id); }
