#pragma once
// A connector as Bindero uses it: the calculation with its results file, drawing and details panel.
#include <memory>

#include "common/connections/IjtvObj.h"
#include "connection/module/host/IConnector.h"

class DetailsPanel;

// Implements QueryInterface for an object with one interface in addition to IUnknown.
ModuleResult AnswerInterface(IUnknown& self, std::string_view ownId, std::string_view id, IUnknown*& object);

class CjtvObj final : public CountedObject<IjtvObj> {
 public:
  explicit CjtvObj(const ConnectorKind& kind);
  ModuleResult QueryInterface(std::string_view id, IUnknown*& object) override;

  void SetUnits(UNIT_SYSTEM units) override;
  void ReadSettings(const std::string& profilePath) override;
  void SetCustomerOptions(const CustomerOptions&) override {}  // connections are designed alike for all customers
  void SetO86Edition(int year) override { connector_.SetO86Edition(year); }

  bool CheckInput(const CWorksheet& worksheet) override;
  bool Design(std::string& path, const CWorksheet& worksheet, bool lastFailed, int reportOptions) override;
  bool IsDesignAdequate() const override { return connector_.IsDesignAdequate(); }
  bool IsSelectionAdequate() const override { return connector_.IsSelectionAdequate(); }
  ConnectorMessage GetDesignMessage() const override;
  ConnectorResultSize GetResultSize() const override { return resultSize_; }

  std::string GetTitle() const override { return ModuleText(connector_.kind.title); }
  std::string GetDescription() const override { return ModuleText(connector_.kind.description); }
  void SetCaption(CWnd& window) const override;

  void DrawConnection(CDC& dc, CRect area, bool printing) const override;
  void DrawPicture(CDC& dc, CRect area) const override;
  CRect GetPrintExtent(CDC& dc) const override;

  void CreateDetailsPanels(CWnd& area, CWnd* hints) override;
  void RefreshDetailsPanels() override;
  void MoveDetailsPanels() override {}  // nothing to do: the form's layout moves the panels
  void DestroyDetailsPanels() override;

  bool IsDesignChanged() override { return connector_.IsDesignChanged(); }
  bool IsDetailsChanged() override { return connector_.IsDetailsChanged(); }
  bool HasFixedDetails() const override { return connector_.HasFixedDetails(); }
  bool TransferResultsToDetails() override;
  void SerializeDetails(CArchive& archive) override;

  bool CanWriteDXF() const override { return false; }
  bool WriteDXF(const std::string&, int) override { return false; }

  bool IsBoltConnector() const override {
    return connector_.kind.fastener == JointFastener::Bolt || IsLagScrewConnector();
  }
  bool IsLagScrewConnector() const override { return connector_.kind.fastener == JointFastener::LagScrew; }
  bool GetInputOption() const override { return false; }
  bool GetSideLabelOption() const override { return false; }
  bool NeedsFasteningAtTop() const override { return connector_.NeedsFasteningAtTop(); }
  bool NeedsReinforcedGirder() const override { return connector_.NeedsReinforcedGirder(); }
  bool NeedsShearCheckOfPurlin() const override { return connector_.NeedsShearCheckOfPurlin(); }
  bool NeedsBackingPlate() const override { return connector_.NeedsBackingPlate(); }

 private:
  ~CjtvObj() override;
  void ShowDetails();

  IConnector connector_;
  JointRefusal refusal_;  // why the last check or design was refused; empty if it wasn't
  ConnectorResultSize resultSize_;
  std::unique_ptr<DetailsPanel> panel_;
};
