#include "data/Editing.h"
#include "data/replies/DragonValley.h"
#include "data/replies/Runes.h"
#include "driver/LogWatch.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "net/commands/Activities.h"
#include "net/commands/AllianceWar.h"
#include "net/commands/Arena.h"
#include "net/commands/Bag.h"
#include "net/commands/Bay.h"
#include "net/commands/Campaign.h"
#include "net/commands/Chat.h"
#include "net/commands/DragonValley.h"
#include "net/commands/Dragons.h"
#include "net/commands/Field.h"
#include "net/commands/Goddesses.h"
#include "net/commands/Guild.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Profile.h"
#include "net/commands/Runes.h"
#include "net/commands/Session.h"
#include "net/commands/Shop.h"
#include "net/commands/Talents.h"
#include "net/commands/TreasureMine.h"
#include "records/growth/DragonValley.h"
#include "sandbox/Rows.h"
#include "tests/net/GameServer.h"
#include "tests/net/SparsePayloads.h"

using namespace Commands;

namespace {

// Every row of the commands, as it travels. "quiet": the player doesn't see it wait.
const struct {
  void (*send)();
  const char* packet;
} kSent[] = {
    // Field
    {[] { BuildEquipment(1, 2, 3, 4, 5, 6, 7, 8, 9, 10); }, "BuildEquipment 1,2,3,4,5,6,7,8,9,10"},
    {[] { SellEquipment({"a", "b"}); }, "quiet SellEquipment a,b"},
    {[] { SetupEquipment("a"); }, "SetupEquipment a"},
    {[] { ReplaceEquipment("a"); }, "ReplaceEquipment a"},
    {[] { CheckLimitGiftPack(1); }, "CheckLimitGiftPack 1"},
    {[] { UpgradeBuildingDeviceLevel(); }, "UpgradeBuildingDeviceLevel"},
    {[] { BuildingDeviceDiamondAccelerateUpgrade(); }, "BuildingDeviceDiamondAccelerateUpgrade"},
    {[] { BuildingDeviceAdAccelerateUpgrade(); }, "BuildingDeviceAdAccelerateUpgrade"},
    {[] { BuildingDeviceAccelerateUpgrade(1); }, "BuildingDeviceAccelerateUpgrade 1"},
    {[] { UpgradeGameLevelLimit(); }, "UpgradeGameLevelLimit"},
    {[] { GetUpgradeTaskReward(1); }, "GetUpgradeTaskReward 1"},
    {[] { GetMilitaryRankDailySalary(); }, "GetMilitaryRankDailySalary"},
    {[] { GetMainTaskReward(1); }, "GetMainTaskReward 1"},
    {[] { GetUnlockRewardInfo(); }, "GetUnlockRewardInfo"},
    {[] { GetUnlockReward(1); }, "GetUnlockReward 1"},
    {[] { SaveUnlockId(1, 2); }, "quiet SaveUnlockId 1,2"},
    {[] { MainMonsterDie(5000000000); }, "MainMonsterDie 5000000000"},
    {[] { StartAttackMonster(); }, "StartAttackMonster"},
    {[] { SpecialMonsterStart(); }, "SpecialMonsterStart"},
    {[] { SpecialMonsterKill(); }, "SpecialMonsterKill"},
    {[] { GetOneStrikeNum(); }, "GetOneStrikeNum"},
    // Campaign
    {[] { GetAdventureLevelInfo(); }, "GetAdventureLevelInfo"},
    {[] { StartAdventureBattle(); }, "StartAdventureBattle"},
    {[] { ReceiveAdventureReward(1); }, "ReceiveAdventureReward 1"},
    {[] { StartResDungeonChallenge(1); }, "StartResDungeonChallenge 1"},
    {[] { SweepResDungeon(1); }, "SweepResDungeon 1"},
    {[] { StartDamageDungeon(); }, "StartDamageDungeon"},
    {[] { GetDamageDungeonRandDataList(); }, "GetDamageDungeonRandDataList"},
    {[] { GetDungeonTowerData(); }, "GetDungeonTowerData"},
    {[] { DungeonTowerRanking(); }, "DungeonTowerRanking"},
    {[] { ChallengeDungeonTower(1); }, "ChallengeDungeonTowerBattleOnly 1"},
    {[] { ChallengeDungeonTowerBattleWin(); }, "ChallengeDungeonTowerBattleWin"},
    {[] { QuickChallengeDungeonTower(); }, "QuickChallengeDungeonTower"},
    {[] { BuildAdditions(); }, "BuildAdditions"},
    {[] { SaveAddition(1); }, "SaveAddition 1"},
    {[] { ReplaceAddition(1, 2); }, "ReplaceAddition 1,2"},
    {[] { GiveUpAddition(); }, "GiveUpAddition"},
    {[] { AutoSelectAddition({"2", "", "0", "", ""}); }, "AutoSelectAddition 2,,0,,"},
    {[] { GetMysteriousCityData(); }, "GetMysteriousCityData"},
    {[] { GetMysteriousCityRank(); }, "GetMysteriousCityRank"},
    // Activities
    {[] { GetServerOpenTrial(); }, "GetServerOpenTrial"},
    {[] { GetServerOpenTrialTaskReward(); }, "GetServerOpenTrialTaskReward"},
    {[] { GetTrialTargetReward(); }, "GetTrialTargetReward"},
    {[] { GetServerOpenTrialExchange(1, 2); }, "GetServerOpenTrialExchange 1,2"},
    {[] { BuyServerOpenTrialGiftPack(1, 2); }, "BuyServerOpenTrialGiftPack 1,2"},
    {[] { GetRankMissionLevelData(); }, "GetRankMissionLevelData"},
    {[] { GetRankMissionLevelTask(); }, "GetRankMissionLevelTask"},
    {[] { GetDailyBenefitStatus(); }, "GetDailyBenefitStatus"},
    {[] { GetDailyBenefit(1); }, "GetDailyBenefit 1"},
    {[] { Get7thStatus(); }, "Get7thStatus"},
    {[] { Get7thgetDay(1); }, "Get7thgetDay 1"},
    {[] { ShareTask(); }, "ShareTask"},
    {[] { GetShareReward("a"); }, "Sharing a"},
    {[] { RatingReward(); }, "Rating"},
    {[] { SaveSubscribe({4, 9}); }, "SaveSubscribe 4,9"},
    {[] { GetGenieTheaterData(); }, "GetGenieTheaterData"},
    {[] { StartShow(1, 2, 3, 4); }, "StartShow 1,2,3,4"},
    {[] { RefreshShow(); }, "RefreshShow"},
    {[] { GetGenieTheaterTaskReward(); }, "GetGenieTheaterTaskReward"},
    {[] { GetGenieTotalRechargeData(); }, "GetGenieTotalRechargeData"},
    {[] { GetGenieTotalRechargeRewards(); }, "GetGenieTotalRechargeRewards"},
    {[] { GetTalentRankDataList(); }, "GetRandDataList 3"},
    {[] { GetCycleActivityData(); }, "GetCycleActivityData"},
    {[] { GetCycleActivityReward(1); }, "GetCycleActivityReward 1"},
    {[] { GetCycleActivityPack(); }, "GetCycleActivityPack"},
    {[] { GetCarouselActivityData(); }, "GetCarouselActivityData"},
    {[] { GetCarouselActivityRewards(1); }, "GetCarouselActivityRewards 1"},
    {[] { GetCarouselActivityRewardsByAd(); }, "GetCarouselActivityRewardsByAd"},
    {[] { GetCarouselActivityTaskReward(); }, "GetCarouselActivityTaskReward"},
    {[] { GetRankDataList(1); }, "GetRandDataList 1"},
    {[] { GetSpecialBossData(); }, "GetSpecialBossData"},
    // Talents
    {[] { GetTalentData(); }, "GetTalentData"},
    {[] { GetTalent(1); }, "GetTalent 1"},
    {[] { GetTalentByAd(1); }, "GetTalentByAd 1"},
    {[] { UpgradeTalent(1); }, "UpgradeTalent 1"},
    {[] { SetupTalent(1); }, "SetupTalent 1"},
    {[] { TakeoffTalent(1); }, "TakeoffTalent 1"},
    {[] { UpgradeTalentCollection(1); }, "UpgradeTalentCollection 1"},
    {[] { UpgradeGifted(1); }, "UpgradeGifted 1"},
    {[] { ResetAllGifted(); }, "ResetAllGifted"},
    // Goddesses
    {[] { GetFairyData(); }, "GetFairyData"},
    {[] { UnlockFairy(1); }, "UnlockFairy 1"},
    {[] { UpgradeFairy(1, 2, 15000000000); }, "UpgradeFairy 1,2,15000000000"},
    {[] { FairyTravel(1); }, "FairyTravel 1"},
    {[] { AddFairyTravelCount(1); }, "AddFairyTravelCount 1"},
    {[] { GetFairyChallengeBattleData(1, 2); }, "GetFairyChallengeBattleData 1,2"},
    {[] { UnlockMagicCircle(1); }, "UnlockMagicCircle 1"},
    {[] { SetupMagicCircle(1); }, "SetupMagicCircle 1"},
    {[] { UpgradeMagicCircle(); }, "UpgradeMagicCircle"},
    {[] { BreakthroughMagicCircle(); }, "BreakthroughMagicCircle"},
    // Arena
    {[] { GetPvPRankList(); }, "GetPvPRankList"},
    {[] { GetPvPBattleList(); }, "GetPvPBattleList"},
    {[] { RefreshPvPBattleList(); }, "RefreshPvPBattleList"},
    {[] { GetPvPBattleData("a"); }, "GetPvPBattleData a"},
    {[] { GetPvPRankLog(); }, "GetPvPRankLog"},
    {[] { GetRevengeBattleData(1); }, "GetRevengeBattleData 1"},
    {[] { GetPvPBattleDataFree("a"); }, "GetPvPBattleDataFree a"},
    {[] { GetPeak(); }, "GetPeak"},
    {[] { RefreshPeakList(); }, "RefreshPeakList"},
    {[] { PeakChallenge(1, "b", "c"); }, "PeakChallenge 1,b,c"},
    {[] { QuickWin(1); }, "QuickWin 1"},
    {[] { BuyPeakTicket(1); }, "BuyPeakTicket 1"},
    {[] { GetPeakRank(); }, "GetPeakRank"},
    {[] { ReceiveRankingRewards(); }, "ReceiveRankingRewards"},
    {[] { GetPeakShopData(); }, "GetPeakShopData"},
    {[] { BuyPeakShopItem(1, 2); }, "BuyPeakShopItem 1,2"},
    {[] { GetWorldBoss(); }, "GetWorldBoss"},
    {[] { StartWorldBoss(); }, "StartWorldBoss"},
    {[] { QuickStartWorldBoss(); }, "QuickStartWorldBoss"},
    {[] { GetWorldBossDamageRewards(1); }, "GetWorldBossDamageRewards 1"},
    {[] { BuyWorldBossTimes(1); }, "BuyWorldBossTimes 1"},
    {[] { GetCarouselRewards(1); }, "GetCarouselRewards 1"},
    // Dragons
    {[] { GetDragonData(); }, "GetDragonData"},
    {[] { UpdateDragonBuyList(); }, "UpdateDragonBuyList"},
    {[] { UpdateDragonBuyListByAd(); }, "UpdateDragonBuyListByAd"},
    {[] { BuyBagSize(); }, "BuyBagSize"},
    {[] { BuyDragon(1); }, "BuyDragon 1"},
    {[] { UpgradeDragon(1); }, "UpgradeDragon 1"},
    {[] { SetupBattleDragon(1); }, "SetupBattleDragon 1"},
    {[] { SetupCooperateDragon(1, 2); }, "SetupCooperateDragon 1,2"},
    {[] { LockDragon(1); }, "LockDragon 1"},
    {[] { UnlockDragon(1); }, "UnlockDragon 1"},
    {[] { ResetDragonLevel(1); }, "ResetDragonLevel 1"},
    {[] { SellDragon(1); }, "SellDragon 1"},
    {[] { DevourDragon(1, {"a", "b"}); }, "DevourDragon 1,a,b"},
    {[] { SetWishDragon(1); }, "SetWishDragon 1"},
    {[] { GetDragonBondList(); }, "GetDragonBondList"},
    {[] { RefreshDragonBonus(1, JoinLocks({true, false, true})); }, "RefreshDragonBonus 1,1,0,1"},
    {[] { RefreshDragonBonusCancel(1); }, "RefreshDragonBonusCancel 1"},
    {[] { RefreshDragonBonusConfirm(1); }, "RefreshDragonBonusConfirm 1"},
    {[] { GetDragonSoul(); }, "GetDragonSoul"},
    {[] { BuildDragonSoul(); }, "BuildDragonSoul"},
    {[] { ForgetDragonSoul(); }, "ForgetDragonSoul"},
    {[] { SetupDragonSoul(); }, "SetupDragonSoul"},
    {[] { ReplaceDragonSoul(); }, "ReplaceDragonSoul"},
    {[] { ArousalDragonSoul(1); }, "Arousal 1"},
    // Guild
    {[] { GetUnionList(); }, "GetUnionList"},
    {[] { GetUnionWithId("a"); }, "GetUnionWithId a"},
    {[] { GetSelfUnionData(); }, "GetSelfUnionData"},
    {[] { ApplyJoinUnion("a"); }, "ApplyJoinUnion a"},
    {[] { QuickJoinUnion(); }, "QuickJoinUnion"},
    {[] { CreateUnion("a", 2, "c", 4, 5); }, "CreateUnion a,2,c,4,5"},
    {[] { AppointUnionJob("a", 2); }, "AppointUnionJob a,2"},
    {[] { KickUnionMember("a"); }, "KickUnionMember a"},
    {[] { LeaveUnion(); }, "LeaveUnion"},
    {[] { DismissUnion(); }, "DismissUnion"},
    {[] { ModifyUnionName("a"); }, "ModifyUnionName a"},
    {[] { ModifyUnionSlogan("a"); }, "ModifyUnionSlogan a"},
    {[] { ModifyUnionAnnouncement("a"); }, "ModifyUnionAnnouncement a"},
    {[] { ModifyUnionLogo(1); }, "ModifyUnionLogo 1"},
    {[] { ModifyUnionApplySetting(1, 2); }, "ModifyUnionApplySetting 1,2"},
    {[] { PassUnionJoinApply("a"); }, "PassUnionJoinApply a"},
    {[] { RejectUnionJoinApply("a"); }, "RejectUnionJoinApply a"},
    {[] { AllPassUnionJoinApply(); }, "AllPassUnionJoinApply"},
    {[] { AllRejectUnionJoinApply(); }, "AllRejectUnionJoinApply"},
    {[] { GetUnionAssistanceList(); }, "GetUnionAssistanceList"},
    {[] { RequestUnionAssistance(); }, "RequestUnionAssistance"},
    {[] { PostUnionAssist("a"); }, "UnionAssist a"},
    {[] { GetUnionTaskList(); }, "GetUnionTaskList"},
    {[] { GetUnionTaskReward(); }, "GetUnionTaskReward"},
    {[] { GetUnionActivityReward(); }, "GetUnionActivityReward"},
    {[] { GetUnionShopData(); }, "GetUnionShopData"},
    {[] { BuyUnionShopItem(1, 2); }, "BuyUnionShopItem 1,2"},
    {[] { GetUnionBoatTraderData(); }, "GetUnionBoatTraderData"},
    {[] { UnionBoatTraderReduce(); }, "UnionBoatTraderReduce"},
    {[] { UnionBoatTraderBuy(); }, "UnionBoatTraderBuy"},
    {[] { GetUnionChallengeData(); }, "GetUnionChallengeData"},
    {[] { UnionChallengeInspire(); }, "UnionChallengeInspire"},
    {[] { UnionChallenge(); }, "UnionChallenge"},
    {[] { GetUnionChallengeRewardData(); }, "GetUnionChallengeRewardData"},
    {[] { GetUnionChallengeReward(); }, "GetUnionChallengeReward"},
    {[] { GetUnionChallengeDamageRewardData(); }, "GetUnionChallengeDamageRewardData"},
    {[] { GetUnionChallengeDamageReward(); }, "GetUnionChallengeDamageReward"},
    {[] { AddUnionBossChallengeTimes(1); }, "AddUnionBossChallengeTimes 1"},
    {[] { GetUnionBossData(); }, "GetUnionBossData"},
    {[] { UnionBossChallenge(); }, "UnionBossChallenge"},
    {[] { GetUnionBossRankData(); }, "GetUnionBossRankData"},
    {[] { AddUnionBossChallengeTime(); }, "AddUnionBossChallengeTimes"},
    // Bay
    {[] { GetPlayerResCollection("a"); }, "quiet ResCollection GetPlayerResCollection a"},
    {[] { AdRefreshCollections(); }, "ResCollection AdRefreshCollections"},
    {[] { GemRefreshCollections(); }, "ResCollection GemRefreshCollections"},
    {[] { CollectResource("a", "b", 3); }, "ResCollection CollectResource a,b,3"},
    {[] { RecallStaff("a", "b"); }, "ResCollection RecallStaff a,b"},
    {[] { GetCollectRewards(); }, "ResCollection GetCollectRewards"},
    {[] { GetResourceSnatchList(); }, "ResCollection GetResourceSnatchList"},
    {[] { RefreshResourceSnatchList(); }, "ResCollection RefreshResourceSnatchList"},
    {[] { BuyStaff(); }, "ResCollection BuyStaff"},
    // Chat
    // Bag
    {[] { MergeProps(1, 2); }, "MergeProps 1,2"},
    {[] { UseProps(1, 2, {3, 4}); }, "UseProps 1,2,3,4"},
    {[] { UseNameProps(1, "b"); }, "UseProps 1,b"},
    {[] { ReadMyMailBox(); }, "ReadMyMailBox"},
    {[] { ReadMail("a"); }, "ReadMail a"},
    {[] { ReceiveMail("a"); }, "ReceiveMail a"},
    {[] { ReceiveMailAll(); }, "ReceiveMailAll"},
    {[] { DelMail("a"); }, "DelMail a"},
    {[] { DelReadMail(); }, "DelReadMail"},
    // Shop
    {[] { GetDiamondShopData(); }, "GetDiamondShopData"},
    {[] { GetDiamondShopDataById(1); }, "GetDiamondShopDataById 1"},
    {[] { BuyDiamondShopItem(1, 2); }, "BuyDiamondShopItem 1,2"},
    {[] { GetFirstPay(1); }, "GetFirstPay 1"},
    {[] { DragonCrystalPay(12, {}); }, "DragonCrystalPay 12"},
    {[] { DragonCrystalPay(301, {4, 7}); }, "DragonCrystalPay 301,4,7"},
    {[] { BuyFirstChargePack(1, 2); }, "BuyFirstChargePack 1,2"},
    {[] { BuyLimitGiftPack(1, 2); }, "BuyLimitGiftPack 1,2"},
    {[] { GetLimitGiftPacks(); }, "GetLimitGiftPacks"},
    {[] { GetDailyPurchase(1); }, "GetDailyPurchase 1"},
    {[] { GetComGiftReq(); }, "GetComGiftReq"},
    {[] { GetFundData(1); }, "GetFundData 1"},
    {[] { ReceiveFund(1); }, "ReceiveFund 1"},
    {[] { GetAccumulatePayData(1); }, "GetAccumulatePayData 1"},
    {[] { ReceiveAccumulatePay(1); }, "ReceiveAccumulatePay 1"},
    {[] { ReceiveAccumulatePayDaily(1); }, "ReceiveAccumulatePayDaily 1"},
    {[] { BuyMonthlyCard(1); }, "BuyMonthlyCard 1"},
    {[] { BuyLifelongCard(1, 2); }, "BuyLifelongCard 1,2"},
    {[] { GetMonthlyCardDailyReward(); }, "GetMonthlyCardDailyReward"},
    {[] { GetMonthlyXinCardDailyReward(); }, "GetMonthlyXinCardDailyReward"},
    {[] { GetLifelongCardDailyReward(); }, "GetLifelongCardDailyReward"},
    {[] { GetWeeklyCardDailyFreeReward(); }, "GetWeeklyCardDailyFreeReward"},
    {[] { GetGenieCardDailyReward(); }, "GetGenieCardDailyReward"},
    {[] { GetDragonCardDailyReward(); }, "GetDragonCardDailyReward"},
    {[] { GetDailyRechargeFreeReward(); }, "GetDailyRechargeFreeReward"},
    {[] { ReceiveFirstChargePack(1, 2); }, "ReceiveFirstChargePack 1,2"},
    {[] { GetWarOrderData(); }, "GetWarOrderData"},
    {[] { GetWarOrderCheckInData(); }, "GetWarLoginData"},
    {[] { GetWarOrderTask(); }, "GetWarOrderTask"},
    {[] { GetWarOrderGiftPack(); }, "GetWarOrderGiftPack"},
    {[] { ReceiveWarOrderReward(); }, "ReceiveWarOrderReward"},
    {[] { ReceiveWarLoginReward(); }, "ReceiveWarLoginReward"},
    {[] { ReceiveWarOrderTask(); }, "ReceiveWarOrderTask"},
    {[] { ReceiveWarOrderDaily(); }, "ReceiveWarOrderDaily"},
    {[] { ReceiveWarOrderGiftPack(); }, "ReceiveWarOrderGiftPack"},
    {[] { GetWarFundData(1); }, "GetWarFundData 1"},
    {[] { ReceiveWarFundReward(1); }, "ReceiveWarFundReward 1"},
    // Session
    {[] { InitPlayer("a", 2); }, "InitPlayer a,2"},
    // Profile
    {[] { GetAppearanceData(); }, "GetAppearanceData"},
    {[] { ActivateAppearance(1); }, "ActivateAppearance 1"},
    {[] { UpgradeAppearance(1); }, "UpgradeAppearance 1"},
    {[] { UseAppearance(1); }, "UseAppearance 1"},
    {[] { Getgif("a"); }, "Getgif a"},
    {[] { GetPlayerInfo("a"); }, "GetPlayerInfo a"},
    {[] { ReportPlayer("a"); }, "ReportPlayer a"},
    {[] { GetCrossPlayerInFo("a", "b"); }, "GetCrossPlayerInFo a,b"},
    {[] { UpgradeMonsterCard(1); }, "UpgradeMonsterCard 1"},
    {[] { UpgradeMonsterCardCollection(1); }, "UpgradeMonsterCardCollection 1"},
    // DragonValley
    {[] { GetDragonExploring(); }, "GetDragonExploring"},
    {[] { GetTreeRewards(1); }, "GetTreeRewards 1"},
    {[] { GetDragonExploringTaskReward(); }, "GetDragonExploringTaskReward"},
    {[] { UnlockDragonSlot(1, 2); }, "UnlockDragonSlot 1,2"},
    {[] { DispatchDragon(1, 2, 3); }, "DispatchDragon 1,2,3"},
    {[] { QuickReceiveIncome(); }, "QuickReceiveIncome"},
    {[] { ReceiveIncome(); }, "ReceiveIncome"},
    {[] { GetDragonRandDataList(1); }, "GetRandDataList 1"},
    {[] { GetDragonExploringStatus(); }, "GetDragonExploringStatus"},
    {[] { GetDragonExploringIncome(); }, "GetDragonExploringIncome"},
    {[] { GetTreeItems(); }, "GetTreeItems"},
    {[] { GetRewardByType(1); }, "GetRewardByType 1"},
    // Runes
    {[] { GetSymbol(1); }, "GetSymbol 1"},
    {[] { GetSymbolByAd(); }, "GetSymbolByAd"},
    {[] { UnlockSymbol(1); }, "UnlockSymbol 1"},
    {[] { UpgradeSymbol(1, 2); }, "UpgradeSymbol 1,2"},
    {[] { BreakThroughSymbol(1); }, "BreakThroughSymbol 1"},
    {[] { ResetSymbol(1); }, "ResetSymbol 1"},
    {[] { SetupSymbol(1); }, "SetupSymbol 1"},
    {[] { SetupInscript(1, "b", 3); }, "SetupInscript 1,b,3"},
    {[] { UnsetupInscript(3, "a", 0); }, "UnsetupInscript a"},
    {[] { MergeInscript(1); }, "MergeInscript 1"},
    {[] { UpgradeSymbolCollection(1); }, "UpgradeSymbolCollection 1"},
    // TreasureMine
    {[] { GetTreasure(); }, "GetTreasure"},
    {[] { Excavator(1, 2); }, "Excavator 1,2"},
    {[] { AutoExcavator(); }, "AutoExcavator"},
    {[] { Strengthen(1); }, "Strengthen 1"},
    {[] { SetupTreasure(); }, "SetupTreasure"},
    {[] { ForgetTreasure(); }, "ForgetTreasure"},
    {[] { UpgradeTreasureCollection(1); }, "UpgradeTreasureCollection 1"},
    {[] { SelectTreasureMap(1); }, "SelectTreasureMap 1"},
    // GuildWar
    {[] { DKGetGroups(); }, "DKGetGroups"},
    {[] { DKGetJoinedUnions(); }, "DKGetJoinedUnions"},
    {[] { DKGetJoinedServers(); }, "DKGetJoinedServers"},
    {[] { DKGetGroupUnion("a"); }, "DKGetGroupUnion a"},
    {[] { DKGetMapStatus("a"); }, "DKGetMapStatus a"},
    {[] { DKGetTileStatus({3, -2, -1}); }, "DKGetTileStatus (3;-2;-1)"},
    {[] { DKMove({3, -2, -1}); }, "DKMove (3;-2;-1)"},
    {[] { DKAccelerate(); }, "DKAccelerate"},
    {[] { DKAttack("a"); }, "DKAttack a"},
    {[] { DKAuto({3, -2, -1}, false, true); }, "DKAuto (3;-2;-1),False,True"},
    {[] { DKGetJoinedPlayers(); }, "DKGetJoinedPlayers"},
    {[] { DKGetBuffs(); }, "DKGetBuffs"},
    {[] { DKGetUnionInfo("a"); }, "DKGetUnionInfo a"},
    {[] { GetDKHealingRoom("a"); }, "DKGetEnergy a"},
    {[] { DKUseEnergy(5000000000); }, "DKUpdateEnergy 5000000000"},
    {[] { DKResetEnergy(5000000000); }, "DKResetEnergy 5000000000"},
    {[] { DKUseDragonFruit(1); }, "DKUseDragonFruit 1"},
    {[] { DKChangeDragonEgg(); }, "DKExchangeEggShell"},
    {[] { GetDKBattleHistory(); }, "DKGetCombatHistory"},
    {[] { GetDKMiningResource(); }, "DKGetDragonScaleTile"},
    {[] { DKGetScalePoint(); }, "DKGetScalePoint"},
    {[] { GetDezariDozerorInfoData(); }, "DKGetEventInfo"},
    {[] { DKGetScheduleDetails(); }, "DKGetScheduleDetails"},
    {[] { GetDezariDozerorRankingRewardData(); }, "DKRankingReward"},
    {[] { GetAllDKUnionRank(); }, "DKGetUnionRanking all,50,1"},
    {[] { GetMeritDKUnionRank(); }, "DKGetUnionRanking day,50,1"},
    {[] { GetTeamDKUnionRank(); }, "DKGetUnionRanking group,50,1"},
    {[] { GetDKPlayerRank(); }, "DKGetPlayerRanking 50,1"},
    {[] { DKGetUnionPointDetail("a"); }, "DKGetUnionPointDetail a"},
    {[] { DKGetLeader("a"); }, "DKGetLeader a"},
    {[] { DKGetPredictions(); }, "DKGetPredictions"},
    {[] { DKGetPredictionRewards(); }, "DKGetPredictionRewards"},
    {[] { DKSetPrediction({"0", "a", "0"}); }, "DKSetPrediction 0,a,0"},
    {[] { DKReceivePredictionReward(1); }, "DKReceivePredictionReward 1"},
    {[] { DKGetShopData(); }, "DKGetShopData"},
    {[] { DKBuyShopItem(1, 2); }, "DKBuyShopItem 1,2"},
    {[] { GetDKTreasureMapHistory(); }, "DKGetTreasureMap"},
    {[] { DKSendTreasureMap("a"); }, "DKSendTreasureMap a"},
    {[] { DKReceiveTreasureMap("a"); }, "DKReceiveTreasureMap a"},
    {[] { DKUseAllTreasureMap(); }, "DKUseAllTreasureMap"},
    {[] { DKUseTreasureMap(1); }, "DKUseTreasureMap 1"},
    {[] { DKGetAchievementInfo(); }, "DKGetAchievementInfo"},
    {[] { DKGetAchievementReward(1); }, "DKGetAchievementReward 1"},
    {[] { DKGetAchievementCharged(); }, "DKGetAchievementCharged"},
    {[] { DKGetAchievementChargedReward(5000000000); }, "DKGetAchievementChargedReward 5000000000"},
    {[] { DKGetHonorReward(); }, "DKGetHonorReward"},
    // AllianceWar
    {[] { ServerWarGetCurrentPhase(); }, "ServerWarGetCurrentPhase"},
    {[] { ServerWarGetLane("a"); }, "ServerWarGetLane a"},
    {[] { ServerWarSwapLane("a", "b"); }, "ServerWarSwapLane a,b"},
    {[] { ServerWarSetLane("a", "b", 3); }, "ServerWarSetLane a,b,3"},
    {[] { ServerWarGetOpponentId(); }, "ServerWarGetOpponentId"},
    {[] { ServerWarGetCurrentSeasonInfo(); }, "ServerWarGetCurrentSeasonInfo"},
    {[] { ServerWarGetUnionSeasonInfo(); }, "ServerWarGetUnionSeasonInfo"},
    {[] { ServerWarGetPairedGroup(); }, "ServerWarGetPairedGroup"},
    {[] { ServerWarGetCurrentBattle(); }, "ServerWarGetCurrentBattle"},
    {[] { ServerWarGetWarReport(); }, "ServerWarGetWarReport"},
    {[] { ServerWarGetBattleDetail("a"); }, "ServerWarGetBattleDetail a"},
    {[] { ServerWarGetUnionRanking("week"); }, "ServerWarGetUnionRanking week,100,1"},
    {[] { ServerWarGetUnionRanking("season"); }, "ServerWarGetUnionRanking season,100,1"},
    {[] { ServerWarGetPlayerRankingOfWeek(); }, "ServerWarGetPlayerRanking week,100,1,1"},
    {[] { ServerWarGetPlayerRankingOfSeason(); }, "ServerWarGetPlayerRanking season,100,1"},
    {[] { ServerWarGetUnionRankingRewards("week"); }, "ServerWarGetUnionRankingRewards week"},
    {[] { ServerWarGetUnionRankingRewards("season"); }, "ServerWarGetUnionRankingRewards season"},
    {[] { ServerWarGetPlayerRankingRewards("week"); }, "ServerWarGetPlayerRankingRewards week"},
    {[] { ServerWarGetPlayerRankingRewards("season"); }, "ServerWarGetPlayerRankingRewards season"},
    {[] { ServerWarGetRewardWinLose(); }, "ServerWarGetRewardWinLose"},
    {[] { ServerWarGetListServerJoin(); }, "ServerWarGetListServerJoin"},
    {[] { GetDailyMatchResult(); }, "GetDailyMatchResult"},
    {[] { GetCurrentRankReward("week"); }, "GetCurrentRankReward week"},
    {[] { GetCurrentRankReward("season"); }, "GetCurrentRankReward season"},
    {[] { GetBravestPlayer(); }, "GetBravestPlayer"},
    {[] { GetBattleCurrencyShopData(); }, "GetBattleCurrencyShopData"},
    {[] { BuyBattleCurrencyShopItem(1, 2); }, "BuyBattleCurrencyShopItem 1,2"},
    {[] { TreasureCollectJoinEvent(); }, "TreasureCollectJoinEvent"},
    {[] { TreasureCollectGetMapInfo("a"); }, "TreasureCollectGetMapInfo a"},
    {[] { TreasureCollectChangePos("a", 2, 3); }, "TreasureCollectChangePos a,2,3"},
    {[] { TreasureCollectGetBuffInfo(); }, "TreasureCollectGetBuffInfo"},
    {[] { TreasureCollectGetReward("a"); }, "TreasureCollectGetReward a"},
};

std::string Check(const GameMainPacket& packet) {
  auto texts = Utf8::Split(packet.Param, ',');
  return Sandbox::CheckCommand(packet.Cmd, {texts.begin(), texts.end()});
}

TEST_F(GameServerTest, EveryCommandTravelsAsItsServerWantsIt) {
  LogIn();
  for (auto& each : kSent) {
    each.send();
    Pass(1.25);
    EXPECT_EQ(Covered(), !std::string_view(each.packet).starts_with("quiet")) << each.packet;
    NetLoadingUI::Clear();
    Settle();
    TcpNetworkClient::ClearCallback();  // or the missing replies would end the connection
  }
  ASSERT_TRUE(Received(std::size(kSent)));
  for (size_t i = 0; i < std::size(kSent); ++i) {
    auto& packet = packets[i];
    std::string event = packet.Event == "GameMain" ? "" : packet.Event + " ";
    std::string param = packet.Param.empty() ? "" : " " + packet.Param;
    EXPECT_THAT(kSent[i].packet, testing::EndsWith(event + packet.Cmd + param));
    EXPECT_EQ(Check(packet), "") << packet.Cmd;
  }
}

TEST_F(GameServerTest, NoReplyThrowsForAbsentData) {
  LogWatch log;
  for (const char* data : kSparsePayloads) {
    // What can't be read ends the connection, which goes on for the replies that are under way.
    RequestManager::Instance().DisConnectServer();
    packets.clear();
    LogIn();
    for (auto& each : kSent) each.send();
    Pass(1);  // for the queued ones
    bool isDone = false;
    TcpNetworkClient::SendData(NewPacket<BasePacket>("Last"),
                               {.reply = [&](auto&) { isDone = true; }});
    ASSERT_TRUE(Received(std::size(kSent) + 1));
    for (auto& packet : std::vector(packets)) Reply(packet, packet.Event == "Last" ? "null" : data);
    EXPECT_TRUE(Wait([&] { return isDone; }));
    EXPECT_THAT(log.TakeErrors(), testing::IsEmpty()) << data;
  }
}

TEST_F(GameServerTest, ChatAndLoginHavePacketsOfTheirOwn) {
  LogIn();
  SendChatMessage("0", "hello, all");
  std::string user;
  Login("anna", "secret", "1", [&](const Ptr<AccountData>& account) { user = account->UserId; });
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[0].Event + packets[0].RoomId + packets[0].Content, "Chat0hello, all");
  EXPECT_EQ(packets[1].Event + packets[1].Account + packets[1].Password, "Loginannasecret");
  Reply(packets[1], R"({"UserId": "7"})");
  EXPECT_TRUE(Wait([&] { return user == "7"; }));
}

