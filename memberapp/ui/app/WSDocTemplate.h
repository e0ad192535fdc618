#pragma once
#include "common/documents/ResultFiles.h"
#include "platform/ui/Document.h"

class WSDocument;

// Makes the documents of one kind. A document gets its frame only when it is filled, so that a file that is refused
// leaves the windows as they were.
class WSDocTemplate : public CDocTemplate {
 public:
  WSDocTemplate(DocumentKind kind, int menu, MakeDocument document, MakeFrame frame, MakeView view = {});

  DocumentKind GetDocumentKind() const { return kind_; }
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
  // `makeRoom` closes what is open, once the file has been read; null when that says false.
  WSDocument* OpenInPlace(const std::string& path, const std::function<bool(const WSDocument& made)>& makeRoom,
                          bool visible = true);
  int MatchDocType(const std::string& path) const override;
  // A new document that `fill` changes before it is shown; null when that says false.
  WSDocument* NewDocument(const std::function<bool(WSDocument&)>& fill = {}, bool visible = true);

 private:
  WSDocument* CreateAndShow(const std::function<bool(WSDocument&)>& fill, bool visible);

  DocumentKind kind_;
  int untitled_ = 0;
};
