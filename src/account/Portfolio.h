// The windows on what the client owns, has done and has earned.
#pragma once

class WindowCatalogue;

void providePortfolioWindows(WindowCatalogue& windows);
