#include "tests/robustness/Mutator.h"

#include <sys/stat.h>

#include <cfloat>
#include <cmath>
#include <cstring>

#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "tests/robustness/Rounds.h"

namespace {

constexpr int32_t oddIntegers[] = {0,     1,      2,      3,      4,       5,         6,        7,   8,
                                   9,     12,     20,     99,     -1,      -2,        -9,       255, 999,
                                   10000, 0x7FFF, 0x8000, 0xFFFF, 1 << 20, INT32_MAX, INT32_MIN};
constexpr float oddFloats[] = {NAN,   INFINITY, -INFINITY, FLT_MAX, -FLT_MAX, 1e30f, 1e20f, 1e12f, 1e9f, 1e6f, 1e4f,
                               -1e9f, 1e-3f,    1e-8f,     1e-20f,  1e-44f,   0,     -1,    -100,  90,   0.5f};
// clang-format off
const char* const oddValues[] = {
    "", " ", "0", "-1", "1", "2", "7", "90", "1000", "1e6", "1e9", "1e20", "3e38", "-3e38", "1e39", "1e999", "0.001", "1e-8",
    "1e-20", "1e-44", "NaN", "INF", "2147483647", "-2147483649", "1/0", "1,5", "TRUE", "FALSE", "Unknown", "%s%n%1",
    "../../../../../../up", "&#10;", "Träger 梁"};
// clang-format on

template <class Value>
Value Read(const FileBytes& file, size_t place) {
  Value value;
  std::memcpy(&value, &file[place], sizeof value);
  return value;
}

// Changes a value at a random place in a file, if `looksLikeOne` accepts the value that is there. Most bytes of a file
// with records are 0, so up to 1000 places are tried; after that, any value is changed.
template <class Value>
void Overwrite(FileBytes& file, Round& round, bool (*looksLikeOne)(Value), const std::function<Value(Value)>& change) {
  if (file.size() < sizeof(Value)) return;
  size_t place = 0;
  for (int tries = round.Below(5) == 0 ? 1 : 1000; tries > 0; --tries) {
    place = round.Below(file.size() - sizeof(Value) + 1);
    if (looksLikeOne(Read<Value>(file, place))) break;
  }
  const Value old = Read<Value>(file, place), value = change(old);
  TellStep(Format("%d bytes at %d: %g becomes %g", sizeof value, place, double(old), double(value)));
  std::memcpy(&file[place], &value, sizeof value);
}

template <class Value>
void OverwriteInteger(FileBytes& file, Round& round) {
  Overwrite<Value>(
      file, round, [](Value old) { return old != 0 && old >= -1 && old < 100; },
      [&](Value) { return Value(round.Pick(oddIntegers)); });
}

void OverwriteFloat(FileBytes& file, Round& round) {
  Overwrite<float>(
      file, round, [](float old) { return std::abs(old) > 1e-3f && std::abs(old) < 1e7f; },
      [&](float) { return round.Pick(oddFloats); });
}

// Finds a number in the file, and changes one of the twelve fields behind it. This also changes fields that contain 0,
// which OverwriteInteger and OverwriteFloat hardly ever choose.
void OverwriteNeighbour(FileBytes& file, Round& round) {
  size_t place = round.Below(file.size());
  for (int tries = 0; tries < 1000 && (file[place] & 0xF0) != 0x40 && file[place] != 0x3F; ++tries)
    place = round.Below(file.size());
  place += 1 + 4 * round.Below(12);
  if (place + 4 > file.size()) return;
  const int32_t integer = round.Pick(oddIntegers);
  const float real = round.Pick(oddFloats);
  std::memcpy(&file[place], round.Below(2) ? static_cast<const void*>(&integer) : &real, 4);
  TellStep(Format("4 bytes at %d: %d or %g", place, Read<int32_t>(file, place), Read<float>(file, place)));
}

void DamageBytes(FileBytes& file, Round& round) {
  const size_t place = round.Below(file.size()), count = std::min(1 + round.Below(16), file.size() - place);
  const auto first = file.begin() + place;
  const size_t how = round.Below(8);
  if (how >= 4)
    return Overwrite<uint8_t>(
        file, round, [](uint8_t old) { return old != 0; },
        [&](uint8_t old) { return uint8_t(how == 4 ? round.random() : old ^ 1 << round.Below(8)); });
  TellStep(Format("%s at %d", std::array{"cut", "bytes lost", "bytes doubled", "noise"}[how], place));
  const FileBytes part(first, first + count);
  if (how == 0) file.resize(place);
  if (how == 1) file.erase(first, first + count);
  if (how == 2) file.insert(first, part.begin(), part.end());
  if (how == 3) std::generate_n(first, count, [&] { return uint8_t(round.random()); });
}

int CountChanges(Round& round) {
  return round.Below(3) > 0 ? 1 : 2 + int(round.Below(4));
}

// Returns position and length of the value in a line: the text in its last
// quotes, the part after '=', or the whole line.
std::pair<size_t, size_t> FindValue(const std::string& line) {
  const size_t close = line.find_last_of("\"'");
  const size_t open = close == line.npos || close == 0 ? line.npos : line.rfind(line[close], close - 1);
  if (open != line.npos) return {open + 1, close - open - 1};
  return {line.find('=') + 1, line.npos};
}

void DamageLine(std::vector<std::string>& lines, Round& round) {
  // Chooses a line, but rarely one with a tag that opens or closes an element: if such a tag is
  // damaged, the parser refuses the whole file.
  const auto pick = [&] {
    size_t index = round.Below(lines.size());
    const auto isTag = [&] { return lines[index].ends_with('>') && !lines[index].ends_with("/>"); };
    for (int tries = 0; tries < 3 && isTag(); ++tries) index = round.Below(lines.size());
    return index;
  };
  size_t index = pick();
  const size_t how = round.Below(11);
  for (int tries = how < 6 ? 2 : 0; tries > 0 && lines[index].find_first_of("0123456789") == std::string::npos; --tries)
    index = pick();
  std::string &line = lines[index], &other = lines[pick()];
  const auto [start, length] = FindValue(line);
  const auto [otherStart, otherLength] = FindValue(other);
  if (how < 6) line.replace(start, length, round.Pick(oddValues));
  if (how == 6) line.replace(start, length, other.substr(otherStart, otherLength));
  if (how == 7) std::swap(line, other);
  if (how == 8) line += "\n" + other;
  if (how == 9) line.clear();
  if (how == 10) {  // repeats the line, or its part after the first blank
    const std::string part = round.Below(2) ? line.substr(line.find(' ') + 1) : line;
    const std::string between = round.Below(2) ? " " : "\n";
    for (size_t left = std::min<size_t>(20000, (4 << 20) / (part.size() + 1)); left > 0; --left) line += between + part;
    return TellStep(Format("line %d is repeated", index + 1));
  }
  TellStep(Format("line %d becomes: %s", index + 1, line));
}

}  // namespace

