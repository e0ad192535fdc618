#pragma once
// Where the walls of a shear line brace it: panels between openings, joined into segments of which bands are made.
#include <set>
#include <utility>
#include <vector>

#include "building/bracing/BracedBands.h"
#include "building/walls/WallPieces.h"

struct LayoutParts;

// What all steps of the check share. The structure is a copy whose walls take marks.
struct BracingRun {
  BracingRun(const WStructure& structure, const LayoutParts& settings);

  WStructure structure;
  const LayoutParts& settings;
  BracedBandResults results;
  const int levels;       // with bands
  const float thickness;  // of walls as such
  const bool basement, byLength;

  std::vector<int> GetWalls(int line, int level) const;  // by position along the line
  BracedBandResults::Bands& At(int line, int level) { return results.lines[line][level - 1]; }
  const BracedBandResults::Bands& At(int line, int level) const { return results.lines[line][level - 1]; }
  int GetLineCount() const { return static_cast<int>(structure.lines.size()); }
  std::vector<int> GetLines(WLineOrientation orientation) const;
  bool HasExteriorWall(int line) const;
  // Outer walls from one place of a line to another: a face of the building, which must be braced. A step between walls
  // that lie near enough for one line is none.
  bool IsFace(int line, int level, float from, float to) const;
  // Meant to brace, and of a sheathing that may.
  bool Braces(const WShearWall& wall) const;
  // It doesn't, or is too short to count.
  bool IsPieceExcluded(const WShearWall& wall, const WallPiece& piece) const;
  bool IsExcluded(const WShearWall& wall) const { return !Braces(wall) || IsTooShort(wall, wall.GetLength()); }

 private:
  bool IsRestrictedGypsum(const WShearWall& wall) const;
  bool IsTooShort(const WShearWall& wall, float length) const;
  void FindCornerPieces();
  bool IsCornerPiece(const WShearWall& wall, const WallPiece& piece) const;

  std::vector<std::array<std::vector<int>, BracedBandResults::MostLevels>> walls_;
  std::set<std::pair<const WShearWall*, float>> cornerPieces_;  // by where they begin
};

float Metres(float length);  // as a stored length

struct BandStretch {
  float start = 0, end = 0;
};
struct BracedPanels {
  std::vector<BandStretch> panels;
  bool gap = false;  // one too wide between them
};
enum class JoinPanels { Never, AcrossGaps };
BracedPanels GetBracedPanels(const BracingRun& run, const WShearWall& wall, JoinPanels join,
                             bool includeExcluded = false);

// From the first panel of the line to the last, across at its last wall.
struct BandSegment {
  BandPoint start, end;
  bool Contains(float from, float to) const { return start.along <= from && to <= end.along; }
};
BandSegment GetPanelExtent(const BracingRun& run, int line, int level);

struct BandSegments {
  std::vector<BandSegment> segments;
  bool gap = false;
};
BandSegments GetBandSegments(const BracingRun& run, int line, int level, const BandLimits& limits = {},
                             bool includeExcluded = false);
// The segment of which the band was made: the one that it shares most with.
std::optional<BandSegment> FindSegment(const std::vector<BandSegment>& segments, const WBracedWallBand& band);
float GetBandWidth(const BracingRun& run, int line, int level, size_t segment, const BandLimits& limits);

struct BandCentreLine {
  BandSegment line;
  bool panelGap = false;
};
// None for a band whose panels are gone.
std::optional<BandCentreLine> GetBandCentreLine(const BracingRun& run, int line, int level, size_t band);
