#pragma once
// The classes that fill the panes, result frames and dialogs of a document. The tables are in MemberViews.cpp.
#include <memory>

#include "common/documents/ResultFiles.h"

class CDialogBar;
class CDocTemplate;
class CView;
class WSMemberDoc;

enum class MemberViewRole {
  Input,       // the form of the member
  Loads,       // replaces the form, unless the preferences ask for a dialog
  Picture,     // below or next to the form or the loads
  TextResult,  // shows the text of WSTextFrame::GetResultFile
  Summary,     // the design check as a page
  Diagrams,
};
enum class MemberDialogRole { Loads, Details };

// True if documents of this kind have a view for `role`. If they have none, MakeMemberView returns null.
bool HasMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CView> MakeMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CDialogBar> MakeDiagramBar();
std::unique_ptr<CDocTemplate> MakeConceptTemplate();  // a WSDocTemplate whose documents are WSDocuments

bool HasMemberDialog(MemberDialogRole role, DocumentKind kind);
// Does nothing if documents of this kind have no dialog for `role`.
void RunMemberDialog(MemberDialogRole role, WSMemberDoc& document);

// The base of views that can fill the input pane of a beam or column document. The
// frame and the document call these functions.
class MemberInputPane {
 public:
  // Takes over what was typed. Returns false if an entry is refused: then the pane stays, and nothing is designed.
  virtual bool CommitEntries() = 0;
  // True if a column's length was typed, but isn't taken over yet.
  virtual bool HasTypedLength() const { return false; }

 protected:
  ~MemberInputPane() = default;
};
