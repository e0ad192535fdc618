// Reads and writes the element BeamLoading or ColumnLoading of an XML request: the options for all
// loads, and a Load element for each load.
#include <algorithm>
#include <cmath>

#include "analysis/CarriedLoads.h"
#include "common/edition/CodeEditions.h"
#include "common/errors/MError.h"
#include "common/settings/SettingLimits.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/results/WDesign.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputLimits.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/transfer/TransferSubjects.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"

namespace {

using Type = WMemberLoadType;

constexpr int UnsupportedTypesUS = 4705, UnsupportedTypesCanada = 4706, OwnWidthText = 7785;
constexpr const char *loadTag = "Load", *typeKey = "Type", *distributionKey = "Distribution",
                     *orientationKey = "Orientation", *startKey = "Start Location of Load",
                     *endKey = "End Location of Load", *startIntensityKey = "Start Intensity of Load",
                     *endIntensityKey = "End Intensity of Load", *widthKey = "Area Load Tributary Width",
                     *patternKey = "Pattern Load Check", *eccentricityKey = "Eccentricity";
// Fields that a Load element only has if its load acts on the full length or on an exterior surface, or if its
// location is measured from the end of the member.
constexpr const char *fullLengthKey = "Full Length", *exteriorKey = "Exterior Surface",
                     *fromEndKey = "Located from Member End";
// Fields for options that only the US has.
constexpr const char *asceKey = "ASCE 7 Edition", *claddingKey = "Wind on Components and Cladding",
                     *constructionKey = "Live Loads Are Construction Loads",
                     *roofConstructionKey = "Roof Live Loads Are Construction Loads",
                     *halfLiveKey = "Half Live Load in Combinations";
constexpr TransferWord durationKeys[] = {
    {"Load Duration Factor Dead", Type::Dead}, {"Load Duration Factor Live", Type::Live},
    {"Load Duration Factor Snow", Type::Snow}, {"Load Duration Factor Construction", Type::RoofLive},
    {"Load Duration Factor Wind", Type::Wind}, {"Load Duration Factor Impact", Type::Impact}};

constexpr TransferWord usTypeWords[] = {{"Dead", Type::Dead},          {"Live", Type::Live},
                                        {"Snow", Type::Snow},          {"Wind", Type::Wind},
                                        {"Roof Live", Type::RoofLive}, {"Hydrostatic", Type::Hydrostatic},
                                        {"Seismic", Type::Seismic},    {"Live Storage", Type::StorageLiveUS},
                                        {"Impact", Type::Impact},      {"Concentrated", Type::ConcentratedLive}};
constexpr TransferWord canadaTypeWords[] = {{"Dead", Type::Dead},
                                            {"Live", Type::Live},
                                            {"Snow", Type::Snow},
                                            {"Wind", Type::Wind},
                                            {"Sustained Live", Type::StorageLiveCanada},
                                            {"Live Storage", Type::StorageLiveCanada},
                                            {"Roof Live", Type::StorageLiveCanada},
                                            {"Hydrostatic", Type::Hydrostatic},
                                            {"Seismic", Type::Seismic},
                                            {"Dead Soil", Type::SoilDead},
                                            {"Impact", Type::Impact},
                                            {"Concentrated", Type::ConcentratedLive}};
TransferWords GetTypeWords() {
  return IsCanada() ? TransferWords(canadaTypeWords) : TransferWords(usTypeWords);
}

// True for loads that may be absent from some spans. The design has no patterns of other loads, such as dead loads.
bool MayBePatterned(Type type) {
  return MayBeAbsent(type) || type == GetStorageType();
}

constexpr TransferWord movingTypeWords[] = {{"Live", false}, {"Live Storage", true}};

// The distributions of a load that a request can name.
enum class Form {
  Line,
  Area,
  Point,
  Axial,
  Moment,
  FullLine,
  FullArea,
  PartialLine,
  PartialArea,
  Triangular,
  Trapezoidal
};
constexpr TransferWord formWords[] = {{"Line", Form::Line},
                                      {"Area", Form::Area},
                                      {"Point", Form::Point},
                                      {"Axial", Form::Axial},
                                      {"Moment", Form::Moment},
                                      {"Full Uniform Line", Form::FullLine},
                                      {"Full Uniform Area", Form::FullArea},
                                      {"Partial Line", Form::PartialLine},
                                      {"Partial Area", Form::PartialArea},
                                      {"Triangular", Form::Triangular},
                                      {"Trapezoidal", Form::Trapezoidal}};
constexpr TransferWord orientationWords[] = {{"Transverse", WLoadOrientation::Transverse},
                                             {"Axial", WLoadOrientation::Axial},
                                             {"In Plane End", WLoadOrientation::InPlaneEnd},
                                             {"In Plane Top", WLoadOrientation::InPlaneTop},
                                             {"Front", WLoadOrientation::Front},
                                             {"Back", WLoadOrientation::Back}};
constexpr TransferWord codeWords[] = {{"ICC-IBC", BuildingCode::IBC},
                                      {"SBCCI-SBC", BuildingCode::SBC},
                                      {"ICBO-UBC", BuildingCode::UBC},
                                      {"BOCA-NBC", BuildingCode::BOCA},
                                      {"ASCE7", BuildingCode::ASCE}};
constexpr TransferWord faceWords[] = {{"Width", LoadedFace::Width},
                                      {"Depth", LoadedFace::Depth},
                                      {"Width (b)", LoadedFace::Width},
                                      {"Depth (d)", LoadedFace::Depth}};

WDistribution GetDistribution(Form form) {
  switch (form) {
    case Form::Area:
    case Form::FullArea:
    case Form::PartialArea: return WDistribution::Area;
    case Form::Point:
    case Form::Axial: return WDistribution::Point;
    case Form::Moment: return WDistribution::Moment;
    default: return WDistribution::Line;
  }
}

Form GetForm(const WLoad& load) {
  switch (load.GetDistribution()) {
    case WDistribution::Point: return load.GetOrientation() == WLoadOrientation::Axial ? Form::Axial : Form::Point;
    case WDistribution::Area: return Form::Area;
    case WDistribution::Moment: return Form::Moment;
    default: return Form::Line;
  }
}

WLoadType GetLoadGroup(Type type) {
  if (type == Type::Dead || (type == Type::SoilDead && IsCanada())) return WLoadType::Dead;
  return type == Type::Wind ? WLoadType::WindUplift : type == Type::Seismic ? WLoadType::Seismic : WLoadType::Live;
}

float GetIntensityUnit(WDistribution distribution) {
  const UNITS force = IsMetric() ? Scale::Kilonewton : Scale::Pound, length = IsMetric() ? Scale::Metre : Scale::Foot;
  switch (distribution) {
    case WDistribution::Point: return ToInternalForce(1, DisplayUnitSystem, force);
    case WDistribution::Area: return ToInternalAreaLoad(1, DisplayUnitSystem, force, length);
    case WDistribution::Moment:
      return ToInternalMoment(1, DisplayUnitSystem, Formats.MomentScales.first, Formats.MomentScales.second);
    default: return ToInternalForcePerLength(1, DisplayUnitSystem, force, length);
  }
}

bool IsDistributed(const WLoad& load) {
  return load.GetDistribution() == WDistribution::Line || load.GetDistribution() == WDistribution::Area;
}

// Reads one Load element. Each step returns false when it has refused a field.
class LoadReader {
 public:
  // `automatic`: true if the file has no eccentricity that applies to all loads. The design then finds the
  // eccentricity of each load that has none of its own.
  LoadReader(TransferFields fields, const WMember& member, WLoad& load, bool automatic)
      : fields_(std::move(fields)), member_(member), load_(load), automaticEccentricity_(automatic) {}

