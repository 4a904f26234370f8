/*
 * Checks sound from three sides: clips and sources by the game's clock, the mixing of voices by
 * calling Voices directly, and the whole path by recording what the device puts out. The clips are
 * mostly built in memory by Wav, so that each sample is known. For the recording SDL's disk driver
 * writes to a file, which Recording reads while the scene goes on. Sources belong to nodes of the
 * shared scene, so the fixture clears it before making one.
 */
#include <SDL.h>
#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/audio/Audio.h"
#include "engine/audio/Voices.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "tests/Fixture.h"

namespace {

// A file that can't be opened gives an empty text, which then fails as a broken clip.
std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// 44,100 frames a second in stereo.
std::string Wav(const std::vector<int16_t>& samples) {
  // Takes the lowest bytes of the number as they lie in memory, which gives the order a WAV file
  // needs on a little-endian machine.
  auto number = [](uint32_t value, int size) {
    return std::string(reinterpret_cast<char*>(&value), size);
  };
  auto size = uint32_t(samples.size() * 2);
  // The first number counts what follows it: 36 bytes of header and the samples. One stereo frame
  // is 4 bytes, so two samples give 4 bytes of data and a count of 40.
  return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(2, 2) +
         number(44100, 4) + number(44100 * 4, 4) + number(4, 2) + number(16, 2) + "data" +
         number(size, 4) + std::string(reinterpret_cast<const char*>(samples.data()), size);
}

std::shared_ptr<AudioClip> Clip(const std::string& bytes) {
  std::string error;
  auto clip = AudioClip::Make(bytes, error);
  EXPECT_EQ(error, "");
  return clip;
}

struct AudioTest : CleanTest {
  AudioSource* source = nullptr;

