#include "building/site/WSeismicSite.h"

#include <algorithm>

#include "building/site/SiteTables.h"
#include "common/edition/Program.h"
#include "common/units/Numerics.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float hazardTolerance = 1e-5f;
enum : int { Sa02, Sa05, Sa10, Sa20, Sa50 };

// Returns how many of the limits are at most as high as `value`.
template <size_t size>
int CountReached(float value, const std::array<float, size>& limits) {
  return static_cast<int>(
      std::ranges::count_if(limits, [&](float limit) { return value >= limit || AreEqual(value, limit); }));
}

float PeriodUpTo(float Ta, int structuralSystem) {
  const bool walls = structuralSystem == 1 || structuralSystem == 3;
  return std::min(Ta, walls ? 4.0f : 2.0f);
}

}  // namespace

// Returns the chosen system, or wood panels if the user has chosen none. If the numbers of the system are
// all 0, the user has chosen either no system or the first one of the table. The first one counts as
// chosen only if the site has its R or Ro.
StructuralSystem GetChosenSystem(const WSeismicData& data) {
  const StructuralSystem chosen{data.material, data.structuralSystem[0], data.systemRow};
  const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, chosen.material, chosen.row);
  if (!system) return {};
  const bool first = chosen.material == 0 && chosen.kind == 0 && chosen.row == 0;
  const bool own = AreEqual(system->R, data.R[0]) || AreEqual(system->overstrength, data.overstrength[0]);
  return first && !own ? StructuralSystem() : chosen;
}

StructuralSystem GetStructuralSystem(const WSeismicData& data) {
  return IsCanada() && IsPavrel() ? GetChosenSystem(data) : StructuralSystem();
}

float DesignSpectrum::GetAt(float period) const {
  return InterpolateTable(period, periods, accelerations, logLog ? TableScale::LogLog : TableScale::Linear);
}

WSeismicSite::WSeismicSite(const WBuildingSite& site, const LayoutDesignSettings& settings, SeismicRun run)
    : site_(site), data_(site.seismic), settings_(settings), run_(run) {}

float WSeismicSite::GetRd(int direction) const {
  return IsFrequentRun() ? 1.3f : data_.R.at(static_cast<size_t>(direction));
}

float WSeismicSite::GetRo(int direction) const {
  return IsFrequentRun() ? 1.0f : data_.overstrength.at(static_cast<size_t>(direction));
}

float WSeismicSite::GetIe() const {
  return data_.standard != LoadStandard::NBC ? 0 : IsFrequentRun() ? 1 : data_.Ie;
}

// Returns the importance factor by ASCE 7 table 1.5-2 or UBC table 16-K.
float WSeismicSite::GetImportanceFactorByCode() const {
  constexpr std::array<float, 5> asce{1, 1, 1.25f, 1.5f, 1.25f}, ubc{1, 1, 1, 1.25f, 1.25f};
  const size_t category = std::min<size_t>(static_cast<size_t>(site_.general.importance), asce.size() - 1);
  switch (data_.standard) {
    case LoadStandard::Asce7: return asce[category];
    case LoadStandard::UBC: return ubc[category];
    case LoadStandard::NBC: return GetIe();
  }
  return 0;
}

float WSeismicSite::GetSpectralValue(int type) const {
  return (IsFrequentRun() ? data_.frequentAcceleration : data_.acceleration).at(static_cast<size_t>(type));
}

float WSeismicSite::GetFa() const {
  return settings_.IsNbcAtLeast(2015) ? GetSiteCoefficient(Sa02) : data_.Fa;
}
float WSeismicSite::GetFv() const {
  return settings_.IsNbcAtLeast(2015) ? GetSiteCoefficient(Sa10) : data_.Fv;
}

float WSeismicSite::GetSiteCoefficient(int period) const {
  return data_.siteClass == SiteClass::F ? data_.F.at(static_cast<size_t>(period))
                                         : GetSiteF(data_.siteClass, period, GetPGAref());
}

SiteCoefficient WSeismicSite::GetSiteCoefficientAt(float T) const {
  std::array<float, 5> F{};
  for (int i = 0; i < 5; ++i) F[static_cast<size_t>(i)] = GetSiteCoefficient(i);
  const auto exact = std::ranges::find_if(SpectralPeriods, [&](float period) { return AreEqual(period, T); });
  const auto above = std::ranges::upper_bound(SpectralPeriods, T);
  const auto index = [](auto at) { return static_cast<int>(at - SpectralPeriods.begin()); };
  int low = 0, high = 0;
  if (exact != SpectralPeriods.end())
    low = high = index(exact);
  else if (above == SpectralPeriods.end())
    low = high = index(above) - 1;
  else if (above != SpectralPeriods.begin())
    low = index(above) - 1, high = index(above);
  if (low == 0 && high == 0 && GetDesignSpectrum().plateauFromHalfSecond) low = high = 1;
  return {InterpolateTable(T, SpectralPeriods, F),
          {low, high},
          {F[static_cast<size_t>(low)], F[static_cast<size_t>(high)]}};
}

