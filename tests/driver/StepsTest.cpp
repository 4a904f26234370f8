/*
 * Runs written steps through the fixture and looks at what they leave behind on the client, on the
 * server and in the interface. Play takes a text with one step per line, and the state is then
 * read directly. Steps that must fail go through ExpectFailure, which wants an exception whose
 * message contains the given words.
 */
#include "driver/Sight.h"
#include "engine/base/Calendar.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Views.h"
#include "records/Player.h"
#include "tests/Fixture.h"

namespace {

struct StepsTest : GameTest {
  void ExpectFailure(const std::string& steps, const char* reason) {
    EXPECT_THAT([&] { Play(steps); },
                testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(reason)));
  }
};

TEST_F(StepsTest, SkippingMovesTheDateOfBothSidesWithoutFrames) {
  Play("start new");
  int64_t frame = Time::Frame();
  Play("skip 1w\nskip 2d\nskip 1.5h");
  // One week, two days and 1.5 hours are 9 days and 1:30, so the clock stood at 2026-03-02 10:00,
  // and opening day 1 became day 10.
  EXPECT_EQ(Calendar::Print(Calendar::Now(), "yyyy-MM-dd HH:mm"), "2026-03-11 11:30");
  EXPECT_LT(Time::Frame() - frame, 60);
  EXPECT_EQ(Server().ServerOpenDay, 10);
  ExpectFailure("skip 3", "a span is written like");
}

TEST_F(StepsTest, GivesItemsAndComparesBothSides) {
  Play("start veteran\nexpect synced");
  int64_t gold = Client().GetPropsCount(10001);
  Play("give 10001 25\nexpect synced");
  EXPECT_EQ(Client().GetPropsCount(10001), gold + 25);
  // Only the server's copy changes, so the comparison must name the path and both values.
  Server().GameData->Asserts[77] = 4;
  ExpectFailure("expect synced",
                "GameData/Asserts/77 is nothing on the client and 4 on the server");
  Server().GameData->Equipments.erase(2);
  ExpectFailure("expect synced", "GameData/Equipments/2/Id is");
  ExpectFailure("start new", "somebody plays already");
}

TEST_F(StepsTest, ChoosesAnyOptionOfALongDropDown) {
  Pass(0.1);
  Views::Define("Form", "<View><Canvas><DropdownBox name='pick' width='400'/></Canvas></View>");
  auto* dropdown = Views::Make("Form")->GetInChildren<Dropdown>();
  std::vector<std::string> options;
  for (int i = 1; i <= 30; ++i) options.push_back("<b>No. " + std::to_string(i) + "</b>");
  dropdown->SetOptions(options);
  // The text finds its option without the markup, and the index counts from 0: "30" is 29. "No. 2"
  // also begins No. 20 to No. 29, yet must give 1.
  for (auto [option, index] : {std::pair("30", 29), {"\"No. 2\"", 1}, {"17", 16}}) {
    Play(std::string("choose pick ") + option);
    EXPECT_EQ(dropdown->Index(), index);
  }
  ExpectFailure("choose pick 31", "its options are");
}

TEST_F(StepsTest, SelectsALanguage) {
  Play("language zh");
  EXPECT_EQ(Texts::Selected(), "zh");
  ExpectFailure("language xx", "there are en, zh");
}

}  // namespace
