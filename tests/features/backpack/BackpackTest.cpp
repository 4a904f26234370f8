/*
 * Plays the backpack and the dialogs around it through short scripts, with a client and a server
 * whose records the tests can read and change. A test usually gives items, opens a screen, taps,
 * and then compares what is shown, what was sent and what each side holds. Some tests call the
 * server's commands or the list of sources directly, where no screen is needed. Several of them
 * write into the shared config rows or into the name filter, so the values they set there matter
 * for the order of their steps.
 */
#include <fmt/format.h>

#include "driver/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "features/backpack/BackpackPropsGuideUIView.h"
#include "features/backpack/BackpackUIView.h"
#include "features/backpack/RanameDialogUIView.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "foundation/config/Runes.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/BadWords.h"
#include "progress/guide/GuideManager.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Runes.h"
#include "tests/Serving.h"
#include "ui/KeyActions.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct BackpackTest : Serving<NewPlayerTest> {
  // The ids of the page that is shown, with a star after those that are marked as usable.
  static std::vector<std::string> ShownItems() {
    std::vector<std::string> shown;
    Scene::Find("BackpackUIView")->EachInChildren<BackpackItem>([&](BackpackItem* cell) {
      // Cells whose listener is off are left out. Dropping four letters turns a node name such as
      // Item10401 into 10401.
      if (cell->ClickListener->Active())
        shown.push_back(cell->node->Name().substr(4) + (cell->NewIcon->Active() ? "*" : ""));
    });
    return shown;
  }

  void Rename(const std::string& name) {
    // The dialog is left as it is after the tap, so the caller can look for a message in it or
    // wait until it has gone.
    Play("open RanameDialogUIContext\nuntil InputText\nwait 0.3");
    Scene::Find("InputText")->Get<TextInput>()->SetText(name);
    Play("tap ConfirmBtn\nwait 0.1");
  }
};

TEST_F(BackpackTest, ItemsStandByRarityAndIdAndUsableOnesAreMarked) {
  // The entries are deliberately out of order. Three of them must not appear on the first page:
  // 10002, which has a count of 0, 10301 and 99999.
  Client().GameData->Asserts = {{10001, 5}, {10005, 1}, {10401, 1}, {10408, 1}, {10002, 0},
                                {10301, 1}, {10403, 2}, {99999, 1}, {10411, 5}};
  Play("tap BackpackBtn\nuntil Item10401");
  EXPECT_THAT(ShownItems(), ElementsAre("10403*", "10408*", "10401*", "10411", "10005", "10001"));
  Play("wait 0.3\ntap SysBtn");
  EXPECT_THAT(ShownItems(), ElementsAre("10080", "10104*", "10110", "10123"));
}

TEST_F(BackpackTest, EveryPackAndMergeNamesRowsThatExist) {
  for (auto& item : ConfigManager::Instance().GetList<PropsConfig>()) {
    SCOPED_TRACE(item->Id);
    if (UsageOf(*item) == ItemUsage::Merge) {
      EXPECT_TRUE(Lookup<PropsConfig>(RecipeOf(*item).materialId));
    }
    if (!IsGiftPack(*item) && !IsRunePack(*item)) continue;
    EXPECT_EQ(item->BoxItemNum.size(), item->BoxItem.size());
    // A pack that lets the player choose has no rates at all. Any other pack needs one rate for
    // each thing in it, at the same index.
    EXPECT_EQ(item->BoxItemDrop.size(), IsChoicePack(*item) ? 0 : item->BoxItem.size());
    bool holdsInscriptions = UsageOf(*item) == ItemUsage::RandomInscriptions;
    for (int32_t id : item->BoxItem) {
      // The kind of the pack decides which table its ids belong to, so an id that exists in the
      // wrong table is still an error. The casts to bool give the three lookups one common type.
      EXPECT_TRUE(IsDragonPack(*item) ? bool(Lookup<DragonGenieConfig>(id))
                  : holdsInscriptions ? bool(Lookup<InscriptConfig>(id))
                                      : bool(Lookup<PropsConfig>(id)))
          << id;
    }
  }
}

