#include "member/api/IMembrixBeam.h"

#include <algorithm>
#include <cmath>

#include "common/base/SetRevert.h"
#include "common/edition/CodeEditions.h"
#include "common/errors/MError.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/MemberDesign.h"
#include "member/design/input/Preconditions.h"
#include "member/model/WSupportingMember.h"
#include "member/texts/MemberTexts.h"
#include "platform/core/Text.h"

namespace {

constexpr const char* builtUp = "Built-up";
// L/240 limits the deflection of roof beams, both under live and under permanent loads. A larger number would permit
// less deflection.
constexpr float roofBeamLimit = 240;

struct KindRow {
  DatabaseType list;
  Usage usage;
  bool isJoist, isRoof;
};
constexpr KindRow kinds[] = {
    {DatabaseType::Beam, Usage::Beam, false, true},        {DatabaseType::Beam, Usage::Beam, false, false},
    {DatabaseType::Joist, Usage::RoofJoist, true, true},   {DatabaseType::Joist, Usage::FloorJoist, true, false},
    {DatabaseType::Slab, Usage::FloorPanel, false, false}, {DatabaseType::Slab, Usage::RoofPanel, false, true}};
const KindRow& RowOf(BeamKind kind) {
  return kinds[static_cast<int>(kind)];
}

template <class Value>
struct Keyword {
  const char* text;
  Value value;
};
template <class Value, size_t N>
Value Read(const Keyword<Value> (&keywords)[N], const std::string& text, Value otherwise) {
  const auto found = std::ranges::find_if(keywords, [&](const auto& word) { return EqualNoCase(word.text, text); });
  return found == std::end(keywords) ? otherwise : found->value;
}

constexpr Keyword<BeamKind> kindWords[] = {
    {"ROOF BEAM", BeamKind::RoofBeam},    {"BUILT-UP ROOF BEAM", BeamKind::RoofBeam},
    {"FLOOR BEAM", BeamKind::FloorBeam},  {"BUILT-UP FLOOR BEAM", BeamKind::FloorBeam},
    {"ROOF JOIST", BeamKind::RoofJoist},  {"FLOOR JOIST", BeamKind::FloorJoist},
    {"FLOOR SLAB", BeamKind::FloorPanel}, {"FLOOR PANEL", BeamKind::FloorPanel},
    {"ROOF SLAB", BeamKind::RoofPanel},   {"ROOF PANEL", BeamKind::RoofPanel}};
constexpr Keyword<int> importanceWords[] = {{"LOW", 0}, {"HIGH", 2}, {"POST DISASTER", 3}, {"PART 9 SNOW", 4}};
constexpr int normalImportance = 1;
constexpr Keyword<WMemberLoadType> loadWords[] = {
    {"DEAD", WMemberLoadType::Dead},          {"LIVE", WMemberLoadType::Live},
    {"SNOW", WMemberLoadType::Snow},          {"WIND", WMemberLoadType::Wind},
    {"ROOF LIVE", WMemberLoadType::RoofLive}, {"ROOF_LIVE", WMemberLoadType::RoofLive},
    {"ROOF", WMemberLoadType::RoofLive}};

// Returns the gypsum boards whose total thickness this is: one or two boards, each 12.7 or 15.9 mm thick.
BoardProtection ProtectionOf(float thickness) {
  const float thin = ToInternalLength(12.7f, Metric, Scale::Millimetre);
  const float thick = ToInternalLength(15.87f, Metric, Scale::Millimetre);
  const float steps[] = {thin, thick, 2 * thin, 2 * thick};
  return static_cast<BoardProtection>(
      std::ranges::count_if(steps, [&](float step) { return thickness >= step - 0.001f; }));
}

}  // namespace

WMemberLoadType ReadLoadType(const std::string& keyword) {
  return Read(loadWords, keyword, WMemberLoadType::Dead);
}

IMembrixBeam::IMembrixBeam() {
  if (IsCanada()) {
    settings.gravity.NBCversion = GetUsualCanadianCodes().nbc;
    settings.gravity.O86Version = GetUsualCanadianCodes().o86;
  } else {
    settings.gravity.ASCEEdition = GetUSCodes().front().asce;
  }
  ResetMembers();
}

