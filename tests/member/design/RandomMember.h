#pragma once
// A member with a given section, drawn by lot and kept as plain values, so that a test can change it and build it anew.
#include <string>
#include <vector>

#include "member/design/CatalogueChoices.h"

std::vector<std::pair<Usage, const MaterialEntry*>> ListKinds();  // every material in each of its uses
WMember MakeEmpty(Usage usage);
unsigned GetSetting(const char* name, unsigned usual);  // of the environment: the seed, the number of rounds

struct RandomMember {
  struct Load {
    WMemberLoadType type = WMemberLoadType::Dead;
    WDistribution distribution = WDistribution::Line;
    bool axial = false, fullLength = false, patterned = false;
    float start = 0, end = 0;   // as typed: from where the spans begin
    float first = 0, last = 0;  // magnitudes; of an area load times its width
    float eccentricity = 0;
    bool onFront = false;  // of a built-up member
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
  std::vector<Support> supports;  // free ends too
  bool startFree = false, endFree = false;
  float slope = 0, turn = 0;
  std::array<float, 2> bracing{};  // top and bottom; columns: across b and d
  EndConditions ends = EndConditions::Pinned;
  LoadedFace face = LoadedFace::Width;
  bool wet = false, sharesLoad = false, reinforced = false;
  float movingLoad = 0;  // the force
  int fireSides = 0;
  float fireMinutes = 0;
  std::vector<Load> loads;
  std::vector<Load> holes;  // their sizes as magnitudes
  Load spare;               // a transient load that is not on the member

  // Made for the running country, alike for the same seed. The seeds go through every material in each of its uses.
  static RandomMember Draw(unsigned seed);

  bool IsUpright() const;
  bool Is(MaterialType type) const { return section.material->materialType == type; }
  bool CanBeNotched() const;
  float GetLength() const;  // over which loads are typed
  void ScaleLoads(float factor);
  WMember Build() const;
  std::string Describe() const;
};
