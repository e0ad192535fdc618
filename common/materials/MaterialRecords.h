#pragma once
// The four records of the materials catalogue. Stresses and moduli are specified strengths in Canada, reference design
// values in the US. Units after loading, Canada / US: stress MPa / psi, length mm / in, force N / lbf.
#include <array>
#include <string>

#include "common/materials/MaterialCodes.h"

struct DBMaterial {
  std::string name;
  MaterialType materialType = MaterialType::None;
  int unitSystem = 1;                              // unit system of the values in the file: 0 imperial, 1 metric
  float coeffVarE = 0;                             // US: coefficient of variation of E
  int multiPly = 0;                                // 0 single only, 1 may be built up, 2 to 9 fixed number of plies
  bool custom = false;                             // made by a user or firm
  DatabaseType databaseType = DatabaseType::None;  // the list for which the database was loaded
  int edition = 0;                                 // number of the edition that made the database
  ProductCode productCode = ProductCode::None;
  GlulamTable glulamTable = GlulamTable::None;
  std::string fileName;
  int fileVersion = 0;
  int position = 0;  // position in the list of databases

  // True if the database has this file version. The version decides which values its records hold.
  bool IsFileVersion(int version) const { return fileVersion == version; }
  bool operator==(const DBMaterial&) const = default;
};

struct DBSpecies {
  std::string name;
  float specificGravity = 0;  // as stored: its meaning depends on material type and country
  float unitWeight = 0;       // N/mm3 or lbf/in3, for the own weight; computed
  float G = 0;                // oven-dry specific gravity; computed
  float flangeE = 0;          // modulus of elasticity of the flanges of I-joists
  int speciesGroup = 0;
  int seriesCode = 0;  // series of the I-joist; rules for duct chases depend on it
  int useFlags = UseFlag::Member;

  bool operator==(const DBSpecies&) const = default;
};

// Bearing tables. First index: 0 interior, 1 exterior support. Second: minimum, intermediate or maximum length.
// Third: 0 without, 1 with web stiffeners.
using BearingLengths = std::array<std::array<float, 3>, 2>;
using BearingCapacities = std::array<std::array<std::array<float, 2>, 3>, 2>;

struct DBGrade {
  std::string name;
  int gradeKind = 0;  // sawn: SizeClass, US glulam: GlulamKind, steel: SteelShape. Alternates of a grade differ in it
  int useFlags = UseFlag::Member;

  float Fb = 0;      // bending strength; glulam: for positive moments; CLT: of the longitudinal layers
  float FbComp = 0;  // glulam: bending strength for negative moments
  float Fv = 0;
  float Fc = 0;                 // strength in compression parallel to grain
  float Fcp = 0;                // compression perpendicular to grain; glulam: at the tension face
  float FcpComp = 0;            // glulam: compression perpendicular to grain at the compression face; 0: as Fcp
  float rollingShearRatio = 0;  // CLT: shear modulus divided by rolling shear modulus
  float Ft = 0;
  float E = 0;                       // mean modulus of elasticity
  float E05 = 0;                     // 5th percentile of the modulus of elasticity, in Canada
  float ftg = 0;                     // Canadian glulam: tensile strength
  float Fc90 = 0;                    // CLT: compressive strength of the transverse layers
  float FgWet = 0, FgDry = 0;        // US: strength in end-grain bearing
  float Fby = 0, Fcpy = 0, Fvy = 0;  // strengths about the weak axis
  float FvyStar = 0;                 // Fvy if laminations consist of several pieces that aren't edge glued
  float E2 = 0;                      // modulus of elasticity about the weak axis
  float ESmallSection = 0;           // US sawn lumber: replaces E in small sections
  float SGTop = 0, SGSide = 0;       // specific gravity of glulam and US machine-graded lumber: top, side
  int extra1 = 0, extra2 = 0;
  float ETrue = 0;  // SCL: true modulus of elasticity; 0: not given
  // CLT: strengths and moduli of the transverse layers. Fs0 and Fs90 are the shear strengths in both directions.
  float Ft90 = 0, Fb90 = 0, Fs0 = 0, Fs90 = 0, ET = 0, E05T = 0;
  float Ftp = 0;  // tension perpendicular to grain; only one glulam product
  float referenceDepth = 0, referenceLength = 0, lengthExponent = 0;  // for the size factors of one SCL product
  float steelFy = 0;                                                  // yield strength of steel, in MPa
  BearingLengths bearingLength{};                                     // only for I-joists
  BearingCapacities bearingCapacity{};                                // only for I-joists, in file versions below 30
  float flangeE = 0, systemFactor = 0;  // of I-joists: modulus of elasticity of the flanges, and system factor
  float windowLength = 0, uprightSpacing = 0, uprightWidth = 0;  // only for I-joists with web windows
  float webThickness = 0;
  std::array<float, 3> pinCapacity{}, pinDistance{};  // only for pinned trusses

