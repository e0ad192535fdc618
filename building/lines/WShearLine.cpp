#include "building/lines/WShearLine.h"

#include <algorithm>

std::string MakeLineName(WLineOrientation orientation, int number) {
  if (orientation != WLineOrientation::ConstantY) return std::to_string(number);
  std::string name;
  for (; number > 0; number = (number - 1) / 26) name.insert(name.begin(), static_cast<char>('A' + (number - 1) % 26));
  return name;
}

int FindLineOfWall(const std::vector<WShearLine>& lines, int wall) {
  const auto found = std::find_if(lines.begin(), lines.end(), [&](const WShearLine& line) {
    return std::find(line.walls.begin(), line.walls.end(), wall) != line.walls.end();
  });
  return found == lines.end() ? -1 : static_cast<int>(found - lines.begin());
}
