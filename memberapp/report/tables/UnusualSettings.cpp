#include "memberapp/report/tables/UnusualSettings.h"

#include <algorithm>

#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "memberapp/report/sections/MemberDescription.h"

void PrintUnusualSettings(const ReportInput& input, ReportSection& out) {
  if (!input.member.IsSteel() && !(IsUSA() && input.gravity.IsLRFD()))
    for (const std::string& line : DescribeCustomDurations(input.settings.analysis)) out.AddParagraph(line);

  const WGravityDesignSettings& gravity = input.gravity;
  const bool glulam = input.Is(MaterialType::Glulam), canada = IsCanada();
  const bool lumber = input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR) || input.Is(MaterialType::SCL);
  const bool hasPlies =
      std::ranges::any_of(input.member.results.candidates, [](const WProduct& product) { return product.plies > 1; });
  const std::pair<bool, const char*> settings[] = {
      {gravity.LuZeroMoment && !input.member.IsSteel(), "unsupported length Lu ends at points of zero moment"},
      {hasPlies && !TurnsPlyByPly(input), "lateral stability based on the full width of built-up members"},
      {canada && lumber && !gravity.CalculateKL, "KL = 1 where the bracing meets the prescriptive conditions of O86"},
      {canada && glulam && !gravity.GlulamCasebBeam,
       "shear of glulam based on the total load (Wr), also for beams below 2 m^3"},
      {canada && glulam && gravity.GlulamCasebBeam && !gravity.GlulamCasebGreaterThana,
       "shear of glulam based on Vr for all beams below 2 m^3"},
      {!canada && glulam && input.member.data.nonEdgeBonded, "laminations of several pieces are not edge bonded"},
      {!canada && gravity.IsLRFD() && input.settings.analysis.LRFDUsePt5Live && input.member.AllowsHalfLiveLoad(),
       "0.5 L in load combinations where L is the companion load (not permitted for garages or public assembly)"},
      {!canada && gravity.CaliforniaDsaCheck, "long-term deflection = 1.5(dead + 0.33 x live load deflection)"}};
  std::string text;
  const auto add = [&](const std::string& name) { text += (text.empty() ? "Settings: " : "; ") + name; };
  for (const auto& [applies, name] : settings)
    if (applies) add(name);
  const WMemberData& data = input.member.data;
  if (!canada && HasFireRetardantTreatment(input) && data.fireRetardantFactor > 0 && data.fireRetardantFactor < 1)
    add(Format("Cfrt = %.2f for the fire-retardant treatment", data.fireRetardantFactor));
  if (glulam && data.useMemberWidth)
    add("laminations of one piece, as wide as the member");
  else if (glulam && data.hasLaminationWidth)
    add("laminations of pieces up to " + Trim(FormatSizeText(data.laminationWidth, {.label = true})) + " wide");
  if (!text.empty()) out.AddParagraph(text + ".");
}
