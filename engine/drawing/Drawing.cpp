#include "engine/drawing/Drawing.h"

namespace {
Vector2Int screenSize{1366, 768};
}

Vector2Int Drawing::GetScreenSize() { return screenSize; }
void Drawing::SetScreenSize(Vector2Int size) { screenSize = size; }
