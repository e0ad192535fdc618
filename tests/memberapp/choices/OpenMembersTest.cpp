#include "common/errors/MError.h"
#include "memberapp/document/Run.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

class OpenMembers : public InputTest, public testing::WithParamInterface<std::tuple<REGION, DocumentKind>> {
 protected:
  OpenMembers() : InputTest(std::get<0>(GetParam()), std::get<1>(GetParam())) {}
};
INSTANTIATE_TEST_SUITE_P(Documents, OpenMembers,
                         testing::Combine(testing::Values(REGION::USA, REGION::Canada),
                                          testing::Values(DocumentKind::Beam, DocumentKind::Column)));

// The test uses one member for all types and materials. Each design begins with what earlier choices have left in it.
TEST_P(OpenMembers, ADesignFindsASectionForEveryTypeAndMaterial) {
  const char* length = IsUSA() ? "6" : "1.8";
  Member().beam ? AddSpans({length}) : Set(ColumnForm::Height, length);
  const float force = ToInternalForce(200, Imperial, Scale::Pound);
  WLoad& load = AddLoad(WMemberLoadType::Dead, WDistribution::Point, force);
  Member().beam ? load.SetStart(Member().GetLength() / 2) : load.SetOrientation(WLoadOrientation::Axial);
  for (const std::string& type : Lines(MemberForm::Type)) {
    if (type.starts_with("Roof")) continue;
    Set(MemberForm::Type, type);
    for (const std::string& material : Lines(ProductForm::Material)) {
      SetProduct({material});
      for (const int control : {ProductForm::Species, ProductForm::Grade})
        if (Field(control).enabled) Set(control, Lines(control).at(1));
      MemberContent designed = content_;
      MErrorArray log;
      EXPECT_TRUE(RunMember(designed, application_, {}, log).Passed()) << type << " of " << material;
    }
  }
}

}  // namespace
