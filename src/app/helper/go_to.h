// Where things are to be had: the go-to codes of the tables "channels" and "item", each with its gate.
#pragma once

namespace helper::logic {

bool levelOpens(int feature);  // a row of "system_unlock"; says from which level on, if it is too early
bool fameOpens(int feature);   // the same for its fame
bool hasPlace();               // in the league, with which the rankings and the market open
bool rankOpens();              // the rankings, once the company has a place in the league; says so, if it has none
bool marketOpens();            // the same for the market, and its level

void openNewLayer(int code);  // closes all windows, then opens the feature or says why not
void removeChildPop();        // closes all windows of the running scene
void openBtnMore(bool open);  // the hub's drawer, or closes it

}  // namespace helper::logic
