// Tests members that are made from the concept plan.
#include "common/errors/MError.h"
#include "common/settings/GravityDesignSettings.h"
#include "common/units/UnitConversion.h"
#include "member/model/WSupportingMember.h"
#include "member/records/FromRecords.h"
#include "tests/member/Country.h"

namespace {

DesignGroupRecord Group(Usage kind) {
  DesignGroupRecord group;
  group.name = "G1";
  group.kind = kind;
  group.materialName = "Lumber-soft";
  group.databaseFile = kind == Usage::Beam ? "US lumber.oxb" : "US lumber.oxw";
  group.liveLimit = 360;
  group.totalLimit = 240;
  group.widthFrom = group.widthTo = 1.5f;
  group.depthFrom = 5.5f;
  group.depthTo = 11.25f;
  return group;
}

TEST(FromRecords, TakeSpansCriteriaAndSupports) {
  const Country us(REGION::USA);
  BEAM record;
  record.name = "B7";
  record.spanCount = 2;
  record.cantilevers = Cantilevers::First;
  record.locations = {0, 24, 144};
  DesignGroupRecord group = Group(Usage::Beam), wall = Group(Usage::WallStud);
  group.fireExposure = 3;
  group.fireDuration = 60;
  group.fireRetardantFactor = 0.85f;
  LOAD load;
  load.loadType = LoadCode::Snow;
  load.startMagnitude = load.endMagnitude = 20;
  const std::array loads{load};
  MErrorArray log;
  WBeam beam;
  beam.AddLoad(std::make_unique<WLoad>());
  SetFromRecord(beam, record, group, {},
                [&](int support) {
                  return support == 1 ? std::optional(SupportingRecord{&wall, 0}) : std::nullopt;
                },
                std::span<const LOAD>(loads), log, {.namedLoads = true});

  EXPECT_EQ(log.GetSize(), 0);
  EXPECT_EQ(beam.data.description, "B7");
  EXPECT_EQ(beam.ComputeSupportLocations(), (PerSupport{0, 24, 144}));
  ASSERT_TRUE(beam.GetGrade()) << "number 9999 stands for the first";
  EXPECT_FLOAT_EQ(beam.GetWidthValue(), 1.5f);
  EXPECT_EQ(beam.GetSection(), nullptr) << "depths are searched";
  EXPECT_FLOAT_EQ(beam.data.fireDesign.requiredMinutes, 60);
  EXPECT_TRUE(beam.data.useFireRetardantFactor) << "which also limits the factor for impact";
  ASSERT_EQ(beam.data.loads.GetSize(), 1);
  EXPECT_EQ(beam.data.loads[0]->GetMemberLoadType(), WMemberLoadType::Snow);
  EXPECT_EQ(beam.GetSupportAt(1)->support.type, SupportType::Wall);
  EXPECT_EQ(beam.GetSupportAt(1)->GetSpecies()->name, beam.GetSpecies()->name);
  EXPECT_EQ(beam.GetSupportAt(2)->support.type, SupportType::OtherNonWood);

  group.materialName = "Imported oak";
  SetFromRecord(beam, record, group, {}, nullptr, std::nullopt, log);
  EXPECT_EQ(beam.data.loads.GetSize(), 1) << "without loads the member keeps its own";
  EXPECT_EQ(beam.GetSpecies(), nullptr);
  EXPECT_EQ(log.GetSize(), 1);
}

// In Canada, permanent loads have a separate limit, which older files don't have.
TEST(FromRecords, CanadianMembersAlwaysHaveAPermanentDeflectionLimit) {
  const Country canada(REGION::Canada);
  MErrorArray log;
  for (const float limit : {0.0f, 480.0f}) {
    BEAM record;
    record.spanCount = 1;
    record.locations = {0, 3000};
    DesignGroupRecord group = Group(Usage::Beam);
    group.permanentLimit = limit;
    WBeam beam;
    SetFromRecord(beam, record, group, {}, nullptr, std::nullopt, log);
    EXPECT_EQ(beam.data.permanentDeflectionLimit, limit > 0 ? limit : 360);
  }
}

TEST(FromRecords, IJoistsTakeTheBearingLengthsOfTheirGroup) {
  const Country us(REGION::USA);
  BEAM record;
  record.spanCount = 2;
  record.locations = {0, 120, 240};
  DesignGroupRecord group = Group(Usage::FloorJoist);
  group.iJoist = DesignGroupRecord::IJoist();
  group.iJoist->exteriorBearing = 44.45f;
  MErrorArray log;
  WJoist joist;
  SetFromRecord(joist, record, group, {}, nullptr, std::nullopt, log);
  EXPECT_FLOAT_EQ(joist.GetSupportAt(2)->support.bearingLength, 1.75f);
  EXPECT_EQ(joist.GetSupportAt(1)->support.bearingLength, BearingLength::Unknown);
}

TEST(FromRecords, FireDesignIsKeptOnlyForUSJoistsOutsideAPlan) {
  for (const REGION region : {REGION::USA, REGION::Canada})
    for (const bool ofPlan : {false, true}) {
      const Country country(region);
      BEAM record;
      record.locations = {0, 120};
      DesignGroupRecord group = Group(Usage::FloorJoist);
      group.fireExposure = 3;
      group.fireDuration = 45;
      MErrorArray log;
      WJoist joist;
      SetFromRecord(joist, record, group, {}, nullptr, std::nullopt, log, {.framingBurns = !ofPlan});
      const bool burns = region == REGION::USA && !ofPlan;
      EXPECT_EQ(joist.data.fireDesign.exposedSides, burns ? 3 : 0);
      EXPECT_EQ(joist.data.fireDesign.requiredMinutes, burns ? 45 : 0);
    }
}

TEST(FromRecords, AFixedNumberOfPliesIsDesigned) {
  const Country us(REGION::USA);
  BEAM record;
  record.locations = {0, 120};
  DesignGroupRecord group = Group(Usage::Beam);
  group.materialName = "Built-up";
  group.databaseFile.clear();
  group.pliesFrom = group.pliesTo = 3;
  MErrorArray log;
  WBeam beam;
  SetFromRecord(beam, record, group, {}, nullptr, std::nullopt, log);
  EXPECT_EQ(beam.data.product.plies, 3);
}

// In the US, incising reduces the bearing strength of columns, on whose end grain
// beams bear, but not that of other supports.
TEST(FromRecords, SupportsHaveTheServiceConditionsOfTheirGroup) {
  using Change = void (*)(DesignGroupRecord & carried, DesignGroupRecord & below);
  using Service = std::optional<WSupportService>;
  const WSupportService dry, wet{.dry = false}, incised{.incised = true}, retardant{.fireRetardantFactor = 0.8f};
  const struct {
    REGION region;
    Usage carried, below;
    Change change;
    Service expected;
  } cases[] = {
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto&, auto&) {}, {}},
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto&, auto& below) { below.dryService = false; }, wet},
      {REGION::USA, Usage::FloorJoist, Usage::WallStud, [](auto&, auto& below) { below.dryService = false; }, wet},
      {REGION::USA, Usage::Column, Usage::Beam, [](auto&, auto& below) { below.dryService = false; }, wet},
      {REGION::USA, Usage::Column, Usage::Column, [](auto&, auto& below) { below.dryService = false; }, {}},
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto& carried, auto&) { carried.dryService = false; }, dry},
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto& a, auto& b) { a.dryService = b.dryService = false; }, {}},
      {REGION::USA, Usage::Beam, Usage::Column, [](auto&, auto& below) { below.incised = true; }, incised},
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto&, auto& below) { below.incised = true; }, {}},
      {REGION::USA, Usage::Beam, Usage::Beam, [](auto&, auto& below) { below.fireRetardantFactor = 0.8f; }, retardant},
      {REGION::Canada, Usage::Beam, Usage::Beam, [](auto&, auto& b) { b.treatment = Treatment::Preservative; },
       incised},
      {REGION::Canada, Usage::Beam, Usage::Beam, [](auto&, auto& below) { below.fireRetardantFactor = 0.8f; }, {}}};
  for (const auto& each : cases) {
    const Country country(each.region);
    BEAM record;
    record.locations = {0, ToInternalLength(3, Metric, Scale::Metre)};
    DesignGroupRecord carried = Group(each.carried), below = Group(each.below);
    each.change(carried, below);
    MErrorArray log;
    WBeam beam;
    WJoist joist;
    WColumn column;
    WMember& member = each.carried == Usage::Column       ? static_cast<WMember&>(column)
                      : each.carried == Usage::FloorJoist ? static_cast<WMember&>(joist)
                                                          : beam;
    SetFromRecord(
        member, record, carried, {},
        [&](int) {
          return SupportingRecord{&below, 0};
        },
        std::nullopt, log);
    EXPECT_EQ(member.GetSupportAt(0)->support.service, each.expected) << &each - cases;
    EXPECT_EQ(member.data.dryService[0], carried.dryService);
  }
}

