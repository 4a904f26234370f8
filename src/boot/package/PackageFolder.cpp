#include "boot/package/PackageFolder.h"

#include <fmt/format.h>

#include <filesystem>

#include "boot/package/BuiltinFiles.h"
#include "engine/assets/PackageWriter.h"
#include "engine/base/Files.h"
#include "engine/base/Utf8.h"

namespace {

// Holds the adopted version, a blank, and the shipped version that it updates.
constexpr const char* kVersionFile = "version";

std::vector<PackageFolder::File> ListBundles(const Manifest& manifest) {
  std::vector<PackageFolder::File> files;
  for (auto& each : manifest.bundles)
    files.push_back({std::string(manifest.Read(each.file)), each.size, each.hash});
  return files;
}

// Empty when the application doesn't have the file.
std::string ShippedPathOf(const std::string& name) {
  if (!GameQueryServices::QueryStreamingAssets(PackageFolder::kPackageName, name)) return "";
  return StreamingAssetsHelper::Files().folder + "/" + name;
}

bool HasSize(const std::string& path, uint64_t size) {
  std::error_code ignored;
  return std::filesystem::file_size(path, ignored) == size;
}

}  // namespace

PackageFolder::PackageFolder(const std::string& saveFolder, std::string shippedVersion)
    : path(saveFolder + "/" + kPackageName), shippedVersion(std::move(shippedVersion)) {}

std::string PackageFolder::PathOf(const std::string& name) const {
  return Files::Inside(path, name);
}

std::string PackageFolder::AdoptedVersion() const {
  std::string text = Files::Read(PathOf(kVersionFile)).value_or("");
  auto versions = Utf8::Split(text, ' ');
  bool fitsApplication = versions.size() == 2 && versions[1] == shippedVersion;
  return fitsApplication ? std::string(versions[0]) : shippedVersion;
}

SharedManifest PackageFolder::DecodeManifest(const std::string& version, std::string_view bytes) {
  auto manifest = std::make_shared<Manifest>();
  if (fmt::format("{:016x}", ContentHash(bytes)) != version || !manifest->Decode(bytes)) return {};
  return manifest;
}

SharedManifest PackageFolder::ReadManifest(const std::string& version) const {
  std::string name = ManifestName(version);
  auto bytes = Files::Read(version == shippedVersion ? ShippedPathOf(name) : PathOf(name));
  return DecodeManifest(version, bytes.value_or(""));
}

bool PackageFolder::HasBundle(const File& file) {
  // Shipped bundles aren't read here, which would slow down every start.
  if (verified.contains(file.name) || HasSize(ShippedPathOf(file.name), file.size)) return true;
  if (!HasSize(PathOf(file.name), file.size)) return false;
  if (ContentHash(Files::Read(PathOf(file.name)).value_or("")) != file.hash) return false;
  verified.insert(file.name);
  return true;
}

std::vector<PackageFolder::File> PackageFolder::ListMissing(const Manifest& manifest) {
  auto files = ListBundles(manifest);
  std::erase_if(files, [this](const File& file) { return HasBundle(file); });
  return files;
}

Package PackageFolder::MakePackage(std::string version, SharedManifest manifest) const {
  return Package({StreamingAssetsHelper::Files().folder, path}, std::move(version),
                 std::move(manifest));
}

bool PackageFolder::Store(const std::string& name, std::string_view bytes) {
  return Files::Write(PathOf(name), bytes);
}

bool PackageFolder::Adopt(const std::string& version, const Manifest& manifest) {
  if (version != AdoptedVersion() && !Store(kVersionFile, version + " " + shippedVersion))
    return false;
  std::set<std::string> needed{kVersionFile, ManifestName(version)};
  for (auto& file : ListBundles(manifest)) needed.insert(file.name);
  std::error_code ignored;
  for (auto& name : Files::List(path))
    if (!needed.contains(name)) std::filesystem::remove(PathOf(name), ignored);
  return true;
}
