#pragma once

// Creates the logics of all features, once. They read tables, so the package must be open.
void StartRedPointLogics();
