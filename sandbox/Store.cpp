#include "sandbox/Store.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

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

}  // namespace

Store::Store(std::string path) : path(std::move(path)) {
  rapidjson::Document document;
  auto content = Saves::Read(this->path, [&document](const std::string& text) {
    return !IsNestedTooDeeply(text) && !document.Parse(text.data(), text.size()).HasParseError() &&
           document.IsObject();
  });
  if (!content) return;
  LengthenRoleIds(document);
  for (auto& member : document.GetObject()) {
    rapidjson::StringBuffer text;
    rapidjson::Writer writer(text);
    member.value.Accept(writer);
    entries[member.name.GetString()].text = text.GetString();
  }
  saved = std::move(*content);
}

void Store::Save() {
  if (path.empty()) return;
  std::string content = "{";
  for (auto& [name, entry] : entries) {
    content += content == "{" ? "\n" : ",\n";
    content += Json::Write(name) + ": ";
    content += entry.record ? Json::WriteFrom(*entry.type, entry.record.get(), Json::Style::Compact)
                            : entry.text;
  }
  content += "\n}\n";
  if (content != saved && Saves::Write(path, content)) saved = std::move(content);
}

}  // namespace Sandbox
