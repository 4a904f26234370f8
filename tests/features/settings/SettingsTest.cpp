/*
 * Checks the settings screen, the notices and the agreements. Switches and the language are
 * followed into the stored preferences and across a restart, by launching twice on the same save
 * folder. Other tests change the client's record and raise the matching event, or make the server
 * fail or answer late. The agreement text is tested on a small view of its own, driven by passing
 * time.
 */
#include "data/DataManager.h"
#include "driver/Sight.h"
#include "engine/audio/Audio.h"
#include "engine/base/Preferences.h"
#include "engine/base/Texts.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Views.h"
#include "features/settings/Notices.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Fixture.h"
#include "ui/AudioManager.h"

namespace {

struct SettingsTest : GameTest {
  void OpenSettings() { Play("tap SettingBtn\nuntil MusicSelect\nwait 0.3"); }
  // Reads the volume of the audio source itself, so a switch that was stored but not applied would
  // be noticed.
  static float MusicVolume() { return AudioManager::Instance().node->Get<AudioSource>()->Volume(); }
  static std::string Shown(const char* name) { return TextOn(*FindVisible(name)); }
};

TEST_F(SettingsTest, SwitchesAndTheLanguageHoldFromTheFirstFrameAfterARestart) {
  Launch({.save = TempFolder()});
  Play("start new");
  OpenSettings();
  EXPECT_EQ(MusicVolume(), 1);
  Play("tap MusicSelect\ntap SoundEffectsSelect\ntap HDSelect\ntap HighFrameRateSelect");
  EXPECT_EQ(MusicVolume(), 0);
  EXPECT_FALSE(AudioManager::ShouldPlaySound());
  EXPECT_EQ(Platform::FramesPerSecond, 30);
  Play("tap LanguageBtn\nuntil LanguageZh\nwait 0.3\ntap LanguageZh\ntap confirmBtn");

  Launch({.save = TempFolder()});
  // Read before the game is started: the stored language has to be in force right after the
  // launch. Volume and frame rate are likewise checked before the settings are opened.
  EXPECT_EQ(Texts::Selected(), "zh");
  Play("start new");
  EXPECT_EQ(MusicVolume(), 0);
  EXPECT_EQ(Platform::FramesPerSecond, 30);
  OpenSettings();
  EXPECT_FALSE(FindVisible("MusicSelect")->Get<Toggle>()->IsOn());
  EXPECT_TRUE(FindVisible("HDSelect")->Get<Toggle>()->IsOn());
}

TEST_F(SettingsTest, ATappedLanguageIsOnlyTheChatsTargetUntilItIsConfirmed) {
  Play("start new");
  Preferences::SetText("CurrentLanguage", "en");
  OpenSettings();
  Play("tap LanguageBtn\nuntil LanguageZh\nwait 0.3\ntap LanguageZh\nuntil confirmBtn 0.1");
  // A tap stores only the short name. The language itself and the texts in use wait for the
  // confirmation, and tapping the current language leaves nothing to confirm.
  EXPECT_EQ(Preferences::GetText("CurrentShortNameLanguage"), "zh");
  EXPECT_EQ(Preferences::GetText("CurrentLanguage"), "en");
  EXPECT_EQ(Texts::Selected(), "en");
  Play("tap LanguageEn\nuntil confirmGreyBtn 0.1\ngone confirmBtn 0.1");
  EXPECT_EQ(Preferences::GetText("CurrentShortNameLanguage"), "en");
}

TEST_F(SettingsTest, AStoredLanguageThatIsGoneLeavesTheDefault) {
  // The first launch opens the save folder so that the preference lands there; the second has to
  // cope with a language that has no texts.
  Launch({.save = TempFolder()});
  Preferences::SetText("CurrentLanguage", "tlh");
  Launch({.save = TempFolder()});
  EXPECT_EQ(Texts::Selected(), "en");
}

TEST_F(SettingsTest, TheIdIsCopiedAndTheLevelIsFollowed) {
  std::string copied;
  // Puts a recorder in place of the clipboard and keeps the former function. It is put back before
  // the checks, because the recorder refers to a local variable.
  auto setClipboard =
      std::exchange(Platform::SetClipboard, [&](const std::string& text) { copied = text; });
  Play("start new");
  Client().ServerName.clear();
  OpenSettings();
  Play("tap RoldIdCopyBtn");
  Platform::SetClipboard = setClipboard;
  EXPECT_EQ(copied, Client().RoleId);
  EXPECT_EQ(Shown("ServerText"), "Server: Unknown");

  auto level = Lookup<GameLevelConfig>(10001);
  int64_t needed = level->TotalExp - level->PreviousExp;
  // Seven points beyond the level's end without a level-up: if a level needs 200, the text says
  // 207/200 while the bar stops at full.
  Client().GameData->TotalExp = int32_t(level->TotalExp + 7);
  Events.Raise(GameEventDef::EVENT_GAME_EXP);
  Pass(0.3);
  EXPECT_EQ(Shown("ExpProgressText"), fmt::format("{}/{}", needed + 7, needed));
  EXPECT_EQ(FindVisible("ExpFill")->Get<Image>()->FillAmount(), 1);

  Client().UpgradeTask->LevelTaskId = 20005;
  // The number after the title counts from the end of the task before: two levels past its last
  // give "II".
  Client().GameData->Level = Lookup<LevelTaskConfig>(20004)->MaxLevel + 2;
  Events.Raise(GameEventDef::EVENT_TITLE_MEN_CHANGED);
  Play(R"(expect SettingUIView "·Squire II")");
}

TEST_F(SettingsTest, NoticesThatFailOrComeLateDoNoHarm) {
  // The refused list shows the empty note. The second answer takes a second and the window closes
  // sooner, so the final wait lets it arrive with no window open.
  Play(R"(until AnnouncementBtn
          server refuse announcement/list 1
          tap AnnouncementBtn
          until NoNotices
          gone AnnouncementBtn0 0.1
          expect TitleText "Notice"
          wait 0.5
          tap CloseBtn
          server delay announcement/list 1 1
          tap AnnouncementBtn
          until TitleText
          wait 0.3
          tap CloseBtn
          wait 1)");
}

TEST_F(SettingsTest, TheLoginsLinksOpenTheAgreements) {
  Play("until AccountInput\nwait 0.3");
  Rect line = ScreenRect(*FindVisible("AgreeText"));
  // The links are parts of one text, so they are touched at a share of its width. Changing the
  // wording or the font moves them.
  for (auto [share, heading] : {std::pair(0.42f, "Your account"), {0.9f, "On your device"}}) {
    Pilot().Touch({line.x + line.width * share, line.y + line.height / 2});
    Play(fmt::format("until \"{}\" 1\nwait 0.3\ntap CloseBtn\nwait 0.3", heading));
  }
}

TEST_F(SettingsTest, AnAgreementAppearsFiftyLinesAtATime) {
  Play("until AnnouncementBtn");
  Views::Define("Terms", R"(<View><Text text="Title"><_AgreementText/></Text></View>)");
  Node* terms = Views::Make("Terms");
  auto* agreement = terms->Get<AgreementText>();
  // A reference to the text, which therefore follows each block without being read again.
  auto& shown = terms->Get<Text>()->GetText();
  std::string document = "1";
  for (int line = 2; line <= 120; ++line) document += line == 60 ? "\n" : fmt::format("\n{}", line);

  // The first 50 lines appear at once and the next 50 after a short pause; the last block has only
  // 20. The title that was there before stays on top.
  agreement->Start(agreement->Append(document));
  EXPECT_TRUE(shown.ends_with("\n49\n50")) << shown;
  Pass(0.15);
  EXPECT_TRUE(shown.ends_with("\n99\n100")) << shown;
  Pass(0.15);
  EXPECT_EQ(shown, "Title\n" + document);
}

}  // namespace
