#pragma once
// What the codes make of a site's seismic entries. Periods in seconds, accelerations in g.
#include <optional>

#include "building/site/SeismicSystems.h"
#include "building/site/WBuildingSite.h"

// NBC S(T): points between which it is interpolated.
struct DesignSpectrum {
  std::array<float, 5> periods{};
  std::array<float, 5> accelerations{};
  bool plateauFromHalfSecond = false;  // S(0.2) is the larger value of 0.5 s
  bool logLog = false;

  float GetAt(float period) const;
  float GetRatio() const { return accelerations.front() / accelerations.back(); }  // S(0.2) / S(5.0)
};

// F(T) of NBC 2015, with the two entries of SpectralPeriods between which it lies.
struct SiteCoefficient {
  float F = 0;
  std::array<int, 2> periods{};
  std::array<float, 2> values{};
};

struct HeightCheck {
  bool within = true;
  float height = 0, limit = NoHeightLimit;  // stored units; 0: the system is not permitted
};

// Canada: what the building resists earthquakes with, as in SeismicSystem.
struct StructuralSystem {
  int material = CanadianSystem::Timber, kind = CanadianSystem::Walls, row = CanadianSystem::WoodPanels;

  bool HasWalls() const { return kind == CanadianSystem::CoupledWalls || kind == CanadianSystem::Walls; }
};
StructuralSystem GetChosenSystem(const WSeismicData& data);      // wood panels where none was chosen
StructuralSystem GetStructuralSystem(const WSeismicData& data);  // only Pavrel's buildings can have others than these

// The site, the settings that name the editions, and the earthquake of the run must outlive it.
class WSeismicSite {
 public:
  WSeismicSite(const WBuildingSite& site, const LayoutDesignSettings& settings, SeismicRun run = SeismicRun::Design);

  const WSeismicData& GetData() const { return data_; }
  bool IsFrequentRun() const { return data_.standard == LoadStandard::NBC && run_ == SeismicRun::Frequent; }
  // As entered; a more frequent earthquake is met with Rd 1.3, Ro and Ie 1.
  float GetRd(int direction) const;
  float GetRo(int direction) const;
  float GetIe() const;                      // NBC; 0 in the US
  float GetImportanceFactorByCode() const;  // of the site's standard
  float GetSpectralValue(int type) const;   // Sa by SpectralPeriods; US: 0 Ss, 2 S1

  float GetFa() const;
  float GetFv() const;
  float GetSiteCoefficient(int period) const;  // F of SpectralPeriods
  SiteCoefficient GetSiteCoefficientAt(float T) const;
  float GetPGAref() const;
  DesignSpectrum GetDesignSpectrum() const;
  // Higher modes, and the base's overturning moment, for a structural system of FindSeismicSystems.
  float GetMv(float Ta, int structuralSystem) const;
  float GetJ(float Ta, int structuralSystem) const;

  // US.
  float GetUnlimitedSDS() const;
  float GetSDS(bool regular) const;  // low regular buildings need not count more than 1
  float GetSD1() const;
  float GetCu() const;  // by which the approximate period may be exceeded

  // UBC; none where it is found for the site itself.
  std::optional<float> GetCa() const;
  std::optional<float> GetCv() const;
  float GetSourceKilometres() const;

  // How strong the earthquakes are. US: 0 to 5 for A to F; NBC: 1 to 4.
  int GetDesignCategory() const;
  std::string GetCategoryText() const;
  float GetIeFaSa() const;
  bool IsLowSeismic() const;
  bool IsHighSeismic() const;
  bool IsVeryHighSeismic() const;
  float GetSiteClassFactor() const;

  float GetHeightLimit(const SeismicSystem& system) const;  // NBC, stored units
  HeightCheck CheckHeightLimit(float height, const SeismicSystem& system) const;

  // ASCE 7 table 12.6: 0 none, else the case that rules the building out or restricts it. `torsion`: what the storeys'
  // forces show, where they were found.
  int GetIrregularityCase(std::optional<bool> torsion = {}) const;

 private:
  int GetHazardLevel() const;  // of the height limits
  float GetMv2010(float Ta, int structuralSystem) const;
  std::optional<float> GetUbc(bool velocity) const;

  const WBuildingSite& site_;
  const WSeismicData& data_;
  const LayoutDesignSettings& settings_;
  SeismicRun run_;
};

// What a new site, or one of another code, starts with.
float GetDefaultR(const WBuildingSite& site);
float GetDefaultRo(const WBuildingSite& site);
float GetDefaultIe(Importance importance);
// US: R and Cd of light-framed walls, of other materials than wood panels where R was low.
struct SystemFactors {
  float R = 0, Cd = 0;
};
SystemFactors GetLightFrameFactors(FrameSystem system, bool low);
