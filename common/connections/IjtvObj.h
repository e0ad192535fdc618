#pragma once
// What Bindero asks of one connector (bolts, lag screws, ...) of a connection module. All calls come on one thread.
// A file or an archive that fails is a SuiteError, which the host shows.
#include <string>

#include "common/units/Units.h"
#include "platform/core/Module.h"

class CArchive;
class CDC;
class CWnd;
class CWorksheet;
struct CRect;
struct CustomerOptions;

// The ids by which a module's factory makes its connectors.
namespace ConnectorId {
inline constexpr char TimberRivets[] = "{00029451-0000-0000-C000-000000000046}";
inline constexpr char Bolts[] = "{00029452-0000-0000-C000-000000000046}";
inline constexpr char ShearPlates[] = "{00029453-0000-0000-C000-000000000046}";
inline constexpr char LagScrews[] = "{00029486-0000-0000-C000-000000000046}";
}  // namespace ConnectorId

// What the results file holds beyond the design itself; a sum of these.
namespace ConnectionReportOption {
enum : int { AdditionalData = 1, SteelDesign = 2 };
}

struct ConnectorMessage {
  std::string headline, detail;
};

struct ConnectorResultSize {
  int lines = 0;
  int longest = 0;  // characters
};

// The details panels send it to the window in which they stand, after each change that the user makes.
inline constexpr int DetailsChangedCommand = 32890;

class IjtvObj : public IUnknown {
 public:
  // A new connector is given these four in this order, and each again when it changes.
  virtual void SetUnits(UNIT_SYSTEM units) = 0;
  virtual void ReadSettings(const std::string& profilePath) = 0;
  virtual void SetCustomerOptions(const CustomerOptions& options) = 0;
  virtual void SetO86Edition(int year) = 0;

  // False always comes with a design message. The connector copies what it needs of the worksheet.
  virtual bool CheckInput(const CWorksheet& worksheet) = 0;
  // Checks the input, designs and writes the results file, whose name comes back in `path`: the extension is replaced
  // by ".rlt". True where there is a report, also of a design that fails.
  virtual bool Design(std::string& path, const CWorksheet& worksheet, bool lastFailed, int reportOptions) = 0;
  // Both are false without a design.
  virtual bool IsDesignAdequate() const = 0;     // the steel
  virtual bool IsSelectionAdequate() const = 0;  // the wood and the fasteners
  virtual ConnectorMessage GetDesignMessage() const = 0;
  virtual ConnectorResultSize GetResultSize() const = 0;

  virtual std::string GetTitle() const = 0;
  virtual std::string GetDescription() const = 0;   // the kind of fastener: "Bolts"
  virtual void SetCaption(CWnd& window) const = 0;  // gives the window the connector's explanatory text

  // The context is left as it was found.
  virtual void DrawConnection(CDC& dc, CRect area, bool printing) const = 0;
  virtual void DrawPicture(CDC& dc, CRect area) const = 0;
  virtual CRect GetPrintExtent(CDC& dc) const = 0;  // of the printed drawing: logical units, from 0, 0

  // The connector owns the panels and the host the area, whose layout places them. They are destroyed before the area
  // is. `hints` is the status bar.
  virtual void CreateDetailsPanels(CWnd& area, CWnd* hints) = 0;
  virtual void RefreshDetailsPanels() = 0;
  virtual void MoveDetailsPanels() = 0;
  virtual void DestroyDetailsPanels() = 0;

  // The details are what the user has fixed by hand.
  virtual bool IsDesignChanged() = 0;   // since the last design
  virtual bool IsDetailsChanged() = 0;  // since they were last stored or loaded
  virtual bool HasFixedDetails() const = 0;
  virtual bool TransferResultsToDetails() = 0;
  virtual void SerializeDetails(CArchive& archive) = 0;

  virtual bool CanWriteDXF() const = 0;
  virtual bool WriteDXF(const std::string& path, int option) = 0;

  virtual bool IsBoltConnector() const = 0;  // bolts and lag screws
  virtual bool IsLagScrewConnector() const = 0;
  virtual bool GetInputOption() const = 0;      // the sizes of a member are its "Width" and "Thickness"
  virtual bool GetSideLabelOption() const = 0;  // the size of the second member has a unit label
};
