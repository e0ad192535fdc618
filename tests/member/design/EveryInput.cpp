// Checks each stored input of a member: a change of the input has to change the design of some
// member. Inputs that don't affect the design are listed here with the reason. The test fails for a
// new field until this file has a line for it, and CopiedInputs.h says whether plans and default members copy it.
#include <set>
#include <utility>

#include "member/model/wmember/WMemberData.h"
#include "member/results/WDesign.h"
#include "tests/member/MakersGlulam.h"
#include "tests/member/design/CopiedInputs.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;
using Names = std::initializer_list<const char*>;

constexpr Names OnlyPrinted = {"Description", "AchievedMinutes"};
// The design doesn't read these inputs: the forms convert them into others, such as the width of a
// lamination or the depths of a tapered joist.
constexpr Names ReadByForms = {"DatabaseType", "ExteriorWall",      "HasLaminationWidth", "SpanCase",
                               "SpanRatio",    "SectionOccurrence", "TaperSlope",         "SecondSlope"};
// The design determines these inputs itself.
constexpr Names Derived = {"CustomSize",      "SelfWeightDensity", "FramingSpacing",
                           "GypsumLathAt300", "SavedThickness",    "LoadBearingWall"};
constexpr Names OfBuildings = {"SpecialKind", "TopLevel", "BottomLevel", "Level", "BearingLevel"};
// The tests of tapered and pitched I-joists cover these inputs.
constexpr Names OfTaperedJoists = {"RidgeDepth", "RidgeLocation"};
constexpr Names OnlyKept = {"AuxiliaryCode",    "KeyCode",    "Option1",     "Option6",     "Option7",
                            "Option15",         "RealValue9", "RealValue10", "RealValue11", "RealValue12",
                            "SecondDryService", "SpareWord",  "OldByte",     "OldHanger",   "Reserved",
                            "StartTaper",       "EndTaper"};
// The tests of floor vibration, and of panels by the handbook, cover these inputs.
constexpr Names OfOneEdition = {"VibrationDesign", "JointProtection"};
// No installed grade may have wane: see the tests of the adjustment factors.
constexpr Names OfOtherMaterials = {"Wane"};
// These inputs consist of several fields each. The second table, of `RecordInput`, covers the fields.
constexpr Names Records = {"Loads", "InPlaneLoads", "SupportLocations", "SupportingMembers", "IJoist"};

enum class Subject { Beam, Glulam, Plies, JoinedPlies, Panel, Stud, Column, Floor, Post, IJoist, PanelWall, Timber };

struct Setting {
  const char* field;
  float value;
};

struct Input {
  Subject subject;
  Setting change;
  std::vector<Setting> given{};  // settings without which the change has no effect
};

using enum Subject;

const std::vector<Input> USInputs = {
    {Beam, {"Usage", 3}, {{"LoadSharing", 2}, {"BuiltUpFastener", 0}}},
    {Beam, {"SpanCount", 1}},
    {Beam, {"SlopeAngle", 20}},
    {Beam, {"OrientationAngle", 20}},
    {Beam, {"WidthFrom", 0}},
    {Beam, {"WidthTo", 0}},
    {Beam, {"DepthFrom", 0}},
    {Beam, {"DepthTo", 0}},
    {Beam, {"DryService", 0}},
    {Beam, {"Temperature", 2}},
    {Beam, {"Incised", 1}},
    {Beam, {"IncisingFactorMOE", 0.9f}, {{"Incised", 1}}},
    {Beam, {"IncisingFactorStrength", 0.9f}, {{"Incised", 1}}},
    {Beam, {"LoadSharing", 1}},
    {Beam, {"FireRetardantFactor", 0.9f}},
    {Glulam, {"UseFireRetardantFactor", 1}},
    {Beam, {"LiveDeflectionLimit", 960}},
    {Beam, {"TotalDeflectionLimit", 960}},
    {Beam, {"UseAbsoluteLimit", 1}, {{"AbsoluteDeflectionLimit", 0.1f}}},
    {Beam, {"AbsoluteDeflectionLimit", 0.1f}, {{"UseAbsoluteLimit", 1}}},
    {Beam, {"LiveLoadsAreConstruction", 1}},
    {Beam, {"RoofLiveLoadsAreConstruction", 0}, {{"RoofLiveLoadsAreConstruction", 1}}},
    {Beam, {"ContinuousSupport", 1}, {{"ContinuousSupport", 0}, {"AreaLoadFraction", 1.25f}}},
    {Beam, {"AreaLoadFraction", 1.1f}, {{"ContinuousSupport", 1}}},
    {Beam, {"Tapered", 1}},
    {Beam, {"Pitched", 1}},
    {Beam, {"UnknownBearingRule", 1}, {{"UnknownBearingRule", 0}}},
    {Beam, {"BearingIncrement", 2}, {{"UnknownBearingRule", 1}}},
    {Beam, {"SpanType", 1}},
    {Glulam, {"NonEdgeBonded", 0}, {{"OrientationAngle", 90}}},
    {Glulam, {"LaminationWidth", 4}},
    {Glulam, {"UseMemberWidth", 1}, {{"LaminationWidth", 4}}},
    {Glulam, {"ExposedSides", 3}},
    {Glulam, {"RequiredMinutes", 30}, {{"ExposedSides", 3}}},
    {Glulam, {"SideProtection", 1}, {{"ExposedSides", 3}}},
    {Glulam, {"ExposedSide", 0}, {{"ExposedSides", 2}}},
    {Plies, {"PliesFrom", 2}},
    {Plies, {"PliesTo", 4}},
    {Plies, {"BuiltUpFastener", -1}},
    {JoinedPlies, {"Connector", 7}},
    {JoinedPlies, {"ConnectorSize", 6}, {{"Connector", 7}}},
    {JoinedPlies, {"StaggeredRows", 1}, {{"Connector", 3}}},
    {Stud, {"SheathedBothSides", 1}},
    {Panel, {"OuterLayerOrientation", 1}},
    {Panel, {"VibrationIncrease", 1}},
};

