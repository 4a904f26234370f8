/*
 * Checks that ids are read without rounding, from numbers as well as from strings.
 * 9007199254740993 is 2^53 + 1, which a double would turn into 9007199254740992.
 */
#include <gmock/gmock.h>

#include "engine/json/Json.h"
#include "records/growth/Dragon.h"
#include "records/guild/GuildWarEvent.h"
#include "records/services/Account.h"

namespace {

template <class T>
T Receive(const char* json) {
  T record;
  // EXPECT rather than ASSERT, which can't be used in a function that returns a value.
  EXPECT_TRUE(Json::Read(json, record, {.dropNullRecords = true}));
  return record;
}

TEST(Identities, AreReadExactlyHoweverLargeTheyAre) {
  auto bag = Receive<DragonGenieData>(R"({"InBattleDragonId": 2147483647, "Dragons": [
      {"Id": "2147483647", "CooperateId": 9007199254740993}, {"Id": "9007199254740993"}]})");
  ASSERT_TRUE(bag.Deployed());
  // The CooperateId is written as a number, the Id it has to match as a string.
  EXPECT_TRUE(bag.Find(bag.Deployed()->CooperateId));
  EXPECT_EQ(Receive<UserLoginData>(R"({"uid": 2147483647})").uid, 2147483647);
  EXPECT_EQ(Receive<GuildTopupData>(R"({"Id": 9007199254740993})").Id, 9007199254740993);
}

}  // namespace