  bool ReadType() {
    Type type = Type::None;
    if (!fields_.Choice(typeKey, type, GetTypeWords())) return RefuseIfEmpty(typeKey);
    load_.SetMemberLoadType(type);
    load_.SetLoadType(GetLoadGroup(type));
    return true;
  }

  bool ReadRest() {
    const int problems = fields_.GetLog().refusals.GetSize();
    std::string name;
    fields_.Text("Name", name);
    load_.SetName(name);
    ReadForm();
    if (!ReadIntensities() || !CheckDirection() || !ReadPlace() || !ReadWidth()) return false;
    ReadOptions();
    return fields_.GetLog().refusals.GetSize() == problems;
  }
  bool HasOtherWidth() const { return hasOtherWidth_; }

 private:
  bool Refuse(const char* key, TransferProblem problem) const { return fields_.Refuse(key, problem), false; }
  // Refuses a field that is empty. One that has a value, but wasn't taken, has already been refused.
  bool RefuseIfEmpty(const char* key) const {
    return Trim(fields_.Find(key).value_or("")).empty() && Refuse(key, TransferProblem::Missing);
  }
  bool IsFullForm() const { return form_ == Form::FullLine || form_ == Form::FullArea; }
  // True if the request names a distribution whose intensity varies. Answers name such a load "Line".
  bool IsVaryingForm() const { return form_ == Form::Triangular || form_ == Form::Trapezoidal; }

  void ReadForm() {
    fields_.Choice(distributionKey, form_, formWords);
    load_.SetDistribution(GetDistribution(form_));
    WLoadOrientation orientation = WLoadOrientation::Transverse;
    fields_.Choice(orientationKey, orientation, orientationWords);
    const bool isUpright = orientation == WLoadOrientation::Transverse || orientation == WLoadOrientation::Axial;
    if (form_ == Form::Axial && !isUpright) fields_.Tell(orientationKey, TransferDoubt::NoEffect);
    load_.SetOrientation(form_ == Form::Axial ? WLoadOrientation::Axial : orientation);
  }

