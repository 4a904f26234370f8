/*
 * Keeps each record as JSON text until its first use and writes all of them into one file. The
 * constructor splits the file into texts by name, `Save` turns used and held records back into
 * text, and the file is rewritten only when `isSaved` is false.
 */
#include "sandbox/Store.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/Log.h"
#include "engine/base/Saves.h"
#include "sandbox/OldSaves.h"

namespace Sandbox {
namespace {

struct Nothing {
  FIELDS()
};

// The document's parser would exhaust the stack.
bool IsNestedTooDeeply(const std::string& text) {
  Nothing nothing;
  std::vector<std::string> ignored;
  return !Json::Read(text, nothing, {.problems = &ignored});
}

// Returns whether the record has changed.
template <class Entry>
bool UpdateText(Entry& entry) {
  auto text = Json::WriteFrom(*entry.type, entry.record.get(), Json::Style::Compact);
  if (text == entry.text) return false;
  entry.text = std::move(text);
  return true;
}

}  // namespace

Store::Store(std::string path) : path(std::move(path)) {
  rapidjson::Document document;
  // Another of the game's files may stand in its place. There are no accounts before a first login.
  auto isSave = [&document] {
    return document.IsObject() && (document.HasMember("Accounts") || document.HasMember("Opening"));
  };
  auto content = Saves::Read(this->path, [&](const std::string& text) {
    // The nesting check must come first, as it keeps `Parse` from running on such text. The parsed
    // result stays in `document` for the code below.
    return !IsNestedTooDeeply(text) && !document.Parse(text.data(), text.size()).HasParseError() &&
           isSave();
  });
  // `isSaved` is still false here, so the first `Save` writes a file even if it has no entries.
  if (!content) return;
  LengthenRoleIds(document);
  MoveBossPlaces(document);
  for (auto& member : document.GetObject()) {
    rapidjson::StringBuffer text;
    rapidjson::Writer writer(text);
    member.value.Accept(writer);
    entries[member.name.GetString()].text = text.GetString();
  }
  // False if the two conversions or the layout changed anything, so that the next `Save` writes
  // the new form.
  isSaved = Content() == *content;
}

std::string Store::Content() const {
  std::string content = "{";
  for (auto& [name, entry] : entries) {
    content += content == "{" ? "\n" : ",\n";
    content += Json::Write(name) + ": " + entry.text;
  }
  return content + "\n}\n";
}

void Store::Save() {
  // Clears `isUsed` but not `isHeld`: a held record is compared at every `Save`.
  for (auto& [name, entry] : entries)
    if ((std::exchange(entry.isUsed, false) || entry.isHeld) && UpdateText(entry)) isSaved = false;
  // If `Write` returns false, the next `Save` tries again, although the texts no longer differ.
  if (!isSaved && !path.empty()) isSaved = Saves::Write(path, Content());
}

void Store::SaveAll() {
  for (auto& [name, entry] : entries) {
    // Records never loaded cannot have changed, and the used or held ones are left to `Save`.
    if (!entry.record || entry.isUsed || entry.isHeld || !UpdateText(entry)) continue;
    Log::Error("{} has changed through a reference that nobody should keep", name);
    isSaved = false;
  }
  Save();
}

}  // namespace Sandbox
