#pragma once
#include <span>

#include "common/settings/layout/LaterSettings.h"
#include "layoutapp/document/LayoutContent.h"
#include "platform/core/Archive.h"

// Converts a file of version 15 to an older version. The list of classes at its start then has fewer rows, in the
// oldest versions with other names for two classes, and the later additions at its end are missing. The building must
// have two levels and no blocks, pictures, hold-downs or chosen lines, and in the US no wind loads.
inline std::vector<uint8_t> MakeOlder(const std::vector<uint8_t>& bytes, LayoutSavedSettings settings,
                                      uint32_t version) {
  std::vector<uint8_t> later;
  CArchive storing(later);
  SerializeLaterSettings(storing, settings);
  CArchive current{std::span<const uint8_t>(bytes)};
  std::vector<uint8_t> older;
  CArchive archive(older);
  uint32_t dropped = 0;
  int program = 0;
  current& dropped& program;
  archive& version;
  if (version >= 13) archive& program;
  const int rows = version >= 14 ? 44 : version >= 10 ? 43 : 42;
  for (int row = 0; row < 44; ++row) {
    const CArchive::ClassRecord record = current.ReadClassRecord();
    const bool renamed = version < 10 && (row == 5 || row == 6);
    constexpr int laterForm = 20;  // schema number that older files state for the two renamed classes
    if (row < rows) archive.WriteClassRecord((renamed ? "Old" : "") + record.name, renamed ? laterForm : record.schema);
  }
  std::string text;
  current& text;

  // Sizes in bytes of parts at the end of a file. Older versions lack most of them.
  constexpr size_t word = 4, picture = 1 + 6 * word, levels = 2, levelsToCome = 6;
  // 12 bytes for a checksum. 3 bytes for the names of the groups of a beam, a column and a
  // joist area: an empty name takes one byte.
  constexpr size_t sum = 12, groups = 3;
  constexpr size_t choices = 3 * word;  // two options for generating loads, and one for hold-down forces
  const size_t topStorey = 1 + settings.buildingDefaults.topStoreyWall.size();
  constexpr size_t loads = 8 * word;  // a flag for each of seven kinds of load, and the number of roofs: 0
  // 9 numbers: a checksum of the seismic masses, the enclosure category that the user has kept
  // when the program proposed another one, and for each of seven kinds of load the number of
  // values from which these loads were generated: 0.
  constexpr size_t made = 9 * word;
  constexpr size_t confirmed = word;  // number of entries that the user has confirmed: 0
  const size_t tail =
      7 * word + later.size() + groups + levelsToCome * picture + choices + sum + topStorey + loads + made + confirmed;
  const std::span<const uint8_t> body = std::span(bytes).subspan(current.GetPosition());
  const size_t end = body.size() - tail - 2 * word, pictures = end - levels * picture - word, options = pictures - word;
  const auto add = [&](size_t from, size_t to) {
    older.insert(older.end(), body.begin() + static_cast<long>(from), body.begin() + static_cast<long>(to));
  };
  // Before version 11, a file has one number less for the steps that the user has completed for the building.
  add(0, version > 10 ? pictures : options);
  add(pictures, end);                                         // the current step, and the pictures
  if (version > 10) add(end, end + word);                     // the level shown
  if (version > 11) older.insert(older.end(), {1, 0, 0, 0});  // marks wind loads as those of the old standard
  return older;
}
