/*
 * Builds the text keys of items from their ids.
 */
#include "foundation/utils/TableTexts.h"

#include "foundation/config/Items.h"
#include "foundation/utils/Lookups.h"

namespace {

std::string ItemText(int32_t itemId, const char* ending) {
  // The row is checked first, so that an unknown id gives an empty text without a look-up in the
  // texts.
  if (!ConfigManager::Instance().Get<PropsConfig>(itemId)) return "";
  return Utils::TextOf("ItemAttributes", itemId, ending);
}

}  // namespace

std::string ItemNameOf(int32_t itemId) { return ItemText(itemId, "_items_attribute_name"); }
std::string ItemDescriptionOf(int32_t itemId) { return ItemText(itemId, "_items_attribute_desc"); }
