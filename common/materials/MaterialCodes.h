#pragma once
// Code lists of the materials databases.

enum class MaterialType : int {
  None = -1,
  Sawn = 0,
  Glulam = 1,
  MSR = 2,
  SCL = 3,
  IJoist = 4,
  OtherJoist = 5,
  Plywood = 6,
  Steel = 7,
  CLT = 8
};

// The lists of Database.ini. The first letter of a file's extension depends on its list.
enum class DatabaseType : int {
  None = -1,
  Beam = 0,
  Joist = 1,
  Column = 2,
  Wall = 3,
  Strapping = 4,
  SillPlate = 5,
  NailMain = 6,
  NailWoodSide = 7,
  Shearwall = 8,
  Slab = 9,
  WallSlab = 10,
  BeamAndJoist = 11,
  NoWood = 12
};

// The use of a member.
enum class Usage : int {
  None = -1,
  Column = 0,
  WallStud = 1,
  Beam = 2,
  FloorJoist = 3,
  RoofJoist = 4,
  Support = 5,
  RoofPurlin = 6,
  MultiMember = 7,
  FloorPanel = 8,
  RoofPanel = 9,
  WallPanel = 10,
  RoofBeam = 11
};

enum class SizeClass : int { None = 0, PostsAndTimbers = 1, BeamsAndStringers = 2 };
enum class GlulamKind : int { StressClass = 0, Combination = 1, StressClassWane = 2, CombinationWane = 3 };
enum class Layup : int { Any = -1, StressClass = 0, Combination = 1 };
enum class SteelShape : int { Round = 0, Square = 1, Rectangular = 2 };
enum class GlulamTable : int { None = 0, TableAOrC = 1, TableBOrD = 2 };

enum class ProductCode : int {
  None = 0,
  PlatedTrussEndPosts = 1,
  TaperedIJoist = 2,
  Line3 = 3,
  PinnedTruss = 5,
  IJoist6 = 6,
  IJoist7 = 7,
  TessalineLVL = 8,
  Glulam9 = 9,
  Glulam10 = 10,
  PernholmSCL = 11,
  LVL14 = 14,
  SCL15 = 15,
  Glulam16 = 16,
  SCL18 = 18,
  PlatedTruss = 19,
  LSL20 = 20,
  LVL21 = 21,
  PemroseGlulam = 22,
  PemroseGlulamWeakAxis = 23,
  SCL24 = 24,
  PinnedTapered = 25,
  PinnedRidged = 26,
  CustomSCL = 27,
  CLT28 = 28,
  CLT29 = 29
};

// The programs for which a record is meant.
namespace UseFlag {
inline constexpr int Member = 1, ShearWall = 2;
}

inline constexpr int FirstRecord = 9999;  // no record number is given: use the first record
