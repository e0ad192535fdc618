#pragma once
// The sections of the catalogue that a member admits: those of its material, within what was chosen of species, grade,
// plies and size.
#include <functional>

#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

struct CatalogueChoice {
  CatalogueChoice() = default;
  explicit CatalogueChoice(const WProduct& product);  // which has to outlive it

  int plies = 1;
  const MaterialEntry* material = nullptr;
  const SpeciesEntry* species = nullptr;
  const GradeEntry* listedGrade = nullptr;
  const GradeEntry* grade = nullptr;  // the listed one or its alternate for this size
  const WidthEntry* width = nullptr;
  const SectionEntry* section = nullptr;
  int position = 0;  // of the section in its grade

  float GetWeightPerLength() const {
    return ::GetWeightPerLength(material->materialType, *species, listedGrade, *section, plies);
  }
  WProduct MakeProduct() const {
    return WProduct(made ? IProduct(*made) : IProduct(material, species, listedGrade, width, section, plies));
  }

 private:
  const IProduct* made = nullptr;  // of a size that the catalogue lacks: it owns the section
};

enum class CatalogueStep { Next, NextWidth, Stop };

// In the order of the catalogue: plies, species, grades, widths, depths.
void ForEachChoice(const WMember& member, const DesignSettings& settings,
                   const std::function<CatalogueStep(const CatalogueChoice&)>& visit);

// The member with this section as its given one.
WMember WithSection(const WMember& member, const CatalogueChoice& choice);

// Whether the given size is none of this grade's, and whether the material is made in any size.
bool IsCustomSection(const WMember& member, const GradeEntry& grade);
bool AllowsCustomSection(const WMember& member);