const std::vector<Setting> Boards = {{"Membrane", 1}, {"MembranePlies", 1}, {"MembraneThickness", 0}};
const std::vector<Setting> Plaster = {{"Membrane", 2}, {"Lath", 1}, {"PlasterFinish", 2}, {"MembraneThickness", 2}};

const std::vector<Input> CanadianInputs = {
    {Beam, {"Treatment", 1}},
    {Beam, {"PermanentDeflectionLimit", 3600}},
    {Beam, {"ImportanceAndStorage", 2}},
    {Beam, {"KbThreshold", 5}, {{"KbThreshold", 0}}},
    {Beam, {"Cambered", 1}},
    {Panel, {"CreepShare", 50}},
    {Column, {"ThirdFrom", 0}},
    {Column, {"ThirdTo", 0}},
    {Stud, {"Membrane", 1}},
    {Stud, {"MembranePlies", 2}, Boards},
    {Stud, {"MembraneThickness", 1}, Boards},
    {Stud, {"Insulation", 4}, Boards},
    {Stud, {"ChannelSpacing", 1}, Boards},
    {Stud, {"NonLoadBearingWall", 1}, {{"Membrane", 1}, {"MembranePlies", 2}, {"MembraneThickness", 0}}},
    {Floor, {"ConcreteTopping", 1}, Boards},
    {Floor, {"Lath", 2}, Plaster},
    {Floor, {"PlasterFinish", 4}, Plaster},
    {Floor, {"WireMesh", 1}, Plaster},
    {Floor, {"MetalLathStrips", 1}, Plaster},
};

// A change to one field of a beam, joist, column, stud, support or load. Other tests cover floor assemblies, and
// fields that only the editions of firms read.
struct RecordInput {
  Subject subject;
  const char* name;
  void (*change)(WMember&);
  void (*given)(WMember&) = [](WMember&) {};
};
#define CHANGE(statement) #statement, [](WMember & m) { statement; }

