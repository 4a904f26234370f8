// Compiles the asset sources into the package that the client reads.
#include <fmt/core.h>
#include <rapidjson/document.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <mutex>
#include <thread>

#include "engine/assets/PackageWriter.h"
#include "tools/pack/Atlas.h"
#include "tools/pack/Files.h"
#include "tools/pack/Icons.h"
#include "tools/pack/Sources.h"

namespace fs = std::filesystem;

namespace {

// Raised when the same sources give another bundle than before.
constexpr const char* kCompiler = "1";

void InParallel(size_t count, const std::function<void(size_t)>& job) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failed;
  std::mutex guard;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::min<size_t>(count, std::thread::hardware_concurrency()); ++i)
    threads.emplace_back([&] {
      for (size_t each; (each = next++) < count;) try {
          job(each);
        } catch (...) {
          std::lock_guard lock(guard);
          failed = std::current_exception();
        }
    });
  threads.clear();
  if (failed) std::rethrow_exception(failed);
}

struct Bundle {
  std::string name, cacheKey;
  std::vector<Source> sources;
  std::vector<Picture> pictures;  // of the sources that are sprites
  Manifest manifest;
};

struct Compiler {
  fs::path assets, package, cache;
  double zoom;
  std::string kitText = ReadFile(assets / "art/kit/kit.json");
  rapidjson::Document kit;

  Manifest::Sprite SpriteOf(const Source& source, const Picture& picture, const Picture& page,
                            Atlas::Place place, uint32_t pageAsset) {
    Manifest::Sprite sprite{
        pageAsset,
        {float(place.x) / page.width, float(place.y) / page.height,
         float(picture.width) / page.width, float(picture.height) / page.height},
        {picture.size.x, picture.size.y},
        {},
        {0.5f, 0.5f}};
    // Parts of figures turn around the origin of their drawing.
    if (source.path.find("/figures/") != source.path.npos) {
      sprite.pivot[0] = picture.origin.x / picture.size.x;
      sprite.pivot[1] = picture.origin.y / picture.size.y;
    }
    if (source.path.find("/kit/") != source.path.npos && kit.HasMember(source.key.c_str()) &&
        kit[source.key.c_str()].HasMember("insets")) {
      // Left, top, right, bottom there; left, bottom, right, top here.
      const auto& insets = kit[source.key.c_str()]["insets"];
      for (int side = 0; side < 4; ++side)
        sprite.border[side] = insets[side % 2 ? 4 - side : side].GetFloat();
    }
    return sprite;
  }

  void Build(Bundle& bundle) {
    BundleWriter writer;
    std::vector<const Picture*> pictures;
    for (auto& picture : bundle.pictures)
      if (picture.width) pictures.push_back(&picture);
    Atlas atlas = Arrange(pictures, zoom);
    std::vector<uint32_t> pages;
    for (const Picture& page : atlas.pages) {
      std::string_view bytes(reinterpret_cast<const char*>(page.pixels.data()),
                             page.pixels.size() * 4);
      pages.push_back(writer.AddPage(fmt::format("Assets/pages/{}-{}", bundle.name, pages.size()),
                                     page.width, page.height, bytes));
      if (std::getenv("PAGES"))
        SavePng(page, std::string(std::getenv("PAGES")) + "/" + bundle.name + "-" +
                          std::to_string(pages.size()) + ".png");
    }
    size_t next = 0;
    for (size_t i = 0; i < bundle.sources.size(); ++i) {
      const Source& source = bundle.sources[i];
      if (source.kind == AssetKind::Sprite) {
        Atlas::Place place = atlas.places[next++];
        writer.AddSprite(source.path, source.key,
                         SpriteOf(source, bundle.pictures[i], atlas.pages[place.page], place,
                                  pages[place.page]));
      } else {
        writer.Add(source.kind, source.path, source.key, source.bytes);
      }
    }
    bundle.manifest = writer.Save(package, bundle.name);
  }

  void Run(const std::string& modules, const std::string& fonts) {
    fs::create_directories(package);
    fs::create_directories(cache);
    kit.Parse(kitText.c_str());
    std::string palette = ReadFile(assets / "art/palette.json");
    Icons icons(modules, palette);

    std::vector<Bundle> bundles;
    std::vector<Bundle*> changed;
    for (auto& [name, sources] : CollectSources(assets, fonts)) {
      std::string all = fmt::format("{} {} {} ", kCompiler, zoom, name);
      for (const Source& source : sources) all += source.path + '\n' + source.bytes + '\n';
      if (name == "kit")
        all += kitText + palette + icons.SetVersion("fluent-emoji") +
               icons.SetVersion("game-icons") + icons.SetVersion("ph");
      bundles.push_back({name, fmt::format("{:016x}", ContentHash(all)), sources});
    }
    for (Bundle& bundle : bundles) {
      std::string known = ReadFile(cache / bundle.cacheKey);
      Manifest& manifest = bundle.manifest;
      if (known.empty() || !manifest.Decode(known) ||
          !fs::exists(package / manifest.Read(manifest.bundles[0].file)))
        changed.push_back(&bundle);
    }

    std::vector<std::pair<Bundle*, size_t>> drawings;
    for (Bundle* bundle : changed) {
      bundle->pictures.resize(bundle->sources.size());
      for (size_t i = 0; i < bundle->sources.size(); ++i) {
        Source& source = bundle->sources[i];
        if (source.kind != AssetKind::Sprite) continue;
        drawings.emplace_back(bundle, i);
        if (!source.packageIcon) continue;
        std::istringstream words(source.bytes);
        std::string name, set, icon, ramp;
        words >> name;
        std::getline(words >> std::ws, set, ':');
        words >> icon >> ramp;
        source.bytes = icons.Svg(set, icon, ramp);
      }
    }
    InParallel(drawings.size(), [&](size_t i) {
      auto [bundle, source] = drawings[i];
      try {
        bundle->pictures[source] = Draw(bundle->sources[source].bytes, zoom);
      } catch (const std::exception& error) {
        throw std::runtime_error(bundle->sources[source].path + ": " + error.what());
      }
    });
    InParallel(changed.size(), [&](size_t i) {
      Build(*changed[i]);
      std::ofstream(cache / changed[i]->cacheKey, std::ios::binary)
          << changed[i]->manifest.Encode();
    });
    std::vector<Manifest> manifests;
    for (Bundle& bundle : bundles) manifests.push_back(std::move(bundle.manifest));
    SavePackage(package, manifests);
  }
};

}  // namespace

int main(int argc, char** argv) try {
  if (argc < 6) {
    fmt::print(stderr, "usage: pack ASSETS NODE_MODULES FONTS CACHE PACKAGE [ZOOM]\n");
    return 2;
  }
  Compiler{argv[1], argv[5], argv[4], argc > 6 ? std::stod(argv[6]) : 1}.Run(argv[2], argv[3]);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
