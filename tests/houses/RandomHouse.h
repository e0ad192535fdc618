#pragma once
// An ordinary house drawn at random: one to three storeys, with interior walls and
// windows, and sometimes a garage or a wing.
#include "tests/houses/HouseDrawing.h"

class RandomHouse : public HouseDrawing {
 public:
  using HouseDrawing::HouseDrawing;

  std::string Draw() {
    driver_.Begin();
    const int levels = Pick({1, 1, 2, 2, 2, 3});
    width_ = 2 * Between(14, 30), depth_ = 2 * Between(12, 18);
    hasGarage_ = Between(1, 3) == 1;
    const bool hasWing = !hasGarage_ && Between(1, 2) == 1;
    AddBlock(0, 0, width_, depth_, levels);
    const int partWidth = hasGarage_ ? Pick({12, 20, 24}) : 2 * Between(7, width_ / 4), partLevels = Pick({1, levels});
    if (hasGarage_) AddBlock(width_, 0, partWidth, 22, 1);
    if (hasWing) AddBlock(0, -12, partWidth, 12, partLevels);
    SetRoofs();
    driver_.GetEditor().SetAction(LayoutAction::Walls);
    AddInnerWalls();
    for (int wall = 0; wall < driver_.GetStructure().walls.GetSize(); ++wall) AddWindows(wall);
    for (int level = 1; level < levels; ++level) driver_.GetEditor().CopyLevelUp();
    SetWalls();
    SetSite();
    const char* part = hasGarage_ ? " with garage" : hasWing ? " with wing" : "";
    return Format("%d x %d, %d storeys%s", width_, depth_, levels, part);
  }

 private:
  void SetRoofs() {
    const HouseDriver::Form form{RoofInput.describe, RoofInput.apply};
    const int slope = Pick({18, 22, 27, 34, 40}), overhang = Between(0, 2), type = Pick({0, 0, 1});
    driver_.GetEditor().SetAction(LayoutAction::Roofs);
    for (int block = 0; block < driver_.GetStructure().blocks.GetSize(); ++block) {
      driver_.GetEditor().Select({.block = block});
      for (const auto& end : {RoofForm::FirstEndType, RoofForm::SecondEndType}) driver_.Set(form, end[type]);
      for (const int side : {0, 1}) {
        driver_.Set(form, RoofForm::Slope[side], slope);  // a gable has a fixed slope
        Set(form, RoofForm::Overhang[side], overhang * GetGrid());
      }
    }
  }

  // Adds walls between the house and its garage or wing, and inside the house.
  void AddInnerWalls() {
    for (const WBlock* block : driver_.GetStructure().blocks) {
      if (block->GetOrigin().y < 0) Drag(0, 0, ToGrid(block->GetWidthX()), 0);
      if (block->GetOrigin().x > 0) Drag(width_, 0, width_, std::min(depth_, ToGrid(block->GetDepthY())));
    }
    if (width_ >= 40) Drag(2 * (width_ / 4), 0, 2 * (width_ / 4), depth_);
    if (Between(1, 2) == 1) Drag(0, 2 * (depth_ / 4), width_, 2 * (depth_ / 4));
  }

  // Adds windows, and the door at the front of a garage, which has no storey above it.
  void AddWindows(int index) {
    const WShearWall& wall = *driver_.GetStructure().walls[index];
    if (wall.IsInterior()) return;
    const int length = ToGrid(wall.GetSpan()), pier = Between(5, 12);
    if (hasGarage_ && wall.GetHighEnd().y < 1 &&
        wall.GetHighEnd().x > driver_.GetStructure().blocks[0]->GetWidthX() + 1)
      return AddOpening(index, length < 20 ? 1 : 2, length < 20 ? 9 : 16, 0, 7);
    for (int at = Between(3, 8), width = 0; at + (width = Between(2, 5)) < length - 3; at += width + pier)
      AddOpening(index, at, width, 3, 4);
  }

  int width_ = 0, depth_ = 0;
  bool hasGarage_ = false;
};
