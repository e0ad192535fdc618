#pragma once
// Finds the files of pictures under the plan.
#include <functional>
#include <string>

#include "layoutapp/document/LayoutContent.h"

// Returns the present path of the picture: the stored one, or that of a file with this name in the folder
// of the project; empty if neither exists.
std::string FindPictureFile(const WLLevelPicture& picture, const std::string& projectPath);

// Corrects the paths of pictures in an opened building. `ask` lets the user search for a missing file, and returns its
// path or an empty text. Returns true if a path has changed.
bool FindPictures(LayoutContent& content, const std::string& projectPath,
                  const std::function<std::string(int level, const std::string& fileName)>& ask);
