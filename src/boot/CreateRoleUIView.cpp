#include "boot/CreateRoleUIView.h"

#include "data/EventManager.h"
#include "engine/assets/Assets.h"
#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "features/account/ZEPGameSDK.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/avatars/RoleLooks.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/BadWords.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Trace.h"
#include "foundation/utils/Words.h"
#include "net/Hooks.h"
#include "records/Names.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(CreateRoleUI)

namespace {

using Utils::kLongestName;

std::string NameTooLongText() { return Texts::Get("Login", "name_too_long"); }

void RefuseName(const std::string& reason) {
  Utils::ReportGameEvent("start_create_role_error");
  Toast::ShowToast(reason);
}

const List<Ptr<CreateRoleConfig>>& Roles() {
  return ConfigManager::Instance().GetList<CreateRoleConfig>();
}

std::string RaceOf(const CreateRoleConfig& role) {
  return Texts::Get("Common", Format("create_role_{0}_race", role.Id));
}

const std::string& DrawFrom(const List<std::string>& names) {
  return names[size_t(Random::Range(0, int32_t(names.size())))];
}

}  // namespace

void CreateRoleUIView::OnStart() {
  names = Utils::ToJson<NameConfig>(Assets::Read("NameConfig"));
  nameInput->SetText(RandomName());
  loginBtn->OnClick([this] { LoginBtnClick(); });
  nameInput->OnSubmit([this](const std::string&) { LoginBtnClick(); });
  nameInput->OnFocus([this](auto& name) { nameInput->Select(0, name.size()); });
  selectBtn->OnClick([this] { SelectBtnClick(); });
  otherAccountBtn->OnClick([this] { OtherAccountBtnClick(); });
  for (int i = 0; i < int(Roles().size()); ++i) {
    Node* item = createRoleItem->Clone(roleBox);
    item->SetName(std::to_string(Roles()[i]->Id));
    item->SetActive(true);
    item->Find("icon")->Get<Image>()->SetSprite(Roles()[i]->Icon);
    item->Find("race")->Get<Text>()->SetText(RaceOf(*Roles()[i]));
    item->Get<Button>()->OnClick([=, this] {
      Utils::ReportGameEvent("on_click_role_preview");
      SwitchItem(i);
    });
  }
  SwitchItem(current);
}

Routine CreateRoleUIView::HoldBack() {
  constexpr double kCalm = 1, kLongest = 6;
  auto leaving = {loginBtn.Get(), otherAccountBtn.Get()};
  for (Button* each : leaving) each->SetInteractable(false);
  co_await Display::UntilSeen();
  double end = Time::Real() + kLongest;
  for (double touched = Time::Real(); Time::Real() < std::min(touched + kCalm, end);) {
    co_await NextFrame();
    if (Pointer::Held() || Pointer::WentDown()) touched = Time::Real();
  }
  for (Button* each : leaving) each->SetInteractable(true);
}

void CreateRoleUIView::SwitchItem(int index) {
  current = index;
  for (Node* item : roleBox->Children()) item->Find("pick_icon")->SetActive(item->Index() == index);
  auto& role = *Roles()[index];
  raceText->SetText(RaceOf(role));
  talentText->SetText(Texts::Get("CharacterAttributes", Format("{0}_talent", role.Id)));
  raceIcon->SetSprite(role.RaceIcon);
  roleSkeleton->SetFigure(role.SkeletonName);
  // Each rank has a skin for each role. The preview wears that of the first rank.
  if (auto rank = ConfigManager::Instance().GetConfigByIndex<LevelTaskConfig>(0))
    roleSkeleton->State().SetSkin(rank->SkinName[index]);
  roleSkeleton->State().SetAttachment("weapon", MainRoleSkeleton::GetDefaultWeaponName(role.Id));
  roleSkeleton->State().Play(0, "idle", true);
}

std::string CreateRoleUIView::RandomName() const {
  if (names && Texts::Selected() == "zh" && !names->Prefixs.empty() && !names->Suffixs.empty())
    return DrawFrom(names->Prefixs) + DrawFrom(names->Suffixs);
  if (!names || names->EnglishNames.empty()) return "";
  auto& name = DrawFrom(names->EnglishNames);
  int32_t tens = Random::Range(0, 10), ones = Random::Range(1, 10);
  return Format("{0}{1}{2}", name, tens, ones);
}

void CreateRoleUIView::SelectBtnClick() {
  Utils::ReportGameEvent("on_click_random_name");
  nameInput->SetText(RandomName());
}

void CreateRoleUIView::OtherAccountBtnClick() {
  if (ZEPGameSDK::Bridge) return ZEPGameSDK::SwitchAccount();
  NetHooks::LeaveAccount(true);
}

void CreateRoleUIView::OnFrame() {
  auto& name = nameInput->GetText();
  if (Utf8::Length16(name) <= kLongestName) return;
  nameInput->SetText(std::string(Utf8::Head16(name, kLongestName)));
  Toast::ShowToast(NameTooLongText());
}

std::string CreateRoleUIView::FindNameProblem(const std::string& name) const {
  if (name.empty()) return Texts::Get("Login", "name_missing");
  if (Utf8::Length16(name) > kLongestName) return NameTooLongText();
  if (!Utils::CheckCharacters(name)) return Texts::Get("Login", "name_characters");
  return "";
}

void CreateRoleUIView::LoginBtnClick() {
  if (loginBtn->Waiting()) return;  // the enter key comes here, too
  Utils::ReportGameEvent("startCreateRole");
  std::string name(Utf8::Trim(nameInput->GetText()));
  if (auto problem = FindNameProblem(name); !problem.empty()) return RefuseName(problem);
  loginBtn->BeginWait();
  Start(BadWords::CheckName(name, [this, name](bool isAllowed) {
    loginBtn->EndWait();
    if (!isAllowed) return RefuseName(Texts::Get("Common", "name_invalid_des"));
    EventManager::PushEventChooseRole();
    if (loginAction) loginAction(name, kFirstRoleType + current);
  }));
}
