/*
 * Sends the typed code and shows the gift or the reason for a refusal. An event may announce the
 * same gift, so isAnnounced is cleared before sending, set by the event and read half a second
 * after the reply.
 */
#include "features/settings/RedemptioncodeUIView.h"

#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "net/commands/Profile.h"
#include "records/Common.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(RedemptioncodeUI)

namespace {

// The server's message is the number of its reason.
const char* TextKeyOfRefusal(const std::string& message) {
  int32_t reason = 0;
  // A message that isn't a number counts as 0 and gets the general text, while "2" reports an
  // unknown code.
  if (!Utf8::ParseNumber(Utf8::Trim(message), reason)) reason = 0;
  switch (reason) {
    case 1: return "Settings/code_used";
    case 2: return "Settings/code_unknown";
    case 3: return "Settings/code_not_found";
    default: return "Settings/code_failed";
  }
}

}  // namespace

void RedemptioncodeUIView::OnStart() {
  OKBtn->OnClick([this] { SendCode(); });
  AddGlobalEvent(GameEventDef::EVENT_ASSERT_GET,
                 [this](const List<Ptr<AssertUpdate>>& gains) { isAnnounced |= !gains.empty(); });
}

void RedemptioncodeUIView::SendCode() {
  std::string code = CodeInputField->GetText();
  if (code.empty()) return Toast::Show("Settings/enter_code");
  auto clearInput = WhileOpen([this] { CodeInputField->SetText(""); });
  isAnnounced = false;
  auto onRedeemed = WhileOpen([this](const List<Ptr<AssertUpdate>>& gift) {
    CodeInputField->SetText("");
    Start(ShowUnlessAnnounced(gift));
  });
  Commands::Getgif(code, onRedeemed,
                   [clearInput](int32_t error, const std::string& message) mutable {
                     // Other errors say nothing about the code, so it stays in the field to be
                     // sent again.
                     if (!TcpNetworkClient::IsRefusal(error)) return Toast::ShowToast(message);
                     clearInput();
                     Toast::Show(TextKeyOfRefusal(message));
                   });
}

Routine RedemptioncodeUIView::ShowUnlessAnnounced(List<Ptr<AssertUpdate>> gift) {
  constexpr double kMostDelay = 0.5;  // of a push that follows the reply
  co_await Seconds(kMostDelay);
  if (!isAnnounced && !gift.empty()) ShowRewards(gift);
}
