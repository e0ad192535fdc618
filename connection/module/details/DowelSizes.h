#pragma once
// Stock sizes of bolts and lag screws in mm, and the names by which they are ordered.
#include <span>

struct StockSize {
  float size;
  const char* name;  // the size in inches, as text
};

inline constexpr StockSize BoltDiameters[] = {{6.35f, "1/4"},  {9.525f, "3/8"},  {12.7f, "1/2"}, {15.875f, "5/8"},
                                              {19.05f, "3/4"}, {22.225f, "7/8"}, {25.4f, "1"}};
inline constexpr StockSize LagScrewDiameters[] = {
    {6.35f, "1/4"},  {7.9375f, "5/16"}, {9.525f, "3/8"}, {11.1125f, "7/16"}, {12.7f, "1/2"},   {15.875f, "5/8"},
    {19.05f, "3/4"}, {22.225f, "7/8"},  {25.4f, "1"},    {28.575f, "1-1/8"}, {31.75f, "1-1/4"}};
inline constexpr StockSize LagScrewLengths[] = {
    {25.4f, "1"},  {38.1f, "1-1/2"}, {50.8f, "2"},  {63.5f, "2-1/2"}, {76.2f, "3"},   {101.6f, "4"},  {127.0f, "5"},
    {152.4f, "6"}, {177.8f, "7"},    {203.2f, "8"}, {228.6f, "9"},    {254.0f, "10"}, {279.4f, "11"}, {304.8f, "12"}};

// Returns the stock size that is equal to `size` (mm), or null if there is none.
const StockSize* FindStockSize(std::span<const StockSize> sizes, float size);