  AudioTest() {
    Scene::Clear();
    source = Node::Make("sound")->Add<AudioSource>();
    source->SetClip(Clip(Wav(std::vector<int16_t>(44100 * 2))));  // a second
  }
};

TEST_F(AudioTest, KnowsHowLongSoundsAre) {
  EXPECT_DOUBLE_EQ(source->Clip()->Length(), 1);
  std::string ogg = ReadFile("tests/engine/sounds/tone.ogg");
  EXPECT_NEAR(Clip(ogg)->Length(), 0.25, 0.0001);
  // Nothing at all, an Ogg file that ends after its mark and a WAV file that ends within its
  // header give no clip, but a reason.
  for (std::string broken : {std::string(), std::string("OggS"), std::string("RIFF0000WAVEfmt ")}) {
    std::string error;
    EXPECT_EQ(AudioClip::Make(broken, error), nullptr);
    EXPECT_NE(error, "");
  }
}

TEST_F(AudioTest, PlaysByTheGamesClock) {
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  Scene::Frame(0.6);
  // Playing again starts over. The sound has run for 0.6 seconds after the next frame, then 0.9,
  // and has ended at 1.1, past its one second.
  source->Play();
  Scene::Frame(0.6);
  EXPECT_TRUE(source->IsPlaying()) << "from the start again";
  Scene::Frame(0.3);
  EXPECT_TRUE(source->IsPlaying());
  Scene::Frame(0.2);
  EXPECT_FALSE(source->IsPlaying());

  source->loop = true;
  source->Play();
  Scene::Frame(100);
  EXPECT_TRUE(source->IsPlaying());
  source->node->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

// What the loudspeaker was given, as left samples, once `enough` of them are no silence.
struct Recording {
  // The process id keeps test programs that run side by side from writing to the same file.
  std::string path = testing::TempDir() + std::to_string(getpid()) + ".raw";
  std::unique_ptr<AudioDevice> device;

  Recording() {
    std::filesystem::remove(path);
    // SDL reads these settings when the sound is opened, so they must be set before the device is
    // made.
    SDL_setenv("SDL_AUDIODRIVER", "disk", 1);
    SDL_setenv("SDL_DISKAUDIOFILE", path.c_str(), 1);
    SDL_setenv("SDL_DISKAUDIODELAY", "1", 1);
    device = std::make_unique<AudioDevice>();
  }
  ~Recording() { std::filesystem::remove(path); }

  // Each try reads only what is new, or on a busy machine the file would outgrow its reader.
  std::vector<int16_t> Wait(size_t enough) {
    std::vector<int16_t> heard;
    std::ifstream file(path, std::ios::binary);
    size_t frames = 0;
    // Gives up after 1000 tries of at least 2 ms each and returns what it has, so callers have to
    // check the size.
    for (int tries = 0; heard.size() < enough && tries < 1000; ++tries) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      Scene::Frame(0.001);
      int16_t frame[2];
      // The division drops a frame that is only partly written; a later try reads it whole.
      size_t written = std::filesystem::file_size(path) / sizeof frame;
      for (; frames < written && heard.size() < enough; ++frames) {
        file.read(reinterpret_cast<char*>(frame), sizeof frame);
        // Silence is skipped only before the first sound. Later zeros are kept, or a gap would go
        // unnoticed.
        if (frame[0] || !heard.empty()) heard.push_back(frame[0]);
      }
    }
    return heard;
  }
};

TEST_F(AudioTest, LoopsWithoutASeam) {
  std::vector<int16_t> samples;
  // The samples count from 1 to 3000, the same on both sides and never 0, so each one tells its
  // place in the loop.
  for (int16_t i = 1; i <= 3000; ++i) samples.insert(samples.end(), {i, i});
  Recording recording;
  source->loop = true;
  source->SetClip(Clip(Wav(samples)));
  source->Play();
  std::vector<int16_t> heard = recording.Wait(10000);
  ASSERT_GE(heard.size(), 10000u);
  // The volume still rises at the beginning, so the first samples aren't those of the clip.
  constexpr int kFadeIn = 1000;
  // After 1234 comes 1235, and after 3000 comes 3000 % 3000 + 1 = 1, the start of the loop.
  for (int i = kFadeIn; i < 10000; ++i)
    ASSERT_EQ(heard[i], heard[i - 1] % 3000 + 1) << "sample " << i;
}

// A constant sound, so that each change that is heard is one of the volume.
size_t ReadLoud(int16_t* to, size_t count) {
  // Each call fills the whole request, so this sound never ends by itself.
  std::fill_n(to, count, int16_t(10000));
  return count;
}

TEST_F(AudioTest, TheVolumeNeverJumps) {
  Voices voices;
  float last = 0;
  auto mix = [&] {
    std::vector<float> sum(2 * 1000);  // 23 ms
    voices.Mix(sum);
    // The last sample is carried from one call to the next, so a jump between two blocks is caught
    // too. 25 is 0.25 % of the full 10000.
    for (float sample : sum) EXPECT_NEAR(std::exchange(last, sample), sample, 25);
    return last;
  };
  auto voice = voices.Add(ReadLoud, 0);
  voice->volume = 1;
  EXPECT_EQ(mix(), 10000);
  voice->volume = 0.5;
  EXPECT_EQ(mix(), 5000);
  voices.SetSilent(true);
  EXPECT_EQ(mix(), 0);
  // Added while all is silent, this voice must come in with the other one afterwards: 5000 + 10000
  // = 15000.
  auto unheard = voices.Add(ReadLoud, 1);
  EXPECT_EQ(mix(), 0);
  voices.SetSilent(false);
  EXPECT_EQ(mix(), 15000);
  voice->Stop();
  EXPECT_EQ(mix(), 10000);
  unheard->Stop();
  EXPECT_EQ(mix(), 0);
  std::vector<float> sum(2);
  EXPECT_FALSE(voices.Mix(sum)) << "what has faded has ended";
}

TEST_F(AudioTest, StoppedSoundsMakeRoomForOthers) {
  Voices voices;
  std::vector<float> sum(2);
  // A voice that was mixed needs one more block to fade out, so Mix still has something to play.
  // One that was never mixed ends at once. Either way a single Mix makes room among the 32.
  for (bool wasHeard : {false, true}) {
    std::vector<std::shared_ptr<Mixer::Voice>> all;
    while (auto voice = voices.Add(ReadLoud, 1)) all.push_back(voice);
    EXPECT_EQ(all.size(), 32u);
    if (wasHeard) voices.Mix(sum);
    for (auto& voice : all) voice->Stop();
    EXPECT_EQ(voices.Mix(sum), wasHeard) << "nothing fades that wasn't heard";
    EXPECT_TRUE(voices.Add(ReadLoud, 1));
    voices = {};
  }
}

// So it is when the display is gone.
TEST_F(AudioTest, TheProgramCanExitWhileItPlays) {
  auto exit = [&] {
    Recording recording;
    source->loop = true;
    source->Play();
    // Exit doesn't unwind the stack, so the recording isn't destroyed and its device is still open
    // while the program shuts down.
    std::exit(0);
  };
  // This style starts the test program anew for the child instead of only forking, which matters
  // once threads are running. Five runs give an unlucky timing more chances.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  for (int i = 0; i < 5; ++i) EXPECT_EXIT(exit(), testing::ExitedWithCode(0), "");
}

}  // namespace