TEST_F(BackpackTest, TheServerChecksCountsPicksAndSlots) {
  Play("give 10401 2\ngive 10402 2\ngive 10404 99\ngive 10411 9");
  // Taken after the gifts and compared at the end, so a command that is refused must not have
  // taken or added anything on its way.
  auto before = Json::Write(Server().GameData->Asserts);
  // Each row passes the checks that come before the one it aims at. The 99 packs of 10404 are
  // really owned, so only the full bag can refuse them. The picks 3 and -2 add up to 1, which fits
  // one pack, so comparing the sum alone would let them through.
  const struct {
    const char* command;
    Sandbox::Words arguments;
    const char* refusal;
  } cases[] = {{"UseProps", {"10401", "3"}, "Not enough items"},
               {"UseProps", {"10401", "-1"}, "Choose how many"},
               {"UseProps", {"10401", "1", "10001", "1"}, "This pack offers no choice"},
               {"UseProps", {"10402", "1", "10002", "2"}, "Choose one thing for each pack"},
               {"UseProps", {"10402", "1", "10201", "1"}, "Invalid choice"},
               {"UseProps", {"10402", "1", "10002", "3", "10007", "-2"}, "Invalid choice"},
               {"UseProps", {"10404", "99"}, "The dragon bag is full"},
               {"UseProps", {"10001", "1"}, "This item can't be used"},
               {"UseProps", {"10033", "Fern"}, "Not enough items"},
               {"MergeProps", {"10104", "2"}, "Not enough fragments"},
               {"MergeProps", {"10104", "0"}, "Choose how many"}};
  // An empty refusal would mean that the command was accepted, as the test of the random packs
  // expects.
  for (auto& each : cases) EXPECT_EQ(RefusalOf(each.command, each.arguments), each.refusal);
  EXPECT_EQ(Json::Write(Server().GameData->Asserts), before);
}

TEST_F(BackpackTest, RandomPacksFollowTheirRates) {
  Play("give 10401 1000");
  int64_t gold = PlayerOnServer().Count(Props::Gold);
  ASSERT_EQ(RefusalOf("UseProps", {"10401", "1000"}), "");
  // The bounds are wide because the draws are random: 1000 packs may bring between 680000 and
  // 920000 gold, and between 180 and 420 of item 10412. Gold is compared with the count from
  // before, while 10412 is taken as a total, which relies on a player who starts without any.
  EXPECT_NEAR(double(PlayerOnServer().Count(Props::Gold) - gold) / 2000, 400, 60);
  EXPECT_NEAR(double(PlayerOnServer().Count(10412)) / 3, 100, 40);
}

TEST_F(BackpackTest, NewDragonsHoldTheirSlotsUntilTheirRecordsCome) {
  Play("give 10404 2\ntap BackpackBtn\nuntil Item10404\nwait 0.3\ntap Item10404");
  Play("until ConfirmBtn\nwait 0.3\ntap RandomCountAdd\nserver null DragonDataUpdate 1");
  // Held from before the packs are opened, so the slots have to be added to this very object.
  auto bag = Client().DragonData;
  Play("tap ConfirmBtn\nuntil RewardUIView");
  // Both dragons already count on the client, though the second still has ConfigId 0 because its
  // record hasn't come. Without these placeholders the client would think that it has more free
  // slots than the server allows.
  ASSERT_EQ(bag->Dragons.size(), 2u);
  EXPECT_EQ(bag->Dragons[1]->ConfigId, 0);
  EXPECT_EQ(Server().DragonData->Dragons.size(), 2u);
}

TEST_F(BackpackTest, AnInscriptionPackAddsToTheRunes) {
  Play("give 10406 1\ntap BackpackBtn\nuntil Item10406\nwait 0.3\ntap Item10406");
  Play("until ConfirmBtn\nwait 0.3\ntap ClickListener");
  Play("until \"Rough Ruby\"\nexpect AmountText \"Attack +1%\"\ntap BackgroundBtn");
  Play("tap ConfirmBtn\nuntil layerContent/cell(Clone) 1\nexpect synced");
  EXPECT_EQ(Client().SymbolData->Inscripts.size(), 1u);
}

TEST_F(BackpackTest, ARuneChestKeepsItsOrderAfterItsFilter) {
  Play("give 10408 1\ntap BackpackBtn\nuntil Item10408\nwait 0.3\ntap Item10408");
  Play("until SelectItemContainer\nwait 0.3");
  // The whole text of the list is kept as one string, so a rune that returns in another place
  // makes the comparison fail just as a missing one does.
  std::string all = TextOn(*FindVisible("SelectItemContainer"));
  Play("tap FilterToggle2\nwait 0.3\ntap FilterToggle0\nwait 0.3");
  EXPECT_EQ(TextOn(*FindVisible("SelectItemContainer")), all);
}

