#pragma once

#include <string>

// What the login tells of the device: an identifier of this installation, and otherwise nothing
// about the player.
namespace DeviceHelper {

// Stays the same until the preferences are deleted.
std::string GetIdfa();

inline std::string GetIMEI() { return "000000000000000"; }
inline std::string GetAndroidId() { return "0000000000000000"; }
inline std::string GetAppVersionCode() { return "1"; }
inline std::string GetAppVersionName() { return "1.0.0"; }
inline std::string GetSysVersionCode() { return "33"; }
inline std::string GetSysVersionName() { return "13"; }
inline std::string GetLanguage() { return "en-US"; }
inline std::string GetScreenSize() { return "1080x1920"; }
inline std::string GetCampaign() { return "organic"; }
inline std::string GetPackageName() { return "vale"; }
inline std::string GetAdvertisingId() { return "00000000-0000-0000-0000-000000000000"; }
inline std::string GetNetType() { return "WIFI"; }
inline std::string GetPhoneMnc() { return "00"; }
inline std::string GetPlatform() { return "Android"; }
inline std::string GetDeviceIdentifier() { return "unknown"; }
inline std::string GetDeviceModel() { return "unknown"; }
inline std::string GetDeviceName() { return "unknown"; }

}  // namespace DeviceHelper

namespace Utils {

// Of the servers that the player may choose from.
inline std::string GetPlatform() { return "Unknown"; }

}  // namespace Utils
