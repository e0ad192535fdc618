#include <algorithm>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"
#include "platform/core/Archive.h"
#include "tests/member/Country.h"

namespace {

// A beam of 4 x 14 in has a span of 12 ft and a cantilever of 3 ft. It carries 25
// lb/in of live load, and weighs 0.918 lb/in.
class Diagrams : public testing::Test {
 protected:
  Diagrams() {
    beam_.SetMaterial("Lumber-soft");
    beam_.SetSpecies("D.Fir-L");
    beam_.SetGrade("No.2");
    beam_.SetWidth(3.5f, SizeForm::Actual);
    beam_.SetDepth(13.25f, SizeForm::Actual);
    beam_.data.width = {3.5f, 3.5f};
    beam_.data.depth = {13.25f, 13.25f};
    beam_.BuildSupportList({0, 144, 180}, 2, Cantilevers::Last);
    beam_.CreateSupportingMembers();
    WLoad* load = beam_.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Live);
    load->SetDistribution(WDistribution::Line);
    load->SetFullLength(true);
    load->SetMagnitudes(25);
    MErrorArray log;
    EXPECT_EQ(DesignMember(beam_, DesignSettings(), log), DesignOutcome::Designed);
  }
  Country us_{REGION::USA};
  WBeam beam_;
};

TEST_F(Diagrams, ShowTheGoverningCurves) {
  const GoverningDiagrams& diagrams = *beam_.results.diagrams;
  const MemberDiagramData& curves = diagrams.curves;
  const float w = 25 + 3.5f * 13.25f * beam_.GetSpecies()->unitWeight;
  EXPECT_EQ(curves.cantileverCode, 2);
  EXPECT_FLOAT_EQ(curves.length, 180);
  EXPECT_NEAR(curves.reactions[1].value, w * 180 * 180 / 2 / 144, 1);
  EXPECT_FLOAT_EQ(curves.reactions[1].x, 0.8f);
  EXPECT_NEAR(curves.momentNegative.at(curves.criticalMomentNegative.index).value, -w * 36 * 36 / 2, 5);
  EXPECT_FLOAT_EQ(curves.momentNegative.at(curves.criticalMomentNegative.index).x, 0.8f);
  const auto highest = std::ranges::max_element(curves.momentPositive, {}, &CurvePoint::value);
  const float reaction = w * 144 / 2 - w * 36 * 36 / 2 / 144;
  EXPECT_NEAR(highest->value, reaction * reaction / 2 / w, 20);
  EXPECT_NEAR(curves.shear.front().value, reaction, 1);
  EXPECT_LT(curves.shear.front().design, reaction);
  EXPECT_EQ(curves.deflection.back().total, curves.deflection[curves.deflection.size() - 2].total) << "a free end";
  EXPECT_EQ(beam_.GetCurrentAnalysis()->diagramData.size(), beam_.GetCurrentAnalysis()->results.size() - 1);
}

TEST_F(Diagrams, ShowLoadsDirectlyAboveSupports) {
  for (const float place : {0.0f, 144.0f, 200.0f}) {
    WLoad* load = beam_.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(WMemberLoadType::Dead);
    load->SetDistribution(WDistribution::Point);
    load->SetMagnitudes(70);
    load->SetStart(place);
  }
  MErrorArray log;
  ASSERT_EQ(DesignMember(beam_, DesignSettings(), log), DesignOutcome::Designed);
  std::vector<float> places;
  const auto& spans = beam_.GetCurrentAnalysis()->diagramData.front().memberLoads;
  for (size_t span = 0; span < spans.size(); ++span)
    for (const MemberLoad& load : spans[span])
      if (load.distribution == LoadCode::Point) {
        EXPECT_FLOAT_EQ(load.startMagnitude, 70);
        places.push_back(load.start + (span == 0 ? 0 : 144));
      }
  EXPECT_EQ(places, (std::vector<float>{0, 180, 144}));
}

