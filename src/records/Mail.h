#pragma once

#include "engine/base/Reflect.h"

struct AssertUpdate;

struct EmailData {
  std::string Id, RoleId, Title, Content;
  int64_t CreatedTime = 0, ExpirationTime = 0;
  int32_t Type = 0;
  List<Ptr<AssertUpdate>> Props;  // attachments
  int32_t IsReceive = 0;          // whether the attachments are taken: Mail::kYes or Mail::kNo
  int32_t IsRead = 0;             // the same values
  std::string FromManagerName;
  FIELDS(Id, RoleId, Title, Content, CreatedTime, ExpirationTime, Type, Props, IsReceive, IsRead,
         FromManagerName)
  const std::string& RowId() const { return Id; }
};

namespace Mail {

constexpr int32_t kYes = 1, kNo = 2;

inline bool IsRead(const EmailData& mail) { return mail.IsRead == kYes; }
inline bool IsClaimed(const EmailData& mail) { return mail.IsReceive == kYes; }
// `now` is in Unix seconds.
inline bool IsExpired(const EmailData& mail, int64_t now) { return mail.ExpirationTime <= now; }
inline bool CanClaim(const EmailData& mail) { return !mail.Props.empty() && !IsClaimed(mail); }
inline bool IsDone(const EmailData& mail) { return IsRead(mail) && !CanClaim(mail); }

// Returns whether the mail has a red dot.
inline bool NeedsAttention(const EmailData& mail) {
  return mail.IsRead == kNo || (!mail.Props.empty() && mail.IsReceive == kNo);
}

}  // namespace Mail
