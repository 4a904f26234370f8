#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Routine.h"

// A callback whose result a routine can wait for:
//
//   Answer<HttpReply> answer;
//   Net::Fetch(request, this, answer);
//   co_await answer.Come();
template <class T>
class Answer {
 public:
  void operator()(const T& value) const { *kept = value; }
  Wait Come() const {
    return Until([kept = kept] { return kept->has_value(); });
  }
  const T& operator*() const { return **kept; }

 private:
  std::shared_ptr<std::optional<T>> kept = std::make_shared<std::optional<T>>();
};
