// What all loads of a column have in common: the face on which they act, and the automatic eccentricity.
#include <algorithm>

#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberContent.h"

namespace {

using namespace LoadOptionForm;

// Canadian structural composite lumber is not always rated about its weak axis.
bool IsRatedBothWays(const WMember& member) {
  const GradeEntry* grade = member.GetGrade();
  const bool hasValues = grade && std::min({grade->Fby, grade->Fcpy, grade->Fvy, grade->E2}) > DefaultTolerance;
  return (GetEdition().weakAxisOfSCLInCanada && hasValues) || HasProduct(member, {ProductCode::TessalineLVL});
}

std::optional<LoadedFace> GetOnlyFace(const WMember& member) {
  if (member.IsCLT()) return member.IsSlab() ? LoadedFace::Width : LoadedFace::Depth;
  if (IsCanada() && HasMaterial(member, {MaterialType::SCL}) && !IsRatedBothWays(member)) return LoadedFace::Width;
  return {};
}

FieldStates DescribeFace(const LoadInput& input) {
  const WMember& member = input.GetMember();
  if (HasInPlaneLoads(member))
    return {ShowControl(FaceGroup).WithCaption("Show loads"),
            ShowCheck(WidthFace, !input.loads.showsInPlane).WithCaption("Transverse/Axial"),
            ShowCheck(DepthFace, input.loads.showsInPlane).WithCaption("In-plane")};
  const bool onWidth = member.GetLoadedFace() == LoadedFace::Width, free = !GetOnlyFace(member);
  return {ShowControl(FaceGroup).WithCaption("Load face (all loads)"),
          ShowCheck(WidthFace, onWidth).WithCaption("Width (b)").EnabledIf(free),
          ShowCheck(DepthFace, !onWidth).WithCaption("Depth (d)").EnabledIf(free)};
}

FieldStates DescribeColumnOptions(const LoadInput& input) {
  if (!input.GetMember().IsColumnLike()) return {};
  FieldStates fields = DescribeFace(input);
  fields.push_back(ShowCheck(AutoEccentricity, HasAutoEccentricity(input))
                       .EnabledIf(input.GetMember().UsesAutoEccentricity(input.settings.gravity))
                       .ShownIf(GetEdition().automaticEccentricity));
  return fields;
}

Refusal ApplyColumnOption(LoadInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  if (entry.control == AutoEccentricity) {
    input.settings.analysis.UseAutoEccentricity = input.draft.autoEccentricity = entry.checked;
    member.SetAxialLoadAutoFlags(entry.checked, input.settings.gravity);
    if (!entry.checked) member.SetAxialLoadEccentricity(0);
  } else if (HasInPlaneLoads(member)) {
    input.loads.showsInPlane = entry.control == DepthFace;
    return {};
  } else {
    member.column->loadedFace = entry.control == DepthFace ? LoadedFace::Depth : LoadedFace::Width;
  }
  LoadsChanged(input);
  for (LoadEntry* shown : {&input.draft.entry, &input.draft.taken}) {
    const bool automatic = HasAutoEccentricity(input);
    if (std::exchange(shown->autoEccentricity, automatic) != automatic && shown->shape == WLoadShape::Axial)
      shown->texts[EntryField::FirstLocation].clear();
  }
  return {};
}

}  // namespace

const LoadSubject ColumnLoadOptions{DescribeColumnOptions, ApplyColumnOption};

bool HasAutoEccentricity(const LoadInput& input) {
  const WMember& member = input.GetMember();
  if (!member.UsesAutoEccentricity(input.settings.gravity)) return false;
  const auto isAxial = [](const WLoad* load) { return load->GetShapeCode() == WLoadShape::Axial; };
  return std::ranges::any_of(member.data.loads, isAxial) ? member.HasAutoEccentricityLoad()
                                                         : input.draft.autoEccentricity;
}

bool LimitLoadedFace(MemberInput& input) {
  constexpr int onlyFace = 27135;
  WMember& member = input.GetMember();
  const std::optional<LoadedFace> only = member.IsColumnLike() ? GetOnlyFace(member) : std::nullopt;
  if (!only || std::exchange(member.column->loadedFace, *only) == *only) return false;
  const auto isLateral = [](const WLoad* load) {
    return load->GetShapeCode() != WLoadShape::Axial && load->GetShapeCode() != WLoadShape::PointOfInterest;
  };
  if (std::ranges::any_of(member.data.loads, isLateral))
    input.Tell(Format(LoadText(onlyFace), *only == LoadedFace::Width ? "width (b)" : "depth (d)"));
  return true;
}
