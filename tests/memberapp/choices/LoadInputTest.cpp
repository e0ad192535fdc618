// Tests the input of loads and of a member's details without a window.
#include <ranges>
#include <set>

#include "common/edition/EditionTable.h"
#include "common/errors/MError.h"
#include "member/design/input/MemberAnalysis.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "memberapp/document/MemberServices.h"
#include "memberapp/document/Run.h"
#include "platform/core/Archive.h"
#include "platform/core/AskUser.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

using Bytes = std::vector<uint8_t>;
constexpr WLoadEnd Start = WLoadEnd::Start, End = WLoadEnd::End;

Bytes Store(MemberContent& content) {
  Bytes bytes;
  CArchive archive(bytes);
  content.Serialize(archive);
  return bytes;
}

class LoadInputTest : public InputTest {
 protected:
  using InputTest::InputTest;

  LoadInput Loads() { return {Input(), page_, loads_, draft_}; }
  void Open(LoadPage page = LoadPage::Loads) {
    page_ = page;
    LoadInput input = Loads();
    OpenLoadPage(input);
  }
  FieldState LoadField(int control) { return *FindField(DescribeLoadFields(Loads()), control); }
  Texts Rows() { return LoadField(LoadForm::List).choices->texts; }
  WLoad& Last() { return *Data().loads[Data().loads.GetSize() - 1]; }

  std::string Do(const FieldEntry& entry) {
    EXPECT_TRUE(LoadField(entry.control).IsOffered()) << entry.control;
    LoadInput input = Loads();
    return EnterLoadField(input, entry).value_or("");
  }
  std::string Put(int control, const std::string& text) { return Do(MakeEntry(LoadField(control), text)); }
  // Enters a load: the numbers go into the fields that are enabled for this distribution. Returns the message
  // that refuses the load, or an empty text.
  std::string Add(const std::string& type, const std::string& shape, const Texts& numbers, int button = LoadForm::Add) {
    if (!type.empty()) Put(LoadForm::Type, type);
    if (!shape.empty()) Put(LoadForm::Distribution, shape);
    auto number = numbers.begin();
    for (const int control : EntryControls)
      if (LoadField(control).IsOffered()) Put(control, number == numbers.end() ? "" : *number++);
    return Do({.control = button});
  }

  LoadPage page_ = LoadPage::Loads;
  LoadSelection loads_;
  LoadDraft draft_;
};

class BeamLoads : public LoadInputTest {
 protected:
  BeamLoads() { AddSpans({"10", "10"}), Open(); }

  void ChooseIJoist() {
    Set(MemberForm::Type, "Floor Joist");
    const Texts materials = Lines(ProductForm::Material);
    for (size_t i = 0; i < materials.size() && Member().GetMaterialType() != MaterialType::IJoist; ++i)
      Set(ProductForm::Material, materials[i]);
    for (const int control : {ProductForm::Species, ProductForm::Grade, ProductForm::WidthFrom, ProductForm::DepthFrom})
      if (Field(control).IsOffered()) Set(control, Lines(control).back());
  }
};

class CanadianPanelLoads : public LoadInputTest {
 protected:
  CanadianPanelLoads() : LoadInputTest(REGION::Canada) { AddSpans({"3"}), Open(); }
};

TEST_F(BeamLoads, EveryDistributionIsStoredAndShownAgainAsItWasTyped) {
  const struct {
    const char* shape;
    Texts typed;
    float first, last, start, end;  // magnitudes in lb, locations in inches
    const char* row;
  } cases[] = {{"Full Uniform Line", {"120"}, 10, 10, 0, 240, "120 plf\t\t\t"},
               {"Partial Line", {"120", "2", "8"}, 10, 10, 24, 96, "120 plf\t\t2"},
               {"Full Uniform Area", {"144", "3"}, 1, 1, 0, 240, "144 psf\t3"},
               {"Partial Area", {"72", "3", "1", "2"}, 0.5, 0.5, 12, 24, "72 psf\t3"},
               {"Triangular Line", {"240", "2", "8"}, 0, 20, 24, 96, "240 plf\t\t2"},
               {"Triangular Line", {"240", "10", "5"}, 20, 0, 60, 120, "240 plf\t\t10"},
               {"Trapezoidal Line", {"120", "240", "2", "8"}, 10, 20, 24, 96, "120 plf\t240 plf\t2"},
               {"Point Load", {"-500", "20"}, -500, -500, 240, 240, "-500 lbs\t\t20"},
               {"Applied Moment", {"100", "4"}, 1200, 1200, 48, 48, "100 lb"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.shape);
    ASSERT_EQ(Add("Live", each.shape, each.typed), "");
    EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), each.first);
    EXPECT_FLOAT_EQ(Last().GetMagnitude(End), each.last);
    EXPECT_FLOAT_EQ(Last().GetStart(), each.start);
    EXPECT_FLOAT_EQ(Last().GetEnd(), each.end);
    EXPECT_TRUE(Last().GetPatternFlag());  // live loads get patterns with every distribution
    EXPECT_NE(Rows().back().find(std::string("\tLive\t") + each.shape + "\t" + each.row), std::string::npos)
        << Rows().back();
    const WLoad added = Last();
    Open();
    EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
    EXPECT_TRUE(Last() == added);
  }
}

TEST_F(BeamLoads, TheCaptionNamesThePlaceFromWhichALoadIsMeasured) {
  Put(LoadForm::Distribution, "Point Load");
  EXPECT_EQ(LoadField(LoadForm::LocationHeader).text, "Location from left bearing point");
  for (const char* type : {"Design span", "Clear span"}) {  // with a left cantilever, locations count from its free end
    Set(SpanForm::Cantilevers, "None");
    Set(SpanForm::Type, type);
    Set(SpanForm::Cantilevers, "Left");
    for (const LoadPage page : {LoadPage::Loads, LoadPage::PointsOfInterest}) {
      Open(page);
      if (page == LoadPage::Loads) Put(LoadForm::Distribution, "Point Load");
      EXPECT_EQ(LoadField(LoadForm::LocationHeader).text, "Location from left end") << type;
    }
  }
}

TEST_F(BeamLoads, ARefusedEntrySaysWhyAndChangesNothing) {
  const std::tuple<const char*, Texts, const char*> cases[] = {
      {"Full Uniform Line", {"0"}, "magnitude too small"},
      {"Full Uniform Line", {"1O0"}, "takes a number"},
      {"Full Uniform Area", {"40", "0"}, "tributary width too small"},
      {"Partial Line", {"40", "10", "5"}, "the end has to lie beyond the start"},
      {"Triangular Line", {"40", "5", "5"}, "the end has to lie beyond the start"},
      {"Trapezoidal Line", {"100", "-50", "1", "2"}, "magnitude invalid"},
      {"Point Load", {"100", "20.1"}, "the location has to be 0 to 20 ft"},
      {"Point Load", {"100", ""}, "the location is missing"},  // a point load must not be over the first support
      {"Applied Moment", {"100", "-1"}, "the location has to be 0 to 20 ft"}};
  const Bytes before = Store(content_);
  for (const auto& [shape, typed, reason] : cases) {
    const std::string refusal = Add("Dead", shape, typed);
    EXPECT_TRUE(refusal.starts_with("Invalid load: ") && refusal.find(reason) != refusal.npos) << refusal;
  }
  EXPECT_TRUE(Store(content_) == before);
}

