#include "building/generation/seismic/SeismicLimits.h"

#include <algorithm>

#include "building/generation/seismic/SystemFactors.h"
#include "building/lateral/FindingCode.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/BuildingQueries.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {
constexpr auto Failure = RunFinding::Severity::Failure, Note = RunFinding::Severity::Note;

std::string GetDirectionName(int direction) {
  return direction == 0 ? "N-S" : "E-W";
}

class Limits {
 public:
  explicit Limits(const SeismicBuilding& building)
      : building_(building), height_(GetHeightAboveBase(building.structure)) {}

  RunFindings Check() {
    if (building_.GetData().standard == LoadStandard::Asce7) CheckUS();
    if (building_.GetData().standard == LoadStandard::NBC) CheckCanada();
    return std::move(findings_);
  }

 private:
  void Add(FindingCode code, std::string subject, std::vector<float> values = {}) {
    RunFinding finding;
    finding.code = code;
    finding.severity = Failure;
    finding.values = std::move(values);
    finding.subject = std::move(subject);
    AddFinding(findings_, std::move(finding));
  }

  void CompareHeight(std::string system, float limit) {
    if (IsUSA() || building_.settings.IsNbcAtLeast(2020))
      system += ", seismic category " + building_.site.GetCategoryText();
    if (limit <= 0)
      Add(FindingCode::SystemNotPermitted, system);
    else if (height_ > limit && !AreEqual(height_, limit))
      Add(FindingCode::HeightLimitExceeded, system, {height_, limit});
  }

  // Reports an entered reduction factor that is greater than the code permits for the materials of the walls. The
  // engineer may have entered the factor of another structural system.
  void CompareReduction(int direction, const char* symbol, float reduction, float greatest, bool mixed = false) {
    if (reduction <= greatest || AreEqual(reduction, greatest)) return;
    Add(FindingCode::SystemNotPermitted,
        Format(
            "in the %s direction, %s = %.3g is entered for the site, but for walls of %s the code permits at most %.3g",
            GetDirectionName(direction), symbol, reduction, mixed ? "materials other than wood panels" : "wood panels",
            greatest));
  }

  // Reports an entered Cd that is too low for the entered R. ASCE 7 12.8.6: a storey drifts Cd times as far as under
  // the forces that R has reduced. If the entered R is lower than that of the code, Cd may be lower in the same ratio.
  void CompareAmplification(int direction, const SystemFactors& published) {
    const WSeismicData& data = building_.GetData();
    const auto index = static_cast<size_t>(direction);
    const float least = published.Cd * std::min(data.R.at(index) / published.R, 1.0f), Cd = data.Cd.at(index);
    if (Cd > least || AreEqual(Cd, least)) return;
    Add(FindingCode::SystemNotPermitted, Format("in the %s direction, Cd = %.3g is entered for the site, but with R = "
                                                "%.3g the code requires a Cd of at least %.3g for these walls",
                                                GetDirectionName(direction), Cd, data.R.at(index), least));
  }

  // Checks the seismic system, its height and its factors against ASCE 7 table 12.2-1.
  void CheckUS() {
    // Rows of ASCE 7 table 12.2-1 for walls with wood panels. The row after each
    // of them is for walls with other materials.
    constexpr int woodOfBearingWalls = 12, woodOfFrames = 22;
    const int category = building_.site.GetDesignCategory();
    if (category == 0) return;  // seismic design category A has no limits
    const bool frame = building_.GetData().system == FrameSystem::BuildingFrame;
    for (int direction : {0, 1}) {
      const bool mixed = HasOtherMaterials(building_.structure, building_.settings, direction);
      const int row = (frame ? woodOfFrames : woodOfBearingWalls) + (mixed ? 1 : 0);
      const SeismicSystem* system = FindSeismicSystem(LateralCode::US, frame ? 1 : 0, row);
      const auto index = static_cast<size_t>(category - 1);
      if (!system || index >= system->heightLimits.size() || !system->heightLimits[index])
        Add(FindingCode::NoPublishedValue, "height limit of the seismic system");
      else
        CompareHeight(system->name, *system->heightLimits[index] == NoHeightLimit
                                        ? NoHeightLimit
                                        : ToInternalLength(*system->heightLimits[index], Metric, Scale::Metre));
      const SystemFactors published = GetLightFrameFactors(building_.GetData().system, mixed);
      CompareReduction(direction, "R", building_.GetData().R.at(static_cast<size_t>(direction)), published.R, mixed);
      CompareAmplification(direction, published);
    }
    CheckEnteredIrregularities();
  }

