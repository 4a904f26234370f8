/*
 * Stores the language choice in the preferences and applies it. Tapping an option lights it, hands
 * its locale to the controller and stores its chat code at once. The texts change only on
 * confirming, when the controller stores and selects the locale and then calls ChangeServer.
 */
#include "features/settings/Language.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/base/Language.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/ui/Button.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(LanguageUIController)
COMPONENT_SOURCE(LanguageOption)
SCREEN_SOURCE(LanguageUI)

namespace {

constexpr const char* kConfirmedLocale = "CurrentLanguage";
constexpr const char* kChatTarget = "CurrentShortNameLanguage";

bool IsAvailable(const std::string& locale) {
  return std::ranges::count(Texts::Locales(), locale) > 0;
}

}  // namespace

void LanguageReset::Restore(bool followsSystem) {
  std::string stored = Preferences::GetText(kConfirmedLocale);
  // Only "zh" is taken over from the system, and a stored locale goes before it.
  if (stored.empty() && followsSystem && Language::SystemLanguage() == "zh") stored = "zh";
  // A locale that the texts no longer list leaves the selection as it was.
  if (IsAvailable(stored)) Texts::Select(stored);
}

void LanguageUIController::OnStart() {
  nameLanguage = Preferences::GetText(kConfirmedLocale);
  confirmBtn->Get<Button>()->OnClick([this] { SetLanguage(); });
}

void LanguageUIController::SetLanguageUI(const std::string& localeName) {
  bool isUsed = localeName == Texts::Selected();
  confirmBtn->SetActive(!isUsed);
  confirmGreyBtn->SetActive(isUsed);
  nameLanguage = localeName;
}

void LanguageUIController::SetLanguage() {
  if (nameLanguage.empty()) {
    // With nothing chosen, the first tap only picks the first locale; a second one confirms it.
    nameLanguage = Texts::Locales().front();
    return;
  }
  if (!IsAvailable(nameLanguage)) return;
  Preferences::SetText(kConfirmedLocale, nameLanguage);
  Texts::Select(nameLanguage);
  DataManager::Instance().ChangeServer();
}

void LanguageOption::OnStart() {
  Highlight(nameLanguage == Texts::Selected());
  node->GetOrAdd<Button>()->OnClick([this] { SetLanguage(); });
}

void LanguageOption::SetLanguage() {
  auto* controller = node->GetInParents<LanguageUIController>();
  // Visits all options, so that the one lit before goes dark.
  controller->node->EachInChildren<LanguageOption>(
      [this](LanguageOption* option) { option->Highlight(option == this); });
  if (nameLanguage.empty()) return;
  controller->SetLanguageUI(nameLanguage);
  Preferences::SetText(kChatTarget, shortNameLanguage);
  if (nameLanguage == Texts::Selected()) Toast::Show("Common/used");
}

void LanguageOption::Highlight(bool on) {
  arrow->SetActive(on);
  greyBar->SetActive(on);
}