TEST_F(BackpackTest, APackOfTheWrongKindClosesItsDialog) {
  // Opening the dialog by its name and arguments gets a pack to it that isn't of its kind, without
  // going through the item in the backpack.
  Play(R"(open RuneStoreDetailDialogLongUIContext {"Id":10401,"UsageType":1} 1)");
  Play("until \"This pack can't be opened yet\" 1");
  EXPECT_FALSE(UIManager::Instance().Find("RuneStoreDetailDialogLongUIContext"));
}

TEST_F(BackpackTest, WhatWasOpenedOrMergedUnansweredIsNotOfferedAgain) {
  // The button must go within 1 although the answer is lost and the reward may take up to 15.
  // Leaving it there would let a second tap spend another pack or more fragments while the first
  // request is still open. The same is then repeated for a merge, after the reward has been
  // closed.
  Play(R"(give 10401 3
          give 10411 10
          tap BackpackBtn
          until Item10401
          wait 0.3
          tap Item10401
          until ConfirmBtn
          wait 0.3
          server lose UseProps 1
          tap ConfirmBtn
          gone ConfirmBtn 1
          until RewardUIView 15
          wait 0.5
          tap RewardUIView/CloseBtn
          wait 0.5
          tap SysBtn
          tap Item10104
          until MergeButton
          wait 0.3
          server lose MergeProps 1
          tap MergeButton
          gone MergeButton 1)");
}

TEST_F(BackpackTest, TheUseViewUsesOne) {
  Play("give 10401 2");
  // The player owns two and the view is told so, yet the request must name a count of 1.
  Play(R"(open BackpackItemDetailDialogUIContext {"Id":10401,"UsageType":1} 2 0)");
  Play(
      "until UseButton\nwait 0.3\ntap UseButton\nexpect sent UseProps \"10401,1\"\nuntil "
      "RewardUIView");
}

TEST_F(BackpackTest, ANameIsCheckedBeforeItIsSent) {
  // The cases follow the order of the checks: no card, no text, too long, wrong characters,
  // forbidden word. " Twelve chars" has 13 characters with its leading space and 12 without, and
  // the answer expected is not the one about length.
  const struct {
    int64_t cards;
    const char *name, *message;
  } cases[] = {{0, "", "You need a Rename Card"},
               {1, "", "Please enter a name"},
               {1, "Thirteen_long", "A name has at most 12 characters"},
               {1, " Twelve chars", "Only"},
               {1, "theAdmin", "This name can't be used"}};
  for (auto& each : cases) {
    // Written straight into the client's copy, because these refusals have to come before anything
    // reaches the server.
    Client().GameData->Asserts[Props::RenameCard] = each.cards;
    Rename(each.name);
    Play(fmt::format("until \"{}\" 0.1\ntap CloseBtn", each.message));
  }
  EXPECT_THAT(Sent("UseProps"), IsEmpty());
  Client().ModifyNameTimes = 0;  // of those that are left, or of those that were done
  // The list of sent requests was empty up to here, so the single entry below can only come from
  // this name. Its letters are those refused in theAdmin, but in other capitals.
  Rename("aDMIN");
  EXPECT_THAT(Sent("UseProps"), ElementsAre("10033,aDMIN"));
}

TEST_F(BackpackTest, RenamingWaitsForTheFilterAndThenForTheServer) {
  Play("give 10033 2");
  // With a filter that never becomes ready, the dialog may not wait for ever: it has to judge the
  // name by other means within 2.2.
  BadWords::Filter.isReady = [] { return false; };
  Rename("Admin");
  Play("until \"This name can't be used\" 2.2");

  BadWords::OnMasked answer;
  // This filter is ready at once but only stores the callback, so the test decides when the answer
  // comes and what it says.
  BadWords::Filter = {[] { return true; }, [&](auto&, auto onMasked) { answer = onMasked; }};
  Rename("Rude");
  // The masked text differs from the name that was asked about, which marks the name as bad.
  // Nothing may be sent even after some time.
  answer("****");
  Pass(0.6);
  EXPECT_THAT(Sent("UseProps"), IsEmpty());

  std::string confirmed;
  UIManager::Instance().Get<RanameDialogUIContext>()->View()->NameChangedConfirm =
      [&](const std::string& name) { confirmed = name; };
  Rename("Fern");
  // A copy, because another question to the filter would overwrite the variable.
  auto first = answer;
  // Confirm is tapped again while the filter is still silent, and once more while the delayed
  // server is. Then the filter answers a second time. Whichever of these the dialog ignores, just
  // one request may go out and the name may be confirmed once.
  Play("server delay UseProps 0.9 1\nwait 0.6\ntap ConfirmBtn");
  first("Fern");
  Play("wait 0.6\ntap ConfirmBtn");
  answer("Fern");
  Play("gone InputText 1\nwait 1\nexpect synced");
  EXPECT_THAT(Sent("UseProps"), ElementsAre("10033,Fern"));
  EXPECT_EQ(confirmed, "Fern");
  EXPECT_EQ(Client().ModifyNameTimes, 11);
}

