#include "connection/module/rivets/RivetMethod.h"

#include <algorithm>
#include <cmath>

#include "common/text/CodeTexts.h"
#include "connection/module/host/JointReport.h"
#include "connection/module/rivets/RivetChoices.h"
#include "connection/module/rivets/RivetReport.h"
#include "connection/module/rivets/RivetTables.h"
#include "connection/module/rivets/RivetTexts.h"
#include "platform/core/Profile.h"

JointRefusal CheckRivetedMember(const RivetTask& task) {
  constexpr float ThinnestTimber = 64, ThinnestPlate = 3, SizeStep = 0.1f;
  const IMember& member = task.member;
  const auto refuse = [&](int text) {
    return ModuleMessage{Headline::InvalidMethod, JointReport(task.settings).Clause(ModuleText(text))};
  };
  if (member.isBuiltUp) return refuse(RivetText::BuiltUp);
  if (member.materialType == MaterialType::SCL) return refuse(RivetText::NotForSCL);
  // O86 12.7.1 requires timber of at least 64 mm. Sawn timber of 2-1/2 in, which is 63.5 mm, counts as that thick.
  if (!member.IsGlulam() && std::round(member.breadth + 0.01f) < ThinnestTimber)
    return refuse(RivetText::TimberTooThin);
  if (GetPenetration(RivetLengths[0], ThinnestPlate) > task.GetMaxPenetration() + SizeStep)
    return refuse(RivetText::MemberTooThin);
  if (GetMaterialFactorH(member) == 0)
    return Refuse(Headline::InvalidMethod, RivetText::NoFactorH, member.name, member.speciesName, member.materialName);
  return {};
}

void RivetMethod::TransferResultsToDetails() {
  details_ = selection_.layout;
}

std::unique_ptr<DetailsChoices> RivetMethod::MakeChoices() {
  return MakeRivetChoices(*this);
}

float RivetMethod::ReadPreferredLength(const char* section, float missing, float otherwise) const {
  const auto length =
      static_cast<float>(GetSettings().profile->GetInt(section, "RivetLength", static_cast<int>(missing)));
  return std::ranges::count(RivetLengths, length) != 0 ? length : otherwise;
}

JointRefusal RivetMethod::Adopt(RivetSelection selection, const DetailsNeeds& needs) {
  if (selection.refusal)
    return Refuse(selection.refusal->headline, RivetText::OfPlates, GetPlateName(),
                  RenumberClauses(selection.refusal->detail, GetSettings().editionYear));
  selection_ = std::move(selection);
  const IMember& member = GetMainMember();
  outcome = {.selectionAdequate = selection_.adequate,
             .checkOnly = details_.IsComplete(needs),
             .factors = {.duration = GetLoadDurationFactorByCode(member.duration),
                         .service = GetServiceFactor(member),
                         .treatment = member.GetTreatmentFactor(),
                         .sidePlate = GetPlateThicknessFactorJY(selection_.layout.plateThickness),
                         .material = GetMaterialFactorH(member)}};
  if (selection_.shear) outcome.factors.shear = GetShearServiceFactor(member);
  return {};
}

void RivetMethod::WriteStandards(JointReport& report) const {
  constexpr int Indent = 6;
  report.Line(Indent, RivetText::Galvanized);
  report.Line(0, RivetText::Standard);
}

void RivetMethod::WriteResistance(JointReport& report, int indent) const {
  WriteRivetResults(report, indent, GetTask(), selection_);
}

void RivetMethod::WriteFailure(JointReport& report) const {
  IMethod::WriteFailure(report);
  WriteRivetWarnings(report, GetPlateName(), selection_);
}
