#pragma once

#include "CheckContent/Stock.h"

// Holds what is named against what exists. Each Check... function below is one kind of question.
class CCheck
{
public:
    CCheck(const CStock& stock, CMistakes& mistakes) : Stock(stock), Mistakes(mistakes) {}

    void Need(bool right, Xml element, const std::string& otherwise);
    void NeedText(Xml element, const std::string& section, const std::string& key);
    void NeedSound(Xml element, const std::string& name);
    void NeedFile(Xml element, const std::string& name);
    const SPlace* NeedPlace(Xml element, const std::string& name);

    const CStock& Stock;

private:
    CMistakes& Mistakes;
};

void CheckScenes(CCheck& check);  // objects, zones, effects, rows of the map
void CheckScripts(CCheck& check); // lists and their records
void CheckItems(CCheck& check);   // items and hidden-object words
void CheckFiles(CCheck& check);   // dialogs, films, sounds, forms, and every file that a description names
void CheckRooms(CCheck& check, const std::filesystem::path& rooms); // texts fit where they are shown
