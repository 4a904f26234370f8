#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct GiftedDetail;
struct Talent;
struct TalentCollection;
struct TalentDetail;

namespace Commands {

QUERY(Ptr<Talent>, GetTalentData, ())
COMMAND(List<Ptr<AssertUpdate>>, GetTalent, (int32_t times))
COMMAND(List<Ptr<AssertUpdate>>, GetTalentByAd, (int32_t times))
COMMAND(Ptr<TalentDetail>, UpgradeTalent, (int32_t id))
COMMAND(List<int32_t>, SetupTalent, (int32_t id))    // those now in the battle slots
COMMAND(List<int32_t>, TakeoffTalent, (int32_t id))  // those now in the battle slots
COMMAND(Ptr<TalentCollection>, UpgradeTalentCollection, (int32_t id))

// Gifted talents.
COMMAND(Ptr<GiftedDetail>, UpgradeGifted, (int32_t giftedId))
COMMAND(void, ResetAllGifted, ())

}  // namespace Commands
