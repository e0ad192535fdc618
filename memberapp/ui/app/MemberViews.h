#pragma once
// The classes that fill the panes, result frames and dialogs of a document.
// MemberViews.cpp lists them by the kind of the document.
#include <memory>

#include "common/documents/ResultFiles.h"

class CDialogBar;
class CDocTemplate;
class CView;
class WSMemberDoc;

enum class MemberViewRole {
  Input,       // the form with the data of the member
  Loads,       // the form for loads: replaces that of the member, unless the preferences ask for a dialog
  Picture,     // the picture of the member, below or next to the form
  TextResult,  // a report or another text with results
  Summary,     // the page with the design check
  Diagrams,
};
enum class MemberDialogRole { Loads, Details };

// True if documents of this kind have a view for `role`. If they have none, MakeMemberView returns null.
bool HasMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CView> MakeMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CDialogBar> MakeDiagramBar();
// Makes the object that creates documents of concept mode, each with its window and the view of the plan.
std::unique_ptr<CDocTemplate> MakeConceptTemplate();

bool HasMemberDialog(MemberDialogRole role, DocumentKind kind);
// Opens the dialog for `role`. Does nothing if documents of this kind have no such dialog.
void RunMemberDialog(MemberDialogRole role, WSMemberDoc& document);

// The base of views in which the user enters a beam or column. Through these functions, the frame and the document take
// over what was typed before they use the member.
class MemberInputPane {
 public:
  // Takes over what was typed. Returns false if an entry is refused: then the pane stays, and nothing is designed.
  virtual bool CommitEntries() = 0;
  // True if a column's length was typed, but isn't taken over yet.
  virtual bool HasTypedLength() const { return false; }

 protected:
  ~MemberInputPane() = default;
};
