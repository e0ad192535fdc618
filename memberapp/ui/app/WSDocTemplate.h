#pragma once
#include "common/documents/ResultFiles.h"
#include "platform/ui/Document.h"

class WSDocument;

// Creates the documents of one kind. A document gets its frame only after it is filled, so that a file which is
// refused leaves the windows as they were.
class WSDocTemplate : public CDocTemplate {
 public:
  WSDocTemplate(DocumentKind kind, int menu, MakeDocument document, MakeFrame frame, MakeView view = {});

  DocumentKind GetDocumentKind() const { return kind_; }
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;
  // Opens a file in a new document. `makeRoom` is called after the file was read, and closes other documents. If it
  // returns false, the new document isn't opened either, and the result is null.
  WSDocument* OpenInPlace(const std::string& path, const std::function<bool(const WSDocument& made)>& makeRoom,
                          bool visible = true);
  int MatchDocType(const std::string& path) const override;
  // Creates a document, which `fill` may change before it is shown. If `fill` returns false, the result is null.
  WSDocument* NewDocument(const std::function<bool(WSDocument&)>& fill = {}, bool visible = true);

 private:
  WSDocument* CreateAndShow(const std::function<bool(WSDocument&)>& fill, bool visible);

  DocumentKind kind_;
  int untitled_ = 0;
};
