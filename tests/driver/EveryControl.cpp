#include "tests/driver/EveryControl.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <vector>

#include "driver/Gallery.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "ui/UIManager.h"

namespace {

// Their samples show records with prices of their own.
const std::set<std::string> kInvented = {"SampleCellsUIContext", "DragonUpgradeUIContext"};

UIManager& Screens() { return UIManager::Instance(); }

Node* NextControl(const Node& root, std::set<std::string>& tapped) {
  auto controls = FindControls(root);
  std::ranges::stable_sort(controls, {}, [](Node* each) { return bool(each->Get<Toggle>()); });
  for (Node* each : controls) {
    if (!each->Get<Button>() && !each->Get<Toggle>()) continue;
    if (Cues::FindPointToTap(*each) && tapped.insert(PathOf(*each)).second) return each;
  }
  return nullptr;
}

}  // namespace

void EveryControlTest::ForEachSample(const std::function<void(const std::string& suffix)>& use) {
  const ComponentClass& screen = *GetParam();
  if (Gallery::FeatureOf(screen).empty() || kInvented.contains(name)) return;
  std::unique_ptr<Component> made(screen.make());
  attributes = Views::RootAttributes(dynamic_cast<UIContext&>(*made).Row().AssetKey);
  std::vector<std::string> suffixes;
  for (auto& [attribute, sample] : attributes)
    if (attribute.starts_with("sample")) suffixes.push_back(attribute.substr(6));
  for (size_t i = 0; i < suffixes.size(); ++i) {
    Launch({.size = screenSize});
    Play("start veteran");
    try {
      // A sample begins where those before it have led.
      for (size_t earlier = 0; earlier <= i; ++earlier) PlaySteps("before" + suffixes[earlier]);
      GiveEverything();
      use(suffixes[i]);
    } catch (const std::runtime_error&) {
      if (taps == 0) throw;  // else a deed has used up what the sample shows
    }
  }
  TakeErrors();
}

void EveryControlTest::TapEverything(const std::string& suffix,
                                     const std::function<void(Node&)>& tap) {
  openPage.clear();
  std::set<std::string> tapped;
  // What a deed has covered can be touched once the screen has been opened again.
  for (bool wasOpenedAnew = false; UIContext* open = Open(suffix); wasOpenedAnew = true) {
    size_t before = tapped.size();
    while (Node* control = open ? NextControl(*open->node, tapped) : nullptr) {
      tap(*control);
      open = TopScreen() == Screens().Find(name) ? TopScreen() : nullptr;
    }
    if (wasOpenedAnew && tapped.size() == before) return;
  }
}

void EveryControlTest::TapThroughSamples(const std::function<void(Node&)>& tap) {
  ForEachSample([&](const std::string& suffix) { TapEverything(suffix, tap); });
}

void EveryControlTest::Touch(const Node& control) {
  if (auto point = Cues::FindPointToTap(control)) Pilot().Touch(*point);
  Pass(kReplySeconds);
  if (FindVisible("VideoCloseBtn")) Play("until VideoCollectBtn 8\ntap VideoCollectBtn\nwait 1");
}

UIContext* EveryControlTest::TopScreen() {
  auto& all = Screens().Contexts();
  return all.empty() ? nullptr : all.back().Get();
}

void EveryControlTest::GiveEverything() {
  auto& owned = Server().GameData->Asserts;
  for (auto& row : ConfigManager::Instance().GetList<PropsConfig>())
    owned[row->Id] = Props::IsPrecious(row->Id) ? 10'000'000 : stock;
  owned[Props::Gold] = 1'000'000'000'000;
  PlayerOnServer().PushAll();
  Pass(0.2);
}

void EveryControlTest::PlaySteps(const std::string& attribute) {
  std::string steps = attributes[attribute];
  std::ranges::replace(steps, ';', '\n');
  Play(steps);
}

UIContext* EveryControlTest::Open(const std::string& suffix) {
  Screens().RemoveAll();
  Pass(0.2);
  if (!Scene::Find("MainScene")) {
    Play("start veteran");
    GiveEverything();
  }
  Screens().OpenScreen(name, Gallery::ReadSample(attributes["sample" + suffix]));
  Pass(1.5);
  PlaySteps("after" + suffix);
  if (Node* tab = openPage.empty() ? nullptr : FindVisible(openPage)) Touch(*tab);
  return Screens().Find(name);
}