WSupportingMemberData& Support(WMember& member, int index = 0) {
  return member.GetSupportAt(index)->support;
}
WLoad& LiveLoad(WMember& member) {
  return *member.data.loads[1];
}
void Unbrace(WMember& member) {
  member.beam->topLateralSupport = member.beam->bottomLateralSupport = LateralSupport::AtSupports;
}
void Notch(WMember& member) {
  member.BuildSupportList({0, 120}, 1, Cantilevers::None);
  member.CreateSupportingMembers();
  member.SetEndNotches(2.5f, 3, NotchedEnds::First, NotchKind::Top);
}
void LayOnPlate(WMember& member) {
  WSupportingMember& plate = *member.GetSupportAt(0);
  plate.SetSupportType(SupportType::Wall);
  ASSERT_TRUE(plate.SetMaterial("Lumber-soft") && plate.SetSpecies("S-P-F") && plate.SetGrade("No.2"));
}
void LayOnBeam(WMember& member) {
  WSupportingMember& beam = *member.GetSupportAt(0);
  beam.SetSupportType(SupportType::Beam);
  ASSERT_TRUE(beam.SetMaterial("Lumber-soft") && beam.SetSpecies("S-P-F") && beam.SetGrade("No.1/No.2"));
}
void PressOnTop(WMember& member) {
  WLoad& load = *member.data.loads[0];
  load.SetDistribution(WDistribution::Point);
  load.SetOrientation(WLoadOrientation::Axial);
  load.SetMagnitudes(2000);
}
void Connect(WMember& member) {
  member.GetSupportAt(0)->SetSupportType(SupportType::Connection);
  Support(member).connection = {true, true, 5000, 900, false, 9000, 8000, 7000};
}
void PointOverSupport(WMember& member) {
  WLoad& load = LiveLoad(member);
  load.SetDistribution(WDistribution::Point);
  load.SetFullLength(false);
  load.SetMagnitudes(IsCanada() ? 60000 : 3000);
  load.SetStart(IsCanada() ? 100 : 30);
}
void OnPartOfIt(WMember& member) {
  LiveLoad(member).SetFullLength(false);
  LiveLoad(member).SetStart(10);
  LiveLoad(member).SetEnd(100);
}
void Overhang(WMember& member) {
  member.BuildSupportList({0, 120, 140}, 2, Cantilevers::Last);
  member.CreateSupportingMembers();
}
void Reinforce(WMember& member) {
  Overhang(member);
  member.iJoist.reinforcement.kind = ReinforcementKind::PanelOneSide;
  member.iJoist.reinforcement.onlyIfNeeded = false;
  member.iJoist.reinforcement.panel.SetThicknessIndex(3);
}
// Reinforces a cantilever with nailed panels. The cantilever is so short that shear or the nails govern.
void NailPanel(WMember& member, float nailSpacing) {
  Reinforce(member);
  member.BuildSupportList({0, 120, 128}, 2, Cantilevers::Last);
  member.iJoist.reinforcement.nailSpacing = nailSpacing;
}
void Hang(WMember& member) {
  member.ClearLoads();
  member.GetSupportAt(0)->SetSupportType(SupportType::TableHanger);
  member.GetSupportAt(0)->ClearWidth();
  Support(member).hanger.supportingDepth = 16;
  WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(Live);
  load->SetDistribution(WDistribution::Line);
  load->SetFullLength(true);
  load->SetMagnitudes(5);
}
void HangFromTop(WMember& member) {
  Hang(member);
  Support(member).hanger.style = HangerStyle::TopFlange;
}
void Burn(WMember& member) {
  member.data.fireDesign.exposedSides = 3;
  Support(member).bearingLength = 8;
}
void ShearInPlane(WMember& member) {
  member.SetDepth(6.89f, SizeForm::Actual);
  member.data.depth = {6.89f, 6.89f};
  member.data.builtUpFastener = BuiltUpFastener::NoPlies;
  member.column->panelLength = 96;
  WLoad* load = member.data.inPlaneLoads.Add(std::make_unique<WLoad>(WLoadOrigin::Entered));
  load->SetMemberLoadType(Wind);
  load->SetDistribution(WDistribution::Point);
  load->SetOrientation(WLoadOrientation::InPlaneTop);
  load->SetMagnitudes(5000);
}

