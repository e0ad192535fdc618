#pragma once
// The sheathing on one side of a wall or joist area, and its fasteners. Lengths are in the
// unit of the country: inches or millimetres.
#include <array>

#include "platform/core/Fields.h"
#include "platform/core/Object.h"

enum class FastenerKind : int {
  Unset = -1,
  CommonNail = 0,
  Screw = 1,
  Staple = 2,
  GypsumNail = 3,
  CoolerNail = 4,
  PowerDrivenNail = 5,
  DrywallScrew = 6,
  DrywallNail = 7,
  CasingNail = 8,
  GalvanisedNail = 9,
  RoofingNail = 10,
  BoxNail = 11,
  GaugeNail = 12,
  CoolerNailsOfTwoPlies = 13,
  SpiralNail = 14,
  RingNail = 15,
  WallboardNailsOfTwoPlies = 16,
  WallboardNail = 17,
};

struct INailing {
  static constexpr int UnsetSize = -2, UnknownSize = 0;

  FastenerKind kind = FastenerKind::Unset;
  bool alternateDiameters = false;  // US: true for ring-shank nails, which have other diameters
  int size = UnsetSize;             // US: pennyweight or gauge; Canada: row of the fastener lengths
  float customDiameter = 0;         // diameter of power-driven nails, or of fasteners without a standard size
  float customLength = 0;
  bool blocked = false;                       // true if blocking supports the panel edges
  float edgeSpacing = -1, fieldSpacing = -1;  // 0: chosen by the design. US lumber sheathing: nails per board

  static const CRuntimeClass& Class();  // the class whose schema number is stored at the head of documents
  template <class Self, class Visit>
  static void Fields(Self& n, Visit&& field) {
    field("Kind", n.kind);
    const bool hasCustomSize = n.kind == FastenerKind::PowerDrivenNail;  // the kind is read first, so it is known here
    const FieldInfo custom = Since(1) | Library(hasCustomSize ? 1010 : FieldInfo::Never);
    field("Size", n.size);
    field("Blocked", n.blocked);
    field("Edge spacing", n.edgeSpacing);
    field("Field spacing", n.fieldSpacing);
    field("Custom length", n.customLength, custom);
    field("Custom diameter", n.customDiameter, custom);
    field("Alternate diameters", n.alternateDiameters, Since(2) | Library(1005));
  }
  void Serialize(CArchive& archive);
  bool operator==(const INailing& other) const;
  bool IsComplete() const;
};

// Returns the nails of a new wall of a built-in kind. `powerDriven`: true for O86 editions since 2014.
INailing MakeStandardNailing(int wallKind, int side, bool powerDriven);

enum class SheathingClass : int { None = 0, WoodPanel = 1, Fibreboard = 2, Gypsum = 3, Lumber = 4 };

// The materials of both countries are numbered from 0, so the same number means one
// material in the US and another in Canada.
enum class SheathingMaterial : int {
  NoSheathing = -2,
  Unset = -1,
  // Materials in the US
  StructuralI = 0,
  StructuralSheathing = 1,
  PlywoodSiding = 2,
  FibreboardRegular = 3,  // only in older files, like `OsbType1`
  Fibreboard = 4,
  WireLathAndPlaster = 5,
  GypsumLathAndPlaster = 6,
  GypsumSheathing2x8 = 7,
  GypsumSheathing4x8 = 8,
  GypsumWallboard = 9,
  GypsumWallboard2Ply = 10,
  HorizontalLumber = 11,
  DiagonalLumber = 12,
  DoubleDiagonalLumber = 13,
  VerticalLumber = 14,
  // Materials in Canada
  DouglasFirPlywood = 0,
  SoftwoodPlywood = 1,
  OsbType1 = 2,  // only in older files
  Osb = 3,
  GypsumBoardTypeX = 4,
};

enum class SheathingOrientation : int {
  Unset = -1,
  Horizontal = 0,
  Vertical = 1,
  Straight = 2,
  Diagonal = 3,
  DoubleDiagonal = 4,
};

struct ISheathing {
  SheathingMaterial material = SheathingMaterial::Unset;
  float thickness = -1;         // 0: chosen by the design
  float underlayThickness = 0;  // thickness of a layer between sheathing and framing; 0: none
  int spanRating = -1;          // US: row of the span ratings; -1: the usual one for the thickness
  SheathingOrientation orientation = SheathingOrientation::Unset;
  int legacyPanelMark = -1;  // Canada: panel mark as older files stored it
  int plies = 1;             // row of the list of plies. 0: not known; 1: three plies; 2: four, and so on
  bool variant = false;      // US: OSB instead of plywood, or staggered lath
  int panelMark = -1;        // Canada: row of the OSB grade marks

  static const CRuntimeClass& Class();
  template <class Self, class Visit>
  static void Fields(Self& s, Visit&& field) {
    const FieldInfo marks = Since(1) | Library(IsMarkedInEveryLibrary() ? 0 : 999);
    field("Material", s.material);
    field("Thickness", s.thickness);
    field("", DroppedNumber, Until(2) | Library(0, 1003));
    field("", DroppedNumber, Until(2) | Library(0, 1003));
    field("Orientation", s.orientation);
    field("", DroppedNumber, Until(3) | Library(0, 1005));
    field("Older panel mark", s.legacyPanelMark, marks);
    field("Plies", s.plies, marks);
    field("Panel mark", s.panelMark, marks);
    field("Span rating", s.spanRating, Since(2) | Library(1002));
    field("Underlay thickness", s.underlayThickness, Since(4) | Library(1006));
    field("Variant", s.variant, Since(5) | Library(1007));
  }
  void Serialize(CArchive& archive);
  bool operator==(const ISheathing& other) const;
  SheathingClass GetDesignClass() const;
  bool IsWoodPanel() const { return GetDesignClass() == SheathingClass::WoodPanel; }
  bool IsPlaster() const;

 private:
  static bool IsMarkedInEveryLibrary();  // true in Canada, where all files of standard walls have marks and plies
};

// The sheathing on one side of a wall or joist area, with its fasteners.
struct ISheathingSide {
  ISheathing sheathing;
  INailing fastening;

  ISheathingSide() = default;
  ISheathingSide(int wallKind, int side, bool powerDriven);  // makes one side of a new wall of a built-in kind
  bool operator==(const ISheathingSide& other) const = default;
  bool IsComplete() const;
  bool HasSheathing() const { return sheathing.material != SheathingMaterial::NoSheathing; }
  bool IsBlockedWoodPanel() const;
};
using SheathingSide = ISheathingSide;
