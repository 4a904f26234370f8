#include "records/Player.h"
#include "records/growth/Goddess.h"
#include "sandbox/Handler.h"

namespace Sandbox {
namespace {

Command getFairyData("GetFairyData", [](Player& player) {
  auto& goddesses = player.data.FairyData;
  if (!goddesses) goddesses = New<FairyData>();
  return goddesses;
});

}  // namespace
}  // namespace Sandbox
