#include "memberapp/concept/ConceptContent.h"

#include "common/units/UnitConversion.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/document/MemberContent.h"

ConceptContent MakeNewConcept(const WSSettings& application, const WDefaultMembers& defaults,
                              const ConceptViewOptions& viewOptions) {
  const AppliedSettings units(application);
  ConceptContent content;
  content.settings = application.GetSaved();
  content.guid = MakeDocumentGuid();
  content.view.options = viewOptions;
  content.view.frame.xMax = viewOptions.WorkAreaX;
  content.view.frame.yMax = viewOptions.WorkAreaY;
  content.plan.levels = {IsMetric() ? ToInternalLength(3, Metric, Scale::Metre)
                                    : ToInternalLength(10, Imperial, Scale::Foot)};
  CreateDefaultDesignGroups(content.plan, application, defaults);
  return content;
}
