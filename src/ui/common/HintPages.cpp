/*
 * Shows one child of listTut at a time. Both buttons and the start go through ShowPage, which
 * limits the index and then redraws the pages, the buttons and the page number together.
 */
#include "ui/common/HintPages.h"

#include <algorithm>

#include "foundation/utils/Localize.h"

COMPONENT_SOURCE(HintPages)

void HintPages::OnStart() {
  nextBtn->OnClick([this] { ShowPage(curTutId + 1); });
  prevBtn->OnClick([this] { ShowPage(curTutId - 1); });
  ShowPage(0);
}

void HintPages::ShowPage(int32_t index) {
  auto count = int32_t(listTut->Children().size());
  // With 3 pages, index 3 becomes 2. Without pages the upper bound would be -1, below the lower
  // one, which std::clamp doesn't allow; hence the max.
  curTutId = std::clamp(index, 0, std::max(count - 1, 0));
  for (int32_t page = 0; page < count; ++page) listTut->Child(page)->SetActive(page == curTutId);
  nextBtn->node->SetActive(curTutId < count - 1);
  prevBtn->node->SetActive(curTutId > 0);
  pageText->SetText(Format("{0}/{1}", curTutId + 1, count));
}
