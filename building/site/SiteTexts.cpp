#include "building/site/SiteTexts.h"

#include <array>

#include "common/text/TextLists.h"
#include "common/units/Units.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

int GetSiteKind(const WBuildingSite& site) {
  constexpr int windByAsce = 5;
  return site.wind.method >= WWindMethod::AsceGeneral ? windByAsce : static_cast<int>(site.designCode);
}

std::string GetDesignCodeText(const WBuildingSite& site, int nbcEdition) {
  return IsUSA() ? GetListText("design code", static_cast<int>(site.designCode))
                 : Format("National Building Code of Canada %d", nbcEdition);
}

std::string GetImportanceText(const WBuildingSite& site) {
  return GetListText(Format("importance %d", GetSiteKind(site)), static_cast<int>(site.general.importance));
}

std::string GetWindProcedureText(const LayoutDesignSettings& settings) {
  const WWindMethod method = settings.windMethod;
  if (settings.designCode == LateralCode::BOCA && method == WWindMethod::General) return "Velocity pressure method";
  const bool canadian = IsCanada() && method < WWindMethod::AsceGeneral;
  const char* list = !canadian                     ? "wind procedure US"
                     : settings.IsNbcAtLeast(2015) ? "wind procedure Canada 2015"
                                                   : "wind procedure Canada";
  return GetListText(list, static_cast<int>(method));
}

std::string GetOpeningsText(int openings, int nbcEdition, bool brief) {
  const char* list = nbcEdition >= 2015 ? (brief ? "openings 2015 short" : "openings 2015")
                     : IsUSA()          ? "openings US"
                                        : "openings Canada";
  return GetListText(list, openings);
}

std::string GetExposureText(const WBuildingSite& site) {
  constexpr int exposureLetter = 20345;
  if (site.wind.exposure < 0 || site.wind.exposure > 3) return "";
  return Format(LoadText(exposureLetter), std::string(1, static_cast<char>('A' + site.wind.exposure)));
}

std::string GetSeismicProcedureText(LoadStandard standard) {
  return GetListText("seismic procedure", static_cast<int>(standard));
}

std::string GetSystemText(FrameSystem system) {
  return GetListText("frame system", static_cast<int>(system));
}

std::string GetSiteClassText(SiteClass siteClass, bool named) {
  return GetListText(named ? "site class Canada" : "site class US", static_cast<int>(siteClass));
}

std::string GetIrregularityText(SiteIrregularity which) {
  return GetListText("site irregularity", static_cast<int>(which));
}

namespace {

using enum SiteIrregularity;

template <size_t size>
std::string ListIrregularities(const WSeismicData& data, const char* heading,
                               const std::array<SiteIrregularity, size>& kinds) {
  std::string lines;
  for (const SiteIrregularity kind : kinds) {
    const bool northSouth = data.HasIrregularity(kind, 0), eastWest = data.HasIrregularity(kind, 1);
    if (!northSouth && !eastWest) continue;
    const char* where = northSouth && eastWest ? "N-S, E-W" : northSouth ? "N-S" : "E-W";
    lines += Format("\n\t%s (%s)", GetIrregularityText(kind), where);
  }
  return lines.empty() ? lines : heading + lines;
}

}  // namespace

std::string GetIrregularityReport(const WSeismicData& data, const std::string& shape) {
  std::string system = ToLower(GetSystemText(data.system));
  if (!system.empty() && system.front() == 'b') system.front() = 'B';
  std::string report = Format("SFRS = %s structure\n%s", system, data.IsRegular() ? shape : "Irregular");
  if (IsCanada() || data.IsRegular()) return report;
  report +=
      ListIrregularities(data, "\nHorizontal Irregularities:", std::array{Torsional, ExtremeTorsional, PlanShape});
  report += ListIrregularities(
      data, "\nVertical Irregularities:", std::array{SoftStorey, WeakStorey, InPlaneOffset, ExtremeWeakStorey});
  return report;
}
