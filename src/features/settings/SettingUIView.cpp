/*
 * Draws the player's profile and connects the buttons and switches of the settings screen. OnStart
 * binds the controls before it draws, and afterwards each event redraws only the part it concerns.
 * The switches share one path: each is tied to a field of the settings, and a change applies the
 * music and picture settings together from Settings(), whichever switch was moved.
 * ApplyPictureSettings can also be called from outside, without touching the music.
 */
#include "features/settings/SettingUIView.h"

#include "data/DataManager.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Camera.h"
#include "features/appearance/AppearanceUIView.h"
#include "features/backpack/RanameDialogUIView.h"
#include "features/settings/Language.h"
#include "features/settings/Notices.h"
#include "features/settings/RedemptioncodeUIView.h"
#include "foundation/BuildSettings.h"
#include "foundation/DeviceHelper.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/AudioManager.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"
#include "ui/common/ProgressBars.h"
#include "ui/common/Toast.h"
#include "ui/support/SettingSwitch.h"

SCREEN_SOURCE(SettingUI)
COMPONENT_SOURCE(SettingManager)

namespace {

void ApplySettings() {
  AudioManager::Instance().ShouldPlayBGM(Settings().music);
  ApplyPictureSettings();
}

void CopyRoleId() {
  Platform::SetClipboard(Player().RoleId);
  Toast::Show("Common/copy_number_success");
}

std::string Labelled(std::string_view key, const std::string& value) {
  // The label is a text key and gets translated, while the value is wrapped as literal text.
  return Localize("Common/labelled", Localize(key), Texts::Literal(value));
}

}  // namespace

void ApplyPictureSettings() {
  Platform::FramesPerSecond = Settings().FramesPerSecond();
  Display::SetHighDefinition(Settings().HD);
}

void SettingUIView::OnStart() {
  BindButtons();
  BindSwitches();
  AvatarUI->SetRoleId(Player().RoleId);
  AddGlobalEvent(GameEventDef::EVENT_GAME_EXP, [this] { ShowExperience(); });
  AddGlobalEvent(GameEventDef::EVENT_TITLE_MEN_CHANGED, [this] { ShowLevel(); });
  // A new level starts a new stretch of experience, so the bar is redrawn along with the level.
  AddGlobalEvent(GameEventDef::EVENT_GAME_LEVEL, [this] {
    ShowExperience();
    ShowLevel();
  });
  Shows(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE, [this] { ShowIdentity(); });
  ShowExperience();
  ShowLevel();
}

void SettingUIView::BindButtons() {
  // Has to stay a reference: the handlers below capture it by reference and run after this method
  // has returned, when a local copy would be gone.
  auto& screens = UIManager::Instance();
  // Each name has to belong to a node with a Button in the view, as the result is used at once.
  auto bind = [this](const char* name, std::function<void()> action) {
    node->Find(name)->Get<Button>()->OnClick(std::move(action));
  };
  bind("DetailBtn", [&] { screens.Open<AttributeDetailUIContext>(AttributeDetailUIView::kHero); });
  bind("NameEditBtn", [this] { Rename(); });
  bind("RoldIdCopyBtn", CopyRoleId);
  bind("ChangeHeadBtn", [this] { OpenAvatars(); });
  bind("AnnouncementBtn", [&] { screens.Open<AnnouncementUIContext>(NoticeMode::Notice); });
  bind("CustomerServiceBtn", [&] { screens.Open<AnnouncementUIContext>(NoticeMode::Notice); });
  bind("UserAgreementBtn", [&] { screens.Open<UserAgreementUIContext>(); });
  bind("PrivacyAgreementBtn", [&] { screens.Open<PrivacyAgreementUIContext>(); });
  bind("LanguageBtn", [&] { screens.Open<LanguageUIContext>(); });
  bind("ChangeServerBtn", [] { DataManager::Instance().ChangeServer(); });
  bind("AppearanceBtn", [&] { screens.Open<AppearanceUIContext>(); });
  bind("RedeemCodeBtn", [&] { screens.Open<RedemptioncodeUIContext>(); });
}

