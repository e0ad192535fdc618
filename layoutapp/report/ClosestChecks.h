#pragma once
// The checks that come closest to failing, one of each kind. Engineers read these first. All
// numbers are the same as in the report's tables.
#include <string>
#include <vector>

#include "building/lateral/results/BuildingDesignResults.h"

struct ClosestCheck {
  static constexpr float NearlyUsed = 0.9f;  // from this ratio on, the summary of a design names the check
  enum class Kind { ShearWalls, Holddowns, EndStuds, Sheathing, Nails, WindDrift, SeismicDrift } kind;
  float ratio = 0;
  bool failed = false;
  bool seismic = false;
  std::string place = {};    // "wall 2-1, level 1, wind N-S"
  std::string amounts = {};  // "236 / 518 plf": force, capacity

  const char* GetName() const;
  bool IsDrift() const { return kind == Kind::WindDrift || kind == Kind::SeismicDrift; }
};

// Returns the checks by their ratio, highest first, with drifts last.
std::vector<ClosestCheck> FindClosestChecks(const BuildingDesignResults& results);
// Returns the check that says whether wind or earthquakes govern: the strength check with the highest ratio, or a drift
// if there is none. Only wind acts on cladding, so cladding and its nails count only if they are nearly used up.
// Returns null without any check.
const ClosestCheck* FindMostUsed(const std::vector<ClosestCheck>& checks);
// US: describes the torsional irregularities, as in "Torsional irregularity (type 1a) with rigid diaphragms, level 1,
// N-S: drift ratio 1.40. ...". Empty if there are none.
std::string DescribeTorsion(const BuildingDesignResults& results);
std::string FormatUse(float ratio);  // writes a ratio as a percentage, such as "46 %"
