// Texts and numbers of loads, for lists, drawings and reports.
#include <cmath>

#include "common/edition/Program.h"
#include "common/loads/WLoadArray.h"
#include "common/loads/WeightDirections.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int faceTexts[] = {11245, 11246, 11247, 11248};               // numbers of the texts North, East, South, West
constexpr int directionTexts[2][2] = {{20026, 20027}, {20028, 20029}};  // the texts N to S, S to N, E to W and W to E
constexpr int directionFromFace[] = {20027, 20029, 20026, 20028};

template <size_t size>
std::string TextAt(const int (&ids)[size], int index) {
  return index >= 0 && index < static_cast<int>(size) ? LoadText(ids[index]) : std::string();
}

std::string ArrowText(bool northSouth) {
  return northSouth ? "N->S" : "E->W";
}
std::string AxisText(bool northSouth) {
  return northSouth ? "N-S" : "E-W";
}

}  // namespace

std::string WLoad::GetOrientationText() const {
  switch (orientation_) {
    case WLoadOrientation::Transverse: return "Trans";
    case WLoadOrientation::Axial: return "Axial";
    case WLoadOrientation::InPlaneEnd: return "Ip End";
    case WLoadOrientation::InPlaneTop: return "Ip Top";
    case WLoadOrientation::Front: return "Front";
    case WLoadOrientation::Back: return "Back";
  }
  return {};
}

std::string WLoad::GetLoadTypeName(bool shortForm) const {
  static constexpr int shortNames[] = {20625, 20622, 20621, 20623, 11165, 22219, 20626};
  static constexpr int longNames[] = {20620, 20617, 20616, 20618, 20619, 22218, 20626};
  return TextAt(shortForm ? shortNames : longNames, static_cast<int>(loadType_));
}

std::string WLoad::GetDistributionName() const {
  static constexpr int names[] = {11171, 20627, 20628};
  return TextAt(names, static_cast<int>(distribution_));
}

std::string WLoad::GetWindSideName(bool shortForm) const {
  static constexpr int shortNames[] = {11174, 20672, 20089};
  static constexpr int longNames[] = {20637, 20636, 20635};
  return TextAt(shortForm ? shortNames : longNames, static_cast<int>(windSide_));
}

std::string WLoad::GetDiaphragmName() const {
  static constexpr int names[] = {20089, 20630, 20680};
  return TextAt(names, static_cast<int>(diaphragm_) + 1);
}

int WLoad::GetIconId() const {
  const bool force = forceKind_ != WForceKind::Intensity;
  const int place = static_cast<int>(distribution_);  // 0: point load; 1: line load; 2: area load
  if (place < 0 || place > 2) return loadType_ == WLoadType::WindCladding ? 20175 : -1;
  switch (loadType_) {
    case WLoadType::Dead:
    case WLoadType::BuildingMass: return (const int[]){20174, 20173, 20165}[place];
    case WLoadType::WindCladding: return 20175;
    case WLoadType::WindShear:
      return (force ? (const int[]){20161, 20130, -1} : (const int[]){20163, 20164, 20162})[place];
    case WLoadType::WindUplift: return (const int[]){20171, 20172, 20166}[place];
    case WLoadType::Seismic: return (force ? (const int[]){20170, 20169, -1} : (const int[]){20168, 20167, -1})[place];
    default: return -1;
  }
}

// True if the wind provisions of the load distinguish full and partial loading.
bool WLoad::HasPartialCases(const WLoadListing& listing) const {
  const bool entered = origin_ == WLoadOrigin::Entered || (origin_ == WLoadOrigin::Copy && blockIndex_ == -1);
  if (entered) return listing.windMethod == WWindMethod::General || listing.windMethod == WWindMethod::AsceGeneral;
  if (loadType_ != WLoadType::WindShear) return false;
  return windMethod_ == WWindMethod::AsceGeneral || (windMethod_ == WWindMethod::General && listing.codeYear >= 2020);
}

bool WLoad::IsPartialCase(const WLoadListing& listing) const {
  if (!IsPavrel()) return caseSlot_ == WLateralCase::Partial;
  return HasPartialCases(listing) && listing.partialLoads &&
         (diaphragm_ == WDiaphragmMode::Rigid || diaphragm_ == WDiaphragmMode::Both);
}