// Returns the reference value of the peak ground acceleration, NBC 4.1.8.4.(4).
float WSeismicSite::GetPGAref() const {
  constexpr float steadyRatio = 2, share = 0.8f;
  if (data_.PGA == 0) return 0;
  const float ratio = GetSpectralValue(Sa02) / data_.PGA;
  return ratio > steadyRatio || AreEqual(ratio, steadyRatio) ? data_.PGA : share * data_.PGA;
}

// Returns the design spectrum by NBC 4.1.8.4.(7), (9) of 2015 and (6) of 2020.
DesignSpectrum WSeismicSite::GetDesignSpectrum() const {
  std::array<float, 5> S{};
  for (int i = 0; i < 5; ++i) S[static_cast<size_t>(i)] = GetSpectralValue(i);
  if (!settings_.IsNbcAtLeast(2015)) {
    const float Fa = GetFa(), Fv = GetFv();
    return {{0.2f, 0.5f, 1, 2, 4},
            {Fa * S[Sa02], std::min(Fv * S[Sa05], Fa * S[Sa02]), Fv * S[Sa10], Fv * S[Sa20], Fv * S[Sa20] / 2}};
  }
  const bool is2020 = settings_.IsNbcAtLeast(2020);
  if (!is2020) {
    for (int i = 0; i < 5; ++i) S[static_cast<size_t>(i)] *= GetSiteCoefficient(i);
  }
  const bool fromHalfSecond = S[Sa05] > S[Sa02];
  S[Sa02] = std::max(S[Sa02], S[Sa05]);
  return {SpectralPeriods, S, fromHalfSecond, is2020 && settings_.logLogSpectrum};
}

// Returns the factor Mv for higher modes. NBC table 4.1.8.11, note: between two
// periods the product S(T) Mv is interpolated.
float WSeismicSite::GetMv(float Ta, int structuralSystem) const {
  if (!settings_.IsNbcAtLeast(2015)) return GetMv2010(Ta, structuralSystem);
  Ta = PeriodUpTo(Ta, structuralSystem);
  const DesignSpectrum spectrum = GetDesignSpectrum();
  const auto at = [&](size_t row) {
    return GetMvAt(structuralSystem, static_cast<PeriodRow>(row), spectrum.GetRatio(), settings_.nbcEdition);
  };
  if (!(Ta > FactorPeriods.front())) return at(0);
  const auto above = static_cast<size_t>(std::ranges::lower_bound(FactorPeriods, Ta) - FactorPeriods.begin());
  if (Ta == FactorPeriods.at(above)) return at(above);
  const auto product = [&](size_t row) { return spectrum.GetAt(FactorPeriods[row]) * at(row); };
  const float low = FactorPeriods[above - 1], share = (Ta - low) / (FactorPeriods[above] - low);
  return (product(above - 1) + share * (product(above) - product(above - 1))) / spectrum.GetAt(Ta);
}

// Returns the factor J for the overturning moment at the base. NBC table 4.1.8.11, note: J is interpolated linearly,
// whatever the interpolation of the spectrum.
float WSeismicSite::GetJ(float Ta, int structuralSystem) const {
  if (structuralSystem == 1 || structuralSystem == 3) Ta = PeriodUpTo(Ta, structuralSystem);
  const float ratio = GetDesignSpectrum().GetRatio();
  std::array<float, 4> J{};
  for (size_t row = 0; row < J.size(); ++row)
    J[row] = GetJAt(structuralSystem, static_cast<PeriodRow>(row), ratio, settings_.nbcEdition);
  return InterpolateTable(Ta, FactorPeriods, J);
}

// Returns the factor Mv for higher modes by NBC 2010 table 4.1.8.11. The columns are for Ta up to 1 s, of 2 s, and from
// 4 s. The first half is for Sa(0.2) / Sa(2.0) below 8, the second for ratios from 8.
float WSeismicSite::GetMv2010(float Ta, int structuralSystem) const {
  using Row = std::array<float, 3>;
  constexpr std::array<std::array<Row, 5>, 2> table{
      {{{{1, 1, 2}, {1, 1, 1}, {1, 1, 2}, {1, 1.2f, 1.6f}, {1, 1.2f, 2}}},
       {{{1, 1.2f, 2}, {1, 1.2f, 1.2f}, {1, 1.5f, 2}, {1, 2.2f, 3}, {1, 2.2f, 2}}}}};
  constexpr float steepSpectrum = 8;
  const bool steep = GetSpectralValue(Sa02) >= steepSpectrum * GetSpectralValue(Sa20);
  const Row& Mv = table[steep ? 1 : 0][static_cast<size_t>(std::clamp(structuralSystem, 0, 4))];
  const bool walls = structuralSystem == 1 || structuralSystem == 3;
  if (Ta <= 1) return Mv[0];
  if (Ta == 2 || (Ta > 2 && !walls)) return Mv[1];
  if (Ta >= 4) return Mv[2];
  const DesignSpectrum spectrum = GetDesignSpectrum();
  const size_t low = Ta < 2 ? 0 : 1;
  const float from = Ta < 2 ? 1 : 2, to = 2 * from;
  const float first = spectrum.GetAt(from) * Mv[low], second = spectrum.GetAt(to) * Mv[low + 1];
  return (first + (Ta - from) / (to - from) * (second - first)) / spectrum.GetAt(Ta);
}

