#pragma once

#include "progress/redpoints/RedPointLogicBase.h"

class MailLogic : public RedPointLogicBase {
 public:
  // Counts the mails of the player's state, once the mailbox has been loaded.
  static void Count();

 private:
  void Init() override;
  void InitEvents() override {}
};
