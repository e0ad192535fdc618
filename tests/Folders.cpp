#include "tests/Folders.h"

std::string SourcePath(const std::string& below) {
  return SOURCE_DIR "/" + below;
}

std::string BuildPath(const std::string& below) {
  return BINARY_DIR "/" + below;
}
