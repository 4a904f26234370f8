#include "features/mail/MailDots.h"

#include <algorithm>

#include "records/Mail.h"
#include "records/Player.h"

void MailLogic::Count() {
  auto count = std::ranges::count_if(Player().EmailData,
                                     [](auto& mail) { return Mail::NeedsAttention(*mail); });
  SetRedPointNum(RedPointConst::EMAIL, int32_t(count));
}

// A login brings mails without a reminder of them. A reminder may also tell of mails that the state
// doesn't hold yet, so their dot stays.
void MailLogic::Init() {
  if (std::ranges::any_of(Player().EmailData,
                          [](auto& mail) { return Mail::NeedsAttention(*mail); }))
    Count();
}

RED_POINTS(MailLogic)
