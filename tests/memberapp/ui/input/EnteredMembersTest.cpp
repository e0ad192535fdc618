// Members whose hand calculations stand in tests/member/design, here entered by keys and clicks and designed by Run.
#include "memberapp/choices/InputControls.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using enum WMemberLoadType;

class EnteredMembers : public MembrixTest {
 protected:
  using MembrixTest::MembrixTest;

  // Material, species, grade, width, depth. What has no choice is passed over.
  void ChooseProduct(const std::array<const char*, 5>& names) {
    using namespace ProductForm;
    constexpr int controls[] = {Material, Species, Grade, WidthFrom, DepthFrom};
    for (size_t i = 0; i < names.size(); ++i)
      if (Input().Text(controls[i]) != names[i]) Input().Choose(controls[i], names[i]);
  }

  WLoad& AddLoad(WMemberLoadType type, float magnitude) {
    WLoad& load = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetMemberLoadType(type);
    load.SetDistribution(Member().beam ? WDistribution::Line : WDistribution::Point);
    load.SetFullLength(Member().beam.has_value());
    if (!Member().beam) load.SetOrientation(WLoadOrientation::Axial);
    load.SetMagnitudes(magnitude);
    return load;
  }

  // On supports of steel that hold it sideways.
  const MemberDesignData& Run(int results = WDesignResults::Governing) {
    for (const auto& support : Member().data.supportingMembers) {
      support->SetSupportType(SupportType::OtherNonWood);
      support->support.laterallySupported = true;
      support->SetBearingLength(IsUSA() ? 3.5f : 89);
    }
    Window().Run([&] { Doc().ContentChanged(nullptr, MemberHint::LoadsChanged); }).Choose(MembrixCommand::Run);
    const auto& designed = Doc().GetResults().member;
    if (!designed) throw SuiteError(user_.asked.empty() ? "Nothing was designed" : user_.asked.back().text);
    return *designed->data.product.GetDesignResults(results);
  }
};

class EnteredInUS : public EnteredMembers {};
class EnteredInCanada : public EnteredMembers {
 protected:
  EnteredInCanada() : EnteredMembers(REGION::Canada) {}
};

constexpr float Close = 0.001f;

TEST_F(EnteredInUS, Overhang) {
  NewBeam();
  Input().Type(SpanForm::Length, "10\n4\n").Choose(SpanForm::Cantilevers, "Right");
  ChooseProduct({"Lumber-soft", "D.Fir-L", "No.1", "4", "10"});
  AddLoad(Dead, 50 / 12.0f);
  AddLoad(Live, 150 / 12.0f).SetPatternFlag(true);
  const MemberDesignData& found = Run();
  EXPECT_NEAR(found.bending.sign[0].ratio, 0.4836f, Close);
  EXPECT_NEAR(found.bending.sign[1].ratio, 0.3390f, Close);
  EXPECT_NEAR(found.shear.ratio, 0.2611f, Close);
  EXPECT_NEAR(found.deflection.ratio, 0.4128f, Close);
}

TEST_F(EnteredInUS, GirderInFire) {
  NewBeam();
  Input().Type(SpanForm::Length, "18\n").Choose(ProductForm::Material, "Glulam").Click(ProductForm::Combination);
  ChooseProduct({"Glulam", "Western Species", "24F-V4", "6-3/4", "13-1/2"});
  Input()
      .Choose(CriteriaForm::TopBracing, "Continuous")
      .Click(FireForm::Left)
      .Click(FireForm::Bottom)
      .Click(FireForm::Right);
  AddLoad(Dead, 150 / 12.0f);
  AddLoad(Live, 600 / 12.0f);
  EXPECT_NEAR(Run(WDesignResults::Fire).bending.sign[0].ratio, 0.7806f, Close);
}

TEST_F(EnteredInUS, WallStud) {
  NewColumn();
  Input().Choose(MemberForm::Type, "Wall Stud").Type(ColumnForm::Height, "8").Choose(ProductForm::Spacing, "16");
  ChooseProduct({"Lumber-soft", "S-P-F", "Stud", "2", "4"});
  AddLoad(Dead, 400);
  AddLoad(Live, 800);
  EXPECT_NEAR(Run().axial.ratio, 0.5823f, Close);
}

TEST_F(EnteredInCanada, FloorBeam) {
  NewBeam();
  Input().Type(SpanForm::Length, "3.6\n");
  ChooseProduct({"Lumber-soft", "D.Fir-L", "No.1/No.2", "89", "286"});
  AddLoad(Dead, 1);
  AddLoad(Live, 3);
  const MemberDesignData& found = Run();
  EXPECT_NEAR(found.bending.sign[0].ratio, 0.7981f, Close);
  EXPECT_NEAR(found.shear.ratio, 0.2724f, Close);
  EXPECT_NEAR(found.deflection.ratio, 0.3438f, Close);
}

TEST_F(EnteredInCanada, CrossLaminatedFloor) {
  NewBeam();
  Input().Choose(MemberForm::Type, "Floor Panel").Type(SpanForm::Length, "4.8\n");
  ChooseProduct({"CLT", "S-P-F", "E1", "1000", "175"});
  EXPECT_EQ(Input().Text(ProductForm::Layers), "5");
  AddLoad(Dead, 1);
  AddLoad(Live, 2.4f);
  const MemberDesignData& found = Run();
  EXPECT_NEAR(found.bending.sign[0].ratio, 0.1919f, Close);
  EXPECT_NEAR(found.vibration.ratio, 0.8902f, Close);
}

TEST_F(EnteredInCanada, HollowSteelColumn) {
  NewColumn();
  Input().Type(ColumnForm::Height, "3.5\t");
  ChooseProduct({"Hollow steel", "350W", "Rectangular", "76.2", "127"});
  Input().Choose(ProductForm::Spacing, "6.4");
  AddLoad(Dead, 60000);
  AddLoad(Live, 80000);
  EXPECT_NEAR(Run().axial.ratio, 0.7856f, Close);
}

}  // namespace
