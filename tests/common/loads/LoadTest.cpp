#include <gtest/gtest.h>

#include <climits>
#include <functional>
#include <random>

#include "common/edition/Program.h"
#include "common/loads/LoadOrder.h"
#include "common/loads/WGeneratedLoad.h"
#include "common/loads/WLoadArray.h"
#include "common/units/RegionScope.h"
#include "platform/core/Archive.h"

namespace {

WLoad MakeLoad(WDistribution distribution, float start, float end, float atStart, float atEnd, float width = 0) {
  WLoad load(WLoadOrigin::Entered);
  load.SetDistribution(distribution);
  load.SetLineOrientation(WLineOrientation::ConstantY);
  load.SetStart(start);
  load.SetEnd(end);
  load.SetMagnitudes(atStart, atEnd);
  load.SetTributaryWidth(width);
  return load;
}

TEST(Load, HasATotalAndAMoment) {
  using enum WDistribution;
  struct Case {
    WLoad load;
    float total, momentAbout1;
  };
  for (const Case& c :
       {Case{MakeLoad(Line, 0, 10, 2, 4), 30, 136.667f}, Case{MakeLoad(Line, 0, 10, 4, 2), 30, 103.333f},
        Case{MakeLoad(Area, 0, 10, 2, 4, 0.5f), 15, 68.333f}, Case{MakeLoad(Line, 0, 10, 3, 3), 30, 120},
        Case{MakeLoad(Point, 5, 0, 7, 9), 7, 28}, Case{MakeLoad(Line, 0, 6, 1, -1), 0, -6},
        Case{MakeLoad(RoundOpening, 0, 10, 2, 2), 0, 0}}) {
    EXPECT_NEAR(c.load.GetTotal(), c.total, 1e-3);
    EXPECT_NEAR(c.load.GetMoment(1), c.momentAbout1, 1e-3);
  }
  const WLoad sloped = MakeLoad(Line, 0, 10, 2, 4);
  for (auto [x, expected] : {std::pair{0, 2}, {5, 3}, {10, 4}, {13, 0}, {-1, 0}}) {
    EXPECT_FLOAT_EQ(sloped.GetMagnitudeAt(x), expected);
  }
  WLoad area = MakeLoad(Area, 0, 10, 2, 4, 0.5f);
  area.ConvertAreaToLine();
  EXPECT_EQ(area.GetDistribution(), Line);
  EXPECT_EQ(area.GetMagnitude(WLoadEnd::End), 2);
}

TEST(Load, APointLoadEndsWhereItStarts) {
  WLoad load = MakeLoad(WDistribution::Point, 3, 9, 1, 1);
  EXPECT_EQ(load.GetEnd(), 3);
  load.SetForceKind(WForceKind::LineForce);
  load.SetEnd(9);
  EXPECT_EQ(load.GetEnd(), 9);
}

TEST(Load, ChangesKeepTheAttributesConsistent) {
  WLoad load = MakeLoad(WDistribution::Line, 0, 10, 2, 4);
  load.SetLoadType(WLoadType::WindShear);
  EXPECT_TRUE(load.ChangeLoadType(WLoadType::WindCladding));
  EXPECT_EQ(load.GetDistribution(), WDistribution::Area);
  EXPECT_EQ(load.GetMagnitude(WLoadEnd::Start), 0);
  EXPECT_FALSE(load.ChangeDistribution(WDistribution::Line));
  EXPECT_FALSE(load.ChangeForceKind(WForceKind::LineForce));
  load.ChangeLoadType(WLoadType::Seismic);
  EXPECT_EQ(load.GetDistribution(), WDistribution::Line);
  EXPECT_EQ(load.GetWindSide(), WWindSide::None);
  EXPECT_FALSE(load.ChangeDistribution(WDistribution::Area));
  EXPECT_TRUE(load.ChangeForceKind(WForceKind::LineForce));
  EXPECT_EQ(load.GetDistribution(), WDistribution::Point);
  EXPECT_FALSE(load.ChangeExtentKind(WExtentKind::BuildingFace));
  load.ChangeLoadType(WLoadType::WindUplift);
  EXPECT_EQ(load.GetWindSide(), WWindSide::Both);
}

TEST(Load, IsUnchangedAfterConversionToAnalysisRecords) {
  struct Case {
    WDistribution distribution;
    WLoadOrientation orientation;
    bool full;
    float atEnd;
    int code;
  };
  constexpr auto across = WLoadOrientation::Transverse;
  for (const Case& c :
       {Case{WDistribution::Line, across, true, 2, 9473}, Case{WDistribution::Line, across, false, 2, 9475},
        Case{WDistribution::Line, across, false, 0, 9476}, Case{WDistribution::Line, across, false, 3, 9477},
        Case{WDistribution::Area, across, true, 2, 9474}, Case{WDistribution::Area, across, false, 2, 9480},
        Case{WDistribution::Point, across, false, 2, 9478},
        Case{WDistribution::Point, WLoadOrientation::Axial, false, 2, 9479},
        Case{WDistribution::Moment, across, false, 2, 9467},
        Case{WDistribution::OblongOpening, across, false, 1, 9499}}) {
    WLoad load = MakeLoad(c.distribution, 1, 5, 2, c.atEnd, 3);
    load.SetOrientation(c.orientation);
    load.SetFullLength(c.full);
    load.SetLocations(load.GetStart(), load.GetEnd());
    load.SetLoadType(WLoadType::Live);
    load.SetMemberLoadType(WMemberLoadType::Live);
    load.SetWindSide(WLoad().GetWindSide());
    const LOAD record = load.MakeRecord();
    EXPECT_EQ(record.distribution, c.code);
    EXPECT_EQ(record.startMagnitude, c.distribution == WDistribution::Moment ? -2 : 2) << c.code;
    const WLoad back(record);
    EXPECT_EQ(back.MakeRecord().distribution, c.code);
    EXPECT_EQ(back.GetMagnitude(WLoadEnd::Start), 2) << c.code;
    EXPECT_EQ(back.GetMagnitude(WLoadEnd::End), c.atEnd) << c.code;
    EXPECT_EQ(back.GetOrientation(), c.orientation);
  }
  for (int type = 0; type <= 13; ++type) {
    WLoad load;
    load.SetMemberLoadType(static_cast<WMemberLoadType>(type));
    EXPECT_EQ(static_cast<int>(WLoad(load.MakeRecord()).GetMemberLoadType()), type);
  }
  const LOAD varying = MakeLoad(WDistribution::Area, 1, 5, 2, 4, 3).MakeRecord();  // the load acts on a width of 3
  EXPECT_EQ(varying.distribution, LoadCode::Trapezoid);
  EXPECT_EQ(varying.startMagnitude, 6);
  EXPECT_EQ(varying.endMagnitude, 12);
}

// Returns a load in which every stored attribute differs from its default.
WLoad MakeFullLoad() {
  WLoad load = MakeLoad(WDistribution::Area, 2, 8, 5, 6, 4);
  load.SetPoints(WPointArray{{0, 0}, {1, 0}, {1, 1}});
  load.SetName("Snow drift");
  load.SetMemberLoadType(WMemberLoadType::Snow);
  load.SetLoadType(WLoadType::Live);
  load.SetForceKind(WForceKind::AlongLine);
  load.SetWindSide(WWindSide::Side0);
  load.SetLevel(3);
  load.SetExtentKind(WExtentKind::RoofPanel);
  load.SetFace(WFaceIndex::East);
  load.SetPattern(WLoadPattern::B1);
  load.SetSourceKind(WLoadSource::Snow);
  load.SetCaseSlot(WLateralCase::FromSouthEast);
  load.SetStage(WLoadStage::Assembled);
  load.SetBlockIndex(2);
  load.SetOrientation(WLoadOrientation::Front);
  load.SetFullLength(true);
  load.SetLocations(11, 12);
  load.SetDiaphragm(WDiaphragmMode::Rigid);
  load.SetCarried(true);
  load.SetWallPartFlag(true);
  load.SetPatternFlag(true);
  load.SetInitialStart(1);
  load.SetInitialEnd(7);
  load.SetAutoEccentricity(true);
  load.SetEccentricity(0.5f);
  load.SetCentreHeight(0.25f);
  load.SetSourceText("Block 1");
  load.SetLiveStorageFlag(true);
  load.SetExteriorSurface(true);
  load.SetForceGroup(WForceGroup::Seismic);
  load.SetPointUdlMark(true);
  return load;
}

std::vector<uint8_t> Store(WLoad& load, REGION region) {
  std::vector<uint8_t> bytes;
  CArchive archive(bytes);
  archive.context.region = static_cast<int>(region);
  load.Serialize(archive);
  return bytes;
}

TEST(LoadArchive, KeepsEveryStoredValue) {
  WLoad load = MakeFullLoad();
  for (REGION region : {REGION::Canada, REGION::USA}) {
    const std::vector<uint8_t> bytes = Store(load, region);
    CArchive archive(bytes);
    archive.context.region = static_cast<int>(region);
    WLoad read;
    read.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u);
    EXPECT_EQ(read == load, region == REGION::USA);  // only US files store the mark "carried"
    read.SetCarried(true);
    EXPECT_EQ(Store(read, region), bytes);

    for (size_t length = 0; length < bytes.size(); ++length) {
      CArchive cut({bytes.data(), length});
      cut.context.region = static_cast<int>(region);
      EXPECT_THROW(WLoad().Serialize(cut), ArchiveError) << length;
    }
  }
  EXPECT_EQ(Store(load, REGION::USA).size(), Store(load, REGION::Canada).size() + 4);

