#include "memberapp/choices/loads/LoadInput.h"

#include <algorithm>

#include "common/settings/WSSettings.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/Errors.h"
#include "platform/core/Text.h"

bool LoadDraft::IsUntaken() const {
  const bool typed = !entry.texts[EntryField::FirstValue].empty() || !entry.texts[EntryField::FirstLocation].empty();
  return typed && entry != taken;
}

std::span<const LoadSubject* const> GetLoadSubjects() {
  static const LoadSubject* const subjects[] = {&LoadEntryRow, &LoadList, &LoadOptions, &CodeLoadOptions,
                                                &ColumnLoadOptions};
  return subjects;
}

FieldStates DescribeLoadFields(const LoadInput& input) {
  FieldStates fields;
  for (const LoadSubject* subject : GetLoadSubjects())
    std::ranges::move(subject->describe(input), std::back_inserter(fields));
  return fields;
}

Refusal EnterLoadField(LoadInput& input, const FieldEntry& entry) {
  for (const LoadSubject* subject : GetLoadSubjects())
    if (FindField(subject->describe(input), entry.control)) return subject->apply(input, entry);
  throw SuiteError(Format("The load input has no control %d", entry.control));
}

void OpenLoadPage(LoadInput& input) {
  SyncConcentratedLiveLoad(input);
  if (LimitLoadedFaceAndTell(input)) {
    UpdateEccentricities(input);
    input.modified = true;
  }
  SyncSelection(input);
}
