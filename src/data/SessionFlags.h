#pragma once

// Why the loading scene is entered again; none of them is ever cleared.
namespace SessionFlags {

inline bool InitServer = false;  // not the first time
inline bool IsLogout = false, IsSwitch = false;

}  // namespace SessionFlags
