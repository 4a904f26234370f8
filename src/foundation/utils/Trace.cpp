/*
 * Builds the JSON of a tracking event: the name and the role's entries stand side by side at the
 * top level, the event's own values under "data".
 */
#include "foundation/utils/Trace.h"

#include "engine/json/Json.h"

std::function<Map<std::string, std::string>()> Utils::DescribeRole;

std::string Utils::ReportGameEvent(const std::string& eventName,
                                   const Map<std::string, std::string>& values) {
  Log("Report incident:" + eventName);
  std::string json = "{\"trackingCustomerEvent\":" + Json::Write(eventName);
  if (DescribeRole) {
    for (auto& [key, value] : DescribeRole())
      json += "," + Json::Write(key) + ":" + Json::Write(value);
  }
  return json + ",\"data\":" + Json::Write(values) + "}";
}
