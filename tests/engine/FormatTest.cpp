#include <gmock/gmock.h>

#include <limits>

#include "engine/base/Format.h"
#include "tests/Clock.h"

namespace {

TEST(Format, FillsPlacesAndNeverFails) {
  const std::pair<std::string, std::string> cases[] = {
      {Format("{1}/{0}", 3, "a"), "a/3"},
      {Format("{0} {1} {2}", true, false, std::string("x")), "True False x"},
      {Format("{0} {0}", std::numeric_limits<uint64_t>::max()),
       "18446744073709551615 18446744073709551615"},
      {Format("{0:D2} {0:00} {1:D2} {2:D2} {2}", 7, -5, uint8_t(123)), "07 07 -05 123 123"},
      {Format("{0:f1} {0:f2} {0:0.0} {0:0.00} {0:0.}", 2.675), "2.7 2.68 2.7 2.68 3"},
      {Format("{0:f1} {0:0.##}", 5), "5.0 5"},
      {Format("{0:0.##} {1:0.##} {2:0.##} {3:0.##}", 0.125f, 3.0f, 12.345678f, 123.456f),
       "0.13 3 12.35 123.46"},
      {Format("{0:P} {1:P} {2:P0}", 0.05f, 1, 0.075), "5.00% 100.00% 8%"},
      {Format("{0} {1} {2}", 0.1f, 0.1f * 3, 1234567.0f), "0.1 0.3 1234567"},
      {Format("{0:f1}", -0.01), "0.0"},
      {Format("{0} {3} {3:00}", 1), "1 0 00"},
      {Format("{name} {0", 1), "{name} {0"},
      {Format("{0:Q} } {} {0 }", 1), "{0:Q} } {} {0 }"},
      {Format("{{{0}:P}}", 2), "{2:P}"},
      {Format(""), ""},
  };
  for (auto& [filled, expected] : cases) EXPECT_EQ(filled, expected);
}

TEST(Format, Dates) {
  DateTime time{1709251449};  // 2024-03-01 00:04:09
  EXPECT_EQ(Format("{0:M/d HH:mm:ss} - {1:HH:mm:ss}", time, DateTime{3661}),
            "3/1 00:04:09 - 01:01:01");
  EXPECT_EQ(Calendar::Print(time, "yyyy-MM-dd hh:m \\d"), "2024-03-01 12:4 d");
  EXPECT_EQ(Calendar::Print({-1}, "yyyy/MM/dd HH:mm:ss"), "1969/12/31 23:59:59");
}

TEST(Calendar, FollowsTheTimeZoneOfTheDevice) {
  ChooseTimeZone("EST5EDT,M3.2.0,M11.1.0");
  EXPECT_EQ(Calendar::Local(1704067200).Hour(), 19);  // midnight UTC in winter
  EXPECT_EQ(Calendar::Local(1704067200).Year(), 2023);
  EXPECT_EQ(Calendar::Local(1719792000).Hour(), 20);  // and in summer
}

}  // namespace
