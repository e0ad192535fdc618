#pragma once
// The catalogue of joist hangers. Forces and lengths in stored units.
#include <memory>
#include <string>
#include <vector>

#include "common/materials/MaterialCodes.h"
#include "member/model/WHangerChoice.h"

struct HangerNails {
  // The place of the nails: face of the header, joist or top of the header.
  enum Place { Anywhere = 0, Face = 1, Joist = 2, Top = 3 };
  Place place = Face;
  int quantity = 0;
  std::string name;

  std::string GetText() const;  // number and size of the nails, as in "10-16d"
};

struct Hanger {
  std::string model, details;
  float download = 0;         // capacity under loads of normal duration
  float largestDownload = 0;  // greatest capacity for any load duration; 0: no limit
  float uplift = 0;           // capacity under wind and earthquake
  float bearingLength = 0;
  bool needsBackBlock = false, needsWebStiffeners = false;
  float costIndex = 0;
  std::vector<HangerNails> nails;

  std::string GetName() const { return details.empty() ? model : model + " " + details; }
  // Returns the nails in the face of the header (F), in the joist (S) and in the top of the header (T), and further
  // needs of the hanger, as in "F 10-16d, T 4-10d, w/ backer block".
  std::string DescribeNails() const;
  bool HasNails(const std::string& text, HangerNails::Place place = HangerNails::Anywhere) const;
};

struct HangerRequest {
  MaterialType material = MaterialType::Sawn;  // of the joist
  float width = 0, depth = 0;                  // size of the joist at the hanger, with all plies
  float headerDepth = 0, headerWidth = 0;      // 0: not known
  float gravity = 0;                           // specific gravity of the lighter of joist and header; 0: not known
  float serviceFactor = 1;                     // factor of the nails for moisture, heat and treatment
  HangerStyle style = HangerStyle::Any;
  bool ledger = false, nailer = false;
  bool iJoistHeader = false;
  float slopeAngle = 0;  // of the joist, degrees
};

// The hangers that fit a support, the cheapest first. They can be found by their model or by their whole name.
class HangerSelection : public std::vector<Hanger> {
 public:
  explicit HangerSelection(std::vector<Hanger> hangers = {}) : vector(std::move(hangers)) {}

  std::vector<std::string> GetDisplayNames() const;
  std::vector<std::string> GetNailTexts(const std::string& model, HangerNails::Place place) const;
  // Returns the first hanger with the given name and nails. If `nails` is empty, any nails will do. Returns null if
  // there is no such hanger; GetCostIndex and GetBearingLength return 0 in this case.
  const Hanger* FindCandidate(const std::string& model, const std::string& nails = {},
                              HangerNails::Place place = HangerNails::Anywhere) const;
  float GetCostIndex(const std::string& model, const std::string& nails,
                     HangerNails::Place place = HangerNails::Anywhere) const;
  float GetBearingLength(const std::string& model) const;
};

class HangerCatalogue {
 public:
  virtual ~HangerCatalogue() = default;
  // Returns the hangers that fit, the cheapest first.
  virtual std::vector<Hanger> Find(const HangerRequest& request) const = 0;
};

// Reads the table "Hangers.csv", which lies next to the materials databases. The
// catalogue is empty if there is no such file.
std::unique_ptr<HangerCatalogue> ReadHangerTable(const std::string& path);
// Returns the catalogue that is installed for the program's country.
const HangerCatalogue& GetHangerCatalogue();
