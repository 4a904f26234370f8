#pragma once

#include "engine/base/Cell.h"
#include "ui/UIContext.h"
#include "ui/lists/ListOf.h"
#include "ui/widgets/Countdown.h"

namespace DezariDozeror::DTO {
struct DKBuffs;
struct TileBuff;
}  // namespace DezariDozeror::DTO

// A building with a buff: its dragon, its owner, and what the buff does.
class DKBuffItem : public ElementHost {
  COMPONENT(DKBuffItem, ElementHost)
 public:
  void Show(const Ptr<DezariDozeror::DTO::TileBuff>& dkBuff);
  // The time is hidden before the buffs are active.
  void ShowTimeLeft(int64_t timeStamp, bool isActivate);

 private:
  void ShowOwner(Cell position, const std::string& unionId);

  Element<Text> dragonNameTxt{this, "dragonNameTxt"}, dragonTypeTxt{this, "dragonTypeTxt"},
      descriptionTxt{this, "descriptionTxt"};
  Element<Countdown> timeTxt{this, "timeTxt"};
  Element<Node> emptyImage{this, "emptyImage"};
  Element<Image> dragonIcon{this, "dragonIcon"};
};

// Lists the buildings that carry a buff, and leads to each on the map.
class DezariDozerorBuffPopupUIView : public UIView {
  COMPONENT(DezariDozerorBuffPopupUIView, UIView)
 public:
  void OnHide() override;

 protected:
  void OnStart() override;

 private:
  void SpawnBuffItem(const DezariDozeror::DTO::DKBuffs& buffs);

  ListOf<DKBuffItem> buffItemHolder{this, "BuffItemHolder"};
  Element<Countdown> noti{this, "Noti"};
};

SCREEN(DezariDozerorBuffPopupUI, .Layer = UILayer::Top)
