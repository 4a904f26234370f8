#pragma once

#include "boot/ads/RewardedAdProvider.h"

// An advertising library for play with the local server: each video is a card with a countdown.
AdLibrary MakeStandInAdLibrary();
