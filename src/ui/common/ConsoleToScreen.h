#pragma once

// Shows the end of the log over everything else, to find faults on a phone.
void ShowLogConsole(bool isShown);
