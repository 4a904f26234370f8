/*
 * Declares the requests for the shop, gift packs, funds, cards, the season pass and the supply
 * tracks, and the Agreement type for replies that only say yes or no. Its reader is specialised in
 * Shop.cpp. Ids.h is needed for PackType, which is passed by value.
 */
#pragma once

#include "foundation/config/Ids.h"
#include "net/Command.h"

struct AccumulatePayData;
struct AssertUpdate;
struct ComGiftLimitData;
struct DailyRechargeData;
// ReceiveFund answers with the same record as GetFundData.
struct FundData;
// Item type of the diamond shop, also used by the guild war's shop.
struct UnionDailyShop;
// Shared by the season pass, its check-in query, sent as GetWarLoginData, and the supply tracks,
// so a change to this record reaches the three of them.
struct WarOrderData;
struct WarOrderGiftPackData;
struct WarOrderTaskData;

// A reply that is a flag: false is a refusal, and a reply without data a success.
struct Agreement {
  // Starts as granted, so an Agreement that no reply has filled also reads as a success; check
  // that reading worked before relying on it.
  bool isGiven = true;
};
// The specialisation must be declared before its first use in each source file. Otherwise the
// compiler would instantiate the general template there, which knows nothing of the rule that a
// reply without data is a success.
template <>
bool TcpNetworkClient::ReadData(const std::string& frame, Agreement& data);

namespace Commands {

// Diamond shop and packs.
QUERY(List<Ptr<UnionDailyShop>>, GetDiamondShopData, ())
QUERY(Ptr<UnionDailyShop>, GetDiamondShopDataById, (int32_t configId))
COMMAND(List<Ptr<AssertUpdate>>, BuyDiamondShopItem, (int32_t configId, int64_t count))
QUERY(List<int32_t>, GetFirstPay, (PackType type))  // rows bought before
// For a pack with a choice of items, the player's choices are sent too.
COMMAND(List<int32_t>, DragonCrystalPay, (int32_t rechargeId, List<int32_t> choices))
COMMAND(List<Ptr<AssertUpdate>>, BuyFirstChargePack, (int32_t id, int32_t useCoin))
COMMAND(List<Ptr<AssertUpdate>>, BuyLimitGiftPack, (int32_t id, int32_t useCoin))

// Packs, funds and top-up rewards.
QUERY(void, GetLimitGiftPacks, ())
QUERY(Ptr<DailyRechargeData>, GetDailyPurchase, (PackType type))
QUERY(List<Ptr<ComGiftLimitData>>, GetComGiftReq, ())
QUERY(Ptr<FundData>, GetFundData, (int32_t fundType))
COMMAND(Ptr<FundData>, ReceiveFund, (int32_t fundType))
QUERY(Ptr<AccumulatePayData>, GetAccumulatePayData, (int32_t accumulatePayType))
COMMAND(void, ReceiveAccumulatePay, (int32_t accumulatePayType))
COMMAND(void, ReceiveAccumulatePayDaily, (int32_t accumulatePayType))

// Cards.
COMMAND(int64_t, BuyMonthlyCard, (int32_t isUseStart))
COMMAND(Agreement, BuyLifelongCard, (int32_t isUseStart, int32_t rechargeId))
COMMAND(List<Ptr<AssertUpdate>>, GetMonthlyCardDailyReward, ())
COMMAND(List<Ptr<AssertUpdate>>, GetMonthlyXinCardDailyReward, ())
COMMAND(List<Ptr<AssertUpdate>>, GetLifelongCardDailyReward, ())
COMMAND(Agreement, GetWeeklyCardDailyFreeReward, ())
COMMAND(Agreement, GetGenieCardDailyReward, ())
COMMAND(Agreement, GetDragonCardDailyReward, ())
COMMAND(Agreement, GetDailyRechargeFreeReward, ())
COMMAND(void, ReceiveFirstChargePack, (int32_t rechargeId, int32_t day))

// Season pass.
QUERY(Ptr<WarOrderData>, GetWarOrderData, ())
QUERY(Ptr<WarOrderData>, GetWarOrderCheckInData, (), .cmd = "GetWarLoginData")
QUERY(Ptr<WarOrderTaskData>, GetWarOrderTask, ())
QUERY(Ptr<WarOrderGiftPackData>, GetWarOrderGiftPack, ())
COMMAND(void, ReceiveWarOrderReward, ())
COMMAND(void, ReceiveWarLoginReward, ())
COMMAND(void, ReceiveWarOrderTask, ())
COMMAND(void, ReceiveWarOrderDaily, ())
COMMAND(void, ReceiveWarOrderGiftPack, ())

// Supply tracks.
QUERY(Ptr<WarOrderData>, GetWarFundData, (int32_t fundType))
COMMAND(void, ReceiveWarFundReward, (int32_t fundType))

}  // namespace Commands
