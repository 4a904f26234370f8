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
  template <class T>
  T* Part(const char* name) {
    return node->Find(name)->Get<T>();
  }

  void ShowPacks() {
    std::vector<EventPack> shown;
    for (int32_t index : {0, 1, 2}) {
      auto pack = New<RechargeConfig>(*Lookup<RechargeConfig>(index + 1));
      pack->BuyNum = 2;
      pack->NowPrice *= index;
      if (index == 1) pack->DropItem = rewards;
      shown.push_back({pack, index});
    }
    packs.Show(shown);
  }

  void ShowTasks() {
    std::vector<EventTask> shown;
    for (int32_t index : {0, 1, 2}) {
      auto task = New<ActivityTaskConfig>();
      task->Id = index;
      task->TaskType = TaskTypeEnum::KillMonsterTimes;
      task->TaskRequestValue = index == 1 ? 500 : 100;
      task->PropsIds = rewards;
      shown.push_back({task, Player().Counter.Get(task->TaskType) - 320, index == 2});
    }
    tasks.Show(shown);
  }

  void ShowTiers() {
    std::vector<SpendingTier> shown;
    for (int32_t index : {0, 1, 2}) {
      auto tier = New<AccumulatePayConfig>(
          *ConfigManager::Instance().GetConfigByIndex<AccumulatePayConfig>(index));
      tier->Value *= index;
      shown.push_back({tier, index == 2});
    }
    tiers.Show(shown);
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

  ListOf<ActivityGiftItem> packs{this, "packs"};
  ListOf<ActivityTaskItem> tasks{this, "tasks"};
  ListOf<ActivityTotalRechargeItem> tiers{this, "tiers"};
  const List<std::string> rewards = {"10002:300", "10001:25000", "10009:5", "10005:10", "10080:1"};
};

SCREEN(SampleCellsUI, .ScreenFillRate = 100)
SCREEN_SOURCE(SampleCellsUI)
