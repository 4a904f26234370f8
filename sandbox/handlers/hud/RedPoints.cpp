#include "records/Player.h"
#include "records/growth/TalentTheater.h"
#include "sandbox/Handler.h"

// What the red points ask about features that this server doesn't run.
namespace Sandbox {
namespace {

Command getGenieTheaterData("GetGenieTheaterData",
                            [](Player&) { return New<TalentTheaterData>(); });

}  // namespace
}  // namespace Sandbox
