#pragma once

#include <string>

#include "engine/base/Shared.h"
#include "foundation/Singleton.h"

struct LocalizableStringConfig;

// Translates by the rows of LocalizableStringConfig, whose English text is their key.
class LocalizableString : public Singleton<LocalizableString> {
 public:
  enum class Language { English, Chinese };
  using Row = Ptr<LocalizableStringConfig>;

  void Init() { setLanguage(Language::Chinese); }
  void setLanguage(Language language) { targetLanguage = language; }
  void ParseJsonConfigData(const std::string& json);
  void Add(const std::string& key, const Row& row);
  // An unknown key is logged and returned as it is.
  std::string GetLocalizable(const std::string& key);
  const Map<std::string, Row>& DataDic();
  const List<Row>& DataList();  // in the order of the file
  void Clear();

  bool IsValidate() const { return isValidate; }
  // Whether the texts have been idle for long. Unlike other tables, they stay loaded even then.
  bool IsTimeout() const;

 private:
  friend class Singleton<LocalizableString>;
  LocalizableString() = default;

  Language targetLanguage = Language::Chinese;
  Map<std::string, Row> byKey;
  List<Row> rows;
  double timeStamp = 0;  // game time of the last access
  bool isValidate = false;
};
