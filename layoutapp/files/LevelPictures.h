#pragma once
// The files of the pictures below the plan.
#include <functional>
#include <string>

#include "layoutapp/document/LayoutContent.h"

// Where the picture lies now: as named, or beside the project that it came with. Empty when it is in neither place.
std::string FindPictureFile(const WLLevelPicture& picture, const std::string& projectPath);

// Mends the names of an opened building's pictures that no longer lead to a file. `ask` offers a search for one that
// was not found, and answers with a path, or nothing. True when a name has changed.
bool FindPictures(LayoutContent& content, const std::string& projectPath,
                  const std::function<std::string(int level, const std::string& fileName)>& ask);
