#include "tools/pack/Sources.h"

#include <fmt/core.h>

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "tools/pack/Files.h"

namespace fs = std::filesystem;

namespace {

using Sources = std::map<std::string, std::vector<Source>>;

std::vector<fs::path> FilesIn(const fs::path& folder) {
  std::vector<fs::path> files;
  if (fs::exists(folder))
    for (auto& entry : fs::recursive_directory_iterator(folder))
      if (entry.is_regular_file()) files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

// Pictures that are shown together share pages: the kit with most icons, each figure, each scene.
void AddArt(Sources& sources, const fs::path& art) {
  for (const fs::path& file : FilesIn(art)) {
    fs::path name = fs::relative(file, art), folder = name.parent_path();
    std::string top = folder.begin() == folder.end() ? "" : folder.begin()->string();
    std::string path = "Assets/art/" + name.string(), key = file.stem();
    if (top == "tools" || file.filename() == "kit.json") continue;
    std::string group = "data";
    AssetKind kind = AssetKind::Data;
    if (file.extension() == ".svg") {
      kind = AssetKind::Sprite;
      std::string second =
          std::next(folder.begin()) == folder.end() ? "" : std::next(folder.begin())->string();
      bool common = top == "kit" || (top == "icons" && (second.empty() || second == "items"));
      group = common ? "kit" : second.empty() ? top : top + "-" + second;
      if (top == "figures" || top == "scenes")
        key = fs::relative(file, art / top).replace_extension();
    } else if (file.filename() == "rig.json") {
      kind = AssetKind::Skeleton;
      key = folder.filename();
      group = "figures-" + key;
    } else if (file.extension() != ".json") {
      continue;
    }
    sources[group].push_back({kind, path, key, ReadFile(file)});
  }
}

void AddIcons(Sources& sources, const fs::path& list) {
  std::istringstream lines(ReadFile(list));
  for (std::string line; std::getline(lines, line);) {
    std::string name;
    if (line.starts_with('#') || !(std::istringstream(line) >> name)) continue;
    sources["kit"].push_back(
        {AssetKind::Sprite, "Assets/art/icons/" + name + ".svg", name, line, true});
  }
}

struct Folder {
  const char *name, *path, *ending;
  AssetKind kind;
};
constexpr Folder kFolders[] = {
    {"views", "Assets/views/", ".xml", AssetKind::View},
    {"tables", "Assets/ConfigSource/", ".json", AssetKind::Table},
    {"texts", "Assets/texts/", ".json", AssetKind::Text},
    {"sounds", "Assets/sounds/", ".ogg", AssetKind::Sound},
    {"sounds", "Assets/sounds/", ".wav", AssetKind::Sound},
};

}  // namespace

Sources CollectSources(const std::string& assets, const std::string& fonts) {
  Sources sources;
  AddArt(sources, assets + "/art");
  AddIcons(sources, assets + "/icons.txt");
  for (auto& [name, path, ending, kind] : kFolders)
    for (const fs::path& file : FilesIn(fs::path(assets) / name)) {
      if (file.extension() != ending) continue;
      fs::path in = fs::relative(file, fs::path(assets) / name);
      // Texts are fetched by locale, and every locale has tables of the same names.
      bool text = kind == AssetKind::Text;
      std::string group = text ? "texts-" + in.begin()->string() : name;
      std::string key = text ? fs::path(in).replace_extension() : file.stem();
      sources[group].push_back({kind, path + in.string(), key, ReadFile(file)});
    }
  for (const fs::path& file : FilesIn(fonts))
    sources["fonts"].push_back(
        {AssetKind::Font, "Assets/fonts/" + file.filename().string(), file.stem(), ReadFile(file)});
  return sources;
}
