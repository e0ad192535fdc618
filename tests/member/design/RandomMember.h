#pragma once
// A random member with a given section. It consists of plain values, so that a test can change it and build it again.
#include <string>
#include <vector>

#include "member/design/CatalogueChoices.h"

std::vector<std::pair<Usage, const MaterialEntry*>> ListKinds();  // every material with each of its uses
WMember MakeEmpty(Usage usage);
unsigned GetSetting(const char* name, unsigned usual);  // value of an environment variable, or `usual`

struct RandomMember {
  struct Load {
    WMemberLoadType type = WMemberLoadType::Dead;
    WDistribution distribution = WDistribution::Line;
    bool axial = false, fullLength = false, patterned = false;
    float start = 0, end = 0;   // measured from the start of the spans, as entered
    float first = 0, last = 0;  // magnitudes; for area loads multiplied by the width
    float eccentricity = 0;
    bool onFront = false;  // the load is on the front of a built-up member
  };
  struct Support {
    SupportType type = SupportType::OtherNonWood;
    float bearing = BearingLength::Unknown;
    bool braces = true;
    WebStiffeners stiffeners = WebStiffeners::Unknown;
    WNotch notch;
  };

  DesignSettings settings;
  Usage usage = Usage::Beam;
  CatalogueChoice section;
  SpanType spanType = SpanType::Design;
  std::vector<float> spans;
  std::vector<Support> supports;  // includes free ends
  bool startFree = false, endFree = false;
  float slope = 0, turn = 0;
  std::array<float, 2> bracing{};  // distance of braces at top and bottom; for columns: across width and depth
  EndConditions ends = EndConditions::Pinned;
  LoadedFace face = LoadedFace::Width;
  bool wet = false, sharesLoad = false, reinforced = false;
  float movingLoad = 0;  // force of the moving load; 0: none
  int fireSides = 0;
  float fireMinutes = 0;
  std::vector<Load> loads;
  std::vector<Load> holes;  // the magnitudes are the sizes of the holes
  Load spare;               // a transient load that isn't on the member until a test adds it

  // Returns a member for the current country, always the same for the same seed. Successive seeds go
  // through every material in each of its uses.
  static RandomMember Draw(unsigned seed);

  bool IsUpright() const;
  bool Is(MaterialType type) const { return section.material->materialType == type; }
  bool CanBeNotched() const;
  float GetLength() const;  // the length on which loads are entered
  void ScaleLoads(float factor);
  WMember Build() const;
  std::string Describe() const;
};
