/*
 * Draws the chapter of the current level as a scrollable path of sections, and leads from there to
 * the adventure screen. The level record in `data` comes from the opener or from RequestLevel.
 * UpdatUI derives the chapter's rows and the index of the current level from it, and ShowSections
 * builds the path from both. A tap on the current mark and the campaign event both end in
 * OpenAdventureScreen, at once or after a new record has arrived.
 */
#include "features/campaign/AdventureChapterUIView.h"

#include <algorithm>

#include "battle/BattleManager.h"
#include "data/DataManager.h"
#include "engine/base/Utf8.h"
#include "features/campaign/AdventureChapterMapItem.h"
#include "features/campaign/AdventureUIView.h"
#include "features/campaign/Levels.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Campaign.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(AdventureChapterUI)

namespace {

constexpr size_t kLevelsOfASection = 10;

// The order of the config list is kept, and a level's place in the result later decides its
// section and the state of its mark.
std::vector<Ptr<AdventureLevelConfig>> LevelsOfChapter(int32_t chapter) {
  std::vector<Ptr<AdventureLevelConfig>> levels;
  for (auto& level : ConfigManager::Instance().GetList<AdventureLevelConfig>())
    if (level->Chapter == chapter) levels.push_back(level);
  return levels;
}

// A level with the background "meadow/sky" lies on "chapter_meadow/section".
std::string SectionSpriteOf(const AdventureLevelConfig& level) {
  // Without a slash, find returns npos and substr keeps the whole text.
  std::string sky = TextAt(level.Background, 1);
  return Format("chapter_{0}/section", sky.empty() ? "meadow" : sky.substr(0, sky.find('/')));
}

AdventureChapterLevelItem::State MarkStateOf(size_t index, size_t fightingIndex) {
  using enum AdventureChapterLevelItem::State;
  // When no level is current, fightingIndex equals the number of levels, so every index lies below
  // it and counts as Passed.
  if (index == fightingIndex) return Current;
  return index < fightingIndex ? Passed : Ahead;
}

}  // namespace

void AdventureChapterUIView::OnShow(Ptr<AdventureLevelInfo> level) { data = level; }

void AdventureChapterUIView::OnStart() {
  AddGlobalEvent(EVENT_CAMPAIGN_GOES_ON, [this] { StartAdventureBattle(); });
  // A given record is drawn at once, even if the player has moved on since; the request below
  // replaces it when the level ids differ.
  if (data) UpdatUI();
  Asks([this] {
    if (!data || data->LevelId != Player().GameData->AdventureLevelId) RequestLevel({});
  });
}

void AdventureChapterUIView::StartAdventureBattle() {
  RequestLevel([this] { OpenAdventureScreen(); });
}

void AdventureChapterUIView::RequestLevel(std::function<void()> afterwards) {
  Commands::GetAdventureLevelInfo(
      WhileOpen([this, afterwards](const Ptr<AdventureLevelInfo>& level) {
        // An empty reply keeps the old map and also drops `afterwards`, so no adventure screen
        // opens.
        if (!level) return;
        data = level;
        UpdatUI();
        if (afterwards) afterwards();
      }));
}

// The record of the level may have been lost after the last fight.
void AdventureChapterUIView::OnCurrentLevelTap() {
  if (data->LevelId == Player().GameData->AdventureLevelId) return OpenAdventureScreen();
  StartAdventureBattle();
}

void AdventureChapterUIView::OpenAdventureScreen() {
  UIManager::Instance().Open<AdventureUIContext>(data);
}

void AdventureChapterUIView::UpdatUI() {
  auto last = Campaign::LastLevel();
  // Past the last level the final chapter stays on display, with all of its marks passed.
  bool isAllPassed = last && data->LevelId > last->Id;
  auto row = isAllPassed ? last : Campaign::RowOf(data);
  if (!row) return;
  Levels levels = LevelsOfChapter(row->Chapter);
  auto isCurrent = [&](auto& level) { return !isAllPassed && level->LevelNum == row->LevelNum; };
  // If nothing matches, find_if returns the end and the index becomes levels.size(). With the 13th
  // of 20 levels current it is 12, which is also the number explored.
  auto fightingIndex = size_t(std::ranges::find_if(levels, isCurrent) - levels.begin());

  ChapterNameText->SetText(Utf8::Trim(Format(TranslateCell(row->Name), "")));
  ChapterLevelText->SetText(Localize("Adventure/explored", fightingIndex, levels.size()));
  ShowSections(levels, fightingIndex);
  ScrollView->Stop();
  // For index 12 of 20 this gives 13 / 20 = 0.65. The cap matters when all are passed, where 21 /
  // 20 would overshoot.
  ScrollView->SetPosition(1, std::min(1.f, float(fightingIndex + 1) / float(levels.size())));
}

// The path runs upwards, and every second section is mirrored so that the ends meet.
void AdventureChapterUIView::ShowSections(const Levels& levels, size_t fightingIndex) {
  std::string sprite = SectionSpriteOf(*levels.front());
  size_t count = levels.size() / kLevelsOfASection;
  ListContent->DestroyChildren();
  for (size_t number = 0; number < count; ++number) {
    auto* section = ItemPrefab->Clone(ListContent)->Get<AdventureChapterMapItem>();
    // Each new section becomes the first child, which puts later levels before earlier ones in the
    // list.
    section->node->SetFirst();
    section->node->SetActive(true);
    section->node->Get<Image>()->SetSprite(sprite);
    if (number % 2 == 1) section->HorizontalFlip();
    // The second section starts at index 10, and its marks take consecutive levels from there.
    size_t index = number * kLevelsOfASection;
    for (auto& mark : section->LevelItems) {
      mark->Show(*levels.at(index), MarkStateOf(index, fightingIndex),
                 [this] { OnCurrentLevelTap(); });
      ++index;
    }
  }

  // The path goes on beyond both ends, so that the first and last marks can stand clear of the
  // edge.
  PathBefore->SetSprite(sprite);
  PathAfter->SetSprite(sprite);
  // The piece after the end continues the alternation as if it were section number `count`: after
  // sections 0, 1 and 2 it would be number 3, so it is mirrored.
  PathAfter->node->SetLocalScale({count % 2 == 1 ? -1.f : 1.f, 1});
  PathBefore->node->SetActive(true);
  PathAfter->node->SetActive(true);
}
