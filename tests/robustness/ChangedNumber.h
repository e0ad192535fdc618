#pragma once
// Changes one number of a file at random, as a stranger may have changed it: to an unusual size, to a
// small integer such as the code of a choice, or by a factor.
#include <cmath>
#include <cstring>

#include "tests/robustness/Mutator.h"
#include "tests/robustness/Rounds.h"

// Finds the next bytes from `place` on that look like a stored measure or strength, and multiplies the number.
inline void ScaleNumberIn(FileBytes& file, float factor, size_t& place) {
  for (; place + sizeof(float) <= file.size(); ++place) {
    float number = 0;
    std::memcpy(&number, &file[place], sizeof number);
    if (!(std::fabs(number) > 1e-3f && std::fabs(number) < 1e9f)) continue;
    number *= factor;
    return void(std::memcpy(&file[place], &number, sizeof number));
  }
}

inline FileBytes ChangeNumberIn(FileBytes file, Round& round, size_t& place) {
  constexpr float Reals[] = {0, -1, 1e-3f, 0.01f, 0.1f, 0.5f, 1.5f, 2, 5, 12, 50.f, 1000, 1e5f, 1e9f, -5, -50, -1e4f};
  constexpr float Factors[] = {0.1f, 0.5f, 0.8f, 1.25f, 2, 10};
  const size_t last = file.size() - sizeof(float);
  place = round.Below(last);
  const float real = round.Pick(Reals), factor = round.Pick(Factors);
  const int code = static_cast<int>(round.Below(30)) - 5;
  // Some files consist mostly of zeros, so every second change looks for another byte.
  for (size_t tries = 200 * round.Below(2); tries > 0 && file[place] == 0; --tries) place = round.Below(last);
  const size_t kind = round.Below(9);
  // The last byte of a real number is never 0, but the first ones often are.
  if (kind > 2 && file[place] != 0) place -= std::min(place, sizeof(float) - 1);
  switch (kind) {
    case 0: file[place] = static_cast<uint8_t>(round.Below(4)); break;  // some choices are stored in one byte
    case 1:
    case 2: std::memcpy(&file[place], &code, sizeof code); break;
    case 3:
    case 4: std::memcpy(&file[place], &real, sizeof real); break;
    default: ScaleNumberIn(file, factor, place); break;
  }
  return file;
}