// The user enters 5 kips, 1.2 kips/ft or 2.4 kPa in fields for pounds.
TEST_F(BeamLoads, ALoadThatLooksLikeOneOfAnotherUnitIsReported) {
  const struct {
    const char *type, *shape;
    Texts typed;
    size_t notices;
  } cases[] = {{"Live", "Point Load", {"5", "4"}, 1},           {"Live", "Point Load", {"5000", "4"}, 0},
               {"Live", "Full Uniform Line", {"1.2"}, 1},       {"Wind", "Trapezoidal Line", {"0", "-90", "0", "5"}, 0},
               {"Live", "Full Uniform Area", {"2.4", "8"}, 1},  {"Live", "Full Uniform Area", {"40", "8"}, 0},
               {"Dead", "Full Uniform Area", {"0.04", "8"}, 1}, {"Dead", "Full Uniform Area", {"2.4", "8"}, 0}};
  for (const auto& [type, shape, typed, notices] : cases) {
    Add(type, shape, typed, LoadForm::Name);  // fills the fields without adding the load
    LoadInput input = Loads();
    EXPECT_EQ(EnterLoadField(input, {.control = LoadForm::Add}), Refusal());
    EXPECT_EQ(input.notices.size(), notices) << type << " " << typed[0];
  }
}

TEST_F(BeamLoads, LoadOptionsInPercentRefuseFractions) {
  const auto enter = [&](int control, const char* text) { return Do({.control = control, .text = text}); };
  // With a creep factor of 0, permanent loads would cause no deflection.
  EXPECT_NE(enter(LoadOptionForm::CreepFactor, "0"), "");
  EXPECT_EQ(enter(LoadOptionForm::CreepFactor, "1"), "");
  Do({.control = LoadOptionForm::ContinuousJoists, .checked = true});
  Do({.control = LoadOptionForm::OtherSpans, .checked = true});
  EXPECT_NE(enter(LoadOptionForm::AreaPercent, "1.25"), "");
  EXPECT_EQ(enter(LoadOptionForm::AreaPercent, "125"), "");
}

TEST_F(BeamLoads, LoadsWithTheSameNameAreChangedSeparately) {
  for (const char* magnitude : {"12", "24", "36"}) Add("Dead", "", {magnitude}), Last().SetName("Twin");
  Do({.control = LoadForm::List, .index = 1});
  EXPECT_EQ(Add("", "", {"60"}, LoadForm::Modify), "");
  Do({.control = LoadForm::List, .index = 2});
  Do({.control = LoadForm::Delete});
  ASSERT_EQ(Data().loads.GetSize(), 2);
  EXPECT_EQ(Data().loads[0]->GetMagnitude(Start), 1);
  EXPECT_EQ(Data().loads[1]->GetMagnitude(Start), 5);
  EXPECT_EQ(LoadField(LoadForm::List).choices->selected, 1);
  Put(LoadForm::Name, "Twin");
  EXPECT_EQ(Do({.control = LoadForm::Add}),
            "Load  name not unique. Give this load another name, or leave the name empty.");
}

// 40 psf are shown as 1.92 kN/m², which is rounded.
TEST_F(BeamLoads, AnUnchangedMagnitudeIsNotRounded) {
  Add("Live", "Full Uniform Area", {"40", "10"});
  const SetRevert display(DisplayUnitSystem, Metric);
  Open();
  Put(LoadForm::Type, "Dead");
  EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
  EXPECT_EQ(Last().GetMemberLoadType(), WMemberLoadType::Dead);
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 40.0f / 144);
  EXPECT_FLOAT_EQ(Last().GetTributaryWidth(), 120);
}

// Before a run, locations of loads are shown from the first bearing point. A run finds the bearing lengths, and then
// they are shown from the end of the member. A modified load must not move.
TEST_F(BeamLoads, AModifiedLoadStaysWhereItStands) {
  Add("Dead", "Point Load", {"100", "4"});
  const auto run = [&] {
    MErrorArray log;
    EXPECT_TRUE(RunMember(content_, application_, {}, log).Passed());
    return Last().GetLocation(Start);
  };
  const float place = run();
  for (const bool openedAnew : {false, true}) {
    if (openedAnew) Open();
    Do({.control = LoadForm::List, .index = 0});
    EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
    EXPECT_FLOAT_EQ(run(), place);
  }
  // After the run, the list shows the distance of the load from the member's end, instead of the first bearing point. A
  // new load with the listed distance must be at the same place.
  const float beyond = Member().GetStartExtension(), listed = 48 + beyond;
  EXPECT_GT(beyond, 0);
  EXPECT_FLOAT_EQ(GetEntryNumbers(Member(), Last())[EntryField::FirstLocation], listed);
  WLoad later = Last();
  later.SetStart(listed);
  later.SetEnd(listed);
  later.SetInitialStart(-1);
  for (const WLoad* load : {&Last(), &later}) {
    EXPECT_FLOAT_EQ(GetRange(Member(), *load, true).start, listed);
    EXPECT_FLOAT_EQ(GetRange(Member(), *load, false).start, 48);
  }
}

// One load is entered before the bearing lengths are known, and one after a run, at the location that
// the list shows for the first. The report lists both at the same place, also after the file was
// saved and opened again, and in metric units.
TEST_F(BeamLoads, TheReportCountsLocationsFromTheMembersEnd) {
  const auto reopen = [&] {
    const Bytes bytes = Store(content_);
    CArchive archive{std::span<const uint8_t>(bytes)};
    content_.Serialize(archive);
    Open();
  };
  const auto list = [&] {
    MErrorArray log;
    const RunResults run = RunMember(content_, application_, {}, log);
    EXPECT_TRUE(run.HasResults());
    const std::string& report = run.GetText(run.GetMainReport());
    EXPECT_NE(report.find("Locations are measured from the left end of the member."), report.npos) << report;
    EXPECT_EQ(report.find("Some locations") != report.npos, Data().spanType == SpanType::Clear);
    std::vector<double> places;
    for (size_t at = 0; (at = report.find("Dead           Point", at)) != report.npos; ++at)
      places.push_back(std::stod(report.substr(at + 32, 10)));
    return places;
  };
  for (const SpanType spans : {SpanType::Full, SpanType::Clear, SpanType::Design}) {
    SCOPED_TRACE(static_cast<int>(spans));
    Data().loads.RemoveAll();
    Data().spanType = spans;
    reopen();
    Add("Dead", "Point Load", {"6000", "14"});
    const double first = list().at(0);
    const std::unique_ptr<WMember> placed = Member().Clone();
    placed->PlaceLoadsForAnalysis();
    EXPECT_NEAR(first, (placed->data.loads[0]->GetLocation(Start) + placed->GetLeftOverhang()) / 12, 0.006);
    if (spans != SpanType::Full) EXPECT_NE(first, 14);
    Open();
    Add("Dead", "Point Load", {"1", Format("%.2f", first)});
    EXPECT_EQ(list(), std::vector(2, first));
    reopen();
    for (const int load : {0, 1}) {
      Do({.control = LoadForm::List, .index = load});
      EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
    }
    EXPECT_EQ(list(), std::vector(2, first));
  }
}

TEST_F(BeamLoads, RoofLiveLoadIsLimitedTo20PsfOrNotAdded) {
  ScriptedUser user{Answer::Cancel, Answer::Ok};
  Add("Roof live", "Full Uniform Area", {"25", "2"});
  EXPECT_TRUE(Data().loads.IsEmpty());
  Do({.control = LoadForm::Add});
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 20.0f / 144);
  EXPECT_EQ(LoadField(LoadForm::FirstValue).text, "20");
}

