#pragma once
// How the pieces of shear walls move, with every value that the formulas take, as the report prints it. Rows of both
// senses of a force that read the same are one.
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"

namespace MovementMark {
enum : unsigned {
  NoValue = 0x1,          // no stiffness or slip is published
  NailsBeyond = 0x2,      // the load per nail is above that of the slip formula
  FastenersBeyond = 0x4,  // likewise, of fasteners of a hold-down
  Unblocked = 0x8,        // Canada: the total is the sum over Jus
  Fibreboard = 0x10,      // slender: the total is more than the sum
  Carried = 0x20,         // takes no shear, and moves with its line
  Piers = 0x40,           // the mean of the piers beside openings
  Stated = 0x80,          // proprietary
  SeismicGoverns = 0x100,
  WindGoverns = 0x200,
  SmallPost = 0x400,          // no displacement of the hold-down is known on these studs
  NoHolddown = 0x800,         // where one is needed
  LightStuds = 0x1000,        // lighter than those for which the slip of nails is published
  BendsAsUnblocked = 0x2000,  // US: as by a greater shear
  LightWood = 0x4000,         // a hold-down has no capacity for the species of these studs
};
}

// Where a row stands.
struct MovementPlace {
  int direction = 0;
  std::string level = {}, line = {}, piece = {}, group = {}, arrow = {};
  bool startsPiece = false, startsWall = false;  // the first row of them
};

// A side of a piece; what belongs to the whole piece stands on its first row.
struct DeflectionRow {
  MovementPlace place;
  struct Figures {
    std::string surface = {}, unitShear = {}, length = {}, height = {}, area = {}, bending = {}, stiffness = {},
                shear = {}, nailLoad = {}, nailSlip = {}, slip = {}, holddown = {}, total = {};
    SheathingClass material = SheathingClass::None;  // of the side
    unsigned marks = 0;
    bool operator==(const Figures&) const = default;
  } figures;
};

struct DisplacementRow {
  MovementPlace place;
  struct Figures {
    std::string product, tension, device, rod, lift, fastenerLoad, slip, shrinkage, compression, crushing, total, lever,
        deflection;
    std::string atCapacity, bearing;  // of the hold-down, and of the plate under the studs; for the notes
    unsigned marks = 0;
    bool operator==(const Figures&) const = default;
  } figures;
};

// By direction, line, level, wall and piece.
std::vector<DeflectionRow> GetDeflectionRows(const BuildingReportInput& input, const ReportPlace& place,
                                             DeflectionUse use);
std::vector<DisplacementRow> GetDisplacementRows(const BuildingReportInput& input, const ReportPlace& place,
                                                 DeflectionUse use);

// Deflection and drift of walls whose green framing holds other materials than wood panels.
void AddGreenFramingNote(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section);
