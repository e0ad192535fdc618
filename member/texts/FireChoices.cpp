#include "member/texts/FireChoices.h"

#include <algorithm>

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/QuantityText.h"
#include "common/units/UnitConversion.h"

namespace {

template <class Code>
CodedText Choice(Code code, std::string text) {
  return {static_cast<int>(code), std::move(text)};
}

bool IsBoard(const WMember& member) {
  return member.data.fireDesign.membrane == FireMembrane::GypsumBoard;
}
bool IsPlaster(const WMember& member) {
  return member.data.fireDesign.membrane == FireMembrane::Plaster;
}

// True if a membrane, a layer of gypsum board or plaster, can give this member its fire rating. Glulam and composite
// lumber get none: their fire resistance is computed from the section that the fire leaves. Built-up members get none
// either, since the tables of membranes have no ratings for them.
bool TakesMembrane(const WMember& member) {
  const MaterialType type = member.GetMaterialType();
  return type != MaterialType::Glulam && type != MaterialType::SCL &&
         !(member.GetMaterial() && member.GetMaterial()->multiPly);
}

template <class Value>
void KeepOffered(Value& value, const std::vector<CodedText>& choices, Value otherwise) {
  const auto isChosen = [&](const CodedText& choice) { return choice.code == static_cast<int>(value); };
  if (std::ranges::none_of(choices, isChosen)) value = otherwise;
}

}  // namespace

bool HasMembraneFireDesign(const WMember& member) {
  return IsCanada() && GetEdition().fireMembranes && !EditionHas(EditionTrait::OwnFireRules) &&
         GetFramedAssembly(member) != FramedAssembly::None;
}

std::vector<CodedText> GetMembraneChoices(const WMember& member) {
  std::vector<CodedText> choices{Choice(FireMembrane::None, "None")};
  if (!HasMembraneFireDesign(member) || !TakesMembrane(member)) return choices;
  choices.push_back(Choice(FireMembrane::GypsumBoard, "Gypsum"));
  if (member.GetMaterialType() != MaterialType::IJoist && !member.data.fireDesign.exteriorWall)
    choices.push_back(Choice(FireMembrane::Plaster, "Plaster"));
  return choices;
}

std::vector<CodedText> GetPliesChoices(const WMember& member) {
  std::vector<CodedText> choices{{0, "?"}, {1, "1"}};
  if (MayHaveTwoPlies(member.data.fireDesign, GetFramedAssembly(member))) choices.push_back({2, "2"});
  return choices;
}

std::vector<CodedText> GetThicknessChoices(const WMember& member) {
  const std::vector<MembraneThickness> codes =
      GetMembraneThicknessChoices(member.data.fireDesign, GetFramedAssembly(member));
  std::vector<CodedText> choices;
  if (codes.size() != 1) choices.push_back(Choice(MembraneThickness::Unknown, "Unknown"));
  for (MembraneThickness code : codes) {
    const float thickness = ToInternalLength(GetMembraneThickness(code), Metric, Scale::Millimetre);
    choices.push_back(Choice(code, FormatLength(thickness, {.length = 1, .precision = 1, .denominator = 8})));
  }
  return choices;
}

// Returns the kinds of lath that users may choose for the plaster of this member.
// Cement and lime plaster need metal lath.
std::vector<CodedText> GetLathChoices(const WMember& member) {
  const PlasterFinish finish = member.data.fireDesign.plasterFinish;
  if (finish == PlasterFinish::CementSand || finish == PlasterFinish::LimeSand)
    return {Choice(MembraneLath::Unknown, "Unknown"), Choice(MembraneLath::Metal, "Metal")};
  return {Choice(MembraneLath::Unknown, "Unknown"), Choice(MembraneLath::Gypsum, "Gypsum"),
          Choice(MembraneLath::Metal, "Metal")};
}

std::vector<CodedText> GetFinishChoices(const WMember& member) {
  std::vector<CodedText> choices{Choice(PlasterFinish::Unknown, "Unknown"),
                                 Choice(PlasterFinish::CementSand, "Cement/sand"),
                                 Choice(PlasterFinish::LimeSand, "Lime/sand"),
                                 Choice(PlasterFinish::GypsumSand, "Gypsum/sand"),
                                 Choice(PlasterFinish::GypsumWoodFibre, "Gypsum wood fibre"),
                                 Choice(PlasterFinish::GypsumPerlite, "Gypsum/perlite"),
                                 Choice(PlasterFinish::GypsumVermiculite, "Gypsum/vermiculite")};
  if (member.data.fireDesign.lath == MembraneLath::Gypsum) choices.erase(choices.begin() + 1, choices.begin() + 3);
  return choices;
}

