#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/scene/Component.h"

// A medal for the first three places, a number for the others. View files write <RankBadge/>.
class RankBadgeUI : public Component {
  COMPONENT(RankBadgeUI, Component)
 public:
  // A place below 1 shows nothing.
  void Show(int32_t place);
  // "4-10", or "51+" when the last place is 0.
  void ShowRange(int32_t first, int32_t last);

 private:
  void ShowOnly(int32_t child);
  void ShowNumber(const std::string& text);
};

// A record with the place that a list shows for it.
template <class Entry>
struct Placed {
  Ptr<Entry> entry;
  int32_t place = 0;
  const std::string& RowId() const { return entry->RowId(); }
};

// Numbers the entries by their position, and leaves out the first `skipped`.
template <class Entry>
std::vector<Placed<Entry>> PlacedInOrder(const List<Ptr<Entry>>& entries, size_t skipped = 0) {
  std::vector<Placed<Entry>> rows;
  for (size_t index = skipped; index < entries.size(); ++index)
    rows.push_back({entries[index], int32_t(index) + 1});
  return rows;
}