TEST_F(BeamLoads, RepeatedLoadsAreAddedAllOrNone) {
  LoadInput input = Loads();
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 24, 108, 36}), Refusal());
  EXPECT_EQ(Data().loads.GetSize(), 3);
  EXPECT_EQ(Last().GetStart(), 96);
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 0, 97, 1}),
            "Unable to add load.  The maximum number of loads per span is 100.");
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 0, 240, 0.25f}), "Too many loads");
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 0, 240, 0}), "Invalid load: spacing invalid");
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 0, 250, 12}), "Invalid load: the location has to be 0 to 20 ft");
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 96, 48, 12}), "Invalid load: the end has to lie beyond the start");
  EXPECT_EQ(AddRepeatingLoads(input, {1500, 0, 96, 1}), Refusal());
  EXPECT_NE(Add("Dead", "Point Load", {"1", "15"}), "");
  EXPECT_EQ(Data().loads.GetSize(), 100);
}

TEST_F(BeamLoads, PointsOfInterestHaveAListOfTheirOwn) {
  Add("Dead", "", {"10"});
  Open(LoadPage::PointsOfInterest);
  EXPECT_EQ(Add("", "", {"3"}), "");
  EXPECT_EQ(Add("", "", {"3"}), "This Point of Interest already exists.");
  Put(LoadForm::Name, "Splice");
  EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
  EXPECT_TRUE(Rows().at(0).starts_with("Splice\tPt of Interest\t3"));
  Do({.control = LoadForm::DeleteAll});
  EXPECT_EQ(Data().loads.GetSize(), 1);
}

TEST_F(BeamLoads, JoistsCarryTheirSpacingAndTheConcentratedLoad) {
  Set(MemberForm::Type, "Floor Joist");
  Member().SetSpacing(16);
  Open();
  Add("Live", "", {"40"});
  EXPECT_EQ(Last().GetTributaryWidth(), 16);
  Add("Dead", "Point Load", {"400", "5"});
  Do({.control = LoadForm::PointAsLine, .checked = true});
  EXPECT_EQ(LoadField(LoadForm::FirstValue).text, "300");
  Do({.control = LoadForm::Modify});
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 400);

  Do({.control = LoadOptionForm::Concentrated, .checked = true});
  EXPECT_EQ(LoadField(LoadForm::FirstValue).text, "2000");
  EXPECT_EQ(Add("Live storage", "", {"1000", "0"}, LoadForm::Modify), "Invalid load: tributary width too small");
  EXPECT_EQ(Add("Live storage", "", {"1000", "10"}, LoadForm::Modify), "");
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 100);
  EXPECT_FLOAT_EQ(Last().GetLocation(End), 10);  // 1000 lb act on a length of 10 in
  EXPECT_TRUE(Member().HasReplacingConcentratedLiveLoad());
  Do({.control = LoadOptionForm::Concentrated, .checked = false});
  EXPECT_EQ(Data().loads.GetSize(), 2);
}

TEST_F(BeamLoads, WebHolesHaveToMeetTheRulesForOpenings) {
  ChooseIJoist();
  Open(LoadPage::WebHoles);
  EXPECT_EQ(Add("", "Rectangular", {"4", "0", "5"}), "Invalid web hole: dimension too small");
  EXPECT_NE(Add("", "Round", {"40", "5"}), "");
  EXPECT_NE(Add("", "Round", {"4", "10"}), "");  // a hole must not be over the support
  ASSERT_EQ(Add("", "Round", {"4", "5"}), "");
  EXPECT_NE(Add("", "Round", {"4", "5.1"}), "");
  EXPECT_EQ(Add("", "Round", {"4", "5.1"}, LoadForm::Modify), "");
  EXPECT_EQ(Last().GetName(), "Web hole1");
}

TEST_F(BeamLoads, OpeningsAndPointsOfInterestAreNoLoads) {
  ChooseIJoist();
  Open(LoadPage::WebHoles);
  ASSERT_EQ(Add("", "Round", {"4", "5"}), "");
  Open(LoadPage::PointsOfInterest);
  ASSERT_EQ(Add("", "", {"4"}), "");
  EXPECT_FALSE(CanRun(content_));
  Open();
  ASSERT_EQ(Add("Dead", "Full Uniform Area", {"10"}), "");
  EXPECT_TRUE(CanRun(content_));
}

// Once the bearing lengths are known, the locations of web holes count from the joist's end.
TEST_F(BeamLoads, AWebHoleIsListedWhereItWasTypedAfterARun) {
  ChooseIJoist();
  Open();
  Add("Dead", "Full Uniform Area", {"10"});
  MErrorArray log;
  ASSERT_TRUE(RunMember(content_, application_, {}, log).HasResults());
  ASSERT_GT(Member().GetStartExtension(), 0);
  Open(LoadPage::WebHoles);
  ASSERT_EQ(Add("", "Round", {"4", "5"}), "");
  EXPECT_TRUE(Rows().at(0).ends_with("\t5 ft")) << Rows().at(0);
}

TEST_F(BeamLoads, ADuctChaseIsAsHighAsTheWeb) {
  const SetRevert kinds(GetCustomer().kindsOfOpenings, 1), chases(GetCustomer().ductChases, 1);
  ChooseIJoist();
  Open(LoadPage::WebHoles);
  Put(LoadForm::Type, "Duct Chase");
  EXPECT_FALSE(LoadField(LoadForm::SecondValue).IsOffered());
  LoadInput input = Loads();
  Refusal refusal;  // AppendLoad ignores that the standard edition allows no duct chases
  ASSERT_TRUE(AppendLoad(input, draft_.entry, {8, 0, 60}, refusal));
  EXPECT_EQ(Last().GetShapeCode(), WLoadShape::RectangularOpening);
  const SectionEntry& section = *Member().GetSection();
  EXPECT_FLOAT_EQ(Last().GetMagnitude(End), section.d - 2 * section.flangeThickness - 0.25f);
}

TEST_F(BeamLoads, AReinforcedOpeningIsMovedButNeitherAddedNorDeleted) {
  ChooseIJoist();
  constexpr OXRCustomer morvik{13};
  InitEdition(morvik, REGION::USA);
  const SetRevert length(const_cast<float&>(Member().GetGrade()->windowLength), 18.0f),
      shear(const_cast<float&>(Member().GetSection()->windowVr), 1000.0f);
  ASSERT_TRUE(PlaceReinforcedOpening(Member(), WindowPlacement::Place));
  Open(LoadPage::WebHoles);
  ASSERT_EQ(Rows().size(), 1u);
  EXPECT_EQ(LoadField(LoadForm::FirstValue).text, "18");
  for (const int control : {LoadForm::Add, LoadForm::Delete, LoadForm::FirstValue, LoadForm::Distribution})
    EXPECT_FALSE(LoadField(control).IsOffered()) << control;
  EXPECT_EQ(Add("", "", {"14"}, LoadForm::Modify), "");
  Do({.control = LoadForm::DeleteAll});
  ASSERT_TRUE(PlaceReinforcedOpening(Member(), WindowPlacement::Place));  // a run also calls this function
  EXPECT_EQ(Last().GetStart(), 168);
}

TEST_F(BeamLoads, LoadsOnAJoistHeaderKeepTheirEnteredWidth) {
  Set(MemberForm::Type, "Floor Joist");
  Data().loadSharing = LoadSharing::JoistHeader;
  ASSERT_EQ(Add("Live", "Full Uniform Area", {"40", "6"}), "");
  MatchTributaryWidths(Member());  // called when the user chooses a suggested section
  EXPECT_EQ(Last().GetTributaryWidth(), 72);
}

