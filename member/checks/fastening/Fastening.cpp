#include "member/checks/fastening/Fastening.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "common/connections/DowelDesign.h"
#include "common/edition/CustomerOptions.h"
#include "common/units/Lengths.h"
#include "common/units/UnitConversion.h"
#include "member/checks/fastening/PlyConnectors.h"
#include "member/checks/fastening/SideLoads.h"
#include "member/checks/shared/ConnectionFactors.h"
#include "member/model/EditionMembers.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int LeastRows = 2;
constexpr int FirstFaultText = 64430;

struct Connector {
  PlyConnector type;
  ConnectorSize size;
  float capacity = 0;                           // of one connector in one shear plane, normal duration, stored units
  float edge = 0, rowSpacing = 0, spacing = 0;  // least distances to the edge, between rows and within a row
  float loadedEdge = 0;
};

class FasteningDesign {
 public:
  FasteningDesign(const WMember& member, const DesignRun& run, const Candidate& candidate)
      : member_(member), run_(run), candidate_(candidate), ply_(candidate.PlyWidth()) {}

  FasteningResults Run() {
    const PlyConnector type = member_.data.connector;
    results_.kind = type;
    results_.sizeCode = member_.data.connectorSize;
    if (IsNail(type) && candidate_.plies > 3) return Fail(FasteningStatus::FourPlies), results_;
    const std::optional<ConnectorSize> size = ChooseSize(type);
    if (!size) return results_;
    connector_ = {type, *size};
    results_.fromOneSide = type == PlyConnector::Bolts || size->length >= LengthThrough(candidate_.plies - 1, *size);
    connector_.capacity = GetCapacity();
    FindTransfers();
    SetDistances();
    LayOut();
    return results_;
  }

 private:
  void Fail(FasteningStatus status) {
    if (results_.status == FasteningStatus::Good) results_.status = status;
  }

  // Returns the length of a connector that passes through the given number of plies and far enough into the next ply.
  // TQR 12.1.5, 12.1.6; O86 12.9.2, 12.11.2.
  float LengthThrough(int plies, const ConnectorSize& size) const {
    return static_cast<float>(plies) * ply_ + (IsCanada() ? 5 : 6) * size.diameter;
  }
  float RequiredLength(PlyConnector type, const ConnectorSize& size) const {
    if (IsNail(type)) return GetRequiredNailLength(ply_, size.diameter);
    // The maker allows these screws to be driven from both faces of the member.
    const bool fromBothSides = type == PlyConnector::ScrewB && candidate_.plies > 2;
    return LengthThrough(candidate_.plies - (fromBothSides ? 2 : 1), size);
  }

  std::optional<ConnectorSize> ChooseSize(PlyConnector type) {
    const std::vector<ConnectorSize> sizes = GetConnectorSizes(type);
    const int chosen = member_.data.connectorSize;
    const bool isListed = chosen >= 0 && chosen < std::ssize(sizes);
    if (type == PlyConnector::Bolts) {
      ConnectorSize bolt = sizes[isListed ? chosen : 2];
      bolt.length = candidate_.section.b;
      return bolt;
    }
    const auto suffices = [&](const ConnectorSize& size) { return size.length >= RequiredLength(type, size); };
    if (isListed && chosen > 0) {
      if (!suffices(sizes[chosen])) Fail(IsNail(type) ? FasteningStatus::NailTooShort : FasteningStatus::ScrewTooShort);
      return sizes[chosen];
    }
    const auto first = std::find_if(sizes.begin() + 1, sizes.end(), suffices);
    if (first != sizes.end()) return *first;
    Fail(IsNail(type) ? FasteningStatus::NoNailLongEnough : FasteningStatus::NoScrewLongEnough);
    return {};
  }

  // Returns the specific gravity that determines the capacity of connectors: that of the wood,
  // but at most the usual value for the grade.
  float GetGravity() const {
    const auto isGrade = [&](const char* name) { return EqualNoCase(candidate_.grade.name, name); };
    const bool light = isGrade("20F-ES-CPG") || (IsCanada() && isGrade("24F-1.9E"));
    const float usual = IsCanada() ? (light ? 0.42f : 0.47f) : (light ? 0.41f : 0.46f);
    const float own = candidate_.species.G > 0 ? candidate_.species.G : candidate_.species.specificGravity;
    return own > 0 ? std::min(usual, own) : IsCanada() ? 0.35f : 0.36f;
  }

