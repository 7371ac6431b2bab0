#pragma once

#include <vector>

// The milestones that this player has reached, as numbers: 2 the end of the main story, 3 that of the bonus chapter.
struct KVTCustomer
{
    bool Enabled = false;
    std::vector<int> Events;

    void AddEvent(int number); // kept only while enabled
};

KVTCustomer& GetKVTCustomer();
