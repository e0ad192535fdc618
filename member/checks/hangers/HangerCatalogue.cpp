#include "member/checks/hangers/HangerCatalogue.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

#include "common/base/CsvTable.h"
#include "common/materials/DatabaseList.h"
#include "common/text/NameList.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

// Specific gravity of the wood for which hanger capacities are listed: Douglas fir or southern pine.
constexpr float RatedGravity = 0.49f;
// Specific gravity of spruce-pine-fir. Capacities in this wood are lower by a listed factor.
constexpr float SoftWoodGravity = 0.42f;

struct ListedHanger {
  Hanger hanger;
  bool forIJoists = false;
  float widthFrom = 0, widthTo = 0, depthFrom = 0, depthTo = 0;  // limits of the joist's size
  float headerDepth = 0;                                         // least depth of the header
  float softWoodFactor = 1;
  float largestSlope = 0;  // slope of the hanger's seat, degrees

  // Returns the factor on capacities in light wood. The table has a value for spruce-pine-fir; in still lighter wood
  // the capacity decreases in proportion to the specific gravity.
  float GetWoodFactor(float gravity) const {
    if (gravity <= 0 || gravity >= RatedGravity) return 1;
    return softWoodFactor * std::min(1.0f, gravity / SoftWoodGravity);
  }

  bool HasTopFlange() const { return std::ranges::count(hanger.nails, HangerNails::Top, &HangerNails::place) > 0; }

  // Returns the factor for nails in the face of the header. Their capacity is in proportion to the length in the
  // header, up to 10 diameters, and 0 below 6. TQR 12.1.6, table 12N; on the safe side for O86.
  float GetHeaderFactor(float headerWidth) const {
    if (headerWidth <= 0) return 1;
    float factor = 1;
    for (const HangerNails& nails : hanger.nails) {
      const float diameter = ToInternalLength(nails.name == "16d" ? 0.162f : 0.148f, Imperial, Scale::Inch);
      if (nails.place == HangerNails::Face) factor = std::min(factor, headerWidth / (10 * diameter));
    }
    return factor < 0.6f ? 0 : factor;
  }

  // True if the hanger can be nailed to the support, and is of the chosen style. Nails go only into the top of a
  // nailer, and only into the face of a ledger.
  bool CanBeFixed(const HangerRequest& request) const {
    if (HasTopFlange()) return request.style != HangerStyle::FaceMount && !request.ledger;
    return request.style != HangerStyle::TopFlange && !request.nailer;
  }

  bool Fits(const HangerRequest& request) const {
    const float tolerance = ToInternalLength(1, Metric, Scale::Millimetre);
    const auto within = [&](float value, float from, float to) {
      return value >= from - tolerance && value <= to + tolerance;
    };
    if (!CanBeFixed(request) || std::fabs(request.slopeAngle) > largestSlope + 0.01f) return false;
    return forIJoists == (request.material == MaterialType::IJoist) && within(request.width, widthFrom, widthTo) &&
           within(request.depth, depthFrom, depthTo) &&
           (request.headerDepth <= 0 || request.headerDepth >= headerDepth - tolerance);
  }
};

// Leaves out the nails in the face of the header. A nailer on top of a steel beam has no face for them. The nails in
// its top carry their share of the load, but no uplift.
void LeaveOutFaceNails(Hanger& hanger) {
  int all = 0, inTop = 0;
  for (const HangerNails& nails : hanger.nails) {
    if (nails.place != HangerNails::Joist) all += nails.quantity;
    if (nails.place == HangerNails::Top) inTop += nails.quantity;
  }
  const float share = all > 0 ? static_cast<float>(inTop) / static_cast<float>(all) : 0;
  hanger.download *= share;
  hanger.largestDownload *= share;
  hanger.uplift = 0;
  std::erase_if(hanger.nails, [](const HangerNails& nails) { return nails.place == HangerNails::Face; });
}

class HangerTable : public HangerCatalogue {
 public:
  explicit HangerTable(const CsvTable& table) {
    for (size_t i = 0; i < table.GetSize(); ++i) hangers_.push_back(Read(table[i]));
    std::ranges::stable_sort(hangers_, {}, [](const ListedHanger& each) { return each.hanger.costIndex; });
  }

  std::vector<Hanger> Find(const HangerRequest& request) const override {
    std::vector<Hanger> found;
    for (const ListedHanger& listed : hangers_) {
      if (!listed.Fits(request)) continue;
      Hanger& hanger = found.emplace_back(listed.hanger);
      const float factor = listed.GetWoodFactor(request.gravity) * request.serviceFactor;
      const float inFace = listed.GetHeaderFactor(request.headerWidth);
      const float down = factor * (listed.HasTopFlange() ? 1 : inFace);  // a top flange doesn't need nails in the face
      hanger.download *= down;
      hanger.largestDownload *= down;
      hanger.uplift *= factor * inFace;
      hanger.needsBackBlock |= request.iJoistHeader;
      if (request.nailer) LeaveOutFaceNails(hanger);
    }
    return found;
  }

