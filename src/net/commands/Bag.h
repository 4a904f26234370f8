#pragma once

#include "net/Command.h"

struct AssertUpdate;
struct EmailData;

namespace Commands {

COMMAND(Ptr<AssertUpdate>, MergeProps, (int32_t id, int32_t count))
// Of a chest to choose from: each choice followed by how many of it.
COMMAND(List<Ptr<AssertUpdate>>, UseProps, (int32_t propsId, int32_t count, List<int32_t> selects))
COMMAND(List<Ptr<AssertUpdate>>, UseNameProps, (int32_t propsId, std::string name),
        .cmd = "UseProps")

// Mail.
COMMAND(List<Ptr<EmailData>>, ReadMyMailBox, ())
COMMAND(Ptr<EmailData>, ReadMail, (std::string emailId))
COMMAND(Ptr<EmailData>, ReceiveMail, (std::string emailId))
COMMAND(List<Ptr<EmailData>>, ReceiveMailAll, ())
COMMAND(Ptr<EmailData>, DelMail, (std::string emailId))
COMMAND(List<Ptr<EmailData>>, DelReadMail, ())

}  // namespace Commands
