#pragma once
// Rows for the deflections of shear wall segments and the displacements of their ends, with all values of the formulas.
// If both directions of a force give the same texts, they share a row.
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"

namespace MovementMark {
enum : unsigned {
  NoValue = 0x1,          // no stiffness or slip is published
  NailsBeyond = 0x2,      // the load per nail exceeds the range of the slip formula
  FastenersBeyond = 0x4,  // the load per hold-down fastener exceeds the range of the slip formula
  Unblocked = 0x8,        // Canada: the total is the sum divided by Jus
  // The total is greater than the sum, because the segment is slender and has fibreboard.
  Fibreboard = 0x10,
  Carried = 0x20,  // the segment resists no shear, and deflects with its line
  Piers = 0x40,    // the row has the mean values of segments next to openings
  Stated = 0x80,   // the values were entered for a proprietary wall
  SeismicGoverns = 0x100,
  WindGoverns = 0x200,
  SmallPost = 0x400,          // the maker gives no displacement of the hold-down for these studs
  NoHolddown = 0x800,         // the end is lifted, but has no hold-down
  LightStuds = 0x1000,        // the studs are lighter than those for which nail slip is published
  BendsAsUnblocked = 0x2000,  // US: unblocked, and calculated with a greater shear
  LightWood = 0x4000,         // the maker gives no capacity of the hold-down for this species of studs
};
}

// The place to which a row belongs.
struct MovementPlace {
  int direction = 0;
  std::string level = {}, line = {}, piece = {}, group = {}, arrow = {};
  bool startsPiece = false, startsWall = false;  // first row of a segment, or of a wall
};

// One side of a wall segment. Values for the whole segment are in its first row.
struct DeflectionRow {
  MovementPlace place;
  struct Figures {
    std::string surface = {}, unitShear = {}, length = {}, height = {}, area = {}, bending = {}, stiffness = {},
                shear = {}, nailLoad = {}, nailSlip = {}, slip = {}, holddown = {}, total = {};
    SheathingClass material = SheathingClass::None;  // material of the side
    unsigned marks = 0;
    bool operator==(const Figures&) const = default;
  } figures;
};

struct DisplacementRow {
  MovementPlace place;
  struct Figures {
    std::string product, tension, device, rod, lift, fastenerLoad, slip, shrinkage, compression, crushing, total, lever,
        deflection;
    // For the notes: the displacement of the hold-down at its capacity, and the
    // resistance of the plate under the end studs.
    std::string atCapacity, bearing;
    unsigned marks = 0;
    bool operator==(const Figures&) const = default;
  } figures;
};

// Return the rows by direction, line, level, wall and segment.
std::vector<DeflectionRow> GetDeflectionRows(const BuildingReportInput& input, const ReportPlace& place,
                                             DeflectionUse use);
std::vector<DisplacementRow> GetDisplacementRows(const BuildingReportInput& input, const ReportPlace& place,
                                                 DeflectionUse use);

// Adds a note on the deflection of walls with green framing and other materials than wood panels.
void AddGreenFramingNote(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
