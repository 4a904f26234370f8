/*
 * Answers requests for player profiles and guild cards from two caches, and asks the server only
 * for what they lack. Known entries reach the callback before the function returns; others come
 * with the server's answer.
 */
#include "data/TileUtil.h"
#include "foundation/Lasting.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Profile.h"

namespace TileUtil {
namespace {

// Profiles go by role id and server id.
std::map<std::pair<std::string, std::string>, Ptr<RoleDetailInfoData>> CrossPlayerInfoCache;
std::map<std::string, Ptr<DTO::DKUnionInfo>> UnionInfoCache;
const Lasting lastingCaches{CrossPlayerInfoCache, UnionInfoCache};

}  // namespace

void UseCrossPlayerInfo(const std::string& roleId, const std::string& serverId,
                        std::function<void(const Ptr<RoleDetailInfoData>&)> callback, bool queued) {
  std::pair key{roleId, serverId};
  // The callback is called without a check, so it must not be empty.
  if (auto known = CrossPlayerInfoCache.find(key); known != CrossPlayerInfoCache.end())
    return callback(known->second);
  auto receive = [key, callback](const Ptr<RoleDetailInfoData>& profile) {
    // A failed request stores nothing and stays silent, so the next call asks again.
    if (!profile) return;
    // If two requests for one key overlap, the first answer stays in the cache, yet each callback
    // gets its own.
    CrossPlayerInfoCache.try_emplace(key, profile);
    callback(profile);
  };
  auto& command = queued ? Commands::QueueCrossPlayerInFo : Commands::GetCrossPlayerInFo;
  AskedBy poll(Asker::Poll);
  command(roleId, serverId, receive);
}

void UseUnionInfo(const std::string& unionId,
                  std::function<void(const Ptr<DTO::DKUnionInfo>&)> callback, Asker asker) {
  // No guild means a blank card at once, with no request and no cache entry.
  if (unionId.empty()) return callback(New<DTO::DKUnionInfo>());
  if (auto known = UnionInfoCache.find(unionId); known != UnionInfoCache.end())
    return callback(known->second);
  auto receive = [unionId, callback](const Ptr<DTO::DKUnionInfo>& card) {
    if (!card) return;
    UnionInfoCache.try_emplace(unionId, card);
    callback(card);
  };
  AskedBy scope(asker);
  Commands::DKGetUnionInfo(unionId, receive);
}

// An answer still under way when this runs is stored afterwards.
void ClearCaches() {
  CrossPlayerInfoCache.clear();
  UnionInfoCache.clear();
}

}  // namespace TileUtil
