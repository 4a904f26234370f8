#pragma once

#include "data/DataManager.h"
#include "net/TcpNetworkClient.h"
#include "ui/common/Toast.h"
#include "ui/widgets/PriceLabel.h"

// The error callback of a purchase whose price only the server knows. Whoever is refused with fewer
// than `count` of the item is led to where it is found, and everybody else reads the server's
// message. After a lost answer nobody is led anywhere, since the price may have been paid:
//
//   Commands::RefreshPvPBattleList(onReply, LeadToMissing(Props::Gold, 100));
inline auto LeadToMissing(int32_t itemId, int64_t count) {
  return [=](int32_t code, const std::string& message) {
    if (!TcpNetworkClient::IsRefusal(code) || GetPropsCountIsMeet(itemId, count, true))
      Toast::ShowToast(message);
  };
}

// The same for a price that a label shows.
inline auto LeadToMissing(PriceLabel* price) {
  return [price = Ref(price)](int32_t code, const std::string& message) {
    if (!TcpNetworkClient::IsRefusal(code) || !price || price->RequireCost())
      Toast::ShowToast(message);
  };
}
