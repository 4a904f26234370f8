#pragma once

#include <type_traits>

template <class Signature>
class Hook;

// A function that a lower layer declares and calls, and a higher layer supplies:
//
//   inline Hook<void(const std::string& text)> ShowToast;  // in a header below
//   const OnHook showToast(ShowToast, [](const std::string& text) { ... });  // in a source above
//
// A hook that nobody supplies does nothing and returns a default value.
template <class Result, class... Parameters>
class Hook<Result(Parameters...)> {
 public:
  Result operator()(Parameters... arguments) const {
    return function ? function(arguments...) : Result();
  }

 private:
  friend struct OnHook;
  // A plain pointer needs no constructor, so the order of static initialization doesn't matter.
  Result (*function)(Parameters...) = nullptr;
};

struct OnHook {
  template <class Signature>
  OnHook(Hook<Signature>& hook, std::type_identity_t<Signature>* function) {
    hook.function = function;
  }
};
