#pragma once
// The names of all fields that a request may hold, by section. One that is misspelt or misplaced would leave a member
// with its default, unseen.
#include <string>

#include "platform/data/Xml.h"

class MErrorArray;

// Checks a section with the supports or loads in it. A field that stands twice with unlike values is refused. Names
// that count for nothing come back, for the user to be told: callers may send them for a program of their own.
std::vector<std::string> CheckTransferKeys(XmlNode section, MErrorArray& log);
