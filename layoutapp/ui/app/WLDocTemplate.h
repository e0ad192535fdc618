#pragma once
#include "platform/ui/Document.h"

class WLDocument;

// The template for buildings. Only one building is open at a time, and it is closed
// only after the next one was read completely.
class WLDocTemplate : public CDocTemplate {
 public:
  WLDocTemplate();
  CDocument* OpenDocumentFile(const std::string& path, bool visible = true) override;

  // Opens the file or, without a path, begins a new building. Returns null, and keeps the open building, if
  // the file could not be read or the user doesn't want to close it. `asCopy`: the building gets no name,
  // and isn't listed among the recent files.
  WLDocument* Replace(const std::string& path, bool visible = true, bool asCopy = false);
};
