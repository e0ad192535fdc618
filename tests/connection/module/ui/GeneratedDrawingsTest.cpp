// Tests the report, drawing and panel of all fasteners, with random worksheets.
#include <random>
#include <regex>

#include "connection/module/details/DetailsEditor.h"
#include "connection/module/ui/HangerSketch.h"
#include "connection/module/ui/SketchPainter.h"
#include "tests/Folders.h"
#include "tests/connection/module/PurlinJob.h"

namespace {

class Chance {
 public:
  explicit Chance(int seed) : random_(seed) {}
  size_t Below(size_t count) { return random_() % count; }
  float Between(float low, float high) { return std::lerp(low, high, Below(1000) / 999.0f); }
  float OneOf(std::initializer_list<float> values) { return values.begin()[Below(values.size())]; }

 private:
  std::mt19937 random_;
};

// Sets both members and the duration of their loads. Sizes are in inches.
void SetMembers(PurlinJob& job, float girderBreadth, float girderDepth, float purlinBreadth, float purlinDepth) {
  const auto choose = [](CMaterial& material, float breadth, float depth) {
    IsCanada() ? PurlinJob::Choose(material, "CA glulam.oxb", "D.Fir-L", "24f-E", breadth, depth)
               : PurlinJob::Choose(material, "US glulam.oxb", "Western Species", "24F-V4", breadth, depth);
  };
  choose(job.Girder(), girderBreadth, girderDepth);
  choose(job.Purlin(), purlinBreadth, purlinDepth);
  job.Load().duration1 = job.Load().duration2 =
      IsCanada() ? ConnectionDuration::Standard : ConnectionDuration::TenYears;
}

void MakeUsual(PurlinJob& job, Chance& chance) {
  const float breadth = chance.Between(3, 9), depth = chance.Between(12, 40), purlinDepth = chance.Between(6, depth);
  const float purlinBreadth = chance.Between(2.5f, 7);
  SetMembers(job, breadth, depth, purlinBreadth, purlinDepth);
  job.GirderItem().slopeAngle = chance.Between(1, 60);
  job.PurlinItem().offset = chance.Below(2) ? 0 : chance.Between(-0.2f, 0.4f) * purlinDepth * Inch;
  const float gravity = chance.Between(3, 50) * breadth * depth;
  job.SetPounds(gravity, chance.Below(2) ? 0 : chance.Between(100, 5000));
}

// Makes an unusual joint, with values from the least to the greatest that the input check accepts.
void MakeOdd(PurlinJob& job, Chance& chance) {
  const float girderBreadth = chance.OneOf({0.4f, 1.5f, 5, 12, 196}),
              girderDepth = chance.OneOf({2.1f, 7, 24, 80, 196});
  const float purlinBreadth = chance.OneOf({0.4f, 1.5f, 3, 12, 196}),
              purlinDepth = chance.OneOf({2.1f, 4, 12, 80, 196});
  SetMembers(job, girderBreadth, girderDepth, purlinBreadth, purlinDepth);
  job.GirderItem().slopeAngle = chance.OneOf({0.002f, 0.1f, 5, 45, 75});
  job.PurlinItem().offset = chance.OneOf({0, 0, -0.8f * purlinDepth, 0.4f * girderDepth, 0.9f * girderDepth}) * Inch;
  const float gravity = chance.OneOf({0.01f, 500, 20000, 2e7f});
  job.SetPounds(gravity, chance.OneOf({0, 0, 0.01f, 3000, 2e7f}));
}

std::vector<std::string> SplitIntoWords(std::string text) {
  std::ranges::replace_if(
      text, [](char c) { return c == ',' || c == '"' || c == '\n'; }, ' ');
  std::vector<std::string> words = Split(text, ' ');
  std::erase(words, "");
  return words;
}

// Returns the numbers that the report contains about members, loads, plates and spacings.
std::vector<std::string> ListReportedNumbers(const std::string& report) {
  std::vector<std::string> numbers;
  for (const std::string& line : Split(report.substr(0, report.find("Design Results using")), '\n')) {
    const std::vector<std::string> words = SplitIntoWords(line);
    const auto says = [&](const char* text) { return line.find(text) != std::string::npos; };
    const bool isFigure = says("pacing") || says("Sloped ") || says("corner") || line.ends_with(" duration");
    for (size_t i = 0; i < words.size(); ++i) {
      if (words[i] == "x" && !says("Plates:")) {
        numbers.push_back(words[words[i - 1] == "mm" ? i - 2 : i - 1]);
        numbers.push_back(words[i + 1]);
      } else if (isFigure && std::isdigit(words[i].front())) {
        numbers.push_back(words[i] + (says("Sloped ") ? "°" : ""));
      }
    }
  }
  return numbers;
}

// Checks that lengths match their texts. For example 3 @ 2-1/4 means a length of 6-3/4.
void ExpectDimensionsToScale(const DimensionBand& band, const ConnectorFormats& formats) {
  const bool upright = band.side == ViewSide::Left || band.side == ViewSide::Right;
  for (const DimensionChain& chain : band.chains)
    for (size_t i = 0; i < chain.texts.size(); ++i) {
      const std::vector<std::string> words = SplitIntoWords(chain.texts[i]);
      if (words.empty()) continue;
      const int count = words.size() > 1 ? std::stoi(words.front()) : 1;
      const CSize span = chain.points[i + 1] - chain.points[i];
      EXPECT_NEAR(formats.ParseLength(words.back()).value_or(NAN), std::abs(upright ? span.cy : span.cx) / count, 0.51)
          << chain.texts[i];
    }
}

const CRect Page(0, 0, 1100, 800);

Drawing Draw(const IConnector& connector, double points = CFont().points) {
  CRecordingDC dc;
  dc.SetFont({.points = points});
  PaintSketch(dc, SketchHanger(*connector.GetHanger(), connector.GetJoint().settings.formats), Page);
  return dc.items;
}

void ExpectOnThePage(const Drawing& drawing) {
  for (const DrawnItem& item : drawing)
    for (const CPoint point : item.points) ASSERT_TRUE(Page.PtInRect(point)) << item.text;
}

void ExpectDrawingOfReport(const IConnector& connector) {
  const ConnectorFormats& formats = connector.GetJoint().settings.formats;
  const Drawing drawing = Draw(connector);
  ExpectOnThePage(drawing);
  ExpectOnThePage(Draw(connector, 40));  // users can choose the font size of the diagram
  std::string texts;
  for (const DrawnItem& item : drawing) texts += item.text + " ";
  const std::vector<std::string> drawn = SplitIntoWords(texts);
  const std::string report = connector.WriteResults({});
  const std::vector<std::string> reported = ListReportedNumbers(report);
  EXPECT_GE(reported.size(), 18u);
  for (const std::string& number : reported)
    EXPECT_TRUE(std::ranges::count(drawn, number)) << number << " is not in\n" << texts << "\nof\n" << report;
  for (const SketchView& view : SketchHanger(*connector.GetHanger(), formats))
    for (const DimensionBand& band : view.bands) ExpectDimensionsToScale(band, formats);
}

struct GeneratedDrawings : testing::TestWithParam<JointFastener> {
  RegionScope region{GetParam() == JointFastener::Rivet ? REGION::Canada : REGION::USA};
  SetRevert<UNIT_SYSTEM> stored{StoredUnitSystem, Metric};
  SetRevert<int> kilonewtons{StoredForceFactor, Scale::Kilonewton};
  PurlinJob job;
  static constexpr JointReportOptions Everything{.additionalData = true, .steelDesign = true};
};

TEST_P(GeneratedDrawings, TheDrawingAgreesWithTheReportInAllUnits) {
  constexpr int JointCount = 12;
  int designed = 0;
  for (int seed = 0; seed < JointCount && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    Chance chance(seed);
    MakeUsual(job, chance);
    std::vector<std::string> reports;
    for (const UNIT_SYSTEM units : {Imperial, Metric}) {
      IConnector connector(GetConnectorKind(GetParam()));
      connector.SetUnits(units);
      connector.ReadSettings(Format(BuildPath("installed/%s/Bindero/Bindero.ini"), IsCanada() ? "Canada" : "USA"));
      if (!connector.Design(job)) {
        ++designed;
        ExpectDrawingOfReport(connector);
        const PlateHanger& hanger = *connector.GetHanger();
        EXPECT_TRUE(hanger.side.length >= hanger.bearing.length - 0.01f || !hanger.IsAdequate());
      }
      connector.SetUnits(Imperial);
      reports.push_back(connector.WriteResults(Everything));
    }
    EXPECT_EQ(reports[0], reports[1]);
  }
  EXPECT_GT(designed, JointCount);
}

void EditByChance(IConnector& connector, Chance& chance) {
  const char* texts[] = {"", "0.001", "1", "3", "17", "200", "787", "1e30", "-2", "1/0", "nan"};
  DetailsEditor editor(connector);
  editor.FitToJoint();
  for (size_t edits = chance.Below(8); edits > 0; --edits) {
    const PlateRole role = chance.Below(2) ? PlateRole::Face : PlateRole::Side;
    const std::vector<DetailsLine> lines = editor.Describe(role);
    const DetailsLine& line = lines[chance.Below(lines.size())];
    if (line.typing != DetailsLine::Typing::None && chance.Below(2))
      editor.Type(role, line.field, texts[chance.Below(std::size(texts))]);
    else if (const size_t choice = chance.Below(line.choices.size()); line.enabled) {
      editor.Choose(role, line.field, static_cast<int>(choice));
      const std::vector<DetailsLine> after = editor.Describe(role);
      const std::string& shown = std::ranges::find(after, line.field, &DetailsLine::field)->shown;
      EXPECT_TRUE(choice == 0 || shown == line.choices[choice].text) << shown << " for " << line.choices[choice].text;
    }
  }
}

TEST_P(GeneratedDrawings, OddJointsAndDetailsAreDesignedOrRefusedWithAReason) {
  const std::regex noNumber(R"(\b(nan|inf)\b|\(\?\)|\*\*)");
  int designed = 0;
  for (int seed = 0; seed < 60 && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    Chance chance(seed);
    seed % 4 ? MakeOdd(job, chance) : MakeUsual(job, chance);
    IConnector connector(GetConnectorKind(GetParam()));
    connector.CheckInput(job);
    EditByChance(connector, chance);
    if (const JointRefusal refusal = connector.Design(job)) {
      EXPECT_NE(refusal->headline, Headline::InternalError) << refusal->detail;
      EXPECT_FALSE(refusal->detail.empty());
      continue;
    }
    ++designed;
    const std::string report = connector.WriteResults(Everything);
    EXPECT_FALSE(std::regex_search(report, noNumber)) << report;
    EXPECT_EQ(bool(Holds(report, "Suggested Design")), connector.IsDesignAdequate() && connector.IsSelectionAdequate());
    ExpectOnThePage(Draw(connector));
  }
  EXPECT_GT(designed, 8);
}

using LevelGirder = USJointTest;

TEST_F(LevelGirder, HasNoSlopeMarkAndItsRowsRunAcrossTheGrain) {
  IConnector screws(GetConnectorKind(JointFastener::LagScrew));
  ASSERT_FALSE(screws.CheckInput(job));
  screws.GetJoint().Place(0, 0);
  ASSERT_FALSE(screws.Design());
  ExpectOnThePage(Draw(screws));
  EXPECT_FALSE(Holds(Describe(Draw(screws)), "°"));
  const std::vector<DetailsLine> lines = DetailsEditor(screws).Describe(PlateRole::Face);
  EXPECT_TRUE(Holds(std::ranges::find(lines, DetailsField::PerRow, &DetailsLine::field)->hint,
                    "lag screws in a line perpendicular to grain"));
}

INSTANTIATE_TEST_SUITE_P(Fasteners, GeneratedDrawings,
                         testing::Values(JointFastener::Bolt, JointFastener::LagScrew, JointFastener::ShearPlate,
                                         JointFastener::Rivet));

}  // namespace
