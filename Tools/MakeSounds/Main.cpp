#include "MakeSounds/SoundMaker.h"

#include <iostream>

int main(int count, char** arguments)
{
    if (count != 3)
    {
        std::cerr << "MakeSounds <Sounds.xml> <output folder>\n"
                     "Makes the sound files of a list from their recipes and copies the list beside them.\n";
        return 2;
    }
    try
    {
        return CSoundMaker(arguments[1], arguments[2]).Make() ? 0 : 1;
    }
    catch (const std::exception& fault) // a folder that cannot be written
    {
        std::cerr << arguments[1] << ": " << fault.what() << '\n';
        return 1;
    }
}
