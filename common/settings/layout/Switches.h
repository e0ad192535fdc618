#pragma once
// A set of switches with the names of an enum. Commands and files use the enum's values.
#include <array>
#include <cstddef>

template <class Name, size_t Count>
struct Switches {
  std::array<bool, Count> on = Filled();  // initially, all switches are on

  bool operator[](Name name) const { return on[static_cast<size_t>(name)]; }
  bool& operator[](Name name) { return on[static_cast<size_t>(name)]; }
  bool operator==(const Switches&) const = default;

 private:
  static constexpr std::array<bool, Count> Filled() {
    std::array<bool, Count> all{};
    all.fill(true);
    return all;
  }
};
