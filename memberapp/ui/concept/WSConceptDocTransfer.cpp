// Opens the selected member of the plan, with its loads, in a beam or column document of its own.
#include <algorithm>

#include "common/errors/MError.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/editor/PlanTexts.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/ui/app/WSApp.h"
#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/concept/ConceptDialogs.h"
#include "memberapp/ui/concept/WSConceptDoc.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// By PlanItemKind: the kind of document that opens the item, and the texts that name the item.
constexpr struct {
  DocumentKind target;
  int one, several, cannotBeTransferred;
} Kinds[] = {{DocumentKind::Column, PlanText::Column, PlanText::Columns, PlanText::AskWithoutColumn},
             {DocumentKind::Column, PlanText::Wall, PlanText::Columns, PlanText::AskWithoutWall},
             {DocumentKind::Beam, PlanText::Beam, PlanText::Beam, PlanText::AskWithoutBeam},
             {DocumentKind::Beam, PlanText::Joist, PlanText::Joists, PlanText::AskWithoutJoist},
             {DocumentKind::None, PlanText::Load, PlanText::Loads, 0}};

const auto& RowOf(PlanItem item) {
  return Kinds[static_cast<size_t>(item.kind)];
}

bool Confirm(const std::string& question, Buttons buttons = Buttons::OkCancel) {
  const Answer answer = AskUser({question, Severity::Question, buttons});
  return answer == Answer::Ok || answer == Answer::Yes;
}

// Returns the title for a member's document. It is also offered as a file name, where "A/1-2" would lose its "A/".
std::string MakeTitle(std::string memberName) {
  std::ranges::replace_if(
      memberName, [](char c) { return c == '/' || c == '\\' || c == ':'; }, '-');
  return memberName;
}

}  // namespace

void WSConceptDoc::SwitchModes() {
  const std::vector<PlanItem> items = editor_.GetSelectedItems();
  const bool vertical = items.size() == 1 && RowOf(items[0]).target == DocumentKind::Column;
  TransferTo(vertical ? DocumentKind::Column : DocumentKind::Beam);
}

void WSConceptDoc::TransferTo(DocumentKind target) {
  if (!CommitInput()) return;
  const std::vector<PlanItem> items = editor_.GetSelectedItems();
  if (items.size() == 1 && RowOf(items[0]).target == target)
    TransferMember(items[0], target);
  else if (items.empty() || ConfirmLeavingSelection(target))
    SwitchToMode(target);
}

bool WSConceptDoc::ConfirmLeavingSelection(DocumentKind target) const {
  const auto& row = RowOf(editor_.GetSelectedItems().front());
  if (row.target == target) return Confirm(FormatNumbered(LoadText(PlanText::AskMoreThanOne), Trim(LoadText(row.one))));
  const int mode = target == DocumentKind::Beam ? PlanText::Beam : PlanText::Column;
  return Confirm(FormatNumbered(LoadText(PlanText::AskCannotCopy), LoadText(row.several), LoadText(mode)));
}

TakeOverOptions WSConceptDoc::AskTakeOverOptions(PlanItem member) {
  TakeOverOptions options;
  if (RowOf(member).target != DocumentKind::Beam) return options;
  if (member.kind == PlanItemKind::JoistArea && content_.plan.joistAreas[member.slot].cornerCount == 4) {
    WSJoistSelectionDlg dialog(content_.plan, content_.plan.joistAreas[member.slot]);
    dialog.DoModal();
    options.side = dialog.GetSide();
  }
  return options;
}

void WSConceptDoc::TransferMember(PlanItem member, DocumentKind target) {
  const DesignGroupRecord& group = content_.plan.groups[content_.plan.GetGroup(member)];
  if (!group.designed) {
    if (Confirm(FormatNumbered(LoadText(PlanText::AskNotDesigned), group.name))) SwitchToMode(target);
    return;
  }
  WSApp::Get().FollowMaterials();
  if (const std::string missing = CheckGroupMaterials(content_.plan); !missing.empty()) return TellUser(missing);
  if (const std::string obstacle = FindRunObstacle(content_); !obstacle.empty()) {
    TellUser(obstacle);
    if (Confirm(LoadText(RowOf(member).cannotBeTransferred), Buttons::YesNo)) SwitchToMode(target);
    return;
  }
  TakeOverOptions options = AskTakeOverOptions(member);
  WSProgressDlg progress;
  options.takesInnerJoist = [&](const std::string& question) {
    progress.Close();
    return Confirm(question, Buttons::YesNo);
  };
  MErrorArray log;
  const std::optional<MemberContent> taken =
      TakeOverMember(content_, WSApp::Get().GetSettings(), member, options, log, progress.AsCallback());
  progress.Close();
  WSApp::Get().GetWorkspace().DropToldNotices(log);
  log.ShowAndEmpty();
  if (!taken) return;
  const std::string name = content_.plan.GetName(member), mark = GetDesignMark(*taken, WSApp::Get().GetSettings());
  const auto linkToPlan = [&](WSMemberDoc& document) {
    document.conceptPlan = number_;
    document.planMark = MarkDesign();
    document.SetPlanChanged(false);
  };
  // Number of open documents that have this member as it was before the plan changed.
  int earlier = 0;
  for (WSDocument* open : WSApp::Get().GetDocuments(target)) {
    auto& document = static_cast<WSMemberDoc&>(*open);
    if (document.conceptMember == name && document.conceptMark == mark) {
      linkToPlan(document);
      return open->ActivateInputFrame();
    }
    earlier += document.conceptMember == name;
  }
  WSApp::Get().FindTemplate(target)->NewDocument([&](WSDocument& made) {
    auto& document = static_cast<WSMemberDoc&>(made);
    document.GetContent() = *taken;
    document.conceptMember = name;
    document.conceptMark = mark;
    linkToPlan(document);
    made.SetTitle(MakeTitle(name) + (earlier > 0 ? Format(" (%d)", earlier + 1) : ""));
    made.SetModifiedFlag();
    return true;
  });
}