const std::vector<RecordInput> USRecordInputs = {
    {Beam, CHANGE(m.BuildSupportList({0, 100, 240}, 2, Cantilevers::None))},
    {Beam, CHANGE(m.BuildSupportList({0, 120, 240}, 2, Cantilevers::Last))},
    {Glulam, CHANGE(m.beam->topLateralSupport = LateralSupport::AtSupports),
     [](WMember& m) {
       m.data.product.SetWidth(3.125f, SizeForm::Actual), m.data.width = {3.125f, 3.125f};
     }},
    {Beam, CHANGE(m.beam->bottomLateralSupport = LateralSupport::AtSupports)},
    {Beam, CHANGE(m.beam->notches[0].kind = NotchKind::Bottom), Notch},
    {Beam, CHANGE(m.beam->notches[0].depth = 2), Notch},
    {Beam, CHANGE(m.beam->notches[0].length = 8), Notch},
    {Beam, CHANGE(m.beam->notches[0].tapered = true), Notch},
    {Floor, CHANGE(m.joist->spacing = 32), [](WMember& m) { m.data.loadSharing = LoadSharing::Case1; }},
    {Post, CHANGE(m.column->endConditions = EndConditions::FixedBase)},
    {Post, CHANGE(m.column->loadedFace = LoadedFace::Depth)},
    {Post, CHANGE(m.column->widthLateralSupport = LateralSupport::AtSupports)},
    {Post, CHANGE(m.column->widthLengthFactor = 0.8f), [](WMember& m) { m.column->widthLateralSupport = 72; }},
    {Post, CHANGE(m.column->depthLateralSupport = 24)},
    {Post, CHANGE(m.column->depthLengthFactor = 2)},
    {Post, CHANGE(m.SetAxialLoadEccentricity(1))},
    {Post, CHANGE(m.SetAxialLoadAutoFlags(true, {}))},
    {PanelWall, CHANGE(m.column->panelLength = 48), ShearInPlane},
    {Stud, CHANGE(m.stud->spacing = 32), [](WMember& m) { m.data.loadSharing = LoadSharing::Case1; }},
    {Stud, CHANGE(Support(m).sameAsWallStud = true), [](WMember& m) { LayOnPlate(m), PressOnTop(m); }},
    {Beam, CHANGE(LayOnPlate(m))},
    {Beam, CHANGE(Support(m).bearingLength = 5)},
    {Beam, CHANGE(Support(m).bearingWidth = 1.5f)},
    {Beam, CHANGE(Support(m).bearingAtEnd = 1), LayOnPlate},
    {Beam, CHANGE(Support(m).service = WSupportService{.dry = false}), LayOnPlate},
    {Beam, CHANGE(Support(m, 1).laterallySupported = false), Unbrace},
    {Beam, CHANGE(Support(m).connection.design = false), Connect},
    {Beam, CHANGE(Support(m).connection.includesDuration = false),
     [](WMember& m) { Connect(m), m.data.loads[2]->SetMemberLoadType(Snow); }},
    {Beam, CHANGE(Support(m).connection.woodCapacity = 4000), Connect},
    {Beam, CHANGE(Support(m).connection.hasSteel = true), Connect},
    {Beam, CHANGE(Support(m).connection.steelCapacity = 500),
     [](WMember& m) { Connect(m), Support(m).connection.hasSteel = true; }},
    {IJoist, CHANGE(Support(m).hanger.style = HangerStyle::TopFlange), Hang},
    {IJoist, CHANGE(Support(m).hanger.nailer = true), Hang},
    {IJoist, CHANGE(Support(m).hanger.ledger = true), HangFromTop},
    {IJoist, CHANGE(Support(m).hanger.supportingDepth = 5.5), Hang},
    {IJoist, CHANGE(Support(m).hanger.supportingWidth = 1), Hang},
    {IJoist, CHANGE(Support(m).hanger.headerPlies = 2),
     [](WMember& m) { Hang(m), Support(m).hanger.supportingWidth = 1; }},
    {Glulam, CHANGE(m.data.fireDesign.bearingExposedAtEnd = true), Burn},
    {IJoist, CHANGE(Support(m).webStiffeners = WebStiffeners::None),
     [](WMember& m) { Support(m).webStiffeners = WebStiffeners::Present, Support(m).bearingLength = 3.5f; }},
    {IJoist, CHANGE(m.iJoist.reinforcement.kind = ReinforcementKind::PanelTwoSides), Reinforce},
    {IJoist, CHANGE(m.iJoist.reinforcement.panel.SetThicknessIndex(6)), Reinforce},
    {IJoist, CHANGE(m.iJoist.reinforcement.iJoistCutoff = true), Reinforce},
    {IJoist, CHANGE(m.iJoist.reinforcement.onlyIfNeeded = true), [](WMember& m) { Hang(m), Reinforce(m); }},
    {IJoist, CHANGE(m.iJoist.reinforcement.nailSpacing = 12), [](WMember& m) { NailPanel(m, 1); }},
    {IJoist, CHANGE(m.iJoist.reinforcement.nailDiameter = 0.113f), [](WMember& m) { NailPanel(m, 12); }},
    {IJoist, CHANGE(m.iJoist.reinforcement.backSpanLength = 48), [](WMember& m) { NailPanel(m, 12); }},
    {IJoist, CHANGE(m.iJoist.reinforcement.panel.structural1 = true), [](WMember& m) { NailPanel(m, 1); }},
    {IJoist, CHANGE(m.iJoist.reinforcement.panel.plies = 2), Reinforce},
    {Beam, CHANGE(LiveLoad(m).SetMemberLoadType(Snow))},
    {Beam, CHANGE(LiveLoad(m).SetCCMarker(true)),
     [](WMember& m) { LiveLoad(m).SetMemberLoadType(Wind), LiveLoad(m).SetMagnitudes(200); }},
    {Beam, CHANGE(LiveLoad(m).SetPatternFlag(true))},
    {Beam, CHANGE(LiveLoad(m).SetStart(40)), OnPartOfIt},
    {Beam, CHANGE(LiveLoad(m).SetEnd(80)), OnPartOfIt},
    {Beam, CHANGE(LiveLoad(m).SetMagnitude(WLoadEnd::End, 40)), OnPartOfIt},
    {Beam, CHANGE(m.data.loads[3]->SetTributaryWidth(48))},
    {JoinedPlies, CHANGE(LiveLoad(m).SetOrientation(WLoadOrientation::Transverse)),
     [](WMember& m) { m.data.connector = PlyConnector::CommonNails; }},
};