  // Reads the intensities at the start and at the end of the load. A load that doesn't vary needs only one of them.
  bool ReadIntensities() {
    const float unit = GetIntensityUnit(load_.GetDistribution());
    float start = 0, end = 0;
    const bool hasStart = fields_.Number(startIntensityKey, start, AnyNumber, unit);
    const bool hasEnd = fields_.Number(endIntensityKey, end, AnyNumber, unit);
    if (!hasStart && !hasEnd) return RefuseIfEmpty(startIntensityKey);
    // One intensity describes a triangle, which has half the load of the uniform one that the caller may mean.
    if (form_ == Form::Trapezoidal && !(hasStart && hasEnd))
      return RefuseIfEmpty(hasStart ? endIntensityKey : startIntensityKey);
    const bool mayVary = form_ == Form::Line || form_ == Form::Area;
    if (!IsVaryingForm() && !(mayVary && hasStart && hasEnd)) {
      if (start == 0) start = end;
      if (end != 0 && !IsDistributed(load_) && !AreEqual(start, end))
        fields_.Tell(endIntensityKey, TransferDoubt::NoEffect);
      if (end == 0 || !IsDistributed(load_)) end = start;
    }
    // Answers mark a uniform load on the whole member by the field "Full Length". If the intensities differ, the caller
    // has changed only one of them.
    bool marked = false;
    fields_.Flag(fullLengthKey, marked);
    const bool isUniform = IsFullForm() || (marked && mayVary);
    if (isUniform && !AreEqual(start, end)) return Refuse(endIntensityKey, TransferProblem::NotUniform);
    load_.SetMagnitudes(start, end);
    return true;
  }

  bool CheckDirection() const {
    const bool axial = load_.GetOrientation() == WLoadOrientation::Axial;
    if (axial && (!member_.IsColumnLike() || load_.GetDistribution() != WDistribution::Point))
      return Refuse(form_ == Form::Axial ? distributionKey : orientationKey, TransferProblem::NotForThisMember);
    if (load_.IsInPlane() && !(member_.data.usage == Usage::WallPanel && member_.IsCLT()))
      return Refuse(orientationKey, TransferProblem::NotForThisMember);
    if (load_.IsInPlane() && member_.column->panelLength <= 0)
      return Refuse(orientationKey, TransferProblem::NoPanelLength);
    if (load_.GetMemberLoadType() == Type::ConcentratedLive &&
        (member_.IsColumnLike() || load_.GetDistribution() != WDistribution::Line))
      return Refuse(typeKey, TransferProblem::NotForThisMember);
    return true;
  }

  float GetLoadedLength(bool fromMemberEnd) const {
    if (load_.GetOrientation() == WLoadOrientation::InPlaneTop) return member_.column->panelLength;
    if (member_.GetSpanCount() < 1) return 0;
    return fromMemberEnd ? member_.GetOverallLength() : member_.GetLoadLength();
  }

  bool ReadPlace() {
    // Locations are measured from the end of the member if its overall length is known, otherwise from where the spans
    // begin. The form for loads has the same rule. A field of the request may choose the other way.
    bool fromMemberEnd = member_.HasOverallLength();
    if (fields_.Has(startKey) || fields_.Has(endKey)) fields_.Flag(fromEndKey, fromMemberEnd);
    const float length = GetLoadedLength(fromMemberEnd);
    const float tolerance =  // requests give lengths with two decimals
        std::max(ToInternalLength(0.125f, Imperial, Scale::Inch), 0.0051f * GetLongLengthUnit());
    float start = 0, end = length;
    const bool hasStart = fields_.Number(startKey, start, AnyNumber, GetLongLengthUnit());
    const bool hasEnd = fields_.Number(endKey, end, AnyNumber, GetLongLengthUnit());
    bool whole = IsFullForm() || (!hasStart && !hasEnd);
    fields_.Flag(fullLengthKey, whole);
    if (load_.GetOrientation() == WLoadOrientation::Axial) {  // the load acts at the top of a column
      if (hasStart && start != 0) fields_.Tell(startKey, TransferDoubt::NoEffect);
      if (hasEnd && end != 0) fields_.Tell(endKey, TransferDoubt::NoEffect);
      return true;
    }
    if (!IsDistributed(load_)) {
      if (!hasStart) return RefuseIfEmpty(startKey);
      end = start;
    } else if (whole) {
      // The load acts on the full length, so a start or end within the member has no effect.
      if (hasStart && std::fabs(start) > tolerance) fields_.Tell(startKey, TransferDoubt::NoEffect);
      if (hasEnd && std::fabs(end - length) > tolerance) fields_.Tell(endKey, TransferDoubt::NoEffect);
      start = 0, end = length;
      load_.SetFullLength(!load_.IsTrapezoidal());
    }
    if (start < -tolerance || start > length + tolerance) return Refuse(startKey, TransferProblem::OffMember);
    if (end > length + tolerance) return Refuse(endKey, TransferProblem::OffMember);
    start = std::clamp(start, 0.0f, length);
    end = std::clamp(end, 0.0f, length);
    if (IsDistributed(load_) && length > 0 && end <= start + DefaultTolerance)
      return Refuse(endKey, TransferProblem::NoLength);
    load_.SetStart(start);
    load_.SetEnd(end);
    load_.SetLocations(start, end);
    fromMemberEnd |= load_.GetMemberLoadType() == Type::ConcentratedLive;
    load_.SetInitialStart(fromMemberEnd ? -1 : start);
    load_.SetInitialEnd(fromMemberEnd ? -1 : end);
    return true;
  }

