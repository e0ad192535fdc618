#pragma once
// Openings and the member around them, as rules and checks use them. Positions are measured along
// the member from its first reaction point.
#include <algorithm>
#include <vector>

#include "common/loads/LoadCodes.h"

struct Candidate;

struct DesignedHole {
  WMemberLoadType kind = WMemberLoadType::WebHole;
  WDistribution shape = WDistribution::RoundOpening;
  float x = 0;  // position of the hole's centre along the member
  float length = 0, height = 0;
  float centreHeight = 0;  // above the bottom of a glulam beam; the holes of joists lie at mid-depth
  int load = -1;           // index among the loads of the member

  bool IsRound() const { return shape == WDistribution::RoundOpening; }
  bool IsSquare() const { return shape == WDistribution::SquareOpening; }
  // True for a duct chase: an opening that is as high as the web allows.
  bool IsChase() const { return kind == WMemberLoadType::DuctChase; }
  // True for a window: an opening that is cut and reinforced in the factory.
  bool IsWindow() const { return kind == WMemberLoadType::ReinforcedOpening; }
  float Start() const { return x - length / 2; }
  float End() const { return x + length / 2; }
  float Longest() const { return std::max(length, height); }
  float GapTo(const DesignedHole& other) const { return std::max(other.Start() - End(), Start() - other.End()); }
};

// The rules that apply to openings. Those for I-joists have the numbers of CustomerOptions::ijoistRuleSet.
enum class HoleRuleSet : int {
  None = -1,
  Tarnfeld = 0,
  Drumlett = 1,
  Pemrose = 3,
  Morvik = 4,
  Zelterra = 5,
  Ostrevin = 6,
  Standard = 7,  // rules of APA Z725
  GlulamJoist = 100,
  GlulamBeam,        // rules of DIN 1052:2008-12, 11.3
  IndustrialGlulam,  // rules of APA V700 and S560, for joists and beams
};

struct HoleSite {
  struct Stretch {
    float start = 0, end = 0;
  };
  struct Support {
    float location = 0, start = 0, end = 0;  // start, end: ends of the bearing
    bool isFree = false;                     // free end of a cantilever
  };
  struct PointLoad {
    float x = 0, force = 0;
    float length = 0;  // of a wall that crosses the joist; x is its centre
  };
  HoleRuleSet rules = HoleRuleSet::None;
  std::vector<Support> supports{};
  float start = 0, end = 0;     // ends of the member
  float depth = 0, flange = 0;  // depth of the member, thickness of a flange; 0: not known yet
  bool uniformLoads = false;    // all loads are uniform over the whole member
  bool isBeam = false;          // glulam beam, whose openings may lie at any height
  float lamination = 0;         // thickness of one lamination; 0: not known
  int series = -1;              // number of the joist's series in the maker's list; -1: not known yet
  std::vector<PointLoad> pointLoads{};
  std::vector<Stretch> notches{};

  bool IsGlulam() const { return rules >= HoleRuleSet::GlulamJoist; }
  size_t SpanOf(float x) const {
    size_t span = 0;
    while (span + 2 < supports.size() && x > supports[span + 1].location) ++span;
    return span;
  }
  // Below and Above return the depth of the member that is left below and above a hole.
  float Below(const DesignedHole& hole) const { return (isBeam ? hole.centreHeight : depth / 2) - hole.height / 2; }
  float Above(const DesignedHole& hole) const { return depth - hole.height - Below(hole); }
  void TakeProduct(const Candidate& candidate);
};

struct DesignedOpenings {
  HoleSite site;
  std::vector<DesignedHole> holes{};  // in the order of the member's loads
  bool windowsCovered = false;        // plywood on both sides restores the strength at windows
};
