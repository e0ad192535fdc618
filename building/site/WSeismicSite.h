#pragma once
// Seismic values that the codes derive from the entries of a site. Periods in seconds, accelerations in g.
#include <optional>

#include "building/site/SeismicSystems.h"
#include "building/site/WBuildingSite.h"

// The design spectrum S(T) of NBC: points between which values are interpolated.
struct DesignSpectrum {
  std::array<float, 5> periods{};
  std::array<float, 5> accelerations{};
  bool plateauFromHalfSecond = false;  // S(0.5) is greater than S(0.2), and replaces it
  bool logLog = false;

  float GetAt(float period) const;
  float GetRatio() const { return accelerations.front() / accelerations.back(); }  // S(0.2) / S(5.0)
};

// F(T) of NBC 2015. Also the two entries of SpectralPeriods between which it
// was interpolated: their indices and values.
struct SiteCoefficient {
  float F = 0;
  std::array<int, 2> periods{};
  std::array<float, 2> values{};
};

struct HeightCheck {
  bool within = true;
  float height = 0, limit = NoHeightLimit;  // stored units; limit 0: the system isn't permitted
};

// Canada: the system that resists earthquakes, with the numbers of SeismicSystem.
struct StructuralSystem {
  int material = CanadianSystem::Timber, kind = CanadianSystem::Walls, row = CanadianSystem::WoodPanels;

  bool HasWalls() const { return kind == CanadianSystem::CoupledWalls || kind == CanadianSystem::Walls; }
};
// Returns the system that the user has chosen; wood panels if none was chosen.
StructuralSystem GetChosenSystem(const WSeismicData& data);
// Returns the system that counts: the chosen one in Pavrel, otherwise wood panels.
StructuralSystem GetStructuralSystem(const WSeismicData& data);

// Derives the seismic values of a site. Keeps references to `site` and `settings`, which must outlive it.
class WSeismicSite {
 public:
  WSeismicSite(const WBuildingSite& site, const LayoutDesignSettings& settings, SeismicRun run = SeismicRun::Design);

  const WSeismicData& GetData() const { return data_; }
  bool IsFrequentRun() const { return data_.standard == LoadStandard::NBC && run_ == SeismicRun::Frequent; }
  // Return the entered factors. The more frequent earthquake has Rd 1.3, and Ro and Ie 1.
  float GetRd(int direction) const;
  float GetRo(int direction) const;
  float GetIe() const;                      // importance factor of NBC; 0 in the US
  float GetImportanceFactorByCode() const;  // importance factor by the site's load standard
  float GetSpectralValue(int type) const;   // Sa; `type`: index in SpectralPeriods; US: 0 Ss, 2 S1

  float GetFa() const;
  float GetFv() const;
  float GetSiteCoefficient(int period) const;  // F(T); `period`: index in SpectralPeriods
  SiteCoefficient GetSiteCoefficientAt(float T) const;
  float GetPGAref() const;
  DesignSpectrum GetDesignSpectrum() const;
  // Return the factor for higher modes (Mv), and that for the overturning moment at the base (J).
  // `structuralSystem` as in FindSeismicSystems.
  float GetMv(float Ta, int structuralSystem) const;
  float GetJ(float Ta, int structuralSystem) const;

  // Values for the US.
  float GetUnlimitedSDS() const;
  // Returns SDS. `regular`: true for a low regular building, whose SDS may be limited.
  float GetSDS(bool regular) const;
  float GetSD1() const;
  float GetCu() const;  // factor on the approximate period for the upper limit of the period

  // UBC: return Ca and Cv, or nothing if the value has to be determined for the site itself.
  std::optional<float> GetCa() const;
  std::optional<float> GetCv() const;
  float GetSourceKilometres() const;

  // Returns the seismic design category: in the US 0 to 5 for A to F, by NBC 1 to 4.
  int GetDesignCategory() const;
  std::string GetCategoryText() const;
  float GetIeFaSa() const;
  bool IsLowSeismic() const;
  bool IsHighSeismic() const;
  bool IsVeryHighSeismic() const;
  float GetSiteClassFactor() const;

  float GetHeightLimit(const SeismicSystem& system) const;  // greatest height by NBC, in stored units
  HeightCheck CheckHeightLimit(float height, const SeismicSystem& system) const;

  // Returns the case of ASCE 7 table 12.6 by which irregularities forbid or restrict the building; 0 if there is none.
  // `torsion`: whether the storeys' forces show extreme torsion; nothing if these weren't computed.
  int GetIrregularityCase(std::optional<bool> torsion = {}) const;

 private:
  int GetHazardLevel() const;  // returns an index in SeismicSystem::heightLimits
  float GetMv2010(float Ta, int structuralSystem) const;
  std::optional<float> GetUbc(bool velocity) const;

  const WBuildingSite& site_;
  const WSeismicData& data_;
  const LayoutDesignSettings& settings_;
  SeismicRun run_;
};

// Defaults for a new site, or for a site whose code has changed.
float GetDefaultR(const WBuildingSite& site);
float GetDefaultRo(const WBuildingSite& site);
float GetDefaultIe(Importance importance);
// US: R and Cd of light-frame walls. `low`: the walls have other materials than
// wood panels, for which both factors are low.
struct SystemFactors {
  float R = 0, Cd = 0;
};
SystemFactors GetLightFrameFactors(FrameSystem system, bool low);