void Top(WMember& member, FloorTopping topping) {
  member.joist->floorTopping = topping;
  member.joist->toppingThickness = 38;
  member.joist->overlayKind = 0;
}

const std::vector<RecordInput> CanadianRecordInputs = {
    {Floor, CHANGE(m.joist->spacing = 600)},
    {Floor, CHANGE(m.joist->sheathing.kind = (m.joist->sheathing.kind + 1) % 3)},
    {Floor, CHANGE(m.joist->sheathing.SetThicknessIndex(9))},
    {Floor, CHANGE(m.joist->sheathing.attachment = PanelAttachment::Nailed),
     [](WMember& m) { m.joist->sheathing.attachment = PanelAttachment::NailedAndGlued; }},
    {Floor, CHANGE(m.joist->lateralBracing = !m.joist->lateralBracing),
     [](WMember& m) { m.joist->gypsumCeiling = false; }},
    {Floor, CHANGE(m.joist->gypsumCeiling = !m.joist->gypsumCeiling),
     [](WMember& m) { m.joist->lateralBracing = false; }},
    {Floor, CHANGE(m.joist->multiSpanFixity = !m.joist->multiSpanFixity)},
    {Floor, CHANGE(m.joist->panelWidth = 600)},
    {Floor, CHANGE(Top(m, FloorTopping::Concrete))},
    {Floor, CHANGE(m.joist->toppingThickness = 50), [](WMember& m) { Top(m, FloorTopping::Concrete); }},
    {Floor, CHANGE(m.joist->overlayKind = 1), [](WMember& m) { Top(m, FloorTopping::Panel); }},
    {Floor, CHANGE(m.joist->overlayThicknessIndex = 3), [](WMember& m) { Top(m, FloorTopping::Panel); }},
    {Beam, CHANGE(Support(m).pointLoadBearingLength = 50), PointOverSupport},
    {Beam, CHANGE(Support(m).pointLoadBearingWidth = 38), PointOverSupport},
    {Beam, CHANGE(Support(m).lower = WLowerSupport({20, 20})), LayOnBeam},
    {Beam, CHANGE(Support(m).connection.standardTerm = 6000), Connect},
    {Beam, CHANGE(Support(m).connection.longTerm = 500), Connect},
    {Beam, CHANGE(Support(m).connection.shortTerm = 500),
     [](WMember& m) { Connect(m), LiveLoad(m).SetMemberLoadType(Wind); }},
    {Beam, CHANGE(LiveLoad(m).SetExteriorSurface(true))},
    {Beam, CHANGE(m.data.liveStorageKind = SustainedLiveSource::LiquidsInTanks),
     [](WMember& m) { LiveLoad(m).SetMemberLoadType(StorageLiveCanada); }},
    {Beam, CHANGE(m.beam->notches[0].lengthIsBearing = true),
     [](WMember& m) { m.SetEndNotches(40, 200, NotchedEnds::First, NotchKind::Bottom); }},
};

