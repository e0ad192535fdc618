#pragma once
// The interface between Bindero and one connector (bolts, lag screws, ...) of a connection module. All calls come from
// one thread. Errors in files and archives are thrown as SuiteError, which Bindero shows.
#include <string>

#include "common/units/Units.h"
#include "platform/core/Module.h"

class CArchive;
class CDC;
class CWnd;
class CWorksheet;
struct CRect;
struct CustomerOptions;

// The ids for which a module's factory makes its connectors.
namespace ConnectorId {
inline constexpr char TimberRivets[] = "{00029451-0000-0000-C000-000000000046}";
inline constexpr char Bolts[] = "{00029452-0000-0000-C000-000000000046}";
inline constexpr char ShearPlates[] = "{00029453-0000-0000-C000-000000000046}";
inline constexpr char LagScrews[] = "{00029486-0000-0000-C000-000000000046}";
}  // namespace ConnectorId

// Optional contents of the results file. To get both, add these values.
namespace ConnectionReportOption {
enum : int { AdditionalData = 1, SteelDesign = 2 };
}

struct ConnectorMessage {
  std::string headline, detail;
};

struct ConnectorResultSize {
  int lines = 0;
  int longest = 0;  // characters in the longest line of the results
};

// The command that the details panels send to their window after each change by the user.
inline constexpr int DetailsChangedCommand = 32890;

class IjtvObj : public IUnknown {
 public:
  // A new connector gets the next four calls in this order. Each one is repeated when its data change.
  virtual void SetUnits(UNIT_SYSTEM units) = 0;
  virtual void ReadSettings(const std::string& profilePath) = 0;
  virtual void SetCustomerOptions(const CustomerOptions& options) = 0;
  virtual void SetO86Edition(int year) = 0;

  // True if the connection can be designed. If not, GetDesignMessage returns the reason. The connector copies
  // the data that it needs from the worksheet.
  virtual bool CheckInput(const CWorksheet& worksheet) = 0;
  // Checks the input, designs, and writes the results file. `path`: its extension is replaced by .rlt, and the new path
  // is returned. Returns true if there is a report, even if the design fails.
  virtual bool Design(std::string& path, const CWorksheet& worksheet, bool lastFailed, int reportOptions) = 0;
  // Both functions return false without a design. A connection passes if both return true: IsDesignAdequate if its
  // steel plates are strong enough, IsSelectionAdequate if its wood and fasteners are.
  virtual bool IsDesignAdequate() const = 0;
  virtual bool IsSelectionAdequate() const = 0;
  virtual ConnectorMessage GetDesignMessage() const = 0;
  virtual ConnectorResultSize GetResultSize() const = 0;

  virtual std::string GetTitle() const = 0;
  virtual std::string GetDescription() const = 0;   // the kind of fastener, such as Bolts
  virtual void SetCaption(CWnd& window) const = 0;  // shows the connector's explanation in this window

  // Draw the designed connection, or a picture of this kind of connection. Both functions
  // restore the state of the device context.
  virtual void DrawConnection(CDC& dc, CRect area, bool printing) const = 0;
  virtual void DrawPicture(CDC& dc, CRect area) const = 0;
  virtual CRect GetPrintExtent(CDC& dc) const = 0;  // size of the printed drawing in logical units, from 0, 0

  // Creates the panels in which the user can fix details of the connection. The connector owns the panels.
  // Bindero owns their parent window `area`, arranges the panels in it, and calls DestroyDetailsPanels before it
  // destroys the window. `hints`: the status bar.
  virtual void CreateDetailsPanels(CWnd& area, CWnd* hints) = 0;
  virtual void RefreshDetailsPanels() = 0;
  virtual void MoveDetailsPanels() = 0;
  virtual void DestroyDetailsPanels() = 0;

  // Details are the values that the user has fixed, such as the diameter of the bolts. IsDesignChanged: true if details
  // have changed since the last design. IsDetailsChanged: true if they have changed since they were stored or loaded.
  virtual bool IsDesignChanged() = 0;
  virtual bool IsDetailsChanged() = 0;
  virtual bool HasFixedDetails() const = 0;
  virtual bool TransferResultsToDetails() = 0;
  virtual void SerializeDetails(CArchive& archive) = 0;

  virtual bool CanWriteDXF() const = 0;
  virtual bool WriteDXF(const std::string& path, int option) = 0;

  virtual bool IsBoltConnector() const = 0;  // bolts and lag screws
  virtual bool IsLagScrewConnector() const = 0;
  virtual bool GetInputOption() const = 0;      // true: a member's sizes are called Width and Thickness
  virtual bool GetSideLabelOption() const = 0;  // true: the size of the second member has a unit label

  // True if a design that passes holds only with fasteners at its top that the user still has to design.
  virtual bool NeedsFasteningAtTop() const { return false; }
  // True if a design that passes holds only if the user reinforces the girder.
  virtual bool NeedsReinforcedGirder() const { return false; }
  // True if a design that passes holds only if the purlin passes a shear check that the user still has to make.
  virtual bool NeedsShearCheckOfPurlin() const { return false; }
  // True if a design that passes holds only with a backing plate in place of washers, which the user has to design.
  virtual bool NeedsBackingPlate() const { return false; }
};
