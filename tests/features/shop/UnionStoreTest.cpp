/*
 * Checks how UnionStore::Sorted orders a guild store's rows, first without a guild and then with
 * one.
 */
#include "features/shop/UnionStoreShelf.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "tests/Fixture.h"

namespace {

struct UnionStoreTest : NewPlayerTest {};

TEST_F(UnionStoreTest, OpenRowsComeFirstByPriceAndThoseWithNothingLeftLast) {
  List<Ptr<UnionDailyShop>> rows;
  auto add = [&](int32_t id, int32_t left, int32_t price, int32_t unlockType, int32_t level) {
    rows.push_back(
        New<UnionDailyShop>(id, Props::Gold, 1, Props::Gems, price, left, 0, 1, unlockType, level));
  };
  add(1, 0, 0, 0, 0);
  add(7, 2, 5, 1, 9);
  add(6, 2, 90, 1, 4);
  add(2, 2, 50, 0, 0);
  add(3, 1, 0, 2, 99);
  add(4, 1, 20, 1, 3);
  add(5, 1, 1, 0, 0);
  // Row 5, whose item is changed here, must be missing from the result.
  rows[6]->AssetId = 1;
  add(8, 0, 60, 0, 0);
  // Without a limit, row 8 is not sold out although it has 0 left.
  rows[7]->LimitType = 0;
  auto order = [&] {
    std::vector<int32_t> ids;
    for (auto& goods : UnionStore::Sorted(rows)) ids.push_back(goods->ConfigId);
    return ids;
  };
  Client().SelfUnionData = New<UnionData>();
  Client().SelfUnionData->Level = 3;
  EXPECT_THAT(order(), testing::ElementsAre(3, 2, 8, 4, 6, 7, 1));
  Client().UnionId = "guild";
  // In a guild of level 3 row 4 opens and moves up by its price of 20. Locked rows go by level,
  // not price.
  EXPECT_THAT(order(), testing::ElementsAre(3, 4, 2, 8, 6, 7, 1));
}

}  // namespace
