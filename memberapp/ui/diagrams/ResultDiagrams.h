#pragma once
// The analysis diagrams of a designed member: bands above each other for a beam, strips side by side for a column.
#include <array>
#include <string>
#include <vector>

#include "common/settings/WSSettings.h"
#include "common/ui/Sketch.h"

class WMember;
struct GoverningDiagrams;

enum class DiagramKind { Reaction, Shear, Bending, Deflection, LoadEnvelope };
enum class DeflectionCurve { Total, Live, Permanent };

// Which diagrams are shown, and for which load combination.
class DiagramChoice {
 public:
  DeflectionCurve deflectionCurve = DeflectionCurve::Total;

  int GetCombination() const { return combination_; }  // 0: the critical results of all combinations
  // Selects a load combination. The diagram with its load envelope is then shown too,
  // unless the user wants to see one diagram only.
  void SelectCombination(int combination);
  bool IsOffered(DiagramKind kind) const { return kind != DiagramKind::LoadEnvelope || combination_ > 0; }
  bool IsShown(DiagramKind kind) const { return IsOffered(kind) && shown_[static_cast<size_t>(kind)]; }
  bool ShowsOnlyOne() const { return onlyOne_; }

  // Selects the live deflection if a new run gives only this deflection. Returns to the former choice when
  // a later run gives all deflections again.
  void ShowKnownDeflection(bool onlyLive);

  void Toggle(DiagramKind kind);
  void ShowAll() { shown_.fill(true); }
  void ToggleOnlyOne();

 private:
  int combination_ = 0;
  std::array<bool, 5> shown_{true, true, true, true, true};
  bool onlyOne_ = false;
  DeflectionCurve beforeCamber_ = DeflectionCurve::Live;
};

struct DiagramSource {
  const WMember& member;
  WSSettings settings;
  const GoverningDiagrams& governing;
  // False for diagrams that were read from a file: there is no analysis of `member` that belongs to them.
  bool hasAnalysis = true;
  // False for a member that was opened from a concept: its diagram of deflections then shows the shape of the curve,
  // but no numbers.
  bool deflectionValues = true;
};

// True if camber compensates the dead load, so that only the live deflection is known.
bool IsOnlyLiveDeflectionKnown(const DiagramSource& source);
// Returns "Critical Results", then one text for each load combination.
std::vector<std::string> ListLoadCombinations(const DiagramSource& source);
Sketch LayOutResultDiagrams(CDC& dc, const CRect& area, const DiagramSource& source, const DiagramChoice& choice);
