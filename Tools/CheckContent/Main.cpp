#include "CheckContent/Check.h"
#include "Tavo/Core/FileSystem.h"

int main(int count, char** arguments)
{
    if (count < 3)
    {
        std::cerr << "Tells the mistakes in the content that would otherwise show only to the player who comes by.\n"
                     "Usage: CheckContent <Content> <built game> <folders of the game's code...>\n";
        return 2;
    }
    try
    {
        const std::filesystem::path content = arguments[1];
        kvtfile::CFileSystem game(arguments[2]);
        CMistakes mistakes;
        const CSources sources(content, mistakes);
        const CStock stock(sources, {arguments + 3, arguments + count});

        CCheck check(stock, mistakes);
        CheckScenes(check);
        CheckScripts(check);
        CheckItems(check);
        CheckFiles(check);
        CheckRooms(check, content / "TextRooms.xml");
        return mistakes.Any() ? 1 : 0;
    }
    catch (const std::runtime_error& fault)
    {
        std::cerr << fault.what() << '\n';
        return 1;
    }
}
