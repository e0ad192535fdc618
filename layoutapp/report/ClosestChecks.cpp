#include "layoutapp/report/ClosestChecks.h"

#include <algorithm>
#include <cmath>

#include "building/deflection/TorsionRules.h"
#include "building/structure/WStructure.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

using Kind = ClosestCheck::Kind;
constexpr float WithoutCapacity = 10000;  // ratios from here on mean that there is no capacity

std::string GetForceName(WLineOrientation line, DesignRow row) {
  return std::string(IsSeismic(row) ? "seismic " : "wind ") + (line == WLineOrientation::ConstantX ? "N-S" : "E-W");
}

std::string WritePair(const std::string& demand, const std::string& capacity) {
  return demand + " / " + capacity;
}

class Search {
 public:
  explicit Search(const BuildingDesignResults& results) : results_(results), structure_(*results.structure) {}

  std::vector<ClosestCheck> Run() {
    for (int i = 0; i < structure_.walls.GetSize(); ++i) AddWall(i);
    for (const HolddownResult& end : results_.holddowns) AddEnd(end);
    for (size_t level = 0; level < results_.storeys.size(); ++level)
      for (const StoreyDrift& drift : results_.storeys[level].drifts) AddDrift(static_cast<int>(level) + 1, drift);
    std::ranges::stable_sort(found_, [](const ClosestCheck& a, const ClosestCheck& b) {
      return a.IsDrift() != b.IsDrift() ? b.IsDrift() : a.ratio > b.ratio;
    });
    return std::move(found_);
  }

 private:
  // Adds a check if it has the highest ratio of its kind so far. Only then are its texts written.
  template <class Write>
  void Add(Kind kind, float ratio, bool failed, bool seismic, const Write& write) {
    if (!(ratio > 0) || ratio >= WithoutCapacity) return;
    auto known = std::ranges::find(found_, kind, &ClosestCheck::kind);
    if (known == found_.end()) known = found_.insert(found_.end(), {.kind = kind});
    if (ratio <= known->ratio) return;
    *known = {.kind = kind, .ratio = ratio, .failed = failed, .seismic = seismic};
    write(*known);
  }

  bool IsAnalysed(DesignRow row, WDiaphragmMode diaphragm) const {
    return diaphragm == WDiaphragmMode::Flexible || results_.rigidPossible[GetGroup(row)];
  }
  std::string NameWall(int wall) const {
    return Format("wall %s, level %d", structure_.walls.GetAt(wall)->GetBaseName(),
                  structure_.walls.GetAt(wall)->level);
  }

  void AddWall(int wall) {
    const WallResults& own = results_.walls.at(wall);
    for (const WDiaphragmMode diaphragm : Diaphragms)
      for (const DesignRow row : DesignRows) {
        const WallDesign& design = own.designs(row, diaphragm);
        if (!design.made || !IsAnalysed(row, diaphragm)) continue;
        if (design.shear != CheckStatus::NotChecked && design.resistance > 0)
          Add(Kind::ShearWalls, design.ratio, design.shear == CheckStatus::Failed, IsSeismic(row),
              [&](ClosestCheck& check) {
                check.place = NameWall(wall) + ", " + GetForceName(structure_.walls.GetAt(wall)->GetOrientation(), row);
                check.amounts = WriteShear(design);
              });
        AddCladding(wall, design);
      }
    AddCladding(wall, own.cladding);
  }
  // Writes the force on a wall and its capacity, from which the ratio of the wall is calculated. For most walls, both
  // are per length. For perforated walls, both may be for the whole wall. For force-transfer walls, both are per
  // length of the part with the highest ratio.
  static std::string WriteShear(const WallDesign& design) {
    const auto makesRatio = [&](float demand, float capacity) {
      return capacity > 0 && std::abs(demand / capacity - design.ratio) < 0.005f;
    };
    if (design.partStrength > 0)
      return WritePair(FormatForcePerLength(design.maxUnitShear),
                       FormatForcePerLength(design.partStrength, {.label = true}));
    if (makesRatio(design.unitShear, design.resistance))
      return WritePair(FormatForcePerLength(design.unitShear),
                       FormatForcePerLength(design.resistance, {.label = true}));
    return makesRatio(design.force, design.capacity)
               ? WritePair(FormatForce(design.force), FormatForce(design.capacity, {.label = true}))
               : "";
  }

  void AddCladding(int wall, const WallDesign& design) {
    if (!design.made || !Includes(design.parts, DesignParts::OutOfPlane)) return;
    const CladdingDesign& cladding = design.cladding;
    if (design.outOfPlane != CheckStatus::NotChecked && cladding.capacity > 0)
      Add(Kind::Sheathing, std::ranges::max(cladding.pressureRatio), design.outOfPlane == CheckStatus::Failed, false,
          [&](ClosestCheck& check) {
            check.place = NameWall(wall);
            check.amounts = WritePair(FormatAreaLoad(std::ranges::max(cladding.pressure)),
                                      FormatAreaLoad(cladding.capacity, {.label = true}));
          });
    if (design.withdrawal != CheckStatus::NotChecked && cladding.withdrawalCapacity > 0)
      Add(Kind::Nails, std::ranges::max(cladding.withdrawalRatio), design.withdrawal == CheckStatus::Failed, false,
          [&](ClosestCheck& check) {
            const NumberStyle ofNails{.force = 1, .precision = IsMetric() ? 0 : 1};
            NumberStyle labelled = ofNails;
            labelled.label = true;
            check.place = NameWall(wall);
            check.amounts = WritePair(FormatForce(std::ranges::max(cladding.withdrawal), ofNails),
                                      FormatForce(cladding.withdrawalCapacity, labelled));
          });
  }

