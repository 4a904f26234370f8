#include "tools/pack/Sources.h"

#include <rapidjson/document.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

#include "engine/text/FontSet.h"
#include "tools/pack/Lists.h"

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> FilesIn(const fs::path& folder) {
  std::vector<fs::path> files;
  if (fs::exists(folder))
    for (auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

// The kit shares its pages with most icons, since every screen shows both. Other pictures go with
// their folder: a figure, a scene.
std::string BundleOf(const fs::path& folder) {
  if (folder == "kit" || folder == "icons" || folder == "icons/items") return "kit";
  auto part = folder.begin();
  std::string name = *part;
  return ++part == folder.end() ? name : name + "-" + part->string();
}

void AddArt(Sources& sources, const fs::path& art) {
  for (const fs::path& file : FilesIn(art)) {
    fs::path name = file.lexically_relative(art), folder = name.parent_path();
    std::string path = "Assets/art/" + name.string(), top = name.begin()->string();
    if (top == "tools" || name == "kit/kit.json") continue;
    if (file.extension() == ".svg") {
      // Figures and scenes have parts of the same names.
      bool named = top == "figures" || top == "scenes";
      std::string key =
          named ? file.lexically_relative(art / top).replace_extension() : file.stem();
      sources[BundleOf(folder)].push_back({AssetKind::Sprite, path, key, ReadFile(file), {}});
    } else if (file.filename() == "rig.json") {
      std::string key = folder.filename();
      sources["data"].push_back({AssetKind::Skeleton, path, key, ReadFile(file), {}});
    } else if (file.extension() == ".json") {
      sources["data"].push_back({AssetKind::Data, path, file.stem(), ReadFile(file), {}});
    }
  }
}

void AddBorders(std::vector<Source>& kit, const std::string& text) {
  rapidjson::Document pieces;
  pieces.Parse(text.c_str());
  for (Source& source : kit) {
    auto piece = pieces.FindMember(source.key.c_str());
    if (piece == pieces.MemberEnd() || !piece->value.HasMember("insets")) continue;
    // Left, top, right, bottom there; left, bottom, right, top here.
    const auto& insets = piece->value["insets"];
    for (int side = 0; side < 4; ++side)
      source.sprite.border[side] = insets[side % 2 ? 4 - side : side].GetFloat();
  }
}

std::vector<ListFile> ReadLists(const fs::path& folder) {
  std::vector<ListFile> lists;
  for (const fs::path& file : FilesIn(folder)) lists.push_back({file, ReadFile(file)});
  return lists;
}

void AddIcons(Sources& sources, const fs::path& assets) {
  rapidjson::Document palette;
  palette.Parse(ReadFile(assets / "art/palette.json").c_str());
  for (auto [name, icon, ramp, list, place] : ReadIconLists(ReadLists(assets / "icons"))) {
    if (!ramp.empty()) {
      if (!palette["ramps"].HasMember(ramp.c_str()))
        throw std::runtime_error(place + ": the palette has no ramp " + ramp);
      icon += std::string(" ") + palette["ramps"][ramp.c_str()][3].GetString();
    }
    std::string bundle = list == "common" || list == "signs" ? "kit" : "icons-" + list;
    sources[bundle].push_back({AssetKind::Sprite, "Assets/icons/" + name, name, icon, {}});
  }
}

void AddTables(std::vector<Source>& bundle, const fs::path& folder) {
  for (auto& [name, json] : MergeTables(ReadLists(folder)))
    bundle.push_back({AssetKind::Table, "Assets/ConfigSource/" + name + ".json", name, json, {}});
}

// Each locale has a bundle of its own, since the game reads only one of them.
void AddTexts(Sources& sources, const fs::path& folder) {
  std::vector<ListFile> files;
  for (const fs::path& file : FilesIn(folder)) files.push_back({file, ReadFile(file)});
  for (auto& [key, json] : MergeTexts(files)) {
    std::string bundle = "texts-" + key.substr(0, key.find('/'));
    sources[bundle].push_back({AssetKind::Text, "Assets/texts/" + key + ".json", key, json, {}});
  }
}

// The game reads only the pieces of a font that it needs: "vale-cjk.0", "vale-cjk.1".
void AddFont(Sources& sources, const fs::path& file) {
  std::string name = file.stem(), bytes = ReadFile(file);
  if (file.extension() == ".txt") {  // says what the others hold
    sources["fonts"].push_back(
        {AssetKind::Data, "Assets/fonts" / file.filename(), name, bytes, {}});
    return;
  }
  if (file.extension() == ".svg") {  // a sheet of emoji, which are loaded only when one is shown
    sources[name].push_back({AssetKind::Sprite, "Assets/icons/" + name, name, bytes, {}});
    return;
  }
  // The fallback fonts are large and never change, so an update shouldn't bring them again. Few
  // players need a Chinese one from the start, and then only that with the game's own texts.
  auto& bundle = sources[name == "vale-cjk"         ? "fonts-cjk"
                         : name == "noto-chinese"   ? "fonts-chinese"
                         : name.starts_with("vale") ? "fonts"
                                                    : "fonts-fallback"];
  for (size_t piece = 0; piece * Font::kPieceSize < bytes.size(); ++piece) {
    std::string key = name + "." + std::to_string(piece);
    bundle.push_back({AssetKind::Font,
                      "Assets/fonts/" + key + file.extension().string(),
                      key,
                      bytes.substr(piece * Font::kPieceSize, Font::kPieceSize),
                      {}});
  }
}

struct Folder {
  const char *name, *path;
  AssetKind kind;
  bool isSplit = false;  // each file has a bundle of its own
};
constexpr Folder kFolders[] = {{"views", "Assets/views", AssetKind::View},
                               {"sounds", "Assets/sounds", AssetKind::Sound},
                               {"music", "Assets/music", AssetKind::Sound, true},
                               {"data", "Assets/data", AssetKind::Data}};

}  // namespace

std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) throw std::runtime_error(path.string() + " is missing");
  std::string text(file.tellg(), 0);
  file.seekg(0).read(text.data(), text.size());
  return text;
}

Sources CollectSources(const fs::path& assets, const fs::path& fonts) {
  Sources sources;
  AddArt(sources, assets / "art");
  AddBorders(sources["kit"], ReadFile(assets / "art/kit/kit.json"));
  AddIcons(sources, assets);
  AddTables(sources["tables"], assets / "tables");
  AddTexts(sources, assets / "texts");
  for (auto& [name, path, kind, isSplit] : kFolders)
    for (const fs::path& file : FilesIn(assets / name)) {
      fs::path in = file.lexically_relative(assets / name);
      fs::path key = kind == AssetKind::Data ? in.parent_path() / in.stem() : in.stem();
      std::string bundle = isSplit ? name + ("-" + in.stem().string()) : name;
      sources[bundle].push_back({kind, path / in, key, ReadFile(file), {}});
    }
  for (const fs::path& file : FilesIn(fonts)) AddFont(sources, file);
  return sources;
}