// A beam bears on half the depth of a 6x10 column. The strength of the column's end grain is that of a 6x10, which is
// lower than that of a post as large as the bearing (TQR 4.3.6, and the classes of timbers).
TEST(FromRecords, AColumnBelowABeamKeepsItsWholeSection) {
  const Country us(REGION::USA);
  BEAM record;
  record.locations = {0, 96};
  const DesignGroupRecord column = Group(Usage::Column);
  MErrorArray log;
  WBeam beam;
  const SupportingRecord below{.group = &column, .width = 4.75f, .depth = 5.5f, .loadLength = 9.5f};
  SetFromRecord(
      beam, record, Group(Usage::Beam), {}, [&](int) { return below; }, std::nullopt, log);
  ASSERT_TRUE(beam.GetSupportAt(0)->GetSection());
  EXPECT_FLOAT_EQ(beam.GetSupportAt(0)->GetWidthValue(), 5.5f);
  EXPECT_FLOAT_EQ(beam.GetSupportAt(0)->GetDepthValue(), 9.5f);
  EXPECT_FLOAT_EQ(beam.GetSupportAt(0)->support.bearingLength, 4.75f);
}

TEST(FromRecords, StudsStandOnPlatesAsWideAsTheStud) {
  const Country us(REGION::USA);
  BEAM record;
  record.locations = {0, 96};
  DesignGroupRecord group = Group(Usage::WallStud);
  group.spacing = 24;
  group.supportB = LateralSupport::Continuous;
  MErrorArray log;
  WWallStud stud;
  SetFromRecord(stud, record, group, {}, nullptr, std::nullopt, log);
  EXPECT_FLOAT_EQ(stud.GetSpacing(), 24);
  EXPECT_EQ(stud.column->widthLateralSupport, LateralSupport::Continuous);
  ASSERT_EQ(stud.data.supportingMembers.size(), 1u);
  EXPECT_TRUE(stud.GetSupportAt(0)->support.sameAsWallStud);
  EXPECT_EQ(stud.GetSupportAt(0)->support.bearingLength, BearingLength::SupportWidth);
}

}  // namespace
