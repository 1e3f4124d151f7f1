#pragma once

class Screens;

// How much of the prize album is filled, a line for each set.
namespace AlbumSummary {
void show(Screens& host);
}
