#include "data/DataManager.h"
#include "features/eventwidgets/ActivityCells.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/common/PropsCells.h"

// Lets the gallery draw and check the shared cells in each of their states. No entry leads here.
class SampleCellsUIView : public UIView {
  COMPONENT(SampleCellsUIView, UIView)
 public:
  void OnShow(std::string page) { node->Find(page)->SetActive(true); }

 protected:
  void OnStart() override {
    ShowPacks();
    ShowTasks();
    ShowTiers();
    ShowItems();
  }

 private:
  template <class Cell>
  void ShowThree(const char* page, std::function<void(Cell&, int32_t index)> fill) {
    auto* list = Part<ActivityLoopScrollView>(page);
    list->RefreshAction = [fill](int32_t index, Node* row) { fill(*row->Get<Cell>(), index); };
    list->ChangeCount(3);
  }
  template <class T>
  T* Part(const char* name) {
    return node->Find(name)->Get<T>();
  }

  void ShowPacks() {
    ShowThree<ActivityGiftItem>("packs", [this](ActivityGiftItem& cell, int32_t index) {
      auto pack = New<RechargeConfig>(*Lookup<RechargeConfig>(index + 1));
      pack->BuyNum = 2;
      pack->NowPrice *= index;
      if (index == 1) pack->DropItem = rewards;
      cell.Init(pack, index);
    });
  }

  void ShowTasks() {
    ShowThree<ActivityTaskItem>("tasks", [this](ActivityTaskItem& cell, int32_t index) {
      auto task = New<ActivityTaskConfig>();
      task->TaskType = TaskTypeEnum::KillMonsterTimes;
      task->TaskRequestValue = index == 1 ? 500 : 100;
      task->PropsIds = rewards;
      cell.Init(task, Player().Counter.Get(task->TaskType) - 320, index == 2);
    });
  }

  void ShowTiers() {
    ShowThree<ActivityTotalRechargeItem>("tiers", [](ActivityTotalRechargeItem& cell, int32_t i) {
      auto tier = New<AccumulatePayConfig>(
          *ConfigManager::Instance().GetConfigByIndex<AccumulatePayConfig>(i));
      tier->Value *= i;
      cell.Init(tier, i == 2);
    });
  }

  void ShowItems() {
    Part<PropsWithAnim>("rare")->SetData(Props::SpecialKey, 3);
    Part<PropsWithAnim>("plain")->SetPlain(Props::SpecialKey, 3);
    Part<PropsWithAnim>("empty")->SetAdd({});
    auto* choice = Part<PropsWithAnimNoName>("choice");
    // Screens handle the taps on these two.
    for (auto* button : {Part<PropsWithAnim>("empty")->AddBtn.Get(), choice->AddBtn.Get()})
      button->OnClick([] {});
    choice->SetData(Props::Feather, 20);
    choice->SelectedBg->SetActive(true);
    choice->PropsCheck->SetActive(true);
    auto piece = New<EquipmentData>();
    piece->ConfigId = 10001;
    piece->Quality = 12;
    piece->Level = 48;
    Part<EquipmentPropsItem>("piece")->SetData(piece);
  }

  const List<std::string> rewards = {"10002:300", "10001:25000", "10009:5", "10005:10", "10080:1"};
};

SCREEN(SampleCellsUI, .ScreenFillRate = 100)
SCREEN_SOURCE(SampleCellsUI)
