/*
 * Gathers facts about the device from Linux calls, the engine and BuildSettings, and returns them
 * as text. GetDeviceInfo combines the single getters into one map. The MAC address is read once
 * and kept, while the other getters here ask again at each call.
 */
#include "foundation/AndroidUtil.h"

#include <ifaddrs.h>
#include <netpacket/packet.h>
#include <sys/utsname.h>

#include <algorithm>

#include "engine/base/Language.h"
#include "engine/base/Log.h"
#include "engine/ui/Screen.h"
#include "foundation/BuildSettings.h"

namespace {

// Returns an empty text when the interfaces can't be listed or none of them qualifies.
std::string ReadMacAddress() {
  ifaddrs* interfaces = nullptr;
  if (getifaddrs(&interfaces) != 0) return "";
  std::string address;
  for (ifaddrs* each = interfaces; each && address.empty(); each = each->ifa_next) {
    // An interface may come without an address, so the pointer is tested first. Only AF_PACKET
    // entries hold a hardware address, which makes the cast below valid.
    if (!each->ifa_addr || each->ifa_addr->sa_family != AF_PACKET) continue;
    Log::Debug("{}", each->ifa_name);
    const uint8_t* bytes = reinterpret_cast<const sockaddr_ll*>(each->ifa_addr)->sll_addr;
    // The loopback interface has only zeros.
    if (std::count(bytes, bytes + 6, 0) == 6) continue;
    // Each byte takes two digits, so 10 becomes "0A" and six bytes always make twelve.
    for (int i = 0; i < 6; ++i) address += fmt::format("{:02X}", bytes[i]);
  }
  // The list belongs to the caller of getifaddrs, and the address has been copied out of it by
  // now.
  freeifaddrs(interfaces);
  return address;
}

utsname ReadSystemNames() {
  // Zeroed, so that the names are empty texts if uname fails.
  utsname names{};
  uname(&names);
  return names;
}

}  // namespace

std::string AndroidUtil::GetMacAddr() {
  // An empty result is kept too, so a failed read isn't repeated until the program restarts.
  static const std::string address = ReadMacAddress();
  return address;
}

std::string AndroidUtil::GetApkVerName() { return BuildSettings.appVersion; }

std::string AndroidUtil::GetOsVerName() {
  utsname names = ReadSystemNames();
  return std::string(names.sysname) + " " + names.release;
}

// This is the processor architecture, such as "aarch64", and not a product name.
std::string AndroidUtil::GetDeviceModel() { return ReadSystemNames().machine; }

std::string AndroidUtil::GetCountry() { return Language::SystemCountry(); }

std::string AndroidUtil::GetLanguage() { return Language::SystemLanguageByName(); }

std::string AndroidUtil::GetDisplaySize() {
  return fmt::format("{}x{}", int(Screen::Pixels().x), int(Screen::Pixels().y));
}

Map<std::string, std::string> AndroidUtil::GetDeviceInfo() {
  return {{"model", GetDeviceModel()},
          {"versionType", GetChannel()},
          {"deviceType", GetDeviceModel()},
          {"deviceIdentifier", GetOsVerName()},
          {"appVersionCode", GetApkVerCode()},
          {"appVersionName", GetApkVerName()},
          {"sysVersionCode", GetOsVerCode()},
          {"sysVersionName", GetOsVerName()},
          {"imei", ""},
          {"channel", GetChannel()},
          {"language", GetLanguage()},
          {"screenSize", GetDisplaySize()},
          {"mac", GetMacAddr()},
          {"countryCode", GetCountryCode()},
          {"customerId", GetCustomerId()}};
}
