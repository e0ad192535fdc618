#pragma once
// What the fasteners of sheathing are: sizes, spacings, names, and what moisture and heat take from them. Stored
// lengths.
#include <optional>
#include <span>
#include <string>

#include "building/framing/Sheathing.h"

struct LayoutDesignSettings;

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
std::span<const float> GetBracingSpacings();
struct SpacingRow {
  int row = -1;            // -1: none is given, or none is as wide
  bool tabulated = false;  // exactly
};
SpacingRow FindSpacingRow(std::span<const float> spacings, float spacing);  // else the next wider one

// Of `nailing`, with another size: as designed, for example. Gauge: for the legend; long: with diameter and length.
enum class FastenerText { Short, Long, Gauge };
std::string DescribeFastener(const INailing& nailing, int size, FastenerText form);
std::string FormatFastenerLength(float length, bool label);
std::string FormatFastenerSpacing(float spacing, bool label);
// Of one side: lumber in the US has so many nails a board, in any units.
std::string FormatFastenerSpacing(const SheathingSide& side, float spacing, bool label);

// O86 table 12.1, NDS table 11.3.3.
enum class NailStrength { Lateral, Withdrawal };
float GetNailServiceFactor(bool dryService, bool dryFabrication, NailStrength strength);
float GetTemperatureFactor(bool dryService, int temperatureRange);
// On the slip of a nail; `load`: row 0 to 2 of how long it acts.
float GetSlipMoistureFactor(bool dryFabrication, bool dryService, int load);
// What moisture and heat in service take from nails, screws and bolts across their length: from US walls, and from
// hold-downs, whose makers publish strengths for dry wood. NDS 11.3.3 and 11.3.4, O86 12.2.1.
float GetServiceFactorOfFasteners(const LayoutDesignSettings& settings);
