#pragma once
// Sizes, spacings and names of the fasteners that hold sheathing. Lengths are
// in the stored unit: inches or millimetres.
#include <optional>
#include <span>
#include <string>

#include "building/framing/Sheathing.h"

struct FastenerNames {
  const char *name, *inText, *brief;
};
const FastenerNames& GetFastenerNames(FastenerKind kind);  // all three names are empty for an unknown kind

// Return the number of standard fastener sizes in the country, and the size and the length in a row of their list. US:
// the sizes are the pennyweights 6, 8, 10 and 12. Canada: a size is the row of its length.
int GetFastenerRowCount();
int GetSizeOfFastenerRow(int row);
float GetLengthOfFastenerRow(int row);
// Returns the row of the nails' size, or of the next smaller one. Roofing nails have rows of their own.
std::optional<int> FindFastenerRow(const INailing& nailing);

float GetFastenerLength(const INailing& nailing);
float GetFastenerDiameter(const INailing& nailing);  // returns 0 if such fasteners aren't made in this size
float GetNailHeadDiameter(const INailing& nailing);  // returns 0 for all but US common and box nails
// Canada: true if fasteners of this kind are made in the length of this row. US: always true.
bool IsFastenerLengthAllowed(int row, FastenerKind kind);
// Canada: returns the diameters in which fasteners of this kind are made, smallest first. `length`: only those of this
// length; 0: of any length. Only power-driven nails have several diameters for one length.
std::vector<float> GetFastenerDiameters(FastenerKind kind, float length = 0);
bool IsWoodPanelFastener(FastenerKind kind);

// Return the standard nail spacings at panel edges, and those in the field of a
// panel, from the widest to the narrowest.
std::span<const float> GetEdgeSpacings(FastenerKind kind = FastenerKind::CommonNail);
std::span<const float> GetSpacingCandidates();
struct SpacingRow {
  int row = -1;            // row in the list; -1: no spacing given, or no listed one is as wide
  bool tabulated = false;  // true if the list has exactly this spacing
};
// Returns the row of this spacing in the list, or that of the next wider one.
SpacingRow FindSpacingRow(std::span<const float> spacings, float spacing);

// The forms of a fastener's name. Long: with diameter and length. Gauge: as in the legend of a drawing.
enum class FastenerText { Short, Long, Gauge };
// Returns the name of the fasteners in the given size, such as the designed one,
// which may differ from the size in `nailing`.
std::string DescribeFastener(const INailing& nailing, int size, FastenerText form);
std::string FormatFastenerLength(float length, bool label);
std::string FormatFastenerSpacing(float spacing, bool label);
// Formats the fastener spacing of one side of a wall. For lumber sheathing in the US this is a
// number of nails per board, which has no unit.
std::string FormatFastenerSpacing(const SheathingSide& side, float spacing, bool label);
