#pragma once
// One connection as a document holds it, without any window: the topology and connector that were
// chosen, the members, and the last design.
#include <memory>
#include <string>
#include <vector>

#include "common/connections/CWorksheet.h"
#include "connection/app/document/MemberLayout.h"
#include "connection/app/hosting/BinderoSettings.h"
#include "connection/app/hosting/ConnectorHost.h"
#include "platform/core/File.h"

enum class DesignState {
  Incomplete,  // no connector, or input is missing
  OutOfDate,
  Refused,   // the connector cannot design this input
  Designed,  // there are results; they may say that the connection fails
};

class ConnectionDesign {
 public:
  explicit ConnectionDesign(const BinderoSettings& settings);

  const BinderoSettings& GetSettings() const { return settings_; }
  const ConnectionChoice& GetChoice() const { return choice_; }
  const CTopologyDefn* GetTopology() const { return settings_.catalogue.GetTopology(choice_); }
  const ConnectorHost& GetHost() const { return host_; }
  IjtvObj* GetConnector() const { return host_.GetConnectorObject(choice_.connectorIndex); }
  std::string GetConnectorName() const;  // name in the catalogue; empty without a connector

  // Sets the topology and the connector. Another topology begins with new members, another connector keeps the members.
  // A connector that no module can create isn't chosen.
  void Choose(const ConnectionChoice& choice);
  bool WouldLoseInput(const ConnectionChoice& choice) const;

  CWorksheet& GetWorksheet() { return *worksheet_; }
  const CWorksheet& GetWorksheet() const { return *worksheet_; }
  const MemberLayout& GetLayout() const { return layout_; }
  // Stores whether the input is complete, and marks the last design as outdated. Has to be called after every change
  // of the input. `memberFlags`: for each member, whether its input is complete. `missing`: the message about
  // missing input, empty if nothing is missing.
  void SetInputState(std::vector<uint8_t> memberFlags, ConnectorMessage missing);

  DesignState GetState() const { return state_; }
  bool IsDesigned() const { return state_ == DesignState::Designed; }
  bool IsAdequate() const;
  const ConnectorMessage& GetMessage() const { return message_; }  // returns why there is no design
  void MarkOutOfDate();
  // True if the input is complete, but the user has changed details of the fasteners since the last design.
  bool HasNewDetails() const;
  // True if the materials database of a member was written since the last design.
  bool HaveMaterialsChanged() const { return StampMaterials() != materials_; }
  // Designs the connection, unless input is missing or the results are up to date, and returns whether it did. The
  // results are written to a file next to the document.
  bool UpdateDesign(const std::string& documentPath);
  // Writes the results file next to a document that was just saved, or removes the old one if the connection cannot be
  // designed. Has to be called after each saving.
  void RenewResults(const std::string& documentPath);
  static bool HasResultsBeside(const std::string& documentPath);
  const std::string& GetResultsPath() const { return resultsPath_; }
  const std::vector<std::string>& GetResultLines() const { return resultLines_; }

  // Store writes the connection to its file, and Load reads it. Load needs a new object, and returns the unit system of
  // the file. It throws a SuiteError if the file cannot be read.
  void Store(CArchive& archive);
  UNIT_SYSTEM Load(CArchive& archive);

 private:
  // Data of a connector that the file names but no module can create here. They are saved unchanged,
  // unless the user chooses another connector.
  struct AbsentConnector {
    std::string classId, interfaceId;
    std::vector<uint8_t> details;
  };

  void NewWorksheet();
  void BeginTopology(const ConnectionChoice& choice);
  void CreateMembers();
  bool IsUpToDate() const;
  std::vector<FileStamp> StampMaterials() const;
  bool RunDesign(const std::string& documentPath);
  void LoadResults();

  const BinderoSettings& settings_;
  ConnectionChoice choice_;
  ConnectorHost host_;
  AbsentConnector absent_;
  std::unique_ptr<CWorksheet> worksheet_;
  MemberLayout layout_;
  std::vector<uint8_t> memberFlags_;
  DesignState state_ = DesignState::Incomplete;
  bool lastDesignFailed_ = false;
  std::vector<FileStamp> materials_;  // the state of the members' databases at the last design
  ConnectorMessage message_;
  std::string resultsPath_;
  std::vector<std::string> resultLines_;
};

// Returns the message that the user gets if a connector refuses to design.
ConnectorMessage ExplainRefusal(ConnectorMessage message, const std::string& connectorName);