  // Returns how far a connector penetrates into the last ply that it has to hold. If connectors are driven from both
  // faces of the member, those from one face don't have to reach the ply at the other face.
  float GetPenetration() const {
    if (connector_.type == PlyConnector::Bolts) return ply_;
    const int passed = std::max(1, candidate_.plies - (results_.fromOneSide ? 1 : 2));
    const float beyond = connector_.size.length - static_cast<float>(passed) * ply_, d = connector_.size.diameter;
    const float halfTip = IsUSA() && beyond < 10 * d ? d : 0;  // half of the tip doesn't count in a short penetration
    return std::clamp(beyond - halfTip, 0.0f, ply_);
  }

  float GetCapacity() const {
    const bool bolt = connector_.type == PlyConnector::Bolts;
    const float gravity = GetGravity(), diameter = connector_.size.diameter;
    const float penetration = GetPenetration(), service = GetConnectionServiceFactor(run_.member.service);
    if (IsCanada()) {
      CSADowel dowel =
          MakeNail(InMillimetres(diameter), InMillimetres(ply_), InMillimetres(penetration), gravity, gravity);
      if (bolt) {  // bolts are loaded perpendicular to grain
        dowel.steelYield = 310;
        dowel.sideStrength = dowel.mainStrength = dowel.mainPerpendicular =
            CSAEmbeddingPerpendicular(gravity, dowel.diameter);
      }
      return ToInternalForce(0.8f * CSAUnitLateralYield(dowel) * service, Metric, Scale::Newton);
    }
    TQRDowel dowel;
    dowel.diameter = InInches(diameter);
    dowel.bendingYield = bolt ? 45000 : GetNailBendingYield(dowel.diameter);
    dowel.mainStrength = dowel.sideStrength = DowelBearingStrength(gravity, dowel.diameter, GrainAngle::Perpendicular);
    dowel.sideBearing = InInches(ply_);
    dowel.mainBearing = InInches(penetration);
    const float procedure = run_.gravity.IsLRFD() ? NominalOfAllowableConnection : 1;
    return ToInternalForce(YieldLimitValue(dowel) * service * procedure, Imperial, Scale::Pound);
  }

  bool IsSideLoaded() const { return results_.base.entry >= 0 || !results_.regions.empty(); }

  void SetDistances() {
    const float d = connector_.size.diameter;
    Connector& c = connector_;
    if (c.type == PlyConnector::Bolts) {
      // Under a side load, both edges need the distance of a loaded edge: bolts are pressed towards the top edge of the
      // loaded ply, and towards the bottom edge of the other plies.
      c.edge = EdgeDistanceRule(d, IsSideLoaded());
      c.loadedEdge = EdgeDistanceRule(d, true);
      // The load is perpendicular to grain, so the rows of TQR table 12.5.1D run across the member. The least distance
      // between two of these rows limits the spacing along the member.
      c.rowSpacing = c.spacing = std::max(3 * d, IsCanada() ? 0 : RowSpacingRule(d, ply_));
    } else {
      c.edge = c.loadedEdge = (IsCanada() ? 5 : 2.5f) * d;
      c.rowSpacing = (IsCanada() ? 10 : 3) * d;
      c.spacing = (IsCanada() ? 20 : 3) * d;
    }
    const float n = static_cast<float>(candidate_.plies);
    results_.protruding = IsScrew(c.type) && c.size.length > n * ply_ - Inches(0.25f);
    if (!results_.fromOneSide) {  // connectors from both faces alternate, so those from one face need twice the spacing
      c.spacing *= 2;
      if (member_.data.staggeredRows) c.rowSpacing *= 2;
    }
    results_.diameter = d;
    results_.length = c.size.length;
    results_.edgeTop = c.loadedEdge;
    results_.edgeBottom = c.edge;
    results_.equalEdges = c.edge == c.loadedEdge;
  }

  void SetTransfer(FasteningResults::Region& region, const SideTransfer& transfer) const {
    region.transfer = transfer.perLength;
    region.entry = transfer.entry;
    region.durationFactor = transfer.durationFactor;
    region.side = transfer.face;
  }

  void FindTransfers() {
    SetTransfer(results_.base, GetSideLoadTransfer(member_, run_, candidate_));
    for (const SideLoadWindow& window : BuildSideLoadWindows(member_, candidate_.section.d)) {
      const SideTransfer transfer = GetSideLoadTransfer(member_, run_, candidate_, &window);
      if (transfer.entry < 0) continue;
      auto& region = results_.regions.emplace_back();
      region.centre = window.GetCentre();
      region.width = window.GetWidth();
      SetTransfer(region, transfer);
    }
  }

