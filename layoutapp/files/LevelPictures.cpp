#include "layoutapp/files/LevelPictures.h"

#include <map>

#include "platform/core/Path.h"

std::string FindPictureFile(const WLLevelPicture& picture, const std::string& projectPath) {
  const std::string named = NormalPath(picture.fileName);
  if (std::string found = FindPath(named); !found.empty()) return found;
  return FindPath(JoinPath(GetFolder(projectPath), GetFileName(named)));
}

bool FindPictures(LayoutContent& content, const std::string& projectPath,
                  const std::function<std::string(int, const std::string&)>& ask) {
  bool changed = false;
  std::map<std::string, std::string> found;  // paths that were found, since several levels often have the same picture
  for (size_t i = 0; i < content.pictures.size(); ++i) {
    WLLevelPicture& picture = content.pictures[i];
    if (!picture.IsGiven()) continue;
    const auto [known, isNew] = found.try_emplace(picture.fileName);
    std::string& path = known->second;
    if (isNew) path = FindPictureFile(picture, projectPath);
    if (isNew && path.empty()) path = ask(static_cast<int>(i) + 1, picture.fileName);
    if (path.empty() || path == picture.fileName) continue;
    picture.fileName = path;
    changed = true;
  }
  return changed;
}
