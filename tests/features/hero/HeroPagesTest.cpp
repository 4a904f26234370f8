#include "engine/scene/Node.h"
#include "features/hero/DragonMasterMainUIView.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

struct HeroPagesTest : GameTest {
  // The names of the page and the bars that are shown.
  std::string Shown() {
    Node* view = UIManager::Instance().Get<DragonMasterMainUIContext>()->View()->node;
    std::string names;
    for (auto* name : {"rolePage", "circlePage", "runesPage", "runeChestPage", "talentUpgradeBar",
                       "runeKeyBar", "runeYunBar", "diamondBar", "faZhenUpgradeBar", "goldBar"})
      if (view->Find(name)->Active()) names += std::string(names.empty() ? "" : " ") + name;
    return names;
  }
};

constexpr auto kHeroTab = "rolePage talentUpgradeBar diamondBar";
constexpr auto kCircleTab = "circlePage diamondBar faZhenUpgradeBar";

TEST_F(HeroPagesTest, TheArgumentChoosesTheTab) {
  Play("start veteran");
  const std::pair<std::string, const char*> cases[] = {
      {"", kHeroTab},
      {"1", kCircleTab},
      {"\"Runes\"", "runesPage runeYunBar goldBar"},
      {"3", "runeChestPage runeKeyBar diamondBar"},
      {"\"Call\"", kHeroTab},
      {"4", kHeroTab},
      {"-1", kHeroTab}};
  for (auto& [argument, shown] : cases) {
    Play("open DragonMasterMainUIContext " + argument + "\nuntil closeBtn");
    EXPECT_EQ(Shown(), shown) << argument;
    Play("tap closeBtn\ngone closeBtn");
  }
}

TEST_F(HeroPagesTest, ALockedTabOpensNeitherByArgumentNorByTap) {
  Play("start new\nopen DragonMasterMainUIContext 3\nuntil closeBtn");
  EXPECT_EQ(Shown(), kHeroTab);
  Play("tap magicCircleTabButton/LockingClickBtn\nuntil \"Reach level 31\"");
  EXPECT_EQ(Shown(), kHeroTab);
}

TEST_F(HeroPagesTest, ATabCanBeChosenBeforeTheFirstFrame) {
  Play("start veteran");
  UIManager::Instance().Open<DragonMasterMainUIContext>()->OnViewCreated(
      nullptr, [](DragonMasterMainUIView* view) { view->SelectTabByIndex(1); });
  Play("until closeBtn\nwait 0.1");
  EXPECT_EQ(Shown(), kCircleTab);
  Play("tap roleInfoTabButton");
  EXPECT_EQ(Shown(), kHeroTab);
}

}  // namespace
