#pragma once

#include <cstdint>
#include <string>

// The device fields of the login. All but the identifier of this installation are placeholders.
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

// Unix time in seconds or milliseconds, rounded to the nearest.
int64_t GetTimeStamp(bool isSeconds);
bool IsPointerOverUI();
bool IsPointerOverUIByRaycast();

}  // namespace DeviceHelper

namespace Utils {

// The platform that the request for the server list names.
inline std::string GetPlatform() { return "Unknown"; }

// Services of a mini-game host. This client runs in none, so they do nothing.
inline bool IsRunningOnWX() { return false; }
inline std::string GetWxGameVersion() { return ""; }
inline void Subscribe(int32_t /*activityId*/) {}
inline void SubscribeUpdate() {}

}  // namespace Utils