TEST_F(BeamLoads, DefaultLoadsKeepTheirForcesAtAnotherSpacing) {
  Set(MemberForm::Type, "Floor Joist");
  Member().SetSpacing(24);
  Open();
  Do({.control = LoadOptionForm::Concentrated, .checked = true});
  WLoad& point = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
  point.SetDistribution(WDistribution::Point);
  point.SetPointUdlMark(true);
  point.SetMagnitudes(400);  // 400 lb on each joist at 24 in are a line load of 200 plf
  WDefaultMembers defaults;
  defaults.TakeDefaultLoads(Member());
  for (const float spacing : {12.0f, 24.0f}) {
    Member().ClearLoads();
    Member().SetSpacing(spacing);
    CopyDefaultLoads(content_, defaults);
    ASSERT_EQ(Data().loads.GetSize(), 2);
    EXPECT_NEAR(GetConcentratedLoad(Member(), *Data().loads[0]).force, 2000, 0.1);
    EXPECT_NEAR(Last().GetMagnitude(Start) * 12 / spacing, 200, 0.1);
  }
}

// A panel is designed as a strip of one foot or one metre, depending on the units.
TEST_F(BeamLoads, LoadsOfAPanelWithoutSpansAreConvertedToOtherUnits) {
  Set(MemberForm::Type, "Floor Panel");
  Open();
  ASSERT_EQ(Add("Live", "Full Uniform Line", {"120"}), "");
  WDefaultMembers defaults;
  defaults.TakeDefaultLoads(Member());
  Data().spanCount = 0;
  WSSavedSettings settings = content_.settings;
  settings.format.UnitSystem = application_.format.UnitSystem = Metric;
  ChangeSettings(content_, settings);
  const AppliedSettings units(application_);
  constexpr float perMetre = 10 / 0.3048f;
  EXPECT_NEAR(Last().GetMagnitude(Start), perMetre, 0.01);
  CopyDefaultLoads(content_, defaults);
  EXPECT_NEAR(Data().loads[0]->GetMagnitude(Start), perMetre, 0.01);
}

// Entries that aren't added yet are converted like the loads of the panel.
TEST_F(BeamLoads, AnEntryForAPanelThatIsNotAddedYetIsConvertedToOtherUnits) {
  Set(MemberForm::Type, "Floor Panel");
  Open();
  const std::pair<const char*, Texts> cases[] = {{"Full Uniform Line", {"120"}},
                                                 {"Trapezoidal Line", {"120", "240", "1", "2"}},
                                                 {"Applied Moment", {"900", "2"}},
                                                 {"Full Uniform Area", {"40"}},
                                                 {"Point Load", {"400", "2"}}};
  std::vector<LoadEntry> typed;
  for (const auto& [shape, numbers] : cases) {
    ASSERT_EQ(Add("Live", shape, numbers), "");
    typed.push_back(draft_.entry);
  }
  WSSettings metric = application_;
  metric.format.UnitSystem = Metric;
  WSSavedSettings settings = content_.settings;
  settings.format.UnitSystem = Metric;
  ChangeSettings(content_, settings);
  for (size_t i = 0; i < typed.size(); ++i) {
    const LoadEntry converted = ConvertEntry(Member(), typed[i], application_, metric);
    const AppliedSettings units(metric);
    EXPECT_EQ(converted.texts, MakeLoadEntry(Member(), *Data().loads[static_cast<int>(i)]).texts) << cases[i].first;
  }
}

// On a joist, a line load acts on its spacing; on a panel, it acts on a strip of one foot or one metre.
TEST_F(BeamLoads, LoadsEnteredForAJoistAreReportedWhenItBecomesAPanel) {
  Set(MemberForm::Type, "Floor Joist");
  Open();
  ASSERT_EQ(Add("Live", "Full Uniform Area", {"40"}), "");
  Set(MemberForm::Type, "Floor Panel");
  EXPECT_EQ(notices_, Texts());
  ASSERT_EQ(Add("Live", "Full Uniform Line", {"50"}), "");
  for (const char* type : {"Floor Joist", "Floor Panel", "Floor Beam"}) {
    Set(MemberForm::Type, type);
    EXPECT_EQ(notices_.size(), 1u) << type;
  }
  Set(MemberForm::Type, "Roof Beam");
  EXPECT_EQ(notices_, Texts());
}

// The default loads of a panel are stored for a strip one foot wide, and converted to the strip of the display units,
// one foot or one metre. This must also work if the first load is a point load or has no magnitude.
TEST_F(BeamLoads, DefaultLoadsOfAPanelAreConvertedToOtherUnits) {
  WSSavedSettings settings = content_.settings;
  settings.format.UnitSystem = application_.format.UnitSystem = Metric;
  ChangeSettings(content_, settings);
  const AppliedSettings units(application_);
  Set(MemberForm::Type, "Floor Panel");
  Open();
  for (const WDistribution first : {WDistribution::Point, WDistribution::PointOfInterest}) {
    Member().ClearLoads();
    ASSERT_EQ(Add("Live", "Point Load", {"5", "1"}), "");
    Last().SetDistribution(first);
    ASSERT_EQ(Add("Live", "Full Uniform Line", {"2"}), "");
    const float post = Data().loads[0]->GetMagnitude(Start), line = Last().GetMagnitude(Start);
    WDefaultMembers defaults;
    defaults.TakeDefaultLoads(Member());
    CopyDefaultLoads(content_, defaults);
    EXPECT_FLOAT_EQ(Data().loads[0]->GetMagnitude(Start), post);
    EXPECT_NEAR(Data().loads[1]->GetMagnitude(Start), line, 0.001);
  }
}

// 9 kN/m on a line across the panel are 2.74 kN on the foot that resists a point load.
TEST_F(CanadianPanelLoads, APointLoadStaysTheSameAsALineLoad) {
  Set(MemberForm::Type, "Floor Panel"), Open();
  Put(LoadForm::Distribution, "Point Load");
  Put(LoadForm::FirstValue, "9");
  Do({.control = LoadForm::PointAsLine, .checked = false});
  EXPECT_NEAR(std::stod(LoadField(LoadForm::FirstValue).text.value()), 9 * 0.3048, 0.005);
  Do({.control = LoadForm::PointAsLine, .checked = true});
  EXPECT_NEAR(std::stod(LoadField(LoadForm::FirstValue).text.value()), 9, 0.02);
}

// One foot of the panel resists a point load, whether the display is in feet or in metres.
TEST_F(BeamLoads, APointLoadIsResistedByAFootOfAPanelInAllUnits) {
  Set(MemberForm::Type, "Floor Panel"), Open();
  Put(LoadForm::Distribution, "Point Load");
  Do({.control = LoadForm::PointAsLine, .checked = false});
  EXPECT_EQ(LoadField(LoadForm::SecondValueLabel).text.value_or("") + " " +
                LoadField(LoadForm::SecondValue).text.value_or(""),
            "Width (ft) 1");
  ASSERT_EQ(Add("", "", {"1000", "6"}), "");
  const auto getMainReport = [&] {
    MErrorArray log;
    const RunResults run = RunMember(content_, application_, {}, log);
    return run.GetText(run.GetMainReport());
  };
  EXPECT_NE(getMainReport().find("1 ft (305 mm) of the panel's width"), std::string::npos);
  ScriptedUser user;
  WSSavedSettings settings = content_.settings;
  settings.format.UnitSystem = application_.format.UnitSystem = Metric;
  ChangeSettings(content_, settings);
  EXPECT_EQ(user.asked.size(), 0);
  EXPECT_EQ(Last().GetMagnitude(Start), 1000);
  EXPECT_NE(getMainReport().find("1 ft (305 mm) of the panel's width"), std::string::npos);
}