void IMembrixBeam::ResetMembers() {
  beam_ = WBeam();
  joist_ = WJoist();
  for (WMember* member : {static_cast<WMember*>(&beam_), static_cast<WMember*>(&joist_)}) {
    member->data.TakeDefaults(settings.gravity, settings.analysis);
    member->SetMaterial(builtUp);
  }
  joist_.joist->sheathing.SetThicknessIndex(1);
  beam_.data.plies = {AnyPlies, AnyPlies};
  joist_.data.plies = {1, 1};
  beam_.data.outerLayerOrientation = PanelOrientation::AlongSpan;
  liveLimit_ = totalLimit_ = totalFactor_ = 0;
  shape_ = {};
}

void IMembrixBeam::SetMemberType(BeamKind kind) {
  const KindRow& row = RowOf(kind);
  kind_ = kind;
  member_ = row.isJoist ? static_cast<WMember*>(&joist_) : &beam_;
  member_->data.databaseType = row.list;
  member_->SetUsage(row.usage);
  const auto panels = GetMaterialData().GetMaterialsInOrder(DatabaseType::Slab);
  member_->SetMaterial(!IsPanel() ? builtUp : panels.empty() ? "CLT" : panels.front()->name);
  member_->SetLoadsFromExteriorSurface(row.isRoof);
}

void IMembrixBeam::SetUp(const BeamDescription& description) {
  ResetMembers();
  SetUnitSystem(EqualNoCase(description.units, "IMPERIAL") ? Imperial : Metric);
  SetMemberType(Read(kindWords, description.kind, kind_));
  SetImportance(Read(importanceWords, description.importance, normalImportance));
  SetMaterial(description.material);
  SetSpecies(description.species);
  SetGrade(EqualNoCase(description.grade, "SELECT STRUCTURAL") ? "SS" : description.grade);
  SetWidth(IsPanel() ? FromInternalLength(GetUnitWidth(units_ == Metric), units_, Scale::Inch) : description.width);
  SetDepth(description.depth);
  SetSpan(description.span, description.cantilever);
  SetWetService(description.wetService);
  SetTreated(description.treated);
  settings.gravity.CalculateKL = !description.laterallySupported;
  const bool held = description.laterallySupported || member_->GetMaterialType() == MaterialType::IJoist;
  member_->beam->topLateralSupport = held ? LateralSupport::Continuous : LateralSupport::AtSupports;
  SetFireDuration(description.fireMinutes);
  SetFireProtection(description.fireBoardThickness);

  const bool multiPly = member_->GetMaterial() && member_->GetMaterial()->multiPly != 0;
  SetPlies(multiPly ? AnyPlies : 1);
  member_->data.builtUpFastener = multiPly ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
  member_->data.loadSharing = RowOf(kind_).isJoist ? LoadSharing::Case2 : LoadSharing::None;

  SetLiveDeflectionLimit(description.liveDeflectionLimit);
  SetTotalDeflectionLimit(description.totalDeflectionLimit);
  SetTotalDeflectionFactor(description.totalDeflectionFactor);
  if (IsPanel()) {
    SetPanelOrientation(description.outerLayersAcross);
    SetPanelVibrationIncrease(description.vibrationIncrease);
  }
}

float IMembrixBeam::LongLength(float value) const {
  return ToInternalLength(value, units_, units_ == Metric ? Scale::Metre : Scale::Foot);
}
float IMembrixBeam::ShortLength(float value) const {
  return ToInternalLength(value, units_, 1);
}

void IMembrixBeam::SetSteelShape(float depth, float mass) {
  shape_ = {depth, mass};
  const SizeForm name = units_ == Metric ? SizeForm::SteelMetric : SizeForm::SteelImperial;
  WMemberData& data = member_->data;
  member_->ClearWidth();
  data.width = data.depth = {};
  if (!IsNearZero(depth) && member_->SetWidth(depth, name)) {
    const WidthEntry& shapes = *member_->GetWidthRecord();
    data.width.from = data.width.to = shapes.custom ? depth : shapes.groupD;
  }
  if (!IsNearZero(mass) && member_->SetDepth(mass, name))
    data.depth = {member_->GetSection()->nominalMass, member_->GetSection()->nominalMass};
}

