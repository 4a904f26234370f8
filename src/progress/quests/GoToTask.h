#pragma once

#include <initializer_list>
#include <string_view>

#include "foundation/config/Enums.h"

// What a task's go button does, unless such tasks are still locked: closes the screens named, then
// leads the player to where tasks of this type are done. With any screen the side panel closes too,
// since it covers the main screen's buttons.
void GoToTask(TaskTypeEnum type, std::initializer_list<std::string_view> screensToClose);

// Says at which level such tasks can be done, if the player hasn't reached it. Returns whether he
// hasn't.
bool TellIfLocked(TaskTypeEnum type);