// A concentrated load acts on a square. Its width is the side of this square, not the width of the panel's strip.
TEST_F(BeamLoads, ADefaultConcentratedLoadOfAPanelKeepsItsForceInOtherUnits) {
  Set(MemberForm::Type, "Floor Panel");
  Open();
  Do({.control = LoadOptionForm::Concentrated, .checked = true});
  for (const UNIT_SYSTEM saved : {Imperial, Metric}) {
    WDefaultMembers defaults;
    const SetRevert display(DisplayUnitSystem, saved);
    SetConcentratedLoad(Member(), Last(), {2000, 30});
    defaults.TakeDefaultLoads(Member());
    for (const UNIT_SYSTEM units : {Imperial, Metric}) {
      DisplayUnitSystem = units;
      CopyDefaultLoads(content_, defaults);
      EXPECT_NEAR(GetConcentratedLoad(Member(), *Data().loads[0]).force, 2000, 0.1) << saved << units;
    }
  }
}

TEST_F(BeamLoads, DeletingAllLoadsAsksWithTheirNumber) {
  for (const char* load : {"10", "20", "30"}) Add("Dead", "Full Uniform Line", {load});
  ScriptedUser user{Answer::Cancel, Answer::Ok};
  Do({.control = LoadForm::DeleteAll});
  EXPECT_EQ(Data().loads.GetSize(), 3);
  EXPECT_NE(user.asked.at(0).text.find("all 3 "), std::string::npos);
  Do({.control = LoadForm::DeleteAll});
  EXPECT_EQ(Data().loads.GetSize(), 0);
}

TEST_F(BeamLoads, LoadOptionsRemainWhenAllLoadsAreDeleted) {
  Add("Wind", "Full Uniform Line", {"20"});
  Last().SetCCMarker(true);  // wind on components and cladding; only a file can set this
  Data().temperature = ServiceTemperature::UpTo150F;
  Do({.control = LoadForm::DeleteAll});
  EXPECT_TRUE(LoadField(LoadOptionForm::CladdingWind).checked);
  Add("Wind", "Full Uniform Line", {"20"});
  EXPECT_TRUE(Last().IsCCMarked());
  LoadInput input = Loads();
  ResetOriginalOptions(input);
  EXPECT_EQ(Data().temperature, ServiceTemperature::UpTo150F);
}

TEST_F(BeamLoads, ANewLoadDoesNotGetTheWidthOfADeletedOne) {
  Add("Live", "Full Uniform Area", {"40", "10"});
  Set(MemberForm::Type, "Floor Joist");
  Open();
  Do({.control = LoadForm::DeleteAll});
  Add("Live", "Full Uniform Area", {"40"});
  Set(MemberForm::Type, "Floor Beam");
  EXPECT_EQ(Last().GetTributaryWidth(), 16);
  EXPECT_FALSE(notices_.empty());
}

TEST_F(BeamLoads, ALoadKeepsItsWidthUnderAnotherName) {
  Add("Live", "Full Uniform Area", {"40", "10"});
  const std::string name = Last().GetName();
  Set(MemberForm::Type, "Floor Joist");
  Open();
  Put(LoadForm::Name, "Storage");
  EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
  Put(LoadForm::Name, name);
  EXPECT_EQ(Add("Dead", "Full Uniform Area", {"20"}), "");
  Set(MemberForm::Type, "Floor Beam");
  EXPECT_EQ(Data().loads[0]->GetTributaryWidth(), 120);
  EXPECT_EQ(Data().loads[1]->GetTributaryWidth(), 16) << "that of the other load";
}

// If a floor beam becomes a joist and then a beam again, each load gets its former tributary width back. Loads from a
// design request may have no names by which they could be found.
TEST_F(BeamLoads, LoadsWithoutNamesGetTheirOwnWidthsAgain) {
  Add("Live", "Full Uniform Area", {"40", "10"});
  Add("Dead", "Full Uniform Area", {"10", "10"});
  Add("Dead", "Full Uniform Line", {"50"});
  const auto changeToJoistAndBack = [&] {
    for (WLoad* load : Data().loads) load->SetName("");
    notices_.clear();
    Set(MemberForm::Type, "Floor Joist");
    Set(MemberForm::Type, "Floor Beam");
  };
  changeToJoistAndBack();
  EXPECT_EQ(Data().loads[0]->GetTributaryWidth(), 120);
  EXPECT_TRUE(notices_.empty());
  Data().loads[1]->SetTributaryWidth(24);
  changeToJoistAndBack();
  EXPECT_FALSE(notices_.empty()) << "the live load may have lost four fifths of its width";
}

// If wind lifts a purlin of a building, only a part of its own weight and of its other loads acts against the uplift.
// The member keeps this part when it is opened from the building.
TEST_F(BeamLoads, AReducedOwnWeightIsResetForOtherLoadsAndMembers) {
  Add("Dead", "Full Uniform Line", {"50"});
  content_.ownWeightPart = 0.8f;
  Do({.control = LoadForm::DeleteAll});
  EXPECT_EQ(content_.ownWeightPart, 1);
  content_.ownWeightPart = 0.8f;
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_EQ(content_.ownWeightPart, 1);
}

TEST_F(BeamLoads, LoadsDeletedWithTheirSpanAreReported) {
  Add("Live", "Partial Line", {"100", "5", "18"});
  Add("Live", "Partial Line", {"100", "12", "18"});
  Press(SpanForm::Delete);
  EXPECT_EQ(Data().loads.GetSize(), 1);
  ASSERT_EQ(notices_.size(), 2u);
  EXPECT_TRUE(notices_[0].ends_with("removed: Load2."));
  EXPECT_TRUE(notices_[1].ends_with("shortened: Load1."));
}

// A load on the last bearing alone begins beyond the member until a run has found the bearing length.
TEST_F(BeamLoads, ARunReportsTheLoadsThatItLeavesOut) {
  Add("Live", "Full Uniform Line", {"100"});
  Add("Live", "Partial Line", {"100", "5", "18"});
  Last().SetStart(250);
  Last().SetEnd(252);
  Last().SetInitialStart(-1);
  MErrorArray log;
  EXPECT_TRUE(RunMember(content_, application_, {}, log).HasResults());
  EXPECT_EQ(Data().loads.GetSize(), 1);
  ASSERT_EQ(log.GetSize(), 1);
  EXPECT_TRUE(log[0]->GetErrorText().ends_with("removed: Load2.")) << log[0]->GetErrorText();
}

TEST_F(BeamLoads, WithoutASpanLoadsAreListedWhereTheyWereTyped) {
  Add("Live", "Partial Line", {"100", "2", "8"});
  Press(SpanForm::Delete);
  Press(SpanForm::Delete);
  EXPECT_NE(Rows().at(0).find("\t2 ft\t8 ft"), std::string::npos) << Rows().at(0);
}

TEST_F(BeamLoads, TheOptionsThatAreSavedAsDefaultsAreTheOnesShown) {
  // The member itself stores these two load options. The settings of its document don't.
  Data().liveLoadsAreConstruction = Data().continuousSupport = true;
  WSSettings defaults;
  CopyDefaultLoadOptions(content_, defaults);
  EXPECT_TRUE(defaults.analysis.LiveLoadsAreConstruction && defaults.analysis.ContinuousAreaLoad);
}

// ASCE 7-22 combines 0.7 of a snow load. This is too little for a load that was entered for ASCE 7-16.
TEST_F(BeamLoads, SnowOfAnotherEditionIsReported) {
  ScriptedUser user;
  const auto change = [&](int edition) {
    WSSavedSettings settings = content_.settings;
    settings.gravity.ASCEEdition = edition;
    ChangeSettings(content_, settings);
    return user.asked.size();
  };
  EXPECT_EQ(change(2016), 0u);
  Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered))->SetMemberLoadType(WMemberLoadType::Snow);
  EXPECT_EQ(change(2016), 0u);
  EXPECT_EQ(change(2022), 1u);
}

// --- entered loads have the reactions that were calculated by hand, in pounds and feet or kilonewtons and metres ---

