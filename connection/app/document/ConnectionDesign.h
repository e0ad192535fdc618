#pragma once
// One connection as a document holds it, without windows: what was chosen, the members, and the last design.
#include <memory>
#include <string>
#include <vector>

#include "common/connections/CWorksheet.h"
#include "connection/app/document/MemberLayout.h"
#include "connection/app/hosting/BinderoSettings.h"
#include "connection/app/hosting/ConnectorHost.h"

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
  std::string GetConnectorName() const;  // as the catalogue has it

  // Another topology begins with new members; another connector keeps them. One that no module makes is not chosen.
  void Choose(const ConnectionChoice& choice);
  bool WouldLoseInput(const ConnectionChoice& choice) const;

  CWorksheet& GetWorksheet() { return *worksheet_; }
  const CWorksheet& GetWorksheet() const { return *worksheet_; }
  const MemberLayout& GetLayout() const { return layout_; }
  // After every change of the input: for each member whether its input is complete, and what is missing, if anything.
  void SetInputState(std::vector<uint8_t> memberFlags, ConnectorMessage missing);

  DesignState GetState() const { return state_; }
  bool IsDesigned() const { return state_ == DesignState::Designed; }
  bool IsAdequate() const;
  const ConnectorMessage& GetMessage() const { return message_; }  // why there is no design
  void MarkOutOfDate();
  bool HasNewDetails() const;  // the input is complete, and the details are no longer those of the last run
  // Designs unless the results are those of the present input; true when it did. They are written beside the document.
  bool UpdateDesign(const std::string& documentPath);
  // After a document was saved: beside it then stand the results of what is in it, or none.
  void RenewResults(const std::string& documentPath);
  static bool HasResultsBeside(const std::string& documentPath);
  const std::string& GetResultsPath() const { return resultsPath_; }
  const std::vector<std::string>& GetResultLines() const { return resultLines_; }

  // The document's file. Loading needs a new object, throws a SuiteError, and gives the file's unit system.
  void Store(CArchive& archive);
  UNIT_SYSTEM Load(CArchive& archive);

 private:
  // What a file says of a connector that no module makes here. Saving writes it back, unless another was chosen.
  struct AbsentConnector {
    std::string classId, interfaceId;
    std::vector<uint8_t> details;
  };

  void NewWorksheet();
  void BeginTopology(const ConnectionChoice& choice);
  void CreateMembers();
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
  ConnectorMessage message_;
  std::string resultsPath_;
  std::vector<std::string> resultLines_;
};

// What the user is told of a connector's refusal.
ConnectorMessage ExplainRefusal(ConnectorMessage message, const std::string& connectorName);
