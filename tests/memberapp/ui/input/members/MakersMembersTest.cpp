// Tests members of materials that only Tabwright or a maker provides, from the form to the summary.
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTable.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputControls.h"
#include "tests/member/MadeMaterials.h"
#include "tests/memberapp/ui/MembrixTest.h"

namespace {

using namespace ProductForm;

class MakersMembers : public MembrixCountryTest {
 protected:
  static const char* FiveLayers() { return IsUSA() ? "7" : "175"; }
  const MemberDesignData* RunAndLook(const std::string& name) {
    const std::string picture = name + (IsUSA() ? " US" : " Canada");
    EXPECT_EQ(Input().FindClipped(), std::vector<std::string>());
    Look(picture + " form");
    Window().Choose(MembrixCommand::Run);
    Look(picture + " summary");
    const auto& designed = Doc().GetResults().member;
    return designed ? designed->data.product.GetDesignResults(WDesignResults::Governing) : nullptr;
  }
};

TEST_P(MakersMembers, ABeamIsCutFromAPanel) {
  AddCutPanels(DatabaseType::Beam);
  NewLoaded();
  Input().Choose(Material, "CLT cut").Choose(Species, "S-P-F").Choose(Grade, "E1").Choose(WidthFrom, FiveLayers());
  Input().Type(DepthFrom, IsUSA() ? "20\t" : "508\t").Choose(ProductForm::PanelOrientation, "Transverse");
  EXPECT_EQ(Input().Text(Layers), "5");
  const MemberDesignData* found = RunAndLook("CLT beam");
  ASSERT_TRUE(found);
  EXPECT_NEAR(FromInternalLength(found->reference.panel.bendingBreadth, Metric, Scale::Millimetre), 70, 0.01f);
}

TEST_P(MakersMembers, AColumnIsCutFromAPanel) {
  AddCutPanels(DatabaseType::Column);
  NewLoaded(DocumentKind::Column);
  Input().Choose(Material, "CLT cut").Choose(Species, "S-P-F").Choose(Grade, "E1").Choose(WidthFrom, FiveLayers());
  Input().Type(DepthFrom, IsUSA() ? "20\t" : "508\t");
  EXPECT_EQ(Member().GetLoadedFace(), LoadedFace::Depth);
  const MemberDesignData* found = RunAndLook("CLT column");
  ASSERT_TRUE(found);
  EXPECT_NEAR(found->reference.area, IsUSA() ? 105 / 25.4f * 20 : 105 * 508, 0.1f);
}

TEST_P(MakersMembers, AGlulamBeamOfPemrosePasses) {
  InitEdition(OXRCustomer::Pemrose, region_);
  NewLoaded();
  Input().Choose(MemberForm::Type, "Floor Beam").Choose(Material, "Glulam");
  Input().Choose(Species, IsUSA() ? "Western Species" : "D.Fir-L").Choose(Grade, IsUSA() ? "24F-1.8E" : "24f-E");
  Input().Type(WidthFrom, IsUSA() ? "5.125\t" : "130\t").Type(DepthFrom, IsUSA() ? "18\t" : "456\t");
  EXPECT_TRUE(RunAndLook("Pemrose beam"));
}

INSTANTIATE_TEST_SUITE_P(Countries, MakersMembers, BothCountries);

}  // namespace