  void AddEnd(const HolddownResult& end) {
    if (!IsAnalysed(end.row, end.diaphragm)) return;
    const auto add = [&](Kind kind, const HolddownResult::Check& check) {
      if (check.status == CheckStatus::NotChecked || check.capacity <= 0) return;
      Add(kind, check.ratio, check.status == CheckStatus::Failed, IsSeismic(end.row), [&](ClosestCheck& found) {
        found.place = NameEnd(end) + ", " + GetForceName(structure_.lines[end.line].GetOrientation(), end.row);
        found.amounts = WritePair(FormatForce(check.demand), FormatForce(check.capacity, {.label = true}));
      });
    };
    add(Kind::Holddowns, end.tension);
    add(Kind::EndStuds, end.compression);
  }
  std::string NameEnd(const HolddownResult& end) const {
    if (end.wall < 0) return Format("line %s, level %d", structure_.lines[end.line].name, end.level);
    const bool northSouth = structure_.lines[end.line].GetOrientation() == WLineOrientation::ConstantX;
    const char* side = end.end == WEndSide::Near  ? northSouth ? "south" : "west"
                       : end.end == WEndSide::Far ? northSouth ? "north" : "east"
                                                  : nullptr;
    std::string place = NameWall(end.wall);
    if (end.opening >= 0)
      place += Format(", %sopening %d", side ? std::string(side) + " of " : "", end.opening + 1);
    else if (side)
      place += std::string(", ") + side + " end";
    return place;
  }

  void AddDrift(int level, const StoreyDrift& drift) {
    const DesignRow row = drift.force.GetRow();
    if (drift.limit <= 0 || !IsAnalysed(row, drift.force.diaphragm)) return;
    const float ratio = drift.atCentre ? drift.GetRatioAtCentre() : drift.GetRatio();
    if (!drift.passed && ratio <= 1) return;  // the drift fails, but its ratio isn't known
    Add(IsSeismic(row) ? Kind::SeismicDrift : Kind::WindDrift, ratio, !drift.passed, IsSeismic(row),
        [&](ClosestCheck& check) {
          const NumberStyle shortLength{.length = UNITS(1), .precision = IsMetric() ? 1 : 2};
          // ASCE 7 only recommends a limit for the drift under wind, so a building that exceeds the limit still passes.
          const bool isAdvice = IsUSA() && !IsSeismic(row) && !drift.passed;
          check.place = Format("level %d, %s%s", level, drift.force.direction == 0 ? "N-S" : "E-W",
                               isAdvice ? " (recommended limit)" : "");
          check.amounts =
              WritePair(FormatLength(drift.GetJudged(), shortLength),
                        FormatLength(drift.limit, shortLength) + " " + GetLengthUnitLabel(DisplayUnitSystem, 1));
        });
  }

  const BuildingDesignResults& results_;
  const WStructure& structure_;
  std::vector<ClosestCheck> found_;
};

}  // namespace

const char* ClosestCheck::GetName() const {
  switch (kind) {
    case Kind::ShearWalls: return "Shear walls";
    case Kind::Holddowns: return "Hold-downs";
    case Kind::EndStuds: return "End studs and plates";
    case Kind::Sheathing: return "Sheathing, out-of-plane wind";
    case Kind::Nails: return "Sheathing nails, suction";
    case Kind::WindDrift: return IsCanada() ? "Storey drift, wind" : "Story drift, wind";
    case Kind::SeismicDrift: return IsCanada() ? "Storey drift, seismic" : "Story drift, seismic";
  }
  return "";
}

std::vector<ClosestCheck> FindClosestChecks(const BuildingDesignResults& results) {
  return results.designed && results.structure ? Search(results).Run() : std::vector<ClosestCheck>();
}

const ClosestCheck* FindMostUsed(const std::vector<ClosestCheck>& checks) {
  const auto counts = [](const ClosestCheck& check) {
    return (check.kind != Kind::Sheathing && check.kind != Kind::Nails) || check.ratio >= ClosestCheck::NearlyUsed;
  };
  const auto most = std::ranges::find_if(checks, counts);
  return most != checks.end() ? &*most : checks.empty() ? nullptr : &checks.front();
}

std::string DescribeTorsion(const BuildingDesignResults& results) {
  const TorsionCase* worst = nullptr;
  std::string place;
  for (size_t storey = 0; storey < results.storeys.size(); ++storey)
    for (const size_t direction : {0u, 1u}) {
      const StoreyResults::Torsion& torsion = results.storeys[storey].torsion[direction];
      for (const TorsionCase& each : torsion.designedIrregular ? torsion.designedCases : torsion.foundCases)
        if (!worst || each.ratio > worst->ratio) {
          worst = &each;
          place = Format("level %d, %s", static_cast<int>(storey) + 1, direction == 0 ? "N-S" : "E-W");
        }
    }
  if (!IsUSA() || !worst || worst->ratio <= TorsionallyIrregular + DefaultTolerance) return "";
  const bool extreme = worst->ratio > ExtremelyIrregular + DefaultTolerance;
  return Format("%s with rigid diaphragms, %s: the largest drift is %.2f times the average drift.%s",
                extreme ? "Extreme torsional irregularity (type 1b)" : "Torsional irregularity (type 1a)", place,
                worst->ratio, extreme ? "" : " Above 1.4 times the average, the irregularity is extreme (type 1b).");
}

std::string FormatUse(float ratio) {
  const std::string text = Trim(FormatRatio(ratio));
  double shown = 0;
  if (GetEdition().strictRatioLimit || !ParseNumber(text, shown)) return text + " %";
  const size_t point = text.find('.');
  const int decimals = point == std::string::npos ? 0 : static_cast<int>(text.size() - point) - 1;
  return Format("%.*f %%", std::max(decimals - 2, 0), 100 * shown);
}