std::vector<CodedText> GetInsulationChoices(const WMember& member) {
  constexpr const char* names[] = {"Unknown", "None", "Fibreglass", "Cellulose", "Rock/slag fibre"};
  std::vector<CodedText> choices{Choice(CavityInsulation::Unknown, names[0])};
  for (const CavityInsulation insulation : GetCavityInsulations(member.data.fireDesign))
    choices.push_back(Choice(insulation, names[static_cast<int>(insulation)]));
  return choices;
}

std::vector<CodedText> GetChannelChoices(const WMember& member) {
  std::vector<CodedText> choices{Choice(ResilientChannels::None, "Not used"),
                                 Choice(ResilientChannels::At400, IsMetric() ? "400" : "16")};
  if (MayHaveWideChannels(member.data.fireDesign.membranePlies, GetFramedAssembly(member)))
    choices.push_back(Choice(ResilientChannels::At600, IsMetric() ? "600" : "24"));
  return choices;
}

MembraneControls GetMembraneControls(const WMember& member) {
  MembraneControls controls;
  const FramedAssembly kind = GetFramedAssembly(member);
  const bool board = IsBoard(member), plaster = IsPlaster(member);
  if (!HasMembraneFireDesign(member) || (!board && !plaster)) return controls;
  controls.thickness = controls.insulation = controls.topping = true;
  controls.plies = board && kind != FramedAssembly::Roof;
  controls.channels = board;
  controls.plaster = plaster;
  controls.reinforcement =
      plaster && kind != FramedAssembly::Wall && member.data.fireDesign.lath == MembraneLath::Gypsum;
  controls.wallChecks = kind == FramedAssembly::Wall;
  return controls;
}

void UpdateMembraneChoices(WMember& member) {
  WFireDesign& design = member.data.fireDesign;
  KeepOffered(design.membrane, GetMembraneChoices(member), FireMembrane::None);
  if (IsPlaster(member) && design.lath == MembraneLath::Unknown) design.plasterFinish = PlasterFinish::Unknown;
  KeepOffered(design.lath, GetLathChoices(member), MembraneLath::Unknown);
  KeepOffered(design.plasterFinish, GetFinishChoices(member), PlasterFinish::Unknown);
  const std::vector<CodedText> thicknesses = GetThicknessChoices(member);
  KeepOffered(design.membraneThickness, thicknesses, static_cast<MembraneThickness>(thicknesses.front().code));
  KeepOffered(design.insulation, GetInsulationChoices(member), CavityInsulation::Unknown);
  KeepOffered(design.membranePlies, GetPliesChoices(member), 1);
  KeepOffered(design.channelSpacing, GetChannelChoices(member), ResilientChannels::None);
  const MembraneControls controls = GetMembraneControls(member);
  if (!controls.plies) design.membranePlies = 0;
  if (!controls.reinforcement) design.wireMesh = design.metalLathStrips = false;
  design.loadBearingWall = !design.nonLoadBearingWall && !member.data.loads.IsEmpty();
}

ExposedFaces LimitExposedFaces(const WMember& member, const WGravityDesignSettings& settings) {
  constexpr int bottom = static_cast<int>(FireSide::Bottom), top = static_cast<int>(FireSide::Top);
  constexpr int right = static_cast<int>(FireSide::Right), left = static_cast<int>(FireSide::Left);
  ExposedFaces faces{member.data.fireDesign.exposed, {true, true, true, true}};
  if (!member.GetMaterial()) return {faces.exposed, {}};
  if (member.IsSlab()) {
    faces.exposed[right] = faces.exposed[left] = false;
    if (faces.exposed[bottom] && faces.exposed[top]) faces.exposed = {};
    faces.selectable = {true, member.data.usage == Usage::WallPanel, false, false};
    return faces;
  }
  // The building code has formulas only for Canadian glulam that is exposed on three or on all four sides. So the two
  // wide sides are always exposed, and users choose only the narrow ones. Other members have a free choice.
  if (!IsCanada() || member.GetMaterialType() != MaterialType::Glulam || settings.FireMethod != 0) return faces;
  const bool onItsSide = GetSideInSection(member, FireSide::Bottom) == FireSide::Right;
  const bool flat = onItsSide || member.GetDepthValue() < member.GetWidthValue();
  faces.selectable = flat ? std::array{false, false, true, true} : std::array{true, true, false, false};
  const long count = std::ranges::count(faces.exposed, true);
  const bool bothNarrow =
      flat ? faces.exposed[right] && faces.exposed[left] : faces.exposed[bottom] && faces.exposed[top];
  if (count == 1 || count == 2 || (count == 3 && bothNarrow)) faces.exposed = {};
  return faces;
}
