// Checks which inputs the design groups of plans and the default members copy to a member.
#include "common/errors/MError.h"
#include "common/settings/GravityDesignSettings.h"
#include "member/records/FromRecords.h"
#include "memberapp/document/DefaultMembers.h"
#include "tests/member/Country.h"
#include "tests/member/design/CopiedInputs.h"

namespace {

std::unique_ptr<WMember> Make(Usage usage) {
  if (usage == Usage::Column) return std::make_unique<WColumn>();
  return std::make_unique<WBeam>();
}

TEST(CopiedInputs, AreThoseOfTheTable) {
  const Country us(REGION::USA);
  std::set<std::string> byGroups, byDefaults;
  for (const Usage usage : {Usage::Beam, Usage::Column}) {
    BEAM record;
    record.spanCount = 1;
    record.locations = {0, 144};
    DesignGroupRecord group;
    group.kind = usage;
    group.materialName = "Lumber-soft";
    byGroups.merge(FindCopiedInputs([=] { return Make(usage); },
                                    [&](WMember& member) {
                                      MErrorArray log;
                                      SetFromRecord(member, record, group, {},
                                                    [](int) { return std::optional<SupportingRecord>(); }, {}, log, {});
                                    }));
    const WDefaultMembers defaults;
    byDefaults.merge(
        FindCopiedInputs([=] { return Make(usage); }, [&](WMember& member) { defaults.ApplyTo(member, usage); }));
  }
  std::set<std::string> groups = ListCopiedInputs(&CopyRow::byGroups);
  groups.erase("Description");  // a text
  EXPECT_EQ(byGroups, groups);
  EXPECT_EQ(byDefaults, ListCopiedInputs(&CopyRow::byDefaults));
}

}  // namespace