  // Each of these functions gives a load a value that no program writes. So a file with this load is damaged.
  const std::function<void(WLoad&)> damages[] = {
      [](WLoad& damaged) { damaged.SetEccentricity(std::numeric_limits<float>::quiet_NaN()); },
      [](WLoad& damaged) { damaged.SetStart(std::numeric_limits<float>::infinity()); },
      [](WLoad& damaged) { damaged.SetLoadType(static_cast<WLoadType>(169)); },
      [](WLoad& damaged) { damaged.SetFace(static_cast<WFaceIndex>(4)); },
      [](WLoad& damaged) { damaged.SetDistribution(static_cast<WDistribution>(99)); },
      [](WLoad& damaged) { damaged.SetDistribution(WDistribution::None); },
      [](WLoad& damaged) { damaged.SetDistribution(WDistribution::PointOfInterest); },
      [](WLoad& damaged) { damaged.SetMemberLoadType(WMemberLoadType::WebHole); },
      [](WLoad& damaged) { damaged.SetOrientation(static_cast<WLoadOrientation>(7)); },
      [](WLoad& damaged) { damaged.SetLevel(INT_MIN); }};
  for (const auto& damage : damages) {
    WLoad damaged = load;
    damage(damaged);
    const std::vector<uint8_t> bytes = Store(damaged, REGION::Canada);
    CArchive archive(bytes);
    archive.context.region = static_cast<int>(REGION::Canada);
    EXPECT_THROW(WLoad().Serialize(archive), ArchiveError) << &damage - damages;
  }
}