  bool CanContainWane() const { return gradeKind == 2 || gradeKind == 3; }
  Layup GetLayup() const { return static_cast<Layup>(gradeKind % 2); }
  bool operator==(const DBGrade&) const = default;
};

struct DBSection {
  float b = 0, d = 0;  // actual; I-joists and steel beams: flange width, depth; CLT panels: b is 1000 mm
  SizeClass sizeClass = SizeClass::None;  // determines which alternate of the grade applies
  int useFlags = UseFlag::Member;
  float nominalB = 0, nominalD = 0;  // nominal size, in inches in every country
  float S = 0, I = 0;                // section modulus and moment of inertia: computed, but stored for steel
  float Mr = 0, Vr = 0;              // moment and shear resistance: factored in Canada, allowable in the US
  float stockLength = 0;
  float EI = 0;
  float CFbCanada = 1;  // Canada: size factor for bending and shear, except of glulam
  float stiffnessFactor = 1;
  float CFb = 1, CFv = 1, CFt = 1, CFc = 1;  // US size factors; SCL: CFb is the volume factor
  float laminationWidth = 0;                 // only for Canadian glulam; a value up to 1.00001 means none
  float laminationThickness = 0;             // only for US glulam
  float K = 0;                               // shear constant of I-joists, in 10^6 N or 10^6 lbf
  float weightPerLength = 0;                 // only for I-joists and steel
  float flangeThickness = 0;
  float EA = 0;  // axial stiffness of I-joists, per ply; a value up to 1.00001 means none, as in old files
  BearingCapacities bearingTable{};  // only for I-joists, from file version 30
  std::array<float, 3> reinforcementMoment{};
  float windowMr = 0, windowVr = 0, windowDepth = 0;
  std::array<std::array<std::array<float, 2>, 7>, 2>
      bearingByLength{};  // resistance of I-joists: [interior, exterior][2.0 to 5.0 in][without, with stiffeners]
  bool stiffenersPresent = false;
  float interiorMr = 0, pinShear = 0, chordBearing = 0;  // only for pinned trusses
  float nominalMass = 0, nominalWeight = 0;              // steel beams: kg/m, plf
  float luMin = 0;                                       // steel beams: Mr is valid up to this unsupported length
  std::array<float, 40> mrAtLu{};  // steel beams: Mr at unsupported lengths of 500, 1000 ... 20000 mm
  // Wall thickness of hollow steel columns: nominal in inches, for design, and as metric lists have it.
  float nominalT = 0, wallT = 0, listedT = 0;
  std::array<float, 2> steelExtra{};  // values of steel files that aren't used, but written again
  float A = 0, Sx = 0, rx = 0, Zx = 0, Iy = 0, Sy = 0, ry = 0, Zy = 0, J = 0, Mrx = 0, Mry = 0;  // steel columns
  int cltLayers = 0;
  bool cltDoubleOuter = false;
  // CLT: thicknesses of the layers. If that of the centre layer is 0, the layer is as thick as others in its direction.
  float cltLongitudinalT = 0, cltTransverseT = 0, cltCentreT = 0;
  // CLT: resistances and stiffnesses for a panel width of 1 m in Canada and 1 ft in the US. Transverse values
  // are for bending across the outer layers.
  float cltTransverseMr = 0, cltTransverseVr = 0, cltTransverseEI = 0, cltTransverseGA = 0, cltGA = 0;
  float cltInPlaneVr = 0, cltFvLongitudinal = 0, cltFvTransverse = 0;
  float cltEffectiveArea = 0;  // CLT: area of the longitudinal layers that are left after a fire; not in files
  bool custom = false;         // the user entered this size

  // Returns the section of n plies side by side, each of which has this section.
  DBSection ForPlies(int n) const;
  bool operator==(const DBSection&) const = default;
};
