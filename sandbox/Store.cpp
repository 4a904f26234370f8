#include "sandbox/Store.h"

#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace Sandbox {

Store::Store(std::string path) : path(std::move(path)) {
  auto content = Files::Read(this->path);
  if (!content) return;
  rapidjson::Document document;
  document.Parse(content->data(), content->size());
  if (!document.IsObject()) throw std::runtime_error("damaged: " + this->path);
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
  if (content != saved && Files::Write(path, content)) saved = std::move(content);
}

}  // namespace Sandbox
