/*
 * Declares the C functions through which C++ hands its drawing to the page's script. Pictures and
 * layers are known on this side by int numbers alone, and pixels, path steps, gradients and dashes
 * go across as bare pointers, some with a count beside them. C linkage keeps the names unmangled,
 * so that the script's functions can be linked to them.
 */
#pragma once

#include "platform/drawing/Path.hpp"

// The functions of Canvas.js.
extern "C" {
int pictureMake(int width, int height);
void pictureDrop(int number);
void pictureRead(int number, void* rgba);
void pictureWrite(int number, const void* rgba);
void* picturePng(int number, int* size);

int layerTake(int width, int height);
void layerGiveBack(int number);

void canvasSave(int number);
void canvasRestore(int number);
void canvasTransform(int number, double a, double b, double c, double d, double tx, double ty);
void canvasClip(int number, double x, double y, double width, double height);
void canvasClear(int number, double x, double y, double width, double height);
void canvasFill(int number, const om::Path::Step* steps, int count, unsigned rgba, const double* gradient);
void canvasStroke(int number, const om::Path::Step* steps, int count, unsigned rgba, const double* gradient,
                  double width, bool round, const double* dashes, int dashCount);
void canvasDraw(int number, int source, double x, double y, double width, double height, double fromX, double fromY,
                double fromWidth, double fromHeight, double alpha, bool smooth);
}
