#include "memberapp/ui/app/MemberViews.h"

#include "memberapp/ui/app/WSDocTemplate.h"
#include "memberapp/ui/app/WSMemberDoc.h"
#include "memberapp/ui/diagrams/WSOutputDiagramView.h"
#include "memberapp/ui/input/WSMemberView.h"
#include "memberapp/ui/loads/WSBeamDetailsDlg.h"
#include "memberapp/ui/loads/WSLoadView.h"
#include "memberapp/ui/summary/WSResultsView.h"
#include "platform/ui/Frame.h"

namespace {

template <class View>
std::unique_ptr<CView> Make() {
  return std::make_unique<View>();
}

template <class Dialog>
void RunModal(WSMemberDoc& document) {
  Dialog(document).DoModal();
}

template <class Entry>
struct ByDocumentKind {
  Entry* beam = nullptr;
  Entry* column = nullptr;
  Entry* For(DocumentKind kind) const { return kind == DocumentKind::Column ? column : beam; }
};

// Returns the view classes for a role: first that of beam documents, then that of column documents.
ByDocumentKind<std::unique_ptr<CView>()> Views(MemberViewRole role) {
  switch (role) {
    case MemberViewRole::Input:  // the form with the member's data
      return {Make<WSBeamView>, Make<WSColumnView>};
    case MemberViewRole::Loads:  // the form for loads
      return {Make<WSBeamLoadView>, Make<WSColumnLoadView>};
    case MemberViewRole::Picture:  // the picture of the member and its loads
      return {Make<WSBeamInputDiagramView>, Make<WSColumnInputDiagramView>};
    case MemberViewRole::TextResult:  // the text of a report
      return {Make<WSResultsView>, Make<WSResultsView>};
    case MemberViewRole::Summary:  // the page with the design check
      return {Make<WSGraphicalResultsView>, Make<WSGraphicalResultsView>};
    case MemberViewRole::Diagrams:  // shear, moment and deflection
      return {Make<WSOutputDiagramView>, Make<WSOutputDiagramView>};
  }
  return {};
}

// Returns the dialogs for a role: first that of beam documents, then that of column documents. Each
// dialog tells the document what it has changed.
ByDocumentKind<void(WSMemberDoc&)> Dialogs(MemberDialogRole role) {
  switch (role) {
    case MemberDialogRole::Loads:  // the form for loads
      return {RunModal<WSLoadViewModal>, RunModal<WSLoadViewModal>};
    case MemberDialogRole::Details:  // data that the member's form has no room for
      return {RunModal<WSBeamDetailsDlg>, RunModal<WSColumnDetailsDlg>};
  }
  return {};
}

}  // namespace

std::unique_ptr<CDialogBar> MakeDiagramBar() {
  return std::make_unique<WSOutputDiagramBar>();
}

bool HasMemberView(MemberViewRole role, DocumentKind kind) {
  return Views(role).For(kind) != nullptr;
}

std::unique_ptr<CView> MakeMemberView(MemberViewRole role, DocumentKind kind) {
  return HasMemberView(role, kind) ? Views(role).For(kind)() : nullptr;
}

bool HasMemberDialog(MemberDialogRole role, DocumentKind kind) {
  return Dialogs(role).For(kind) != nullptr;
}

void RunMemberDialog(MemberDialogRole role, WSMemberDoc& document) {
  if (const auto run = Dialogs(role).For(document.GetDocumentKind())) run(document);
}