void IMembrixBeam::SetWidth(float width) {
  if (member_->IsSteel()) return SetSteelShape(width, shape_[1]);
  const GradeEntry* grade = member_->GetGrade();
  if (IsNearZero(width))
    member_->ClearWidth();
  else if (TakesNominalSizes() && grade && grade->FindWidth(width))
    member_->SetWidth(width, SizeForm::Nominal);
  else
    member_->SetWidth(ShortLength(width), SizeForm::Actual);
  member_->data.width = {member_->GetWidthValue(), member_->GetWidthValue()};

  // Width and depth may be set in either order. Whether an entered depth is a nominal size is known only when the
  // width is set, so the depth is set again here.
  const WMemberData::Range given = member_->data.depth;
  const float depth = FromInternalLength(given.to, Imperial, Scale::Inch);
  const WidthEntry* listed = member_->GetWidthRecord();
  if (TakesNominalSizes() && AreEqual(given.from, given.to) && listed && listed->FindSectionByNominalDepth(depth))
    SetDepth(depth);
}

void IMembrixBeam::SetDepth(float depth) {
  if (member_->IsSteel()) return SetSteelShape(shape_[0], depth);
  const WidthEntry* width = member_->GetWidthRecord();
  if (IsNearZero(depth))
    member_->ClearSection();
  else if (TakesNominalSizes() && width && width->FindSectionByNominalDepth(depth))
    member_->SetDepth(depth, SizeForm::Nominal);
  else
    member_->SetDepth(ShortLength(depth), SizeForm::Actual);
  member_->data.depth = {member_->GetDepthValue(), member_->GetDepthValue()};
}

void IMembrixBeam::SetSpan(float span, float cantilever) {
  SetSupports(span + (IsNearZero(cantilever) ? 0 : cantilever), {0, span});
}

void IMembrixBeam::SetSupports(float totalLength, const std::vector<float>& positions) {
  if (positions.empty()) return SetSpans({}, 0, Cantilevers::None);
  std::vector<float> nodes = positions;
  std::ranges::sort(nodes);
  if (!(nodes.front() >= 0)) return SetSpans({}, 0, Cantilevers::None);  // a support lies outside the member
  const bool atStart = nodes.front() > 0.001f, atEnd = !AreEqual(nodes.back(), totalLength);
  if (atStart) nodes.insert(nodes.begin(), 0);
  if (atEnd) nodes.push_back(totalLength);
  const int spans = static_cast<int>(nodes.size()) - 1;
  if (spans > MaxSpans) return SetSpans({}, 0, Cantilevers::None);
  PerSupport locations{};
  std::ranges::transform(nodes, locations.begin(), [&](float node) { return LongLength(node); });
  SetSpans(locations, spans,
           atStart && atEnd ? Cantilevers::Both
           : atStart        ? Cantilevers::First
           : atEnd          ? Cantilevers::Last
                            : Cantilevers::None);
}

void IMembrixBeam::SetSpans(const PerSupport& locations, int spans, Cantilevers cantilevers) {
  member_->BuildSupportList(locations, spans, cantilevers);
  member_->CreateSupportingMembers();
  const WProduct& product = member_->data.product;
  for (const auto& support : member_->data.supportingMembers) {
    support->SetSupportType(SupportType::Beam);
    support->SetMaterial(product.GetMaterialName());
    support->SetSpecies(product.GetSpeciesName());
    support->SetGrade(product.GetGradeName());
  }
}

void IMembrixBeam::SetFireDuration(float minutes) {
  auto& fire = member_->data.fireDesign;
  fire.requiredMinutes = std::max(minutes, 0.0f);
  fire.exposedSides = minutes <= 0.001f ? 0 : member_->data.databaseType == DatabaseType::Slab ? 1 : 3;
  member_->UpdateFireSides();
}

void IMembrixBeam::SetFireProtection(float boardThickness) {
  member_->data.fireDesign.sideProtection.fill(ProtectionOf(boardThickness));
}

void IMembrixBeam::SetPanelOrientation(bool outerLayersAcross) {
  member_->data.outerLayerOrientation = outerLayersAcross ? PanelOrientation::AcrossSpan : PanelOrientation::AlongSpan;
}

