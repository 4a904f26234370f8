/*
 * Writes a small package into a temporary folder, opens it and checks how its assets are found,
 * loaded, drawn and freed again. Loads are only queued: Assets::Poll delivers them to their
 * handlers, so tests poll before they look at the results. Pixels follow another path:
 * Assets::Prepare gets them for the textures of a draw list, and Assets::Unload lets go of what is
 * no longer needed. The open package is shared by the whole program, which is why each test begins
 * by opening its own. The Package tests at the end examine the built package instead.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/assets/Assets.h"
#include "engine/assets/Delivery.h"
#include "engine/assets/PackageWriter.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Makes Retire callable from a test, so that an owner can end while its loads are still waiting.
struct Owner : Object {
  using Object::Retire;
};

// A small package: two tables, a long text and two pages of 4 x 2 pixels with a sprite each.
struct AssetsTest : CleanTest {
  std::string folder = TempFolder();
  std::string longText = std::string(100'000, 'x') + "end";

  // The folder is emptied first, or files of an earlier run would be counted by Files and found by
  // File. The package has to be written before it is opened.
  AssetsTest() {
    fs::remove_all(folder);
    fs::create_directories(folder);
    Write("[1]");
    Assets::Open(folder);
  }

  // Only the content of Dragons varies, so a second call with another text changes the tables and
  // leaves the pictures as they were.
  void Write(std::string_view dragons) {
    BundleWriter tables, pictures;
    tables.Add(AssetKind::Table, "Assets/ConfigSource/Dragons.json", "Dragons", dragons);
    tables.Add(AssetKind::Table, "Assets/ConfigSource/Items.json", "Items", "[2]");
    tables.Add(AssetKind::Text, "Assets/texts/en/Long.json", "en/Long", longText);
    // 4 x 2 pixels of 4 bytes make 32 bytes, all zero but for the second pixel. Tests recognise a
    // decoded page by these bytes 4 to 7.
    std::string pixels(4 * 2 * 4, 0);
    pixels.replace(4, 4, "rgba");
    Manifest::Sprite sprite{pictures.AddPage("Assets/pages/one", 4, 2, pixels)};
    pictures.AddSprite("Assets/art/icons/coin.svg", "coin", sprite);
    // The same sprite is used again with only its page changed, so coin and gem differ in nothing
    // but the page they lie on.
    sprite.page = pictures.AddPage("Assets/pages/two", 4, 2, pixels);
    pictures.AddSprite("Assets/art/icons/gem.svg", "gem", sprite);
    SavePackage(folder, {tables.Save(folder, "tables"), pictures.Save(folder, "pictures")});
  }

  std::vector<std::string> Files() {
    std::vector<std::string> names;
    for (auto& entry : fs::directory_iterator(folder)) names.push_back(entry.path().filename());
    // A directory is listed in no particular order, while comparing two lists and set_intersection
    // need a sorted one.
    std::sort(names.begin(), names.end());
    return names;
  }

  // Gives the first file whose name contains the word, since names hold more than the kind. The
  // path is empty if there is none.
  fs::path File(std::string_view kind) {
    for (const std::string& name : Files())
      if (name.find(kind) != name.npos) return fs::path(folder) / name;
    return {};
  }
  void Spoil(std::string_view kind, size_t at) {
    // Opening for reading and writing keeps the content, so one byte is replaced and the file's
    // length stays the same.
    std::fstream(File(kind), std::ios::in | std::ios::out).seekp(at).put('?');
  }
};

TEST_F(AssetsTest, AnswerToTheirKeyAndToTheirPath) {
  EXPECT_EQ(Assets::Read("Items"), "[2]");
  EXPECT_EQ(Assets::Read("Assets/ConfigSource/Items.json"), "[2]");
  EXPECT_EQ(Assets::Read("en/Long"), longText);
  EXPECT_THAT(Assets::Current().Tagged("ConfigSource"), ElementsAre("Dragons", "Items"));
  // A key must match as a whole: the beginning of "Items" finds nothing.
  EXPECT_EQ(Assets::Current().Find("Item"), nullptr);
}

TEST_F(AssetsTest, ChangeOnlyTheFilesWhoseContentChanges) {
  auto before = Files();
  Write("[1]");
  // Equal content gives equal file names, so writing the same package again leaves the list as it
  // was.
  EXPECT_EQ(Files(), before);
  Write("[7]");
  auto after = Files();
  ASSERT_EQ(after.size(), before.size());
  std::vector<std::string> kept;
  std::set_intersection(before.begin(), before.end(), after.begin(), after.end(),
                        std::back_inserter(kept));
  // The tables and the manifest got new names, and their old files are gone, since the number of
  // files is unchanged. The pictures, whose content is the same, keep theirs.
  EXPECT_THAT(kept, ElementsAre(HasSubstr("pictures-"), "version"));
  Assets::Open(folder);
  EXPECT_EQ(Assets::Read("Dragons"), "[7]");
}

TEST_F(AssetsTest, RefuseOneNameForTwo) {
  BundleWriter writer;
  // The two paths differ but the keys don't, and a key has to lead to one asset.
  writer.Add(AssetKind::View, "Assets/views/a/Bag.xml", "Bag", "<a/>");
  writer.Add(AssetKind::View, "Assets/views/b/Bag.xml", "Bag", "<b/>");
  EXPECT_THROW(SavePackage(folder, {writer.Save(folder, "views")}), std::runtime_error);
}

TEST_F(AssetsTest, FailOnceWithTheFileAndThePlace) {
  Spoil("tables", 12);
  // The second round repeats each failing request and must add no message: six requests leave
  // three errors. A long text asked for as a sprite is refused for its kind, not as missing.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Assets::Read("Items"), "");
    EXPECT_EQ(Assets::Sprite("none"), nullptr);
    EXPECT_EQ(Assets::Sprite("en/Long"), nullptr);
  }
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(".bundle is damaged at byte 0"),
                                        HasSubstr("none"), HasSubstr("is no picture")));
}

TEST_F(AssetsTest, ShowNothingWhileTheirPixelsAreCutOff) {
  std::string whole = *Files::Read(File("pictures"));
  // Ten bytes are too few for the pictures, but the manifest is whole, so the sprite is still
  // found and knows its texture.
  fs::resize_file(File("pictures"), 10);
  SpriteRef coin = Assets::Sprite("coin");
  DrawList list;
  list.calls.push_back({coin->texture.get()});
  Assets::Prepare(list, true);
  // The damaged page becomes 32 zero bytes, its full size, so it can be drawn and shows nothing.
  EXPECT_EQ(coin->texture->pixels, std::vector<uint8_t>(4 * 2 * 4));
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("damaged")));

  Files::Write(File("pictures"), whole);
  // Once the file is whole and six seconds have gone by, a poll lets the page be read again: one
  // failure isn't final.
  Time::Advance(6);
  Assets::Poll();
  Assets::Prepare(list, true);
  EXPECT_EQ(std::string(&coin->texture->pixels[4], &coin->texture->pixels[8]), "rgba");
}

// Opening either succeeds or throws and leaves the former package in use, so the last line still
// reads from the one the constructor opened.
TEST_F(AssetsTest, KeepTheOpenPackageWhenAnotherIsDamaged) {
  Spoil("manifest", 30);
  EXPECT_THROW(Assets::Open(folder), std::runtime_error);
  EXPECT_THROW(Assets::Open(folder + "/nowhere"), std::runtime_error);
  EXPECT_EQ(Assets::Read("Items"), "[2]");
}

TEST_F(AssetsTest, AreDeliveredInTheOrderOfTheRequests) {
  // The errors that the test causes on purpose are announced first: one from the throwing handler,
  // one for the unknown key.
  ExpectError("a handler that fails");
  ExpectError("Asset nothing");
  Owner list, gone;
  std::vector<std::string> got;
  auto note = [&](const AssetLoad& load) { got.push_back(load.key + (load.found ? "" : "?")); };
  AssetHandle first = Assets::Load("en/Long", &list);
  first->Then([&](const AssetLoad& load) {
    note(load);
    // This load is requested during the poll that delivers the first one, so it has to wait for
    // the next poll.
    Assets::Load("Dragons")->Then(note);
    throw std::runtime_error("a handler that fails");
  });
  Assets::Load("nothing", &list)->Then(note);
  Assets::Load("Items", &gone)->Then(note);
  Assets::Load("coin", &list)->Then(note);
  // Items was requested for this owner, and is dropped because the owner ends before the poll.
  gone.Retire();
  EXPECT_FALSE(first->done);
  EXPECT_THAT(got, ElementsAre());

  Assets::Poll();
  // The order is that of the requests. Neither the handler that threw nor the key that wasn't
  // found holds up those behind it.
  EXPECT_THAT(got, ElementsAre("en/Long", "nothing?", "coin"));
  // A handler added to a finished load is called at once, without a poll.
  first->Then(note);
  EXPECT_EQ(got.back(), "en/Long");
  Assets::Load("Items", &list)->Then(note);
  // Forgetting the owner drops its waiting Items. Dragons was requested without an owner, so it
  // alone arrives.
  Assets::Forget(&list);
  Assets::Poll();
  EXPECT_EQ(got.back(), "Dragons");
}

TEST_F(AssetsTest, WaitForTheirBundleAndKeepTheOrderOfTheirOwner) {
  Owner list, other;
  std::vector<std::string> got;
  auto note = [&](const AssetLoad& load) { got.push_back(load.key); };
  bool isComplete = false;
  // Stands in for a slow delivery: files whose name begins with "tables" count as missing until
  // isComplete is set.
  Assets::IsDelivered = [&](auto& file, size_t, size_t) {
    return isComplete || !file.starts_with("tables");
  };
  Assets::Load("Items", &list)->Then(note);
  Assets::Load("coin", &list)->Then(note);
  Assets::Load("gem", &other)->Then(note);
  Assets::Load("Dragons", &other)->Then(note);
  for (int i = 0; i < 2; ++i) Assets::Poll();
  // The coin's bundle is there, but the coin waits behind Items, which the same owner requested
  // earlier. The gem belongs to another owner and passes both, and Dragons waits for the tables.
  EXPECT_THAT(got, ElementsAre("gem"));
  // Dragons is dropped while it waits, so it doesn't appear once the tables are there.
  Assets::Forget(&other);
  isComplete = true;
  Assets::Poll();
  EXPECT_THAT(got, ElementsAre("gem", "Items", "coin"));
  // The function refers to locals of this test, so it must be gone before they are.
  Assets::IsDelivered = nullptr;
}

TEST_F(AssetsTest, DecodePixelsThatAreDrawnAndFreeThoseOfNobody) {
  SpriteRef coin = Assets::Sprite("coin");
  std::weak_ptr<Texture> texture = coin->texture;
  // The size is known before any pixel is decoded, so a layout needn't wait for the picture.
  EXPECT_EQ(coin->texture->width, 4);
  Assets::Poll();
  EXPECT_TRUE(coin->texture->pixels.empty());

  DrawList list;
  list.calls.push_back({coin->texture.get()});
  Assets::Prepare(list);
  // Without the second argument Prepare may return before the pixels are there, so the test polls
  // until they arrive.
  while (coin->texture->pixels.empty()) {
    std::this_thread::yield();
    Assets::Poll();
  }
  EXPECT_EQ(std::string(&coin->texture->pixels[4], &coin->texture->pixels[8]), "rgba");
  if (auto renderer = MakeOffscreen(4, 4)) {
    list.size = {4, 4};
    list.vertices.resize(3);
    list.indices = {0, 1, 2};
    list.calls[0].indexCount = 3;
    renderer->Draw(list);
    Assets::Poll();
    // Once the renderer has drawn the page, its copy in main memory is given back. Capacity is
    // checked because a merely cleared vector would keep its memory.
    EXPECT_EQ(coin->texture->pixels.capacity(), 0);
  }

  Assets::Unload();
  // A held sprite keeps its texture alive through Unload. It ends only with the first Unload after
  // the last reference is gone.
  EXPECT_FALSE(texture.expired());
  coin = nullptr;
  Assets::Unload();
  EXPECT_TRUE(texture.expired());
}

TEST_F(AssetsTest, FreeAHeldPageWhileOnlyOthersOfItsBundleAreDrawn) {
  SpriteRef coin = Assets::Sprite("coin"), gem = Assets::Sprite("gem");
  auto draw = [](const SpriteRef& sprite) {
    DrawList list;
    list.calls.push_back({sprite->texture.get()});
    Assets::Prepare(list, true);
    Assets::Poll();
  };
  draw(coin);
  draw(gem);
  // Clears the mark that the drawing may have left, so that the check below sees only what Unload
  // does.
  Scene::TakeChanged();
  Assets::Unload();
  Assets::Unload();
  EXPECT_FALSE(Scene::TakeChanged()) << "a screen that stands still would be drawn again";
  EXPECT_FALSE(gem->texture->pixels.empty()) << "both are merely covered";

  // Now coin has been drawn since the earlier Unloads and gem has not, so gem's pixels go although
  // its sprite is still held. Drawing gem once more brings them back.
  draw(coin);
  Assets::Unload();
  EXPECT_TRUE(gem->texture->pixels.empty());
  EXPECT_FALSE(coin->texture->pixels.empty());
  draw(gem);
  EXPECT_EQ(gem->texture->pixels, coin->texture->pixels);
}

TEST_F(AssetsTest, ReplaceThePageUnusedForLongestWhereMemoryIsShort) {
  auto renderer = MakeOffscreen(4, 4);
  if (!renderer) GTEST_SKIP() << "there is no driver";
  auto bundle = [&](const std::string& name) {
    // Each picture gets a bundle of its own, with a single page of 32 bytes.
    BundleWriter writer;
    std::string pixels(4 * 2 * 4, 0);
    Manifest::Sprite sprite{writer.AddPage("Assets/pages/" + name, 4, 2, pixels)};
    writer.AddSprite("Assets/art/icons/" + name + ".svg", name, sprite);
    return writer.Save(folder, name);
  };
  SavePackage(folder, {bundle("coin"), bundle("egg"), bundle("gem")});
  Assets::Open(folder);

  SpriteRef coin = Assets::Sprite("coin"), egg = Assets::Sprite("egg"), gem = Assets::Sprite("gem");
  // With a limit of 40 bytes one page fits and two, at 64, don't. Coin is the one shown longest
  // ago and loses its handle, while egg may stay above the limit. Without a limit all three are
  // drawn again and kept.
  for (size_t limit : {size_t(40), SIZE_MAX}) {
    Assets::SetPictureLimit(limit);
    for (auto& shown : {coin, egg, gem}) {
      DrawList list;
      list.size = {4, 4};
      list.vertices.resize(3);
      list.indices = {0, 1, 2};
      list.calls.push_back({.texture = shown->texture.get(), .indexCount = 3});
      Assets::Prepare(list, true);
      renderer->Draw(list);
      Assets::Poll();
    }
    EXPECT_EQ(coin->texture->handle != nullptr, limit == SIZE_MAX);
    EXPECT_TRUE(egg->texture->handle) << "the last frame showed it";
    EXPECT_TRUE(gem->texture->handle);
  }
  Assets::SetPictureLimit(SIZE_MAX);
}

TEST_F(AssetsTest, GivesAViewsPicturesBackAWhileAfterItsLastCopyHasGone) {
  auto passOneMinute = [] {
    // 610 frames of 0.1 seconds are 61 seconds, just over a minute.
    for (int i = 0; i < 610; ++i) Scene::Frame(0.1);
  };
  Scene::Clear();
  Views::Define("Purse", "<View><Image sprite='coin'/></View>");
  Node* purse = Views::Make("Purse");
  // A weak reference watches the page without keeping it alive, so the view alone decides how long
  // it stays.
  std::weak_ptr<Texture> page = Assets::Sprite("coin")->texture;
  passOneMinute();
  EXPECT_EQ(Assets::Sprite("coin")->texture, page.lock());
  // A second copy comes and goes first: the page may go only after the last copy, and only after
  // the wait.
  Views::Make("Purse")->Destroy();
  purse->Destroy();
  passOneMinute();
  EXPECT_TRUE(page.expired());
}

// What the compiler made of the real sources.
TEST(Package, BringsTheNoticesOfOthersWork) {
  // The path is relative, so these tests need the package to be built and have to be run from the
  // folder that holds "build".
  Assets::Open("build/package");
  EXPECT_THAT(Assets::Read("NOTICES"), testing::HasSubstr("CC BY 3.0"));
}

TEST(Package, HasRoomAroundEverySprite) {
  Assets::Open("build/package");
  const Manifest& contents = Assets::Current().Contents();
  std::map<uint32_t, std::vector<Rect>> pages;
  for (auto& asset : contents.assets) {
    if (asset.kind != AssetKind::Sprite) continue;
    auto& [page, uv, size, border, pivot] = contents.sprites[asset.sprite];
    // A sprite names its page by the index of an asset, and that asset leads to the entry with the
    // page's size in pixels.
    Vec2 pixels = contents.sprites[contents.assets[page].sprite].size;
    // The uv values are fractions of the page: 0.25 on a page 1024 wide is pixel 256. Each place
    // grows by 2 pixels on every side, here from 254 on, so neighbours need 4 pixels between them.
    // The small tolerance below allows for rounding.
    Rect place{uv.x * pixels.x - 2, uv.y * pixels.y - 2, uv.width * pixels.x + 4,
               uv.height * pixels.y + 4};
    for (const Rect& other : pages[page]) {
      Rect both = place.Intersect(other);
      ASSERT_LT(both.width * both.height, 0.1f) << contents.Read(asset.path);
    }
    pages[page].push_back(place);
  }
  // Guards against a package without sprites, for which the loop above would pass without checking
  // anything.
  EXPECT_GT(pages.size(), 30u);
}

// The page loads the whole bundle of a picture, and keeps none that is larger.
TEST(Package, KeepsPicturesApartFromLargeFonts) {
  Assets::Open("build/package");
  const Manifest& contents = Assets::Current().Contents();
  for (auto& asset : contents.assets) {
    if (asset.kind != AssetKind::Page) continue;
    // The limit is 4 x 1,048,576 = 4,194,304 bytes for a bundle that holds a page.
    EXPECT_LE(contents.bundles[asset.bundle].size, 4u << 20) << contents.Read(asset.path);
  }
}

TEST(Package, CarriesTheBordersOfTheKitAndThePivotsOfFigures) {
  Assets::Open("build/package");
  SpriteRef ribbon = Assets::Sprite("panel_dialog");
  EXPECT_EQ(ribbon->size, (Vec2{240, 240}));
  EXPECT_THAT(ribbon->border, ElementsAre(76, 84, 76, 76));
  // Its drawing's corner lies at -132, -327.
  SpriteRef body = Assets::Sprite("yeti/body");
  // The pivot is the drawing's origin as a fraction of the size, counted from the left and from
  // below. Here x is about 0.51, and y is -13 / 314, about -0.04: the origin lies 13 pixels below
  // the picture.
  EXPECT_NEAR(body->pivot.x, 132 / 258.f, 0.001);
  EXPECT_NEAR(body->pivot.y, (314 - 327) / 314.f, 0.001);
}

}  // namespace
