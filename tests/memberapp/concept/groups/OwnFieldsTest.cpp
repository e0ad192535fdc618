// Changes each control of the bars and dialogs of concept mode, and checks that this control keeps the entry.
#include "memberapp/concept/editor/ConceptBarFields.h"
#include "memberapp/concept/editor/PlanEditor.h"
#include "memberapp/concept/groups/GroupsDraft.h"
#include "memberapp/concept/groups/LevelsDraft.h"
#include "tests/common/text/OwnFields.h"
#include "tests/memberapp/concept/ConceptTest.h"

namespace {

const FormFiles forms{"membrix/forms/concept-groups", "membrix/forms/concept", "common/forms/members"};

class OwnFields : public ConceptTest {};
INSTANTIATE_TEST_SUITE_P(Countries, OwnFields, testing::Values(REGION::USA, REGION::Canada));

TEST_P(OwnFields, OfDesignGroups) {
  const WSSettings settings = SettingsFor(Workspace().settings, content.settings);
  for (const int group : plan.groups.Slots([](const DesignGroupRecord&) { return true; })) {
    SCOPED_TRACE(plan.groups[group].name);
    const auto open = [&] { return std::make_shared<GroupsDraft>(plan, settings, group); };
    ExpectOwnFields(forms, [&] {
      const auto draft = open();
      return TriedForm{[=] { return draft->DescribeList(); },
                       [=](const FieldEntry& entry) { return draft->ApplyList(entry); }};
    });
    ExpectOwnFields(forms, [&] {
      const auto draft = open();
      return TriedForm{[=] { return draft->DescribeProduct(); },
                       [=](const FieldEntry& entry) { return draft->ApplyProduct(entry); }};
    });
    ExpectOwnFields(forms, [&] {
      const auto draft = open();
      return TriedForm{[=] { return draft->DescribeCriteria(); },
                       [=](const FieldEntry& entry) { return draft->ApplyCriteria(entry); }};
    });
  }
}

TEST_P(OwnFields, OfLevelsAndBars) {
  Start({0, 5, 10}, {0, 6}, {3, 6});
  Columns("A.1, B.1");
  Made(Beam("A.1, B.1"));
  ExpectOwnFields(forms, [&] {
    const auto draft = std::make_shared<LevelsDraft>(plan, 0);
    return TriedForm{[=] { return draft->Describe(); }, [=](const FieldEntry& entry) { return draft->Apply(entry); }};
  });
  struct Edited {
    explicit Edited(const ConceptContent& drawn, const WPreferencesSettings& preferences)
        : content(drawn), editor(content, preferences, [] {}) {}
    ConceptContent content;
    PlanEditor editor;
  };
  for (const bool loads : {false, true})
    ExpectOwnFields(forms, [&] {
      const auto edited = std::make_shared<Edited>(content, Workspace().settings.preferences);
      return TriedForm{[=] { return loads ? DescribePlanLoads(edited->editor) : DescribeConceptBar(edited->editor); },
                       [=](const FieldEntry& entry) {
                         return loads ? ApplyPlanLoads(edited->editor, entry) : ApplyConceptBar(edited->editor, entry);
                       }};
    });
}

}  // namespace
