#include <algorithm>

#include "engine/base/Time.h"
#include "progress/redpoints/RedPointLogicBase.h"
#include "records/Offers.h"
#include "records/Player.h"

namespace {

constexpr double kFirstPackPollSeconds = 2;

// The rewards that a first pack gives on the days after its purchase. No event tells of a claim, so
// this logic polls.
class FirstRechargeLogic : public RedPointLogicBase {
  void Init() override;
  void InitEvents() override {}
  void DoUpdate() override;

  double startTime = 0;
};

void FirstRechargeLogic::Init() {
  auto canClaim = [](auto& entry) { return Offers::IsCanReviceAny(Player(), entry.first); };
  SetRedPointNum(RedPointConst::FirstRecharge, std::ranges::any_of(Player().FirstPack, canClaim));
}

void FirstRechargeLogic::DoUpdate() {
  if (Time::Game() - startTime < kFirstPackPollSeconds) return;
  startTime = Time::Game();
  if (DataManager::Instance().ServerData) Init();
}

RED_POINTS(FirstRechargeLogic)

}  // namespace
