#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "ui/lists/RowList.h"

// Shows sorted records in a list that shows the same ones already. They stay in their places until
// the player rests, so that no other row comes up below a finger that goes through them.
template <class Record, class Id>
void ShowSteadily(RowList& list, const std::vector<Record>& shown, std::vector<Record> sorted,
                  Id id, std::function<void(std::vector<Record>)> show) {
  auto placeIn = [id](const std::vector<Record>& records) {
    return [id, &records](const Record& each) {
      return std::ranges::find(records, std::invoke(id, each), id) - records.begin();
    };
  };
  auto isShown = [&](const Record& each) { return placeIn(shown)(each) < std::ssize(shown); };
  bool isInPlace = sorted.size() != shown.size() || !std::ranges::all_of(sorted, isShown) ||
                   std::ranges::is_sorted(sorted, {}, placeIn(shown));
  list.WhenRested(nullptr);
  if (isInPlace) return show(std::move(sorted));
  std::vector<Record> steady = sorted;
  std::ranges::sort(steady, {}, placeIn(shown));
  show(std::move(steady));
  list.WhenRested([&list, &shown, show, placeIn, order = std::move(sorted)] {
    std::vector<Record> rows = shown;  // as they are by now
    std::ranges::stable_sort(rows, {}, placeIn(order));
    list.HoldOff();
    show(std::move(rows));
  });
}