  // Sets the width on which the load acts. An area load on joists, studs or panels gets their spacing or strip width,
  // unless it acts in the plane of a wall. For other members the request has to state the width.
  bool ReadWidth() {
    float width = member_.IsSlab() ? GetUnitWidth() : member_.GetSpacing();
    if (load_.GetMemberLoadType() == Type::ConcentratedLive) {
      width = load_.GetEnd() - load_.GetStart();
    } else if (load_.GetDistribution() == WDistribution::Area && width <= 0) {
      if (!fields_.Number(widthKey, width, Positive, GetShortLengthUnit())) return RefuseIfEmpty(widthKey);
      // Requests give this width in inches or millimetres, while the form asks for feet or metres. So a caller may send
      // 8 and mean 8 ft. The answer then warns of a very small width.
      const float usual = IsMetric() ? Millimetres(600) : Inches(24);
      if (width < usual - DefaultTolerance) fields_.Tell(widthKey, TransferDoubt::VerySmall, GetShortUnitName());
    } else if (load_.GetDistribution() == WDistribution::Area && load_.IsInPlane()) {
      fields_.Number(widthKey, width, Positive, GetShortLengthUnit());
    }
    load_.SetTributaryWidth(width);
    return CompareWidth(width);
  }

  // Compares `width` with the width that the request states for an area load, and remembers if they differ. Returns
  // false if the field with the width was refused.
  bool CompareWidth(float width) {
    constexpr float roundSizes = 0.02f;  // permits round sizes, such as 24 in for 600 mm
    if (load_.GetDistribution() != WDistribution::Area || width <= 0) return true;
    const int problems = fields_.GetLog().refusals.GetSize();
    float given = 0;
    if (fields_.Number(widthKey, given, NotNegative, GetShortLengthUnit()) && given > 0)
      hasOtherWidth_ = std::fabs(given - width) > roundSizes * width;
    return fields_.GetLog().refusals.GetSize() == problems;
  }

  void ReadOptions() {
    bool patterned = load_.GetPatternFlag(), exterior = false;
    float eccentricity = load_.GetEccentricity();
    fields_.Flag(patternKey, patterned);
    if (IsCanada()) fields_.Flag(exteriorKey, exterior);
    const bool axial = load_.GetShapeCode() == WLoadShape::Axial;
    const bool hasOwn = axial && fields_.Number(eccentricityKey, eccentricity, AnyNumber, GetShortLengthUnit());
    // A column has no spans to leave out.
    load_.SetPatternFlag(patterned && MayBePatterned(load_.GetMemberLoadType()) && !member_.IsColumnLike());
    const bool mayBeExterior =
        load_.GetMemberLoadType() == Type::Live || load_.GetMemberLoadType() == Type::StorageLiveCanada;
    if (exterior && !mayBeExterior) fields_.Tell(exteriorKey, TransferDoubt::NoEffect);
    load_.SetExteriorSurface(exterior && mayBeExterior);
    load_.SetEccentricity(axial ? eccentricity : 0);
    load_.SetAutoEccentricity(axial && automaticEccentricity_ && !hasOwn);
  }

