#include <cmath>
#include <functional>

#include "engine/assets/Compress.h"
#include "engine/assets/Manifest.h"
#include "engine/assets/PackageWriter.h"
#include "tests/Fixture.h"

namespace {

// Its assets are a table, a page of 4 x 2 pixels, and a sprite on that page.
struct ManifestTest : CleanTest {
  Manifest manifest;

  ManifestTest() {
    BundleWriter writer;
    writer.Add(AssetKind::Table, "Assets/Items.json", "Items", std::string(100'000, ' '));
    Manifest::Sprite sprite{writer.AddPage("Assets/page", 4, 2, std::string(32, 0))};
    writer.AddSprite("Assets/coin.svg", "coin", sprite);
    manifest = writer.Save(TempFolder(), "all");
    manifest.Index();
  }
};

TEST_F(ManifestTest, RefusesWhatLiesOutOfBoundsOrIsTooLarge) {
  using M = Manifest&;
  struct {
    const char* what;
    std::function<void(M)> spoil;
  } cases[] = {
      {"a text beyond the pool", [](M m) { m.assets[0].key.start = UINT32_MAX; }},
      {"a name of two assets", [](M m) { m.assets[0].key = m.assets[2].key; }},
      {"an unknown kind", [](M m) { m.assets[0].kind = AssetKind(99); }},
      {"a missing bundle", [](M m) { m.assets[0].bundle = 1; }},
      {"a block beyond its bundle", [](M m) { m.assets[0].blockSize = UINT32_MAX; }},
      {"a missing sprite", [](M m) { m.assets[2].sprite = 2; }},
      {"a missing page", [](M m) { m.sprites[1].page = 3; }},
      {"a table as a page", [](M m) { m.sprites[1].page = 0; }},
      {"a bundle in another folder", [](M m) { m.bundles[0].file = m.Add("../x.bundle"); }},
      {"a bundle named like the version", [](M m) { m.bundles[0].file = m.Add("version"); }},
      {"a huge bundle", [](M m) { m.bundles[0].size = 1 << 30; }},
      {"a huge asset", [](M m) { m.assets[0].size = 1 << 30; }},
      {"a huge page", [](M m) { m.sprites[0].size = Vec2{16000, 16000}; }},
      {"a page without a size", [](M m) { m.sprites[0].size.x = NAN; }},
      {"more bytes than the page has pixels", [](M m) { m.assets[1].size = 1 << 20; }},
      {"a huge manifest", [](M m) { m.texts.resize(Manifest::kLargest); }},
  };
  Manifest decoded;
  ASSERT_TRUE(decoded.Decode(manifest.Encode()));
  for (auto& [what, spoil] : cases) {
    Manifest spoilt = manifest;
    spoil(spoilt);
    EXPECT_FALSE(decoded.Decode(spoilt.Encode())) << what;
  }
  EXPECT_EQ(decoded.Encode(), manifest.Encode());
}

TEST_F(ManifestTest, RefusesListsThatAreCutOff) {
  std::string bytes = manifest.Encode(), format = bytes.substr(0, 8), plain;
  ASSERT_TRUE(Decompress(bytes.substr(8), plain, Manifest::kLargest));
  for (size_t size = 0; size < plain.size(); size += 7)
    EXPECT_FALSE(Manifest().Decode(format + Compress(plain.substr(0, size)))) << size;
  EXPECT_FALSE(Manifest().Decode(format + Compress("\xFF\xFF\xFF\xFF")));
}

TEST_F(ManifestTest, ABlockMayNotUnpackToMoreThanWasDeclared) {
  manifest.assets[0].size = 10;
  Package package({TempFolder()}, "", std::make_shared<Manifest>(manifest));
  EXPECT_THROW(package.Read(package.Get("Items")), std::runtime_error);
}

}  // namespace