TEST(LoadArchive, AFailedReadDoesNotChangeTheList) {
  WLoadArray loads;
  loads.AddCopy(MakeFullLoad());
  loads.AddCopy(MakeFullLoad());
  std::vector<uint8_t> bytes;
  CArchive out(bytes);
  loads.Serialize(out);
  loads.AddCopy(MakeFullLoad());
  CArchive in({bytes.data(), bytes.size() - 3});
  EXPECT_THROW(loads.Serialize(in), ArchiveError);
  EXPECT_EQ(loads.GetSize(), 3);
}

// Writes the values of a load in the order of an older schema.
class OldFile {
 public:
  explicit OldFile(int schema) : schema_(schema) {}
  template <class... T>
  OldFile& operator()(T... values) {
    CArchive archive(bytes_);
    (static_cast<void>(archive & values), ...);
    return *this;
  }
  WLoad Read() {
    CArchive archive(std::span<const uint8_t>{bytes_});
    archive.context.region = static_cast<int>(REGION::Canada);
    archive.context.schemas["WLoad"] = schema_;
    WLoad load;
    load.Serialize(archive);
    EXPECT_EQ(archive.GetRemaining(), 0u) << schema_;
    return load;
  }
  // Writes the outline of the load, which has no points here, and then the line on which the
  // load acts. This line is parallel to an axis.
  OldFile& Outline() { return (*this)(0, uint16_t(0), 0, 1, 0.0f, 2.0f, 8.0f); }