  TransferFields fields_;
  const WMember& member_;
  WLoad& load_;
  bool automaticEccentricity_;
  Form form_ = Form::Line;
  bool hasOtherWidth_ = false;
};

// Returns for each load whether it is patterned. The file has one field for this, which applies to the Load elements
// behind it, or to all of them if none follow. Returns an empty list if the file has no such field.
std::vector<bool> GetPatternFlags(TransferFields& loading) {
  bool wanted = false, behindField = false;
  std::vector<bool> flags;
  if (Trim(loading.Find(patternKey).value_or("")).empty()) return flags;
  loading.Flag(patternKey, wanted);
  for (XmlNode child : loading.GetElement().GetChildren()) {
    if (TransferFields::HasKey(child, patternKey)) behindField = true;
    if (EqualNoCase(child.GetName(), loadTag)) flags.push_back(wanted && behindField);
  }
  if (!flags.empty() && !flags.back()) flags.assign(flags.size(), wanted);
  return flags;
}

// True for the empty element that an answer has in place of a concentrated live load. An
// element with any content is meant as a load.
bool IsBlank(XmlNode load) {
  return load.GetChildren().empty() && load.GetAttributes().empty() && Trim(load.GetText()).empty();
}

void ReadLoads(TransferFields& loading, WMember& member, const std::string& programName) {
  const std::vector<XmlNode> elements = loading.GetElements(loadTag);
  const std::vector<bool> patterned = GetPatternFlags(loading);
  float eccentricity = 0;
  const bool automatic =
      member.IsColumnLike() && !loading.Number(eccentricityKey, eccentricity, AnyNumber, GetShortLengthUnit());
  bool typesKnown = true, hasOtherWidths = false;
  for (size_t i = 0; i < elements.size(); ++i) {
    if (IsBlank(elements[i])) continue;
    auto load = std::make_unique<WLoad>(WLoadOrigin::Entered);
    if (!patterned.empty()) load->SetPatternFlag(patterned[i]);
    load->SetEccentricity(eccentricity);
    load->SetOwner(&member);
    LoadReader reader(TransferFields::Reading(elements[i], loading.GetLog(), Format("%s %d", loadTag, i + 1)), member,
                      *load, automatic);
    const bool typeKnown = reader.ReadType();
    typesKnown &= typeKnown;
    // If the request doesn't say whether loads are patterned, the default of the load form applies: loads that may
    // be absent from some spans are patterned.
    if (patterned.empty()) load->SetPatternFlag(DefaultPatternForType(member, load->GetMemberLoadType()));
    if (typeKnown && reader.ReadRest())
      (load->IsInPlane() ? member.data.inPlaneLoads : member.data.loads).Add(std::move(load));
    hasOtherWidths |= reader.HasOtherWidth();
  }
  if (hasOtherWidths) loading.GetLog().doubts.push_back(Format(LoadText(OwnWidthText), widthKey));
  if (typesKnown) return;
  const std::string& pattern = LoadText(IsCanada() ? UnsupportedTypesCanada : UnsupportedTypesUS);
  loading.GetLog().refusals.LogErrorText(ErrorCode::Unspecified,
                                         Format(pattern, programName.empty() ? "the XML file" : programName));
}

// Writes a load into its element. `asRead`: the member as the answer describes it, without the results of the
// design. `sectionPatterned`: the value of the pattern option that the file gives for all loads, if it gives one; a
// load only gets an option of its own if it differs. `sectionEccentricity`: the same for the eccentricity of axial
// loads.
void WriteLoad(XmlNode element, const WMember& member, const WMember& asRead, const WLoad& load,
               std::optional<bool> sectionPatterned, std::optional<float> sectionEccentricity) {
  Type type = load.GetMemberLoadType();
  if (type == Type::ConcentratedLive || type == Type::PointOfInterest) return;
  TransferFields fields = TransferFields::Writing(element, TransferFields::LowerValue);
  const auto number = [&](const char* key, float value, float unit) { fields.Number(key, value, AnyNumber, unit); };
  const auto flag = [&](const char* key, bool value) { fields.Flag(key, value); };
  Form form = GetForm(load);
  WLoadOrientation orientation = load.GetOrientation();
  fields.Set("Name", load.GetName());
  fields.Choice(typeKey, type, GetTypeWords());
  fields.Choice(distributionKey, form, formWords);
  number(startIntensityKey, load.GetMagnitude(WLoadEnd::Start), GetIntensityUnit(load.GetDistribution()));
  number(endIntensityKey, load.GetMagnitude(WLoadEnd::End), GetIntensityUnit(load.GetDistribution()));
  // A load that was entered from the member's end may begin over the first bearing. Its location is written from the
  // member's end too, since no location from the face of that bearing could describe it.
  const bool fromEnd = member.beam && !load.HasInitialStart() && !load.IsFullLength() && !asRead.HasOverallLength();
  auto [start, end] = GetRange(member, load, fromEnd || asRead.HasOverallLength());
  if (!load.IsInPlane()) end = std::min(end, fromEnd ? asRead.GetOverallLength() : asRead.GetLoadLength());
  number(startKey, start, GetLongLengthUnit());
  number(endKey, end, GetLongLengthUnit());
  if (form == Form::Area) number(widthKey, load.GetTributaryWidth(), GetShortLengthUnit());
  fields.Choice(orientationKey, orientation, orientationWords);

  if (IsDistributed(load) && load.IsFullLength() && !load.IsTrapezoidal()) flag(fullLengthKey, true);
  if (fromEnd) flag(fromEndKey, true);
  // Dead loads have no such field: a caller may make a live load of one, which is then patterned like the others.
  if (sectionPatterned && load.GetPatternFlag() != *sectionPatterned && MayBePatterned(type))
    flag(patternKey, load.GetPatternFlag());
  if (load.GetExteriorSurface()) flag(exteriorKey, true);
  const bool hasOwn =
      sectionEccentricity ? !AreEqual(load.GetEccentricity(), *sectionEccentricity) : !load.HasAutoEccentricity();
  if (form == Form::Axial && hasOwn) number(eccentricityKey, load.GetEccentricity(), GetShortLengthUnit());
}

// Reads or writes the moving load. Its force is in pounds in the US and in newtons in Canada,
// whatever the unit system of the file is.
void ExchangeMovingLoad(TransferFields& loading, MemberContent& content) {
  WMember& member = content.GetMember();
  WAnalysisSettings& analysis = content.settings.analysis;
  constexpr const char *key = "Add Concentrated Live Load", *movingWidthKey = "Moving Load Width",
                       *forceKey = "Moving Load Intensity";
  bool wanted = member.HasConcentratedLiveLoad() && IsDesignedForConcentratedLoad(member, analysis);
  loading.Flag(key, wanted);
  if (loading.IsReading()) {
    // If the request describes the moving load without saying whether it acts, it is meant to act.
    const auto describes = [&](const char* field) { return !Trim(loading.Find(field).value_or("")).empty(); };
    if (!loading.Has(key)) wanted = wanted || describes(movingWidthKey) || describes(forceKey);
    analysis.DesignForConcentratedLoad = analysis.HasConcentratedLoads = wanted || member.HasConcentratedLiveLoad();
    if (wanted && !member.HasConcentratedLiveLoad()) AddVibrationPointLoad(content);
    if (member.HasConcentratedLiveLoad() && !IsDesignedForConcentratedLoad(member, analysis))
      loading.Refuse(key, TransferProblem::NoMovingLoad);
  }
  WLoad* load = member.data.loads.FindByMemberLoadType(Type::ConcentratedLive)[0];
  if (!load) return;
  bool stored = load->GetLiveStorageFlag();  // true: loads of storage, which last longer
  loading.Choice("Moving Load Type", stored, movingTypeWords);
  load->SetLiveStorageFlag(stored);
  ConcentratedLoad moving = GetConcentratedLoad(member, *load);
  const bool hasWidth = loading.Number(movingWidthKey, moving.width, {1, 1e4}, GetShortLengthUnit());
  const bool hasForce =
      loading.Number(forceKey, moving.force, NotNegative, ToInternalForce(1, IsCanada() ? Metric : Imperial, 1));
  if (hasForce && QuestionLoad(Type::Live, {.kind = Quantity::Force}, moving.force))
    loading.Tell(forceKey, TransferDoubt::VerySmall, IsCanada() ? "newtons" : "pounds");
  if (hasWidth || hasForce) UpdateVibrationPointLoad(content, moving.force, moving.width);
}

constexpr const char* codeKey = "Load Combination Code";

// Returns the code without blanks: reports write "ASCE 7-16", requests "ASCE7" or "ASCE7-16".
std::string GetNamedCode(const TransferFields& loading) {
  return ReplaceAll(loading.Find(codeKey).value_or(""), " ", "");
}

std::optional<int> FindNamedEdition(const TransferFields& loading) {
  const std::string text = GetNamedCode(loading);
  const size_t digits = text.find_last_not_of("0123456789") + 1;
  if (!StartsWithNoCase(text, "ASCE7") || text.size() < digits + 2) return {};
  const int year = std::stoi(text.substr(text.size() - 2));  // the year's last digits: 98, 05, 16, 22
  return year < 88 ? 2000 + year : 1900 + year;
}

void ExchangeCombinationCode(TransferFields& loading, WSSavedSettings& settings) {
  BuildingCode& code = settings.analysis.DesignCode;
  if (!loading.IsReading()) return void(loading.Choice(codeKey, code, codeWords));
  if (!loading.Has(codeKey)) return;
  code = BuildingCode::IBC;
  if (StartsWithNoCase(GetNamedCode(loading), "ASCE7"))
    code = BuildingCode::ASCE;
  else if (IsUSA())
    loading.Choice(codeKey, code, codeWords);
  const std::optional<int> edition = FindNamedEdition(loading);
  if (edition && IsUSA()) settings.gravity.ASCEEdition = FindUSCodes(*edition).asce;
}

// Refuses wind loads by ASCE 7-05 and earlier editions. They were smaller, and were combined with factors of 1 or more,
// so with today's combinations they would be too small.
void RefuseOldWindLoads(const TransferFields& loading, const MemberContent& content) {
  constexpr int firstOfStrengthLevel = 2010;
  const WSSavedSettings& settings = content.settings;
  const bool takesLess = settings.analysis.DesignCode == BuildingCode::ASCE || settings.gravity.IsLRFD();
  if (IsCanada() || !takesLess || content.GetMember().data.loads.FindByMemberLoadType(Type::Wind).IsEmpty()) return;
  if (FindNamedEdition(loading).value_or(firstOfStrengthLevel) < firstOfStrengthLevel)
    loading.Refuse(codeKey, TransferProblem::OldWindLoads);
  else if (loading.Has(asceKey) && settings.gravity.ASCEEdition < firstOfStrengthLevel)
    loading.Refuse(asceKey, TransferProblem::OldWindLoads);
}

// Reads or writes the factor by which continuous joists increase the area load on the beam below them. If the request
// has no factor, the joists are taken to have two equal spans.
void ExchangeContinuousJoists(TransferFields& loading, WMember& member) {
  constexpr const char* shareKey = "Continuous Joists Area Load Percentage";
  constexpr const char* flagKey = "Area Load on Continuous Support";
  WMemberData& data = member.data;
  const bool carriesJoists = member.IsBeamWithGlobalOption();
  if (!loading.IsReading()) {
    // The program tells the user of a percentage without effect. It stays in the answer, so that the answer causes
    // this message too if it is sent as a request.
    const bool hadEffect = carriesJoists && !EqualNoCase(Trim(loading.Find(flagKey).value_or("")), "FALSE");
    bool continuous = data.continuousSupport && carriesJoists;
    loading.Flag(flagKey, continuous);
    if (!continuous) return hadEffect ? loading.RemoveFields(shareKey) : void();
  }
  const bool hasFlag = loading.Flag(flagKey, data.continuousSupport);
  const NumberRange percent{*GetPercentField().atLeast, AnyNumber.most};
  const bool hasShare = loading.Number(shareKey, data.areaLoadFraction, percent, 0.01f);
  if (!loading.IsReading()) return;
  if (hasShare) data.spanCase = ContinuousSpanCase::Other;
  if (hasShare && !hasFlag) data.continuousSupport = true;
  if (hasFlag && data.continuousSupport && !carriesJoists) loading.Tell(flagKey, TransferDoubt::NoEffect);
  if (hasShare && !(data.continuousSupport && carriesJoists)) loading.Tell(shareKey, TransferDoubt::NoEffect);
}

// Reads or writes load durations, options of the combinations, and the edition of ASCE 7, which says whether
// snow is at strength level (from 2022 on).
void ExchangeOptionsUS(TransferFields& loading, WMemberData& data, WSSavedSettings& settings) {
  WAnalysisSettings& analysis = settings.analysis;
  const std::optional<int> named = FindNamedEdition(loading);
  const bool hasEdition =
      loading.Integer(asceKey, settings.gravity.ASCEEdition, {2005, static_cast<double>(GetUSCodes().front().asce)});
  // Snow loads of ASCE 7-16 would be reduced by the factor 0.7 for those of ASCE 7-22.
  if (named && hasEdition && HasStrengthSnow(*named) != HasStrengthSnow(settings.gravity.ASCEEdition))
    loading.Refuse(asceKey, TransferProblem::EditionDiffers);
  loading.Flag(constructionKey, data.liveLoadsAreConstruction);
  loading.Flag(roofConstructionKey, data.roofLiveLoadsAreConstruction);
  loading.Flag(halfLiveKey, analysis.LRFDUsePt5Live);
  const QuantityField limits = SettingLimits::LoadDuration();
  for (const TransferWord& duration : durationKeys)
    loading.Number(duration.text, analysis.DurationFactors[duration.code], {*limits.atLeast, *limits.atMost});
  bool cladding = std::ranges::any_of(data.loads, &WLoad::IsCCMarked);
  if (loading.Flag(claddingKey, cladding) && cladding)
    for (WLoad* load : data.loads) load->SetCCMarker(true);
}

void ExchangeLoadOptions(TransferFields& loading, MemberContent& content) {
  WMember& member = content.GetMember();
  WAnalysisSettings& analysis = content.settings.analysis;
  bool automaticWeight = !analysis.ManualSelfWeight;
  loading.Flag("Self-Weight Automatically Included", automaticWeight);
  analysis.ManualSelfWeight = !automaticWeight;
  if (loading.IsReading() || IsCanada())
    loading.Integer("Importance Category and Factor", member.data.importanceCategory, {0, 4});
  // This field says whether sustained live load comes from storage and equipment (0) or from liquids in tanks (1). Its
  // name says something else, but callers have always used it so.
  loading.Integer("Live and Snow Loads Come From Exterior Surface", member.data.liveStorageKind, {0, 1});
  for (const TransferWord& duration : durationKeys) loading.Offer(IsUSA(), {duration.text});
  if (loading.Offer(IsUSA(), {asceKey, claddingKey, constructionKey, roofConstructionKey, halfLiveKey}))
    ExchangeOptionsUS(loading, member.data, content.settings);
  if (member.IsColumnLike()) {
    constexpr const char* faceKey = "Load Face Selection";
    const bool given = loading.Choice(faceKey, member.column->loadedFace, faceWords);
    if (loading.IsReading() && LimitLoadedFace(member) && given)
      loading.Refuse(faceKey, TransferProblem::NotForThisMember);
    return;
  }
  ExchangeMovingLoad(loading, content);
  loading.Flag("Line and Area Loads over Design Span Only", analysis.LineLoadsDesignSpanOnly);
  ExchangeContinuousJoists(loading, member);
}

// Returns the share of area loads that reaches the member. It is above 1 below continuous joists.
float GetAreaLoadShare(const WMember& member) {
  return member.data.continuousSupport && member.IsBeamWithGlobalOption() ? member.data.areaLoadFraction : 1;
}

// Converts varying area loads to line loads: the forms, the reports and the
// analysis know varying loads only in this form.
void ConvertVaryingAreaLoads(WMember& member) {
  for (WLoad* load : member.GetAllLoads())
    if (load->IsTrapezoidal()) load->ConvertAreaToLine(true, GetAreaLoadShare(member));
}

// Turns these line loads back into the area loads of the request, so that the answer repeats them. A caller who changes
// the spacing of joists in the answer then also changes their loads.
void RestoreVaryingAreaLoads(const TransferFields& loading, WMember& member) {
  MErrorArray refused;  // these messages were shown when the request was read
  TransferLog log{refused, {}};
  for (XmlNode element : loading.GetElements(loadTag)) {
    TransferFields fields = TransferFields::Reading(element, log);
    Form form = Form::Line;
    float start = 0, end = 0;
    fields.Choice(distributionKey, form, formWords);
    if (GetDistribution(form) != WDistribution::Area) continue;
    fields.Number(startIntensityKey, start, AnyNumber, GetIntensityUnit(WDistribution::Area));
    fields.Number(endIntensityKey, end, AnyNumber, GetIntensityUnit(WDistribution::Area));
    for (WLoad* load : member.GetAllLoads()) {
      const float width = load->GetTributaryWidth() * GetAreaLoadShare(member);
      if (load->GetDistribution() != WDistribution::Line || !load->IsTrapezoidal() ||
          !AreEqual(load->GetMagnitude(WLoadEnd::Start), start * width) ||
          !AreEqual(load->GetMagnitude(WLoadEnd::End), end * width))
        continue;
      load->SetDistribution(WDistribution::Area);
      load->SetMagnitudes(start, end);
    }
  }
}

// Writes the field for the patterns of all loads, and returns its value. A caller may add loads to the answer, change
// their types, or change the slope, and the field then applies to these loads too. So it is left out, and the program
// chooses the patterns again, if the loads have their usual patterns but TRUE would be wrong for some of them.
std::optional<bool> WritePatternOption(TransferFields& loading, const WMember& member, const WLoadArray& loads) {
  bool patterned = std::ranges::any_of(loads, &WLoad::GetPatternFlag);
  const auto hasUsual = [&](const WLoad* load) {
    return load->GetPatternFlag() == DefaultPatternForType(member, load->GetMemberLoadType());
  };
  const auto isExcluded = [](const WLoad* load) {
    return !load->GetPatternFlag() && MayBePatterned(load->GetMemberLoadType());
  };
  const bool isTrueForAll = patterned && std::ranges::none_of(loads, isExcluded);
  if (!isTrueForAll && !member.IsColumnLike() && std::ranges::all_of(loads, hasUsual)) {
    loading.RemoveFields(patternKey);
    return {};
  }
  loading.Flag(patternKey, patterned);
  return patterned;
}

}  // namespace