// Returns SDS by ASCE 7 11.4.5, without the limit of 12.8.1.3 for low regular buildings.
float WSeismicSite::GetUnlimitedSDS() const {
  return GetFa() * GetSpectralValue(Sa02) * 2 / 3;
}
float WSeismicSite::GetSDS(bool regular) const {
  constexpr float leastShare = 0.7f;
  const float SDS = GetUnlimitedSDS();
  return regular ? std::min(SDS, std::max(leastShare * SDS, 1.0f)) : SDS;
}
float WSeismicSite::GetSD1() const {
  return GetFv() * GetSpectralValue(Sa10) * 2 / 3;
}
// Returns Cu of ASCE 7 table 12.8-1.
float WSeismicSite::GetCu() const {
  constexpr std::array<float, 6> SD1{0.05f, 0.1f, 0.15f, 0.2f, 0.3f, 0.4f}, Cu{1.7f, 1.7f, 1.6f, 1.5f, 1.4f, 1.4f};
  return InterpolateTable(GetSD1(), SD1, Cu);
}

float WSeismicSite::GetSourceKilometres() const {
  return FromInternalLength(data_.sourceDistance, Metric, Scale::Kilometre);
}

std::optional<float> WSeismicSite::GetUbc(bool velocity) const {
  constexpr int nearSourceZone = 5;
  if (data_.siteClass == SiteClass::F) {
    const float entered = velocity ? data_.Cv : data_.Ca;
    return entered > 0 ? std::optional(entered) : std::nullopt;
  }
  const UbcCoefficient which = velocity ? UbcCoefficient::Cv : UbcCoefficient::Ca;
  const std::optional<float> coefficient = GetUbcCoefficient(which, data_.zone, data_.siteClass);
  if (!coefficient || data_.zone != nearSourceZone) return coefficient;
  const std::optional<float> factor = GetNearSourceFactor(which, data_.sourceType, GetSourceKilometres());
  return factor ? std::optional(*coefficient * *factor) : std::nullopt;
}
std::optional<float> WSeismicSite::GetCa() const {
  return GetUbc(false);
}
std::optional<float> WSeismicSite::GetCv() const {
  return GetUbc(true);
}

// Returns the seismic design category by ASCE 7 tables 11.6-1 and 11.6-2 or NBC 2020 table 4.1.8.5.-B.
int WSeismicSite::GetDesignCategory() const {
  // The category follows from the design earthquake, not from the more frequent one.
  if (IsFrequentRun()) return WSeismicSite(site_, settings_).GetDesignCategory();
  enum : int { A, B, C, D, E, F };
  if (settings_.IsNbcAtLeast(2020)) {
    const DesignSpectrum S = GetDesignSpectrum();
    const float Ie = GetIe(), strong = Ie * S.accelerations[Sa02], slow = Ie * S.accelerations[Sa10];
    const int byStrong = CountReached(strong, std::array{0.2f, 0.35f}) + (strong > 0.75f + hazardTolerance ? 1 : 0);
    const int bySlow = CountReached(slow, std::array{0.1f, 0.2f}) + (slow > 0.3f + hazardTolerance ? 1 : 0);
    return 1 + std::max(byStrong, bySlow);
  }
  const bool essential = site_.general.importance == Importance::PostDisaster;
  constexpr float nearFault = 0.75f;
  if (GetSpectralValue(Sa10) >= nearFault) return essential ? F : E;
  const int category = std::max(CountReached(GetUnlimitedSDS(), std::array{0.167f, 0.33f, 0.5f}),
                                CountReached(GetSD1(), std::array{0.067f, 0.133f, 0.2f}));
  return essential && (category == B || category == C) ? category + 1 : category;
}

std::string WSeismicSite::GetCategoryText() const {
  const int category = GetDesignCategory();
  return settings_.IsNbcAtLeast(2020) ? "SC" + std::to_string(category)
                                      : std::string(1, static_cast<char>('A' + category));
}