 private:
  static ListedHanger Read(const CsvTable::Row& row) {
    const auto length = [&](const char* column) {
      return ToInternalLength(static_cast<float>(row.GetNumber(column)), Imperial, Scale::Inch);
    };
    const auto force = [&](const char* column) {
      return ToInternalForce(static_cast<float>(row.GetNumber(column)), Imperial, Scale::Pound);
    };
    ListedHanger listed;
    listed.hanger.model = row.Get("model");
    listed.hanger.details = row.Get("details");
    listed.hanger.download = force("download lb");
    listed.hanger.largestDownload = force("largest download lb");
    listed.hanger.uplift = force("uplift lb");
    listed.hanger.bearingLength = length("bearing in");
    listed.hanger.needsBackBlock = row.GetNumber("back block") != 0;
    listed.hanger.needsWebStiffeners = row.GetNumber("web stiffeners") != 0;
    listed.hanger.costIndex = static_cast<float>(row.GetNumber("cost index"));
    const auto nails = [&](HangerNails::Place place, const char* column) {
      const std::string& text = row.Get(column);  // number and size of the nails, as in "8-10d"
      const size_t dash = text.find('-');
      if (dash == std::string::npos) return;
      listed.hanger.nails.push_back({place, std::atoi(text.c_str()), text.substr(dash + 1)});
    };
    nails(HangerNails::Face, "face nails");
    nails(HangerNails::Joist, "joist nails");
    nails(HangerNails::Top, "top nails");
    listed.forIJoists = row.Get("joist") == "I-joist";
    listed.widthFrom = length("width from in");
    listed.widthTo = length("width to in");
    listed.depthFrom = length("depth from in");
    listed.depthTo = length("depth to in");
    listed.headerDepth = length("header depth in");
    listed.softWoodFactor = static_cast<float>(row.GetNumber("soft wood factor", 1));
    listed.largestSlope = static_cast<float>(row.GetNumber("largest slope", 0));
    return listed;
  }

  std::vector<ListedHanger> hangers_;
};

bool IsNamed(const Hanger& hanger, const std::string& name) {
  return hanger.model == name || hanger.GetName() == name;
}

}  // namespace

std::string HangerNails::GetText() const {
  return Format("%d-%s", quantity, name);
}

bool Hanger::HasNails(const std::string& text, HangerNails::Place place) const {
  return std::ranges::any_of(nails, [&](const HangerNails& each) {
    return (place == HangerNails::Anywhere || each.place == place) && each.GetText() == text;
  });
}

std::vector<std::string> HangerSelection::GetDisplayNames() const {
  std::vector<std::string> names;
  for (const Hanger& hanger : *this)
    if (std::ranges::count(names, hanger.GetName()) == 0) names.push_back(hanger.GetName());
  return names;
}

std::vector<std::string> HangerSelection::GetNailTexts(const std::string& model, HangerNails::Place place) const {
  std::vector<std::string> texts;
  for (const Hanger& hanger : *this)
    for (const HangerNails& nails : hanger.nails)
      if (IsNamed(hanger, model) && nails.place == place && std::ranges::count(texts, nails.GetText()) == 0)
        texts.push_back(nails.GetText());
  return texts;
}

const Hanger* HangerSelection::FindCandidate(const std::string& model, const std::string& nails,
                                             HangerNails::Place place) const {
  const auto found = std::ranges::find_if(*this, [&](const Hanger& hanger) {
    return IsNamed(hanger, model) && (nails.empty() || hanger.HasNails(nails, place));
  });
  return found == end() ? nullptr : &*found;
}

float HangerSelection::GetCostIndex(const std::string& model, const std::string& nails,
                                    HangerNails::Place place) const {
  const Hanger* hanger = FindCandidate(model, nails, place);
  return hanger ? hanger->costIndex : 0;
}

float HangerSelection::GetBearingLength(const std::string& model) const {
  const Hanger* hanger = FindCandidate(model);
  return hanger ? hanger->bearingLength : 0;
}

std::string Hanger::DescribeNails() const {
  std::string text;
  constexpr std::pair<HangerNails::Place, const char*> places[] = {
      {HangerNails::Face, "F "}, {HangerNails::Joist, "S "}, {HangerNails::Top, "T "}};
  for (const auto& [place, mark] : places) {
    std::string group;
    for (const HangerNails& each : nails)
      if (each.place == place) group += each.GetText();
    if (!group.empty()) AppendToList(text, mark + group);
  }
  if (needsBackBlock) text += ", w/ backer block";
  if (needsWebStiffeners) text += ", w/ web stiffener";
  return text;
}

std::unique_ptr<HangerCatalogue> ReadHangerTable(const std::string& path) {
  if (!std::filesystem::exists(path)) return std::make_unique<HangerTable>(CsvTable::Parse("model\n", path));
  return std::make_unique<HangerTable>(CsvTable::Read(path));
}

const HangerCatalogue& GetHangerCatalogue() {
  static std::map<REGION, std::unique_ptr<HangerCatalogue>> catalogues;
  std::unique_ptr<HangerCatalogue>& catalogue = catalogues[Region];
  if (!catalogue) catalogue = ReadHangerTable(JoinPath(InstalledDatabaseFolder(), "Hangers.csv"));
  return *catalogue;
}