void ReadLoading(TransferFields& loading, MemberContent& content, const std::string& programName) {
  content.GetMember().ClearLoads();
  ExchangeCombinationCode(loading, content.settings);
  ReadLoads(loading, content.GetMember(), programName);
  ExchangeLoadOptions(loading, content);
  RefuseOldWindLoads(loading, content);
  // Eccentricities that the request leaves out follow from the size of the column, as in the form.
  content.GetMember().UpdateColumnLoads(false, content.settings.gravity);
  ConvertVaryingAreaLoads(content.GetMember());
}

void WriteLoading(TransferFields& loading, MemberContent& content) {
  const WLoadArray loads = content.GetMember().GetAllLoads();
  RestoreVaryingAreaLoads(loading, content.GetMember());
  loading.RemoveElements(loadTag);
  ExchangeCombinationCode(loading, content.settings);
  const std::optional<bool> patterned = WritePatternOption(loading, content.GetMember(), loads);
  ExchangeLoadOptions(loading, content);
  std::optional<float> eccentricity;
  if (double given = 0; ParseNumber(loading.Find(eccentricityKey).value_or(""), given))
    eccentricity = static_cast<float>(given) * GetShortLengthUnit();
  WMember asRead = content.GetMember();
  asRead.data.product.designs.clear();  // the answer has no bearing lengths that a design found
  for (const WLoad* load : loads)
    if (!IsOpeningType(load->GetMemberLoadType()))  // requests have no name for openings
      WriteLoad(loading.GetElement().AppendChild(loadTag), content.GetMember(), asRead, *load, patterned, eccentricity);
}
