#pragma once

#include <string>

#include "engine/base/Shared.h"

// Describes the real device. The login sends none of this, but DeviceHelper's placeholders.
namespace AndroidUtil {

// Of the first network interface that has one, as twelve hexadecimal digits.
std::string GetMacAddr();
std::string GetApkVerName();
std::string GetOsVerName();
std::string GetDeviceModel();
std::string GetCountry();      // such as "US"
std::string GetLanguage();     // such as "English"
std::string GetDisplaySize();  // in pixels, such as "1080x1920"
inline std::string GetApkVerCode() { return GetApkVerName(); }
inline std::string GetOsVerCode() { return GetOsVerName(); }
inline std::string GetCountryCode() { return GetCountry(); }
inline std::string GetCustomerId() { return ""; }
inline std::string GetDeviceId() { return ""; }
inline std::string GetPlatform() { return "pc"; }
inline std::string GetChannel() { return "korvali"; }

Map<std::string, std::string> GetDeviceInfo();

}  // namespace AndroidUtil
