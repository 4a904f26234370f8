#include <map>

#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/fights/Resolver.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"
#include "tests/Serving.h"

using testing::ElementsAre;

namespace {

struct DragonRulesTest : Serving<VeteranTest> {
  DragonGenieData& Bag() { return *Server().DragonData; }
  AttributeInfo Hero() { return *Server().AttributeInfo; }
};

TEST_F(DragonRulesTest, TheBagIsOrderedFromTheBestWithIdsAsTexts) {
  auto bag = Utils::ToJson<DragonGenieData>(R"({"InBattleDragonId": 1, "Dragons": [
      {"Id": "10", "ConfigId": 10005}, {"Id": "9", "ConfigId": 10005},
      {"Id": "2", "ConfigId": 10005, "Level": 7}, {"Id": "3", "ConfigId": 10005, "Star": 1},
      {"Id": "4", "ConfigId": 10006}, {"Id": "1", "ConfigId": 10001},
      {"Id": "5", "ConfigId": 10010}]})");
  std::vector<int32_t> ids;
  for (auto& dragon : bag->InBagOrder()) ids.push_back(dragon->Number());
  EXPECT_THAT(ids, ElementsAre(1, 5, 4, 3, 2, 9, 10));
}

TEST_F(DragonRulesTest, AServerMayNameTheDeployedDragonByItsKind) {
  constexpr int32_t kPyre = 10010;
  // Of the five of this kind, 7 is the one that was deployed before, and 4 is the best.
  for (auto [before, deployed] : {std::pair(7, 7), {1, 4}}) {
    Client().DragonData->InBattleDragonId = before;
    auto bag = New<DragonGenieData>(Bag());
    bag->InBattleDragonId = kPyre;
    PlayerOnServer().Push("DragonDataUpdate", bag);
    Pass(0.1);
    EXPECT_EQ(Client().DragonData->InBattleDragonId, deployed);
  }
}

TEST_F(DragonRulesTest, ARefusalChangesNothing) {
  Bag().Find(6)->Level = 2;
  Bag().Find(9)->Level = 100;
  Bag().AdRefreshTimes = Server().DragonAdTimes;
  Sandbox::SetBagSize(Bag(), 47);
  Bag().BagSize->Size = 14;
  const std::pair<const char*, Sandbox::Words> cases[] = {
      {"BuyDragon", {"0"}},  // the bag is full
      {"BuyDragon", {"3"}},
      {"BuyBagSize", {}},
      {"UpdateDragonBuyListByAd", {}},
      {"SetWishDragon", {"10008"}},
      {"SellDragon", {"1"}},  // deployed
      {"SellDragon", {"6"}},  // locked
      {"ResetDragonLevel", {"6"}},
      {"ResetDragonLevel", {"8"}},
      {"UpgradeDragon", {"9"}},
      {"SetupBattleDragon", {"99"}},
      {"SetupCooperateDragon", {"1", "1"}},
      {"DevourDragon", {"3", "1"}},  // deployed
      {"DevourDragon", {"8", "6"}},  // locked
      {"DevourDragon", {"8", "8"}},
      {"DevourDragon", {"8", "3"}},  // another kind
      {"DevourDragon", {"4", "8"}},  // too few stars
      {"DevourDragon", {"8", "5", "7"}}};
  std::string before = Json::Write(Server());
  for (auto& [command, arguments] : cases) {
    EXPECT_THROW(Serve(command, arguments), Sandbox::Refusal) << command;
    EXPECT_EQ(Json::Write(Server()), before) << command;
  }
}

TEST_F(DragonRulesTest, OffersFollowTheirChancesTheWishAndTheCard) {
  constexpr int32_t kWish = 10012, kRefreshes = 500;
  int32_t usedBefore = Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::PropsConsume10010);
  Server().GotLifelongCard = true;
  Serve("SetWishDragon", {std::to_string(kWish)});
  std::map<int32_t, int32_t> counts;
  for (int32_t refresh = 1; refresh <= kRefreshes; ++refresh) {
    Serve("UpdateDragonBuyList");
    for (auto& offer : Bag().CatchList) {
      bool isFourth = ++counts[offer->Quality()] % 4 == 0;
      ASSERT_TRUE(offer->Quality() != 5 || !isFourth || offer->ConfigId == kWish);
    }
    ASSERT_EQ(Bag().WishCurrentTime, counts[5] % 4);
    ASSERT_EQ(Bag().DragonRefreshTimes, refresh % 20);
    ASSERT_TRUE(refresh % 20 != 0 || Bag().CatchList[1]->Quality() == 5);
  }
  for (int32_t quality = 1; quality <= 5; ++quality) {
    EXPECT_NEAR(counts[quality] / (3. * kRefreshes),
                Lookup<DragonRandomQualityConfig>(quality)->Probability, 0.05);
  }
  EXPECT_EQ(PlayerOnServer().Count(Props::DragonLure), 0);
  EXPECT_EQ(Sandbox::ProgressOf(PlayerOnServer(), TaskTypeEnum::PropsConsume10010),
            usedBefore + 5000);
}