 private:
  int schema_;
  std::vector<uint8_t> bytes_;
};

TEST(LoadArchive, ReadsOlderFiles) {
  const std::string name = "Old";
  const WLoad load = OldFile(0)(name, 1, 3, 7.0f, 99.0f, 2.0f, 8.0f, 5.0f, 6.0f).Read();
  EXPECT_EQ(load.GetName(), name);
  EXPECT_EQ(load.GetConstant(), 7);
  EXPECT_EQ(load.GetEnd(), 8);
  EXPECT_EQ(load.GetMagnitude(WLoadEnd::Start), 6);
  EXPECT_EQ(load.GetLoadType(), WLoadType::WindUplift);

  const auto since1 = [](OldFile& file, int distribution) { file(0, distribution, 7, 2, 1, 4.0f, 1, 1); };
  // Writes the values that files contain since schema 2. The 4 is a wind case, which has the number 6 now.
  const auto since2 = [](OldFile& file) { file(0, 0, 4, 0, -1); };

  OldFile schema3(3);
  schema3.Outline()(name, 5, 5.0f, 6.0f);
  since1(schema3, 6), since2(schema3);
  const WLoad third = schema3.Read();
  EXPECT_EQ(third.GetLoadType(), WLoadType::BuildingMass);
  EXPECT_EQ(third.GetDistribution(), WDistribution::Area);
  EXPECT_EQ(third.GetCaseSlot(), WLateralCase::FromSouthEast);

  OldFile schema4(4);
  schema4.Outline()(name, 3, 5.0f, 6.0f);
  since1(schema4, 6), since2(schema4), schema4(3, 0, 1, 1.0f, 2.0f, -1);
  const WLoad fourth = schema4.Read();
  EXPECT_EQ(fourth.GetDistribution(), WDistribution::Area);
  EXPECT_EQ(fourth.GetWindSide(), WWindSide::Both);  // the file contains 7, which is no side
  EXPECT_EQ(fourth.GetLocation(WLoadEnd::End), 2);
}

TEST(LoadArray, SearchesByKey) {
  WLoadArray loads;
  for (int i = 0; i < 6; ++i) {
    WLoad* load = loads.AddCopy(MakeLoad(WDistribution::Line, i, i + 4, i, i % 2));
    load->SetLevel(i % 3);
    load->SetPattern(static_cast<WLoadPattern>(i % 4));
    load->SetLocations(i % 2, i);
  }
  EXPECT_EQ(loads.FindByStorey(2).GetSize(), 2);
  EXPECT_EQ(loads.FindByPattern(WLoadPattern::AnyButNone).GetSize(), 4);
  EXPECT_EQ(loads.FindByPattern(WLoadPattern::A1).GetSize(), 2);
  EXPECT_EQ(loads.FindByLocation(0, 5).GetSize(), 4);  // loads that start or end between 0 and 5
  EXPECT_EQ(loads.FindByShapeCode(WLoadShape::Triangular).GetSize(), 2);
  EXPECT_EQ(loads.FindExceptMemberLoadType(WMemberLoadType::Wind).GetSize(), 0);
  WLoadKey key(WLoadKey::EndMagnitude | WLoadKey::Start);
  key.SetMagnitude(WLoadEnd::End, 1);
  key.SetDistribution(WDistribution::Line);
  key.SetStart(3);
  ASSERT_EQ(loads.Find(key).GetSize(), 1);
  EXPECT_EQ(loads.Find(key)[0], loads[3]);
}

