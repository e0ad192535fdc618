#pragma once
// Changes one number of a file at random, as a stranger may have changed it: to an unusual size, or to a
// small integer such as the code of a choice.
#include <cstring>

#include "tests/robustness/Mutator.h"
#include "tests/robustness/Rounds.h"

inline FileBytes ChangeNumberIn(FileBytes file, Round& round, size_t& place) {
  constexpr float Reals[] = {0, -1, 1e-3f, 0.01f, 0.1f, 0.5f, 1.5f, 2, 5, 12, 50.f, 1000, 1e5f, 1e9f, -5, -50, -1e4f};
  place = round.Below(file.size() - sizeof(float));
  const float real = round.Pick(Reals);
  const int code = static_cast<int>(round.Below(30)) - 5;
  switch (round.Below(5)) {
    case 0: file[place] = static_cast<uint8_t>(round.Below(4)); break;  // some choices are stored in one byte
    case 1:
    case 2: std::memcpy(&file[place], &code, sizeof code); break;
    default: std::memcpy(&file[place], &real, sizeof real); break;
  }
  return file;
}
