#pragma once

#include <array>

#include "features/tower/BuffCells.h"
#include "net/TcpNetworkClient.h"
#include "ui/UIContext.h"

// The base of screens that spend the run's picks. It shows three offers, brings the next ones after
// each pick, and closes with the last pick. View files write <BuffPickDialog/>.
class BuffPickView : public UIView {
  COMPONENT_BASE(BuffPickView, UIView)
 protected:
  void OnStart() override;
  virtual void ShowOffers(const List<DungeonData::Buff>& offers);
  virtual void ShowPicksLeft() {}

  // Absent when the current choice isn't on offer.
  DungeonData::Buff GetCurDungeonBonusAttributeData() const;
  // Both take the current choice; the second in place of a held buff.
  void SaveChoice();
  void ReplaceWithChoice(int32_t heldId);

  // From a pick until the next offers show, no control in this group takes a tap.
  Element<CanvasGroup> controls{this, "controls"};

 private:
  void Show(const DungeonInfoData& run);
  std::array<DungeonBuffPickItem*, 3> Cards() const { return {card0, card1, card2}; }
  void UpdateSelect(int32_t buffId);
  void RefreshBtnClick();
  void GiveUpOffers();
  bool BeginPick();
  void SetWaiting(bool value);
  TcpNetworkClient::OnError ReloadOnRefusal();
  static void FinishPick(Ref<BuffPickView> view, bool wasLast);

  Element<DungeonBuffPickItem> card0{this, "DungeonBuffPickItem0"};
  Element<DungeonBuffPickItem> card1{this, "DungeonBuffPickItem1"};
  Element<DungeonBuffPickItem> card2{this, "DungeonBuffPickItem2"};
  Element<Button> RefreshBtn{this, "RefreshBtn"};
  List<DungeonData::Buff> AttributeData;
  int32_t CurrBuffID = 0;
  bool isWaiting = false;
};
