#pragma once

#include <functional>
#include <utility>

#include "net/InBackground.h"

// For a page that can be used with what is known already: the player doesn't wait for the reply.
//
//   Asks(WithoutWait([] { Commands::GetDragonData(); }));
inline std::function<void()> WithoutWait(std::function<void()> query) {
  return [query = std::move(query)] {
    InBackground quietly(true, InBackground::OnFailure());
    query();
  };
}
