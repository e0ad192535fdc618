#pragma once
// The file that the answer to a request is written to. Its name is known beforehand, so that others who can write to
// the folder may have put a link there. Only the link is then removed or replaced, never the file that it leads to.
#include <string>

void SaveAnswer(const std::string& path, const std::string& text);  // throws a FileError
// Removes the answer to an earlier request. Devices such as /dev/stdout stay, and so do links to them and `request`,
// which may be its own answer.
void RemoveAnswer(const std::string& path, const std::string& request = "");