class TypedLoads : public LoadInputTest, public testing::WithParamInterface<std::tuple<REGION, UNIT_SYSTEM>> {
 protected:
  explicit TypedLoads(DocumentKind kind = DocumentKind::Beam) : LoadInputTest(std::get<0>(GetParam()), kind) {
    WSSavedSettings settings = content_.settings;
    settings.format.UnitSystem = application_.format.UnitSystem = std::get<1>(GetParam());
    settings.analysis.LineLoadsDesignSpanOnly = settings.analysis.ManualSelfWeight = true;
    ChangeSettings(content_, settings);
    units_.emplace(application_);
  }

  static float Force(float stored) {
    return stored / ToInternalForce(1, DisplayUnitSystem, IsMetric() ? Scale::Kilonewton : Scale::Pound);
  }
  static float Length(float stored) { return stored / GetUnitWidth(); }

  WAnalysis Analyse() {
    const std::unique_ptr<WMember> placed = Member().Clone();
    placed->PrepareLoads();
    placed->PlaceLoadsForAnalysis();
    return AnalyzeMember(*placed, {content_.settings.gravity, content_.settings.analysis});
  }
  // Returns the unfactored reaction.
  float Reaction(int support, WMemberLoadType type = WMemberLoadType::Dead) {
    return Force(Analyse().supports.at(support).byLoadType[static_cast<int>(type)].maximum);
  }
  void Clear() { Member().ClearLoads(), Open(); }

  std::optional<AppliedSettings> units_;
};
class TypedColumnLoads : public TypedLoads {
 protected:
  TypedColumnLoads() : TypedLoads(DocumentKind::Column) { Set(ColumnForm::Height, "4"), Open(); }
};
const auto CountriesAndUnits =
    testing::Combine(testing::Values(REGION::USA, REGION::Canada), testing::Values(Imperial, Metric));
INSTANTIATE_TEST_SUITE_P(Units, TypedLoads, CountriesAndUnits);
INSTANTIATE_TEST_SUITE_P(Units, TypedColumnLoads, CountriesAndUnits);

// The member has a span of 6 ft or 6 m and a line load that causes a reaction of 300 at each end. Each case adds a
// load, and contains the expected changes of the left and the right reaction.
TEST_P(TypedLoads, EveryDistributionGivesItsReactions) {
  const std::tuple<const char*, Texts, float, float> cases[] = {
      {"Full Uniform Line", {"20"}, 60, 60},
      {"Partial Line", {"20", "1", "4"}, 35, 25},
      {"Full Uniform Area", {"10", "2"}, 60, 60},
      {"Partial Area", {"10", "2", "1", "4"}, 35, 25},
      {"Triangular Line", {"20", "0", "3"}, 20, 10},
      {"Triangular Line", {"-20", "6", "3"}, -10, -20},
      {"Trapezoidal Line", {"10", "30", "0", "3"}, 42.5, 17.5},
      {"Point Load", {"30", "2"}, 20, 10},
      {"Point Load", {"-30", "4"}, -10, -20},
      {"Applied Moment", {"60", "2"}, -10, 10}};  // a clockwise moment
  AddSpans({"6"});
  for (const auto& [shape, typed, left, right] : cases) {
    SCOPED_TRACE(shape);
    Clear();
    Add("Dead", "Full Uniform Line", {"100"});
    ASSERT_EQ(Add("Dead", shape, typed), "");
    EXPECT_NEAR(Reaction(0), 300 + left, 0.05);
    EXPECT_NEAR(Reaction(1), 300 + right, 0.05);
  }
}

// Two equal spans: the end reaction is 3/8 wL, or 7/16 wL if only one span is loaded.
TEST_P(TypedLoads, PatternLoadsActOnEachSpanSeparately) {
  AddSpans({"4", "4"}), Open();
  Add("Live", "Full Uniform Line", {"100"});
  const float patterned = Analyse().supports.at(0).maximum;
  Do({.control = LoadForm::Pattern, .checked = false});
  Do({.control = LoadForm::Modify});
  EXPECT_NEAR(Reaction(0, WMemberLoadType::Live), 150, 0.05);
  EXPECT_NEAR(patterned / Analyse().supports.at(0).maximum, 7.0 / 6, 0.001);
}

TEST_P(TypedLoads, JoistsAndPanelsCarryTheLoadOnTheirWidth) {
  for (const char* type : {"Floor Joist", "Floor Panel"}) {
    SCOPED_TRACE(type);
    Set(MemberForm::Type, type);
    if (Member().GetSpanCount() == 0) AddSpans({"6"});
    Clear();
    ASSERT_EQ(Add("Dead", "Full Uniform Area", {"10"}), "");
    EXPECT_NEAR(Reaction(0), 30 * (Member().IsSlab() ? 1 : Length(Member().GetSpacing())), 0.05);
  }
}

// After the span was shortened from 12 to 6 ft or m, the load rises to 20 lb/ft or kN/m at the new end, as the list
// shows. So its total is 60 lb or kN, and the left support carries a third of this.
TEST_P(TypedLoads, ATriangleOnAShortenedSpanIsAnalysedAsItIsListed) {
  AddSpans({"12"}), Open();
  ASSERT_EQ(Add("Dead", "Triangular Line", {"20", "0", "12"}), "");
  Set(SpanForm::Length, "6"), Press(SpanForm::Modify), Open();
  EXPECT_NEAR(Length(GetEntryNumbers(Member(), Last())[EntryField::SecondLocation]), 6, 0.001);
  EXPECT_NEAR(Reaction(0), 20, 1);
}

// The eccentric load causes P e / H at both ends. Three quarters of a lateral load at
// a quarter of the height act on the foot.
TEST_P(TypedColumnLoads, EccentricityAndHeightsCountFromTheFoot) {
  Do({.control = LoadOptionForm::AutoEccentricity, .checked = false});
  ASSERT_EQ(Add("Dead", "Point Load", {"400", "1"}), "");
  EXPECT_NEAR(Reaction(0), 300, 0.05);
  ASSERT_EQ(Add("Dead", "Axial", {"80", IsMetric() ? "250" : "3"}), "");
  EXPECT_NEAR(Force(Analyse().axial.byLoadType[0]), 80, 0.05);
  EXPECT_NEAR(std::fabs(Reaction(0) - 300), 5, 0.05);
}

// The moment is P e + w H^2 / 2 at the foot of a column with a free top, and P e / 2 + w H^2 / 8 at mid-height between
// two hinges. The eccentricity may be on either side, and the worse side counts.
TEST_P(TypedColumnLoads, TheUsualEccentricityAddsToTheSideLoadsOfEachCombination) {
  Data().depth = {GetUnitWidth(), GetUnitWidth()};
  const float eccentricity = content_.settings.gravity.DefaultEccentricity * GetUnitWidth();
  ASSERT_GT(eccentricity, 0);
  for (const EndConditions ends : {EndConditions::Pinned, EndConditions::FixedBaseFreeTop}) {
    SCOPED_TRACE(static_cast<int>(ends));
    Member().column->endConditions = ends;
    Clear();
    ASSERT_EQ(Add("Dead", "Axial", {"60"}), "");
    ASSERT_EQ(Add("Live", "Full Uniform Line", {"10"}), "");
    ASSERT_EQ(Add("Wind", "Full Uniform Line", {"-15"}), "");
    const WAnalysis analysis = Analyse();
    const float height = Member().GetTotalLength();
    std::set<int> ways;
    std::map<std::string, float> shares;  // largest moment of each combination, divided by the expected moment
    for (const WAnalysisResults& combination : analysis.results | std::views::drop(1)) {
      SCOPED_TRACE(combination.texts->name);
      const SpanResults& column = combination.spans[0];
      float push = 0, largest = 0;
      for (const MemberLoad& load : combination.loads[0].onSpan) push += load.startMagnitude;
      for (const CurvePoint& moment : column.moments) largest = std::max(largest, std::fabs(moment.value));
      ways.insert((push > 0) - (push < 0));
      const float axial = std::fabs(combination.axialForce) * eccentricity, side = std::fabs(push) * height * height;
      const float expected = ends == EndConditions::Pinned ? std::max(axial, axial / 2 + side / 8) : axial + side / 2;
      shares[combination.texts->name] = std::max(shares[combination.texts->name], largest / expected);
      EXPECT_LE(largest, (axial + side / (ends == EndConditions::Pinned ? 8 : 2)) * 1.001f);
    }
    for (const auto& [name, share] : shares) EXPECT_GE(share, 0.999f) << name;
    EXPECT_EQ(ways, (std::set{-1, 0, 1}));
  }
}

