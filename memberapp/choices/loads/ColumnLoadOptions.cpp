// Options that hold for all loads of a column: the face on which they act, and the automatic eccentricity.
#include <algorithm>

#include "common/text/UnknownControl.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberContent.h"

namespace {

using namespace LoadOptionForm;

// True if the material has strengths for bending about both axes. Canadian structural
// composite lumber doesn't always have them.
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

bool IsAxial(const WLoad* load) {
  return load->GetShapeCode() == WLoadShape::Axial;
}

// Shows the present eccentricity of the selected load in the entry row. Other texts that were typed there stay.
void ShowEccentricity(LoadInput& input) {
  const WLoad* selected = input.content->GetSelectedLoad();
  const LoadEntry own = selected && IsAxial(selected) ? MakeLoadEntry(input.GetMember(), *selected) : LoadEntry();
  const bool automatic = HasAutoEccentricity(input);
  for (LoadEntry* shown : {&input.draft.entry, &input.draft.taken})
    if (std::exchange(shown->autoEccentricity, automatic) != automatic && shown->shape == WLoadShape::Axial)
      shown->texts[EntryField::FirstLocation] = own.texts[EntryField::FirstLocation];
}

// Switches the automatic eccentricity on or off. Typed eccentricities return when it is switched off.
void SetAutoEccentricity(LoadInput& input, bool automatic) {
  WMember& member = input.GetMember();
  std::map<std::string, float>& typed = input.draft.typedEccentricities;
  input.settings.analysis.UseAutoEccentricity = input.draft.autoEccentricity = automatic;
  for (const WLoad* load : member.data.loads)
    if (automatic && IsAxial(load) && !load->HasAutoEccentricity()) typed[load->GetName()] = load->GetEccentricity();
  member.SetAxialLoadAutoFlags(automatic, input.settings.gravity);
  for (WLoad* load : member.data.loads)
    if (!automatic && IsAxial(load)) load->SetEccentricity(typed[load->GetName()]);
  ShowEccentricity(input);
}

Refusal ApplyColumnOption(LoadInput& input, const FieldEntry& entry) {
  WMember& member = input.GetMember();
  if (entry.control == AutoEccentricity) {
    SetAutoEccentricity(input, entry.checked);
  } else if (entry.control != DepthFace && entry.control != WidthFace) {
    return ReportUnknownControl(entry.control);
  } else if (HasInPlaneLoads(member)) {
    input.loads.showsInPlane = entry.control == DepthFace;
    return {};
  } else {
    member.column->loadedFace = entry.control == DepthFace ? LoadedFace::Depth : LoadedFace::Width;
  }
  LoadsChanged(input);
  ShowEccentricity(input);
  return {};
}

}  // namespace

const LoadSubject ColumnLoadOptions{DescribeColumnOptions, ApplyColumnOption};

bool HasAutoEccentricity(const LoadInput& input) {
  const WMember& member = input.GetMember();
  if (!member.UsesAutoEccentricity(input.settings.gravity)) return false;
  return std::ranges::any_of(member.data.loads, IsAxial) ? member.HasAutoEccentricityLoad()
                                                         : input.draft.autoEccentricity;
}

// Updates the automatic eccentricities of axial loads. There are none on wall studs whose lateral loads act on the
// depth face, or if the settings don't define the eccentricity as a share of the column's size. When the user changes
// the face or the settings back, the loads get automatic eccentricities again, unless the user has entered others.
void UpdateEccentricities(MemberInput& input) {
  constexpr int noLongerAutomatic = 27136;
  WMember& member = input.GetMember();
  const WGravityDesignSettings& gravity = input.settings.gravity;
  bool& waits = input.selection.eccentricityWaits;
  const bool automatic = member.HasAutoEccentricityLoad();
  member.UpdateColumnLoads(false, gravity);
  if (member.UsesAutoEccentricity(gravity)) {
    if (std::exchange(waits, false) && !member.HasEccentricLoad()) member.SetAxialLoadAutoFlags(true, gravity);
  } else if (automatic) {
    waits = true;
    input.Tell(LoadText(noLongerAutomatic));
  }
}

bool LimitLoadedFace(WMember& member) {
  const std::optional<LoadedFace> only = member.IsColumnLike() ? GetOnlyFace(member) : std::nullopt;
  return only && std::exchange(member.column->loadedFace, *only) != *only;
}

bool LimitLoadedFaceAndTell(MemberInput& input) {
  constexpr int onlyFace = 27135;
  WMember& member = input.GetMember();
  if (!LimitLoadedFace(member)) return false;
  const auto isLateral = [](const WLoad* load) {
    return !IsAxial(load) && load->GetShapeCode() != WLoadShape::PointOfInterest;
  };
  if (std::ranges::any_of(member.data.loads, isLateral))
    input.Tell(Format(LoadText(onlyFace), member.GetLoadedFace() == LoadedFace::Width ? "width (b)" : "depth (d)"));
  return true;
}