TEST(LoadArray, SortsByAttributes) {
  const auto typesSortedBy = [](WLoadAttribute attribute, auto set, std::vector<int> values) {
    WLoadArray loads;
    for (int value : values) {
      WLoad* load = loads.AddCopy(WLoad());
      load->SetSortValue(0);
      set(*load, value);
      load->SetOrderIndex(value);
    }
    SortByAttributes(loads, {.primary = attribute, .others = {}}, {});
    std::vector<int> order;
    for (const WLoad* load : loads) order.push_back(load->GetOrderIndex());
    return order;
  };
  using Order = std::vector<int>;
  EXPECT_EQ(
      typesSortedBy(WLoadAttribute::Type, [](WLoad& l, int v) { l.SetLoadType(WLoadType(v)); }, {0, 1, 2, 3, 4, 5, 6}),
      Order({2, 1, 3, 0, 4, 5, 6}));
  EXPECT_EQ(typesSortedBy(WLoadAttribute::Level, [](WLoad& l, int v) { l.SetLevel(v); }, {1, 3, 2}), Order({3, 2, 1}));
  EXPECT_EQ(typesSortedBy(WLoadAttribute::Face, [](WLoad& l, int v) { l.SetFace(WFaceIndex(v)); }, {-1, 0, 1, 2, 3}),
            Order({3, 1, 2, 0, -1}));
  EXPECT_EQ(typesSortedBy(WLoadAttribute::Pattern,
                          [](WLoad& l, int v) {
                            l.SetPattern(WLoadPattern(v % 10));
                            if (v > 10) l.SetOrigin(WLoadOrigin::Entered);
                          },
                          {12, 0, 3, 1, 2}),
            Order({1, 2, 3, 0, 12}));
}

TEST(LoadArray, NearlyEqualValuesSortConsistently) {
  WLoadArray loads;
  std::mt19937 random(1);
  for (int i = 0; i < 2000; ++i) {
    WLoad* load = loads.AddCopy(MakeLoad(WDistribution::Line, 1000 + 0.004f * float(random() % 1000), 2000, 1, 1));
    load->SetLevel(random() % 3);
  }
  SortByAttributes(loads, {.primary = WLoadAttribute::Start, .others = {WLoadAttribute::Level}}, {});
  for (int i = 1; i < loads.GetSize(); ++i) ASSERT_GE(loads[i]->GetStart(), loads[i - 1]->GetStart() - 4.1f);
}

TEST(LoadArray, CopiesKeepClassAndOwnership) {
  WGeneratedLoad generated;
  WLoadArray loads;
  WLoad entered(WLoadOrigin::Entered);
  loads.AddReference(&entered);
  loads.AddCopy(generated);
  EXPECT_EQ(loads[1]->GetOrigin(), WLoadOrigin::Copy);
  EXPECT_TRUE(loads[1]->IsKindOf(WGeneratedLoad::Class()));
  WLoadArray copy;
  copy.AppendCopies(loads, true);
  EXPECT_EQ(copy[0]->GetOrigin(), WLoadOrigin::Entered);
  copy.AppendCopies(copy);
  EXPECT_EQ(copy.GetSize(), 4);
  loads[1]->CopyFrom(entered);
  EXPECT_EQ(loads[1]->GetOrigin(), WLoadOrigin::Copy);
}

