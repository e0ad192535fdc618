#include "building/overturning/EndStudColumns.h"

#include <algorithm>

#include "building/framing/ServiceFactors.h"
#include "building/structure/GableHeight.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/UnitConversion.h"
#include "member/design/CandidateCheck.h"
#include "member/design/input/Preconditions.h"

namespace {
// Describes the end studs of a wall as a column. By TQR A.11.3, panels on one side of the wall are enough to prevent
// the studs from buckling in the plane of the wall.
DesignedMember DescribeStuds(const WShearWall& wall, float height, const LayoutDesignSettings& settings) {
  const bool sheathed = wall.sides[0].HasSheathing() || wall.sides[1].HasSheathing();
  DesignedMember studs;
  studs.service.usage = Usage::Column;
  studs.service.dryService = settings.IsDry(LayoutDesignSettings::InService);
  studs.service.temperature = static_cast<ServiceTemperature>(settings.temperatureRange);
  studs.service.fastener = BuiltUpFastener::Nailed;
  studs.service.length = height;
  studs.spans = {{.length = height}};
  studs.supports = {{}, {.location = height}};
  if (sheathed) studs.lateral.width = LateralSupport::Continuous;
  return studs;
}
}  // namespace

float GetColumnStrength(const LateralRun& run, const WShearWall& wall, float place, int studs) {
  const WProduct& stud = wall.studModel.data.product;
  if (!stud.GetSpecies() || !stud.GetGrade() || !stud.GetSection()) return 0;
  WAnalysis analysis;
  analysis.results.resize(1);
  analysis.results[0].durationFactor = run.canada ? 1.15f : 1.6f;
  DesignRun design;
  const float height = wall.GetHeight(WHeightOf::Lower) + GetRiseOfStuds(run.structure, wall, place);
  design.member = DescribeStuds(wall, height, run.Settings());
  design.catalogue = &GetMaterialData();
  design.analysis = &analysis;
  design.curves.resize(1);
  design.curves[0].spans = std::vector<SpanCurves>(1);
  design.curves[0].axialForce.loads = -1;
  design.gravity.Procedure = DesignProcedure::ASD;
  design.settings.ManualSelfWeight = true;

  CatalogueChoice choice(stud);
  choice.plies = studs;
  MemberDesignData found;
  if (!CurrentRules().CheckCombined(design, MakeCandidate(design, CurrentRules(), choice), 0, 0, found)) return 0;
  // Composite lumber has design values for dry service only. In wet service it is assumed to lose as
  // much strength as the wall plates under it.
  const bool wetComposite = !design.member.service.dryService && IsForDryServiceOnly(stud.GetMaterial()->materialType);
  return found.axial.resistance * (wetComposite ? GetBearingFactors(run.Settings()).moisture : 1);
}
