#include "platform/ui/FileType.h"

#include <QMimeDatabase>

#include "platform/ui/qt/Toolkit.h"

bool IsTextForDesktop(const std::string& path) {
  return QMimeDatabase().mimeTypeForFile(Q(path)).inherits("text/plain");
}