TEST(LoadArray, MergedLoadProfilesHaveTheSameTotal) {
  const auto profile = [](std::initializer_list<WLoad> given) {
    WLoadArray loads;
    for (const WLoad& load : given) loads.AddCopy(load);
    std::vector<std::array<float, 4>> pieces;
    for (const WLoad* load : loads.MergeOverlappingLoads()) {
      pieces.push_back(
          {load->GetStart(), load->GetEnd(), load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End)});
    }
    return pieces;
  };
  using Pieces = std::vector<std::array<float, 4>>;
  using enum WDistribution;
  EXPECT_EQ(profile({MakeLoad(Line, 0, 10, 1, 1), MakeLoad(Line, 5, 15, 2, 2)}),
            Pieces({{0, 5, 1, 1}, {5, 10, 3, 3}, {10, 15, 2, 2}}));
  EXPECT_EQ(profile({MakeLoad(Line, 0, 5, 1, 1), MakeLoad(Line, 5, 10, 2, 2)}), Pieces({{0, 5, 1, 1}, {5, 10, 2, 2}}));
  EXPECT_EQ(profile({MakeLoad(Line, 0, 10, 1, 2), MakeLoad(Line, 0, 10, -1, -2)}), Pieces());
  EXPECT_EQ(profile({MakeLoad(Line, 0, 10, 0, 10), MakeLoad(Line, 5, 10, 1, 1)}),
            Pieces({{0, 5, 0, 5}, {5, 10, 6, 11}}));
  EXPECT_EQ(profile({MakeLoad(Line, 5, 5, 9, 9), MakeLoad(Line, 8, 3, 9, 9)}), Pieces());
  EXPECT_EQ(profile({MakeLoad(Area, 0, 10, 3, 3, 2), MakeLoad(Area, 0, 10, 1, 1, 4)}), Pieces({{0, 10, 5, 5}}));
  EXPECT_EQ(profile({MakeLoad(Point, 7, 0, 1, 1), MakeLoad(Point, 2, 0, 4, 4), MakeLoad(Point, 7, 0, 2, 2)}),
            Pieces({{2, 2, 4, 4}, {7, 7, 3, 3}}));

  // Forces of wall ends on the same side of a post are added; those on different sides stay separate.
  RegionScope canada(REGION::Canada);
  const auto endForce = [](float position, float offset) {
    WLoad load = MakeLoad(Point, position, position, 10, 10);
    load.SetForceKind(WForceKind::HoldDown);
    load.EditForce().endOffset = offset;
    return load;
  };
  EXPECT_EQ(profile({endForce(0, -100), endForce(80, -100)}).size(), 1u);
  EXPECT_EQ(profile({endForce(0, -100), endForce(80, 100)}).size(), 2u);
  EXPECT_EQ(profile({endForce(0, -100), endForce(0, 100)}), Pieces({{0, 0, 10, 10}, {0, 0, 10, 10}}));
}

TEST(LoadArray, OppositeLoadsHaveTheirResultantAtTheFarSide) {
  WLoadArray loads;
  loads.AddCopy(MakeLoad(WDistribution::Point, 2, 0, 5, 5));
  loads.AddCopy(MakeLoad(WDistribution::Point, 8, 0, -5, -5));
  EXPECT_FLOAT_EQ(loads.GetResultantOffset(0), 2);
  EXPECT_EQ(WLoadArray().GetResultantOffset(0), 0);
  EXPECT_EQ(WLoadArray().GetExtent().low, 1e10f);
  EXPECT_EQ(loads.GetMaxIntensity(WMemberLoadType::Wind, WDistribution::Point), 5);
  EXPECT_EQ(loads.GetMinIntensity(WMemberLoadType::Wind, WDistribution::Line), 0);
}

// One end of a wall is moved, and the load on the wall has to follow. The wall was 1000 long and is `now` long; `added`
// is the length that it has gained at its low end.
TEST(Load, MovesWithTheEndsOfItsWall) {
  struct Case {
    float start, end, now, added, startNow, endNow;
  };
  for (const Case& c :
       {Case{200, 800, 1400, 0, 200, 800}, Case{200, 1000, 1400, 0, 200, 1400}, Case{200, 1000, 600, 0, 200, 600},
        Case{200, 800, 1400, 400, 600, 1200}, Case{0, 800, 1400, 400, 0, 1200}, Case{800, 1000, 600, 0, 800, 1000}}) {
    WLoad load = MakeLoad(WDistribution::Line, c.start, c.end, 1, 1);
    load.FollowLength(1000, c.now, c.added);
    EXPECT_EQ(load.GetStart(), c.startNow);
    EXPECT_EQ(load.GetEnd(), c.endNow);
    EXPECT_EQ(load.GetLocation(WLoadEnd::End), c.endNow);
  }
  WLoad force = MakeLoad(WDistribution::Point, 1000, 1000, 1, 1);
  force.FollowLength(1000, 600, 0);
  EXPECT_EQ(force.GetEnd(), 600);
}

