#pragma once
// Checks the names of the fields in a request; each section has a list of them. Without this check, a field that is
// misspelt or misplaced would leave the member with its default, and nobody would notice.
#include <string>
#include <vector>

#include "platform/data/Xml.h"

struct TransferLog;

std::vector<std::string> GetTransferKeys(const std::string& section);
// True if a section, or an element such as Support, may have a field with this key.
bool IsTransferKey(const std::string& section, const std::string& key);

// Checks a section with the supports or loads in it. Refuses a field that occurs twice with different values. Returns
// the names that have no effect, so that the user is told: callers may send them for their own programs.
std::vector<std::string> CheckTransferKeys(XmlNode section, TransferLog& log);
