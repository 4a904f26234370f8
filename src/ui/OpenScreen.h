#pragma once

#include "ui/UIManager.h"

// Opens a screen without arguments, as a function for buttons and tables:
//
//   StoreBtn->OnClick(OpenScreen<StoreUIContext>);
template <class Context>
void OpenScreen() {
  UIManager::Instance().Open<Context>();
}
