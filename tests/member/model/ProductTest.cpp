#include "member/model/wmember/WMember.h"
#include "tests/member/Country.h"

namespace {

TEST(Product, IsChosenByNameAndSize) {
  const Country us(REGION::USA);
  WBeam beam;
  ASSERT_TRUE(beam.SetMaterial("Lumber-soft"));
  ASSERT_TRUE(beam.SetSpecies("D.Fir-L"));
  ASSERT_TRUE(beam.SetGrade("No.2"));
  ASSERT_TRUE(beam.SetWidth(2, SizeForm::Nominal));
  ASSERT_TRUE(beam.SetDepth(9.25f, SizeForm::Actual));
  EXPECT_FLOAT_EQ(beam.GetSection()->b, 1.5f);
  EXPECT_FLOAT_EQ(beam.data.product.GetDepth(), 10);
  EXPECT_FALSE(beam.GetSection()->custom);

  // The beam keeps its size and grade if another species has them.
  ASSERT_TRUE(beam.SetSpecies("Hem-Fir"));
  EXPECT_FLOAT_EQ(beam.GetSection()->d, 9.25f);
  EXPECT_EQ(beam.GetGrade()->name, "No.2");

  EXPECT_FALSE(beam.SetGrade("no such grade"));
  EXPECT_EQ(beam.GetGrade(), nullptr);
  EXPECT_EQ(beam.GetSection(), nullptr);
  EXPECT_EQ(beam.data.product.GetGradeName(), "no such grade");
}

TEST(Product, AcceptsSizesThatTheCatalogueLacks) {
  const Country canada(REGION::Canada);
  WBeam beam;
  ASSERT_TRUE(beam.SetWidth(44, SizeForm::Actual));
  ASSERT_TRUE(beam.SetDepth(300, SizeForm::Actual));
  const WBeam copy = beam;
  EXPECT_TRUE(copy.data.product.HasCustomSection());
  EXPECT_FLOAT_EQ(copy.GetSection()->I, 44.0f * 300 * 300 * 300 / 12);
  EXPECT_FALSE(beam.SetWidth(0, SizeForm::Actual));
  EXPECT_EQ(beam.GetSection(), nullptr);
  EXPECT_FLOAT_EQ(copy.GetSection()->b, 44) << "a copy keeps the size";
}

TEST(Member, CopiesAreCompleteAndIndependent) {
  const Country us(REGION::USA);
  WJoist joist;
  joist.BuildSupportList({0, 144}, 1, Cantilevers::None);
  joist.CreateSupportingMembers();
  joist.SetEndNotches(1, 2, NotchedEnds::Both, NotchKind::Bottom);
  joist.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered))->SetMagnitudes(5);
  const std::unique_ptr<WMember> copy = joist.Clone();
  EXPECT_TRUE(copy->IsJoist());
  EXPECT_FALSE(copy->IsBeam());
  EXPECT_FLOAT_EQ(copy->GetSpanLength(0), 144);
  EXPECT_FLOAT_EQ(copy->GetNotchDepthAt(1), 1);
  ASSERT_EQ(copy->data.loads.GetSize(), 1);
  EXPECT_EQ(copy->data.loads[0]->GetOwner(), copy.get());
  EXPECT_NE(copy->GetSupportAt(0), joist.GetSupportAt(0));

  WBeam beam;
  beam.CopyFrom(joist);
  EXPECT_TRUE(beam.IsBeam());
  EXPECT_FALSE(beam.joist);
  EXPECT_EQ(beam.data.loads.GetSize(), 0);
}

}  // namespace
