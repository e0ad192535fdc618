#pragma once
// Beam and column documents on the disk.
#include <optional>
#include <string>

#include "memberapp/document/MemberContent.h"

class MErrorArray;
class MemberWorkspace;

struct OpenedMember {
  MemberContent content;
  bool modified = false;  // converted from an old form: the file itself stays as it was
};

// Reads a file of any version and asks the user what an old one makes necessary; nothing when he cancels. A damaged or
// foreign file throws a SuiteError with the whole message. Materials that the catalogue lacks go to the log.
std::optional<OpenedMember> OpenMemberDocument(const std::string& path, DocumentKind kind,
                                               const MemberWorkspace& workspace, MErrorArray& log);

// Since ASCE 7-10 wind loads are of strength level, and allowable stress design takes 0.6 of them: for those of files
// from before.
float AskFactorForOldWindLoads();

// Throws a SuiteError, also for an extension of another kind; the old file is whole then.
void SaveMemberDocument(MemberContent& content, const std::string& path);