  // Reports entered irregularities that ASCE 7 12.3.3.1 forbids, by their numbers in tables 12.3-1 and 12.3-2.
  void CheckEnteredIrregularities() {
    constexpr float extremeTorsion = 1, weakStorey = 5;
    const auto forbid = [&](FindingDetail detail, float number) {
      AddFinding(
          findings_,
          {.code = FindingCode::IrregularityForbidden, .severity = Failure, .values = {number}, .detail = detail});
    };
    switch (building_.site.GetIrregularityCase()) {
      case 1:
      case 3: forbid(FindingDetail::WeakStorey, weakStorey); break;
      case 2: forbid(FindingDetail::ExtremeTorsion, extremeTorsion); break;
      default: break;
    }
  }

  // Checks the seismic system, its height and its factors against NBC table 4.1.8.9 and 4.1.8.10.
  void CheckCanada() {
    // NBC 4.1.8.10 requires an Rd of at least 2 for post-disaster buildings, and since 2020 for those of high
    // importance.
    const Importance importance = building_.place.general.importance;
    const bool important = importance == Importance::PostDisaster ||
                           (importance == Importance::High && building_.settings.IsNbcAtLeast(2020));
    for (int direction : {0, 1}) {
      const float Rd = building_.site.GetRd(direction);
      if (!AdmitsDirection(building_, direction))
        Add(FindingCode::SystemNotPermitted,
            "in the " + GetDirectionName(direction) + " direction, a level has no shear walls with wood panels");
      if (building_.site.IsFrequentRun()) continue;
      constexpr int otherSystems = 4;
      const bool mixed = HasOtherMaterials(building_.structure, building_.settings, direction);
      const int row = Rd < 1.5f ? otherSystems : mixed ? CanadianSystem::WoodAndGypsum : CanadianSystem::WoodPanels;
      const StructuralSystem chosen = GetStructuralSystem(building_.GetData());
      const bool ofWood = chosen.material == CanadianSystem::Timber && chosen.row == CanadianSystem::WoodPanels;
      if (const SeismicSystem* system = ofWood ? FindSeismicSystem(LateralCode::NBC, CanadianSystem::Timber, row)
                                               : FindSeismicSystem(LateralCode::NBC, chosen.material, chosen.row))
        CompareHeight(system->name, building_.site.GetHeightLimit(*system));
      if (ofWood) CompareReduction(direction, "RdRo", Rd * building_.site.GetRo(direction), 3 * 1.7f);
      if (important && Rd < 2)
        Add(FindingCode::SystemNotPermitted,
            "in the " + GetDirectionName(direction) +
                " direction, Rd is below 2, the minimum for buildings of this importance");
    }
    if (IsHazardLow())
      AddFinding(findings_, {.code = FindingCode::SeismicNotRequired,
                             .severity = Note,
                             .detail = building_.settings.IsNbcAtLeast(2015) ? FindingDetail::SimplerMethod
                                                                             : FindingDetail::None});
  }

  // NBC 4.1.8.1: true if the hazard is so low that the edition of 2010 requires no seismic
  // loads, and later ones permit a simpler method.
  bool IsHazardLow() const {
    if (building_.settings.IsNbcAtLeast(2020)) return building_.site.GetDesignCategory() <= 2;
    if (!building_.settings.IsNbcAtLeast(2015)) return building_.site.GetDesignSpectrum().GetAt(0.2f) <= 0.12001f;
    const float factor = building_.site.GetIe() * building_.site.GetSiteClassFactor();
    return factor * building_.site.GetSpectralValue(0) < 0.16f && factor * building_.site.GetSpectralValue(3) < 0.03f;
  }

  const SeismicBuilding& building_;
  float height_;
  RunFindings findings_;
};
}  // namespace

RunFindings CheckSeismicLimits(const SeismicBuilding& building) {
  return Limits(building).Check();
}

bool AdmitsDirection(const SeismicBuilding& building, int direction) {
  const WLineOrientation orientation = direction == 0 ? WLineOrientation::ConstantX : WLineOrientation::ConstantY;
  const bool unitFactors = building.site.GetRd(direction) <= 1 && building.site.GetRo(direction) <= 1;
  return AllLevelsHaveWoodPanelWalls(building.structure, orientation) ||
         (building.settings.IsO86AtLeast(2014) && unitFactors);
}
