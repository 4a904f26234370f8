/*
 * Shows one buff as a title and an asynchronously loaded icon, and hides both for kNoBuff.
 */
#include "features/kingdom/battlemap/DKQueueBuff.h"

#include "engine/base/Texts.h"
#include "foundation/utils/Loading.h"

COMPONENT_SOURCE(DKQueueBuff)

namespace {

constexpr const char* kBuffIcons[] = {"icon_buff_energy", "icon_buff_soldier", "icon_buff_recover",
                                      "icon_buff_move"};

}  // namespace

void DKQueueBuff::SetBuff(int32_t buffId) {
  buffText->node->SetActive(buffId != kNoBuff);
  buffIcon->node->SetActive(buffId != kNoBuff);
  // Ids count from 0 and the title keys from 1, so id 0 reads dk_dragonbuff_buff_title1.
  std::string key = "dk_dragonbuff_buff_title" + std::to_string(int64_t(buffId) + 1);
  buffText->SetText(Texts::Find("DezariDozeror", key).value_or(""));
  // As size_t, -1 becomes a huge number, so one comparison rejects negative ids too.
  if (size_t(buffId) < std::size(kBuffIcons)) Utils::LoadSpriteAsync(buffIcon, kBuffIcons[buffId]);
}
