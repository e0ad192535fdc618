#pragma once
// A design request of another program in XML, and the answer to it: the same tree, updated and with results.
#include <string>
#include <vector>

#include "memberapp/document/MemberContent.h"
#include "platform/data/Xml.h"

class MErrorArray;
struct RunResults;
struct TransferLog;

struct TransferCommand {
  bool silent = false;  // true: the program designs the member, writes the answer and ends
  DocumentKind kind = DocumentKind::Beam;
  std::string programName, saveFolder, saveFile;
};

// Reads a design request, and writes the answer. A document that was made from a request keeps this object as long as
// it is open, because each answer also contains parts of the request.
class TransferFile {
 public:
  TransferFile();  // makes an answer without a request, which describes the whole member
  explicit TransferFile(const std::string& path);  // reads the request; throws a SuiteError with the parser's reason

  const TransferCommand& GetCommand() const { return command_; }

  // Returns the settings for the document that is made from the request. Stores the name and address of the user's
  // company in `application`. Leaves out fields that can't be understood, and logs their names. If the program runs
  // without a window, it must then not design the member.
  WSSavedSettings ReadProjectSetup(WSSettings& application, TransferLog& log) const;
  // Reads the settings like ReadProjectSetup, and returns the content with the beam or column. Keeps the messages about
  // doubtful fields, such as fields without effect, in this object. WriteTransferOutput repeats them in the answer,
  // since the program that sent the request may show its user only the answer.
  MemberContent ReadMember(WSSettings& application, const WDefaultMembers& defaults, MErrorArray& log);

  // Returns where to save the document that the program opens in its window for a request:
  // always in the "Save folder" of the request.
  std::string GetSavePath(const std::string& memberDescription) const;

  // Writes the answer after a run that has results. `notice`: why the results are outdated; empty if they are current.
  // Throws a FileError.
  void WriteTransferOutput(const std::string& path, const MemberContent& content, const RunResults& results,
                           const std::string& notice = {});

 private:
  XmlNode FindSection(const char* name) const;
  XmlNode MakeSection(const char* name);  // finds the XML element with this name, or adds it
  void WriteVersionInfo();
  void WriteCommandSection(DocumentKind kind);
  void Save(const std::string& path) const;

  XmlDocument tree_;
  TransferCommand command_;
  std::vector<std::string> doubts_;  // messages about doubtful fields of the request
};