// Names every field of each record. This doesn't compile after a field was added: the new field needs a line in the
// tables above, or a reason here why it has none.
[[maybe_unused]] void NameEveryField(const WMember& member, const WNotch& notch, const WSupportingMemberData& support) {
  // `beamOrder` is only used in buildings. `beamOption` is stored, but has no effect.
  [[maybe_unused]] const auto& [notches, cantilevers, topSupport, bottomSupport, beamOrder, beamOption] = *member.beam;
  // `reference` is stored, but has no effect: the forms find the support of a notch by its positions.
  [[maybe_unused]] const auto& [kind, reference, length, depth, position1, position2, at, tapered, lengthIsBearing] =
      notch;
  // `secondSpacing` is only used in buildings, and `construction` only in the table method of older editions.
  // `floorConfirmed` doesn't affect the design.
  [[maybe_unused]] const auto& [spacing, construction, secondSpacing, sheathing, topping, overlayKind, bracing, ceiling,
                                fixity, panelWidth, overlayThickness, toppingThickness, floorConfirmed] = *member.joist;
  [[maybe_unused]] const auto& [ends, loadedFace, widthSupport, widthFactor, depthSupport, depthFactor, panelLength] =
      *member.column;
  // `supportClass` and `pin` are only used for the trusses of one firm. `changed`
  // and `results` are results of the design.
  [[maybe_unused]] const auto& [type, bearingLength, bearingWidth, pointLength, pointWidth, atEnd, sameAsStud,
                                stiffeners, supportClass, pin, braces, service, lower, connection, hanger, changed,
                                results] = support;
  [[maybe_unused]] const auto& [design, includesDuration, wood, steel, hasSteel, shortTerm, standardTerm, longTerm] =
      connection;
  // The tests of the hanger table cover model and nails.
  [[maybe_unused]] const auto& [words, headerDepth, headerWidth, headerPlies, ledger, nailer, style, model, nails] =
      hanger;
  [[maybe_unused]] const auto& [panel, cutoff, backSpan, nailSpacing, onlyIfNeeded, nailDiameter, sides] =
      member.iJoist.reinforcement;
}

// The design settings that apply to all members.
using Gravity = WGravityDesignSettings;
struct DesignOption {
  Subject subject;
  const char* name;
  void (*change)(Gravity&);
  void (*given)(WMember&, Gravity&) = [](WMember&, Gravity&) {};
};
#define OPTION(statement) #statement, [](Gravity & g) { statement; }

void UnbraceAll(WMember& member, Gravity&) {
  Unbrace(member);
}
void Overhang(WMember& member, Gravity&) {
  const float end = member.GetTotalLength();
  member.BuildSupportList({0, end / 2, end}, 2, Cantilevers::Last);
  member.CreateSupportingMembers();
}
void Burn(WMember& member, Gravity&) {
  member.data.fireDesign.exposedSides = 3;
  member.data.fireDesign.exposed = {true, false, true, true};
}

const std::vector<DesignOption> USOptions = {
    {Beam, OPTION(g.ASCEEdition = 2016), [](WMember& m, Gravity&) { m.data.loads[2]->SetMemberLoadType(Snow); }},
    {Beam, OPTION(g.Procedure = DesignProcedure::LRFD)},
    {Beam, OPTION(g.IgnoreCantileverDeflection = true), Overhang},
    {Beam, OPTION(g.TotalDeflectionFactor = 2)},
    {Beam, OPTION(g.LuZeroMoment = true), UnbraceAll},
    {Plies, OPTION(g.BuiltupSinglePlyKL = false), UnbraceAll},
    {Beam, OPTION(g.MinBearingLengthExterior = 8)},
    {Beam, OPTION(g.MinBearingLengthInterior = 8)},
    {Beam, OPTION(g.MinBearingLengthInDesignSpan = false),
     [](WMember&, Gravity& g) { g.MinBearingLengthExterior = 8; }},
    {Post, OPTION(g.DefaultEccentricity = 0.5f), [](WMember& m, Gravity& g) { m.SetAxialLoadAutoFlags(true, g); }},
    {Panel, OPTION(g.SpanAdjustment = 20)},
    {Glulam, OPTION(g.FireRatingCheck = false), Burn},
};
const std::vector<DesignOption> CanadianOptions = {
    {Plies, OPTION(g.O86Version = 2009),
     [](WMember& m, Gravity& g) {
       Unbrace(m);
       g.CalculateKL = false;
     }},
    {Panel, OPTION(g.NBCversion = 2015)},
    {Glulam, OPTION(g.FireMethod = 0), Burn},
    {Floor, OPTION(g.CalculateKL = false), UnbraceAll},
    {Post, OPTION(g.OmitSecondaryMoment = true)},
    {Timber, OPTION(g.UseBeamStringerGrade = true)},
    {Glulam, OPTION(g.GlulamCasebBeam = false), [](WMember&, Gravity& g) { g.GlulamCasebGreaterThana = false; }},
    {Glulam, OPTION(g.GlulamCasebGreaterThana = false)},
    {Floor, OPTION(g.VibrationMethodSawnLumber = 1)},
    {Floor, OPTION(g.SlabVibration = false)},
    {Panel, OPTION(g.SlabVibration = false)},
    {Panel, OPTION(g.SpanAdjustment = 20)},
};

