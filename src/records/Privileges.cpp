#include "records/Privileges.h"

#include "foundation/config/Shop.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/NumberOrZero.h"
#include "records/Player.h"

namespace Cards {
namespace {

int32_t ValueOnCard(int32_t card, Privilege privilege) {
  for (auto& row : PrivilegesOf(card))
    if (row->Privilege == privilege) return NumberOrZero(TextAt(row->Value, 1));
  return 0;
}

}  // namespace

std::string NameOf(int32_t card) { return Utils::TextOf("RechargConfig", card, "_recharge_name"); }

std::vector<Ptr<PrivilegeConfig>> PrivilegesOf(int32_t card) {
  std::vector<Ptr<PrivilegeConfig>> privileges;
  auto& pack = Lookup<RechargeConfig>(card);
  if (!pack) return privileges;
  for (auto& id : pack->Value)
    if (auto& row = Lookup<PrivilegeConfig>(NumberOrZero(id))) privileges.push_back(row);
  return privileges;
}

List<std::string> DailyRewardOf(int32_t card) {
  for (auto& row : PrivilegesOf(card))
    if (row->Privilege == kDailyReward) return row->Value;
  return {};
}

List<std::string> DailyRewardOfSecondMonthly() {
  auto& row = Lookup<PrivilegeConfig>(7020);
  return row ? row->Value : List<std::string>();
}

int32_t CurrentLifelong(const GamePlayerData& player) {
  return player.LifelongCardLevel > 0 ? player.LifelongCardLevel : kFirstLifelong;
}

int32_t HeldValueOf(const GamePlayerData& player, Privilege privilege) {
  int32_t value = player.MonthlyCardEndTime > 0 ? ValueOnCard(kMonthly, privilege) : 0;
  return value + (player.GotLifelongCard ? ValueOnCard(CurrentLifelong(player), privilege) : 0);
}

}  // namespace Cards