TEST_F(BackpackTest, WhateverTheGemShopSellsNamesItAsASource) {
  constexpr int32_t kShopSource = 1;
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>()) {
    if (row->ShopType != 0) continue;
    auto sources = BackpackPropsGuideUIView::GetGuideConfigs(row->AssetId);
    // Exactly one, so a second source of the shop kind for the same item fails too. Shops of
    // another type don't belong to this source and are skipped.
    EXPECT_EQ(std::ranges::count(sources, kShopSource, &PropsGuideConfig::Type), 1) << row->AssetId;
  }
}

TEST_F(BackpackTest, SourcesStandByTheFirstDecimalOfTheirWeightWithLockedOnesLast) {
  constexpr int32_t kItem = 77;
  // Cut to one decimal, 0.29 and 0.25 both become 0.2, so row 2 stays ahead of row 3 although its
  // full weight is greater. Row 4 would come before row 1 with 0.6 against 0.7, but its lock puts
  // it last.
  for (auto [id, weight] : {std::pair(1, 0.7f), {2, 0.29f}, {3, 0.25f}, {4, 0.69f}}) {
    auto& row = Lookup<PropsGuideConfig>(id);
    row->Rand = weight;
    // The item is named twice on purpose: each row must still be listed only once.
    row->PropsId = {kItem, kItem};
    row->UnlockId = id == 4 ? int32_t(Feature::Campaign) : 0;
  }
  std::vector<int32_t> ids;
  for (auto& row : BackpackPropsGuideUIView::GetGuideConfigs(kItem)) ids.push_back(row->Id);
  EXPECT_THAT(ids, ElementsAre(2, 3, 1, 4));
}

TEST_F(BackpackTest, ASourceClosesScreensOnlyWhenItsOwnOpens) {
  // The source is built by hand and followed without its dialog, so only the id, the screen and
  // the lock can influence the outcome.
  auto follow = [&](int32_t id, const char* screen, int32_t feature = 0) {
    PropsGuideConfig source;
    source.Id = id;
    source.ViewName = screen;
    source.UnlockId = feature;
    BackpackPropsGuideUIView::OnOpenUIView(source, true);
    Pass(0.1);
  };
  Play("tap BackpackBtn\nuntil ItemBtn");
  follow(7, "TerritoryUIContext", int32_t(Feature::Guild));
  // ItemBtn still being in sight shows that the backpack was left open under the message.
  Play("until \"to open Alliance\" 0.1\nuntil ItemBtn 0.1");
  follow(4, "TerritoryUIContext", int32_t(Feature::Campaign));
  Play("until \"to open Adventure\" 0.1\nuntil ItemBtn 0.1");
  follow(4, "TerritoryUIContext");
  Play("until TerritoryUIView 0.1");
  EXPECT_FALSE(UIManager::Instance().Has<BackpackUIContext>());
}

TEST_F(BackpackTest, TheShopsOfAnEventOpenOverThePlaceThatNeedsTheItem) {
  for (int32_t id : {2811, 3402, 3403}) {
    // A copy, so that lifting the lock below doesn't change the row in the shared table.
    PropsGuideConfig source = *Lookup<PropsGuideConfig>(id);
    source.UnlockId = 0;
    Play("open TerritoryUIContext\nopen BackpackPropsGuideUIContext \"10907\" \"0\"\nwait 0.4");
    BackpackPropsGuideUIView::OnOpenUIView(source, true);
    Pass(0.4);
    EXPECT_EQ(UIManager::Instance().TopScreen()->Class().name, source.ViewName);
    // Closing the shop must lead back to the territory, while the list of sources between them has
    // gone.
    Play("tap CloseBtn\nuntil TerritoryUIView 0.1\ngone BackpackPropsGuideUIView 0.1");
  }
}

