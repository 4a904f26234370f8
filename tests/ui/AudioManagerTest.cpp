/*
 * Plays sounds and music through AudioManager and recognises what is heard by the length of the
 * clip. Loading takes a moment: a source starts once Assets::Poll has run, which Heard does before
 * it looks. Music is kept in the order in which it was asked for, so removing the latest brings
 * back the one before. The tests also cover files that are missing or late, settings, logout and a
 * change of server.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "records/Settings.h"
#include "tests/foundation/RoleTest.h"
#include "ui/AudioManager.h"
#include "ui/common/Sounds.h"

namespace {

// Lost has a row in the table but no file that can be loaded, unlike Sound(99) below, which has no
// row.
constexpr Sound Vale{1}, Evening{2}, Fight{3}, Tap{4}, Open{5}, Lost{6};

struct AudioManagerTest : RoleTest {
  AudioManager* audio;

  AudioManagerTest() {
    Scene::Clear();
    Assets::Open("build/package");
    // Id 10028 shares its file with Tap, so Heard cannot tell them apart and calls both Tap.
    tables["SoundConfig"] =
        R"([{"Id": 1, "FileName": "music_vale"}, {"Id": 2, "FileName": "music_evening"},
            {"Id": 3, "FileName": "music_fight"}, {"Id": 4, "FileName": "sound_tap"},
            {"Id": 5, "FileName": "sound_open"}, {"Id": 6, "FileName": "sound_lost"},
            {"Id": 10028, "FileName": "sound_tap"}])";
    SettingDataManager::Init();
    audio = &AudioManager::Instance();
  }

  // What this source plays once everything is loaded.
  static Sound Heard(const AudioSource* source) {
    Assets::Poll();
    if (!source->IsPlaying()) return Sound::None;
    double length = source->Clip()->Length();
    // Lengths in seconds. They must stay further apart than the tolerance of 0.05, and a clip of
    // another length needs its number changed here.
    const std::pair<Sound, double> known[] = {
        {Vale, 144}, {Evening, 54.9}, {Fight, 33.1}, {Tap, 0.3}, {Open, 0.7}};
    for (auto [sound, seconds] : known)
      if (std::abs(length - seconds) < 0.05) return sound;
    // Something plays that is not in the list, which must not pass for silence.
    return Sound(-1);
  }
  Sound Music() { return Heard(audio->node->Get<AudioSource>()); }
};

TEST_F(AudioManagerTest, EachSoundHasASource) {
  ExpectError("sound_lost");
  AudioSource *tap = audio->PlaySound(Tap), *open = audio->PlaySound(Open);
  // Asked for but not yet loaded. Heard polls on the next line, and the sound begins.
  EXPECT_FALSE(tap->IsPlaying());
  EXPECT_EQ(Heard(tap), Tap);
  EXPECT_EQ(Heard(open), Open);
  // Half a second outlasts the 0.3 seconds of Tap. Played again, it uses the same source and
  // starts at once, as its clip is loaded.
  Scene::Frame(0.5);
  EXPECT_EQ(Heard(tap), Sound::None);
  EXPECT_EQ(audio->PlaySound(Tap), tap);
  EXPECT_TRUE(tap->IsPlaying());

  EXPECT_EQ(audio->PlaySound(Sound::None), nullptr);
  EXPECT_EQ(audio->PlaySound(Sound(99)), nullptr);
  // A missing file still yields a source, which stays silent, whereas None and an unknown id yield
  // no source.
  EXPECT_EQ(Heard(audio->PlaySound(Lost)), Sound::None);
}

TEST_F(AudioManagerTest, SoundsMayBeSwitchedOff) {
  Node::Make("battle")->Add<FieldSilence>();
  Scene::Frame(0.1);
  // The flag makes this sound give way to a FieldSilence in the scene. Without it, the same sound
  // plays.
  EXPECT_EQ(audio->PlaySound(Tap, true), nullptr);
  EXPECT_TRUE(audio->PlaySound(Tap));
  EditSettings().soundEffect = false;
  EXPECT_EQ(audio->PlaySound(Tap), nullptr);
  role->IsRoleInit = false;  // also at the next login
  EXPECT_EQ(audio->PlaySound(Tap), nullptr);
}

TEST_F(AudioManagerTest, ANodePlaysWhatWasAskedForLast) {
  Node* node = Node::Make("Bell");
  audio->PlaySound(node, Open);
  EXPECT_EQ(Heard(node->Get<AudioSource>()), Open);
  audio->PlaySound(node, Tap);
  // Asked for before Tap could be polled in, so Tap must not come through afterwards.
  audio->PlaySound(node, Open);
  EXPECT_EQ(Heard(node->Get<AudioSource>()), Open);
  audio->PlaySound(node, Tap);
  EXPECT_EQ(Heard(node->Get<AudioSource>()), Tap);
}

TEST_F(AudioManagerTest, AClosingScreenHandsBackTheMusic) {
  ExpectError("sound_lost");
  // The comma operator makes the change first and then returns what is heard after it.
  auto play = [&](Sound sound) { return audio->PlayBackgroundMusic(sound), Music(); };
  auto remove = [&](Sound sound) { return audio->RemoveBackgroundMusic(sound), Music(); };
  EXPECT_EQ(play(Vale), Vale);
  EXPECT_EQ(play(Evening), Evening);
  EXPECT_EQ(play(Fight), Fight);
  EXPECT_EQ(remove(Evening), Fight);  // closed below the other one
  EXPECT_EQ(play(Evening), Evening);
  EXPECT_EQ(remove(Evening), Fight);
  EXPECT_EQ(remove(Fight), Vale);
  // Fight is no longer in the list, so removing it again changes nothing.
  EXPECT_EQ(remove(Fight), Vale);
  // Neither an unknown id nor a file that fails to load may silence the music that plays.
  EXPECT_EQ(play(Sound(99)), Vale);
  EXPECT_EQ(play(Lost), Vale);
}

TEST_F(AudioManagerTest, OnlyTheMusicThatIsHeardIsKept) {
  audio->PlayBackgroundMusic(Vale);
  EXPECT_EQ(Music(), Vale);
  // A weak pointer does not keep the clip alive, so it expires once the manager and the source
  // have let go of Vale.
  std::weak_ptr<AudioClip> first = audio->node->Get<AudioSource>()->Clip();
  audio->PlayBackgroundMusic(Evening);
  EXPECT_EQ(Music(), Evening);
  EXPECT_TRUE(first.expired());
}

// On a web page, music may come long after the screen that plays it.
TEST_F(AudioManagerTest, TheOldMusicGoesOnUntilTheNewOneHasCome) {
  std::string missing = "music-music_evening";
  // Holds back files that begin with the missing name. The name is captured by reference, so
  // changing it later delivers them.
  Assets::IsDelivered = [&](auto& file, size_t, size_t) { return !file.starts_with(missing); };
  audio->PlayBackgroundMusic(Vale);
  EXPECT_EQ(Music(), Vale);
  audio->PlayBackgroundMusic(Evening);
  EXPECT_EQ(Music(), Vale);
  EXPECT_EQ(Heard(audio->PlaySound(Tap)), Tap);
  // Fight is there and may overtake Evening, which is still awaited.
  audio->PlayBackgroundMusic(Fight);
  EXPECT_EQ(Music(), Fight);
  audio->RemoveBackgroundMusic(Fight);
  // It is Evening's turn again, but its file has not come, so Fight goes on although it was
  // removed.
  EXPECT_EQ(Music(), Fight);
  missing = "nothing";
  EXPECT_EQ(Music(), Evening);
  // The function refers to a local variable, so it must not outlast this test.
  Assets::IsDelivered = nullptr;
}

TEST_F(AudioManagerTest, MusicMayBeSwitchedOff) {
  auto* source = audio->node->Get<AudioSource>();
  EditSettings().music = false;
  audio->PlayBackgroundMusic(Vale);
  // Switched off, the music still plays at volume 0, so that it can be made audible without a new
  // start.
  EXPECT_EQ(Music(), Vale);
  EXPECT_EQ(source->Volume(), 0);
  audio->ShouldPlayBGM(true);
  EXPECT_EQ(source->Volume(), 1);
}

TEST_F(AudioManagerTest, NothingIsHeardAfterALogout) {
  audio->PlayBackgroundMusic(Vale);
  audio->PlayBackgroundMusic(Fight);
  AudioSource* tap = audio->PlaySound(Tap);
  // Tap is now playing, while Open is asked for afterwards and still loading when the logout
  // comes.
  Assets::Poll();
  audio->PlaySound(Open);
  DataManager::Instance().Dropped();
  EXPECT_EQ(Music(), 0);
  EXPECT_EQ(Heard(tap), Sound::None);
  audio->RemoveBackgroundMusic(Fight);  // by a scene that ends a moment later
  EXPECT_EQ(Music(), 0);
  // The logout must not leave the source unusable: the same one plays again.
  audio->PlaySound(Tap);
  EXPECT_EQ(Heard(tap), Tap);
}

TEST_F(AudioManagerTest, NewsAreAlsoHeardAfterAChangeOfServer) {
  DataManager::ChangeServer();
  Events.Raise(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE);
  Node* news = audio->node->Find("sound_tap", true);
  ASSERT_TRUE(news);
  EXPECT_EQ(Heard(news->Get<AudioSource>()), Tap);
  Scene::Frame(0.2);
  Events.Raise(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE);
  Scene::Frame(0.2);
  // Tap lasts 0.3 seconds and 0.4 have passed. Had the second event restarted it after 0.2, it
  // would still be heard.
  EXPECT_EQ(Heard(news->Get<AudioSource>()), Sound::None) << "not begun anew while it was heard";
  Events.Raise(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE);
  EXPECT_EQ(Heard(news->Get<AudioSource>()), Tap);
}

}  // namespace
