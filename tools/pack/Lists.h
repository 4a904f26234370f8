#pragma once

#include <map>
#include <string>
#include <vector>

// Tables, texts and icons are listed by each feature for itself, and joined here. Every mistake
// throws std::runtime_error with the file and the line.

struct ListFile {
  std::string path, text;
};

// The JSON of each table, by the name that its files share. The rows of a single file keep their
// order, and those of several files are sorted by id. The ListOrder of DoingListConfig is numbered
// anew, from 1 and without gaps.
std::map<std::string, std::string> MergeTables(const std::vector<ListFile>& files);

// The JSON of each text table, by "LOCALE/TABLE", which is how the paths of its files end.
std::map<std::string, std::string> MergeTexts(const std::vector<ListFile>& files);

struct ListedIcon {
  std::string name, icon, ramp;  // the icon is "set:icon"; the ramp may be empty
  std::string list, place;       // the file's name without its ending, and "path:line"
};

std::vector<ListedIcon> ReadIconLists(const std::vector<ListFile>& files);