  float GetAvailableDepth() const { return candidate_.section.d - connector_.edge - connector_.loadedEdge; }
  // Returns the number of connectors of all rows within one spacing along the member.
  float PerSpacing(int rows) const {
    return static_cast<float>(member_.data.staggeredRows && connector_.type != PlyConnector::Bolts ? 2 * rows - 1
                                                                                                   : rows);
  }
  float GetMaxSpacing(float transfer) const {
    const float poundsPerFoot = FromInternalForcePerLength(transfer, Imperial, Scale::Pound, Scale::Foot);
    const bool thinNails = connector_.type == PlyConnector::CommonNails || connector_.type == PlyConnector::SpiralNails;
    return GetMaxConnectorSpacing(connector_.type) * (thinNails && poundsPerFoot < 500 ? 2 : 1);
  }

  // Rounds down to whole inches, or to even ones from 4 in on.
  static float RoundDown(float spacing) {
    const float inches = InInches(spacing) + 0.0001f;
    if (inches >= 4) return Inches(2 * std::floor(inches / 2));
    return inches >= 1 ? Inches(std::floor(inches)) : spacing;
  }

  int GetMostRows() const { return std::max(1, static_cast<int>(GetAvailableDepth() / connector_.rowSpacing) + 1); }
  bool WeakenSection(int rows) const {
    return connector_.type == PlyConnector::Bolts &&
           static_cast<float>(rows) * connector_.size.diameter > candidate_.section.d / 6 + 0.00001f;
  }

  // Returns the fewest rows whose connectors carry the transferred load; 0 if no number of rows suffices.
  int FindFewestRows(const FasteningResults::Region& region) const {
    for (int rows = std::min(LeastRows, GetMostRows()); rows <= GetMostRows(); ++rows)
      if (GetSpacing(region, rows) >= connector_.spacing) return rows;
    return 0;
  }
  // Returns the number of rows; 0 if no number suffices. Avoids both a few crowded rows and many sparse ones: considers
  // the numbers of rows with a spacing between 2 in and the largest permitted one, and takes the middle one of these
  // numbers. If there are two in the middle, takes the one with fewer connectors.
  int ChooseRows(const FasteningResults::Region& region) const {
    const int fewest = FindFewestRows(region);
    if (fewest == 0) return 0;
    std::vector<int> patterns;
    int rows = fewest;
    for (; rows <= GetMostRows() && !WeakenSection(rows); ++rows) {
      const float spacing = GetSpacing(region, rows);
      if (spacing >= GetMaxSpacing(region.transfer)) break;
      if (spacing > Inches(2)) patterns.push_back(rows);
    }
    if (patterns.empty()) return std::max(fewest, rows - 1);
    const auto density = [&](int each) { return PerSpacing(each) / RoundDown(GetSpacing(region, each)); };
    const size_t middle = patterns.size() / 2;
    const bool earlier = patterns.size() % 2 == 0 && density(patterns[middle - 1]) < density(patterns[middle]);
    return patterns[middle - earlier];
  }
  float GetSpacing(const FasteningResults::Region& region, int rows) const {
    const float widest = GetMaxSpacing(region.transfer);
    if (region.transfer <= 0) return widest;
    return std::min(widest, PerSpacing(rows) * connector_.capacity * region.durationFactor / region.transfer);
  }

  void LayOut() {
    if (GetAvailableDepth() < connector_.rowSpacing) Fail(FasteningStatus::TooShallow);
    int rows = LeastRows;
    const auto forEach = [&](auto&& action) {
      for (auto& region : results_.regions) action(region);
      action(results_.base);
    };
    // All regions get the same number of rows, so that the rows run straight along the member.
    forEach([&](FasteningResults::Region& region) {
      const int found = ChooseRows(region);
      if (found == 0) Fail(FasteningStatus::TooWeak);
      rows = std::max(rows, found);
    });
    forEach([&](FasteningResults::Region& region) {
      region.rows = rows;
      region.rowSpacing = connector_.rowSpacing;  // least distance between rows
      region.spacing = std::max(connector_.spacing, RoundDown(GetSpacing(region, rows)));
      region.capacity = connector_.capacity * region.durationFactor;
      region.resistance = region.capacity * PerSpacing(rows) / region.spacing;
    });
    if (WeakenSection(rows)) Fail(FasteningStatus::RowsWeaken);
  }

  const WMember& member_;
  const DesignRun& run_;
  const Candidate& candidate_;
  const float ply_;
  Connector connector_{PlyConnector::None, {}};
  FasteningResults results_;
};

}  // namespace

bool TakesPlyConnectors(const WMember& member) {
  return GetEdition().builtUpConnections && member.IsBeam() && IsPemroseLamMember(member);
}

FasteningResults DesignBuiltUpFastening(const WMember& member, const DesignRun& run, const Candidate& candidate) {
  if (candidate.plies < 2 || member.data.connector == PlyConnector::None || !run.analysis) return {};
  return FasteningDesign(member, run, candidate).Run();
}

const std::string& DescribeFasteningFault(FasteningStatus status) {
  return LoadText(FirstFaultText + static_cast<int>(status));
}
