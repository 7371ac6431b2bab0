#include "Helpers/source/KVTCustomer.h"

void KVTCustomer::AddEvent(int number)
{
    if (Enabled)
    {
        Events.push_back(number);
    }
}

KVTCustomer& GetKVTCustomer()
{
    static KVTCustomer customer;
    return customer;
}