std::string WLoad::GetPatternText(const WLoadListing& listing) const {
  if (!IsPavrel() && caseSlot_ == WLateralCase::Minimum) return "Min";
  if (IsPartialCase(listing)) return IsCanada() ? "Part" : "2";
  if (HasPartialCases(listing)) return IsCanada() ? "Full" : "1";
  return {};
}

std::string WLoad::GetDirectionText(WWindSide side, bool shortForm) const {
  if (side == WWindSide::Both) return shortForm ? "Both" : "Both ways";
  if (side != WWindSide::Side0 && side != WWindSide::Side1) return "None";
  const bool eastWest = GetLineOrientation() == WLineOrientation::ConstantY;
  const bool reverse = side == WWindSide::Side1;
  if (shortForm) return LoadText(directionTexts[eastWest][reverse]);
  const std::string from = LoadText(faceTexts[eastWest ? 1 : 0]), to = LoadText(faceTexts[eastWest ? 3 : 2]);
  return Format("%s %s %s", reverse ? to : from, LoadText(20644), reverse ? from : to);
}

std::string WLoad::GetSourceColumn(const WLoadListing& listing) const {
  if (blockIndex_ != -1) {
    const bool known = blockIndex_ >= 0 && blockIndex_ < static_cast<int>(listing.blockNames.size());
    return known ? listing.blockNames[blockIndex_] : "Unknown";
  }
  if (origin_ != WLoadOrigin::Entered) return "n/a";
  switch (loadType_) {
    case WLoadType::Dead:
    case WLoadType::WindUplift: return "n/a";
    case WLoadType::Live:
    case WLoadType::None: return {};
    default: return IsPavrel() && !sourceText_.empty() ? sourceText_ : "Manual";
  }
}

std::string WLoad::GetDirectionColumn() const {
  static constexpr const char* corners[] = {"SW", "NE", "SE", "NW"};
  const bool alongX = GetLineOrientation() != WLineOrientation::ConstantX;
  const bool lineForce = forceKind_ == WForceKind::LineForce;
  switch (loadType_) {
    case WLoadType::Dead: return "n/a";
    case WLoadType::Seismic: return AxisText(alongX != lineForce);
    case WLoadType::BuildingMass: return CountsBothWays(*this) ? "Both" : AxisText(alongX);
    case WLoadType::Live:
    case WLoadType::None: return {};
    default: break;
  }
  if (const int corner = GetWindCorner(); corner >= 0) return corners[corner];
  const bool sided = windSide_ == WWindSide::Side0 || windSide_ == WWindSide::Side1;
  if (lineForce || loadType_ == WLoadType::WindUplift) {
    if (windSide_ == WWindSide::Both) return "Both";
    return sided ? LoadText(directionTexts[alongX][static_cast<int>(windSide_)]) : ArrowText(!alongX);
  }
  if (face_ == WFaceIndex::None) return ArrowText(alongX);
  if (windSide_ == WWindSide::Both) return "Both";
  const int face = static_cast<int>(face_);
  if (!sided) return ArrowText(face % 2 == 0);
  return LoadText(directionFromFace[windSide_ == WWindSide::Side0 ? face : (face + 2) % 4]);
}

std::string WLoad::GetPatternColumn(const WLoadListing& listing) const {
  if (loadType_ != WLoadType::WindShear && loadType_ != WLoadType::WindUplift) return {};
  if (!IsPavrel() && caseSlot_ == WLateralCase::Minimum) return "Min";
  if (origin_ == WLoadOrigin::Entered || pattern_ == WLoadPattern::None) return GetPatternText(listing);
  return pattern_ == WLoadPattern::A1 || pattern_ == WLoadPattern::A2 ? "A" : "B";
}

