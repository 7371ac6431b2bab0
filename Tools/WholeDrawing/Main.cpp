#include "Support/Borrowing.h"
#include "Support/Problems.h"

#include <tinyxml.h>

int main(int count, char** arguments)
{
    if (count != 2)
    {
        std::cerr << "Prints a drawing together with what it borrows from others, for any viewer of SVG.\n"
                     "Usage: WholeDrawing <drawing.svg> | rsvg-convert -o look.png\n";
        return 2;
    }
    CProblems problems(arguments[1]);
    TiXmlDocument drawing;
    ReadWholeDrawing(arguments[1], drawing, problems);
    std::cout << PrintDrawing(drawing);
    return problems.Any() ? 1 : 0;
}
