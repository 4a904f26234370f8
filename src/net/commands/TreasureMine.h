/*
 * Declares the requests of the treasure mine.
 */
#pragma once

#include "net/Command.h"

namespace TreasureData {
// The struct has the name of its namespace, hence TreasureData::TreasureData below.
struct TreasureData;
// Digging at a chosen spot and digging automatically share this result type.
struct TreasureExcavatorResult;
struct TreasureStrengthResult;
}  // namespace TreasureData

namespace Commands {

QUERY(Ptr<TreasureData::TreasureData>, GetTreasure, ())
COMMAND(Ptr<TreasureData::TreasureExcavatorResult>, Excavator, (int32_t sx, int32_t sy))
COMMAND(Ptr<TreasureData::TreasureExcavatorResult>, AutoExcavator, ())
COMMAND(Ptr<TreasureData::TreasureStrengthResult>, Strengthen, (int32_t count))
COMMAND(void, SetupTreasure, ())
COMMAND(int32_t, ForgetTreasure, ())
COMMAND(void, UpgradeTreasureCollection, (int32_t configId))
COMMAND(void, SelectTreasureMap, (int32_t configId))

}  // namespace Commands
