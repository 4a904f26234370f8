#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"
#include "ui/widgets/Tabs.h"

struct AnnouncementData;

// What the notices screen shows. These are the same in every language.
namespace NoticeMode {

constexpr const char* Notice = "Notice";
constexpr const char* UserAgreement = "User Agreement";
constexpr const char* PrivacyPolicy = "Privacy Policy";

}  // namespace NoticeMode

// The account service's first three notices as tabs, or one of the agreements.
class AnnouncementUIView : public UIView {
  COMPONENT(AnnouncementUIView, UIView)
 protected:
  void OnShow(std::string mode = "");
  void OnStart() override;

 private:
  void ShowNotices(const List<Ptr<AnnouncementData>>& notices);
  void ShowNotice(int32_t index);

  std::string type;
  List<Ptr<AnnouncementData>> AnnouncementDataList;

  Element<Text> TitleText{this, "TitleText"}, NoticeText{this, "NoticeText"};
  Element<TabBarGroup> AnnouncementBtns{this, "AnnouncementBtns"};
  Element<ScrollView> NoticeScrollView{this, "NoticeScrollView"};
  Element<Node> UserAgreementScrollView{this, "UserAgreementScrollView"},
      PrivacyPolicyScrollView{this, "PrivacyPolicyScrollView"}, NoNotices{this, "NoNotices"};
};
SCREEN(AnnouncementUI)

// Fills the text on its node from a text resource, or from its translation "RESOURCE_LOCALE".
class AgreementText : public Component {
  COMPONENT(AgreementText, Component, resource)
 public:
  // Appends some lines at a time, so that a long document doesn't delay the screen.
  Routine Append(std::string document);

 protected:
  void OnStart() override;

 private:
  std::string resource;
};

// These screens have no code beyond their view files.

class PrivacyAgreementUIView : public UIView {
  COMPONENT(PrivacyAgreementUIView, UIView)
};
SCREEN(PrivacyAgreementUI)

class UserAgreementUIView : public UIView {
  COMPONENT(UserAgreementUIView, UIView)
};
SCREEN(UserAgreementUI)

// The rules of fair play.
class SixteenTaboosUIView : public UIView {
  COMPONENT(SixteenTaboosUIView, UIView)
};
SCREEN(SixteenTaboosUI)

// Accounts are linked in the publisher's own view, so this one only says so.
class DoingLinkUIView : public UIView {
  COMPONENT(DoingLinkUIView, UIView)
};
SCREEN(DoingLinkUI, .AssetKey = "LinkingAccountUIView")
