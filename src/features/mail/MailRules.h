#pragma once

#include "records/Mail.h"

// A mail's `IsRead` and `IsReceive` are 1 for yes and 2 for no.
namespace Mail {

inline bool IsRead(const EmailData& mail) { return mail.IsRead == 1; }
inline bool IsClaimed(const EmailData& mail) { return mail.IsReceive == 1; }
inline bool CanClaim(const EmailData& mail) { return !mail.Props.empty() && !IsClaimed(mail); }

// Whether the mail has a red dot.
inline bool NeedsAttention(const EmailData& mail) {
  return mail.IsRead == 2 || (!mail.Props.empty() && mail.IsReceive == 2);
}

}  // namespace Mail
