#include <gmock/gmock.h>

#include "ui/GainLedger.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

// "claim" is lost. "auto" is answered, and its pushes come with the answer.
struct GainLedgerTest : testing::Test {
  GainLedger ledger;
  GainLedger::Counts owned{{"gold", 100}, {"gem", 5}, {"stamina", 9}};

  void Begin(const char* command, double time) { ledger.Begin(command, time, owned); }
  void Change(double time, const char* what, int64_t gain) {
    owned[what] += gain;
    ledger.Follow(time, owned);
  }
};

TEST_F(GainLedgerTest, AClaimHasBroughtWhatCameBeforeAndWithTheNewStateButNothingPaid) {
  Begin("claim", 1);
  Change(1.2, "stamina", -1);
  Change(1.2, "gem", 2);
  Change(12, "gold", 10);
  Change(12, "dragon 7", 1);
  EXPECT_THAT(ledger.TakeGains({"claim"}),
              ElementsAre(Pair("dragon 7", 1), Pair("gem", 2), Pair("gold", 10)));
  EXPECT_FALSE(ledger.IsOpen());
}

TEST_F(GainLedgerTest, AnsweredCommandsKeepTheirGainsWheneverTheyWereSent) {
  Begin("auto", 1);
  Begin("claim", 1.5);
  Change(2, "gold", 1);
  ledger.End("auto", 2);
  Change(2.5, "gem", 2);
  Begin("second auto", 2.6);
  Change(3.6, "gold", 3);
  ledger.End("second auto", 3.6);
  Begin("third auto", 12.5);
  Change(12.4, "gem", 4);  // the new state, before the third was sent
  Change(13, "gold", 5);
  ledger.End("third auto", 13);
  EXPECT_THAT(ledger.TakeGains({"claim"}), ElementsAre(Pair("gem", 6)));
}

TEST_F(GainLedgerTest, TheNextAnswerOnASlowLineLeavesAloneWhatCameJustBeforeIt) {
  Begin("claim", 1);
  Begin("auto", 1.2);
  Change(4, "gem", 2);
  Change(4.2, "gold", 3);
  ledger.End("auto", 4.2);
  EXPECT_THAT(ledger.TakeGains({"claim"}), ElementsAre(Pair("gem", 2)));
}

TEST_F(GainLedgerTest, WhatTheServerHasShownIsntShownAgain) {
  Begin("claim", 1);
  Change(1.5, "gem", 2);
  ledger.Add(1.5, {{"gem", -2}});
  EXPECT_THAT(ledger.TakeGains({"claim"}), IsEmpty());
}

}  // namespace
