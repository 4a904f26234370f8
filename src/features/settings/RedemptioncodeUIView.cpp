#include "features/settings/RedemptioncodeUIView.h"

#include "engine/base/Utf8.h"
#include "net/commands/Profile.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(RedemptioncodeUI)

namespace {

// The server's message is the number of its reason.
const char* TextKeyOfRefusal(const std::string& message) {
  int32_t reason = 0;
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
}

void RedemptioncodeUIView::SendCode() {
  std::string code = CodeInputField->GetText();
  if (code.empty()) return Toast::Show("Settings/enter_code");
  auto clearInput = WhileOpen([this] { CodeInputField->SetText(""); });
  Commands::Getgif(code, clearInput,
                   [clearInput](int32_t error, const std::string& message) mutable {
                     if (!TcpNetworkClient::IsRefusal(error)) return Toast::ShowToast(message);
                     clearInput();
                     Toast::Show(TextKeyOfRefusal(message));
                   });
}
