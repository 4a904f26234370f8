/*
 * Declares the requests for fairies, their travels and the magic circles. No entry sets an option,
 * so none is sent under another name.
 */
#pragma once

#include "net/Command.h"

struct AssertUpdate;
// The query, the unlock and the upgrade share this reply type.
struct FairyData;
struct FairyTravelResult;
// The four magic circle commands each answer with this record.
struct MagicCircle;

namespace Commands {

QUERY(Ptr<FairyData>, GetFairyData, ())
COMMAND(Ptr<FairyData>, UnlockFairy, (int32_t fairyId))
COMMAND(Ptr<FairyData>, UpgradeFairy, (int32_t fairyId, int32_t propsId, int64_t propsCount))
COMMAND(Ptr<FairyTravelResult>, FairyTravel, (int32_t count))
COMMAND(int32_t, AddFairyTravelCount, (int32_t count))  // the tours now available
COMMAND(List<Ptr<AssertUpdate>>, GetFairyChallengeBattleData, (int32_t fairyId, int32_t index))

// Magic circles.
COMMAND(Ptr<MagicCircle>, UnlockMagicCircle, (int32_t id))
COMMAND(Ptr<MagicCircle>, SetupMagicCircle, (int32_t id))
COMMAND(Ptr<MagicCircle>, UpgradeMagicCircle, ())
COMMAND(Ptr<MagicCircle>, BreakthroughMagicCircle, ())

}  // namespace Commands