TEST_F(BackpackTest, MainQuestsAreFoundAtTheQuestBar) {
  constexpr const char* kAskForDrumsticks = "open BackpackPropsGuideUIContext \"10003\" \"0\"\n";
  // Waiting for Source3 first makes sure that the list is filled. Otherwise the missing Source1
  // could just mean that no row has been made yet.
  Play(std::string(kAskForDrumsticks) + "until Source3\ngone Source1 0.1\nwait 0.3\ntap CloseBtn");
  Play("count BuildEquipmentTimes 5\nwait 0.3");  // until then the quest itself takes drumsticks
  Play(std::string(kAskForDrumsticks) + "until Source1\nwait 0.4");
  Play("tap Source1/ClickPropBtn\ngone BackpackPropsGuideUIView\nuntil HollowOutMask 0.1");
  EXPECT_FALSE(TaskManager::Instance().IsGuiding()) << "it doesn't lead to a strike";
}

TEST_F(BackpackTest, HourglassesForTheForgeAreNotSoughtInItsOwnQuest) {
  constexpr int32_t kReachForgeLevelTwo = 10006;
  // The quest goes in on the server's side, and the short wait lets it reach the client before the
  // list is built.
  PlayerOnServer().Push("MainTask", New<GameTask>(kReachForgeLevelTwo, 1, 2, kEmpty, kEmpty));
  Play("wait 0.2\nopen BackpackPropsGuideUIContext \"10005\" \"0\"");
  Play("until Source3\ngone Source1 0.1");
}

TEST_F(BackpackTest, WhatAPurchaseBringsIsCountedAtOnce) {
  Play("open BackpackPropsGuideUIContext \"10003\" \"0\"\nuntil \"Owned: 500\" 1");
  // The view stays open while the items arrive, so the count has to follow from 500 to 550 without
  // being opened again.
  Play("give 10003 50\nuntil \"Owned: 550\" 1");
}

TEST_F(BackpackTest, WhoCantPayASourceReadsWhereItsPriceIsFound) {
  Play(R"(open BackpackPropsGuideUIContext "10003" "1"
          until Source3
          wait 0.3
          tap Source3/ClickPropBtn
          until PurchaseBtn
          wait 0.3
          tap PurchaseBtn
          until "A bright stone" 1)");
}

struct FullBackpackTest : VeteranTest {};

TEST_F(FullBackpackTest, TheWayToALockedDungeonEndsAtItsLock) {
  // An unusual level makes the number in the message unmistakable. Removing the id as well is
  // needed because the client would otherwise go on treating the dungeon as unlocked.
  Lookup<UnlockConfig>(Feature::Tower)->UnlockLevel = 987;
  Client().UnLockIds.erase(KeyOf(Feature::Tower));
  Play("open BackpackPropsGuideUIContext \"10007\" \"0\"\nuntil Source2103\nwait 0.3");
  // The script keeps tapping the entrance as long as the guide points at something, so the guide
  // has to end by itself once the lock has been reported.
  Play("always tap FuBenBtn while HollowOutMask\ntap Source2103/ClickPropBtn");
  Play("until \"987\" 2\nwait 1\ngone HollowOutMask 0.1");
  EXPECT_FALSE(UIManager::Instance().Find("DungeonMainUIContext"));
}

TEST_F(FullBackpackTest, EveryQuestSourcePointsAtAButton) {
  for (auto& source : ConfigManager::Instance().GetList<PropsGuideConfig>()) {
    if (source->Type != 2) continue;
    SCOPED_TRACE(source->Id);
    // Sources stand by rising weight, so -1 brings this one to the top, where it can be tapped
    // without scrolling. It goes to 0 afterwards so that it doesn't compete with the next one.
    source->Rand = -1;
    Play(fmt::format("open BackpackPropsGuideUIContext \"{}\" \"0\"", source->PropsId[0]));
    Play(fmt::format("until Source{0}\nwait 0.3\ntap Source{0}/ClickPropBtn", source->Id));
    Play("until HollowOutMask 1");
    // Drops the guide that was just started. Its mask would otherwise satisfy the check for the
    // next source.
    TaskManager::Instance().ClearCurTargetAndListener();
    source->Rand = 0;
  }
}

