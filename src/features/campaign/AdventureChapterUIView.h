#pragma once

#include <vector>

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

struct AdventureLevelConfig;
struct AdventureLevelInfo;

// The path through the current chapter. It stays open beneath the adventure screen and its fights.
class AdventureChapterUIView : public UIView {
  COMPONENT(AdventureChapterUIView, UIView)
 public:
  // Without a level the map asks the server for it.
  void OnShow(Ptr<AdventureLevelInfo> level = {});
  // Goes on after a fight: draws the level that is current now, and opens its adventure screen.
  void StartAdventureBattle();

 protected:
  void OnStart() override;

 private:
  using Levels = std::vector<Ptr<AdventureLevelConfig>>;

  void RequestLevel(std::function<void()> afterwards);
  void UpdatUI();
  void ShowSections(const Levels& levels, size_t fightingIndex);
  void OnCurrentLevelTap();
  void OpenAdventureScreen();

  Element<::ScrollView> ScrollView{this, "ScrollView"};
  Element<Node> ListContent{this, "ListContent"}, ItemPrefab{this, "ItemPrefab"};
  Element<Image> PathBefore{this, "PathBefore"}, PathAfter{this, "PathAfter"};
  Element<Text> ChapterNameText{this, "ChapterNameText"},
      ChapterLevelText{this, "ChapterLevelText"};
  Ptr<AdventureLevelInfo> data;
};

SCREEN(AdventureChapterUI, .Layer = UILayer::Bottom)
