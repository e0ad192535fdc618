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

// If the tables have no entry, these functions return false or null, or do nothing.
bool HasMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CView> MakeMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CDialogBar> MakeDiagramBar();
std::unique_ptr<CDocTemplate> MakeConceptTemplate();  // a WSDocTemplate whose documents are WSDocuments

bool HasMemberDialog(MemberDialogRole role, DocumentKind kind);
void RunMemberDialog(MemberDialogRole role, WSMemberDoc& document);

// Functions that frame and document call in the view of the input pane, if that view derives from this class.
class MemberInputPane {
 public:
  // Takes over what was typed. Returns false if an entry is refused: then the pane stays, and nothing is designed.
  virtual bool CommitEntries() = 0;
  // True if a column's length was typed, but isn't taken over yet.
  virtual bool HasTypedLength() const { return false; }

 protected:
  ~MemberInputPane() = default;
};
