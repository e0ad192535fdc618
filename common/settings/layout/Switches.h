#pragma once
// A row of switches that are named by an enum. Commands and files know them by the enum's numbers.
#include <array>
#include <cstddef>

template <class Name, size_t Count>
struct Switches {
  std::array<bool, Count> on = Filled();  // all on at first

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