void Set(WMemberData& data, const Setting& setting) {
  // True as soon as a value was set. If a field has one value for each side, only the first one changes.
  bool done = false;
  VisitMemberFields(data, [&]<class T>(std::string_view name, T&& field, FieldInfo = {}) {
    using Value = std::remove_reference_t<T>;
    if (name != setting.field || std::exchange(done, true)) return;
    if constexpr (std::is_same_v<Value, ArchiveStep>)
      data.importanceCategory = static_cast<ImportanceCategory>(setting.value);
    else if constexpr (std::is_enum_v<Value>)
      field = static_cast<Value>(static_cast<int>(setting.value));
    else if constexpr (std::is_arithmetic_v<Value>)
      field = static_cast<Value>(setting.value);
  });
}

void AddFigures(const MemberDesignData& r, std::vector<float>& figures) {
  figures.insert(figures.end(), {r.bending.sign[0].ratio, r.bending.sign[1].ratio, r.shear.ratio, r.shear.ratioWeak,
                                 r.axial.ratio, r.fire.resistance, r.vibration.ratio, r.fastening.base.resistance,
                                 r.fastening.base.spacing, r.fastening.base.rowSpacing});
  for (const DeflectionResults::Value& deflection : r.deflection.worst) figures.push_back(deflection.ratio);
  for (const BearingResults::Support& bearing : r.bearing.supports)
    figures.insert(figures.end(), {bearing.length, bearing.ratio, bearing.supportRatio, bearing.nearSupport.ratio,
                                   bearing.fire.ratio});
  for (const IJoistResults::Support& at : r.iJoist.supports) figures.push_back(at.addedShear);
  figures.insert(figures.end(), {r.combined.ratio, r.combined.ratioEccentric, r.inPlane.force});
}

class EveryInput : public WholeMember {
 protected:
  explicit EveryInput(REGION region) : WholeMember(region, BearingLength::Unknown) {}

  void ExpectEachToCount(const std::vector<Input>& inputs) {
    for (const Input& input : inputs) {
      WMember member = MakeMember(input.subject);
      for (const Setting& setting : input.given) Set(member.data, setting);
      const std::vector<float> before = Design(member);
      EXPECT_GT(before.size(), 2u) << input.change.field << " starts from a member without a design";
      Set(member.data, input.change);
      EXPECT_NE(Design(member), before) << input.change.field;
    }
  }

  void ExpectEachToCount(const std::vector<RecordInput>& inputs) {
    for (const RecordInput& input : inputs) {
      WMember member = MakeMember(input.subject);
      input.given(member);
      const std::vector<float> before = Design(member);
      input.change(member);
      const std::vector<float> after = Design(member);
      EXPECT_GT(std::min(before.size(), after.size()), 2u) << input.name << ": no design";
      EXPECT_NE(after, before) << input.name;
    }
  }

  void ExpectEachToCount(const std::vector<DesignOption>& options) {
    for (const DesignOption& option : options) {
      WMember member = MakeMember(option.subject);
      const SetRevert unchanged(settings_.gravity, settings_.gravity);
      option.given(member, settings_.gravity);
      const std::vector<float> before = Design(member);
      EXPECT_GT(before.size(), 2u) << option.name << " starts from a member without a design";
      option.change(settings_.gravity);
      EXPECT_NE(Design(member), before) << option.name;
    }
  }

 private:
  static float Inches(float value) { return IsCanada() ? 25.4f * value : value; }
  static float PerFoot(float pounds) { return pounds * (IsCanada() ? 0.0146f : 1 / 12.0f); }

  template <class Member>
  static WMember Lumber(const char* material, float b, float d, int plies = 1) {
    return Make<Member>(material, "D.Fir-L", IsCanada() ? "No.1/No.2" : "No.2", Inches(b), Inches(d), plies);
  }

  static WMember First(WMember member, DatabaseType list, Usage usage) {
    member.data.databaseType = list;
    member.SetUsage(usage);
    member.data.product.ResetMaterial();
    member.SetDefaultMaterial(list);
    member.data.outerLayerOrientation = PanelOrientation::AlongSpan;
    return member;
  }

