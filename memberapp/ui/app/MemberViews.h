#pragma once
// Which class fills which pane, result frame and dialog of a document: the tables stand in MemberViews.cpp.
#include <memory>

#include "common/documents/ResultFiles.h"

class CDialogBar;
class CDocTemplate;
class CView;
class WSMemberDoc;

enum class MemberViewRole {
  Input,       // the form of the member
  Loads,       // takes the form's place, unless the preferences ask for a dialog
  Picture,     // below or beside the two
  TextResult,  // shows the text of WSTextFrame::GetResultFile
  Summary,     // the design check as a page
  Diagrams,
};
enum class MemberDialogRole { Loads, Details };

// Each gives nothing where the table has no row.
bool HasMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CView> MakeMemberView(MemberViewRole role, DocumentKind kind);
std::unique_ptr<CDialogBar> MakeDiagramBar();
std::unique_ptr<CDocTemplate> MakeConceptTemplate();  // a WSDocTemplate whose documents are WSDocuments

bool HasMemberDialog(MemberDialogRole role, DocumentKind kind);
void RunMemberDialog(MemberDialogRole role, WSMemberDoc& document);

// What frame and document ask of the view in the input pane, where it derives from this too.
class MemberInputPane {
 public:
  // Takes over what was typed. False while an entry is refused: the pane stays, and nothing is designed.
  virtual bool CommitEntries() = 0;
  // A column's length is typed but not taken over yet.
  virtual bool HasTypedLength() const { return false; }

 protected:
  ~MemberInputPane() = default;
};
