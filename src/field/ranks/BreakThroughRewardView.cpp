#include "data/DataManager.h"
#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "field/ranks/Ranks.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Field.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Player.h"
#include "ui/UIContext.h"
#include "ui/widgets/Countdown.h"

namespace {

// The rank's daily salary: a button until it is claimed, then the time until the next one.
class BreakThroughRewardView : public UIView {
  COMPONENT(BreakThroughRewardView, UIView)
 protected:
  void OnStart() override {
    TimeText->format = Utils::TimeToString;
    GetBtn->OnClick(
        [this] { Commands::GetMilitaryRankDailySalary(WhileOpen([this] { CelebrateClaim(); })); });
    AddGlobalEvent(GameEventDef::EVENT_TITLE_MEN_CHANGED, [this] { updateUI(); });
    updateUI();
  }

 private:
  void CelebrateClaim() {
    sparkle->State().Play(0, "boxeffect", false);
    Ranks::PlayRewardSound();
  }

  void updateUI() {
    auto& rank = Player().UpgradeTask;
    bool claimed = rank && rank->IsSalaryGet;
    countText->SetText(Localize("Common/rewards_amount", rank ? rank->Salary : 0));
    GetBtn->node->SetActive(rank && !claimed);
    GotImg->SetActive(claimed);
    // The logic only counts the salary at a title's last rank, and the dot may be left from there.
    if (claimed) RedPointSystem::Instance().SetRedPointNum(RedPointConst::Tupo_REWARD, 0);
    TimeText->node->SetActive(claimed);
    if (claimed) TimeText->RunFor(Utils::GetNowTimeTill2400(), [this] { updateUI(); });
  }

  Element<Text> countText{this, "countText"};
  Element<Countdown> TimeText{this, "TimeText"};
  Element<Node> GotImg{this, "GotImg"};
  Element<Button> GetBtn{this, "GetBtn"};
  Element<SkeletonGraphic> sparkle{this, "salarySparkle"};
};
COMPONENT_SOURCE(BreakThroughRewardView)

}  // namespace
