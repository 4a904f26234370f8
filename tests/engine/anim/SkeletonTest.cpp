/*
 * Checks the skeleton player: its poses against a file of expected corners, the order of its
 * events, queued animations, handlers that change the player during an update, and the messages
 * for damaged data. The fixture loads a puppet and writes its events to heard. Tests play or queue
 * animations on numbered tracks, move time on with Update or After, and compare the events told or
 * the vertices from Draw.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <sstream>

#include "engine/anim/Skeleton.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The path depends on the working directory. A file that cannot be opened reads as an empty
// string.
std::string ReadFile(const std::string& name) {
  std::ifstream file("tests/engine/figures/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

// Drawings with their size, and the place of the bone from their top left corner.
SpriteRef FindDrawing(std::string_view name) {
  static const std::map<std::string_view, std::pair<Vec2, Vec2>> drawings = {
      {"back", {{20, 30}, {}}},       {"torso", {{24, 36}, {11, 34}}},
      {"coat", {{30, 40}, {14, 36}}}, {"stick", {{5, 50}, {2, 40}}},
      {"flag", {{30, 64}, {3, 60}}},  {"spark", {{8, 6}, {}}}};
  auto& [size, origin] = drawings.at(name);
  auto sprite = std::make_shared<SpriteData>();
  sprite->size = size;
  // Turns a place in pixels from the top into a share of the size from the bottom: for the torso,
  // y 34 of 36 becomes 1 - 34/36, about 0.06.
  sprite->pivot = {origin.x / size.x, 1 - origin.y / size.y};
  return sprite;
}

struct SkeletonTest : CleanTest {
  Skeleton puppet;
  std::vector<std::string> heard;

  SkeletonTest() {
    puppet.Reset(SkeletonData::Read("puppet", ReadFile("puppet.json"), FindDrawing));
    Hear();
  }
  // Reset drops the handlers, so this has to be called again after it.
  void Hear() {
    auto hear = [this](std::string what) {
      return [=, this](const SkeletonEvent& event) {
        // Written as mark, track, animation and event name: "!0waveswish" is the event "swish" of
        // "wave" on track 0.
        heard.push_back(what + std::to_string(event.track) + std::string(event.animation) +
                        std::string(event.name));
      };
    };
    puppet.onStart.Add(hear("+"));
    puppet.onComplete.Add(hear("-"));
    puppet.onEvent.Add(hear("!"));
  }
  std::vector<std::string> After(float seconds) {
    // Also drops what Play told before the update, so the start of an animation played just before
    // is missing from the result.
    heard.clear();
    puppet.Update(seconds);
    return heard;
  }
};

// The expected corners come from the tool that draws the figures' preview sheets.
TEST_F(SkeletonTest, PosesLikeThePreview) {
  std::istringstream expected(ReadFile("puppet.txt"));
  std::string line;
  std::vector<Vertex> corners;
  size_t next = 0, poses = 0;
  while (std::getline(expected, line)) {
    std::istringstream words(line);
    if (line.starts_with("pose")) {
      // The pose before must have used up all of its corners; at the first pose both sides are 0.
      ASSERT_EQ(next, corners.size());
      std::string word, view, skin, tool;
      float time = 0;
      words >> word >> view >> skin >> tool >> time;
      puppet.ClearAll();
      puppet.SetView(view);
      puppet.SetSkin(skin);
      puppet.SetAttachment("tool", tool);
      // The words left on the line are animations, played on tracks 0, 7, 14 and so on, so track
      // numbers may have gaps.
      for (int track = 0; words >> word; track += 7) puppet.Play(track, word, false);
      puppet.Update(time);
      corners = puppet.Draw().vertices;
      next = 0;
      ++poses;
      continue;
    }
    for (float x, y; words >> x >> y; ++next) {
      ASSERT_LT(next, corners.size()) << line;
      EXPECT_NEAR(corners[next].x, x, 0.002) << line;
      EXPECT_NEAR(corners[next].y, y, 0.002) << line;
    }
  }
  // An empty file of expected corners would run no check above, and only this count would notice.
  EXPECT_EQ(poses, 8u);
}

TEST_F(SkeletonTest, TellsTheSameStoryInFramesOfAnyLength) {
  auto story = [&](float frame) {
    puppet.ClearAll();
    heard.clear();
    puppet.Play(0, "wave", false);
    puppet.Queue(0, "idle", true);
    // The delay counts from the start of "idle": "wave" lasts 0.8 s, so the second one begins at
    // 3.3 s and is over at 4.1 s, within the 4.8 s told.
    puppet.Queue(0, "wave", false, 2.5f);  // in the middle of a turn
    // The limit lies a little below 4.8 so that rounding in the sum cannot add a frame: 48 frames
    // of 0.1 s, or a single one of 4.8 s.
    for (float time = 0; time < 4.79f; time += frame) puppet.Update(frame);
    return heard;
  };
  auto told = story(4.8f);
  EXPECT_THAT(told, ElementsAre("+0wave", "!0waveswish", "!0wavedone", "-0wave", "+0idle", "-0idle",
                                "-0idle", "+0wave", "!0waveswish", "!0wavedone", "-0wave"));
  EXPECT_EQ(story(0.016f), told);
  EXPECT_EQ(story(0.1f), told);
}

TEST_F(SkeletonTest, QueuedDelaysIgnoreTheTimeScale) {
  puppet.SetTimeScale(2);
  puppet.Play(0, "wave", false);
  puppet.Queue(0, "idle", true, 0.6f);
  EXPECT_TRUE(puppet.HasNext(0));
  // At double speed 0.41 s plays 0.82 s, enough for the whole "wave". The 0.6 s of delay are not
  // sped up, so "idle" starts only at 0.61 s.
  EXPECT_THAT(After(0.41f), ElementsAre("!0waveswish", "!0wavedone", "-0wave"));
  EXPECT_THAT(After(0.1f), ElementsAre());
  EXPECT_THAT(After(0.1f), ElementsAre("+0idle"));
  EXPECT_FALSE(puppet.HasNext(0));
  puppet.SetTimeScale(0);
  EXPECT_THAT(After(100), ElementsAre());
}

TEST_F(SkeletonTest, HandlersMayPlayAndReplaceTheFigure) {
  puppet.onComplete.Add([&](const SkeletonEvent& event) {
    // Passes over the end of the empty animation, as "wave" is still queued behind it.
    if (puppet.HasNext(event.track)) return;
    if (event.track == 0) puppet.Play(60, "wave", false);
    if (event.track == 60) {
      puppet.Reset(puppet.Data());
      // Comes before Play, or the start on track 1 would not be heard.
      Hear();
      puppet.Play(1, "wave", false);
    }
  });
  puppet.PlayEmpty(0);
  puppet.Queue(0, "wave", false);
  // One update spans two waves of 0.8 s: what a handler starts gets the time left over, so track
  // 60 also ends within the 1.7 s.
  EXPECT_THAT(After(1.7f),
              ElementsAre("-0", "+0wave", "!0waveswish", "!0wavedone", "-0wave", "+60wave",
                          "!60waveswish", "!60wavedone", "-60wave", "+1wave"));
  EXPECT_EQ(puppet.Playing(0), "");
  EXPECT_EQ(puppet.Playing(1), "wave");
}

TEST_F(SkeletonTest, HoldsTheLastPoseAndWorksOnlyAfterChanges) {
  puppet.Play(0, "wave", false);
  puppet.Update(1);
  Rect held = puppet.Draw().bounds;
  puppet.Update(1);
  // A name the figure lacks, in other letter case or empty, leaves the track as it is and does not
  // count as a change.
  for (auto unknown : {"Wave", ""}) {
    puppet.Play(0, unknown, true);
    puppet.Queue(0, unknown, true);
  }
  EXPECT_FALSE(puppet.Changed());
  EXPECT_EQ(puppet.Playing(0), "wave");

  puppet.SetMirrored(true);
  EXPECT_FLOAT_EQ(puppet.Draw().bounds.Center().x, -held.Center().x);
  puppet.SetAttachment("tool", "spoon");
  puppet.SetSkin("huge");
  // Two parts of four corners each: the unknown tool and skin took nothing away. An empty name
  // does take the tool off.
  EXPECT_EQ(puppet.Draw().vertices.size(), 8u);
  puppet.SetAttachment("tool", "");
  EXPECT_EQ(puppet.Draw().vertices.size(), 4u);
  puppet.Clear(0);
  EXPECT_EQ(puppet.Draw().vertices.size(), 8u);  // the wave had hidden the back
  EXPECT_EQ(puppet.Data()->Duration("wave"), 0.8f);
  EXPECT_EQ(puppet.Data()->Duration("Wave"), 0);
}

TEST(SkeletonData, NamesThePlaceOfDamage) {
  struct Case {
    std::string from, to, message;
  };
  std::string whole = ReadFile("puppet.json");
  std::string told;
  int subscription = Log::Subscribe([&](LogLevel, const std::string& line) { told = line; });
  // Broken syntax is told by its line, a wrong value by its path in the data, with list places
  // counted from 0.
  for (auto& [from, to, message] :
       {Case{"[0.5, 6,", "[0.5 6,", "In line 28."},
        Case{"[0.5, 6,", "[\"x\", 6,", "/animations/idle/tracks/body/rotate[1][0]: not a number"},
        Case{"\"parent\": \"body\"", "\"parent\": \"boby\"", "/bones[2]: \"boby\" is unknown"},
        Case{"[0.2, \"swish\"]", "[0.2]", "/animations/wave/events[0]: too short a list"}}) {
    std::string damaged = whole;
    // Each text to replace has to occur in puppet.json, since replace throws when find comes back
    // without a place.
    damaged.replace(damaged.find(from), from.size(), to);
    EXPECT_EQ(SkeletonData::Read("puppet", damaged, FindDrawing), nullptr);
    EXPECT_THAT(told, HasSubstr(message));
  }
  // The subscriber writes to a local string, so it has to go before the test returns.
  Log::Unsubscribe(subscription);
}

TEST_F(SkeletonTest, FadesAPartUntilAnotherAnimationPlays) {
  puppet.Reset(SkeletonData::Read("ghost", R"({"bones": [{"name": "root"}],
      "slots": [{"part": "torso", "bone": "root"}, {"part": "spark", "bone": "root"}],
      "animations": {"idle": {"duration": 1},
        "fade": {"duration": 1, "opacity": {"spark": [[0, 1], [1, 0, "linear"]]}}}})",
                                  FindDrawing));
  auto opacities = [&] {
    std::vector<uint32_t> found;
    auto& vertices = puppet.Draw().vertices;
    // The four corners of a part share its opacity, which is the top byte of the color.
    for (size_t i = 0; i < vertices.size(); i += 4) found.push_back(vertices[i].color >> 24);
    return found;
  };
  puppet.Play(0, "fade", false);
  puppet.Update(0.75f);
  // A quarter of 255 is 63.75, rounded to 64. At zero the part yields no vertices at all, so one
  // entry remains.
  EXPECT_THAT(opacities(), ElementsAre(255, 64));
  puppet.Update(0.25f);
  EXPECT_THAT(opacities(), ElementsAre(255));
  puppet.Play(0, "idle", true);
  // "idle" says nothing about opacity, so the part is whole again as soon as it plays, without an
  // update.
  EXPECT_THAT(opacities(), ElementsAre(255, 255));
}

}  // namespace
