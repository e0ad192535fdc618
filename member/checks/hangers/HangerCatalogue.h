#pragma once
// Joist hangers: what there is to choose from. Stored forces and lengths.
#include <memory>
#include <string>
#include <vector>

#include "common/materials/MaterialCodes.h"
#include "member/model/WHangerChoice.h"

struct HangerNails {
  enum Place { Anywhere = 0, Face = 1, Joist = 2, Top = 3 };  // of the header, of the joist, top of the header
  Place place = Face;
  int quantity = 0;
  std::string name;

  std::string GetText() const;  // "10-16d"
};

struct Hanger {
  std::string model, details;
  float download = 0;         // under loads of normal duration
  float largestDownload = 0;  // whatever the duration
  float uplift = 0;           // under wind and earthquake
  float bearingLength = 0;
  bool needsBackBlock = false, needsWebStiffeners = false;
  float costIndex = 0;
  std::vector<HangerNails> nails;

  std::string GetName() const { return details.empty() ? model : model + " " + details; }
  std::string DescribeNails() const;  // "F 10-16d, T 4-10d, w/ backer block"
  bool HasNails(const std::string& text, HangerNails::Place place = HangerNails::Anywhere) const;
};

struct HangerRequest {
  MaterialType material = MaterialType::Sawn;  // of the joist
  float width = 0, depth = 0;                  // of the joist where it hangs, all plies
  float headerDepth = 0, headerWidth = 0;      // 0 not known
  float gravity = 0;                           // of the lighter wood of joist and header, 0 not known
  float serviceFactor = 1;                     // of the nails: moisture, heat, treatment
  HangerStyle style = HangerStyle::Any;
  bool ledger = false, nailer = false;
  float slopeAngle = 0;  // of the joist, degrees
};

// The hangers that fit a support, the cheapest first. A hanger is named by its model or by its whole name.
class HangerSelection : public std::vector<Hanger> {
 public:
  explicit HangerSelection(std::vector<Hanger> hangers = {}) : vector(std::move(hangers)) {}

  std::vector<std::string> GetDisplayNames() const;
  std::vector<std::string> GetNailTexts(const std::string& model, HangerNails::Place place) const;
  // The first of that name with these nails; an empty text: with any. Null, and 0 below, where there is none.
  const Hanger* FindCandidate(const std::string& model, const std::string& nails = {},
                              HangerNails::Place place = HangerNails::Anywhere) const;
  float GetCostIndex(const std::string& model, const std::string& nails,
                     HangerNails::Place place = HangerNails::Anywhere) const;
  float GetBearingLength(const std::string& model) const;
};

class HangerCatalogue {
 public:
  virtual ~HangerCatalogue() = default;
  // The hangers that fit, the cheapest first.
  virtual std::vector<Hanger> Find(const HangerRequest& request) const = 0;
};

// The table "Hangers.csv" beside the materials databases; an empty catalogue where there is none.
std::unique_ptr<HangerCatalogue> ReadHangerTable(const std::string& path);
// The catalogue that is installed for the running country.
const HangerCatalogue& GetHangerCatalogue();
