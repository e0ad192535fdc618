#pragma once
// Opens and saves beam and column documents.
#include <optional>
#include <string>

#include "memberapp/document/MemberContent.h"

class MErrorArray;
class MemberWorkspace;

struct OpenedMember {
  MemberContent content;
  bool modified = false;  // converted from an old format; the file itself hasn't changed
};

// Opens a file of any version, and asks the user about old data if necessary; returns nothing if the user
// cancels. Throws a SuiteError with a complete message if the file is damaged or of another kind. Materials that
// the catalogue lacks are reported in `log`.
std::optional<OpenedMember> OpenMemberDocument(const std::string& path, DocumentKind kind,
                                               const MemberWorkspace& workspace, MErrorArray& log);

// Asks the user whether the wind loads of an older file have to be increased to strength level, and
// returns the factor for them: 1 / 0.6 or 1. Since ASCE 7-10 wind loads are at strength level, and
// allowable stress design uses 0.6 of them.
float AskFactorForOldWindLoads();

// Saves the beam or column. Throws a SuiteError if that fails, or if the path has the extension of another kind of
// document. The old file then stays as it was.
void SaveMemberDocument(MemberContent& content, const std::string& path);