TEST_F(FullBackpackTest, ItStaysWhereItIsWhileTheAutomaticModeRuns) {
  Play(
      "always tap SellBtn\nalways tap btnConfirm\ntap ChestAutoOpenBtn\nuntil CommitBtn\nwait 0.3");
  Play("tap CommitBtn\nwait 0.3\ntap BackpackBtn\nuntil ItemView\nwait 0.3");
  Play("drag ItemView 0 500\nwait 2");
  // The row may lie further down, so the list is dragged until it is in view, at most ten more
  // times.
  for (int i = 0; i < 10 && !FindVisible("Item10003"); ++i) Play("drag ItemView 0 500\nwait 2");
  Node* content = Scene::Find("ItemView")->Get<ScrollView>()->Content();
  Vec2 place = content->AnchoredPosition();
  // The list must really have been scrolled, as a position near the top would also result from a
  // reset and prove nothing.
  ASSERT_GT(place.y, 400);
  Ref<Node> cell = FindVisible("Item10003");
  ASSERT_TRUE(cell);
  std::string stamina = TextOn(*cell.Get());
  // Waiting for another number in the cell proves that the backpack was refreshed in the meantime.
  // Only then does the unchanged position mean anything.
  ASSERT_TRUE(Pilot().WaitUntil([&] { return TextOn(*cell.Get()) != stamina; }, 20));
  EXPECT_EQ(content->AnchoredPosition(), place);

  // A count that changes under the finger doesn't cost the tap.
  GuideHooks::SwitchAutoForging(false);
  Play("wait 3\nnever tap SellBtn\nnever tap btnConfirm");
  // The stamina arrives after 0.1, in the middle of the press of 0.3, so the cell is updated
  // between touch and release.
  Pilot().Server().After(0.1, [&] { PlayerOnServer().Add(Props::Stamina, 1); });
  Play("hold Item10003 0.3\nuntil BackpackItemDetailPopupUIView 0.2");
}

TEST_F(BackpackTest, ATapOnTheNextItemExplainsItAtOnce) {
  Play("give 10201 1\ngive 10115 1\ntap BackpackBtn\nwait 1");
  // Both places are measured before any box is open, since a box may cover the cells later.
  Vec2 diamonds = TouchPoint("Item10201"), globe = TouchPoint("Item10115");
  auto explained = [] {
    Node* box = FindVisible("BackpackItemDetailPopupUIView");
    return box ? TextOn(*box->Find("TitleText")) : "";
  };
  // The second tap comes while the first box is open and must switch to the other item in one go.
  // The third hits the same item again and closes its box.
  const struct {
    Vec2 tapped;
    const char* title;
  } cases[] = {{diamonds, "Star Diamond"}, {globe, "Star Globe"}, {globe, ""}};
  for (auto& each : cases) {
    TapNow(each.tapped);
    Pass(0.6);
    EXPECT_EQ(explained(), each.title);
  }
  // The box itself lies over other items.
  TapNow(diamonds);
  Pass(0.6);
  TapNow(ScreenRect(*FindVisible("BackpackItemDetailPopupUIView")->Find("TitleText")).Center());
  KeyActions::GoBack();
  Pass(0.6);
  EXPECT_EQ(explained(), "");
}

TEST_F(BackpackTest, ATapOnATabOrTheWayBackLeavesAnItemsBoxToo) {
  Play("give 10201 1\ntap BackpackBtn\nwait 1");
  // Each way is paired with what has to disappear: the tab replaces the list of items, and the
  // close button ends the whole backpack.
  for (auto [way, left] : {std::pair("SysBtn", "ItemView"), {"CloseBtn", "BackpackUIView"}}) {
    Vec2 place = TouchPoint(way);
    Play("tap Item10201\nuntil BackpackItemDetailPopupUIView\nwait 0.6");
    TapNow(place);
    Play(fmt::format("gone {} 0.5\ngone BackpackItemDetailPopupUIView 0", left));
    // After the tab, the first page has to come back so that the second round finds its item.
    // After the close button there is no such tab, and nothing is left to do.
    if (FindVisible("ItemBtn")) Play("tap ItemBtn\nwait 0.6");
  }
}

}  // namespace
