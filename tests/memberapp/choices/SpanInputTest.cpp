#include "tests/memberapp/choices/InputTest.h"

namespace {

class Spans : public InputTest {
 protected:
  std::vector<float> Feet() {
    std::vector<float> spans;
    for (int span = 0; span < Member().GetSpanCount(); ++span) spans.push_back(Member().GetSpanLength(span) / 12);
    return spans;
  }
  // Gives each support its own bearing length (1, 2, 3 and so on), by which a test recognises it after the spans
  // changed. In the list of `Supports`, 0 is a free end and -1 a new support.
  void MarkSupports() {
    for (int node = 0; node <= Member().GetSpanCount(); ++node)
      if (!Member().IsFreeEnd(node)) Member().GetSupportAt(node)->SetBearingLength(static_cast<float>(node + 1));
  }
  std::vector<float> Supports() {
    std::vector<float> marks;
    for (int node = 0; node <= Member().GetSpanCount(); ++node)
      marks.push_back(Member().IsFreeEnd(node) ? 0 : Member().GetSupportAt(node)->support.bearingLength);
    EXPECT_EQ(std::ssize(Data().supportingMembers), Member().GetSupportCount());
    return marks;
  }
  void Select(int span) { Enter({.control = SpanForm::List, .index = span}); }
};

TEST_F(Spans, AreAddedAfterTheSelectedOneAndTheEndsKeepTheirSupportsAndNotches) {
  AddSpans({"12"});
  MarkSupports();
  Set(NotchForm::Kind, "Top");
  Set(NotchForm::Depth, "1");
  AddSpans({"8"});
  Select(0);
  AddSpans({"5' 6"});
  EXPECT_EQ(Feet(), (std::vector<float>{12, 5.5, 8}));
  EXPECT_EQ(Supports(), (std::vector<float>{1, -1, -1, 2}));
  EXPECT_TRUE(Member().HasNotchAt(0) && Member().HasNotchAt(3) && Member().beam->notches.size() == 2);
  EXPECT_EQ(Text(CriteriaForm::BracingNote), "Interior support(s) not laterally restrained");

  Set(SpanForm::Length, "7");
  Press(SpanForm::Modify);
  EXPECT_EQ(Feet(), (std::vector<float>{12, 7, 8}));
  Set(SpanForm::Cantilevers, "Left");
  EXPECT_FALSE(Member().HasNotchAt(0));
  EXPECT_EQ(notices_.size(), 1u) << "the member is stronger without it";
}

TEST_F(Spans, RefuseAnInvalidLengthAndASeventhSpan) {
  for (const char* text : {"", "0", "-3", "twelve"}) {
    Set(SpanForm::Length, text);
    EXPECT_FALSE(Field(SpanForm::Add).enabled) << text;
    MemberInput input = Input();
    EXPECT_TRUE(EnterField(input, {.control = SpanForm::Add})) << text;
  }
  AddSpans({"1", "2", "3", "4", "5", "6"});
  EXPECT_EQ(Enter({.control = SpanForm::Add}), "Maximum number of spans is 6");
}

TEST_F(Spans, ReportATypedLengthThatWasNotAdded) {
  EXPECT_FALSE(IsSpanUntaken(Input()));
  Set(SpanForm::Length, "14");
  EXPECT_TRUE(IsSpanUntaken(Input()));
  Press(SpanForm::Add);
  EXPECT_FALSE(IsSpanUntaken(Input()));
  for (const auto& [text, untaken] : {std::pair{"20", true}, {"14.0", false}, {"", false}, {"twenty", false}}) {
    Set(SpanForm::Length, text);
    EXPECT_EQ(IsSpanUntaken(Input()), untaken) << text;
  }
}

TEST_F(Spans, WhenSpansAreDeletedAStableMemberRemains) {
  const struct {
    int count;
    const char* cantilevers;
    int deleted;
    const char* left;
    std::vector<float> supports;
  } cases[] = {{3, "Both", 0, "Right", {2, 3, 0}},  {3, "Both", 2, "Left", {0, 2, 3}},
               {3, "Both", 1, "None", {-1, 2, -1}}, {2, "Left", 0, "None", {2, 3}},
               {2, "Left", 1, "None", {-1, 3}},     {3, "None", 2, "None", {1, 2, 4}},
               {4, "Both", 1, "Both", {0, 2, 4, 0}}};
  for (const auto& each : cases) {
    SCOPED_TRACE(Format("%d spans, %s, without %d", each.count, each.cantilevers, each.deleted));
    AddSpans(Texts(each.count, "10"));
    Set(SpanForm::Cantilevers, each.cantilevers);
    MarkSupports();
    Select(each.deleted);
    Press(SpanForm::Delete);
    EXPECT_EQ(Text(SpanForm::Cantilevers), each.left);
    EXPECT_EQ(Supports(), each.supports);
    while (Member().GetSpanCount() > 0) Press(SpanForm::Delete);
    EXPECT_TRUE(Data().supportingMembers.empty());
  }
}

TEST_F(Spans, WhenASpanIsDeletedLoadsStayOnTheMember) {
  AddSpans({"12", "8"});
  WLoad& full = AddLoad(WMemberLoadType::Dead, WDistribution::Line, 10);
  WLoad& point = AddLoad(WMemberLoadType::Live, WDistribution::Point, 1000);
  point.SetStart(200);
  point.SetInitialStart(200);
  Press(SpanForm::Delete);
  EXPECT_EQ(full.GetEnd(), 144);
  EXPECT_EQ(point.GetStart(), 144);
}

// If the user changes the span of 9 ft or the cantilever of 4 ft, loads that reached the end of the member no
// longer do so. A message lists these loads.
TEST_F(Spans, ReportLoadsThatAreNoLongerAtTheSamePlace) {
  const struct {
    int span;
    const char* length;
    const char* told;
  } cases[] = {{0, "11", "Post, Wall."}, {1, "5", "Post, Wall."}, {0, "9", ""}};
  AddSpans({"9", "4"});
  Set(SpanForm::Cantilevers, "Right");
  for (const auto& [name, from, to] : {std::tuple{"Post", 156, 156}, {"Wall", 60, 156}, {"Stove", 60, 60}}) {
    WLoad& load = AddLoad(WMemberLoadType::Dead, from == to ? WDistribution::Point : WDistribution::Line, 100);
    load.SetFullLength(false);
    load.SetStart(from);
    load.SetEnd(to);
    load.SetName(name);
  }
  const MemberContent before = content_;
  for (const auto& each : cases) {
    SCOPED_TRACE(Format("span %d: %s", each.span, each.length));
    Select(each.span);
    Set(SpanForm::Length, each.length);
    Press(SpanForm::Modify);
    const bool told = !notices_.empty() && notices_[0].find(std::string("moved: ") + each.told) != std::string::npos;
    EXPECT_EQ(told, *each.told != 0);
    content_ = before;
  }
}

TEST_F(Spans, OfASpanTableAreClearSpans) {
  content_.settings.preferences.SpanTableMode = true;
  Set(MemberForm::Type, "Floor Joist");
  EXPECT_EQ(Data().spanType, SpanType::Clear);
  EXPECT_FALSE(Field(SpanForm::Type).enabled);
}

TEST_F(Spans, SlopeUpTo80DegreesAlsoAsAPitch) {
  application_.preferences.Pitch = true;
  Set(SpanForm::Slope, "12");
  EXPECT_FLOAT_EQ(Data().slopeAngle, 45);
  Set(SpanForm::Slope, "68");
  EXPECT_EQ(Refused(SpanForm::Slope, "68.1"), "Absolute value of beam slope must be less than 80°.");
  application_.preferences.Pitch = false;
  EXPECT_EQ(Text(SpanForm::Slope), "79.992");
  for (const bool pitch : {false, true}) {
    application_.preferences.Pitch = pitch;
    Set(SpanForm::Slope, "0");
    Set(SpanForm::Slope, "4/12");
    EXPECT_NEAR(Data().slopeAngle, 18.435f, 0.001f) << pitch;
  }
}

}  // namespace
