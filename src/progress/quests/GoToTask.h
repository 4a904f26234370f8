#pragma once

#include <initializer_list>
#include <string_view>

#include "foundation/config/Enums.h"

// What a task's go button does, unless such tasks are still locked: closes the screens named, then
// leads the player to where tasks of this type are done. With any screen the side panel closes too,
// since it covers the main screen's buttons.
void GoToTask(TaskTypeEnum type, std::initializer_list<std::string_view> screensToClose);

// Whether the player hasn't reached the level at which such tasks can be done. `TellIfLocked` says
// which it is, too.
bool IsLocked(TaskTypeEnum type);
bool TellIfLocked(TaskTypeEnum type);
