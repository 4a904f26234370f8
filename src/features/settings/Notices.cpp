/*
 * Shows fetched notices or one agreement, and fills agreement texts from resources. OnShow stores
 * the mode that OnStart branches on, so it has to run first. Fetched notices reach ShowNotices,
 * which labels the tabs and selects the first, and ShowNotice draws the one whose index is chosen.
 */
#include "features/settings/Notices.h"

#include "engine/assets/Assets.h"
#include "engine/base/Utf8.h"
#include "features/account/LoginManager.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"

SCREEN_SOURCE(AnnouncementUI)
COMPONENT_SOURCE(AgreementText)
SCREEN_SOURCE(PrivacyAgreementUI)
SCREEN_SOURCE(UserAgreementUI)
SCREEN_SOURCE(SixteenTaboosUI)
SCREEN_SOURCE(DoingLinkUI)

void AnnouncementUIView::OnShow(std::string mode) { type = std::move(mode); }

void AnnouncementUIView::OnStart() {
  if (type == NoticeMode::UserAgreement) {
    TitleText->SetText(Localize("Settings/user_agreement"));
    UserAgreementScrollView->SetActive(true);
  } else if (type == NoticeMode::PrivacyPolicy) {
    TitleText->SetText(Localize("Settings/privacy_policy"));
    PrivacyPolicyScrollView->SetActive(true);
  } else if (type == NoticeMode::Notice) {
    AnnouncementBtns->OnChange([this](int32_t index) { ShowNotice(index); });
    LoginManager::Instance().GetAnnouncement(
        this, [this](const List<Ptr<AnnouncementData>>& notices) { ShowNotices(notices); });
  }
}

void AnnouncementUIView::ShowNotices(const List<Ptr<AnnouncementData>>& notices) {
  AnnouncementDataList = notices;
  NoNotices->SetActive(notices.empty());
  if (notices.empty()) return;
  // Tabs and notices pair up by index: with two notices, the loop ends at the third tab without
  // activating it.
  for (Node* tab : AnnouncementBtns->node->Children()) {
    auto notice = Utils::TryGetValue(notices, tab->Index());
    if (!notice) break;
    tab->SetActive(true);
    for (const char* caption : {"captionOn", "captionOff"})
      tab->Find(caption)->Get<Text>()->SetText(notice->tag);
  }
  NoticeScrollView->node->SetActive(true);
  AnnouncementBtns->SetSelectedIndex(0);
}

void AnnouncementUIView::ShowNotice(int32_t index) {
  auto notice = Utils::TryGetValue(AnnouncementDataList, index);
  if (!notice) return;
  TitleText->SetText(notice->tag);
  NoticeText->SetText(Localize("Settings/notice", notice->title, notice->content));
  // Ends a scroll still in motion, which could otherwise carry the new text away from the position
  // set next.
  NoticeScrollView->Stop();
  NoticeScrollView->SetPosition(1, 1);
}

void AgreementText::OnStart() {
  if (resource.empty()) return;
  std::string translated = resource + "_" + Texts::Selected();
  // For "terms" and the locale "zh" this reads "terms_zh" if there is such an asset, and "terms"
  // if not.
  Start(Append(Assets::Read(Assets::Current().Find(translated) ? translated : resource)));
}

Routine AgreementText::Append(std::string document) {
  constexpr size_t kLinesPerStep = 50;
  Text* label = node->Get<Text>();
  std::string shown = label->GetText();
  bool needsBreak = !shown.empty();
  size_t count = 0;
  auto lines = Utf8::Split(document, '\n');
  for (auto& line : lines) {
    // Puts a break before every line but the first, which gets one only if the label already held
    // text.
    if (std::exchange(needsBreak, true)) shown += '\n';
    shown += line;
    // A document of 120 lines appears at 50, at 100 and, after the loop, in full.
    if (++count % kLinesPerStep != 0) continue;
    label->SetText(shown);
    co_await Seconds(0.1);
  }
  label->SetText(shown);
}
