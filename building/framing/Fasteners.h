#pragma once
// What the fasteners of sheathing are: sizes, spacings and names. Stored lengths.
#include <optional>
#include <span>
#include <string>

#include "building/framing/Sheathing.h"

struct FastenerNames {
  const char *name, *inText, *brief;
};
const FastenerNames& GetFastenerNames(FastenerKind kind);  // empty ones for a kind that is none

// Rows of the country's sizes: US 6, 8, 10 and 12 d, Canada by length.
int GetFastenerRowCount();
int GetSizeOfFastenerRow(int row);
float GetLengthOfFastenerRow(int row);
std::optional<int> FindFastenerRow(const INailing& nailing);  // of its size; roofing nails have rows of their own

float GetFastenerLength(const INailing& nailing);
float GetFastenerDiameter(const INailing& nailing);  // 0: the kind has none of that size
float GetNailHeadDiameter(const INailing& nailing);  // US: of common and box nails; 0: not known
// Canada: a kind comes in some of the lengths.
bool IsFastenerLengthAllowed(int row, FastenerKind kind);
// Every diameter in which power-driven nails of this length, or any for 0, are made. Others have one for each length.
std::vector<float> GetFastenerDiameters(FastenerKind kind, float length = 0);
bool IsWoodPanelFastener(FastenerKind kind);

// From wide to narrow.
std::span<const float> GetEdgeSpacings(FastenerKind kind = FastenerKind::CommonNail);
std::span<const float> GetSpacingCandidates();
struct SpacingRow {
  int row = -1;            // -1: none is given, or none is as wide
  bool tabulated = false;  // exactly
};
SpacingRow FindSpacingRow(std::span<const float> spacings, float spacing);  // else the next wider one

// Names the fasteners of `nailing`, with another size: as designed, for example. Gauge: for the legend; long: with
// diameter and length.
enum class FastenerText { Short, Long, Gauge };
std::string DescribeFastener(const INailing& nailing, int size, FastenerText form);
std::string FormatFastenerLength(float length, bool label);
std::string FormatFastenerSpacing(float spacing, bool label);
// The spacing of one side's fasteners: lumber in the US has so many nails a board, in any units.
std::string FormatFastenerSpacing(const SheathingSide& side, float spacing, bool label);