// Replaces the load of this type and distribution by a new one, which it returns. Returns null if the magnitude is 0.
WLoad* IMembrixBeam::FindOrAddLoad(WMemberLoadType type, WDistribution distribution, float magnitude) {
  WLoadArray& loads = member_->data.loads;
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (loads.GetAt(i)->GetMemberLoadType() == type && loads.GetAt(i)->GetDistribution() == distribution)
      loads.DeleteAt(i);
  if (IsNearZero(magnitude)) return nullptr;
  WLoad* load = member_->AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(type);
  load->SetDistribution(distribution);
  load->SetExteriorSurface(IsCanada() && RowOf(kind_).isRoof &&
                           (type == WMemberLoadType::Live || type == WMemberLoadType::StorageLiveCanada));
  load->SetPatternFlag(type == WMemberLoadType::Live || type == WMemberLoadType::Snow ||
                       type == WMemberLoadType::RoofLive);
  load->SetFullLength(distribution != WDistribution::Point);
  load->SetEnd(member_->GetLength());
  const UNITS force = units_ == Metric ? Scale::Kilonewton : Scale::Pound;
  const UNITS length = units_ == Metric ? Scale::Metre : Scale::Foot;
  const Quantity kind = distribution == WDistribution::Area   ? Quantity::AreaLoad
                        : distribution == WDistribution::Line ? Quantity::LineLoad
                                                              : Quantity::Force;
  const float stored = ToInternal(kind, magnitude, units_, force, length);
  load->SetMagnitudes(type == WMemberLoadType::Wind ? -stored : stored);
  return load;
}

void IMembrixBeam::SetAreaLoad(float magnitude, float tributaryWidth, WMemberLoadType type) {
  WLoad* load = FindOrAddLoad(type, WDistribution::Area, magnitude);
  if (!load) return;
  load->SetTributaryWidth(IsPanel()              ? tributaryWidth
                          : RowOf(kind_).isJoist ? ShortLength(tributaryWidth)
                                                 : LongLength(tributaryWidth));
}

void IMembrixBeam::SetLineLoad(float magnitude, WMemberLoadType type) {
  FindOrAddLoad(type, WDistribution::Line, magnitude);
}

void IMembrixBeam::SetPointLoad(float magnitude, float position, WMemberLoadType type) {
  WLoad* load = FindOrAddLoad(type, WDistribution::Point, magnitude);
  if (!load) return;
  load->SetStart(LongLength(position));
  // Also stores the position as entered, measured from the same point as the supports. It stays the same if a change
  // of bearing lengths later moves the load.
  load->SetInitialStart(load->GetStart());
  load->SetInitialEnd(load->GetStart());
}

bool IMembrixBeam::PrepareDesign() {
  ForgetDesign(*member_);
  member_->results = {};  // old results must not remain if the design is refused
  member_->SetDefaultDeflectionLimits();
  if (kind_ == BeamKind::RoofBeam)
    member_->data.liveDeflectionLimit = member_->data.permanentDeflectionLimit = roofBeamLimit;
  if (liveLimit_ > 0) member_->data.liveDeflectionLimit = liveLimit_;
  if (totalLimit_ > 0) member_->data.totalDeflectionLimit = totalLimit_;
  return !FindGap();
}

std::optional<DesignRefusal> IMembrixBeam::FindGap() const {
  if (!member_->GetMaterial()) return DesignRefusal::NoMaterial;
  for (const float number : {member_->data.fireDesign.requiredMinutes, liveLimit_, totalLimit_, totalFactor_})
    if (!std::isfinite(number)) return DesignRefusal::NoNumber;
  if (!member_->GetSpecies() || !member_->GetGrade()) return DesignRefusal::WoodNotInstalled;
  // The name of a steel shape has two numbers, depth and mass. If only the mass was set, the user probably entered the
  // depth in its place, so the design is refused.
  if (member_->IsSteel() && IsNearZero(shape_[0]) && !IsNearZero(shape_[1])) return DesignRefusal::NoSuchSize;
  const int spans = member_->GetSpanCount();
  for (int i = 0; i < spans; ++i)
    if (!(member_->GetSpanLength(i) > DefaultTolerance)) return DesignRefusal::NoLength;
  return spans > 0 ? std::nullopt : std::optional(DesignRefusal::NoSpans);
}

