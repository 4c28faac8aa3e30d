// Pieces begin by themselves: while one does, nobody has pressed anything.
#pragma once

bool pieceStarts();  // some onStart runs
