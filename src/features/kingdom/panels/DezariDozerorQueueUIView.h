#pragma once

#include "engine/ui/StateSwitcher.h"
#include "engine/ui/Toggle.h"
#include "features/kingdom/battlemap/DKQueueBuff.h"
#include "features/kingdom/panels/TileQueues.h"
#include "ui/UIContext.h"
#include "ui/widgets/PriceLabel.h"

// The panel of the selected building: who is there, and one button to attack it, to move there or
// to hurry the march. The map above it stays in use, and each of its polls refreshes the panel.
class DezariDozerorQueueUIView : public UIView {
  COMPONENT(DezariDozerorQueueUIView, UIView)
 public:
  void OnInitCompleted() override;
  // Also turns the open panel to another building, named by its top cell.
  void OnShow(Cell position);

 protected:
  void Dispose() override;

 private:
  // The callbacks of one action. Either of them releases the click guard.
  struct Answer {
    std::function<void()> release;
    std::function<void(int32_t code, const std::string& message)> onRefusal;
  };

  void Refresh();
  void ShowTile(const Ptr<DezariDozeror::DTO::TileStatus>& tile);
  void ShowPoints();
  void ShowDuration(const GuildWar::Situation& player);
  void ShowAutoAttack(const GuildWar::Situation& player);
  void ShowBuffDescription();

  bool CanSendRequest() const;
  Answer BeginAction();
  void OnButtonClick(GuildWar::TileButton button);
  void Attack();
  void Move();
  void AskToAccelerate();
  void CloseQuestion();
  void Accelerate();
  void ChangeAutoAttack(bool onlyNpc, bool isOn);

  void ExplainDisabledButton();
  bool WarnOfLowEnergy();
  void ShowToast(const std::string& text);

  Element<Node> details{this, "Details"};
  Element<Text> nameText{this, "BuildingName"};
  Element<Text> pointText{this, "PointText"}, durationText{this, "DurationTxt"};
  Element<TileQueues> queues{this, "Queues"};
  Element<StateSwitcher> buttonState{this, "ButtonState"};
  Element<Text> attackBtnText{this, "AttackBtnText"};
  Element<PriceLabel> acceleratePrice{this, "acceleratePrice"};
  Element<Node> autoAttack{this, "AutoAttack"};
  Element<Toggle> autoAttackAny{this, "AutoAttackAny"}, autoAttackNpc{this, "AutoAttackNpc"};
  Element<Text> attackMobsText{this, "AttackMobsText"};
  Element<DKQueueBuff> buff{this, "Buff"};
  Element<Node> buffDescription{this, "BuffDescription"};
  Element<Text> buffTitle{this, "TitleTxt"}, buffText{this, "DesTxt"};
  Element<Button> buffCloseButton{this, "BuffCloseButton"};

  Cell targetPosition;
  Ptr<DezariDozeror::DTO::TileStatus> tileStatus;  // none until the target's first reply
  int32_t lastRequest = 0, shownRequest = 0;       // replies up to `shownRequest` are out of date
  GuildWar::ClickGuard guard;
  Ref<UIContext> question;  // whether to hurry the march
};

SCREEN(DezariDozerorQueueUI, .Layer = UILayer::Top)
