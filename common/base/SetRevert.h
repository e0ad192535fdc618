#pragma once
#include <utility>

// Sets a variable until the end of the scope, and then restores the old value, even after an exception.
//   SetRevert system(DisplayUnitSystem, Imperial);
template <class T>
class SetRevert {
 public:
  template <class V>
  [[nodiscard]] SetRevert(T& variable, V&& value) : variable_(variable), before_(variable) {
    variable = std::forward<V>(value);
  }
  ~SetRevert() { variable_ = std::move(before_); }
  SetRevert(const SetRevert&) = delete;
  SetRevert& operator=(const SetRevert&) = delete;

 private:
  T& variable_;
  T before_;
};
template <class T, class V>
SetRevert(T&, V&&) -> SetRevert<T>;
