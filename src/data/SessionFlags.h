#pragma once

// These tell the loading scene why it is entered again. They are never cleared.
namespace SessionFlags {

inline bool InitServer = false;  // the services have been started already
inline bool IsLogout = false, IsSwitch = false;

}  // namespace SessionFlags
