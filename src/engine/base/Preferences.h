#pragma once

#include <cstdint>
#include <string>

// Small values that the device remembers, by key. Reading one that is absent, or isn't of the kind
// asked for, gives `otherwise`.
namespace Preferences {

// Reads what an earlier run saved in this folder. Without one everything stays in memory only.
void Open(const std::string& folder);
// Saves what has changed. The main loop does so in every frame.
void Flush();
// The save folder, for other files too. Empty when nothing is saved.
const std::string& Folder();

std::string GetText(const std::string& key, const std::string& otherwise = "");
int64_t GetInt(const std::string& key, int64_t otherwise = 0);
float GetFloat(const std::string& key, float otherwise = 0);

void SetText(const std::string& key, const std::string& value);
void SetInt(const std::string& key, int64_t value);
void SetFloat(const std::string& key, float value);

bool Has(const std::string& key);
void Delete(const std::string& key);
void DeleteAll();

}  // namespace Preferences
