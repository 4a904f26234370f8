#include "data/Editing.h"
#include "data/StateChanges.h"
#include "net/commands/Goddesses.h"
#include "records/Player.h"
#include "records/growth/MagicCircle.h"

namespace Commands {
namespace {

void StoreCircle(const Ptr<MagicCircle>& circle) {
  EditPlayer().MagicCircle = circle;
  AnnounceChange(&GamePlayerData::MagicCircle);
}

const OnSuccess storeBoughtCircle(UnlockMagicCircle, [](const Ptr<MagicCircle>& circle, int32_t) {
  StoreCircle(circle);
});

const OnSuccess storeWornCircle(SetupMagicCircle, [](const Ptr<MagicCircle>& circle, int32_t) {
  StoreCircle(circle);
});

const OnSuccess storeCircleStar(BreakthroughMagicCircle, StoreCircle);

// Material that fills only a part of a level is nothing to announce.
const OnSuccess storeCircleLevel(UpgradeMagicCircle, [](const Ptr<MagicCircle>& circle) {
  auto& stored = EditPlayer().MagicCircle;
  if (!stored || circle->CircleLevel > stored->CircleLevel) return StoreCircle(circle);
  stored = circle;
});

}  // namespace
}  // namespace Commands
