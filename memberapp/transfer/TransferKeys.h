#pragma once
// Checks the names of the fields in a request. Each XML element, such as BeamView or Load, has a list of the
// fields that it may have. Without this check, a field that is misspelt or misplaced would leave the member
// with its default, and nobody would notice.
#include <string>
#include <vector>

#include "platform/data/Xml.h"

struct TransferLog;

std::vector<std::string> GetTransferKeys(const std::string& section);
// True if the XML element with this name, such as BeamLoading or Support, may have a field with this key.
bool IsTransferKey(const std::string& section, const std::string& key);

// Checks the fields of an XML element such as BeamLoading, and of the supports or loads in it. Refuses a field that
// occurs twice with different values. Returns the names of fields that the program doesn't know. The user is told about
// them, but the request isn't refused: other programs may add fields for their own use.
std::vector<std::string> CheckTransferKeys(XmlNode section, TransferLog& log);