TEST(Load, ActsOnTopOfAColumnOrOnAWholeBeam) {
  WLoad load;
  load.SetStart(2);
  load.SetEnd(5);
  load.PlaceOnColumn(WLine(WPoint(40, 30, 0), WPoint(40, 30, 96)), "C1");
  EXPECT_EQ(load.GetStartPoint(), WPoint(40, 30, 96));
  EXPECT_EQ(load.GetLine().GetPoint2(), WPoint(40, 30, 96));
  EXPECT_EQ(load.GetLocation(WLoadEnd::Start), 96);
  EXPECT_EQ(load.GetLocation(WLoadEnd::End), 96);
  EXPECT_EQ(load.GetName(), "C1");

  EXPECT_FALSE(load.IsFullLength());
  load.PlaceOnBeam("B1");
  EXPECT_TRUE(load.IsFullLength());
  EXPECT_EQ(load.GetName(), "B1");
}

TEST(LoadTexts, TheListOfLoadsHasItsColumns) {
  WLoadListing listing{.blockNames = {"Garage"}, .windMethod = WWindMethod::General, .codeYear = 2020};
  WLoad load(WLoadOrigin::Generated);
  load.SetLineOrientation(WLineOrientation::ConstantY);
  load.SetBlockIndex(0);
  load.SetCaseSlot(WLateralCase::FromSouthEast);
  const auto texts = [&] {
    std::vector<std::string> columns;
    for (int i = 0; i < 8; ++i) columns.push_back(load.GetColumnText(WLoadColumn(i), listing));
    return columns;
  };
  using Texts = std::vector<std::string>;
  load.SetName("Wall A");
  EXPECT_EQ(texts(), Texts({"Wind shear", "Garage", "1", "SE", "", "N", "Wall A", "Line"}));
  load.SetBlockIndex(5);
  load.SetCaseSlot(WLateralCase::Minimum);
  load.SetWindSide(WWindSide::Side0);
  EXPECT_EQ(texts(), Texts({"Wind shear", "Unknown", "1", "S to N", "Min", "N", "Wall A", "Line"}));
  load.SetLoadType(WLoadType::Seismic);
  load.SetForceKind(WForceKind::LineForce);
  load.SetFace(WFaceIndex::None);
  EXPECT_EQ(texts(), Texts({"Seismic", "Unknown", "1", "E-W", "", "n/a", "Wall A", "Force"}));
  load.SetForceKind(WForceKind::Intensity);
  EXPECT_EQ(load.GetColumnText(WLoadColumn::Face, listing), "N & S");

  SetRevert program(RunningProgram, ProgramId::Pavrel);
  load.SetLoadType(WLoadType::WindShear);
  EXPECT_NE(load.GetColumnText(WLoadColumn::Pattern, listing), "Min");
  EXPECT_EQ(load.GetDirectionText(WWindSide::Side1), "West to East");
}

TEST(LoadTexts, NamesBecomeUnique) {
  WLoadArray others;
  for (const char* name : {"Wind-1", "Wind-2", "Wind"}) others.AddCopy(WLoad())->SetName(name);
  WLoad load;
  load.SetName("Wind");
  load.MakeUniqueName(others);
  EXPECT_EQ(load.GetName(), "Wind-3");
}

TEST(LoadTexts, MagnitudesAreInDisplayUnits) {
  RegionScope usa(REGION::USA);
  WLoad load = MakeLoad(WDistribution::Line, 0, 10, 25, 25);  // a load of 25 lb/in
  const std::string text = load.FormatMagnitude(WLoadEnd::Start);
  WLoad read = MakeLoad(WDistribution::Line, 0, 10, 1, 1);
  EXPECT_TRUE(read.ParseMagnitude(text, WLoadEnd::Start));
  EXPECT_NEAR(read.GetMagnitude(WLoadEnd::Start), 25, 0.1);
  EXPECT_FALSE(read.ParseMagnitude("many", WLoadEnd::Start));
  EXPECT_EQ(load.FormatMagnitude(WLoadEnd::Start, true), text + " " + load.GetUnitLabel());
}

}  // namespace
