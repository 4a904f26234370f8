/*
 * Holds a translation request and its answer, in which the detected language and its confidence
 * come as a separate record beside the translated text.
 */
#pragma once

#include "engine/base/Reflect.h"

struct DetectedLanguage;

struct TranslateChat {
  std::string q;       // the text
  std::string source;  // "auto"
  std::string target;  // language code
  FIELDS(q, source, target)
};

struct TranslationResponse {
  Ptr<DetectedLanguage> detectedLanguage;
  std::string translatedText;
  FIELDS(detectedLanguage, translatedText)
};

struct DetectedLanguage {
  float confidence = 0;
  std::string language;
  FIELDS(confidence, language)
};
