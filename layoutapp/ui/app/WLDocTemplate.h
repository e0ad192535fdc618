#pragma once
#include "platform/ui/Document.h"

class WLDocument;

// Buildings: one is open at a time. Its place is taken only when the other one is there, whole.
class WLDocTemplate : public CDocTemplate {
 public:
  WLDocTemplate();
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;

  // Opens the file, or begins a new building without a path. Null, and the open one stays, when the file could not be
  // read, or the user keeps the one that is open.
  // `asCopy`: it gets no name, and is not kept among the recent files.
  WLDocument* Replace(const std::string& path, bool visible = true, bool asCopy = false);
};
