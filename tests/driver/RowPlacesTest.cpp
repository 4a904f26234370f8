/*
 * Goes through the sample controls of a screen, tapping those in lists, and fails if rows still
 * known by a text have changed their order. TapInList takes the rows' places before and after each
 * tap, and Compare adds the path of a tap that reordered them to a set, which the test expects to
 * be empty. So one run names each control at fault.
 */
#include <algorithm>
#include <cctype>
#include <map>
#include <set>

#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "tests/driver/EveryControl.h"
#include "ui/UIManager.h"

// Whoever goes through the rows of a list finds each where it has been.

namespace {

// Texts such as names, which stand in one row only, with the places of their rows.
std::map<std::string, int> FindNames(const ScrollView& list) {
  std::map<std::string, int> rows;
  std::set<std::string> repeated;
  for (Node* row : list.Content()->Children()) {
    row->EachInChildren<Text>([&](Text* each) {
      const std::string& text = each->GetText();
      bool isName = text.size() > 3 && std::ranges::none_of(text, [](unsigned char letter) {
                      return std::isdigit(letter);
                    });
      // A button that is the row itself doesn't count here, so its texts still name the row.
      auto* button = each->node->GetInParents<Button>();  // "Claim" goes on to the next row
      bool isLabel = button && button->node != row && button->node->IsUnder(row);
      if (!isName || isLabel || !each->Active()) return;
      auto [known, isNew] = rows.emplace(text, row->Index());
      if (!isNew && known->second != row->Index()) repeated.insert(text);
    });
  }
  // Erased only at the end: if removed at once, a text in three rows would come back with the
  // third.
  for (auto& text : repeated) rows.erase(text);
  return rows;
}

struct RowPlacesLongTest : EveryControlTest {
  std::set<std::string> moved;

  // Taps a button in a row, and agrees to what it asks.
  void TapInList(Node& control) {
    ++taps;
    std::string path = PathOf(control);
    if (control.Get<Toggle>()) openPage = path;
    Ref<ScrollView> list = control.GetInParents<ScrollView>();
    if (!list) {
      if (control.Get<Toggle>()) Touch(control);
      return;
    }
    auto before = FindNames(*list);
    UIContext* last = TopScreen();
    Touch(control);
    constexpr int kMostQuestions = 2;
    // Ends early when a touch leaves the same screen on top, or when it has no gold button to tap.
    for (int i = 0; i < kMostQuestions && TopScreen() && TopScreen() != last; ++i) {
      last = TopScreen();
      auto controls = FindControls(*last->node);
      auto gold = std::ranges::find_if(controls, [](Node* each) {
        return Cues::IsGoldButton(*each) && Cues::FindPointToTap(*each);
      });
      if (gold != controls.end()) Touch(**gold);
    }
    if (list) Compare(path, before, FindNames(*list));
  }

  // Rows may shift but not overtake: with the first gone, (1,0) and (2,1) pass, while a swap gives
  // (0,1) and (1,0) and is noted.
  void Compare(const std::string& path, const std::map<std::string, int>& before,
               const std::map<std::string, int>& after) {
    std::vector<std::pair<int, int>> places;
    for (auto& [text, row] : before)
      if (auto now = after.find(text); now != after.end()) places.emplace_back(row, now->second);
    std::ranges::sort(places);
    if (!std::ranges::is_sorted(places, {}, &std::pair<int, int>::second)) moved.insert(path);
  }
};

TEST_P(RowPlacesLongTest, StayTheSameWhileTheirPageIsOpen) {
  TapThroughSamples([this](Node& control) { TapInList(control); });
  EXPECT_THAT(moved, testing::IsEmpty());
}

FOR_EVERY_SCREEN(RowPlacesLongTest);

}  // namespace
