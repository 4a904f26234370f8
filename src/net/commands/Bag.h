#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct EmailData;

namespace Commands {

COMMAND(Ptr<AssertUpdate>, MergeProps, (int32_t id, int64_t count))
// For a chest with a choice of items, each chosen item is followed by its count.
COMMAND(List<Ptr<AssertUpdate>>, UseProps, (int32_t propsId, int64_t count, List<int32_t> selects))
COMMAND(List<Ptr<AssertUpdate>>, UseNameProps, (int32_t propsId, std::string name),
        .cmd = "UseProps")

// Mail.
QUERY(List<Ptr<EmailData>>, ReadMyMailBox, ())
COMMAND(Ptr<EmailData>, ReadMail, (std::string emailId))
COMMAND(Ptr<EmailData>, ReceiveMail, (std::string emailId))
COMMAND(List<Ptr<EmailData>>, ReceiveMailAll, ())
COMMAND(Ptr<EmailData>, DelMail, (std::string emailId))
COMMAND(List<Ptr<EmailData>>, DelReadMail, ())

}  // namespace Commands
