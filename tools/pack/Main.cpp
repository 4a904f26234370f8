// Compiles the asset sources into the package that the client reads.
#include <fmt/core.h>
#include <malloc.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <algorithm>
#include <atomic>
#include <exception>
#include <fstream>
#include <functional>
#include <limits>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <thread>

#include "engine/assets/PackageWriter.h"
#include "tools/pack/Atlas.h"
#include "tools/pack/Icons.h"
#include "tools/pack/Sources.h"

namespace fs = std::filesystem;

namespace {

// Runs the job for each index below `count` and returns when all are done. The threads take the
// next index from a shared counter, so a slow job doesn't hold up the others. Jobs run at the same
// time and must not write to anything they share.
void InParallel(size_t count, const std::function<void(size_t)>& job) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failure;
  std::mutex guard;
  auto work = [&] {
    // An exception that left a thread would end the program, so it is kept for the caller. The
    // other jobs still run, and of several failures the last one stored is reported.
    for (size_t each; (each = next++) < count;) try {
        job(each);
      } catch (...) {
        std::lock_guard lock(guard);
        failure = std::current_exception();
      }
  };
  std::vector<std::jthread> threads(std::min<size_t>(count, std::thread::hardware_concurrency()));
  for (auto& thread : threads) thread = std::jthread(work);
  // Destroying the threads waits for them, so `failure` can be read without the lock afterwards.
  threads.clear();
  if (failure) std::rethrow_exception(failure);
}

// Checks the syntax of JSON and XML sources, so that a mistake stops the build.
void CheckSyntax(const Source& source) {
  // Stays empty for sources of other kinds, which therefore pass unchecked.
  std::string what;
  size_t at = 0;
  if (source.path.ends_with(".json")) {
    rapidjson::Document json;
    json.Parse(source.bytes.data(), source.bytes.size());
    at = json.GetErrorOffset();
    if (json.HasParseError()) what = rapidjson::GetParseError_En(json.GetParseError());
  } else if (source.path.ends_with(".xml")) {
    pugi::xml_document xml;
    auto result = xml.load_buffer(source.bytes.data(), source.bytes.size());
    at = result.offset;
    if (!result) what = result.description();
  }
  if (what.empty()) return;
  auto line = 1 + std::count(source.bytes.begin(), source.bytes.begin() + at, '\n');
  throw std::runtime_error(fmt::format("line {}: {}", line, what));
}

// What one bundle carries through the steps: sources, their drawn pictures, then the manifest.
// Jobs and atlas refer to pictures by address, so the vector must not be resized once Draw has set
// its size.
struct Bundle {
  std::string name;
  std::vector<Source> sources;
  std::vector<Picture> pictures;  // in the places of their sources
  Manifest manifest;
  fs::path known;  // the cached manifest, named by the hash of the sources
};

// A page is decoded and kept as a whole, so only what is shown together should share one: the
// pictures of a folder, such as the kit or one outfit of a figure, or else a handful of icons.
std::vector<PictureGroup> GroupPictures(const Bundle& bundle, double zoom) {
  constexpr double kPixelsOfIconPage = 100'000;
  std::map<std::string, PictureGroup> groups;
  double pixels = 0;
  for (size_t i = 0; i < bundle.pictures.size(); ++i) {
    const Picture& picture = bundle.pictures[i];
    // Only sprites are drawn; the pictures of other sources stay empty.
    if (!picture.width) continue;
    const std::string& path = bundle.sources[i].path;
    bool isIcon = path.starts_with("Assets/icons/") || path.starts_with("Assets/art/icons/");
    // An icon that comes after 250'000 counted pixels goes to group "2".
    std::string group = isIcon ? std::to_string(int(pixels / kPixelsOfIconPage))
                               : fs::path(path).parent_path().string();
    groups[group].push_back(&picture);
    // Dividing by the zoom squared counts in canvas units, so the grouping hardly changes with the
    // zoom.
    pixels += picture.width * picture.height / (zoom * zoom);
  }
  std::vector<PictureGroup> listed;
  for (auto& [name, group] : groups) listed.push_back(std::move(group));
  return listed;
}

// Holds the settings of a run and its steps: IsCurrent picks out the bundles to renew, Draw makes
// their pictures, and Build packs and saves each one. An empty `look` means that no PNGs are
// written.
struct Compiler {
  fs::path package, cache, look;
  Icons icons;
  double zoom;

  // Besides answering, it sets `known` and, for a current bundle, the manifest, which Run needs
  // later. It has to come before Draw, which replaces icon names in the hashed bytes by drawings.
  bool IsCurrent(Bundle& bundle, const std::string& circumstances) {
    std::string all = circumstances + bundle.name;
    for (const Source& source : bundle.sources) {
      all += source.path + '\n' + source.bytes + '\n';
      for (float side : source.sprite.border) all += fmt::format("{} ", side);
    }
    bundle.known = cache / fmt::format("{:016x}", ContentHash(all));
    // The manifest must be decoded before the last test, which takes the file's name from it. That
    // test rebuilds a bundle whose file has gone from the package although the cache still knows
    // it.
    return fs::exists(bundle.known) && bundle.manifest.Decode(ReadFile(bundle.known)) &&
           fs::exists(package / bundle.manifest.Read(bundle.manifest.bundles[0].file));
  }