float WSeismicSite::GetIeFaSa() const {
  return GetIe() * GetFa() * GetSpectralValue(Sa02);
}
bool WSeismicSite::IsLowSeismic() const {
  return settings_.IsNbcAtLeast(2020) ? GetDesignCategory() == 1 : GetIeFaSa() + hazardTolerance < 0.2f;
}
bool WSeismicSite::IsHighSeismic() const {
  return settings_.IsNbcAtLeast(2020) ? GetDesignCategory() >= 3 : GetIeFaSa() + hazardTolerance >= 0.35f;
}
bool WSeismicSite::IsVeryHighSeismic() const {
  return settings_.IsNbcAtLeast(2020) ? GetDesignCategory() == 4 : GetIeFaSa() + hazardTolerance > 0.75f;
}

float WSeismicSite::GetSiteClassFactor() const {
  switch (data_.siteClass) {
    case SiteClass::D: return 1.6f;
    case SiteClass::E:
    case SiteClass::F: return 2.8f;
    default: return 1;
  }
}

int WSeismicSite::GetHazardLevel() const {
  if (settings_.IsNbcAtLeast(2020)) return std::clamp(GetDesignCategory() - 1, 0, 3);
  const float hazard = GetIeFaSa();
  return hazard < 0.2f ? 0 : hazard < 0.35f ? 1 : hazard <= 0.75f ? 2 : 3;
}

// Returns the height limit of the system by NBC table 4.1.8.9. The limits of the last column also
// apply if the acceleration at 1 s is high.
float WSeismicSite::GetHeightLimit(const SeismicSystem& system) const {
  constexpr float strongAtOneSecond = 0.3f, conventionalSteelOfAssemblies = 15;
  const auto& limits = system.heightLimits;
  if (limits.size() != 4) return NoHeightLimit;
  float metres = limits[static_cast<size_t>(GetHazardLevel())].value_or(0);
  if (!settings_.IsNbcAtLeast(2020) && GetIe() * GetFv() * GetSpectralValue(Sa10) > strongAtOneSecond)
    metres = std::min(metres, limits.back().value_or(0));
  const bool conventional = system.group == CanadianSystem::Steel && system.row == CanadianSystem::ConventionalSteel;
  if (conventional && site_.general.importance == Importance::High && metres != NoHeightLimit)
    metres = std::min(metres, conventionalSteelOfAssemblies);
  return metres == NoHeightLimit ? metres : ToInternalLength(metres, Metric, Scale::Metre);
}

HeightCheck WSeismicSite::CheckHeightLimit(float height, const SeismicSystem& system) const {
  const float limit = GetHeightLimit(system);
  return {limit > 0 && height <= limit + hazardTolerance, height, limit};
}

int WSeismicSite::GetIrregularityCase(std::optional<bool> torsion) const {
  enum : int { D = 3, E = 4, F = 5 };
  const auto has = [&](SiteIrregularity which) { return data_.HasIrregularity(which); };
  const bool entered = has(SiteIrregularity::ExtremeTorsional) && !(torsion && data_.torsionByProgram);
  const bool extremeTorsion = entered || torsion.value_or(false);
  const bool extremeWeak = has(SiteIrregularity::ExtremeWeakStorey), weak = has(SiteIrregularity::WeakStorey);
  const int category = GetDesignCategory();
  if (category == D) return extremeWeak ? 1 : 0;
  if (category != E && category != F) return 0;
  if (extremeTorsion && !extremeWeak && !weak) return 2;
  return extremeTorsion || extremeWeak || weak ? 3 : 0;
}

// Returns R and Cd of light-frame walls by ASCE 7 table 12.2-1, which has bearing walls and building frames.
SystemFactors GetLightFrameFactors(FrameSystem system, bool low) {
  if (system == FrameSystem::BearingWall) return low ? SystemFactors{2, 2} : SystemFactors{6.5f, 4};
  return low ? SystemFactors{2.5f, 2.5f} : SystemFactors{7, 4.5f};
}

float GetDefaultR(const WBuildingSite& site) {
  const bool windByAsce = site.wind.method >= WWindMethod::AsceGeneral;
  switch (site.designCode) {
    case LateralCode::UBC: return 5.5f;
    case LateralCode::NBC: return 3;
    default: return windByAsce ? 6.5f : GetLightFrameFactors(site.seismic.system, true).R;
  }
}

float GetDefaultRo(const WBuildingSite& site) {
  return site.designCode == LateralCode::NBC ? 1.7f : 1;
}

// Returns the importance factor by NBC table 4.1.8.5.
float GetDefaultIe(Importance importance) {
  switch (importance) {
    case Importance::Low: return 0.8f;
    case Importance::High:
    case Importance::Hazardous: return 1.3f;
    case Importance::PostDisaster: return 1.5f;
    default: return 1;
  }
}
