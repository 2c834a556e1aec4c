/*
 * Declares the C functions by which C++ asks the page's script for its size, display, cursor,
 * keyboard, facts and stored texts.
 */
#pragma once

// The functions of Page.js.
extern "C" {
void pageRun(void* window);
void pageSize(int* width, int* height);
void pageLayer(int width, int height);
void pageShow(const void* rgba, int x, int y, int width, int height);
void pageScene(int width, int height);
void pageCursor(bool hand, bool hidden);
void pageTyping(bool on);
void pageFullScreen(bool on);
// The caller has to free the text.
char* pageFact(int which);
bool pageOpen(const char* url);
char* pageStored(const char* name);
bool pageKeep(const char* name, const char* text);
}
