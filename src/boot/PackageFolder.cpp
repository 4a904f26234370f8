/*
 * Keeps a local folder of bundles in step with a manifest. The version names the manifest, the
 * manifest gives each bundle's size and hash, and a bundle counts as present only when both match.
 * Install fills the folder from the files shipped with the application, Missing tells what is
 * still lacking, and Adopt switches to another version and clears away the rest. New files come
 * first and the version after them, so an interrupted update leaves the old version in force.
 */
#include "boot/PackageFolder.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>

#include "engine/assets/PackageWriter.h"
#include "engine/base/Files.h"

namespace fs = std::filesystem;

namespace {

const char* const kInstalled = "installed";  // the version that the application brought last

// Bundles that ship with the application.
constexpr std::string_view kShipped[] = {"data-",          "figures-bird-", "figures-dragon-",
                                         "figures-hero-",  "fonts-",        "kit-",
                                         "scenes-meadow-", "texts-",        "views-"};

bool IsShipped(const PackageFolder::File& file) {
  return std::ranges::any_of(kShipped, [&](auto start) { return file.name.starts_with(start); });
}

std::vector<PackageFolder::File> Bundles(const Manifest& manifest) {
  std::vector<PackageFolder::File> files;
  for (auto& each : manifest.bundles)
    files.push_back({std::string(manifest.Read(each.file)), int64_t(each.size), each.hash});
  return files;
}

std::string ManifestName(const std::string& version) { return version + ".manifest"; }

}  // namespace

std::string PackageFolder::Place(const std::string& file) const {
  return Files::Inside(path, file);
}

std::string PackageFolder::Version() const { return Files::Read(Place("version")).value_or(""); }

Manifest PackageFolder::ReadManifest(const std::string& version) const {
  Manifest manifest;
  auto bytes = Files::Read(Place(ManifestName(version)));
  // The version is the hash of the manifest's own bytes, written as 16 hex digits with leading
  // zeros: a hash of 0x2a belongs to "000000000000002a". A manifest that was cut short or altered
  // no longer matches and reads as empty.
  bool whole = bytes && fmt::format("{:016x}", ContentHash(*bytes)) == version;
  return whole && manifest.Decode(*bytes) ? manifest : Manifest();
}

bool PackageFolder::IsSound(const File& file) {
  if (sound.contains(file.name)) return true;
  auto place = Place(file.name);
  std::error_code error;
  // The size is tested first because that needs no reading of the content. For a file that isn't
  // there, file_size reports an error and -1 after the cast, so it is turned away here.
  if (int64_t(fs::file_size(place, error)) != file.size || error) return false;
  auto bytes = Files::Read(place);
  // The name is new to the set at this point, so the insert succeeds and gives true. Later calls
  // then skip the hashing, while a file that failed is looked at again each time.
  return bytes && ContentHash(*bytes) == file.hash && sound.insert(file.name).second;
}

std::vector<PackageFolder::File> PackageFolder::Missing(const Manifest& manifest) {
  auto files = Bundles(manifest);
  std::erase_if(files, [this](const File& file) { return IsSound(file); });
  std::error_code ignored;
  for (auto& file : files) fs::remove(Place(file.name), ignored);
  return files;
}

bool PackageFolder::IsComplete() {
  Manifest manifest = ReadManifest(Version());
  return !manifest.bundles.empty() && Missing(manifest).empty();
}

void PackageFolder::Install(const std::string& shipped) {
  PackageFolder source(shipped);
  std::string version = source.Version();
  // Missing checks the whole manifest and removes damaged files of every kind; only the shipped
  // ones are returned, as the others can't be copied from the application's files.
  auto lost = [this](const Manifest& manifest) {
    auto missing = Missing(manifest);
    std::erase_if(missing, [](const File& file) { return !IsShipped(file); });
    return missing;
  };
  Manifest present = ReadManifest(Version());
  // The marker is compared with the shipped version, not with the current one. If "A" was
  // installed and "B" adopted since, an application that still brings "A" leaves "B" alone, unless
  // B's manifest or one of its shipped bundles is lost.
  bool isKnown = Files::Read(Place(kInstalled)) == version;
  if (isKnown && !present.bundles.empty() && lost(present).empty()) return;

  fs::create_directories(path);
  auto copy = [&](const std::string& name) {
    // Aside first: a half copy must not stand under the name of a whole one.
    std::string half = Place(name) + ".part";
    fs::copy_file(shipped + "/" + name, half, fs::copy_options::overwrite_existing);
    fs::rename(half, Place(name));
  };
  // These file calls throw when they fail, which leaves the method before either version file is
  // written.
  copy(ManifestName(version));
  for (auto& file : lost(source.ReadManifest(version))) copy(file.name);
  // The marker comes last: if the game stops between these two writes, the marker still differs
  // and the next Install runs again.
  Files::Write(Place("version"), version);
  Files::Write(Place(kInstalled), version);
}

bool PackageFolder::Adopt(const std::string& version) {
  // The switch is made before anything is removed, so a failed write returns with the old package
  // untouched.
  if (version != Version() && !Files::Write(Place("version"), version)) return false;
  std::set<std::string> needed{"version", kInstalled, ManifestName(version)};
  for (auto& file : Bundles(ReadManifest(version))) needed.insert(file.name);
  std::error_code ignored;
  for (auto& name : Files::List(path))
    if (!needed.contains(name)) fs::remove(Place(name), ignored);
  return true;
}
