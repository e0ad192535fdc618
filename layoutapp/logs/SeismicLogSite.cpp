// The part of the seismic log on the site.
#include "building/lateral/Discontinuity.h"
#include "building/site/SiteTexts.h"
#include "common/edition/Program.h"
#include "common/text/TextLists.h"
#include "layoutapp/logs/LogTable.h"
#include "layoutapp/logs/SeismicLogParts.h"

namespace {

// Lists values for the periods of the spectrum: "Sa(0.2) = 0.848; Sa(0.5) = 0.751".
template <class Get>
std::string ListByPeriod(const char* symbol, int periods, int decimals, Get get) {
  std::string text;
  for (int i = 0; i < periods; ++i)
    text += Format("%s%s(%.1f) = %.*f", i > 0 ? "; " : "", symbol, SpectralPeriods.at(static_cast<size_t>(i)), decimals,
                   get(i));
  return text + "\n";
}

std::string WriteNbcSite(const SeismicLogInput& log) {
  const WSeismicSite& site = log.site;
  const WSeismicData& data = site.GetData();
  const bool since2015 = log.settings.IsNbcAtLeast(2015), since2020 = log.settings.IsNbcAtLeast(2020);
  std::string text =
      Format("Importance category = %s\nImportance factor Ie = %.2f\nSite Class = %s\n",
             Trim(GetImportanceText(log.structure.site)), site.GetIe(), GetSiteClassText(data.siteClass));
  if (since2020) text += Format("Seismic Design Category = %s\n", site.GetCategoryText());
  const int periods = since2015 ? 5 : 4;
  text += ListByPeriod("Sa", periods, 3, [&](int i) { return site.GetSpectralValue(i); });
  if (since2015 && !since2020)
    text += ListByPeriod("F", periods, 3, [&](int i) { return site.GetSiteCoefficient(i); }) +
            Format("PGA = %.3f\n", data.PGA);
  if (!since2015) text += Format("Fa = %.2f; Fv = %.2f\n", site.GetFa(), site.GetFv());
  const StructuralSystem chosen = GetStructuralSystem(data);
  const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, chosen.material, chosen.row);
  if (IsPavrel() && system)
    text += Format("Material = %s\nStructural system = %s\nSFRS = %s\n", system->groupName,
                   GetListText("structural system", chosen.kind), system->name);
  return text;
}

// Names the studies of the site that ASCE 7-16 11.4.8 requires.
std::string WriteGroundMotionNote(const SeismicLogInput& log) {
  const WSeismicData& data = log.site.GetData();
  if (data.siteClass == SiteClass::F) return "Site response analysis from 21.1 required to determine Fa and Fv\n";
  const float ss = log.site.GetSpectralValue(0), s1 = log.site.GetSpectralValue(2);
  const bool soft = data.siteClass == SiteClass::D || data.siteClass == SiteClass::E;
  const bool studyFa = data.enteredFa && data.siteClass == SiteClass::E && ss >= 1;
  const bool studyFv = data.enteredFv && ((soft && s1 >= 0.2f) || s1 > 0.6f);
  const auto name = [](bool Fa, bool Fv) { return Fa && Fv ? "Fa and Fv" : Fa ? "Fa" : "Fv"; };
  if (studyFa || studyFv)
    return Format("Ground motion hazard analysis from 21.2 required to determine %s\n", name(studyFa, studyFv));
  if (!data.enteredFa && !data.enteredFv) return {};
  return Format("Site-specific ground motion analysis from Chapter 21 was used to determine %s\n",
                name(data.enteredFa, data.enteredFv));
}

// Writes a site coefficient: in brackets if it is from the code, without them if it was entered.
std::string WriteCoefficient(const char* symbol, float value, bool entered) {
  return Format(entered ? "%s = %.2f\n" : "(%s = %.2f)\n", symbol, value);
}

std::string WriteAsceSite(const SeismicLogInput& log) {
  const WSeismicSite& site = log.site;
  const WSeismicData& data = site.GetData();
  return Format("Risk %s\n%s\nSite class %s\n", Trim(GetImportanceText(log.structure.site)),
                GetIrregularityReport(data, DescribeShape(log.structure, log.settings)),
                GetSiteClassText(data.siteClass)) +
         Format("S1 = %.3f,  ", site.GetSpectralValue(2)) + WriteCoefficient("Fv", site.GetFv(), data.enteredFv) +
         Format("SS = %.3f,  ", site.GetSpectralValue(0)) + WriteCoefficient("Fa", site.GetFa(), data.enteredFa) +
         Format("Seismic Design Category %s\n", site.GetCategoryText());
}

std::string WriteUbcSite(const SeismicLogInput& log) {
  constexpr int nearSourceZone = 5;  // index of seismic zone 4 in the list of zones
  const WSeismicData& data = log.site.GetData();
  std::string text =
      Format("Risk %s\nSeismic zone %s;   Soil profile %s;   ( Cv = %.2f, Ca = %.2f )\n",
             Trim(GetImportanceText(log.structure.site)), GetListText("seismic zone", data.zone),
             GetSiteClassText(data.siteClass), log.site.GetCv().value_or(0), log.site.GetCa().value_or(0));
  if (data.zone != nearSourceZone) return text;
  constexpr float kilometresPerMile = 1.609344f;
  const float distance = log.site.GetSourceKilometres() / (IsMetric() ? 1 : kilometresPerMile);
  return text + Format("Seismic source type %s;  Distance to Source = %.2f %s\n",
                       GetListText("seismic source", data.sourceType), distance, IsMetric() ? "km" : "miles");
}

}  // namespace

std::string WriteSeismicSiteData(const SeismicLogInput& log) {
  const WSeismicData& data = log.site.GetData();
  std::string text = "\nSITE INFORMATION\n";
  switch (data.standard) {
    case LoadStandard::Asce7: text += WriteAsceSite(log); break;
    case LoadStandard::UBC: text += WriteUbcSite(log); break;
    case LoadStandard::NBC: text += WriteNbcSite(log); break;
  }
  text += data.periodByProgram ? "Ta: Calculated - refer to Equations and to Base Shear table, below\n"
                               : "Ta: User override - refer to Base Shear tables below\n";
  text += IsUSA() ? "R: Refer to Base Shear table below\n" : "Rd, Ro: Refer to Base Shear table below\n";
  if (data.standard == LoadStandard::Asce7) text += WriteGroundMotionNote(log);
  return text + "\n";
}
