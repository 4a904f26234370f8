#include "field/popups/DailyShareUIView.h"
