#pragma once
// A design request of another program, in XML, and the answer to it: the same tree, brought up to date, with results.
#include <string>

#include "memberapp/document/MemberContent.h"
#include "platform/data/Xml.h"

class MErrorArray;
struct RunResults;

struct TransferCommand {
  bool silent = false;  // design, answer and end
  DocumentKind kind = DocumentKind::Beam;
  std::string programName, saveFolder, saveFile;
};

// A document that came from a request keeps it as long as it is open.
class TransferFile {
 public:
  TransferFile();                                  // an empty request: the answer then describes the whole member
  explicit TransferFile(const std::string& path);  // throws a SuiteError with the parser's reason

  const TransferCommand& GetCommand() const { return command_; }

  // The settings of the new document. The company lines go to the application's. Whatever cannot be understood goes to
  // the log, with the name of its field, and is left out: a silent run must not design then.
  WSSavedSettings ReadProjectSetup(WSSettings& application, MErrorArray& log) const;
  // The same, and the beam or column.
  MemberContent ReadMember(WSSettings& application, const WDefaultMembers& defaults, MErrorArray& log) const;

  // Where the document of a request that is not silent is saved: always in its "Save folder".
  std::string GetSavePath(const std::string& memberDescription) const;

  // After a run that has results. Throws a FileError.
  void WriteTransferOutput(const std::string& path, const MemberContent& content, const RunResults& results);

 private:
  XmlNode FindSection(const char* name) const;
  XmlNode MakeSection(const char* name);  // the one that is there, else a new one
  void WriteVersionInfo();
  void WriteCommandSection(DocumentKind kind);
  void Save(const std::string& path) const;

  XmlDocument tree_;
  TransferCommand command_;
};
