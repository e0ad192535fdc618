#pragma once
// The file for the answer to a request. Its name is known beforehand, so that others who can write to the folder may
// have put a link there. Only the link is then removed or replaced, never the file to which it leads.
#include <string>

void SaveAnswer(const std::string& path, const std::string& text);  // saves the answer, or throws a FileError
// Removes the answer to an earlier request. Doesn't remove devices such as /dev/stdout or links to them. Doesn't remove
// the file `request` either: a caller may use the same file for the request and its answer.
void RemoveAnswer(const std::string& path, const std::string& request = "");