  // Pictures of all bundles form one list of jobs, so a single large bundle still keeps all
  // threads busy.
  void Draw(const std::vector<Bundle*>& bundles) {
    std::vector<std::pair<Source*, Picture*>> jobs;
    for (Bundle* bundle : bundles) {
      bundle->pictures.resize(bundle->sources.size());
      for (size_t i = 0; i < bundle->sources.size(); ++i) {
        Source& source = bundle->sources[i];
        // A sprite that doesn't start like SVG names an icon. These are resolved here, before the
        // threads start, because Svg changes its map of sets.
        if (source.kind == AssetKind::Sprite && !source.bytes.starts_with('<'))
          source.bytes = icons.Svg(source.bytes);
        jobs.emplace_back(&source, &bundle->pictures[i]);
      }
    }
    InParallel(jobs.size(), [&](size_t i) {
      auto& [source, picture] = jobs[i];
      try {
        if (source->kind != AssetKind::Sprite) return CheckSyntax(*source);
        *picture = ::Draw(source->bytes, zoom);
        // These icons take half of the kit's size, and their rich shading hides the loss of detail.
        if (source->path.starts_with("Assets/icons/")) Simplify(*picture);
      } catch (const std::exception& error) {
        throw std::runtime_error(source->path + ": " + error.what());
      }
    });
  }

  // Pages are added first, because each sprite refers to its page by the number that the writer
  // gave out. Several bundles are built at once, so the names of pages and files contain the
  // bundle's.
  void Build(Bundle& bundle) {
    BundleWriter writer;
    Atlas atlas = Arrange(GroupPictures(bundle, zoom), zoom);
    std::vector<uint32_t> pages;
    for (const Picture& page : atlas.pages) {
      std::string name = fmt::format("{}-{}", bundle.name, pages.size());
      std::string bytes(reinterpret_cast<const char*>(page.pixels.data()), page.pixels.size() * 4);
      if (bundle.name.starts_with("scenes")) bytes = EncodeWebP(page);
      pages.push_back(writer.AddPage("Assets/pages/" + name, page.width, page.height, bytes));
      if (!look.empty()) SavePng(page, look / (name + ".png"));
    }
    for (size_t i = 0; i < bundle.sources.size(); ++i) {
      Source& source = bundle.sources[i];
      if (source.kind != AssetKind::Sprite) {
        writer.Add(source.kind, source.path, source.key, source.bytes);
        continue;
      }
      const Picture& picture = bundle.pictures[i];
      auto [page, x, y] = atlas.places.at(&picture);
      Vec2 whole{float(atlas.pages[page].width), float(atlas.pages[page].height)};
      source.sprite.page = pages[page];
      // Shares of the page: a picture 64 wide at x 2 on a page 256 wide gets 2 / 256 and 64 / 256.
      source.sprite.uv = {x / whole.x, y / whole.y, picture.width / whole.x,
                          picture.height / whole.y};
      source.sprite.size = picture.size;
      // Parts of figures turn around their drawing's origin.
      if (bundle.name.starts_with("figures"))
        source.sprite.pivot = {picture.origin.x / picture.size.x,
                               picture.origin.y / picture.size.y};
      writer.AddSprite(source.path, source.key, source.sprite);
    }
    bundle.manifest = writer.Save(package, bundle.name);
    // Written last, so a build that throws before leaves no cache entry and is done again next
    // time.
    std::ofstream(bundle.known, std::ios::binary) << bundle.manifest.Encode();
  }

  void Run(Sources sources, const std::string& circumstances) {
    fs::create_directories(package);
    fs::create_directories(cache);
    std::vector<Bundle> bundles;
    for (auto& [name, of] : sources) bundles.push_back({name, std::move(of)});
    // Points into `bundles`, which must be complete by now and not grow any more.
    std::vector<Bundle*> changed;
    for (Bundle& bundle : bundles)
      if (!IsCurrent(bundle, circumstances)) changed.push_back(&bundle);

    Draw(changed);
    InParallel(changed.size(), [&](size_t i) { Build(*changed[i]); });
    std::vector<Manifest> manifests;
    // Unchanged bundles got their manifest from the cache, the others from Build.
    for (Bundle& bundle : bundles) manifests.push_back(std::move(bundle.manifest));
    SavePackage(package, manifests);
    // The entries are listed before any is removed, since changing a folder while iterating over
    // it gives no certain result. What no bundle claims belongs to older sources.
    for (auto& entry : std::vector<fs::path>(fs::directory_iterator(cache), {}))
      if (std::none_of(bundles.begin(), bundles.end(),
                       [&](const Bundle& bundle) { return bundle.known == entry; }))
        fs::remove(entry);
  }
};

// Many large pictures come and go. Fetching their memory from the system each time takes half of
// the program's time.
void KeepFreedMemory() {
  // With one arena, memory freed by one thread serves the others too. Blocks below 32 MiB come
  // from the heap, and the heap is hardly ever trimmed.
  mallopt(M_ARENA_MAX, 1);
  mallopt(M_MMAP_THRESHOLD, 32 << 20);
  mallopt(M_TRIM_THRESHOLD, std::numeric_limits<int>::max());
}

}  // namespace

// Returns 2 for wrong usage and 1 for a failure, whose message goes to stderr.
int main(int count, char** words) try {
  if (count < 5) {
    fmt::print(
        stderr,
        "usage: pack ASSETS NODE_MODULES FONTS PACKAGE [ZOOM [PICTURES]]\n"
        "ZOOM is the number of pixels to a canvas unit; PICTURES gets each page as a PNG.\n");
    return 2;
  }
  KeepFreedMemory();
  std::string modules = words[2], package = words[4];
  double zoom = count > 5 ? std::stod(words[5]) : 1;
  // The cache key includes this program and the icon sets, because both affect the bundles.
  std::string circumstances =
      fmt::format("{} {:x} {}", zoom, ContentHash(ReadFile("/proc/self/exe")),
                  ReadFile(modules + "/.package-lock.json"));
  Compiler{package, package + "-cache", count > 6 ? words[6] : "", Icons(modules), zoom}.Run(
      CollectSources(words[1], words[3]), circumstances);
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
