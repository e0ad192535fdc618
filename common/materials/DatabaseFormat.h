#pragma once
// The facts that decide which values the records of a materials database have, and where these values are in the file.
#include <cstdint>
#include <initializer_list>

#include "common/materials/MaterialCodes.h"

// clang-format off
enum class Fact : uint8_t {
  Canada, US,
  Sawn, Glulam, MSR, SCL, IJoist, Steel, CLT,
  BeamList, JoistList, ColumnKind,
  CLTPanel,       // panels and columns of CLT, whose resistances are stored
  ProductData,    // I-joists with bearing values of their own
  CanadianJoist,  // I-joists without bearing values of their own, in Canada
  PinnedTruss, SCL18, PemroseGlulam,
  Version22, Version23, Version30 /* and later */, Version31Or35, Version32, Version33, Version34, Version35,
  SectionBearing,  // the bearing values belong to sections, not to grades
  // Values that only the records of some editions contain: the intermediate bearing length of I-joists, the
  // bearing length at end supports, the modulus of the flanges, the system factor, the properties of CLT
  // panels, and the tensile strength Ftp of glulam.
  IntermediateBearing, ExteriorLength, FlangeE, SystemFactor, CLTProperties, GlulamFtp
};
// clang-format on

struct DBMaterial;

using Facts = uint64_t;
constexpr Facts Bit(Fact fact) {
  return Facts{1} << static_cast<int>(fact);
}

// A condition: facts that must all hold, facts of which one must hold, and facts that must not hold.
struct Rule {
  Facts all = 0, any = 0, none = 0;

  constexpr bool Holds(Facts facts) const {
    return (facts & all) == all && (any == 0 || (facts & any) != 0) && (facts & none) == 0;
  }
  constexpr Rule operator&(const Rule& other) const { return {all | other.all, any | other.any, none | other.none}; }
};
constexpr Rule Always{};
constexpr Rule If(Fact fact) {
  return {.all = Bit(fact)};
}
constexpr Rule AnyOf(std::initializer_list<Fact> facts) {
  Rule rule;
  for (Fact fact : facts) rule.any |= Bit(fact);
  return rule;
}
constexpr Rule Not(std::initializer_list<Fact> facts) {
  Rule rule;
  for (Fact fact : facts) rule.none |= Bit(fact);
  return rule;
}

// True if the files of I-joists have their bearing lengths and resistances. They don't in editions of
// firms with their own design for these joists.
bool UsesIJoistProductData(MaterialType type);
// True for materials that are installed with the programs. False for those that a user or a firm has made.
bool IsInstalledMaterial(const DBMaterial& material);
// True if the edition has a table of bearing resistances by series and depth, which lists only the firm's own I-joists.
bool BearsBySeries();
// False for I-joists that the edition can't design. Either their file has product data that the edition doesn't use, or
// the firm's table of bearing resistances lacks them.
bool CanDesignJoistsOf(const DBMaterial& material);

struct DatabaseFormat {
  int version = 20;
  MaterialType materialType = MaterialType::None;
  DatabaseType databaseType = DatabaseType::None;
  ProductCode productCode = ProductCode::None;
  int edition = 0;

  Facts GetFacts() const;
};

// How many values the records of a file version have; both 0 for an unknown version.
struct ValueCounts {
  int grade = 0, section = 0;
};
ValueCounts GetValueCounts(int version);