TEST_P(TypedColumnLoads, AStudCarriesTheLoadOnItsSpacing) {
  Set(MemberForm::Type, Lines(MemberForm::Type).at(1));
  Set(ColumnForm::Height, "4"), Clear();
  const float spacing = Length(Member().GetSpacing());
  ASSERT_EQ(Add("Dead", "Full Uniform Area", {"10"}), "");
  EXPECT_NEAR(Reaction(0), 20 * spacing, 0.05);
  ASSERT_EQ(Add("Dead", "Axial UDL", {"100"}), "");
  EXPECT_NEAR(Force(Analyse().axial.byLoadType[0]), 100 * spacing, 0.05);
}

class CanadianColumnLoads : public LoadInputTest {
 protected:
  CanadianColumnLoads() : LoadInputTest(REGION::Canada, DocumentKind::Column) { Set(ColumnForm::Height, "3"), Open(); }
};

TEST_F(CanadianColumnLoads, EccentricityIsAutomaticOrTyped) {
  Add("Snow", "Axial", {"20"});
  EXPECT_TRUE(Last().HasAutoEccentricity());
  EXPECT_EQ(Rows().at(0), "Load1\tSnow\tAxial\t20 kN\t\tAuto\t\tExt");
  EXPECT_EQ(LoadField(LoadOptionForm::Importance).choices->texts.at(2), "High (ULS = 1.15, SLS = 0.9)");
  Do({.control = LoadOptionForm::AutoEccentricity, .checked = false});
  Add("", "", {"20", "25"}, LoadForm::Modify);
  for (const bool taken : {false, true}) {
    EXPECT_EQ(Last().GetEccentricity(), 25) << taken;
    EXPECT_FALSE(Last().HasAutoEccentricity());
    Do({.control = LoadOptionForm::AutoEccentricity, .checked = true});
    EXPECT_TRUE(Last().HasAutoEccentricity());
    Put(LoadForm::Name, taken ? "Roof" : "Truss");
    EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
    Do({.control = LoadOptionForm::AutoEccentricity, .checked = false});
  }
  EXPECT_EQ(Last().GetEccentricity(), 25);
  // The input fields must show the entered eccentricity of 25 mm: otherwise, a change
  // of the load's magnitude would replace it.
  Put(LoadForm::FirstValue, "30");
  EXPECT_EQ(Do({.control = LoadForm::Modify}), "");
  EXPECT_EQ(Last().GetEccentricity(), 25);
  // Resetting the load options keeps the eccentricities, whether they are entered or automatic.
  for (const bool automatic : {false, true}) {
    Do({.control = LoadOptionForm::AutoEccentricity, .checked = automatic});
    const float before = Last().GetEccentricity();
    LoadInput input = Loads();
    ResetOriginalOptions(input);
    EXPECT_EQ(Last().HasAutoEccentricity(), automatic);
    EXPECT_EQ(LoadField(LoadOptionForm::AutoEccentricity).checked, automatic);
    EXPECT_EQ(Last().GetEccentricity(), before) << automatic;
    EXPECT_EQ(before, automatic ? 0 : 25);  // the size that determines automatic ones isn't known yet
  }
  Do({.control = LoadOptionForm::AutoEccentricity, .checked = false});
  Put(LoadForm::Name, "");
  Add("Hydrostatic", "Full Uniform Line", {"2"});
  EXPECT_EQ(Last().GetOrientation(), WLoadOrientation::Transverse);
}

TEST_F(CanadianColumnLoads, AChangeOfTheLoadedFaceIsReported) {
  Add("Wind", "Full Uniform Area", {"1", "1"});
  Do({.control = LoadOptionForm::DepthFace, .checked = true});
  Set(MemberForm::Type, "Wall Panel");
  EXPECT_EQ(Member().GetLoadedFace(), LoadedFace::Width);
  ASSERT_EQ(notices_.size(), 1u);
  EXPECT_NE(notices_[0].find("on its width (b) only"), std::string::npos);
}

TEST_F(CanadianColumnLoads, SavingTheDefaultOptionsOfColumnsDoesNotChangeThoseOfBeams) {
  WSSettings defaults;
  const bool before = defaults.analysis.LineLoadsDesignSpanOnly;
  // An old file of a column may contain this option of beams.
  content_.settings.analysis.LineLoadsDesignSpanOnly = !before;
  CopyDefaultLoadOptions(content_, defaults);
  EXPECT_EQ(defaults.analysis.LineLoadsDesignSpanOnly, before);
}

TEST_F(CanadianColumnLoads, AStudCarriesItsShareOfALineLoadOnTheWall) {
  Set(MemberForm::Type, Lines(MemberForm::Type).at(1));
  Member().SetSpacing(400);
  Open();
  EXPECT_EQ(Add("Dead", "Axial UDL", {"10"}), "");
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 4000);
  EXPECT_NE(Add("Dead", "Axial UDL", {"1e9"}), "");  // too large to be stored in a file
  LoadInput input = Loads();
  EnterLoadField(input, {.control = LoadOptionForm::DepthFace, .checked = true});
  EXPECT_FALSE(Last().HasAutoEccentricity());
  EXPECT_EQ(input.notices.size(), 1u);
  EXPECT_TRUE(LoadField(LoadForm::FirstLocation).IsOffered());
  Do({.control = LoadOptionForm::WidthFace, .checked = true});
  EXPECT_TRUE(Last().HasAutoEccentricity());
  Set(MemberForm::Type, "Column");
  EXPECT_FLOAT_EQ(Last().GetMagnitude(Start), 4000);
  EXPECT_EQ(notices_.size(), 1u) << "a column rarely carries the share of one stud";
}

TEST_F(CanadianColumnLoads, AnAutomaticEccentricityFollowsTheSettings) {
  SetProduct({"Lumber-soft"}), Set(ProductForm::DepthFrom, "140");
  Add("Snow", "Axial", {"20"});
  const float usual = Last().GetEccentricity(), share = content_.settings.gravity.DefaultEccentricity;
  EXPECT_GT(usual, 20);
  for (const float set : {0.0f, share}) {
    content_.settings.gravity.DefaultEccentricity = set;
    MemberInput input = Input();
    input.Changed(MemberChange::Settings);
    FollowChanges(input);
    EXPECT_EQ(Last().GetEccentricity(), set > 0 ? usual : 0);
    EXPECT_EQ(input.notices.size(), set > 0 ? 0u : 1u);
  }
}