  static WMember MakeSection(Subject subject) {
    switch (subject) {
      case Beam: return Lumber<WBeam>("Lumber-soft", 3.5f, 11.25f);
      case Glulam:
        return IsCanada() ? Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 130, 456)
                          : Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 8.75f, 24);
      case Timber: return Make<WBeam>("Timber-soft", "D.Fir-L", "No.1", Inches(7.5f), Inches(7.5f));
      case Plies: return Lumber<WBeam>("Built-up", 1.5f, 11.25f, 3);
      case JoinedPlies: return Make<WBeam>("Glulam", "Western Species", "24F-1.7E", 1.75f, 12, 3);
      case Panel: return First(WBeam(), DatabaseType::Slab, Usage::FloorPanel);
      case Stud: return Lumber<WWallStud>("Lumber-soft", 1.5f, 5.5f);
      case Floor: return Lumber<WJoist>("Lumber-soft", 1.5f, 9.25f);
      case Post: return Lumber<WColumn>("Lumber-soft", 3.5f, 5.5f);
      case IJoist: return Make<WJoist>("I-joists PRI", "Perf. rated", "PRI-40", 2.5f, 16);
      case PanelWall: return First(WColumn(), DatabaseType::WallSlab, Usage::WallPanel);
      case Column: break;
    }
    WMember tube = Make<WColumn>("Hollow steel", "350W", "Square", 101.6f, 101.6f);
    tube.data.product.SetSectionBySize(6.4f, 101.6f, false);
    tube.data.third = {6.4f, 6.4f};
    return tube;
  }

  WMember MakeMember(Subject subject) {
    WMember member = MakeSection(subject);
    if (member.IsColumnLike()) {
      Span(member, {0, Inches(96)}, 1);
      member.column->widthLateralSupport = LateralSupport::Continuous;
      Load(member, Wind, WDistribution::Line, PerFoot(30));
      if (subject == Post) Axial(member, Dead, 2000);
      return member;
    }
    member.beam->topLateralSupport = member.beam->bottomLateralSupport = LateralSupport::Continuous;
    member.data.fireDesign.exposed = {true, subject == Glulam, false, false};
    const float span = Inches(subject == Glulam ? 360 : 120);
    Span(member, {0, span, 2 * span}, 2);
    Load(member, Dead, WDistribution::Line, PerFoot(100));
    Load(member, Live, WDistribution::Line, PerFoot(200))->SetOrientation(WLoadOrientation::Front);
    Load(member, IsCanada() ? Snow : subject == Glulam ? Impact : RoofLive, WDistribution::Line, PerFoot(400));
    WLoad* area = Load(member, Dead, WDistribution::Area, PerFoot(10) / Inches(12));
    area->SetFullLength(true);
    area->SetTributaryWidth(Inches(12));
    return member;
  }

  std::vector<float> Design(WMember member) const {
    if (member.data.connector == PlyConnector::None) return GetFigures(member);
    const auto maker = MakeMakersGlulam(member);
    return GetFigures(member);
  }

  std::vector<float> GetFigures(WMember& member) const {
    MErrorArray log;
    std::vector<float> figures{static_cast<float>(DesignMember(member, settings_, log)),
                               static_cast<float>(member.results.designMode)};
    for (const int key : {WDesignResults::Governing, WDesignResults::Fire})
      if (const MemberDesignData* results = member.GetDesignResults(key)) AddFigures(*results, figures);
    return figures;
  }
};

struct EveryUSInput : EveryInput {
  EveryUSInput() : EveryInput(REGION::USA) {}
};
struct EveryCanadianInput : EveryInput {
  EveryCanadianInput() : EveryInput(REGION::Canada) {}
};

TEST_F(EveryUSInput, ChangesADesign) {
  ExpectEachToCount(USInputs);
  ExpectEachToCount(USRecordInputs);
  ExpectEachToCount(USOptions);
}

TEST_F(EveryCanadianInput, ChangesADesign) {
  ExpectEachToCount(CanadianInputs);
  ExpectEachToCount(CanadianRecordInputs);
  ExpectEachToCount(CanadianOptions);
}

TEST_F(EveryUSInput, IsListedInATable) {
  std::set<std::string> stored, listed;
  const WMemberData data;
  VisitMemberFields(data, [&](const char* name, const auto&, FieldInfo = {}) { stored.insert(name); });
  for (const Names names : {OnlyPrinted, ReadByForms, Derived, OfBuildings, OfTaperedJoists, OnlyKept, OfOneEdition,
                            OfOtherMaterials, Records})
    listed.insert(names.begin(), names.end());
  for (const auto* inputs : {&USInputs, &CanadianInputs})
    for (const Input& input : *inputs) listed.insert(input.change.field);
  for (const std::string& name : stored) EXPECT_TRUE(listed.erase(name)) << name << " has no line";
  EXPECT_EQ(listed, std::set<std::string>()) << "are no fields";

  std::multiset<std::string> copied;
  for (const CopyRow& row : GetCopyRows()) copied.insert(row.fields.begin(), row.fields.end());
  EXPECT_EQ(copied, std::multiset<std::string>(stored.begin(), stored.end()))
      << "CopiedInputs.h has to say whether design groups and default members copy an input";
}

}  // namespace