FileBytes MutateBinary(FileBytes file, Round& round) {
  static constexpr void (*changes[])(FileBytes&, Round&) = {
      DamageBytes,    DamageBytes,    OverwriteInteger<int16_t>, OverwriteInteger<int32_t>,
      OverwriteFloat, OverwriteFloat, OverwriteNeighbour};
  for (int count = CountChanges(round); count > 0 && !file.empty(); --count) round.Pick(changes)(file, round);
  return file;
}

FileBytes MutateText(FileBytes file, Round& round) {
  if (round.Below(6) == 0) {
    DamageBytes(file, round);
    return file;
  }
  std::vector<std::string> lines = Split(ReplaceAll(std::string(file.begin(), file.end()), "><", ">\n<"), '\n');
  for (int count = CountChanges(round); count > 0; --count) DamageLine(lines, round);
  file.clear();
  for (const std::string& line : lines) {
    file.insert(file.end(), line.begin(), line.end());
    file.push_back('\n');
  }
  return file;
}

FileBytes MutateDrawing(FileBytes file, Round& round) {
  if (round.Below(2)) return MutateText(std::move(file), round);
  const std::string pipe = JoinPath(round.folder, "pipe");
  mkfifo(pipe.c_str(), 0600);  // a pipe into which no program writes
  const auto picture = [](const std::string& address) {
    return "<image xmlns:l=\"http://www.w3.org/1999/xlink\" width=\"9\" height=\"9\" l:href=\"" + address + "\"/>";
  };
  const auto repeat = [](const std::string& pattern) {
    std::string all;
    for (int i = 0; i < 20000; ++i) all += Format(pattern, i);
    return all;
  };
  const std::string parts[] = {picture(pipe),
                               picture("data:" + pipe),
                               picture("data:image/png;base64,iVBORw0KGgo="),
                               picture("data:image/svg+xml;base64,PHN2Zy8+"),
                               "<?xml-stylesheet type=\"text/css\" href=\"" + pipe + "\"?>",
                               "<style>" + repeat(".a%d{fill:red}") + "</style>" + repeat("<g class=\"a%d\"/>")};
  const std::string& part = round.Pick(parts);
  TellStep("The drawing gets " + part.substr(0, 200));
  const std::string text(file.begin(), file.end()), end = "</svg>";
  const size_t at = text.rfind(end);
  if (at != text.npos) file.insert(file.begin() + at, part.begin(), part.end());
  return file;
}
