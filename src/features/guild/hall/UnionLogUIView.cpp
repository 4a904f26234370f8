/*
 * Shows the log of the player's own guild, one row with a time and a text for each entry. OnStart
 * ties the list to EVENT_UNION_UPDATE through ShowsOne, with the guild record as the source of the
 * entries.
 */
#include "features/guild/hall/UnionLogUIView.h"

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "records/Player.h"
#include "records/guild/Guild.h"

COMPONENT_SOURCE(UnionLogItem)
SCREEN_SOURCE(UnionLogUI)

namespace {

// Replaces the marks around each shortest run from `open` to `close`.
std::string ReplaceMarks(std::string text, std::string_view open, std::string_view close,
                         const std::string& before, const std::string& after) {
  for (size_t start = text.find(open); start != text.npos; start = text.find(open, start)) {
    // Searching behind the opening mark lets both marks be the same, as with asterisks; otherwise
    // the opening one would match itself.
    size_t end = text.find(close, start + open.size());
    if (end == text.npos) break;
    std::string run = before + text.substr(start + open.size(), end - start - open.size()) + after;
    text.replace(start, end + close.size() - start, run);
    // Steps over the inserted text. The red pass puts 【 back, so a search from the old start would
    // find it again without end.
    start += run.size();
  }
  return text;
}

}  // namespace

void UnionLogItem::Show(const Ptr<UnionLogData>& entry) {
  TimeText->SetText(Utils::DayAndClockText(Utils::ConvertToDateTime(entry->Time)));
  ContentText->SetText(Texts::Literal(entry->Content));
}

std::string UnionLogItem::GetRishTextString(const std::string& input) {
  // "*a*" turns into "<color=#34871B>a</color>": the asterisks go, whereas the brackets below stay
  // inside the red.
  std::string green = ReplaceMarks(input, "*", "*", "<color=#34871B>", "</color>");
  return ReplaceMarks(green, "【", "】", "<color=#BD2E2B>【", "】</color>");
}

void UnionLogUIView::OnStart() {
  // The rows are only requested further down, so the scroll has to wait. It runs once, not with
  // later updates.
  Utils::DelayInvoke(this, 0.1f, [this] { ScrollToBottom(); });
  // The hall below asks for what others do meanwhile.
  ShowsOne(
      GameEventDef::EVENT_UNION_UPDATE, [] { return Player().SelfUnionData; },
      [this](const Ptr<UnionData>& guild) { entries.ShowInOrder(guild->Log); });
}