TEST_F(DragonRulesTest, VideosComeBackEachDay) {
  Serve("UpdateDragonBuyListByAd");
  Client().DragonData->AdRefreshTimes = 1;
  Play("skip 1d");
  EXPECT_EQ(Client().DragonData->AdRefreshTimes, 0);
}

TEST_F(DragonRulesTest, AResetTakesBackExactlyWhatTheLevelsGave) {
  std::string before = Json::Write(Bag().Find(8));
  int64_t gems = PlayerOnServer().Count(Props::Gems);
  for (int i = 0; i < 25; ++i) Serve("UpgradeDragon", {"8"});
  EXPECT_EQ(Bag().Find(8)->SkillLevel, 2);
  Serve("ResetDragonLevel", {"8"});
  EXPECT_EQ(Json::Write(Bag().Find(8)), before);
  EXPECT_EQ(PlayerOnServer().Count(Props::DragonHoney), 5000);
  EXPECT_EQ(PlayerOnServer().Count(Props::Gems), gems - 50);
}

TEST_F(DragonRulesTest, ATwinBringsItsStarsUpToTheEndOfTheRange) {
  auto dragon = Bag().Find(8);
  Sandbox::AddDragonStars(*dragon, 2);
  float expected = dragon->AttackBonus + dragon->Rules()->GetAttributeBonusStarAdd(2, 5);
  Serve("SetupCooperateDragon", {"1", "5"});
  Serve("DevourDragon", {"8", "5"});
  EXPECT_EQ(dragon->Star, 5);
  EXPECT_NEAR(dragon->AttackBonus, expected, 1e-5);
  EXPECT_EQ(Bag().Deployed()->CooperateId, 0);

  Sandbox::AddDragonStars(*dragon, 99);
  EXPECT_EQ(dragon->Star, 40);
  EXPECT_EQ(dragon->OtherBonus.size(), 4u);
}

TEST_F(DragonRulesTest, TheDeployedDragonItsPartnerAndBondsMakeTheHeroStronger) {
  float life = Hero().HpBonus;
  Serve("BuyDragon", {"1"});
  EXPECT_NEAR(Hero().HpBonus - life, 0.02, 1e-5);
  Serve("SellDragon", {"15"});
  EXPECT_NEAR(Hero().HpBonus - life, 0.02, 1e-5);

  life = Hero().HpBonus;
  float lent = 0.25f * Bag().Find(2)->HpBonus;
  Serve("SellDragon", {"2"});
  EXPECT_NEAR(life - Hero().HpBonus, lent, 1e-5);

  int64_t power = Hero().BattleValue;
  Serve("SetupBattleDragon", {"14"});
  EXPECT_LT(Hero().BattleValue, power);
}

TEST_F(DragonRulesTest, EveryKindActsInAFightAndSoDoesItsPartner) {
  for (auto& kind : ConfigManager::Instance().GetList<DragonGenieConfig>()) {
    Bag().Deployed()->ConfigId = kind->Id;
    Sandbox::Fighter hero = Sandbox::FighterOf(PlayerOnServer()), dummy;
    dummy.attributes.hp = INT32_MAX;
    std::string fight = Json::Write(Sandbox::ResolveFight(hero, dummy, 20));
    EXPECT_NE(fight.find(fmt::format(R"("GenieId":{})", kind->Id)), fight.npos) << kind->Id;
    EXPECT_NE(fight.find(R"("IsCoopDragon":true)"), fight.npos) << kind->Id;
  }
}

TEST_F(DragonRulesTest, RivalsHaveDragonsByTheirLevel) {
  auto rivals = Sandbox::Rivals(PlayerOnServer().server);
  for (auto* rival : rivals)
    EXPECT_EQ(Sandbox::FighterOf(*rival).dragons.empty(),
              !Sandbox::HasLevelFor(*rival, Feature::Dragons));
  EXPECT_THAT(Sandbox::FighterOf(*rivals.back()).dragons,
              ElementsAre(rivals.back()->data.BattleDragonConfigId, testing::_));
}

}  // namespace
