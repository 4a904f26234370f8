#include "features/mail/MailDots.h"

#include <algorithm>

#include "records/Mail.h"
#include "records/Player.h"

namespace {

int32_t CountWaitingMails() {
  return int32_t(std::ranges::count_if(Player().EmailData,
                                       [](auto& mail) { return Mail::NeedsAttention(*mail); }));
}

}  // namespace

void MailLogic::Count() { SetRedPointNum(RedPointConst::EMAIL, CountWaitingMails()); }

// A login brings mails without a reminder of them. A reminder may also tell of mails that the state
// doesn't hold yet, so their dot stays.
void MailLogic::Init() {
  if (CountWaitingMails() > 0) Count();
}

RED_POINTS(MailLogic)
