#pragma once
// Adds the values of a material to a design mark, since results are valid only for
// the values with which they were computed.

class CArchive;
struct MaterialEntry;

// Adds a checksum of the values that the catalogue has for this material.
void AddMaterialValues(CArchive& designed, const MaterialEntry* material);
