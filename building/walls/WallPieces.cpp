#include "building/walls/WallPieces.h"

std::vector<WallPiece> GetPieces(const WShearWall& wall) {
  std::vector<WallPiece> pieces;
  const int count = static_cast<int>(wall.openings.size());
  int farthest = -1;  // the opening that ends last so far: in older files openings may overlap
  for (int i = 0; i <= count; ++i) {
    WallPiece piece;
    piece.openingBefore = farthest;
    piece.openingAfter = i == count ? -1 : i;
    const WOpening* before = i == 0 ? nullptr : &wall.openings[farthest];
    const WOpening* after = i == count ? nullptr : &wall.openings[i];
    piece.start = before ? before->GetEnd() : wall.GetStart();
    piece.end = after ? after->GetStart() : wall.GetEnd();
    piece.startPoint = before ? before->GetHighEnd() : wall.GetLowEnd();
    piece.endPoint = after ? after->GetLowEnd() : wall.GetHighEnd();
    if (piece.end < piece.start) {
      piece.end = piece.start;
      piece.endPoint = piece.startPoint;
    }
    piece.startPoint.z = piece.endPoint.z = wall.GetBaseElevation();
    piece.length = (piece.endPoint - piece.startPoint).GetPlanLength();
    pieces.push_back(piece);
    if (after && (!before || after->GetEnd() >= before->GetEnd())) farthest = i;
  }
  return pieces;
}
