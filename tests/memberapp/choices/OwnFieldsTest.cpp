// Changes each control in the forms of Membrix that have no window in this test, and checks that this control keeps the
// entry. New controls are tested automatically. The form of the member is tested by EveryControlTest.cpp.
#include "memberapp/choices/floors/FloorDraft.h"
#include "memberapp/choices/floors/FloorRules.h"
#include "memberapp/choices/floors/IJoistDetails.h"
#include "memberapp/choices/floors/ReinforcementInput.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "memberapp/choices/loads/MemberDetails.h"
#include "tests/common/text/OwnFields.h"
#include "tests/memberapp/choices/InputTest.h"

namespace {

// A copy of a document, and what its forms remember.
struct EditedMember {
  EditedMember(const MemberContent& content, const WSSettings& application)
      : content(content), application(application) {}
  MemberInput Input() { return {content, application, selection}; }
  LoadInput Loads() { return {Input(), LoadPage::Loads, loads, draft}; }

  MemberContent content;
  const WSSettings& application;
  InputSelection selection;
  LoadSelection loads;
  LoadDraft draft{.entry = {.type = WMemberLoadType::Live}};
};

class OwnFields : public InputTest, public testing::WithParamInterface<REGION> {
 protected:
  explicit OwnFields(DocumentKind kind = DocumentKind::Beam) : InputTest(GetParam(), kind) {}
  std::shared_ptr<EditedMember> Open() const { return std::make_shared<EditedMember>(content_, application_); }

  void TryLoadForms() {
    for (const LoadSubject* subject : {&LoadEntryRow, &LoadOptions, &CodeLoadOptions, &ColumnLoadOptions})
      ExpectOwnFields({"membrix/forms/member-loads"}, [&] {
        const auto member = Open();
        return TriedForm{[=] { return subject->describe(member->Loads()); },
                         [=](const FieldEntry& entry) {
                           LoadInput input = member->Loads();
                           return subject->apply(input, entry);
                         }};
      });
  }
  void TryDetails(const InputSubject& subject) {
    ExpectOwnFields({"membrix/forms/member-details"}, [&] {
      const auto member = Open();
      return TriedForm{[=, &subject] { return subject.describe(member->Input()); },
                       [=, &subject](const FieldEntry& entry) {
                         MemberInput input = member->Input();
                         return ApplyEntry(input, subject, entry);
                       }};
    });
  }
};
INSTANTIATE_TEST_SUITE_P(Countries, OwnFields, testing::Values(REGION::USA, REGION::Canada));

class OwnFieldsOfColumns : public OwnFields {
 protected:
  OwnFieldsOfColumns() : OwnFields(DocumentKind::Column) {}
};
INSTANTIATE_TEST_SUITE_P(Countries, OwnFieldsOfColumns, testing::Values(REGION::USA, REGION::Canada));

TEST_P(OwnFieldsOfColumns, OfLoads) {
  TryLoadForms();
}

TEST_P(OwnFields, OfLoadsAndDetails) {
  AddSpans({IsUSA() ? "12" : "3.6"});
  TryLoadForms();
  TryDetails(FireDetails);

  for (const std::string& type : Lines(MemberForm::Type)) {
    Set(MemberForm::Type, type);
    SCOPED_TRACE(type);
    TryLoadForms();
    if (HasFloorDetails(Member())) TryDetails(FloorDetails);
  }
}

TEST_P(OwnFields, OfIJoistsAndFloors) {
  const IJoistOwner owner;
  ExpectOwnFields({"membrix/forms/floors"}, [&] {
    const auto joist = std::make_shared<WIJoist>();
    return TriedForm{[=] { return DescribeIJoist(*joist, owner, true); },
                     [=](const FieldEntry& entry) { return ApplyIJoist(*joist, owner, entry); }};
  });
  ExpectOwnFields({"membrix/forms/floors"}, [&] {
    const auto panel = std::make_shared<WReinforcement>();
    return TriedForm{[=] { return DescribeReinforcement(*panel); },
                     [=](const FieldEntry& entry) {
                       std::string notice;
                       return ApplyReinforcement(*panel, entry, notice);
                     }};
  });
  ExpectOwnFields({"membrix/forms/floors"}, [&] {
    const auto floors = std::make_shared<FloorDraft>(GetFloorAssemblies(), WIJoist(), owner);
    return TriedForm{[=] { return floors->Describe(); }, [=](const FieldEntry& entry) { return floors->Apply(entry); }};
  });
}

}  // namespace
