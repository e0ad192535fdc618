#include "building/walls/WallPieces.h"

std::vector<WallPiece> GetPieces(const WShearWall& wall) {
  std::vector<WallPiece> pieces;
  const int count = static_cast<int>(wall.openings.size());
  for (int i = 0; i <= count; ++i) {
    WallPiece piece;
    piece.openingBefore = i - 1;
    piece.openingAfter = i == count ? -1 : i;
    const WOpening* before = i == 0 ? nullptr : &wall.openings[i - 1];
    const WOpening* after = i == count ? nullptr : &wall.openings[i];
    piece.start = before ? before->GetEnd() : wall.GetStart();
    piece.end = after ? after->GetStart() : wall.GetEnd();
    piece.startPoint = before ? before->GetHighEnd() : wall.GetLowEnd();
    piece.endPoint = after ? after->GetLowEnd() : wall.GetHighEnd();
    piece.startPoint.z = piece.endPoint.z = wall.GetBaseElevation();
    piece.length = (piece.endPoint - piece.startPoint).GetPlanLength();
    pieces.push_back(piece);
  }
  return pieces;
}