TEST_F(CanadianColumnLoads, InPlaneLoadsOfAWallPanelHaveTheirOwnList) {
  const SetRevert inPlane(GetCustomer().inPlaneLoadsOnPanels, 1);
  Set(MemberForm::Type, "Wall Panel");
  SetProduct({"CLT"});
  Member().column->panelLength = 5000;
  Open();
  Put(LoadForm::Orientation, "In-plane top");
  EXPECT_EQ(LoadField(LoadForm::Type).choices->texts, (Texts{"Wind", "Earthquake", "Hydrostatic"}));
  ASSERT_EQ(Add("Wind", "Point Load", {"10", "4.5"}), "");  // 4.5 m along a panel 5 m long and 3 m high
  EXPECT_EQ(Data().inPlaneLoads.GetSize(), 1);
  const MemberContent panel = content_;
  Set(MemberForm::Type, "Column");
  EXPECT_TRUE(Data().inPlaneLoads.IsEmpty() && notices_.size() == 1);
  content_ = panel;
  Put(LoadForm::Orientation, "Transverse");
  EXPECT_EQ(Add("", "", {"10", "2"}, LoadForm::Modify), "");
  EXPECT_EQ(Data().inPlaneLoads.GetSize(), 0);
  EXPECT_EQ(Data().loads.GetSize(), 1);
}

// --- each control of each type of member is set, saved and found again in the opened file ---

class EveryLoadControl : public LoadInputTest, public testing::WithParamInterface<std::tuple<REGION, DocumentKind>> {
 protected:
  using Describe = std::function<FieldStates()>;
  using Apply = std::function<Refusal(const FieldEntry&)>;

  EveryLoadControl() : LoadInputTest(std::get<0>(GetParam()), std::get<1>(GetParam())) {
    if (Member().beam)
      AddSpans({"6", "5"});
    else
      Set(ColumnForm::Height, "4");
  }

  static std::optional<FieldEntry> MakeOtherEntry(const FieldState& field) {
    using namespace LoadOptionForm;
    const bool radio =
        std::set<int>{AutomaticSelfWeight, ManualSelfWeight, TwoSpans, OtherSpans, WidthFace, DepthFace}.contains(
            field.control);
    if (!field.IsOffered() || (radio && *field.checked)) return {};
    if (field.checked) return FieldEntry{.control = field.control, .checked = !*field.checked};
    if (field.choices && field.choices->texts.size() > 1)
      return MakeEntry(field, field.choices->texts[(field.choices->selected + 1) % field.choices->texts.size()]);
    const bool isEdit = field.text && !field.text->empty() && std::isdigit(field.text->front());
    if (!isEdit) return {};
    // True if the value is in minutes or percent, and not a factor.
    const bool ofMany = std::stof(*field.text) >= 10 || field.control == SustainedLive;
    const char *one = ofMany ? "70" : "0.7", *other = ofMany ? "80" : "0.8";
    return MakeEntry(field, std::stof(*field.text) == std::stof(one) ? other : one);
  }

  // Tries each control twice, since an entry in one control may enable others.
  void TryControls(const Describe& describe, const Apply& apply) {
    for (size_t i = 0, count = describe().size(); i < 2 * count; ++i) {
      const std::optional<FieldEntry> entry = MakeOtherEntry(describe()[i % count]);
      if (!entry) continue;
      SCOPED_TRACE(Format("%s, control %d", Text(MemberForm::Type), entry->control));
      const Bytes before = Store(content_);
      ASSERT_EQ(apply(*entry), Refusal());
      const Bytes after = Store(content_);
      EXPECT_TRUE(after != before) << "it changes nothing";
      const FieldStates shown = describe();
      content_ = MemberContent(content_.GetDocumentKind());
      CArchive archive{std::span<const uint8_t>(after)};
      content_.Serialize(archive);
      Open();
      for (const FieldState& found : describe())
        EXPECT_TRUE(found == *FindField(shown, found.control)) << found.control << " now shows " << found.GetText();
    }
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, EveryLoadControl,
                         testing::Combine(testing::Values(REGION::USA, REGION::Canada),
                                          testing::Values(DocumentKind::Beam, DocumentKind::Column)));

TEST_P(EveryLoadControl, ChangesTheMemberAndIsStoredInItsFile) {
  for (const std::string& type : Lines(MemberForm::Type)) {
    Set(MemberForm::Type, type);
    Member().ClearLoads();
    Open();
    ASSERT_EQ(Add("Live storage", "", {"2"}), "");
    for (const LoadSubject* subject : {&LoadOptions, &CodeLoadOptions, &ColumnLoadOptions})
      TryControls([&] { return subject->describe(Loads()); },
                  [&](const FieldEntry& entry) {
                    LoadInput input = Loads();
                    const Refusal refusal = subject->apply(input, entry);
                    EXPECT_TRUE(input.modified);
                    return refusal;
                  });

    const InputSubject& details = HasFloorDetails(Member()) ? FloorDetails : FireDetails;
    MemberInput input = Input();
    details.follow(input);
    TryControls([&] { return details.describe(input); },
                [&](const FieldEntry& entry) {
                  const Refusal refusal = details.apply(input, entry);
                  details.follow(input);
                  return refusal;
                });
  }
}

TEST_F(BeamLoads, ADesignGroupOffersOnlyDetailsThatItStores) {
  Set(MemberForm::Type, "Floor Joist");
  MemberInput input = Input();
  GroupFloorDetails.apply(input, {.control = DetailsForm::Bracing, .index = 1});
  EXPECT_EQ(Member().joist->floorConstruction, FloorConstruction::Bridging);
  const FieldStates fields = GroupFloorDetails.describe(input);
  EXPECT_EQ(FindField(fields, DetailsForm::Bracing)->choices->texts,
            (Texts{"Strapping", "Bridging", "Strapping & bridging"}));
  EXPECT_FALSE(FindField(fields, DetailsForm::NonStructural)->IsOffered());
}

// A panel width of 1200 and a topping of 38 are meant in mm. If they were accepted
// as inches, the floor would be too stiff.
TEST_F(BeamLoads, AFloorHasPanelsAndToppingsOfTheirUsualSize) {
  Set(MemberForm::Type, "Floor Joist");
  MemberInput input = Input();
  const float width = Member().joist->panelWidth;
  EXPECT_TRUE(FloorDetails.apply(input, {.control = DetailsForm::PanelWidth, .text = "1200"}));
  EXPECT_TRUE(FloorDetails.apply(input, {.control = DetailsForm::ToppingConcrete, .text = "38"}));
  EXPECT_EQ(Member().joist->panelWidth, width);
  EXPECT_FALSE(FloorDetails.apply(input, {.control = DetailsForm::ToppingConcrete, .text = "1.5"}));
}

TEST_F(BeamLoads, SubfloorsOfferThePanelsThatAreMade) {
  Set(MemberForm::Type, "Floor Joist");
  MemberInput input = Input();
  const auto offered = [&](int material, int thickness, int control) {
    Member().joist->sheathing.kind = material;
    Member().joist->sheathing.SetThicknessIndex(thickness);
    FloorDetails.follow(input);
    return FindField(FloorDetails.describe(input), control)->choices->texts;
  };
  EXPECT_EQ(offered(0, 0, DetailsForm::Thickness), (Texts{"15/32", "1/2", "19/32", "5/8", "23/32", "3/4", "7/8"}));
  EXPECT_EQ(offered(1, 0, DetailsForm::Thickness), (Texts{"19/32", "5/8", "23/32", "3/4", "7/8", "1", "1-1/8"}));
  EXPECT_EQ(offered(2, 0, DetailsForm::Thickness), (Texts{"15/32", "19/32", "23/32", "7/8"}));
  EXPECT_EQ(offered(3, 0, DetailsForm::Thickness), (Texts{"19/32", "23/32", "7/8", "1-1/8"}));
  EXPECT_EQ(offered(0, 8, DetailsForm::Plies), (Texts{"4", "5 or more"}));
  EXPECT_EQ(offered(1, 8, DetailsForm::Plies), Texts{"5 or more"});
}

}  // namespace