std::string WLoad::GetColumnText(WLoadColumn column, const WLoadListing& listing) const {
  static constexpr int memberTypes[] = {62024, 62025, 62026, 62027, 62028, 62029, 62030, 62031, 62032};
  const bool shearWalls = GetProgramId() == ProgramId::ShearWalls;
  switch (column) {
    case WLoadColumn::Type:
      return shearWalls ? TextAt(memberTypes, static_cast<int>(memberLoadType_)) : GetLoadTypeName();
    case WLoadColumn::Source: return GetSourceColumn(listing);
    case WLoadColumn::Level: return FormatInteger(level_);
    case WLoadColumn::Direction: return GetDirectionColumn();
    case WLoadColumn::Pattern: return GetPatternColumn(listing);
    case WLoadColumn::Face:
      if (loadType_ == WLoadType::Seismic && forceKind_ == WForceKind::Intensity)
        return GetLineOrientation() == WLineOrientation::ConstantX ? "E & W" : "N & S";
      return face_ == WFaceIndex::None ? "n/a" : LeftCharacters(LoadText(faceTexts[static_cast<int>(face_)]), 1);
    case WLoadColumn::Name: {
      static constexpr const char* extents[] = {"Line", "Wall", "Face", "Roof", "Column", "Beam", "Area"};
      const bool placed = shearWalls && origin_ == WLoadOrigin::Entered && extentKind_ != WExtentKind::None;
      return placed ? extents[static_cast<int>(extentKind_)] : name_;
    }
    case WLoadColumn::Kind: return forceKind_ == WForceKind::LineForce ? "Force" : GetDistributionName();
  }
  return {};
}

void WLoad::SetDefaultName(const std::string& lineName) {
  const std::string line = lineName.empty() ? " " : "Line " + lineName;
  switch (loadType_) {
    case WLoadType::Dead:
    case WLoadType::Live:
      name_ = sourceKind_ == WLoadSource::WallOnLine && !lineName.empty() ? "Wall on " + line : line;
      break;
    case WLoadType::WindUplift:
    case WLoadType::BuildingMass: name_ = line; break;
    case WLoadType::None: name_.clear(); break;
    default:
      if (extentKind_ == WExtentKind::BuildingFace)
        name_ = "Face";
      else
        name_ = extentKind_ == WExtentKind::ShearLine || extentKind_ == WExtentKind::Wall ? line : " ";
  }
}

void WLoad::MakeUniqueName(const WLoadArray& others) {
  const std::string base = name_;
  const auto taken = [&](const WLoad& other) { return &other != this && other.GetName() == name_; };
  int counter = 0;
  do name_ = Format("%s-%d", base, ++counter);
  while (others.FindMatch(taken));
}

std::string WLoad::FormatValue(float value, bool withLabel) const {
  const NumberStyle style{.label = withLabel};
  if (value == 0) value = 0;  // turns -0 into 0, so that no text says -0
  switch (distribution_) {
    case WDistribution::Point: {
      const bool rounded = forceKind_ == WForceKind::DragStrut && value <= -DefaultTolerance;
      return FormatForce(rounded ? std::round(value) : value, style);
    }
    case WDistribution::Line: return FormatForcePerLength(value, style);
    case WDistribution::Area: return FormatAreaLoad(value, style);
    case WDistribution::Moment: return FormatMoment(value, style);
    default: return {};
  }
}

std::string WLoad::FormatMagnitude(WLoadEnd end, bool withLabel, float factor) const {
  return FormatValue(factor * GetMagnitude(end), withLabel);
}

std::string WLoad::GetUnitLabel() const {
  switch (distribution_) {
    case WDistribution::Point: return GetForceUnitLabel();
    case WDistribution::Line: return GetForcePerLengthUnitLabel();
    case WDistribution::Area: return GetAreaLoadUnitLabel();
    case WDistribution::Moment: return GetMomentUnitLabel();
    default: return {};
  }
}

bool WLoad::ParseMagnitude(const std::string& text, WLoadEnd end) {
  const auto read = [&]() -> ParsedNumber {
    const auto& [lineForce, lineLength] = Formats.LineLoadScales;
    const auto& [areaForce, areaLength] = Formats.AreaLoadScales;
    const auto& [momentForce, momentLength] = Formats.MomentScales;
    switch (distribution_) {
      case WDistribution::Point: return ParseForce(text);
      case WDistribution::Line: return ParseForcePerLength(text, lineForce, lineLength);
      case WDistribution::Area: return ParseAreaLoad(text, areaForce, areaLength);
      case WDistribution::Moment: return ParseMoment(text, momentForce, momentLength);
      default: return {.reason = "-"};
    }
  };
  const ParsedNumber number = read();
  if (number) SetMagnitude(end, number.value);
  return static_cast<bool>(number);
}