TEST_F(Diagrams, AreStoredInAFile) {
  const GoverningDiagrams& diagrams = *beam_.results.diagrams;
  const std::vector<uint8_t> file = StoreDiagrams(diagrams);
  EXPECT_EQ(file[0] + 256 * file[1], 777);
  const GoverningDiagrams read = ReadDiagrams(file, false);
  EXPECT_EQ(StoreDiagrams(read), file);
  EXPECT_EQ(read.entries, diagrams.entries);
  EXPECT_EQ(read.curves.shear.size(), diagrams.curves.shear.size());
  for (size_t length = 0; length + 1 < file.size(); length += 97)
    EXPECT_THROW(ReadDiagrams(std::span(file).first(length), false), ArchiveError) << length;
  std::vector<uint8_t> damaged = file;
  damaged[10] = damaged[11] = damaged[12] = 0x7F;  // these bytes are the number of points of the first curve
  EXPECT_THROW(ReadDiagrams(damaged, false), ArchiveError);
  for (const ShearPoint impossible : {ShearPoint{0.5f, NAN}, {0.5f, 1e30f}, {1e6f, 100}}) {
    GoverningDiagrams changed = diagrams;
    changed.curves.shear[3] = impossible;
    EXPECT_THROW(ReadDiagrams(StoreDiagrams(changed), false), ArchiveError) << impossible.value;
  }
}

TEST(OldDiagramFiles, HoldOneDeflectionForAllCurves) {
  std::vector<uint8_t> file;
  CArchive out(file);
  const auto whole = [&](auto... values) { (out.As<int16_t>(values), ...); };
  const auto real = [&](auto... values) { (out & ... & values); };
  const auto curve = [&](int32_t count, int32_t critical, float value) {
    out& count& critical;
    for (int i = 0; i < count; ++i) real(static_cast<float>(i) / 2, value, 0.0f);
  };
  whole(0);
  real(144.0f);
  for (int i = 0; i < 2; ++i) curve(2, 2, 100);
  for (int32_t absent : {-1, -1, -1}) out& absent;
  curve(3, 1, 0.25f);
  real(0.1f, 0.25f, 0.15f);
  whole(0, 1, 2, 3, 4);
  real(0.5f);
  const GoverningDiagrams read = ReadDiagrams(file, false);
  ASSERT_EQ(read.curves.deflection.size(), 3u);
  EXPECT_EQ(read.curves.deflection[1].total, 0.25f);
  EXPECT_EQ(read.curves.deflection[1].live, 0.25f);
  EXPECT_EQ(read.curves.deflection[1].permanent, 0.25f);
  EXPECT_EQ(read.entries, (std::array{1, 2, 3, 4}));
}

// A side load at the top of a column causes no bending, but the support there has to resist it.
TEST(DiagramsOfColumns, ShowTheReactionToALoadAtTheTop) {
  const Country us(REGION::USA);
  WColumn column;
  column.SetMaterial("Lumber-soft");
  column.SetSpecies("D.Fir-L");
  column.SetGrade("No.2");
  column.SetWidth(3.5f, SizeForm::Actual);
  column.SetDepth(5.5f, SizeForm::Actual);
  column.data.width = {3.5f, 3.5f};
  column.data.depth = {5.5f, 5.5f};
  column.BuildSupportList({0, 120}, 1, Cantilevers::None);
  column.CreateSupportingMembers();
  for (const WLoadOrientation orientation : {WLoadOrientation::Axial, WLoadOrientation::Transverse}) {
    const bool axial = orientation == WLoadOrientation::Axial;
    WLoad* load = column.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(axial ? WMemberLoadType::Dead : WMemberLoadType::Seismic);
    load->SetDistribution(WDistribution::Point);
    load->SetOrientation(orientation);
    load->SetMagnitudes(axial ? 3000 : 500);
    if (!axial) load->SetStart(120);
  }
  MErrorArray log;
  ASSERT_EQ(DesignMember(column, DesignSettings(), log), DesignOutcome::Designed);
  const auto& reactions = column.results.diagrams->curves.reactions;
  ASSERT_EQ(reactions.size(), 2u);
  EXPECT_FLOAT_EQ(reactions[0].value, 0);
  EXPECT_FLOAT_EQ(reactions[1].value, 0.7f * 500);
  EXPECT_TRUE(column.results.passed);
}

}  // namespace
