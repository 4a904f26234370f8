#pragma once

#include <string>

#include "engine/base/Shared.h"

struct LocalizableStringConfig;

// Translates by the rows of LocalizableStringConfig, whose English text is their key.
class LocalizableString {
 public:
  enum class Language { English, Chinese };

  void setLanguage(Language language) { targetLanguage = language; }
  void ParseJsonConfigData(const std::string& json);
  void Add(const std::string& key, const Ptr<LocalizableStringConfig>& row) { rows[key] = row; }
  // An unknown key is logged and returned as it is.
  std::string GetLocalizable(const std::string& key) const;
  void Clear() { rows = nullptr; }

 private:
  Language targetLanguage = Language::Chinese;
  Map<std::string, Ptr<LocalizableStringConfig>> rows;
};