void SettingUIView::OpenAvatars() {
  constexpr int32_t kAvatarTab = 1;
  auto* looks = UIManager::Instance().Open<AppearanceUIContext>();
  // The view may not exist yet when Open returns, so the change of tab waits until it is created.
  looks->OnViewCreated(this, [](AppearanceUIView* view) { view->SwitchTab(kAvatarTab); });
}

void SettingUIView::BindSwitches() {
  BindSwitch(MusicSelect, &GameSettingData::music);
  BindSwitch(SoundEffectsSelect, &GameSettingData::soundEffect);
  BindSwitch(HDSelect, &GameSettingData::HD);
  BindSwitch(HighFrameRateSelect, &GameSettingData::highFrameRate);
  // Brings sound and picture in line with the stored settings when the screen starts, before any
  // switch is touched.
  ApplySettings();
}

void SettingUIView::BindSwitch(Toggle* toggle, bool GameSettingData::* setting) {
  BindToSetting(*toggle, setting);
  // The handler ignores the new value and reads Settings(), so the bound field has to be written
  // by the time it runs.
  toggle->OnChange([](bool) { ApplySettings(); });
}

void SettingUIView::ShowIdentity() {
  auto& me = Player();
  NameText->SetText(Texts::Literal(me.Name));
  RoleIdText->SetText(Labelled("Common/player_id", me.RoleId));
  // An empty server name is shown as unknown, so the label never stands alone.
  ServerText->SetText(Labelled(
      "Common/region", me.ServerName.empty() ? Localize("Settings/unknown") : me.ServerName));
  // Without a union the line says so under another label than the one used for a number.
  UnionText->SetText(me.UnionId.empty() ? Labelled("Common/alliance", Localize("Common/not_joined"))
                                        : Labelled("Settings/alliance_number", me.UnionId));
  // Unlike the lines above, this one goes blank when there is nothing to show.
  PlaceText->SetText(me.Area.empty() ? "" : Localize("Common/area", Texts::Literal(me.Area)));
  VersionText->SetText(VersionHelper::GetBuildVersion());
}

void SettingUIView::ShowExperience() {
  auto progress = LevelProgress::OfPlayer();
  // Without progress data the bar and its text keep what they last showed.
  if (!progress) return;
  Tween::Fill(ExpFill.Get(), progress->Fill(), 0.2f);
  ExpProgressText->SetText(progress->Print());
}

void SettingUIView::ShowLevel() {
  int32_t level = Player().GameData->Level;
  // Without an upgrade task, 0 is looked up instead; if that finds no row, the level is shown
  // alone, without the task's description after the dot.
  auto rank = Lookup<LevelTaskConfig>(Player().UpgradeTask ? Player().UpgradeTask->LevelTaskId : 0);
  if (!rank) return LevelText->SetText(Utils::LevelText(level));
  LevelText->SetText(Format("{0}·{1}", Utils::LevelText(level),
                            Utils::TextOf("LevelTaskConfig", rank->Id, "_level_task_desc")));
}

void SettingUIView::Rename() {
  // Without a rename card the dialog doesn't open. Holding 3 cards passes "3" to it below.
  if (!GetPropsCountIsMeet(Props::RenameCard, 1, true)) return;
  auto* dialog = UIManager::Instance().Open<RanameDialogUIContext>(
      std::to_string(Player().GetPropsCount(Props::RenameCard)));
  dialog->OnViewCreated(this, [this](RanameDialogUIView* view) {
    // Puts the confirmed name on the label directly, without waiting for an event to redraw the
    // profile.
    view->NameChangedConfirm =
        WhileOpen([this](const std::string& name) { NameText->SetText(Texts::Literal(name)); });
  });
}

void SettingManager::OnBind() {
  node->GetOrAdd<Button>()->OnClick([this] {
    // Tested at the tap rather than when binding, so a later change of enable takes effect without
    // binding again.
    if (enable) UIManager::Instance().Open<SettingUIContext>();
  });
}