TEST_F(GameServerTest, TheDragonValleyHasTwoVariants) {
  LogIn();
  auto& activity = EditPlayer().GameData->IdActivityClick;
  activity = 0;
  DispatchDragon(2, 3, 7);
  activity = kSecondValley.entry;
  DispatchDragon(2, 3, 7);
  GetDragonRandDataList(1);
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[0].Cmd + " " + packets[0].Param, "DispatchDragonV2 2,3,7");
  EXPECT_EQ(packets[1].Cmd, "GetRandDataList");
}

TEST_F(GameServerTest, ATextCannotShiftTheArgumentsAfterIt) {
  LogIn();
  CreateUnion("Owls", 3, "Hunt, together", 20, 1);
  ModifyUnionSlogan("Hunt, together");
  ASSERT_TRUE(Received(2));
  EXPECT_EQ(packets[0].Param, "Owls,3,Hunt， together,20,1");
  EXPECT_EQ(packets[1].Param, "Hunt, together");
}

TEST_F(GameServerTest, ThePlayerReadsWhyACommandWasRefused) {
  Views::Define("ToastUIView", "<View><Text name='content'/></View>");
  LogIn();
  auto said = [] {
    Node* toast = Scene::Find("ToastUIView");
    return toast ? toast->GetInChildren<Text>()->GetText() : "";
  };
  std::string told;
  SellEquipment({"a"});
  BuyStaff({}, [&](int32_t code, const std::string&) { told = std::to_string(code); });
  BuyStaff();
  ASSERT_TRUE(Received(3));
  Reply(packets[0], "null", 500);
  Reply(packets[1], "null", 501);
  ASSERT_TRUE(Wait([&] { return !told.empty(); }));
  EXPECT_EQ(told, "501");
  EXPECT_EQ(said(), "");
  Reply(packets[2], "null", 500);
  ASSERT_TRUE(Wait([&] { return said() == "why"; }));
  Scene::Find("ToastUIView")->Destroy();
  Texts::AddTable(Texts::Selected(), "Common", R"({"failed": "Failed"})");
  GetDailyRechargeFreeReward();
  ASSERT_TRUE(Received(4));
  Reply(packets[3], "false");
  EXPECT_TRUE(Wait([&] { return said() == "Failed"; }));
}

}  // namespace