// Returns false if one of the loads doesn't act on the member: its position may be in other units, or its tributary
// width may be missing. Otherwise the member would seem to resist this load.
bool IMembrixBeam::BearsItsLoads(MErrorArray& log) const {
  const float near = ToInternalLength(1, Metric, Scale::Millimetre);
  for (const WLoad* load : member_->data.loads) {
    const WDistribution distribution = load->GetDistribution();
    const float place = load->GetStart();
    if (distribution == WDistribution::Point && !(place >= -near && place <= member_->GetLength() + near))
      return LogRefusal(*member_, DesignRefusal::LoadBeyondEnd, log), false;
    // Only beams need a tributary width for area loads: joists have a spacing, and panels are designed by a strip.
    const bool hasOwnWidth = !member_->IsJoist() && !IsPanel();
    if (distribution == WDistribution::Area && hasOwnWidth && !(load->GetTributaryWidth() > 0))
      return LogRefusal(*member_, DesignRefusal::LoadWithoutWidth, log), false;
  }
  return true;
}

// Prepares the loads for the analysis. For joists, the caller gives the joist spacing as the tributary width of area
// loads. If these widths differ, the widest one becomes the spacing, and each load keeps its own width.
void IMembrixBeam::PrepareLoads() {
  std::vector<std::pair<WLoad*, float>> widths;
  float spacing = 0;
  for (WLoad* load : member_->data.loads) {
    if (!member_->IsJoist() || load->GetDistribution() != WDistribution::Area) continue;
    widths.emplace_back(load, load->GetTributaryWidth());
    spacing = std::max(spacing, load->GetTributaryWidth());
  }
  if (spacing > 0) member_->SetSpacing(spacing);
  member_->PrepareLoads();
  for (const auto& [load, width] : widths)
    if (width > 0) load->SetTributaryWidth(width);
}

bool IMembrixBeam::Design(MErrorArray& log) {
  if (!PrepareDesign()) return LogRefusal(*member_, *FindGap(), log), false;
  if (!BearsItsLoads(log)) return false;
  const SetRevert<UNIT_SYSTEM> display(DisplayUnitSystem, units_);
  const SetRevert<NumberFormats> formats(Formats, Formats);
  SetUnitFormats(false);
  Formats.FractionFormat = FRACTION_FORMAT::Decimal;
  PrepareLoads();
  DesignSettings used = settings;
  if (totalFactor_ > 0) used.gravity.TotalDeflectionFactor = totalFactor_;
  const bool found = DesignMember(*member_, used, log) == DesignOutcome::Designed;
  if (!found && log.GetSize() == 0) LogRefusal(*member_, DesignRefusal::NoSectionPasses, log);
  // The ratios, bearing lengths and reactions that are returned belong to the first section. So the
  // lightest section is moved to the first place.
  auto& sections = member_->results.candidates;
  const auto lightest = std::ranges::min_element(sections, {}, &WProduct::GetWeightPerLength);
  if (lightest != sections.end()) std::rotate(sections.begin(), lightest, lightest + 1);
  member_->UpdateRatioSummary();
  BuildProductSummaries(*member_);
  return found;
}

std::vector<float> IMembrixBeam::GetBearingLengths() const {
  std::vector<float> lengths = member_->results.bearingSummary;
  for (float& length : lengths) length = FromInternalLength(length, units_, 1);
  return lengths;
}

std::vector<std::array<float, LoadTypeCount>> IMembrixBeam::GetReactions() const {
  std::vector<std::array<float, LoadTypeCount>> reactions;
  const WAnalysis* analysis = member_->GetCurrentAnalysis();
  if (!analysis) return reactions;
  const UNITS force = units_ == Metric ? Scale::Kilonewton : Scale::Pound;
  for (const SupportReactions& support : analysis->supports) {
    auto& row = reactions.emplace_back();
    for (int type = 0; type < LoadTypeCount; ++type) {
      const auto [down, up] = support.byLoadType[type];
      const float reaction = type == 0 ? support.DeadReaction() + up : down < DefaultTolerance ? up : down;
      row[type] = FromInternalForce(reaction, units_, force);
    }
  }
  return reactions;
}
